/*
 * Declares the summon window, whose handlers share the sorted list of open pools, the chosen one
 * among them and the number last asked for.
 */
#pragma once

#include <vector>

#include "data/hero/hero_requests.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct GachaPoolManager;

/// Where heroes are summoned: the open circles, who may come from each, and what it costs.
class GachaMainWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::GachaMainWindow; }
    void InitData(EventArgs* args) override;
    // Unlike InitData, keeps the chosen pool as long as it is still open.
    void Refresh() override { ShowPools(); }
    bool OnReconnectFinish() override { return true; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowPools();
    void ShowPool();
    void ShowCost(const char* button, int item, int number);
    void OnPool(EventContext& context);
    void OnOne() { Summon(GachaNum::One); }
    void OnMore() { Summon(GachaNum::Mult); }
    void Summon(GachaNum number);
    void OnSummoned(EventArgs* args);
    void OnRecord(EventArgs* args);
    void OnExplain();
    void OnArchive();
    void OnBack();

    Ref<Component> panel;
    // The rows belong to the table; their order is that of the tabs.
    std::vector<const GachaPoolManager*> pools;
    const GachaPoolManager* pool = nullptr;
    // Set by Summon, read when the reply comes.
    GachaNum gachaNum = GachaNum::One;
};

}  // namespace Orvane

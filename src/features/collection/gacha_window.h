#pragma once

#include <vector>

#include "data/day_turn.h"
#include "data/hero/hero_requests.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class Graph;
struct GachaPoolManager;
struct GachaResultWindowArg;

/// Where heroes are summoned: the open circles, who may come from each, and what it costs. Most circles answer with a movie.
class GachaMainWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::GachaMainWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RecoverBackup(FightEndParam) override { Refresh(); }
    bool OnReconnectFinish() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    /// As before the first summoning, whatever was left in the middle.
    void Rest();
    Routine Open();
    void ShowPools();
    void ShowPool();
    void ShowGuests();
    void ShowHero();
    void ShowPrices();
    void ShowCost(const char* button, int item, int number);
    void OnPool(EventContext& context);
    void OnOne() { Summon(GachaNum::One); }
    void OnMore() { Summon(GachaNum::Mult); }
    void Summon(GachaNum number);
    void OnSummoned(EventArgs* args);
    void PrepareMovie();
    void OnSkip();
    void OnMovieEnd();
    void ShowResult();
    void OnResultClosed();
    void OnRecord(EventArgs* args);
    void OnExplain();
    void OnArchive();
    void OnBack();

    Ref<Component> panel;
    std::vector<const GachaPoolManager*> pools;
    const GachaPoolManager* pool = nullptr;
    std::shared_ptr<GachaResultWindowArg> result;  ///< who has come, while the movie plays
    Vec2 heroPlace, heroScale;                     ///< of the figure, once it has stepped out
    DayTurn newDay;
    Routines routines;
};

}  // namespace Orvane

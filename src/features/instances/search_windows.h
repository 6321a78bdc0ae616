#pragma once

#include <functional>
#include <string>

#include "platform/routine.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class Graph;
class SceneObject;
struct SearchGodsLevelTableData;
struct SearchGodsMainTableData;

/// Who has no figure for pages is shown as he fights; each kind is drawn for a size of its own.
Ref<SceneObject> CreateGodFigure(const std::string& name, float onPages, float inBattle);

/// Where a search stands: one fight or two, and what they bring.
class SearchGodWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::SearchGodWindow; }

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    void RefreshWindow();
    void ShowMap();
    void ShowEnd(const SearchGodsMainTableData& map, const SearchGodsLevelTableData& stop);
    /// True when the player hadn't heard of this region yet.
    bool AnnounceRegion(const SearchGodsMainTableData& map, const SearchGodsLevelTableData& stop);
    void ShowFight(int number, int level);
    void ShowBoss(const std::string& graph, int battleGroup, bool right);

    void OnFight(EventContext& context);
    void OnGiveUp();
    void BackToSearchBegin();
    void OnBack();
    void OnHelp();

    int fights[2] = {0, 0};
};

/// Where a search begins, for a ticket.
class PrepositionWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::PrepositionWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override { ShowTickets(); }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowTickets();
    void OnStart();
    void OnStarted();
    void OnBack();
    void OnHelp();
};

struct IntelligenceWndArgs final : EventArgs {
    int searchid = 0;  ///< a map
    explicit IntelligenceWndArgs(int map = 0) : searchid(map) {}
};

/// What is known of the region and its god, when a search begins.
class IntelligenceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::IntelligenceWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void OnClose();
};

struct SearchNewRegionData final : EventArgs {
    std::string levelName, mapName, weatherUrl;
    int stage = 0;
};

class NewRegionWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::NewRegionWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void OnClose();
};

struct SearchEndData final : EventArgs {
    std::string levelName, mapName;
    float progress = 0;
    bool isAllComplete = false;
    std::function<void()> closeCB;
    int stage = 0;
};

/// How far a search has come, now that it is over.
class SearchEndWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SearchEndWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    void OnHide() override;

private:
    Routine Fill(float progress, bool complete);
    void OnClose();

    std::function<void()> closed;
    Routines routines;
};

}  // namespace Orvane

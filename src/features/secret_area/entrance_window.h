#pragma once

#include <vector>

#include "engine/question.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class List;
struct TeamRoomTableData;

/// The page before a run: its levels, the season's curses, the halidoms that go along, and the ways to begin.
class SecretAreaEntranceWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::SecretAreaEntranceWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RecoverBackup(FightEndParam end) override;
    void FitScreen() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    /// One of the two lists, and what the player has chosen in it.
    struct Choice {
        std::vector<const TeamRoomTableData*> rows;
        int selected = 0;

        const TeamRoomTableData* Row() const {
            return selected >= 0 && selected < static_cast<int>(rows.size()) ? rows[static_cast<size_t>(selected)] : nullptr;
        }
    };

    /// Normal levels are shown, not those of the race.
    bool ShowsLevels() const { return Pages("type")->Page() == "normal"; }
    const Choice& Shown() const { return ShowsLevels() ? levels : race; }
    void ShowAll();
    void FillLists();
    void ShowCounters();
    void ShowHalidoms();
    void ShowCost();
    void SelectLevel(int index, bool animated);
    void ShowBoss(int index);
    void ScrollMap(int index, bool animated);

    void OnLevel(EventContext& context);
    void OnRaceLevel(EventContext& context);
    void OnTypeChanged();
    void OnStartButton();
    void OnSingleStart();
    void OnTeamStart();
    void OnAdjust();
    void OnBuyTimes();
    void OnLuckShop();
    void OnHelp();
    void OnReturn();
    void OnTimesBought(EventArgs* args);

    Choice levels, race;
};

/// Sells another entry for a run.
class BuySecretAreaTimeWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BuySecretAreaTimeWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnClose() { CloseSelf(); }
    void OnConfirm();

    int currencyId = 0, cost = 0;
    Question buying;
};

}  // namespace Orvane

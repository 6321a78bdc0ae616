#pragma once

#include <functional>
#include <memory>

#include "data/team/team_draft.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class HeroPicker;
class TeamBoard;
class UnitPicker;

/// Puts a team together: heroes from the list to their places, a leader, a god beast, a name. The page that it was opened from
/// follows every step by events; the server hears of it when the player saves.
class TeamEditWindow final : public EnforceWindow {
public:
    TeamEditWindow();
    ~TeamEditWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TeamEditWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    bool IsDefence() const { return mode.openType == OpenType::PVCHero; }
    /// Not who fights, but who watches.
    bool IsAudience() const { return mode.openType == OpenType::FollowHero; }
    void ShowSeats();
    void Load(TeamTag tag);
    void Redraw();
    void ShowMarks();
    void ShowResources();

    void OnPlace(int place);
    void Place(int place, int64_t unit);
    void Report(int place) const;

    void OnSelectTeam(EventContext& context);
    void OnChangeMainTeamRet();
    void OnRename();
    void OnChangeName(EventArgs* args);

    /// Runs `next` when nothing is lost by it: at once, or after the player has said what becomes of his changes.
    void Leaving(std::function<void()> next);
    void Save(std::function<void()> next);
    void OnSubmit();
    void SaveCloseWarning();
    void Close();
    Routine OnExitEditorWin();

    TeamToEditorMsgArgs mode;
    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<HeroPicker> heroes;
    std::unique_ptr<UnitPicker> leaders, beasts;
    int opening = 0;  ///< answers to an earlier one mean nothing
    bool closing = false;
    Routines routines;
};

}  // namespace Orvane

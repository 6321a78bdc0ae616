#pragma once

#include <memory>

#include "battle/result/experience_rows.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct BattleEndArg;

/// The end of a battle, one step after the other: won or lost, what everybody learned, what the box holds, and the ways on.
class BattleEndNewWindow final : public EnforceWindow {
public:
    BattleEndNewWindow() { isProtectWindow = true; }
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BattleEndNewWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    Routine ShowResult();
    /// A step's movement; one that the layout lacks is over at once.
    Routine Played(std::string transition);
    Routine Tapped();
    void TakePhotos();
    /// The sign of victory or defeat, above what everybody learned.
    void PlayWinLoseEffect();
    void ShowFixRewards();
    /// False when there is nothing in the box.
    bool FillBox();
    void ShowReturnPanel();
    void ShowStars();
    /// A team's members go back to their room, at the latest when the time is over.
    Routine ReturnToTeam();
    static void CenterWays(Component& panel);
    std::string GetTips() const;

    void OnContinue() { tapped = true; }
    void OnReturnButton();
    void OnAgainButton();
    void OnNextButton();
    void OnBattleButton();
    void Leave(FightEndParam end);

    std::shared_ptr<const BattleEndArg> result;
    bool tapped = false;
    ExperienceRows experience;
    Routines steps, extraExperience, wayBack;
};

}  // namespace Orvane

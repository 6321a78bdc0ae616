#pragma once

#include <functional>
#include <memory>

#include "battle/result/experience_rows.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct BattleEndArg;

/// Controls and bars are over with the battle, and belong neither into photographs nor behind the result.
void HideControlsAndBars();
/// What lies behind the result isn't what the player looks at. Slow devices have enough to do without.
void BlurField(bool on);

/// The end of a battle, one step after the other: won or lost, what everybody learned, what the box holds, and the ways on.
class BattleEnding {
public:
    /// Runs what a tap does by its name, so that scripts may take its place.
    using Step = std::function<void(std::string_view name, const std::function<void()>& body)>;
    /// `close` closes the window, whose content is the component "BattleEndWindow".
    BattleEnding(SmartResWindow& window, Step step, std::function<void()> close);

    /// The plain form tells neither which stars were earned nor what a defeat gives back, and shows all who fought.
    enum class Form { Full, Plain };
    void Begin(std::shared_ptr<const BattleEndArg> newResult, Form newForm = Form::Full);
    void Stop();

private:
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        return window.ContentPane() ? window.ContentPane()->Get<T>(path) : MakeRef<T>();
    }
    Ref<Controller> Pages(std::string_view controller) const { return window.ContentPane()->GetController(controller); }
    Routine ShowResult();
    /// A step's movement; one that the layout lacks is over at once.
    Routine Played(std::string transition);
    /// The same; on the plain form a tap ends it.
    Routine PlayedOrSkipped(std::string transition);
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

    SmartResWindow& window;
    const Step step;
    const std::function<void()> close;
    std::shared_ptr<const BattleEndArg> result;
    Form form = Form::Full;
    bool tapped = false;
    ExperienceRows experience;
    Routines steps, extraExperience, wayBack;
};

}  // namespace Orvane

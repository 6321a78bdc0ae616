#pragma once

#include <string>

#include "platform/routine.h"
#include "widgets/guide_bubble.h"

namespace Orvane {

class BattleDialogs;
class ModBattle;
struct BattleGuideContentTableData;

/// Lessons within a battle that the player hasn't won yet, each for one wave of its level: a word, with or without the battle's
/// controls; something to tap; a moment of waiting. They end with the battle. What a wave has cut off comes again in the next.
class BattleLessons {
public:
    explicit BattleLessons(BattleDialogs& dialogs) : dialogs(dialogs) {}
    ~BattleLessons() {
        onControls = nullptr;
        Stop();
    }

    /// The wave's first turn.
    void CheckBattleGuide(const ModBattle& battle);
    void Stop();
    /// Somebody speaks, and the player listens.
    bool HidesControls() const { return hidesControls; }
    /// That has changed.
    std::function<void()> onControls;

private:
    using Step = BattleGuideContentTableData;
    Routine Give();
    Routine Do(const Step& step);
    Routine Speak(const Step& step, bool stops);
    Routine LetTouch(const Step& step);
    void HideControls(bool hide);

    BattleDialogs& dialogs;
    bool hidesControls = false;
    Routines giving;
};

/// Points at a control of the battle's window or at a unit. Wherever the player taps, he has tapped that.
class BattleGuideBubbleWindow final : public GuideBubble {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BattleGuideBubbleWindow; }

protected:
    void OnInit() override;
    Find FindThing(const GuideBubbleWindowArgs& args) const override;
    void OnTouch() override;
};

}  // namespace Orvane

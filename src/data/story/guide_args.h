#pragma once

#include <functional>
#include <string>

#include "data/common_args.h"
#include "data/story/guide_table.h"
#include "engine/event_system.h"

namespace Orvane {

/// A place to point at: "StoryMainWindow", "chapterList/2". Without a window there is none.
struct GuideTarget {
    std::string targetWin, targetChild;
    std::string effect;  ///< plays there
};

/// The lessons that lead players through the game, as screens see them. Whoever gives them sets these.
struct Lessons {
    static inline std::function<bool(int lesson)> isCur;
    static inline std::function<bool()> isGuideState, showsStep;
    static inline std::function<void()> doContent;
    static inline std::function<bool(GuideConditionEnum happened, int what)> checkGuide;

    /// Whether this one is being given now.
    static bool IsRunning(int lesson) { return isCur && isCur(lesson); }
    /// One is being given, or waits for its next moment.
    static bool IsGuiding() { return isGuideState && isGuideState(); }
    /// The player is being shown something right now: the back key doesn't take it away.
    static bool HoldsKeys() { return showsStep && showsStep(); }
    /// What it waited for has happened.
    static void GoOn() {
        if (doContent) doContent();
    }
    /// Something that a lesson may begin with. True when one does.
    static bool Begin(GuideConditionEnum happened, int what) { return checkGuide && checkGuide(happened, what); }
};

/// A dialog above whatever is open (GuideDialogWindow).
struct GuideDialogWindowArgs final : EventArgs {
    int dialogId;
    std::function<void()> end;  ///< when the last line is read
    GuideTarget target;
    explicit GuideDialogWindowArgs(int dialogId = 0, std::function<void()> end = nullptr) : dialogId(dialogId), end(std::move(end)) {}
};

/// Shows the player where to tap (GuideBubbleWindow).
struct GuideBubbleWindowArgs final : EventArgs {
    GuideTarget target;
    int tipType = 0;   ///< where the words stand: 0 above, 1 below the place
    std::string hero;  ///< whose head says it
    int content = 0;   ///< a description's id
    std::function<void()> touched;
    std::string tipPos;  ///< in a battle: the control beside which it is said, if not the target
};

/// The player has to tap one thing, and whatever he taps, it is this (ForceGuildMainCitySysWIndow).
struct ForceGuildMainCitySysWIndowArgs final : EventArgs {
    GuideTarget target;
    std::function<void()> touched;
};
/// The same at a battle's end, where the tap leads on to a page (ForceGuildBattleFinishWIndow).
struct ForceGuildWIndowArgs final : EventArgs {
    GuideTarget target;
    std::string goWin;  ///< the page's name; an unknown one is the city
};

/// A lesson wants something of the town to be seen: `per` is the part of the way, 0 to 1.
struct GuideScrollMainCityArgs final : EventArgs {
    float per = 0.5f;
};

/// The chapter that the map opens with.
struct StroyMainWindowArgs final : WinPageArgs {
    int chapterId;
    explicit StroyMainWindowArgs(int chapterId = 0) : chapterId(chapterId) {}
};

}  // namespace Orvane

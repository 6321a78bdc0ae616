#pragma once

#include <functional>
#include <string>

#include "data/common_args.h"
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
    static inline std::function<void()> doContent;

    /// Whether this one is being given now.
    static bool IsRunning(int lesson) { return isCur && isCur(lesson); }
    /// What it waited for has happened.
    static void GoOn() {
        if (doContent) doContent();
    }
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
};

/// The chapter that the map opens with.
struct StroyMainWindowArgs final : WinPageArgs {
    int chapterId;
    explicit StroyMainWindowArgs(int chapterId = 0) : chapterId(chapterId) {}
};

}  // namespace Orvane

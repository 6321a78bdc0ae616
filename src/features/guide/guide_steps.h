#pragma once

#include <functional>

#include "data/story/guide_args.h"
#include "ui/window_pages.h"

namespace Orvane {

/// One kind of step: how it is shown, and where.
struct GuideStepKind {
    const char* call = "";  ///< by which scripts take its place
    /// True when it is over with that. Else `next` is called once the player has done his part, or a screen says so.
    bool (*show)(const GuideContentData& step, const std::function<void()>& next) = nullptr;
    EnforceWindowPage overlay = EnforceWindowPage::Null;  ///< open for as long as it takes
    GuideTarget (*target)(const GuideContentData& step) = nullptr;
    bool leads = false;     ///< to another page: only from one, never out of a battle
    bool prepares = false;  ///< the page for the step behind it

    static const GuideStepKind& Of(GuideContentEnum type);
    GuideTarget TargetOf(const GuideContentData& step) const { return target ? target(step) : GuideTarget(); }
};

}  // namespace Orvane

#pragma once

#include <functional>

#include "toolkit/progress_bar.h"

namespace Orvane {

struct HeroMainTableData;

/// Fills a bar of experience through the levels that were gained, each faster than the one before. The level's text counts along.
class ProcessBarCtrl {
public:
    /// A hero, a leader or a god beast went from one level and amount to another. With `islimit` the text ends with the word for
    /// the highest level.
    static void SetProcesBarParams(ProgressBar& bar, int64_t beforeExp, int64_t curExp, int beforeLv, int curLv, int star, float time,
                                   const HeroMainTableData& hero, const Ref<Object>& lvText = nullptr, bool islimit = false);
    /// A bar whose maximum stays. `ended` is told once, also when the bar goes or runs anew before the end.
    static void CommonProcesssBarRun(ProgressBar& bar, float time, int changeLv, double startValue, double endValue,
                                     const Ref<Object>& lvText = nullptr, std::function<void()> ended = nullptr);
    /// What a unit needs to pass a level; 0 when the tables don't know.
    static int64_t ExpToPass(const HeroMainTableData& hero, int star, int level);
};

}  // namespace Orvane

/*
 * Turns a gain of experience into a queue of fills, one for each level, and plays them one after
 * another on a bar. Both public runs collect the fills in a Run and pass it to Go, which starts
 * one movement and is called again when that completes. The completion handler shares ownership of
 * the Run, so the Run lives exactly as long as something may still continue it.
 */
#include "widgets/experience_bar.h"

#include <algorithm>
#include <charconv>
#include <memory>
#include <vector>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/units.h"
#include "data/leader/leader_tables.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

struct Fill {
    double from, to, max;
    float time;
    bool levelUp;
};

/// One run, kept by the bar's movement. Whatever becomes of that, the end is told.
struct Run {
    Run(ProgressBar& bar, Ref<Object> text, std::function<void()> ended) : bar(&bar), text(std::move(text)), ended(std::move(ended)) {}
    // Nothing else calls `ended`: it runs when the last shared pointer goes, after the last fill
    // or when the movement is dropped.
    ~Run() {
        if (ended) ended();
    }
    // Weak, because the bar's movement holds the Run and a strong reference back would keep both
    // alive.
    WeakRef<ProgressBar> bar;
    Ref<Object> text;
    std::function<void()> ended;
    std::vector<Fill> fills;
    size_t next = 0;
};

/// A text that is no whole number stays.
void CountUp(Object& text) {
    std::string words = text.Text();
    int level = 0;
    // "12" becomes "13"; "12a" stays, as parsing stops before the end.
    auto [end, failed] = std::from_chars(words.data(), words.data() + words.size(), level);
    if (failed == std::errc() && end == words.data() + words.size()) text.SetText(std::to_string(level + 1));
}

void Go(const std::shared_ptr<Run>& run) {
    Ref<ProgressBar> bar = run->bar.Get();
    // Returning here lets go of this pointer to the Run, which is what brings about the end.
    if (!bar || run->next == run->fills.size()) return;
    const Fill& fill = run->fills[run->next++];
    if (fill.levelUp && run->text) CountUp(*run->text);
    bar->SetMax(fill.max);
    bar->SetValue(fill.from);
    bar->TweenValue(fill.to, fill.time)->OnComplete([run] { Go(run); });
}

}  // namespace

int64_t ProcessBarCtrl::ExpToPass(const HeroMainTableData& hero, int star, int level) {
    switch (static_cast<HeroTypeEnum>(hero.heroType)) {
        case HeroTypeEnum::Leader: {
            auto* row = Tables::Get<LeaderMainDataSet>().LeaderExpList.Find(level);
            return row ? row->exp : 0;
        }
        case HeroTypeEnum::GodBeast: {
            auto* row = Tables::Get<GodbeastDataSet>().GodbeastExpConfigList.Find(level);
            return row ? row->expNum : 0;
        }
        default: {
            auto* row = Tables::Get<HeroDataSet>().GetHeroExpData(star, level);
            return row ? row->exp : 0;
        }
    }
}

void ProcessBarCtrl::SetProcesBarParams(ProgressBar& bar, int64_t beforeExp, int64_t curExp, int beforeLv, int curLv, int star, float time,
                                        const HeroMainTableData& hero, const Ref<Object>& lvText, bool islimit) {
    if (lvText) lvText->SetText(std::to_string(beforeLv));
    std::function<void()> ended;
    if (islimit && lvText) ended = [lvText] { lvText->SetText(Describe(111)); };
    auto run = std::make_shared<Run>(bar, lvText, std::move(ended));
    auto max = static_cast<double>(ExpToPass(hero, star, beforeLv));
    auto from = static_cast<double>(beforeExp);
    // Only levels that the tables have.
    for (int level = beforeLv; level < curLv && ExpToPass(hero, star, level) > 0; ++level, time /= 2, from = 0)
        run->fills.push_back({from, max, max, time, level > beforeLv});
    // At least 1, so that a level without a row doesn't give the bar a maximum of 0.
    max = static_cast<double>(std::max<int64_t>(ExpToPass(hero, star, curLv), 1));
    // At the highest level there is nothing left to fill.
    run->fills.push_back({from, islimit ? max : static_cast<double>(curExp), max, time, curLv > beforeLv});
    Go(run);
}

void ProcessBarCtrl::CommonProcesssBarRun(ProgressBar& bar, float time, int changeLv, double startValue, double endValue,
                                          const Ref<Object>& lvText, std::function<void()> ended) {
    auto run = std::make_shared<Run>(bar, lvText, std::move(ended));
    double from = startValue, max = bar.Max();
    constexpr int mostSeen = 200;
    // Here the text rises at the start of each full fill, the first included, and not at the last
    // one. As the time halves, even 200 levels take less than twice the first time.
    for (changeLv = std::min(changeLv, mostSeen); changeLv > 0; --changeLv, time /= 2, from = 0)
        run->fills.push_back({from, max, max, time, true});
    run->fills.push_back({from, endValue, max, time, false});
    Go(run);
}

}  // namespace Orvane

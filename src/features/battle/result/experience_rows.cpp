/*
 * Fills a row for a unit with its level, the experience gained and a moving bar. Show sorts the
 * reward lists into fighters, watchers and what came on top, draws the rows, and remembers in
 * `extra` those that got more. ShowExtra later runs those same bars again, so it has nothing to do
 * without a Show before it. Both go through RunBar, which decides whether a bar moves or stands
 * full.
 */
#include "battle/result/experience_rows.h"

#include <algorithm>

#include "battle/flow/battle_result.h"
#include "data/constant_table.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"
#include "widgets/experience_bar.h"

namespace Orvane {
namespace {

// The rest is longer than a bar's run, so the second run doesn't cut into the first.
constexpr float barTime = 1, restTime = 2.3f;

// A cap of 0, as for a god beast missing from its table, counts as no cap in RunBar.
int LevelCap(const HeroBase& unit) {
    switch (unit.GetType()) {
        case HeroTypeEnum::Leader: return ConstantDataTool::GetIntVal("max_player_level");
        case HeroTypeEnum::GodBeast: {
            const auto* beast = Tables::Get<GodbeastDataSet>().godbeastList.Find(unit.GetConfigId());
            return beast ? beast->levelMax : 0;
        }
        default: return Tables::Get<ConstantDataSet>().GetConststar_limit(unit.GetStar());
    }
}

using Changes = std::vector<GameMessage::expChange>;

void Add(Changes& changes, const GameMessage::rewardsInfo* rewards) {
    if (rewards) changes.insert(changes.end(), rewards->exp().begin(), rewards->exp().end());
}

// Experience starts again at each level, so the steps of the levels passed are added back. From
// level 3 with 80 to level 5 with 10, where the steps are 100 and 120, that is -70 + 100 + 120 =
// 150. A step of 0 or less ends the sum.
int64_t Gained(const HeroBase& unit, const GameMessage::expChange& change) {
    int64_t gained = change.expnew() - change.expold();
    for (int level = change.lvold(); level < change.lvnew(); ++level) {
        int64_t step = ProcessBarCtrl::ExpToPass(*unit.heroMain, unit.GetStar(), level);
        if (step <= 0) break;
        gained += step;
    }
    return std::abs(gained);
}

/// Its level and bar, from what was to what is.
void RunBar(Component& row, const HeroBase& unit, const GameMessage::expChange& change, float time) {
    // `now` is below 1 only when both levels are. A leader or god beast then shows the player's
    // level without the Max sign, while a normal hero counts as capped.
    int before = change.lvold(), now = std::max(change.lvnew(), before), cap = LevelCap(unit);
    // Leaders and god beasts may go by the player's level.
    bool asPlayer = now < 1 && unit.GetType() != HeroTypeEnum::Normal, atCap = !asPlayer && (now < 1 || (cap > 0 && now >= cap));
    bool full = asPlayer || atCap;
    row.Get("LvValue")->SetText(std::to_string(asPlayer ? ServerDataManager::Instance()->playerData.Level() : now));
    row.Get("Max")->SetVisible(atCap);
    row.Get("LevelUp")->SetVisible(now > before);
    // A full row loses both texts and doesn't move; its bar stands at 1 of 1.
    if (full) {
        for (const char* text : {"ExpValue", "additional"}) row.Get(text)->SetText("");
        auto bar = row.Get<ProgressBar>("ExpProgress");
        bar->SetMax(1);
        bar->SetValue(1);
        return;
    }
    ProcessBarCtrl::SetProcesBarParams(*row.Get<ProgressBar>("ExpProgress"), change.expold(), change.expnew(), before, now, unit.GetStar(),
                                       time, *unit.heroMain, row.Get("LvValue"));
    if (Ref<Transition> up = now > before ? row.FindTransition("HeroLevelUp") : nullptr) up->Play();
}

void ShowUnit(Component& row, const HeroBase& unit) {
    row.GetController("colorQuality")->SetIndex(unit.heroMain->colorQuality);
    row.GetController("star")->SetIndex(unit.GetType() == HeroTypeEnum::Normal ? unit.GetStar() : 0);
    row.GetController("awake")->SetPage(unit.heroMain->IsAwakened() ? "yes" : "no");
    row.Get("Icon")->SetIcon(UITool::GetHeroIcon(unit.heroMain->Icon));
}

// Levels count too: 50 at level 3 and 50 at level 4 are equal by experience alone.
bool Learned(const GameMessage::expChange& change) {
    return change.expold() != change.expnew() || change.lvold() != change.lvnew();
}

}  // namespace

struct ExperienceRows::Row {
    Ref<Component> row;
    Ref<HeroBase> unit;
    GameMessage::expChange change;
};

// Defined here because Row is complete only in this place, and the vector needs that to destroy
// its elements.
ExperienceRows::ExperienceRows() = default;
ExperienceRows::~ExperienceRows() = default;

bool ExperienceRows::Show(List& fighters, List& watchers, const BattleEndArg& result, bool everybody) {
    extra.clear();
    Changes fought, watched, more;
    Add(fought, result.endRwards.get());
    Add(more, result.extraRwards.get());
    if (result.extraRewards && result.extraRewards->has_extra()) Add(more, &result.extraRewards->extra());
    if (result.extraRewards && result.extraRewards->has_normal()) Add(watched, &result.extraRewards->normal());
    // For `everybody` one fighter is enough, learned or not; watchers alone don't count then.
    bool shows = everybody ? !fought.empty() : std::ranges::any_of(fought, Learned) || std::ranges::any_of(watched, Learned);
    if (!shows) fought.clear(), watched.clear();
    auto show = [&](Component& row, const GameMessage::expChange& change) {
        Ref<HeroBase> unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(change.heroguid());
        if (!unit || !unit->heroMain) return false;
        ShowUnit(row, *unit);
        row.Get("ExpValue")->SetText("+" + std::to_string(Gained(*unit, change)));
        auto on = std::ranges::find(more, change.heroguid(), [](const GameMessage::expChange& one) { return one.heroguid(); });
        bool gotMore = on != more.end() && Learned(*on);
        row.Get("additional")->SetText(gotMore ? "+" + std::to_string(Gained(*unit, *on)) : "");
        if (gotMore) extra.push_back({&row, unit, *on});
        // Has to follow the texts above, since a full bar clears them again.
        RunBar(row, *unit, change, barTime);
        return true;
    };
    fighters.Fill(fought, show);
    watchers.Fill(watched, show);
    return shows;
}

Routine ExperienceRows::ShowExtra() {
    co_await Seconds(restTime);
    for (const Row& one : extra) RunBar(*one.row, *one.unit, one.change, barTime / 2);
}

}  // namespace Orvane

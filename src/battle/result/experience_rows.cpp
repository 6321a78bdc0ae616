/*
 * Fills a list with what each hero has learned in a battle. ShowExperience collects the normal and
 * the extra changes and joins them by the hero's guid, Gained turns each change into one amount
 * across levels, and ShowRow writes the row and starts its bar. The normal changes decide which
 * rows there are; extra ones only add to them. If none of the normal ones changes anything, the
 * list stays empty and the answer is false.
 */
#include "battle/result/experience_rows.h"

#include <algorithm>

#include "battle/flow/battle_result.h"
#include "data/constant_table.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"
#include "widgets/experience_bar.h"

namespace Orvane {
namespace {

constexpr float barTime = 1;

int LevelCap(const HeroBase& unit) {
    switch (unit.GetType()) {
        case HeroTypeEnum::Leader: return ConstantDataTool::GetIntVal("max_player_level");
        case HeroTypeEnum::GodBeast: {
            const auto* beast = Tables::Get<GodbeastDataSet>().godbeastList.Find(unit.GetConfigId());
            // Without a row the cap is 0, which ShowRow reads as no cap.
            return beast ? beast->levelMax : 0;
        }
        default: return Tables::Get<ConstantDataSet>().GetConststar_limit(unit.GetStar());
    }
}

using Changes = std::vector<GameMessage::expChange>;

void Add(Changes& changes, const GameMessage::rewardsInfo* rewards) {
    if (rewards) changes.insert(changes.end(), rewards->exp().begin(), rewards->exp().end());
}

// Experience counts from the start of a level, so the need of each level passed is added. From 80
// at level 3 to 20 at level 5, with needs of 100 and 150, it is 20 - 80 + 100 + 150 = 190.
int64_t Gained(const HeroBase& unit, const GameMessage::expChange& change) {
    int64_t gained = change.expnew() - change.expold();
    for (int level = change.lvold(); level < change.lvnew(); ++level) gained += ProcessBarCtrl::ExpToPass(*unit.heroMain, unit.GetStar(), level);
    return std::abs(gained);
}

void ShowRow(Component& row, const HeroBase& unit, const GameMessage::expChange& change, int64_t gained, int64_t more) {
    const HeroMainTableData& hero = *unit.heroMain;
    bool isHero = unit.GetType() == HeroTypeEnum::Normal;
    int before = change.lvold(), now = std::max(change.lvnew(), before), cap = LevelCap(unit);
    // With a cap of 60, level 60 is full and 59 is not. A level below 1 counts as full too.
    bool full = now < 1 || (cap > 0 && now >= cap);
    row.GetController("colorQuality")->SetIndex(hero.colorQuality);
    row.GetController("star")->SetIndex(isHero ? unit.GetStar() : 0);
    row.Get("Icon")->SetIcon(UITool::GetHeroIcon(hero.Icon));
    row.Get("LvValue")->SetText(std::to_string(now));
    row.Get("ExpValue")->SetText(full ? "" : "+" + std::to_string(gained));
    row.Get("additional")->SetText(more && !full ? "+" + std::to_string(more) : "");
    row.Get("Max")->SetVisible(full);
    row.Get("LevelUp")->SetVisible(now > before);
    auto bar = row.Get<ProgressBar>("ExpProgress");
    // A full row gets a filled bar at 1 of 1 and returns before anything is animated.
    if (full) {
        bar->SetMax(1);
        bar->SetValue(1);
        return;
    }
    ProcessBarCtrl::SetProcesBarParams(*bar, change.expold(), change.expnew(), before, now, unit.GetStar(), barTime, hero, row.Get("LvValue"));
    if (Ref<Transition> up = now > before ? row.FindTransition("HeroLevelUp") : nullptr) up->Play();
}

}  // namespace

bool ShowExperience(List& list, const BattleEndArg& result) {
    list.RemoveChildrenToPool();
    Changes changes, extra;
    Add(changes, result.endRwards.get());
    Add(extra, result.extraRwards.get());
    if (result.extraRewards && result.extraRewards->has_extra()) Add(extra, &result.extraRewards->extra());
    if (result.extraRewards && result.extraRewards->has_normal()) Add(changes, &result.extraRewards->normal());  // those who watched
    auto learned = [](const GameMessage::expChange& change) { return change.expold() != change.expnew() || change.lvold() != change.lvnew(); };
    if (std::ranges::none_of(changes, learned)) return false;
    // Taken by value, since joining the extra part alters it.
    for (GameMessage::expChange change : changes) {
        Ref<HeroBase> unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(change.heroguid());
        if (!unit || !unit->heroMain) continue;
        int64_t gained = Gained(*unit, change), more = 0;
        auto on = std::ranges::find(extra, change.heroguid(), [](const GameMessage::expChange& one) { return one.heroguid(); });
        if (on != extra.end()) {
            // Both amounts are worked out before the change is altered. If the normal part goes
            // from 10 to 50 and the extra one from 50 to 90 in the same level, the row says +40
            // and +40 while the bar runs from 10 to 90.
            more = Gained(*unit, *on);
            // The bar runs through both at once.
            change.set_expnew(on->expnew());
            change.set_lvnew(on->lvnew());
        }
        ShowRow(*list.AddItemFromPool(), *unit, change, gained, more);
    }
    return true;
}

}  // namespace Orvane

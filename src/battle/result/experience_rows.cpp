#include "battle/result/experience_rows.h"

#include <algorithm>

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
            return beast ? beast->levelMax : 0;
        }
        default: return Tables::Get<ConstantDataSet>().GetConststar_limit(unit.GetStar());
    }
}

void ShowRow(Component& row, const HeroBase& unit, const GameMessage::expChange& change) {
    const HeroMainTableData& hero = *unit.heroMain;
    bool isHero = unit.GetType() == HeroTypeEnum::Normal;
    int before = change.lvold(), now = std::max(change.lvnew(), before), cap = LevelCap(unit);
    int64_t gained = change.expnew() - change.expold();
    for (int level = before; level < now; ++level) gained += ProcessBarCtrl::ExpToPass(hero, unit.GetStar(), level);
    bool full = now < 1 || (cap > 0 && now >= cap);
    row.GetController("colorQuality")->SetIndex(hero.colorQuality);
    row.GetController("star")->SetIndex(isHero ? unit.GetStar() : 0);
    row.Get("Icon")->SetIcon(UITool::GetHeroIcon(hero.Icon));
    row.Get("LvValue")->SetText(std::to_string(now));
    row.Get("ExpValue")->SetText(full ? "" : "+" + std::to_string(std::abs(gained)));
    row.Get("Max")->SetVisible(full);
    row.Get("LevelUp")->SetVisible(now > before);
    auto bar = row.Get<ProgressBar>("ExpProgress");
    if (full) {
        bar->SetMax(1);
        bar->SetValue(1);
        return;
    }
    ProcessBarCtrl::SetProcesBarParams(*bar, change.expold(), change.expnew(), before, now, unit.GetStar(), barTime, hero, row.Get("LvValue"));
    if (Ref<Transition> up = now > before ? row.FindTransition("HeroLevelUp") : nullptr) up->Play();
}

}  // namespace

bool ShowExperience(List& list, const GameMessage::rewardsInfo& rewards) {
    list.RemoveChildrenToPool();
    auto learned = [](const GameMessage::expChange& change) { return change.expold() != change.expnew() || change.lvold() != change.lvnew(); };
    if (std::ranges::none_of(rewards.exp(), learned)) return false;
    for (const auto& change : rewards.exp()) {
        Ref<HeroBase> unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(change.heroguid());
        if (unit && unit->heroMain) ShowRow(*list.AddItemFromPool(), *unit, change);
    }
    return true;
}

}  // namespace Orvane

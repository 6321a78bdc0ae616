/*
 * Runs the tower's strategy panel, which shows the enemies of one stage and the heroes used most
 * often there. Ask settles the stage and sends a request; Show draws the stored stage and the
 * statistics kept in the server data. Show therefore belongs after the answer, and
 * InfiniteTowerWindow calls it from the event for that.
 */
#include "instances/tower_strategy.h"

#include <algorithm>

#include "data/hero/hero_tables.h"
#include "data/instances/server_tower_data.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/monster_heads.h"

namespace Orvane {
namespace {

// Rows in the ranking, filled or not.
constexpr int ranks = 10;

}  // namespace

TowerStrategy::TowerStrategy(Ref<Component> given) : pane(std::move(given)) {
    auto combo = pane->Get<ComboBox>("screenButton");
    std::vector<std::string> stages;
    // Positions stand for stages here and in Show: index 0 is stage 1. The table therefore has to
    // list its ids from 1 without gaps.
    for (const auto& row : Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList) stages.push_back(std::to_string(row.id));
    combo->SetItems(stages);
    // Both handlers hold this, so the object has to stay in place while the pane can call them.
    combo->OnChanged([this](EventContext&) { Ask(pane->Get<ComboBox>("screenButton")->SelectedIndex() + 1); });
    pane->Get("nextLevelBtn")->SetClick([this](EventContext&) { Ask(stage + 1); });
}

void TowerStrategy::Ask(int wanted) {
    // Keeps the stage within the tower: of 100 stages, a wish for 101 gives 100. The inner max
    // guards std::clamp, whose upper bound mustn't lie below the lower one when the count is 0.
    stage = std::clamp(wanted, 1, std::max(1, ServerInfiniteTowerData::MaxStageCount()));
    ServerInfiniteTowerData::SendStrategyInfiniteTower(stage);
}

void TowerStrategy::Show() {
    pane->Get<ComboBox>("screenButton")->SetSelectedIndex(stage - 1);
    ShowEnemies();
    ShowRanking();
}

void TowerStrategy::ShowEnemies() {
    const auto& levels = Tables::Get<LevelDataSet>();
    auto list = pane->Get<List>("enemyList");
    // The enemies come from the easy level, whichever tab is chosen on the page.
    const LevelInfoData* level = ServerInfiniteTowerData::GetTowerLevelInfoData(stage, ServerInfiniteTowerData::Easy);
    const BattleEnemyGroup* group = level ? levels.GetBattleGroup(level->battleGroup) : nullptr;
    if (!group || group->waves.empty()) return list->RemoveChildrenToPool();
    list->Fill(group->waves.back(), [&](MonsterHead& head, const BattleEnemyInfo& enemy) {
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(enemy.enemyId);
        const EnemyPropertyData* property = levels.GetEnemyProperty(enemy.propertyId);
        // An enemy without both rows is turned down with false before its head is set up.
        if (!hero || !property) return false;
        head.Init(hero, property);
        head.SetClick([&head](EventContext&) { head.ShowMonsterMsgInfo(); });
        return true;
    });
}

void TowerStrategy::ShowRanking() {
    const auto& tower = ServerData<ServerInfiniteTowerData>();
    pane->Get<List>("allRank")->FromTop().Fill(ranks, [&](Component& item, int place) {
        // Places beyond the statistics still get a row with their number, but no icon or bar.
        bool some = place < static_cast<int>(tower.StatisticsHeroes.size());
        item.GetController("rank")->SetIndex(place);
        item.GetController("state")->SetPage(some ? "normal" : "emperty");
        item.Get("place")->SetText(std::to_string(place + 1));
        item.Get("icon")->SetVisible(some);
        item.Get("rankprogress")->SetVisible(some);
        if (!some) return;
        const auto& use = tower.StatisticsHeroes[static_cast<size_t>(place)];
        // The statistics name a hero's group, and ten times that is the id looked up: group 12
        // leads to hero 120.
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(use.heroGroup * 10);
        item.Get("icon")->SetIcon(hero ? UITool::GetHeroIcon(hero->Icon) : "");
        item.Get("name")->SetText(hero ? LocalizedDataTool::GetString(hero->name) : "");
        auto bar = item.Get<ProgressBar>("rankprogress");
        // The bar measures a share of the total uses: 30 of 120 fill a quarter.
        bar->SetMax(tower.TotalUseNum);
        bar->SetValue(use.times);
    });
}

}  // namespace Orvane

/*
 * Fills a pane that it is given with either a level's enemies and star conditions or another
 * player's team. For a level, the battle group leads to its waves, and each enemy there to a hero
 * row and a property row, which together make a head. The conditions come straight from the level,
 * the number of stars earned from the server's data.
 */
#include "widgets/enemy_panel.h"

#include <algorithm>

#include "data/hero/hero_tables.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "widgets/lineup.h"
#include "widgets/monster_heads.h"

namespace Orvane {

void EnemyPanel::Show(const std::string& name, const GameMessage::TeamDetailInfo& team) {
    pane->GetController("starType")->SetPage("pvc");
    // A player's name is shown as it is, while a level's name is a key that has to be translated.
    pane->Get("titleLevel")->SetText(name);
    pane->Get<DefenceHeroList>("playerHead")->SetDefenceInfo(team);
}

void EnemyPanel::Show(const LevelInfoData& level) {
    pane->Get("titleLevel")->SetText(LocalizedDataTool::GetString(level.Name));
    ShowEnemies(level.battleGroup);
    ShowStars(level);
}

/// Those of the last wave, the mightiest last.
void EnemyPanel::ShowEnemies(int battleGroup) {
    const auto& levels = Tables::Get<LevelDataSet>();
    const BattleEnemyGroup* group = levels.GetBattleGroup(battleGroup);
    struct Enemy {
        const HeroMainTableData* hero;
        const EnemyPropertyData* property;
    };
    std::vector<Enemy> enemies;
    if (group && !group->waves.empty()) {
        for (const BattleEnemyInfo& enemy : group->waves.back()) {
            Enemy found{Tables::Get<HeroDataSet>().heroMainlist.Find(enemy.enemyId), levels.GetEnemyProperty(enemy.propertyId)};
            // An enemy that lacks either row is left out, so the heads below get two valid
            // pointers.
            if (found.hero && found.property) enemies.push_back(found);
        }
    }
    // Ascending by type, so types 2, 0, 1 become 0, 1, 2; equals keep their order in the wave.
    std::ranges::stable_sort(enemies, {}, [](const Enemy& enemy) { return enemy.property->enemyType; });
    pane->Get<List>("monsterHead")->Fill(enemies, [](MonsterHead& head, const Enemy& enemy) {
        head.Init(enemy.hero, enemy.property);
        head.SetClick([&head](EventContext&) { head.ShowMonsterMsgInfo(); });
    });
}

void EnemyPanel::ShowStars(const LevelInfoData& level) {
    std::vector<std::string> conditions;
    // Without a first requirement the level has no conditions at all, whatever its texts say, and
    // the title is hidden.
    if (level.require1 > 0) conditions = {level.des1, level.des2, level.des3};
    std::erase(conditions, "");
    pane->Get("starTitle")->SetVisible(!conditions.empty());
    pane->GetController("difficulty")->SetIndex(conditions.empty() ? 0 : ServerData<ServerSceneData>().LevelStarCount(level.id));
    pane->Get<List>("listStar")->Fill(conditions, [](Component& star, const std::string& words) {
        star.Get("condition")->SetText(LocalizedDataTool::GetString(words));
    });
}

}  // namespace Orvane

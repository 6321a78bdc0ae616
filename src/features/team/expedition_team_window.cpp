/*
 * Puts together a team for one expedition fight out of the player's first team, leaving out
 * whoever may not go. SetData() reads the level and island, then hands a cleaned copy of the team
 * to the TeamChoice and lists the enemies with their wounds. From then on the choice's draft holds
 * the team. A tap on the start button ends in Start(), which checks stamina and health, submits
 * that draft and asks for the fight.
 */
#include "team/expedition_team_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/instances/expedition_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "team/start_button.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "widgets/carried_heads.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/team_choice.h"

namespace Orvane {

ExpeditionTeamSelectionWindow::ExpeditionTeamSelectionWindow() = default;
ExpeditionTeamSelectionWindow::~ExpeditionTeamSelectionWindow() = default;

void ExpeditionTeamSelectionWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon",
                                "UIRes/leaderCard", "UIRes/TeamManagerWindow"})
        AddPackage(package);
    Build("UIRes/ExpeditionWindow", "TeamSelectionWindow");
    choice = std::make_unique<TeamChoice>(ContentPane());
    // Start() runs through this callback; OnStartButton() merely passes the tap on to the button
    // object.
    begin = std::make_unique<StartButton>(*this, Get("startbutton"), [this] { return Start(); });
    OnTap("closeButton", &ExpeditionTeamSelectionWindow::OnClose, "OnCloseButton");
    OnTap("btnHeroes", &ExpeditionTeamSelectionWindow::ShowHeroes, "OnHeroesButton");
    OnTap("startbutton", &ExpeditionTeamSelectionWindow::OnStartButton, "OnStartButton");
}

void ExpeditionTeamSelectionWindow::ShowHeroes() {
    Pages("choose")->SetPage("heroes");
}

void ExpeditionTeamSelectionWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &ExpeditionTeamSelectionWindow::OnClose));
    // The window may be opened again after an earlier start, so the button is woken with each new
    // set of data.
    begin->Wake();
    auto* page = As<TeamPageArgs>(args);
    // These fields must be set before ShowEnemies() and Start(), which look the level up by
    // levelId. Without arguments they become 0 instead of keeping those of the last opening.
    levelId = page ? page->levelId : 0;
    island = page ? page->instanceId : 0;
    islandLevel = page ? page->islandLevel : 0;
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    Get<ResourcesComponent>("startbutton/fightRes")->Init(CommonEnum::StaminaId, level ? level->physical : 0, true);
    TakeFirstTeam();
    ShowEnemies();
}

TeamSeats ExpeditionTeamSelectionWindow::Seats() {
    TeamSeats seats;
    seats.carried = CarriedHp::Expedition;
    const auto& roster = ServerData<ServerHeroData>();
    int least = ConstantDataTool::GetIntVal("anabasis_limit_hero_level");
    std::string young = LocalizedDataTool::GetStringWithFormat("ANABASIS_HERO_LEVEL", least);
    for (const auto& hero : roster.GetNormalHeroList())
        if (hero->GetLevel() < least) seats.refused[hero->GetGUID()] = young;
    std::string fallen = LocalizedDataTool::GetString("ANABASIS_HERO_DEAD");
    // This loop runs second on purpose: a hero who is both too young and fallen gets the later
    // text, as the assignment replaces the earlier one. Blood below 0 marks the fallen; exactly 0
    // does not refuse anybody.
    for (const auto& unit : roster.GetAllHeroBase())
        if (unit->GetAnabasisInstanceHeroBlood() < 0) seats.refused[unit->GetGUID()] = fallen;
    return seats;
}

/// Without those who have to stay. The first leader who can still stand takes over.
void ExpeditionTeamSelectionWindow::TakeFirstTeam() {
    TeamDraft draft;
    draft.Take(TeamTag::One);
    // Rests() is asked of this draft below, so the seats have to be in it before the team is
    // sifted.
    draft.SetSeats(Seats());
    Team team = draft.Shown();
    // The copy gives up its tag, so what is changed here and submitted later does not count as the
    // player's team One.
    team.tag = TeamTag::None;
    // Whoever has to stay leaves an empty place, 0, and nobody moves up. The leader is treated
    // apart below, because he is replaced and not just removed.
    for (size_t place = Team::GODBEAST_POS; place < team.heroes.size(); ++place)
        if (draft.Rests(team.heroes[place])) team.heroes[place] = 0;
    if (draft.Rests(team.heroes[Team::LEADER_POS])) {
        const auto& all = ServerData<ServerHeroData>().GetLeaderHeroList();
        auto able = std::ranges::find_if(all, [&](const auto& leader) { return !draft.Rests(leader->GetGUID()); });
        // When no leader is able, the resting one keeps his place.
        if (able != all.end()) team.heroes[Team::LEADER_POS] = (*able)->GetGUID();
    }
    choice->Begin(team, draft.Seats());
}

/// An enemy is known by his place, and some places are empty.
void ExpeditionTeamSelectionWindow::ShowEnemies() {
    auto list = Get<List>("enemies");
    const auto& levels = Tables::Get<LevelDataSet>();
    const LevelInfoData* level = levels.GetLevelInfo(levelId);
    const BattleEnemyGroup* group = level ? levels.GetBattleGroup(level->battleGroup) : nullptr;
    // Clears the heads of an earlier opening when this level has no enemies to show.
    if (!group || group->waves.empty()) return list->RemoveChildrenToPool();
    const auto& wounds = ServerData<ExpeditionData>().monsterBlood;
    // Of several waves the last is shown: with three waves, the one at index 2.
    const auto& wave = group->waves.back();
    list->Fill(wave.size(), [&](MonsterHead_Expedition& head, size_t place) {
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(wave[place].enemyId);
        const EnemyPropertyData* property = levels.GetEnemyProperty(wave[place].propertyId);
        if (!hero || !property) return false;
        // Wounds are keyed by the index in the wave, so skipping an empty place must not shift the
        // others. With places 0 and 2 filled, the second head still looks up 2. A place without an
        // entry passes 0.
        auto wound = wounds.find(static_cast<int>(place));
        head.Init(hero, property, -1, -1, wound == wounds.end() ? 0 : wound->second);
        head.SetClick([&head](EventContext&) { head.ShowMonsterMsgInfo(); });
        return true;
    });
}

/// Bags don't matter here.
void ExpeditionTeamSelectionWindow::OnStartButton() {
    begin->TapAtOnce();
}

/// The team goes out by itself: requests name nobody.
bool ExpeditionTeamSelectionWindow::Start() {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    if (!level || !CheckMaterialIsFull(CommonEnum::StaminaId, level->physical, true)) return false;
    // Comes after the stamina check and before anything is sent, so a refusal here leaves the
    // server's team untouched.
    if (!ServerData<ServerHeroData>().HeroBloodCanEnterBattle(choice->Draft().Shown())) {
        UIManager::Instance()->ShowPopWarningByIndex("ANABASIS_ONLYGODBEAST");
        return false;
    }
    inBattleCost = InBattleCost{level->physical, 0};
    // The team must go out before the fight is asked for, since that request carries only the
    // island and its level.
    SendSubmitTeam(choice->Draft().Shown());
    ExpeditionData::Fight(island, islandLevel);
    return true;
}

}  // namespace Orvane

/*
 * Fills heads whose hit points are carried along between fights: the inner head shows the unit,
 * the bar and the "state" page show what is left. The stored number has three meanings, which the
 * first ShowCarriedHp sorts out; it sets the bar and returns whether the unit is dead, and the
 * Init methods pass that to SetDead.
 */
#include "widgets/carried_heads.h"

#include "data/level/level_table.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"

namespace Orvane {

bool ShowCarriedHp(ProgressBar& bar, int64_t current, int64_t max) {
    bar.SetMax(static_cast<double>(max));
    // Of 1000, a stored 350 shows 350; 0 stands for a unit that hasn't fought and shows the full
    // 1000; -1 shows 0 and counts as dead.
    bar.SetValue(static_cast<double>(current < 0 ? 0 : current == 0 ? max : current));
    return current < 0;
}

bool ShowCarriedHp(ProgressBar& bar, const HeroBase& unit, CarriedHp where) {
    const GameMessage::HeroAttr& attr = unit.Attr();
    return ShowCarriedHp(bar, where == CarriedHp::Expedition ? attr.inithp() : attr.inithp_secretarea(),
                         attr.maxhp().baseval() + attr.maxhp().equipval());
}

void ShowNoRecovery(Component& head, const HeroBase& unit, CarriedHp where) {
    if (auto mode = head.FindController("modType")) mode->SetPage("noRecovery");
    // The bar is filled as part of this call, so for a head without a "die" controller it stays
    // untouched.
    if (auto dead = head.FindController("die"))
        dead->SetPage(ShowCarriedHp(*head.Get<ProgressBar>("hpProgress"), unit, where) ? "yes" : "no");
}

void HeroHead_Expedition::Init(const Ref<NormalHero>& hero, CarriedHp where) {
    Head()->Init(hero);
    Get("hpProgress")->SetVisible(hero != nullptr);
    // Without a hero, && stops before the bar is set, and the head counts as live.
    SetDead(hero && ShowCarriedHp(*Get<ProgressBar>("hpProgress"), *hero, where));
    GetController("first")->SetPage(hero && hero->Info().secretareaused() ? "no" : "yes");
}

void GodbeastHead_Expedition::Init(const Ref<GodBeast>& beast, CarriedHp where) {
    Get<GodbeastHead>("godbeastHead")->Init(beast);
    SetDead(beast && ShowCarriedHp(*Get<ProgressBar>("hpProgress"), *beast, where));
}

void LeaderHead_Expedition::Init(const Ref<LeaderHero>& leader, CarriedHp where) {
    Get<LeaderHead>("leaderHead")->Init(leader);
    SetDead(leader && ShowCarriedHp(*Get<ProgressBar>("hpProgress"), *leader, where));
}

void MonsterHead_Expedition::Init(const HeroMainTableData* heroMain, const EnemyPropertyData* property, int stars, int level,
                                  int64_t curHp) {
    // Both rows are needed below; if one is missing, the head stays as it was.
    if (!heroMain || !property) return LogSystem::Error("HeroMainTableData Or EnemyPropertyData is null");
    Get<MonsterHead>("monsterHead")->Init(heroMain, property, stars, level);
    SetDead(ShowCarriedHp(*Get<ProgressBar>("hpProgress"), curHp, property->HP));
}

}  // namespace Orvane

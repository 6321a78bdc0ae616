/*
 * Puts the ordinary heads of heroes, god beasts, leaders and monsters inside buttons that add a
 * hit point bar and a live or dead state. Init passes the unit to the inner head and sets that
 * state; the tip methods go straight to the inner head, so they show what the last Init gave it.
 */
#pragma once

#include "data/hero/units.h"
#include "toolkit/button.h"
#include "toolkit/progress_bar.h"
#include "widgets/beast_heads.h"
#include "widgets/carried_hp.h"
#include "widgets/hero_heads.h"
#include "widgets/leader_heads.h"
#include "widgets/monster_heads.h"

namespace Orvane {

/// A unit's head with what is left of its hit points.
class CarriedHead : public Button {
public:
    // Reads back the page that SetDead chose. There is no flag besides it, so changing the page
    // elsewhere changes the answer.
    bool HeroIsDead() const { return GetController("state")->Page() == "die"; }

protected:
    void SetDead(bool dead) { GetController("state")->SetPage(dead ? "die" : "live"); }
};

class HeroHead_Expedition final : public CarriedHead {
public:
    // Null is allowed and gives a live head with its bar hidden.
    void Init(const Ref<NormalHero>& hero, CarriedHp where);
    Ref<NormalHero> Hero() const { return Head()->Hero(); }
    void ShowHeroTip() { Head()->ShowHeroTip(); }

private:
    // Looked up by name on each call, so the component must have a child "heroHead".
    Ref<HeroHead> Head() const { return Get<HeroHead>("heroHead"); }
};

class GodbeastHead_Expedition final : public CarriedHead {
public:
    void Init(const Ref<GodBeast>& beast, CarriedHp where);
    void ShowGodBeastMsgTip() { Get<GodbeastHead>("godbeastHead")->ShowGodBeastMsgTip(); }
};

class LeaderHead_Expedition final : public CarriedHead {
public:
    void Init(const Ref<LeaderHero>& leader, CarriedHp where);
    void ShowSLeaderTip() { Get<LeaderHead>("leaderHead")->ShowSLeaderTip(); }
};

class MonsterHead_Expedition final : public CarriedHead {
public:
    /// `curHp` 0 is an enemy that hasn't fought yet, -1 a dead one.
    void Init(const HeroMainTableData* heroMain, const EnemyPropertyData* property, int stars, int level, int64_t curHp);
    void ShowMonsterMsgInfo() { Get<MonsterHead>("monsterHead")->ShowMonsterMsgInfo(); }
};

}  // namespace Orvane

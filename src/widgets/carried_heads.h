#pragma once

#include "data/hero/units.h"
#include "toolkit/button.h"
#include "toolkit/progress_bar.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_heads.h"
#include "widgets/leader_heads.h"
#include "widgets/monster_heads.h"

namespace Orvane {

/// Where wounds last from one fight to the next. Each keeps its own.
enum class CarriedHp { Expedition, SecretArea };

/// What a unit has left of its hit points. True when that is nothing.
bool ShowCarriedHp(ProgressBar& bar, const HeroBase& unit, CarriedHp where);
bool ShowCarriedHp(ProgressBar& bar, int64_t current, int64_t max);

/// A unit's head with what is left of its hit points.
class CarriedHead : public Button {
public:
    bool HeroIsDead() const { return GetController("state")->Page() == "die"; }

protected:
    void SetDead(bool dead) { GetController("state")->SetPage(dead ? "die" : "live"); }
};

class HeroHead_Expedition final : public CarriedHead {
public:
    void Init(const Ref<NormalHero>& hero, CarriedHp where);
    const Ref<NormalHero>& Hero() const { return Head()->Hero(); }
    void ShowHeroTip() { Head()->ShowHeroTip(); }

private:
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

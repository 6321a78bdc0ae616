#pragma once

#include "data/table.h"

namespace Orvane {

/// Advice on how to play a hero.
struct HeroStrategyTableData {
    int id = 0;  ///< the hero
    int attackScore = 0, viabilityScore = 0, skillScore = 0;
    int attackDes = 0, viabilityDes = 0, skillDes = 0;   ///< text ids
    int equip1 = 0, equip2 = 0, equip3 = 0, equip4 = 0;  ///< items; 0 for none
    int formation = 0;                                   ///< the recommended teams have the same
    std::string background, more;
};

/// A team that goes well together.
struct RecBattleTableData {
    int id = 0, formation = 0;
    std::vector<int> battleHero;        ///< leader, god beast, heroes
    int battleName = 0, battleDes = 0;  ///< text ids
    std::vector<int> battleScore;
    std::string testBattle;
};

class StrategyDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "StrategyData";

    Rows<HeroStrategyTableData> HeroStrategyList{this, "HeroStrategyList", &HeroStrategyTableData::id};
    Rows<RecBattleTableData> RecBattleList{this, "RecBattleList", &RecBattleTableData::id};
};

/// Who a hero is, when nobody fights.
struct HeroAchivesTableData {
    int id = 0;  ///< the hero's group
    int charID = 0;
    std::string charIcon;
    int CV = 0, lines = 0, intro = 0, status = 0, job = 0, height = 0, personality = 0, hobby = 0, drawer = 0;  ///< text ids
    std::string voice, animeList;
    std::vector<int> like, dislike, obtain;
};

class HeroAchivesDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroAchivesData";

    Rows<HeroAchivesTableData> HeroAchivesList{this, "HeroAchivesList", &HeroAchivesTableData::id};
};

}  // namespace Orvane

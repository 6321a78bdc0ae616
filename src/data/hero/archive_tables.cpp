/*
 * Binds the rows of hero strategy, recommended teams and hero profiles, with their two sets, to
 * the table code.
 */
#include "data/hero/archive_tables.h"

#include "data/table_binding.h"

namespace Orvane {

// Names here are the struct's own members, so renaming one means changing both places.
TABLE_FIELDS(HeroStrategyTableData, id, attackScore, viabilityScore, skillScore, attackDes, viabilityDes, skillDes, equip1, equip2, equip3,
             equip4, formation, background, more)
TABLE_FIELDS(RecBattleTableData, id, formation, battleHero, battleName, battleDes, battleScore, testBattle)
TABLE_FIELDS(HeroAchivesTableData, id, charID, charIcon, CV, lines, intro, status, job, height, personality, hobby, drawer, voice,
             animeList, like, dislike, obtain)
TABLE_SET(StrategyDataSet)
TABLE_SET(HeroAchivesDataSet)

}  // namespace Orvane

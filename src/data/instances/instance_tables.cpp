/*
 * Names the columns behind the row structs of trials, festivals, openings and the other instances,
 * and gathers the rows into sets that can be loaded. Beyond that it deals with drops: the tables
 * keep them in numbered columns where 0 means none, and one helper turns these into a plain list.
 * Trials build that list on request, festivals once when their set has loaded.
 */
#include "data/instances/instance_tables.h"

#include <algorithm>

#include "data/instances/expedition_table.h"
#include "data/instances/opening_table.h"
#include "data/instances/rich_man_table.h"
#include "data/instances/search_gods_table.h"
#include "data/instances/tower_table.h"
#include "data/table_binding.h"

namespace Orvane {

// A column belongs to a row only if it is named here, so a new member needs its name in this list
// too. `drops` of a festival is left out on purpose: it is worked out from the `dropmaterial`
// columns after loading.
TABLE_FIELDS(ChallengeInstanceTableData, id, name, icon, backpic, instancetype, instancemod, limitid, levelgroup, bosspicture, bossname,
             bossdescription, dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4, dropmaterial5, bufficon, buffdes, buffinfo)
TABLE_FIELDS(ActivityInstanceTableData, id, name, info, tag, explain, instancetype, limitid, opentips, levelgroup, spine, titlepicture,
             catalogpic, picture, dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4)
TABLE_FIELDS(WatchPositionTableData, id, locktype, level, itemid, itemnum)
TABLE_SET(ChallengeInstanceDataSet)
TABLE_SET(ActivityInstanceDataSet)

TABLE_FIELDS(InstanceUnlockTableData, id, multi, unlocklv, groupId, oddevenopen, unlocklevel, weekopen, buytime, openmaterial, num,
             starttime, endtime, showduration, lockprompt)
TABLE_SET(InstanceUnlockDataSet)

TABLE_FIELDS(InfiniteTowerLevelData, id, storey, viplevel, levelrewardid, showtype, levelrewardqty, battlegroup_easy, rewardqty_easy,
             battlegroup_hard, rewardqty_hard)
TABLE_FIELDS(InfiniteTowerHeroData, id, assistantid, assistantvalueid, assistantlevel, assistantstar, assistantprice, workcount)
TABLE_SET(InfiniteTowerDataSet)

TABLE_FIELDS(AnabasisInstanceDataTable, id, name_des, type, level_team, buffpoolid, numbers, chest1, unlock)
TABLE_FIELDS(AnabasisLevelDataTable, id, level_team, order, bosslevel, levelid, levellv)
TABLE_FIELDS(AnabasisBuffPoolDataTable, id, buffpoolid, buffid)
TABLE_FIELDS(AnabasisBuffDataTable, id, name_des, buffid, type)
TABLE_SET(AnabasisInstanceDataSet)

TABLE_FIELDS(SearchGodsMainTableData, id, weather, weathershow, weathereffect, regionname, regionpic, oldgodsId, oldgodsname, oldgodsdes,
             firstlevel, weight)
TABLE_FIELDS(SearchGodsLevelTableData, id, area, areaname, levelname, keylevel, groupid, nextlevel, levelid1, levelid2, rewarditem1,
             itemnum1, rewarditem2, itemnum2, rewarditem3, itemnum3, rewarditem4, itemnum4, rewarditem5, itemnum5, rewarditem6, itemnum6)
TABLE_SET(SearchGodsDataSet)

TABLE_FIELDS(RichManBoardTableData, id, boardResource, DropID, startPointID, endPointID)
TABLE_FIELDS(RichManCellTableData, id, eventType, eventParam, materialID, materialParam, cellResource)
TABLE_FIELDS(RichManRandomEventTableData, id, randomEventType, randomEventParam, weight)
TABLE_SET(RichManDataSet)

namespace {

// Takes its own copy, so erasing doesn't touch the caller's values. Order is kept and gaps close:
// {11, 0, 12, 0, 0} becomes {11, 12}, and all zeros give an empty list.
std::vector<int> ThoseThatAre(std::vector<int> items) {
    std::erase(items, 0);
    return items;
}

}  // namespace

// Builds a new list at each call, so the caller owns it and may change it.
std::vector<int> ChallengeInstanceTableData::GetDropList() const {
    return ThoseThatAre({dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4, dropmaterial5});
}

// Writes into the loaded rows themselves, hence the reference without const. Until this has run
// `drops` is empty, whatever the columns hold.
void ActivityInstanceDataSet::OnLoadFinished() {
    for (ActivityInstanceTableData& row : ActivityInstanceList)
        row.drops = ThoseThatAre({row.dropmaterial1, row.dropmaterial2, row.dropmaterial3, row.dropmaterial4});
}

}  // namespace Orvane

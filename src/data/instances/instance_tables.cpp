#include "data/instances/instance_tables.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(ChallengeInstanceTableData, id, name, icon, backpic, instancetype, instancemod, limitid, levelgroup, bosspicture, bossname,
             bossdescription, dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4, dropmaterial5, bufficon, buffdes, buffinfo)
TABLE_FIELDS(ActivityInstanceTableData, id, name, info, tag, explain, instancetype, limitid, opentips, levelgroup, spine, titlepicture,
             catalogpic, picture, dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4)
TABLE_FIELDS(WatchPositionTableData, id, locktype, level, itemid, itemnum)
TABLE_SET(ChallengeInstanceDataSet)
TABLE_SET(ActivityInstanceDataSet)

namespace {

std::vector<int> ThoseThatAre(std::vector<int> items) {
    std::erase(items, 0);
    return items;
}

}  // namespace

std::vector<int> ChallengeInstanceTableData::GetDropList() const {
    return ThoseThatAre({dropmaterial1, dropmaterial2, dropmaterial3, dropmaterial4, dropmaterial5});
}

void ActivityInstanceDataSet::OnLoadFinished() {
    for (ActivityInstanceTableData& row : ActivityInstanceList)
        row.drops = ThoseThatAre({row.dropmaterial1, row.dropmaterial2, row.dropmaterial3, row.dropmaterial4});
}

}  // namespace Orvane

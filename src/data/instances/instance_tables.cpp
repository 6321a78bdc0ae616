#include "data/instances/instance_tables.h"

#include <algorithm>

namespace Orvane {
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

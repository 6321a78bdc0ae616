/*
 * Turns description numbers and item ids into texts from the tables; lists and item names both go
 * through the lookup of a single number.
 */
#include "widgets/words.h"

#include "data/item/items.h"
#include "data/text_table.h"

namespace Orvane {

std::string Describe(int id) {
    return Tables::Get<DescriptionDataSet>().GetDescription(id);
}

std::string Describe(const std::vector<int>& ids) {
    std::string lines;
    for (int id : ids) {
        // The break goes before a text, so none is left at the end.
        if (!lines.empty()) lines += '\n';
        lines += Describe(id);
    }
    return lines;
}

std::string GoodsName(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    return row ? Describe(row->GetName()) : "";
}

}  // namespace Orvane

/*
 * Joins what the server says of a beast with the rows of the tables, for the panels of the page.
 * Slots count the body as 0, while the server's list of part levels starts with the first part.
 * Places beyond the end of a list give level 0 or a null row instead of failing, so callers have
 * to test the rows.
 */
#include "god_beast/beast_tables.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/property.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

template <class Value, class Values>
Value At(const Values& values, int index, Value otherwise) {
    return index >= 0 && index < static_cast<int>(values.size()) ? values[index] : otherwise;
}

}  // namespace

int PartLevel(const GodBeast& beast, int slot) {
    // Slot 2 reads equip_levels at 1. A part the server has not listed is at level 0.
    return slot == 0 ? beast.GetLevel() : At(beast.Info().equip_levels(), slot - 1, 0);
}

const GodbeastExpData* PartRow(const GodBeast& beast, int slot, int level) {
    const auto& parts = beast.godBeastMain->godbeastEquip;
    // Only the upper end is tested, so the slot must not be negative.
    bool there = slot < static_cast<int>(parts.size());
    return there ? Tables::Get<GodbeastDataSet>().GetGodbeastExpData(parts[static_cast<size_t>(slot)], level) : nullptr;
}

int GrownAttribute(const GodBeast& beast, int level) {
    const auto& tables = Tables::Get<GodbeastDataSet>();
    const auto& parts = beast.godBeastMain->godbeastEquip;
    const GodbeastEquipmentData* body = parts.empty() ? nullptr : tables.GodbeastEquipmentList.Find(parts[0]);
    const GodbeastExpData *now = PartRow(beast, 0, level), *next = PartRow(beast, 0, level + 1);
    // Among the attributes that differ between the two rows the highest number wins. When either
    // row is missing, as at the last level, nothing can be compared and the answer is 1, or 0 for
    // a body without properties.
    int grown = 0;
    if (body)
        for (int place : body->Property)
            if (!now || !next || PropertyManageCtrl::Grows(place, *now, *next))
                grown = std::max(grown, now && next ? PropertyManageCtrl::AttributeAt(place) : 1);
    return grown;
}

std::vector<std::pair<int, int64_t>> CostsOf(const GodbeastExpData& row) {
    std::vector<std::pair<int, int64_t>> costs;
    // A pair without an item or with a count of 0 is left out, so the result may be empty.
    for (auto [item, count] : {std::pair{row.upMaterial_1, row.upMaterialNum_1},
                               {row.upMaterial_2, row.upMaterialNum_2},
                               {row.upMaterial_3, row.upMaterialNum_3},
                               {row.upMaterial_4, row.upMaterialNum_4},
                               {CommonEnum::GoldId, row.goldNum}})
        if (item && count) costs.emplace_back(item, count);
    return costs;
}

bool ShowCosts(Component& costs, const std::vector<std::pair<int, int64_t>>& needed) {
    auto list = costs.Get<List>("ActiveList");
    // Counted apart from the icons, over all that is needed. An empty list is enough.
    bool enough =
        std::ranges::all_of(needed, [](const auto& cost) { return ServerData<ServerBagData>().GetItemCount(cost.first) >= cost.second; });
    list->Fill(needed, [](ItemIcon& icon, const auto& cost) {
        auto [item, count] = cost;
        int64_t held = ServerData<ServerBagData>().GetItemCount(item);
        const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
        if (!row) return false;
        bool money = row->IsCurrent();  // what there is of it stands above the page
        // With 3 held of 5 needed a material gets 3 and 5, while a price of 200 gold gets 200 and
        // 0.
        icon.Init(item, money ? count : held, money ? 0 : count, !money);
        icon.Get("num")->SetColor(held < count ? Color{255, 110, 96, 255} : Color{});
        return true;
    });
    // Set and not Add, since this runs again at each redraw and the handlers would pile up.
    list->On(UIEvent::ClickItem).Set(EventCallback([](EventContext& context) {
        if (auto* icon = dynamic_cast<ItemIcon*>(context.item.Get())) icon->ShowItemMessage();
    }));
    return enough;
}

const GodbeastCoreTableData* CoreRow(const GodBeast& beast, int core) {
    const auto& cores = beast.godBeastMain->godbeastCore;
    return core >= 0 && core < static_cast<int>(cores.size())
               ? Tables::Get<GodbeastCoreDataSet>().GodbeastCoreList.Find(cores[static_cast<size_t>(core)])
               : nullptr;
}

int CoreLevel(const GodBeast& beast, int core) {
    return At(beast.Info().core_levels(), core, 0);
}

int CoreInUse(const GodBeast& beast) {
    // The server counts from 1, so 2 becomes 1. No choice, 0, becomes -1 and falls back to the
    // first, as does a number beyond the list.
    int chosen = beast.Info().select_core() - 1;
    return chosen >= 0 && chosen < static_cast<int>(beast.godBeastMain->godbeastCore.size()) ? chosen : 0;
}

}  // namespace Orvane

/*
 * Writes what the client holds for the player as plain text, one line for each unit, piece, item
 * or currency, and finds where two such texts part. Units and pieces are sorted by guid, so the
 * order in which their lists arrived cannot show up as a difference. Difference takes the server's
 * text second and returns an empty string when both agree.
 */
#pragma once

#include <algorithm>
#include <sstream>
#include <string>

#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "protocol/shared.pb.h"

namespace Orvane {

/// The units that the client believes the player to have, whole.
inline std::string Units() {
    std::string text;
    auto add = [&](const auto& units) {
        auto sorted = units;
        std::ranges::sort(sorted, {}, [](const auto& unit) { return unit->GetGUID(); });
        for (const auto& unit : sorted) text += unit->Info().ShortDebugString() + "\n";
    };
    const auto& roster = ServerData<ServerHeroData>();
    add(roster.GetNormalHeroList());
    add(roster.GetGodBeastList());
    add(roster.GetLeaderHeroList());
    return text;
}

/// His equipment, items and currencies.
inline std::string Belongings() {
    std::string text;
    const auto& bag = ServerData<ServerBagData>();
    auto pieces = bag.GetAllEquip();
    std::ranges::sort(pieces, {}, [](const auto& piece) { return piece->guid; });
    for (const auto& piece : pieces) {
        for (int64_t part : {piece->guid, int64_t{piece->id}, int64_t{piece->level}, int64_t{piece->exp}, int64_t{piece->mainAttr.value},
                             piece->equippedHero})
            text += std::to_string(part) + " ";
        for (const EquipAttr& attr : piece->subAttr) text += std::to_string(attr.propertytype) + ":" + std::to_string(attr.value) + " ";
        text += "\n";
    }
    // An item with a count of zero is left out, so a used-up entry reads the same as no entry;
    // currencies are written even at zero.
    for (const auto& [id, item] : bag.Items())
        if (item.nums) text += std::to_string(id) + " x " + std::to_string(item.nums) + "\n";
    for (const auto& currency : Tables::Get<MaterialDataSet>().currencylist)
        text += std::to_string(currency.id) + ": " + std::to_string(bag.GetItemCount(currency.id)) + "\n";
    return text;
}

inline std::string Owned() {
    return Units() + Belongings();
}

/// The first line that differs, from where it does.
inline std::string Difference(const std::string& a, const std::string& b) {
    std::istringstream left(a), right(b);
    for (std::string one, other;;) {
        // Both sides are read in each round, and more == too tells an empty line from a text that
        // has ended.
        bool more = static_cast<bool>(std::getline(left, one)), too = static_cast<bool>(std::getline(right, other));
        if (!more && !too) return "";
        if (one == other && more == too) continue;
        const auto same = static_cast<size_t>(std::ranges::mismatch(one, other).in1 - one.begin());
        auto part = [same](const std::string& line) {
            // same is at most the length of either line, so the cut stays in range: a difference
            // at 200 shows characters 0 to 59, then 180 to 239.
            return same < 80 ? line.substr(0, 120) : line.substr(0, 60) + " ... " + line.substr(same - 20, 60);
        };
        return part(one) + "\nbut the server has\n" + part(other);
    }
}

}  // namespace Orvane

/*
 * Resolves an item id to its kind, its table row and a short summary, and picks received items by
 * kind. The id ranges of the constant table give the kind, and the kind says which table is
 * searched first. The lists and ItemBriefInfo::Create rest on the same ranges, so a changed range
 * alters the results of them all. Rows are returned as pointers into the tables, which keep owning
 * them.
 */
#include "data/item/items.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/drop_tables.h"
#include "data/item/material_table.h"
#include "data/item/player_head_table.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

/// The table in which items of a kind are looked for first.
const IItem* InOwnTable(int type, int id) {
    switch (type) {
        case ITEM_TYPE_GACHA:
        case ITEM_TYPE_TICKETS:
        case ITEM_TYPE_HERO_FRAGMENT:
        case ITEM_TYPE_HERO_AWAKE:
        case ITEM_TYPE_GODBEAST_MATERIAL: return Tables::Get<MaterialDataSet>().materiallist.Find(id);
        case ITEM_TYPE_HERO_CARD: return Tables::Get<HeroDataSet>().heroCardlist.Find(id);
        case ITEM_TYPE_FASHION: return Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(id);
        case ITEM_TYPE_GODBEAST_CARD: return Tables::Get<GodbeastDataSet>().GodbeastCardList.Find(id);
        case ITEM_TYPE_EQUIPMENT: return Tables::Get<EquipDataSet>().equipCardList.Find(id);
        case ITEM_TYPE_DROP_BOX:
        case ITEM_TYPE_DROP_BOX_1:
        case ITEM_TYPE_DROP_BOX_2: return Tables::Get<DropDataSet>().dropBoxlist.Find(id);
        case ITEM_TYPE_PORTRAIT: return Tables::Get<PlayerHeadDataSet>().playerHeadList.Find(id);
        case ITEM_TYPE_PORTRAITFRAME: return Tables::Get<PlayerHeadDataSet>().playerFrameList.Find(id);
        case ITEM_TYPE_BUFF: return Tables::Get<DropBuffDataSet>().DropBuffConfigList.Find(id);
        // Kind 0 and kinds without a case of their own end here. Currencies come first, so they
        // win if an id is in both lists.
        default: {
            const MaterialDataSet& materials = Tables::Get<MaterialDataSet>();
            if (const IItem* currency = materials.currencylist.Find(id)) return currency;
            return materials.materiallist.Find(id);
        }
    }
}

}  // namespace

int ItemSetMsgCtrl::GetItemType(int id) {
    // Both ends belong to the range: 100 to 199 takes in 199 but not 200. The first match wins, so
    // the order of the rows matters if ranges overlap.
    for (const ItemIdConfigTableData& range : Tables::Get<ConstantDataSet>().ItemIdConfiglist)
        if (range.idMin <= id && id <= range.idMax) return range.type;
    return 0;
}

// The kind's own table comes first, then equipment, hero cards and drop boxes, so an id outside
// every range can still be found. Id lookups that fail in all of them return null, which callers
// must expect.
const IItem* ItemSetMsgCtrl::GetItemTableData(int id) {
    if (const IItem* row = InOwnTable(GetItemType(id), id)) return row;
    if (const IItem* equipment = Tables::Get<EquipDataSet>().equipCardList.Find(id)) return equipment;
    if (const IItem* hero = Tables::Get<HeroDataSet>().heroCardlist.Find(id)) return hero;
    return Tables::Get<DropDataSet>().dropBoxlist.Find(id);
}

// Goes kind by kind, so the result follows FixItemTypeList and not the order of receipt. If only
// an item of kind 12 came and gold is 500, the list is 15000000 with 500, the received item, then
// 14000000 and 23000000 without an amount.
ItemSetMsgCtrl::Items ItemSetMsgCtrl::GetFixItemList(std::span<const itemInfo> received, int gold) {
    Items shown;
    for (int type : CommonEnum::FixItemTypeList) {
        size_t before = shown.size();
        std::ranges::copy_if(received, std::back_inserter(shown), [&](const itemInfo& item) { return GetItemType(item.id()) == type; });
        // Something of this kind was received, so it needs no placeholder, and for gold the
        // parameter isn't used.
        if (shown.size() > before) continue;
        itemInfo& none = shown.emplace_back();
        none.set_id(GetFixItemID(type));
        if (type == ITEM_TYPE_GOLD) none.set_nums(gold);
    }
    return shown;
}

// Unlike GetFixItemList this keeps the order of receipt, whatever the order of the types, and adds
// nothing for kinds that are missing.
ItemSetMsgCtrl::Items ItemSetMsgCtrl::GetActiveItemList(std::span<const itemInfo> received, std::span<const int> types) {
    Items shown;
    std::ranges::copy_if(received, std::back_inserter(shown),
                         [&](const itemInfo& item) { return std::ranges::find(types, GetItemType(item.id())) != types.end(); });
    return shown;
}

// Whatever a table can't tell keeps its default of 0, so an unknown id still gives a usable brief
// with id and count.
ItemBriefInfo ItemBriefInfo::Create(int itemid, int itemnum) {
    ItemBriefInfo info{.itemId = itemid, .type = ItemSetMsgCtrl::GetItemType(itemid), .count = itemnum};
    const HeroDataSet& heroes = Tables::Get<HeroDataSet>();
    if (info.type == ITEM_TYPE_HERO_CARD) {
        if (const HeroCardTableData* card = heroes.heroCardlist.Find(itemid)) {
            info.level = card->bornLv;
            info.starLevel = card->bornStar;
            // A card and its hero have different ids: level and stars come from the card, quality
            // and awakening from the hero it names.
            if (const HeroMainTableData* hero = heroes.heroMainlist.Find(card->heroID)) {
                info.quality = hero->colorQuality;
                info.awaken = hero->IsAwakened();
            }
            // A card born with 3 stars takes lvLimit from the star row 3.
            if (const HeroStarTableData* star = heroes.heroStarlist.Find(card->bornStar)) info.levelMax = star->lvLimit;
        }
    } else if (info.type == ITEM_TYPE_EQUIPMENT) {
        if (const EquipCardData* card = Tables::Get<EquipDataSet>().equipCardList.Find(itemid)) {
            info.level = card->level;
            info.starLevel = card->star;
            info.quality = card->quality;
        }
    } else if (info.type == ITEM_TYPE_PORTRAIT || info.type == ITEM_TYPE_PORTRAITFRAME) {
        if (const IItem* head = ItemSetMsgCtrl::GetItemTableData(itemid)) info.quality = head->GetQuality();
    } else {
        // Both lists are asked whatever the kind is. A material gets only its caption here; its
        // quality stays 0, and ClientItemData::GetQuality then asks the row.
        const MaterialDataSet& materials = Tables::Get<MaterialDataSet>();
        if (const MaterialTableData* material = materials.materiallist.Find(itemid)) info.showname = material->showname;
        if (const CurrencyTableData* currency = materials.currencylist.Find(itemid)) info.quality = currency->colorQuality;
    }
    return info;
}

}  // namespace Orvane

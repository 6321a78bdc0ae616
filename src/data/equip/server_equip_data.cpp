/*
 * Builds a piece of equipment from the server's message and the tables, then answers questions
 * about its name, rarity and wearer. The constructor resolves the table row once and copies type,
 * part and suit from it, which the names and the sorting use later. The wearer is kept only as a
 * guid and looked up anew at each question, so the answers follow the current hero data. All the
 * comparisons share Order and differ in their list of keys and in which of them run downwards.
 */
#include "data/equip/server_equip_data.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/units.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

EquipAttr Attr(const GameMessage::equipAttr& attr) {
    return {attr.id(), attr.propertytype(), attr.addtype(), attr.value()};
}

// What a list can be sorted by; Value reads the matching field, widened to 64 bits so that guids
// fit.
enum Key { Level, Quality, Star, Type, Part, Suit, Guid };

int64_t Value(const ServerEquipData& piece, Key key) {
    switch (key) {
        case Level: return piece.level;
        case Quality: return piece.quality;
        case Star: return piece.star;
        case Type: return piece.type;
        case Part: return piece.part;
        case Suit: return piece.suitId;
        case Guid: return piece.guid;
    }
    return 0;
}

/// The keys from place `from` to before `to` count from high to low, the others from low to high.
int Order(const ServerEquipData& a, const ServerEquipData& b, std::initializer_list<Key> keys, int from, int to) {
    int place = 0;
    for (Key key : keys) {
        // The direction belongs to the place in the list, not to the key itself.
        bool down = place >= from && place < to;
        ++place;
        int64_t left = Value(a, key), right = Value(b, key);
        // The first key that differs decides. With levels 5 and 9 the result is -1 when counting
        // up; when counting down the two truths are equal, which gives 1 and puts level 9 first.
        if (left != right) return (left < right) != down ? -1 : 1;
    }
    // Reached only when every key is equal. Two newly made materials tie like this even if their
    // items differ, for the id is not a key.
    return 0;
}

}  // namespace

ServerEquipData::ServerEquipData(const GameMessage::equipInfo& equip)
    : guid(equip.guid()), id(equip.id()), star(equip.star()), level(equip.level()), exp(equip.exp()), quality(equip.quality()),
      equippedHero(equip.equip_hero_guid()), mainAttr(Attr(equip.main_attr())) {
    // The way goes from the item id to the card and from there to the kind. If either row is
    // missing, mainData stays null and type, part and suitId stay 0, while the server's own values
    // are kept.
    const auto& tables = Tables::Get<EquipDataSet>();
    const EquipCardData* card = tables.equipCardList.Find(id);
    mainData = card ? tables.equipMainList.Find(card->equipmainid) : nullptr;
    if (mainData) {
        type = mainData->equiptype;
        part = mainData->equippart;
        suitId = mainData->suitid;
    } else {
        LogSystem::Error("the equipment {0} has no table row", id);
    }
    // An attribute id of 0 means that the piece has no affix.
    if (equip.affix_attr().id() != 0) affixAttr = Attr(equip.affix_attr());
    // Rolls on the same property with the same way of adding become one entry: 3 and then 5 show
    // as 8. The entry keeps the id of the first.
    for (const auto& one : equip.sub_attr()) {
        auto same = std::ranges::find_if(
            subAttr, [&](const EquipAttr& attr) { return attr.propertytype == one.propertytype() && attr.addtype == one.addtype(); });
        if (same == subAttr.end()) subAttr.push_back(Attr(one));
        else same->value += one.value();
    }
}

// Leaves mainData null and guid 0, so callers must tell materials apart by isMateri and id.
Ref<ServerEquipData> ServerEquipData::Material(int item) {
    Ref<ServerEquipData> one = new ServerEquipData();
    one->id = item;
    one->isMateri = true;
    return one;
}

int ServerEquipData::ColorQuality() const {
    return level >= ConstantDataTool::GetIntVal("equip_max_level") ? quality + 1 : quality;
}

// Puts the affix word first, then the suit's name, then the word for type and part; an affix or
// suit that is absent or has no row is left out. Without a table row, as for a material, the name
// is empty.
std::string ServerEquipData::ShowName() const {
    if (!mainData) return {};
    const auto& tables = Tables::Get<EquipDataSet>();
    std::string name;
    if (const EquipAffixAttrData* affix = affixAttr ? tables.equipAffixAttrList.Find(affixAttr->id) : nullptr)
        name += LocalizedDataTool::GetString(affix->namedes);
    if (const EquipSuitData* suit = suitId ? tables.equipSuitList.Find(suitId) : nullptr)
        name += LocalizedDataTool::GetString(suit->suitnamedes);
    return name + LocalizedDataTool::GetEquip(type, part);
}

bool ServerEquipData::IsRare() const {
    std::string kind = LocalizedDataTool::GetEquipQualityType(level, quality);
    return kind == "EQUIP_CLASS6" || kind == "EQUIP_CLASS7";
}

std::string ServerEquipData::GetEquipedHeroIcon() const {
    Ref<NormalHero> wearer = ServerData<ServerHeroData>().GetNormalHero(equippedHero);
    return wearer && wearer->heroMain ? wearer->heroMain->Icon : "";
}

int ServerEquipData::GetEquipedSuitPartNum() const {
    Ref<NormalHero> wearer = ServerData<ServerHeroData>().GetNormalHero(equippedHero);
    return wearer ? wearer->GetSuitPartCount(suitId) : 0;
}

bool ServerEquipData::AccessoryActived() const {
    Ref<NormalHero> wearer = ServerData<ServerHeroData>().GetNormalHero(equippedHero);
    // Compares hero groups, not hero ids, so any hero of the right group will do.
    return wearer && wearer->heroMain && mainData && wearer->heroMain->idgroup == mainData->accessory_unlockheroid;
}

int ServerEquipData::LevelCompareAsc(const ServerEquipData& a, const ServerEquipData& b) {
    // The range from 0 to 0 is empty, so every key counts upwards.
    return Order(a, b, {Level, Quality, Star, Type, Part, Suit, Guid}, 0, 0);
}
int ServerEquipData::LevelCompareDes(const ServerEquipData& a, const ServerEquipData& b) {
    // Only level, quality and star turn round. Type, part, suit and guid still count upwards, so
    // this is not the exact reverse of LevelCompareAsc.
    return Order(a, b, {Level, Quality, Star, Type, Part, Suit, Guid}, 0, 3);
}
int ServerEquipData::StarCompareAsc(const ServerEquipData& a, const ServerEquipData& b) {
    return Order(a, b, {Star, Quality, Level, Type, Part, Suit, Guid}, 0, 0);
}
int ServerEquipData::StarCompareDes(const ServerEquipData& a, const ServerEquipData& b) {
    return Order(a, b, {Star, Quality, Level, Type, Part, Suit, Guid}, 0, 3);
}
int ServerEquipData::QualityCompareAsc(const ServerEquipData& a, const ServerEquipData& b) {
    return Order(a, b, {Quality, Level, Star, Type, Part, Suit, Guid}, 0, 0);
}
int ServerEquipData::QualityCompareDes(const ServerEquipData& a, const ServerEquipData& b) {
    return Order(a, b, {Quality, Level, Star, Type, Part, Suit, Guid}, 0, 3);
}
int ServerEquipData::SuitCompareAsc(const ServerEquipData& a, const ServerEquipData& b) {
    // Pieces without a suit have suitId 0 and so come before those with a positive one.
    return Order(a, b, {Suit, Type, Part, Star, Quality, Level, Guid}, 0, 0);
}
int ServerEquipData::PartCompareAsc(const ServerEquipData& a, const ServerEquipData& b) {
    // Parts count upwards, but places 1 to 3, which are star, quality and level, count downwards:
    // the best piece leads within each part.
    return Order(a, b, {Part, Star, Quality, Level, Type, Suit, Guid}, 1, 4);
}

}  // namespace Orvane

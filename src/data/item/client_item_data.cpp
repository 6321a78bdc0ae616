/*
 * Builds the objects that icons read, and lets owned things answer for themselves. ShowItem has
 * ItemBriefInfo::Create fill a brief from the tables, then picks the class: equipment by the
 * brief's type, heroes and god beasts by the message that was passed. Each subclass copies its
 * message, so it doesn't depend on the reply's lifetime. Where a record or a table row is null,
 * the getters that need it fall back to the base class.
 */
#include "data/item/client_item_data.h"

#include "data/hero/hero_tables.h"
#include "protocol/mission.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

const HeroMainTableData* HeroRow(int id) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(id);
}

}  // namespace

// The row is looked up by itemId alone and may be null, which the getters check.
ClientItemData::ClientItemData(const ItemBriefInfo& iteminfo)
    : mItemInfo(iteminfo), mItem(ItemSetMsgCtrl::GetItemTableData(iteminfo.itemId)), mType(ItemSetMsgCtrl::GetItemType(iteminfo.itemId)) {}

Ref<ClientItemData> ClientItemData::Create(const ItemBriefInfo& info, const GameMessage::equipInfo* equip) {
    // The type decides, not the record: equipment without a record still becomes EquipItemData,
    // and a record that comes with another type is ignored.
    if (info.type == GameMessage::ITEM_TYPE_EQUIPMENT) return new EquipItemData(info, equip);
    return new ClientItemData(info);
}

int ClientItemData::GetQuality() const {
    // A quality of 0 means that the brief doesn't know it. Create leaves it at 0 for a material,
    // for example, so the material's own row answers.
    if (mItemInfo.quality) return mItemInfo.quality;
    return mItem ? mItem->GetQuality() : 0;
}

EquipItemData::EquipItemData(const ItemBriefInfo& iteminfo, const GameMessage::equipInfo* equip)
    : ClientItemData(iteminfo), equipInfo(equip ? new GameMessage::equipInfo(*equip) : nullptr) {}
// Defined here because the header only declares equipInfo, and unique_ptr needs the complete type
// to delete it.
EquipItemData::~EquipItemData() = default;

// With a record its value counts, even if it is 0.
int EquipItemData::GetQuality() const {
    return equipInfo ? equipInfo->quality() : ClientItemData::GetQuality();
}
int EquipItemData::GetLevel() const {
    return equipInfo ? equipInfo->level() : ClientItemData::GetLevel();
}
int EquipItemData::GetStarLevel() const {
    return equipInfo ? equipInfo->star() : ClientItemData::GetStarLevel();
}

HeroItemData::HeroItemData(const ItemBriefInfo& iteminfo, const GameMessage::HeroInfo& hero)
    : ClientItemData(iteminfo), heroInfo(new GameMessage::HeroInfo(hero)), mHeroMainData(HeroRow(hero.config_id())),
      mHeroStarTable(Tables::Get<HeroDataSet>().heroStarlist.Find(hero.star_level())) {
    // GetItemType prefers this to the kind found by id, so the hero shows as a card whatever range
    // its config id lies in.
    mItemInfo.type = GameMessage::ITEM_TYPE_HERO_CARD;
}
HeroItemData::~HeroItemData() = default;

int HeroItemData::GetItemId() const {
    return heroInfo->config_id();
}
std::string HeroItemData::GetIcon() const {
    return mHeroMainData ? mHeroMainData->Icon : ClientItemData::GetIcon();
}
int HeroItemData::GetQuality() const {
    return mHeroMainData ? mHeroMainData->colorQuality : ClientItemData::GetQuality();
}
// The limit follows the stars that the hero has now, while the brief's levelMax knows only those a
// card is born with.
bool HeroItemData::GetIsLevelMax() const {
    return mHeroStarTable ? GetLevel() == mHeroStarTable->lvLimit : ClientItemData::GetIsLevelMax();
}
int HeroItemData::GetLevel() const {
    return heroInfo->level();
}
int HeroItemData::GetStarLevel() const {
    return heroInfo->star_level();
}
int HeroItemData::GetIsAwaken() const {
    return mHeroMainData ? mHeroMainData->IsAwakened() : ClientItemData::GetIsAwaken();
}

// God beasts have their main row in the same table as heroes.
GodBeastData::GodBeastData(const ItemBriefInfo& iteminfo, const GameMessage::GodBeastInfo& beast)
    : ClientItemData(iteminfo), beastInfo(new GameMessage::GodBeastInfo(beast)), mHeroMainData(HeroRow(beast.config_id())) {
    mItemInfo.type = GameMessage::ITEM_TYPE_GODBEAST_CARD;
    mItemInfo.level = beast.level();
}
GodBeastData::~GodBeastData() = default;

int GodBeastData::GetItemId() const {
    return beastInfo->config_id();
}
std::string GodBeastData::GetIcon() const {
    return mHeroMainData ? mHeroMainData->Icon : ClientItemData::GetIcon();
}
int GodBeastData::GetQuality() const {
    return mHeroMainData ? mHeroMainData->colorQuality : ClientItemData::GetQuality();
}
int GodBeastData::GetLevel() const {
    return beastInfo->level();
}
int GodBeastData::GetIsAwaken() const {
    return mHeroMainData ? mHeroMainData->IsAwakened() : ClientItemData::GetIsAwaken();
}

Ref<ClientItemData> ClientRewardListTool::ShowItem(const GameMessage::itemInfo& item) {
    // The brief is made from the promised id, so kind, count and the other values stay those of
    // the card when the id is replaced below.
    ItemBriefInfo info = ItemBriefInfo::Create(item.id(), item.nums());
    // A piece that was rolled is another item than the card that promised it.
    if (item.has_equip() && item.equip().id()) info.itemId = item.equip().id();
    // Without a record, equip() would return protobuf's default message, and its default level,
    // stars and quality would hide those of the brief.
    return ClientItemData::Create(info, item.has_equip() ? &item.equip() : nullptr);
}

Ref<ClientItemData> ClientRewardListTool::ShowItem(const GameMessage::HeroInfo& hero) {
    return new HeroItemData(ItemBriefInfo::Create(hero.config_id(), 1), hero);
}

Ref<ClientItemData> ClientRewardListTool::ShowItem(const GameMessage::GodBeastInfo& beast) {
    return new GodBeastData(ItemBriefInfo::Create(beast.config_id(), 1), beast);
}

// Only id and amount are known here, so equipment comes without a record and shows the values of
// its card.
Ref<ClientItemData> ClientRewardListTool::ShowItem(const GameMessage::IdNum& item) {
    return ShowItem(item.id(), item.num());
}

Ref<ClientItemData> ClientRewardListTool::ShowItem(const GameMessage::activityReward& reward) {
    return ShowItem(reward.rewardid(), reward.rewardnum());
}

}  // namespace Orvane

/*
 * Keeps the player's items and equipment in step with the server and answers how many there are,
 * what is new and whether a bag is full. A full fetch rebuilds both maps through Replace, while
 * AddReward adds grants one by one; equipment is kept by guid, other items by id. Currency counts
 * are read from the player's record, and AddItem and SetItem hand fashions to the hero skins. Each
 * change to equipMap raises equipVersion, which tells GetSuitPartNum that its counts are stale.
 */
#include "data/item/server_bag_data.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/player_head_table.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/bag_extend_table.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"
#include "protocol/develop.pb.h"

namespace Orvane {
namespace {

constexpr int equipmentType = 50;

// The extension table's value replaces the constant instead of adding to it; the constant
// `atFirst` counts only while there are no extensions.
int Capacity(BagKind bag, int extensions, const char* atFirst) {
    return extensions ? Tables::Get<BagExtendDataSet>().GetCapacity(bag, extensions) : ConstantDataTool::GetIntVal(atFirst);
}

// Without a hub or a record this is the empty default message, so callers read 0 extensions and
// get the initial limits.
const GameMessage::summonerInfo& Record() {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.Record() ? *hub->playerData.Record() : GameMessage::summonerInfo::default_instance();
}

}  // namespace

void ServerBagData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCFetchBagRET& reply) {
            // Has to come before the clearing below, so that such a reply leaves the bag and its
            // new marks as they were.
            if (BringsNothing(reply)) return;
            auto& bag = ServerData<ServerBagData>();
            ++bag.told;
            bag.newEquipSet.clear();
            bag.newPortraitSet.clear();
            bag.newPortraitFrameSet.clear();
            bag.Replace(std::vector<const GameMessage::itemInfo*>(reply.itemlist().pointer_begin(), reply.itemlist().pointer_end()));
        },
        "GameMessageDispatcher.OnGCFetchBag");
}

int64_t ServerBagData::GetItemCount(int id) const {
    // The currency table decides, so an entry in itemMap under a currency's id is not counted.
    if (Tables::Get<MaterialDataSet>().currencylist.Find(id)) {
        auto* hub = ServerDataManager::Instance();
        return hub ? hub->playerData.GetCurrenyCount(id) : 0;
    }
    auto found = itemMap.find(id);
    return found == itemMap.end() ? 0 : found->second.nums;
}

// Overwrites the amount where AddItem adds to it. Equipment goes to equipMap and gets no entry in
// itemMap.
void ServerBagData::Store(const GameMessage::itemInfo& item) {
    // Without its record a piece is no piece.
    if (item.type() != equipmentType) itemMap[item.id()] = {item.id(), item.nums(), item.type(), item.endtime()};
    else if (item.has_equip()) UpdateEquip(item.equip());
}

// Raises no notice itself; AddReward calls it for each item and raises one update at the end.
void ServerBagData::AddItem(const GameMessage::itemInfo& item) {
    if (Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(item.id())) return ServerData<ServerHeroSkinData>().AddHeroSkin(item);
    const auto& pictures = Tables::Get<PlayerHeadDataSet>();
    // A picture the player already owns is only shown, if a callback is set. The return holds for
    // any item so flagged, so nothing is stored or marked new.
    if (item.existtype() == 1) {
        const PlayerHeadTableData* picture = pictures.GetPlayerHeadOrFrame(item.id());
        if (picture && showOwnedPicture) showOwnedPicture(*picture);
        return;
    }
    if (pictures.playerHeadList.Find(item.id())) newPortraitSet.insert(item.id());
    else if (pictures.playerFrameList.Find(item.id())) newPortraitFrameSet.insert(item.id());
    // An entry that exists keeps its type and end time, and only the amount grows: 3 held and 2
    // granted make 5.
    auto [stored, fresh] = itemMap.try_emplace(item.id(), Item{item.id(), item.nums(), item.type(), item.endtime()});
    if (!fresh) stored->second.nums += item.nums();
}

void ServerBagData::SetItem(const GameMessage::itemInfo& item) {
    if (Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(item.id())) return ServerData<ServerHeroSkinData>().AddHeroSkin(item);
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item.id());
    // Items without a table row are stored too; only currencies are left out, since their amounts
    // live in the player's record.
    if (!row || !row->IsCurrent()) Store(item);
    NoticeCenter::Instance().SetUpdate();
}

bool ServerBagData::RemoveItem(int id, int64_t num) {
    auto found = itemMap.find(id);
    if (found == itemMap.end() || found->second.nums < num) return false;
    // Taking 5 of 5 leaves an entry with 0, so Items() can list things the player has run out of.
    found->second.nums -= num;
    NoticeCenter::Instance().SetUpdate();
    return true;
}

void ServerBagData::Replace(std::span<const GameMessage::itemInfo* const> all) {
    itemMap.clear();
    equipMap.clear();
    // Store raises the version only for pieces it adds, so without this a bag that comes back with
    // no equipment would keep the old suit counts.
    ++equipVersion;
    for (const auto* item : all) Store(*item);
    // Marks of pieces that are still there survive; the fetch handler has cleared them all
    // beforehand.
    std::erase_if(newEquipSet, [&](int64_t guid) { return !equipMap.contains(guid); });
    NoticeCenter::Instance().SetUpdate();
}

Ref<ServerEquipData> ServerBagData::GetEquip(int64_t guid) const {
    auto found = equipMap.find(guid);
    return found == equipMap.end() ? nullptr : found->second;
}

// The order is that of an unordered map, so callers that need a fixed one must sort.
std::vector<Ref<ServerEquipData>> ServerBagData::GetAllEquip() const {
    std::vector<Ref<ServerEquipData>> all;
    all.reserve(equipMap.size());
    for (const auto& [guid, piece] : equipMap) all.push_back(piece);
    return all;
}

// Puts a new object in place of the old one; a Ref taken earlier still points to the old piece.
// Marking it as new is left to the caller.
void ServerBagData::UpdateEquip(const GameMessage::equipInfo& equip) {
    equipMap[equip.guid()] = new ServerEquipData(equip);
    ++equipVersion;
}

void ServerBagData::RemoveEquip(int64_t guid) {
    if (!equipMap.erase(guid)) return;
    newEquipSet.erase(guid);
    ++equipVersion;
}

int ServerBagData::GetSuitPartNum(int suitid, bool containEquiped) const {
    // The counts are made again only when the equipment has changed; -1 against 0 forces the first
    // count. A new suitId or equippedHero must come through UpdateEquip to be seen here.
    if (countedVersion != equipVersion) {
        suitCounts.clear();
        for (const auto& [guid, piece] : equipMap) {
            SuitCount& count = suitCounts[piece->suitId];
            ++count.all;
            // Adds 1 for a piece nobody wears: a suit of 4 pieces with 1 worn has all = 4 and free
            // = 3.
            count.free += piece->equippedHero == 0;
        }
        countedVersion = equipVersion;
    }
    auto found = suitCounts.find(suitid);
    if (found == suitCounts.end()) return 0;
    return containEquiped ? found->second.all : found->second.free;
}

// Looks only at pieces marked new, not at all that the player owns; a mark without a piece doesn't
// count.
bool ServerBagData::HaveEquipSuit(int suitId) const {
    return std::ranges::any_of(newEquipSet, [&](int64_t guid) {
        auto piece = GetEquip(guid);
        return piece && piece->suitId == suitId;
    });
}
bool ServerBagData::HaveEquipType(int type) const {
    return std::ranges::any_of(newEquipSet, [&](int64_t guid) {
        auto piece = GetEquip(guid);
        return piece && piece->type == type;
    });
}
void ServerBagData::RemoveNewEquipBySuit(int suitId) {
    ForgetNew([&](const ServerEquipData& piece) { return piece.suitId == suitId; });
}
void ServerBagData::RemoveNewEquipByType(int type) {
    ForgetNew([&](const ServerEquipData& piece) { return piece.type == type; });
}
// Also drops marks whose piece is gone, whatever `seen` would say, and raises the update even if
// nothing was dropped.
void ServerBagData::ForgetNew(const std::function<bool(const ServerEquipData&)>& seen) {
    std::erase_if(newEquipSet, [&](int64_t guid) {
        auto piece = GetEquip(guid);
        return !piece || seen(*piece);
    });
    NoticeCenter::Instance().SetUpdate();
}

int ServerBagData::GetCurHeroBagCount() const {
    return Capacity(BagKind::Hero, Record().herobag_extendtimes(), "initial_heros_limit");
}
int ServerBagData::GetCurEquipBagCount() const {
    return Capacity(BagKind::Equip, Record().equipbag_extendtimes(), "equip_num_max");
}
// Full starts at the limit itself: with room for 100, the 100th hero makes this true.
bool ServerBagData::CheckHeroesBag() const {
    return static_cast<int>(ServerData<ServerHeroData>().GetNormalHeroList().size()) >= GetCurHeroBagCount();
}
bool ServerBagData::CheckEquipsBag() const {
    return static_cast<int>(equipMap.size()) >= GetCurEquipBagCount();
}

void TakeExperience(const GameMessage::rewardsInfo& rewards) {
    auto& roster = ServerData<ServerHeroData>();
    auto* hub = ServerDataManager::Instance();
    for (const auto& change : rewards.exp()) {
        Ref<HeroBase> unit = roster.GetHeroBaseByGuid(change.heroguid());
        // Units that the roster doesn't know are skipped, and the rest still get theirs.
        if (!unit) continue;
        bool leads = unit->GetType() == HeroTypeEnum::Leader;
        // Takes the higher of the two levels; only when both are below 1 does the unit's or the
        // player's present level stand in.
        int level = std::max(change.lvnew(), change.lvold());
        if (level < 1) level = leads && hub ? hub->playerData.Level() : unit->GetLevel();  // leaders may go by the player's
        // What one leader learns, all know.
        if (leads) roster.UpdataLeaderHeroLvAndExp(level, change.expnew());
        else unit->SetExpAndLv(level, change.expnew());
    }
}

void AddReward(const GameMessage::rewardsInfo& rewards) {
    auto& bag = ServerData<ServerBagData>();
    auto tell = [](const char* key) {
        if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString(key));
    };
    for (const auto& item : rewards.items()) {
        // Skipped so that a currency doesn't get an entry in itemMap.
        if (Tables::Get<MaterialDataSet>().currencylist.Find(item.id())) continue;
        if (item.has_buff() && ServerDataManager::Instance()) ServerDataManager::Instance()->serverBuffData.RequireData();
        if (!item.has_equip()) {
            bag.AddItem(item);
            continue;
        }
        // The piece is stored before the check, so it counts itself: at 99 of 100 it fills the bag
        // and the player is told.
        bag.UpdateEquip(item.equip());
        bag.AddNewEquip(item.equip().guid());
        if (bag.CheckEquipsBag()) tell("EQUIP_BAG_FULL");
    }
    auto& roster = ServerData<ServerHeroData>();
    for (const auto& beast : rewards.godbeasts()) roster.Update(beast);
    for (const auto& hero : rewards.heroes()) roster.AddNormalHero(hero);
    // Comes after the heroes are added, so that experience for a hero from the same reward can
    // find its unit.
    TakeExperience(rewards);
    if (!rewards.heroes().empty() && bag.CheckHeroesBag()) tell("HERO_BAG_FULL");
    NoticeCenter::Instance().SetUpdate();
}

}  // namespace Orvane

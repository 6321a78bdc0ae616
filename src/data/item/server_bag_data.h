#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <span>
#include <unordered_map>
#include <vector>

#include "data/equip/server_equip_data.h"
#include "platform/ref.h"

namespace Orvane {

class MessageDispatcher;
struct PlayerHeadTableData;

namespace GameMessage {
class itemInfo;
class rewardsInfo;
}  // namespace GameMessage

/// The player's items by id, and equipment by guid. Currencies live in the player's record, fashions with the heroes.
class ServerBagData {
public:
    struct Item {
        int id = 0;
        int64_t nums = 0;
        int type = 0;
        int64_t endTime = 0;
    };

    static void Register(MessageDispatcher& dispatcher);

    const std::map<int, Item>& Items() const { return itemMap; }
    /// Of any item, currencies included.
    int64_t GetItemCount(int id) const;
    bool HasItem(int id) const { return GetItemCount(id) > 0; }
    /// Something that the player got, on top of what he has.
    void AddItem(const GameMessage::itemInfo& item);
    /// What there is of an item now.
    void SetItem(const GameMessage::itemInfo& item);
    template <class Changed>
    void SetItems(const Changed& items) {
        for (const auto& item : items) SetItem(item);
    }
    /// False, and nothing changes, when there aren't so many.
    bool RemoveItem(int id, int64_t num);
    /// The whole bag.
    void Replace(std::span<const GameMessage::itemInfo* const> all);

    Ref<ServerEquipData> GetEquip(int64_t guid) const;
    std::vector<Ref<ServerEquipData>> GetAllEquip() const;
    size_t EquipCount() const { return equipMap.size(); }
    void UpdateEquip(const GameMessage::equipInfo& equip);
    void RemoveEquip(int64_t guid);
    /// Pieces of a suit, with those that are worn or without them.
    int GetSuitPartNum(int suitid, bool containEquiped) const;

    void AddNewEquip(int64_t guid) { newEquipSet.insert(guid); }
    const std::set<int64_t>& GetNewEquipList() const { return newEquipSet; }
    bool HaveNewEquip() const { return !newEquipSet.empty(); }
    bool HaveEquipSuit(int suitId) const;
    bool HaveEquipType(int type) const;
    void RemoveNewEquipBySuit(int suitId);
    void RemoveNewEquipByType(int type);

    /// Portraits and frames that the player hasn't looked at yet.
    std::set<int> newPortraitSet, newPortraitFrameSet;
    int told = 0;  ///< how often the server has told all that there is

    /// How many heroes and pieces of equipment the player may have.
    int GetCurHeroBagCount() const;
    int GetCurEquipBagCount() const;
    bool CheckHeroesBag() const;  ///< true when it is full
    bool CheckEquipsBag() const;

    /// Shows a portrait or a frame that came a second time.
    static inline std::function<void(const PlayerHeadTableData& picture)> showOwnedPicture;

private:
    void Store(const GameMessage::itemInfo& item);
    void ForgetNew(const std::function<bool(const ServerEquipData&)>& seen);

    std::map<int, Item> itemMap;
    std::unordered_map<int64_t, Ref<ServerEquipData>> equipMap;
    std::set<int64_t> newEquipSet;
    int equipVersion = 0;
    struct SuitCount {
        int all = 0, free = 0;
    };
    mutable std::unordered_map<int, SuitCount> suitCounts;
    mutable int countedVersion = -1;
};

/// Gives the player what the server granted. Currencies come by themselves, with the player's record.
void AddReward(const GameMessage::rewardsInfo& rewards);
/// Only what its units have learned.
void TakeExperience(const GameMessage::rewardsInfo& rewards);

}  // namespace Orvane

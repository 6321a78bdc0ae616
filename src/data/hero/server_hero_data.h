#pragma once

#include <cstdint>
#include <set>
#include <span>
#include <unordered_map>
#include <vector>

#include "data/hero/units.h"

namespace Orvane {

class MessageDispatcher;
struct Team;

namespace GameMessage {
class GameMessage_GCFetchHeroInventoryRet;
class HeroAttrInfo;
}  // namespace GameMessage

/// The player's heroes, leaders and god beasts. Every list gives the units themselves.
class ServerHeroData {
public:
    static void Register(MessageDispatcher& dispatcher);
    void InitDataFromServer(const GameMessage::GameMessage_GCFetchHeroInventoryRet& reply);

    const std::vector<Ref<NormalHero>>& GetNormalHeroList() const { return heroList; }
    const std::vector<Ref<LeaderHero>>& GetLeaderHeroList() const { return leaderList; }  ///< by configuration id
    const std::vector<Ref<GodBeast>>& GetGodBeastList() const { return godBeastList; }
    std::vector<Ref<HeroBase>> GetAllHeroBase() const;  ///< leaders, heroes, god beasts

    Ref<HeroBase> GetHeroBaseByGuid(int64_t guid) const;
    Ref<NormalHero> GetNormalHero(int64_t guid) const { return Find<NormalHero>(guid); }
    Ref<LeaderHero> GetLeaderHero(int64_t guid) const { return Find<LeaderHero>(guid); }
    Ref<GodBeast> GetGodBeast(int64_t guid) const { return Find<GodBeast>(guid); }
    Ref<LeaderHero> GetLeaderHeroById(int id) const;
    Ref<GodBeast> GetGodBeastById(int id) const;
    Ref<LeaderHero> GetMainLeader() const;

    /// What the server sent of units: known ones take the new record, others are added.
    void Update(const GameMessage::HeroInfo& info);
    void Update(const GameMessage::LeaderInfo& info);
    void Update(const GameMessage::GodBeastInfo& info);  ///< a new one is marked
    void Update(const GameMessage::HeroAttrInfo& changed);
    /// All that there are of a kind. Units that stay remain the same objects.
    void Replace(std::span<const GameMessage::HeroInfo* const> all);
    void Replace(std::span<const GameMessage::LeaderInfo* const> all);
    void Replace(std::span<const GameMessage::GodBeastInfo* const> all);
    /// A hero that the player has just got.
    void AddNormalHero(const GameMessage::HeroInfo& info);
    /// Also takes it out of the teams.
    void RemoveNormalHero(int64_t guid);
    void UpdataLeaderHeroLvAndExp(int lv, int64_t exp);

    /// Units carry their hit points from fight to fight: in an expedition, and in the secret area, where other players' are listed too.
    template <class Entries>
    void UpdataAnabasisInstanceHeroBlood(const Entries& entries) {
        for (const auto& entry : entries)
            if (Ref<HeroBase> unit = GetHeroBaseByGuid(entry.heroguid())) unit->SetAnabasisInstanceHeroBlood(entry.blood());
    }
    void ResetAnabasisAllHeroBlood();
    /// An expedition's fight takes two who can still stand.
    bool HeroBloodCanEnterBattle(const Team& team) const;
    template <class Entries>
    void UpdateAllHeroSecretBlood(const Entries& entries, int64_t player) {
        for (const auto& entry : entries) {
            Ref<HeroBase> unit = entry.playerguid() == player ? GetHeroBaseByGuid(entry.heroguid()) : nullptr;
            if (unit) unit->SetSecretAreaHeroBlood(entry.inithp());
        }
    }

    /// Hero groups that the player has ever owned.
    const std::vector<int>& GetCollectHeroList() const { return heroCollectList; }
    bool IsCollected(int group) const;

    void AddNewHero(int64_t guid) { newHeroSet.insert(guid); }
    bool IsNewHero(int64_t guid) const { return newHeroSet.contains(guid); }
    void RemoveNewHero(int64_t guid);
    void ClearNewHero();
    bool HaveNewHero() const { return !newHeroSet.empty(); }
    bool IsNewGodBeast(int64_t guid) const { return newGodBeastSet.contains(guid); }
    void RemoveNewGodBeast(int64_t guid);
    void ClearNewGodBeast();
    bool HaveNewGodBeast() const { return !newGodBeastSet.empty(); }
    /// A hero group that was collected since the game began. Whoever has shown it takes it back.
    bool IsNewCollected(int group) const { return heroNewCollectList.contains(group); }
    void RemoveNewCollected(int group) { heroNewCollectList.erase(group); }

    /// Grows with every change of the roster, so that views know when to count anew.
    int Version() const { return version; }

private:
    template <class T>
    Ref<T> Find(int64_t guid) const {
        auto found = byGuid.find(guid);
        return found == byGuid.end() ? nullptr : Ref<T>(dynamic_cast<T*>(found->second.Get()));
    }
    template <class Unit, class Info>
    bool Store(std::vector<Ref<Unit>>& list, const Info& info);
    template <class Unit, class Info>
    void ReplaceAll(std::vector<Ref<Unit>>& list, std::span<const Info* const> all);
    void SortLeaders();
    void Collected(std::vector<int> groups);

    std::vector<Ref<NormalHero>> heroList;
    std::vector<Ref<LeaderHero>> leaderList;
    std::vector<Ref<GodBeast>> godBeastList;
    std::unordered_map<int64_t, Ref<HeroBase>> byGuid;
    std::set<int64_t> newHeroSet, newGodBeastSet;
    std::vector<int> heroCollectList;
    std::set<int> heroNewCollectList;
    bool collectionKnown = false;
    int version = 0;
};

}  // namespace Orvane

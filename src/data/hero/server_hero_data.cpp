/*
 * Keeps the player's roster in step with what the server sends. Each unit is one object shared by
 * the list of its kind and by byGuid, so both have to change together. Single records come in
 * through Update and whole lists through Replace; both end in Store, which renews a known unit or
 * adds a new one and raises the version. Beside the roster stand the marks for new heroes, god
 * beasts and collected groups, and the notices are told when these are taken away or a collection
 * arrives.
 */
#include "data/hero/server_hero_data.h"

#include <algorithm>
#include <unordered_set>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/develop.pb.h"

namespace Orvane {

using namespace GameMessage;

void ServerHeroData::Register(MessageDispatcher& dispatcher) {
    // Whatever brings a hero of a new group is followed by it.
    dispatcher.ComeUnasked<GameMessage_GCFectchHeroCollectionRET>();
    dispatcher.On([](const GameMessage_GCFetchHeroInventoryRet& reply) { ServerData<ServerHeroData>().InitDataFromServer(reply); },
                  "GameMessageDispatcher.OnGCFetchHero");
    dispatcher.On(
        [](const GameMessage_GCFectchHeroCollectionRET& reply) {
            ServerData<ServerHeroData>().Collected({reply.herogroupid().begin(), reply.herogroupid().end()});
        },
        "GameMessageDispatcher.CGFectchHeroCollection");
}

void ServerHeroData::InitDataFromServer(const GameMessage_GCFetchHeroInventoryRet& reply) {
    // Leaves before the marks are cleared, so such a reply changes neither them nor the roster.
    if (BringsNothing(reply)) return;
    newHeroSet.clear();
    newGodBeastSet.clear();
    // Pointers spare a copy of each record. They point into the reply, which outlives the calls
    // below.
    auto pointers = [](const auto& records) { return std::vector(records.pointer_begin(), records.pointer_end()); };
    Replace(std::vector<const HeroInfo*>(pointers(reply.heroes())));
    Replace(std::vector<const LeaderInfo*>(pointers(reply.leaders())));
    Replace(std::vector<const GodBeastInfo*>(pointers(reply.godbeasts())));
}

std::vector<Ref<HeroBase>> ServerHeroData::GetAllHeroBase() const {
    std::vector<Ref<HeroBase>> all(leaderList.begin(), leaderList.end());
    all.insert(all.end(), heroList.begin(), heroList.end());
    all.insert(all.end(), godBeastList.begin(), godBeastList.end());
    return all;
}

// A guid of 0 means no unit and is not looked up.
Ref<HeroBase> ServerHeroData::GetHeroBaseByGuid(int64_t guid) const {
    return guid ? Find<HeroBase>(guid) : nullptr;
}

Ref<LeaderHero> ServerHeroData::GetLeaderHeroById(int id) const {
    auto found = std::ranges::find_if(leaderList, [&](const auto& leader) { return leader->GetConfigId() == id; });
    return found == leaderList.end() ? nullptr : *found;
}

Ref<GodBeast> ServerHeroData::GetGodBeastById(int id) const {
    auto found = std::ranges::find_if(godBeastList, [&](const auto& beast) { return beast->GetConfigId() == id; });
    return found == godBeastList.end() ? nullptr : *found;
}

Ref<LeaderHero> ServerHeroData::GetMainLeader() const {
    auto found = std::ranges::find_if(leaderList, [](const auto& leader) { return leader->IsMain(); });
    return found == leaderList.end() ? nullptr : *found;
}

/// True when the unit is a new one.
template <class Unit, class Info>
bool ServerHeroData::Store(std::vector<Ref<Unit>>& list, const Info& info) {
    ++version;
    if (Ref<Unit> known = this->Find<Unit>(info.guid())) {
        known->SetInfo(info);
        return false;
    }
    // A new unit goes to the end of the list; Update for leaders relies on finding it there.
    list.push_back(new Unit(info));
    byGuid[info.guid()] = list.back();
    return true;
}

// Store renews units in place, so whoever holds a Ref to one that stays sees the new record. The
// list ends up in the order of the reply: with A and B held and B and C sent, C is added, A leaves
// byGuid and loses its marks, and the list becomes B, C.
template <class Unit, class Info>
void ServerHeroData::ReplaceAll(std::vector<Ref<Unit>>& list, std::span<const Info* const> all) {
    std::vector<Ref<Unit>> now;
    std::unordered_set<int64_t> kept;
    for (const Info* info : all) {
        Store(list, *info);
        // A guid that comes twice renews its unit twice but is listed once.
        if (kept.insert(info->guid()).second) now.push_back(this->Find<Unit>(info->guid()));
    }
    // The old list is still needed here to find who is gone, so it is replaced after this loop.
    // Units that Store has just appended are in kept and pass.
    for (const Ref<Unit>& unit : list) {
        int64_t guid = unit->GetGUID();
        if (kept.contains(guid)) continue;
        byGuid.erase(guid);
        newHeroSet.erase(guid);
        newGodBeastSet.erase(guid);
    }
    list = std::move(now);
}

void ServerHeroData::Update(const HeroInfo& info) {
    Store(heroList, info);
}

void ServerHeroData::Update(const LeaderInfo& info) {
    // A known leader needs neither a new place in the order nor another request for its fashions.
    if (!Store(leaderList, info)) return;
    // Held before sorting, because afterwards the last leader may be another one.
    Ref<LeaderHero> joined = leaderList.back();
    SortLeaders();
    if (const HeroMainTableData* row = joined->heroMain) SendGetFashionList(row->idgroup, static_cast<int>(Orvane::HeroTypeEnum::Leader));
}

void ServerHeroData::Update(const GodBeastInfo& info) {
    if (Store(godBeastList, info)) newGodBeastSet.insert(info.guid());
}

void ServerHeroData::Update(const HeroAttrInfo& changed) {
    for (const auto& leader : changed.leaders()) Update(leader);
    for (const auto& beast : changed.godbeasts()) Update(beast);
    // A hero's record without attributes is skipped whole: a known unit keeps its former record,
    // and an unknown one is not added.
    for (const auto& hero : changed.heroes())
        if (hero.has_attr()) Update(hero);
}

void ServerHeroData::Replace(std::span<const HeroInfo* const> all) {
    ReplaceAll(heroList, all);
}
void ServerHeroData::Replace(std::span<const LeaderInfo* const> all) {
    // ReplaceAll leaves the leaders in the order of the reply, so they are sorted again.
    ReplaceAll(leaderList, all);
    SortLeaders();
}
void ServerHeroData::Replace(std::span<const GodBeastInfo* const> all) {
    ReplaceAll(godBeastList, all);
}

void ServerHeroData::AddNormalHero(const HeroInfo& info) {
    // Update does not mark heroes, unlike god beasts, so the mark is set here, even for a hero
    // already known.
    Update(info);
    AddNewHero(info.guid());
}

void ServerHeroData::RemoveNormalHero(int64_t guid) {
    // An unknown guid, or one of a leader or god beast, changes nothing, not even the teams or the
    // version.
    if (!GetNormalHero(guid)) return;
    std::erase_if(heroList, [&](const auto& hero) { return hero->GetGUID() == guid; });
    byGuid.erase(guid);
    newHeroSet.erase(guid);
    ServerData<ServerTeamData>().RemoveHero(guid);
    ++version;
}

void ServerHeroData::UpdataLeaderHeroLvAndExp(int lv, int64_t exp) {
    for (const auto& leader : leaderList) leader->SetExpAndLv(lv, exp);
}

void ServerHeroData::ResetAnabasisAllHeroBlood() {
    for (const auto& [guid, unit] : byGuid) unit->SetAnabasisInstanceHeroBlood(0);
}

bool ServerHeroData::HeroBloodCanEnterBattle(const Team& team) const {
    // Places whose guid finds no unit do not count. A blood of 0, which the reset above sets,
    // still counts as able to fight, and a negative one does not: 0, -1 and 50 make two, which is
    // enough.
    return std::ranges::count_if(team.heroes, [&](int64_t guid) {
               Ref<HeroBase> unit = GetHeroBaseByGuid(guid);
               return unit && unit->GetAnabasisInstanceHeroBlood() >= 0;
           }) >= 2;
}

void ServerHeroData::SortLeaders() {
    std::ranges::stable_sort(leaderList, {}, [](const auto& leader) { return leader->GetConfigId(); });
}

bool ServerHeroData::IsCollected(int group) const {
    return std::ranges::find(heroCollectList, group) != heroCollectList.end();
}

void ServerHeroData::Collected(std::vector<int> groups) {
    for (int group : groups) {
        // The first list is merely the starting point, so nothing in it is new. If 5 and 7 came
        // first and then 5, 7 and 9, just 9 is marked and its fashions are asked for. A group that
        // already bears the mark is not asked for again.
        if (!collectionKnown || group == 0 || IsCollected(group) || !heroNewCollectList.insert(group).second) continue;
        SendGetFashionList(group, static_cast<int>(Orvane::HeroTypeEnum::Normal));
    }
    // Replaced after the loop, since IsCollected has to compare with the former list.
    heroCollectList = std::move(groups);
    collectionKnown = true;
    NoticeCenter::Instance().SetUpdate();
}

void ServerHeroData::RemoveNewHero(int64_t guid) {
    // Notices are told when there was a mark to take away; a guid without one costs no update.
    if (newHeroSet.erase(guid)) NoticeCenter::Instance().SetUpdate();
}
void ServerHeroData::ClearNewHero() {
    newHeroSet.clear();
    NoticeCenter::Instance().SetUpdate();
}
void ServerHeroData::RemoveNewGodBeast(int64_t guid) {
    if (newGodBeastSet.erase(guid)) NoticeCenter::Instance().SetUpdate();
}
void ServerHeroData::ClearNewGodBeast() {
    newGodBeastSet.clear();
    NoticeCenter::Instance().SetUpdate();
}

}  // namespace Orvane

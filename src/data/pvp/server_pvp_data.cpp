/*
 * Keeps what the client knows of the current match and of duels with friends. The two push
 * handlers store copies of messages and the ready flags, turn remaining seconds into an end time
 * and post their event last, so that listeners find the new state complete. The static rules read
 * tables, unlocks and the engine's state without touching the object. Three of the requests leave
 * a mark in it: ready, withdrawing or answering. ClearData starts nearly everything over.
 */
#include "data/pvp/server_pvp_data.h"

#include <algorithm>
#include <charconv>
#include <tuple>

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/own_guid.h"
#include "data/pvp/pvp_tables.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "data/unlock/entrance_tables.h"
#include "data/unlock/unlock_rules.h"
#include "engine/game_engine.h"
#include "protocol/pvp.pb.h"
#include "protocol/room.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr int matchSystem = 1, arenaSystem = 2;  ///< rows of the daily schedule
constexpr int showTime = 3;                      ///< seconds in which both teams are shown

int64_t Now() {
    return TimeDataTool::GetCurrentTimeAsLong();
}

// Searches row by row, because the list is keyed by id and callers know only the name. The result
// points into the table, or is null for an unknown name.
const PVPConstanTableData* Constant(const std::string& key) {
    const auto& rows = Tables::Get<PVPDataSet>().PVPConstanList;
    auto found = std::ranges::find(rows, key, &PVPConstanTableData::name);
    return found == rows.end() ? nullptr : &*found;
}

// Joining and leaving the queue must name the same mode and match type, so both requests are
// filled here. Without an own guid nothing is sent, and the caller isn't told.
template <class Request>
void SendMatching() {
    Request request;
    request.set_mode(ZURE_ZAZ);
    request.set_matchtype(RMT_RANKING);
    if (OwnGuid()) GameEngine::Send(request);
}

// A new message replaces the pointer and never changes the old object, so a page that still holds
// the former copy can go on reading it.
template <class Message>
std::shared_ptr<const Message> Copy(const Message& message) {
    return std::make_shared<const Message>(message);
}

}  // namespace

// Only the first player of a side counts. His guid decides whether he is stored as the player
// himself or as the enemy, so the order of the sides doesn't matter. A side without players leaves
// what was stored before.
void ServerPVPData::TakePlayer(const PVPBattleInfo& side) {
    if (side.battleplayers().empty()) return;
    const BattlePlayerInfo& player = side.battleplayers(0);
    (player.guid() == OwnGuid() ? selfPlayerInfo : enemyPlayerInfo) = Copy(player);
    if (auto* hub = ServerDataManager::Instance(); hub && player.guid() != OwnGuid())
        hub->userClientData.UpdateLastRival(player.guid(), player.playername());
}

void ServerPVPData::OnRCUpdateSelectHeroInfo(const GameMessage_RCUpdateSelectHeroInfoRET& push) {
    // A push without a team clears the stored one, whereas OnRCPVPShowHeroRET keeps it in that
    // case.
    selfTeamDetail = push.has_team_detail() ? Copy(push.team_detail()) : nullptr;
    // Guids and ready flags are two parallel lists; stopping at the shorter one keeps the index
    // valid in both.
    for (int i = 0; i < std::min(push.playerguids_size(), push.readystatus_size()); ++i)
        (push.playerguids(i) == OwnGuid() ? selfStatus : enemyStatus) = push.readystatus(i);
    // Stored as a moment, so the count-down runs on without further messages. With 30 seconds left
    // at 1000 it is 1030; GetRemainSecs then gives 18 at 1012 and 0 from 1030 on.
    matchEndTime = Now() + push.remainsecs();
    EventSystem::Instance()->PostEvent(MessageDefine::OnPVPRecvSelectHeroInfo);
}

void ServerPVPData::OnRCPVPShowHeroRET(const GameMessage_RCPVPShowHeroRET& push) {
    for (const BattlePlayerInfo& player : push.playerlist()) {
        bool own = player.guid() == OwnGuid();
        (own ? selfPlayerInfo : enemyPlayerInfo) = Copy(player);
        if (own && player.has_team_detail()) selfTeamDetail = Copy(player.team_detail());
    }
    // From here on both count as ready, whatever the last push about the choice said.
    selfStatus = enemyStatus = true;
    matchEndTime = Now() + showTime;
    EventSystem::Instance()->PostEvent(MessageDefine::OnPVPShowHero);
}

/// An open question, and how the page of all matches was entered, are no part of the battle.
void ServerPVPData::ClearData() {
    // A new object gives every field its default, so a field added to the class is reset too
    // unless it is carried over here. The cached hero list goes with the rest.
    ServerPVPData fresh;
    fresh.friendCompareEndTime = friendCompareEndTime;
    fresh.isInviting = isInviting;
    fresh.isShowChooseAnim = isShowChooseAnim;
    *this = std::move(fresh);
}

int64_t ServerPVPData::GetRemainSecs() const {
    return std::max<int64_t>(0, matchEndTime - Now());
}

// Copies the team out of the enemy's message, so the result stays valid when the next push
// replaces enemyPlayerInfo. Null while there is no enemy or his message has no team.
std::shared_ptr<const TeamDetailInfo> ServerPVPData::GetEnemyTeamDetailInfo() const {
    return enemyPlayerInfo && enemyPlayerInfo->has_team_detail() ? Copy(enemyPlayerInfo->team_detail()) : nullptr;
}

// The reference leads to the one cached list. A later call with another quality, or after the
// roster has changed, rewrites it, so callers that need both must copy.
const std::vector<Ref<NormalHero>>& ServerPVPData::GetNormalHeroList(int quality) {
    const auto& roster = ServerData<ServerHeroData>();
    // Both must match: the version notices a changed roster, the quality a different filter.
    if (sortedVersion == roster.Version() && sortedQuality == quality) return sorted;
    sortedVersion = roster.Version();
    sortedQuality = quality;
    sorted.clear();
    // Heroes without heroMain are left out even for -1, because the sort below reads their colour
    // quality through it.
    for (const Ref<NormalHero>& hero : roster.GetNormalHeroList())
        if (hero->heroMain && (quality == -1 || hero->heroMain->colorQuality == quality)) sorted.push_back(hero);
    // Sorts downwards by the first value that differs: a hero of 5 stars at level 1 comes before
    // one of 4 stars at level 60. The guid at the end settles ties, which this sort would
    // otherwise leave in no fixed order.
    std::ranges::sort(sorted, std::greater(), [](const Ref<NormalHero>& hero) {
        return std::tuple(hero->GetStar(), hero->heroMain->colorQuality, hero->GetLevel(), hero->GetConfigId(), hero->GetGUID());
    });
    return sorted;
}

// Counts whole days only: a day and a half after the start gives 1. Until mainData has arrived the
// answer is 0, the same as on the first day.
int ServerPVPData::GetServerStartDays() const {
    return mainData ? static_cast<int>((Now() - mainData->server_starttime()) / TimeDataTool::OneDaySeconds) : 0;
}

// --- Rules

int ServerPVPData::GetPVPConstantForInt(const std::string& key) {
    const PVPConstanTableData* row = Constant(key);
    // Stays -1 when the name is unknown, or when the text doesn't begin with a number or holds one
    // too large for an int. Parsing stops at the first other character, so "12x" gives 12.
    int value = -1;
    if (row) std::from_chars(row->value.data(), row->value.data() + row->value.size(), value);
    return value;
}

std::string ServerPVPData::GetPVPConstantForString(const std::string& key) {
    const PVPConstanTableData* row = Constant(key);
    return row ? row->value : "";
}

std::string ServerPVPData::GetPVPOpenTime(int index) {
    const DailySystemControlTableData* row = Tables::Get<EntranceUnlockDataSet>().DailySystemControlList.Find(matchSystem);
    if (!row || index < 1 || index > 2) return "";
    const std::string &start = index == 1 ? row->openstarttime1 : row->openstarttime2,
                      &end = index == 1 ? row->openendtime1 : row->openendtime2;
    if (start.empty() || end.empty()) return "";
    // Cuts from the last colon on: "12:00:00" and "14:00:00" become "12:00-14:00". The table must
    // therefore give seconds, as "12:00" would shrink to "12".
    auto minutes = [](const std::string& time) { return time.substr(0, time.rfind(':')); };
    return minutes(start) + "-" + minutes(end);
}

// The order decides when several hold: a lock hides the schedule, and the close time outranks the
// open time.
PVPFunctionState ServerPVPData::GetPVPFunctionState() {
    const auto& schedule = Tables::Get<EntranceUnlockDataSet>();
    if (UnlockRules::WindowIsLock("PVPMainWindow")) return PVPFunctionState::Lock;
    if (schedule.IsInCloseTime(matchSystem)) return PVPFunctionState::Balance;
    return schedule.IsInOpenTime(matchSystem) ? PVPFunctionState::Open : PVPFunctionState::Close;
}

// The arena has no Close state: once unlocked, it is open whenever it isn't in its close time.
PVPFunctionState ServerPVPData::GetPVCFunctionState() {
    if (UnlockRules::WindowIsLock("ArenaWindow")) return PVPFunctionState::Lock;
    return Tables::Get<EntranceUnlockDataSet>().IsInCloseTime(arenaSystem) ? PVPFunctionState::Balance : PVPFunctionState::Open;
}

// Only the status online passes. Offline has words of its own, and any other status is reported as
// unable.
bool ServerPVPData::IsCouldBeInvitedPK(int status, bool showPop) {
    constexpr int offline = 0, online = 1;
    if (status == online) return true;
    if (showPop) ShowWords(status == offline ? "COMPARE_OFFLINE" : "COMPARE_UNABLE");
    return false;
}

bool ServerPVPData::IsCanInvite(bool showPop) {
    if (!GameEngine::IsInBattle()) return true;
    if (showPop) ShowWords("COMPARE_UNABLE");
    return false;
}

// With a wait of 30 seconds, 29 are refused and 30 pass. A refusal shows its words every time, so
// this isn't a check to run silently.
bool ServerPVPData::CheckFriendBattleCD() const {
    if (Now() - lastFriendBattleTime >= ConstantDataTool::GetIntVal("compare_wait_cd")) return true;
    ShowWords("COMPARE_INVITE_CD");
    return false;
}

// --- Requests

void ServerPVPData::SendFightMatching() {
    SendMatching<GameMessage_CGFightMatching>();
}
void ServerPVPData::SendLeaveMatching() {
    SendMatching<GameMessage_CGFightMatchingCancel>();
}
void ServerPVPData::SendGetPVPMainData() {
    GameEngine::Send(GameMessage_CGRequestMatchingInfo(), Reply::Needed);
}
void ServerPVPData::SendGetPVPRecord() {
    GameEngine::Send(GameMessage_CGPVPGetRecord(), Reply::Needed);
}
void ServerPVPData::SendConfirmNewSeason() {
    GameEngine::Send(GameMessage_CGConfirmNewSeason());
}

void ServerPVPData::SendSelectBattleHeroReady() {
    SendMsgSelectBattleHeroReady(room);
    // Set at once, without waiting for the server; the next push about the choice overwrites it.
    selfStatus = true;
}

void ServerPVPData::SendFriendPVPInvite(int64_t guid, Orvane::FListType list) const {
    if (!CheckFriendBattleCD()) return;
    GameMessage_CGFriendPVPInvite request;
    request.set_targetguid(guid);
    // The cast goes by number, so both FListType enums must keep the same values.
    request.set_flisttype(static_cast<GameMessage::FListType>(list));
    GameEngine::Send(request);
}

void ServerPVPData::SendFriendPVPCancel() {
    // Set before sending, so that no answer can find the flag still unset.
    isWithdrawing = true;
    GameEngine::Send(GameMessage_CGFriendPVPCancel());
}

void ServerPVPData::SendFriendPVPAgree(int64_t sourceGuid, bool agree) {
    GameMessage_CGFriendPVPAgree request;
    request.set_sourceguid(sourceGuid);
    request.set_reply(agree ? Invite_Reply_Agree : Invite_Reply_Reject);
    // Noted for a refusal as well as for an agreement. Answering the same player twice enters him
    // twice.
    answering.push_back(sourceGuid);
    GameEngine::Send(request);
}

}  // namespace Orvane

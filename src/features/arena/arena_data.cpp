/*
 * Keeps the player's arena in step with the server. The static Ask, Claim and Change methods send
 * requests, and Register hooks up the handlers for what comes back. Through On, an accepted reply
 * is first stored, mostly in the one ArenaDataManage that ServerData holds, and then announced by
 * two events, so a window can ask, wait for the refresh event and read the stored fields. A
 * refused reply shows its error and skips the storing; some refusals also ask for fresh records or
 * close the series page. Fights go on through BattleDoor, rewards through TakeRewards.
 */
#include "arena/arena_data.h"

#include <algorithm>

#include "data/arena/arena_tables.h"
#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/item/server_bag_data.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_tables.h"
#include "data/team/server_team_data.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "engine/script/class.h"
#include "platform/log.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using Data = ArenaDataManage;

Data& Arena() {
    return ServerData<Data>();
}

// Makes a shared, constant copy. A newer reply swaps the pointer instead of changing the message,
// so whoever still holds the old one sees it unaltered.
template <class Message>
std::shared_ptr<const Message> Copy(const Message& message) {
    return std::make_shared<const Message>(message);
}

// Builds a new vector from a repeated field, so assigning it replaces the former list as a whole
// and an empty reply empties it.
template <class Records>
auto Copied(const Records& records) {
    return std::vector(records.begin(), records.end());
}

/// The answer itself goes to scripts; windows hear of it when it has been stored.
struct News {
    MessageDefine answered, refresh;
};
// Registers one reply type with the common course: on result 0 store, then answered, then refresh;
// otherwise the error, then refused if there is one. The handlers are plain function pointers, so
// lambdas passed here must not capture; they reach the state through Arena().
template <class Reply>
void On(MessageDispatcher& dispatcher, const char* name, News news, void (*store)(const Reply&), void (*refused)(const Reply&) = nullptr) {
    dispatcher.On(
        [=](const Reply& reply) {
            if (reply.result() != 0) {
                ServerDataManager::ShowError(reply.result());
                if (refused) refused(reply);
                // A refusal ends here, so listeners to either event hear only of accepted replies.
                return;
            }
            // Must stay ahead of both posts: listeners to the refresh read the stored state, not
            // the reply.
            store(reply);
            PostReply(news.answered, reply);
            PostReply(news.refresh, reply);
        },
        name);
}

/// The page of the series closes.
void LeaveSeries() {
    EventSystem::Instance()->PostEvent(MessageDefine::OnPVCGCPVCGetGetAllBoxReward_Leave);
}

void TakeDefence(const TeamInfo& info) {
    Team team(info);
    // Filed under the defence tag whatever the message says, because the arena page looks the team
    // up by this tag.
    team.tag = Orvane::TeamTag::PvcDefense;
    auto& teams = ServerData<ServerTeamData>();
    teams.UpdateTeam(team);
    teams.UpdateServerTeam(team);
}

bool IsEmpty(const rewardsInfo& rewards) {
    return rewards.exp().empty() && rewards.heroes().empty() && rewards.leaders().empty() && rewards.godbeasts().empty() &&
           rewards.items().empty();
}

// Books the normal rewards and shows them. The callback runs once they have been seen, or at once
// when there is nothing to show, so a caller can rely on it in both cases.
void TakeRewards(const rewardsdata& rewards, std::function<void()> seen = nullptr) {
    // Booked before anything is shown, so the gain does not depend on the player closing the
    // window.
    AddReward(rewards.normal());
    if (!IsEmpty(rewards.normal())) Rewards::Show(rewards.normal(), std::move(seen));
    else if (seen) seen();
}

void OnBaseInfo(const GameMessage_GCPVCGetBaseInfoRET& reply) {
    Data& arena = Arena();
    // A reply without a defence clears the old one; null then means no standing, and Grade returns
    // null as well.
    arena.defense = reply.has_defense() ? Copy(reply.defense()) : nullptr;
    arena.dailyKill = reply.daily_kill();
    // The server sends a number; only 1 counts as taken.
    arena.isreward = reply.isreward() == 1;
    arena.isFighting = reply.isfighting() == 1;
    // Unlike the standing above, a missing team leaves the stored one as it is.
    if (reply.has_team_info_defense()) TakeDefence(reply.team_info_defense());
}

// Replaces the whole state of the series from one reply, including the bag items it carries, since
// beginning a series takes tickets. Win and loss counts are taken over as sent, never added up
// here.
void OnSeries(const GameMessage_GCPVCGetDetailInfoRET& reply) {
    ServerData<ServerBagData>().SetItems(reply.items());
    Data& arena = Arena();
    arena.defense = reply.has_playerdefense() ? Copy(reply.playerdefense()) : nullptr;
    arena.enemyinfoList = Copied(reply.enemylist().enemylist());
    arena.dailyKill = reply.daily_kill();
    arena.isreward = reply.isreward() == 1;
    arena.winCount = reply.win();
    arena.lostCount = reply.lose();
    arena.boxes = Copied(reply.boxinfo().boxlist());
    arena.enemyRefreshTime = reply.refreshenemycd();
    arena.isFighting = reply.isfighting() == 1;
}

/// What is left to show comes one after the other; then the page closes.
void OnAllRewards(const GameMessage_GCPVCGetAllRewardRET& reply) {
    // Cleared before the rewards are shown, so a page drawn meanwhile already offers a new series.
    Arena().isFighting = false;
    TakeRewards(reply.rewards(), LeaveSeries);
}

void OnCoaches(const GameMessage_GCPVCGetTrainInfoRET& reply) {
    Arena().TrainInfoList = Copied(reply.traininfo().traininfolist());
}

void EnterRoom(int64_t guid, int server) {
    BattleDoor::enter({guid, server});
}

/// Servers expect its only field.
template <class Request>
void Ask() {
    Request request;
    request.set_dummy(0);
    GameEngine::Send(request, Reply::Needed);
}

}  // namespace

void ArenaDataManage::Register(MessageDispatcher& dispatcher) {
    // Marks this reply as one that may arrive without a request.
    dispatcher.ComeUnasked<GameMessage_GCPVCGetAllRewardInfoRET>();
    using M = MessageDefine;
    On<GameMessage_GCPVCGetBaseInfoRET>(dispatcher, "GameMessageDispatcher.OnGCPVCGetBaseInfoRET",
                                        {M::OnPVCGetBaseInfo_Data, M::OnPVCGetBaseInfo_Refresh}, OnBaseInfo);
    // Without its details the series page has nothing to stand on, so a refusal closes it.
    On<GameMessage_GCPVCGetDetailInfoRET>(dispatcher, "GameMessageDispatcher.OnGCPVCGetDetailInfoRET",
                                          {M::OnPVCGetDetailInfo_Data, M::OnPVCDetialInfo_Refresh}, OnSeries,
                                          [](const auto&) { LeaveSeries(); });
    On<GameMessage_GCPVCChangeDefenseTeamRET>(dispatcher, "GameMessageDispatcher.OnGCPVCChangeDefineTeamRET",
                                              {M::OnPVCChangeDefineTeam_Data, M::OnPVCChangeDefineTeamInfo_Refresh}, [](const auto& reply) {
                                                  if (reply.has_team_info_defense()) TakeDefence(reply.team_info_defense());
                                              });
    On<GameMessage_GCPVCFightRET>(
        dispatcher, "GameMessageDispatcher.OnGCPVCFightRET", {M::OnPVCFightRET_Data, M::OnPVCFightRET_Refresh},
        [](const auto& reply) { EnterRoom(reply.roomguid(), reply.roomserverid()); },
        [](const auto& reply) {
            // With 4020 or 4021 on a revenge fight, the record list is fetched again so that it
            // matches what the server still allows. Other refusals only show their error.
            bool closed = reply.result() == PVC_FIGHT_REVENGE_ENEMY_ERR || reply.result() == PVC_FIGHT_REVENGE_ENEMY_CANNOT;
            if (reply.revenge() && closed) AskRecords();
        });
    // The battle's end shows it; what it changed comes with the next look at the arena.
    dispatcher.On(
        [](const GameMessage_GCPVCFightResultRET& reply) {
            if (reply.result() == 0) PostReply(M::OnPVCGetFightResult_Data, reply);
        },
        "GameMessageDispatcher.OnGCPVCFightResultRET");
    On<GameMessage_GCPVCChangeEnemyRET>(dispatcher, "GameMessageDispatcher.OnGCPVCChangeEnemyRET",
                                        {M::OnPVCChangeEnemy_Data, M::OnPVCChangeEnemy_Refresh}, [](const auto& reply) {
                                            // The rivals and the time until the next change come
                                            // together and are replaced together.
                                            Arena().enemyinfoList = Copied(reply.enemylist().enemylist());
                                            Arena().enemyRefreshTime = reply.refreshenemycd();
                                        });
    On<GameMessage_GCPVCRewardDailyKillRET>(dispatcher, "GameMessageDispatcher.OnGCPVCRewardDailyKillRET",
                                            {M::OnPVCRewardDailyKill_Data, M::OnPVCRewardDailyKill_Refresh}, [](const auto& reply) {
                                                // Stored before the rewards appear, so the box
                                                // already counts as taken while they are on show.
                                                Arena().isreward = reply.isreward() == 1;
                                                TakeRewards(reply.rewards());
                                            });
    On<GameMessage_GCPVCGetTrainInfoRET>(dispatcher, "GameMessageDispatcher.OnGCPVCGetTrainInfoRET",
                                         {M::OnPVCGetTrainInfo_Data, M::OnPVCGetTrainInfo_Refresh}, OnCoaches);
    On<GameMessage_GCPVCTrainFightRET>(dispatcher, "GameMessageDispatcher.OnGCPVCTrainFightRET",
                                       {M::OnPVCTrainInfoFight_Data, M::OnPVCTrainInfoFight_Refresh}, [](const auto& reply) {
                                           EnterRoom(reply.roomguid(), reply.roomserverid());
                                           ServerData<ServerBagData>().SetItems(reply.items());
                                       });
    // Its rewards are taken where every battle's are, and a refusal is shown there.
    dispatcher.On(
        [](const GameMessage_GCPVCTrainFightResultRET& reply) {
            if (reply.result() != 0) return;
            PostReply(M::OnPVCGetTrainInfoFightResult_Data, reply);
            PostReply(M::OnPVCGetTrainInfoFightResult_Refresh, reply);
        },
        "GameMessageDispatcher.OnGCPVCTrainFightResultRET");
    On<GameMessage_GCPVCGetBoxRewardRET>(dispatcher, "GameMessageDispatcher.OnGCPVCGetBoxRewardRET",
                                         {M::OnPVCGCPVCGetBoxReward_Data, M::OnPVCGCPVCGetBoxReward_Refresh}, [](const auto& reply) {
                                             // The reply brings the full list of boxes, not just
                                             // the opened one, so it replaces the old list.
                                             Arena().boxes = Copied(reply.boxlistinfo().boxlist());
                                             TakeRewards(reply.rewards());
                                         });
    // Also where it is refused the player must get out; the arena's page asks anew how all stands.
    On<GameMessage_GCPVCGetAllRewardRET>(dispatcher, "GameMessageDispatcher.OnGCPVCGetAllRewardRET",
                                         {M::OnPVCGCPVCGetAllBoxReward_Data, M::OnPVCGCPVCGetAllBoxReward_Refresh}, OnAllRewards,
                                         [](const auto&) { LeaveSeries(); });
    On<GameMessage_GCPVCGetAllRewardInfoRET>(dispatcher, "GameMessageDispatcher.GCPVCGetAllRewardInfoRET",
                                             {M::OnPVCGCPVCGetAllBoxInfoReward_Data, M::OnPVCGCPVCGetAllBoxInfoReward_Refresh},
                                             [](const auto& reply) { Arena().boxes = Copied(reply.boxlistinfo().boxlist()); });
    // Nothing is stored: the rival's details travel only in the reply that both events carry.
    On<GameMessage_GCPVCGetEnemyDetailRET>(
        dispatcher, "GameMessageDispatcher.GCPVCGetGetEnemyDetailRET", {M::OnPVCGetEnemyInfo, M::OnPVCShowEnemyDetial}, [](const auto&) {},
        [](const auto& reply) {
            // Code 4022 concerns a revenge, so the records are fetched anew here too.
            if (reply.result() == PVC_QUERYENEMYINFO_REVENGE_ERR) AskRecords();
        });
    On<GameMessage_GCPVCGetRecordRET>(dispatcher, "GameMessageDispatcher.GCPVCGetTrainGetRecordRET",
                                      {M::OnPVCGetRecord_Data, M::OnPVCGetRecord_Refresh},
                                      [](const auto& reply) { Arena().RecordList = Copied(reply.recordlist().records()); });
}

// --- Rules

int ArenaDataManage::MaxKill() {
    return ConstantDataTool::GetIntVal("pvc_honor_reward_count");
}
int ArenaDataManage::TicketNeed() {
    return ConstantDataTool::GetIntVal("pvc_ticket_qty");
}
int ArenaDataManage::SeriesWins() {
    return ConstantDataTool::GetIntVal("pvc_wrestle_round_win");
}
int ArenaDataManage::SeriesLosses() {
    return ConstantDataTool::GetIntVal("pvc_wrestle_round_lose");
}

// Counts coaches who are unlocked and whose reset time has passed. With now at 1000, unlocked
// coaches with reset times 0, 999 and 1000 give 2, as the comparison is strict. The result grows
// as time passes, without a message, so callers must count again now and then.
int ArenaDataManage::GetFightRobotNum() const {
    return static_cast<int>(std::ranges::count_if(TrainInfoList, [now = TimeDataTool::GetCurrentTimeAsLong()](const PVCTrain& coach) {
        return coach.unlock() == 1 && coach.resettime() < now;
    }));
}

// Looks the grade up by the duan of the stored defence. Callers must expect null before the first
// reply.
const PVCClassTableData* ArenaDataManage::Grade() const {
    return defense ? Tables::Get<PVCClassDataSet>().GetPVPData(defense->duan()) : nullptr;
}

// Goes from the grade to its reward mail and from there to the mail's drop box, whose showList is
// returned. The pointer leads into the table, so the caller must not keep it beyond the table's
// life. A missing row is logged with its id and gives null.
const std::vector<RewardItem>* ArenaDataManage::GetRewardList(const PVCClassTableData& grade) {
    const MailTableData* mail = Tables::Get<MailDataSet>().GetMailData(grade.classreward);
    if (!mail) {
        LogSystem::Error("mail table id = {} is invalid", grade.classreward);
        return nullptr;
    }
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(mail->dropboxid);
    if (!box) LogSystem::Error("dropbox table id = {} is invalid", mail->dropboxid);
    return box ? &box->showList : nullptr;
}

// --- Requests

void ArenaDataManage::AskBaseInfo() {
    // Plain queries go through Ask; requests that spend or claim something use AskOnce.
    Ask<GameMessage_CGPVCGetBaseInfo>();
}
void ArenaDataManage::AskSeries() {
    AskOnce(GameMessage_CGPVCGetDetailInfo());  // the first one costs a ticket
}
void ArenaDataManage::AskRecords() {
    Ask<GameMessage_CGPVCGetRecord>();
}
void ArenaDataManage::AskCoaches() {
    Ask<GameMessage_CGPVCGetTrainInfo>();
}
void ArenaDataManage::ChangeEnemies() {
    AskOnce(GameMessage_CGPVCChangeEnemy());
}
void ArenaDataManage::ClaimDailyKill() {
    GameMessage_CGPVCRewardDailyKill request;
    request.set_dummy(0);
    AskOnce(request);
}
void ArenaDataManage::ClaimAll() {
    GameMessage_CGPVCGetAllReward request;
    request.set_opttype(0);
    AskOnce(request);
}

void ArenaDataManage::ClaimBox(int box) {
    GameMessage_CGPVCGetBoxReward request;
    request.set_boxid(box);
    AskOnce(request);
}

// Serves ordinary rivals and revenge alike. A revenge of 0 sends the flag as false and leaves
// revengeguid unset; 77 sends true together with guid 77.
void ArenaDataManage::AskEnemy(int64_t guid, int grade, int64_t revenge) {
    GameMessage_CGPVCGetEnemyDetail request;
    request.set_enemyguid(guid);
    request.set_enemyduan(grade);
    request.set_revenge(revenge != 0);
    if (revenge != 0) request.set_revengeguid(revenge);
    GameEngine::Send(request, Reply::Needed);
}

using CoachesReply = ReplyArgs<GameMessage_GCPVCGetTrainInfoRET>;
// Built during static initialisation, before any script can ask for it. It gives the coaches'
// reply a read-only "type", which is 0 for every reply.
static const auto coachesArgs = ScriptClass<CoachesReply>("PVCTypeArgs")
                                    .Base<AnyReplyArgs>()
                                    .Property(
                                        "type", +[](CoachesReply&) { return 0; });

}  // namespace Orvane

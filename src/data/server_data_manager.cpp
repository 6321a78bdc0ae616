/*
 * Loads the player's data after a login as a chain of questions and keeps it current afterwards.
 * Register connects handlers that reach the manager through the static instance pointer. Each
 * answer to a step ends in OnFetchData, which sends the next question of the table. Update does
 * what depends on time: while the chain runs, the time limit and the repeated question; once it
 * has finished, the change of day, missed answers, chat and stamina. The member awaited marks the
 * open question and is null when no chain runs, so an answer that comes outside it is stored but
 * moves nothing on.
 */
#include "data/server_data_manager.h"

#include <algorithm>
#include <iterator>

#include "data/activity/server_activity_data.h"
#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/day_turn.h"
#include "data/god_beast/god_beast_replies.h"
#include "data/hero/hero_replies.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/server_bag_data.h"
#include "data/level/server_scene_data.h"
#include "data/login_state.h"
#include "data/mission/server_mission_data.h"
#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/shop/server_accumulate_recharge.h"
#include "data/shop/server_month_card.h"
#include "data/shop/server_shop_data.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "data/social/social_requests.h"
#include "data/story/guide_reports.h"
#include "data/team/server_team_data.h"
#include "data/text_table.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/develop.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {

using namespace GameMessage;

// Both are set from outside. ShowError stays silent as long as showText is empty.
std::function<void(const std::string&)> ServerDataManager::showText, ServerDataManager::playSound;

/// A question of the chain, and what its answer is.
struct ServerDataManager::Step {
    // Tells the loading window how far the chain has come, and is what AskForBelongings picks its
    // steps by.
    ServerDataType type;
    MessagePtr (*question)(int64_t playerGuid);
    const google::protobuf::Descriptor* (*answer)();
};

namespace {

// Each requires test is settled when the template is compiled, so a field is set only if the
// question's type has it. One template thus serves every step, and a question without a player
// guid needs no special case.
template <class Question>
MessagePtr Make(int64_t playerGuid) {
    auto question = std::make_shared<Question>();
    if constexpr (requires { question->set_playerguid(playerGuid); }) question->set_playerguid(playerGuid);
    if constexpr (requires { question->set_version(0); }) question->set_version(0);
    if constexpr (requires { question->set_herotype(0); }) {
        question->set_heroid(0);
        question->set_herotype(0);
    }
    return question;
}

// An answer of another type makes the cast yield null and counts as not refused, so one answer can
// be tested against several types in a row.
template <class Reply>
bool IsRefused(const google::protobuf::Message& answer) {
    auto* reply = dynamic_cast<const Reply*>(&answer);
    return reply && BringsNothing(*reply);
}

// Ask empties it, and empty means that the open question is simply waiting for its answer.
std::optional<double> nextTry;  ///< when the chain's question is asked again that was refused
// Filled by OnFetchDataFinish before any frame can use it: Update reads it without a test, but
// only when bLoadFinish is true.
std::optional<DayTurn> newDay;  ///< since the player's things were asked for

}  // namespace

#define ASK(type, question, answer) \
    { ServerDataType::type, Make<question>, answer::descriptor }
// The chain follows the order of this table, and OnFetchData finishes the load as soon as the last
// entry has been sent. A step whose answer the game needs at its start must therefore stand before
// the last one.
const ServerDataManager::Step ServerDataManager::steps[] = {
    ASK(HeroData, GameMessage_CGFetchHeroInventory, GameMessage_GCFetchHeroInventoryRet),
    ASK(SceneData, GameMessage_FetchScene, GameMessage_GCFetchSceneRET),
    ASK(ChapterData, GameMessage_CGFetchChapter, GameMessage_GCFetchChapterRET),
    ASK(TeamData, GameMessage_CGFetchTeam, GameMessage_GCFetchTeamRet),
    ASK(BagData, GameMessage_CGFetchBag, GameMessage_GCFetchBagRET),
    ASK(SecretAreaData, GameMessage_CGSecretAreaInfo, GameMessage_GCSecretAreaInfoRET),
    ASK(MissionData, GameMessage_CGMissionData, GameMessage_GCMissionDataRET),
    ASK(AnnouncementData, GameMessage_CGReqAnnouncement, GameMessage_GCReqAnnouncementRET),
    ASK(ActivityData, GameMessage_CGActivityInfo, GameMessage_GCActivityInfoRET),
    ASK(HeroCollection, GameMessage_CGFectchHeroCollection, GameMessage_GCFectchHeroCollectionRET),
    ASK(HeroSkinData, GameMessage_CGGetFashionList, GameMessage_GCGetFashionListRET),
    ASK(MounthCardData, GameMessage_CGGetMonthCardInfo, GameMessage_GCGetMonthCardInfoRET),
    ASK(AccumulateRechargeData, GameMessage_CGGetAccumulateRechargeInfo, GameMessage_GCGetAccumulateRechargeInfoRET),
    // Asked for last, and not waited for: the game can begin without it.
    ASK(BuffData, GameMessage_CGGetBuffList, GameMessage_CGGetBuffListRET),
};
#undef ASK

ServerDataManager::ServerDataManager() {
    ServerDataPool::Clear();
    // A second manager doesn't take over the pointer, and its destructor then returns early,
    // leaving the notices and the pool to the first.
    if (!instance) instance = this;
    if (EventSystem::Instance())
        events.On(MessageDefine::OnDisConnect, this, &ServerDataManager::OnDisConnect, "ServerDataManager.OnDisConnect");
}

ServerDataManager::~ServerDataManager() {
    if (instance != this) return;
    // Goes null before the rest is torn down, so that handlers which test it do nothing from here
    // on.
    instance = nullptr;
    NoticeCenter::Instance().Clear();
    ServerDataPool::Clear();
}

void ServerDataManager::Register(MessageDispatcher& dispatcher) {
    // What has changed is told this way, whoever has changed it.
    dispatcher.ComeUnasked<GameMessage_GCAttrRefresh, GameMessage_GCBuyStaminaRET>();
    // Only a flag is set here. Update acts on it once the load has finished, so several missed
    // answers within a frame or during the chain cost one round of questions.
    dispatcher.missed = [] {
        if (instance) instance->missesSomething = true;
    };
    ServerHeroData::Register(dispatcher);
    ServerHeroSkinData::Register(dispatcher);
    ServerBagData::Register(dispatcher);
    ServerTeamData::Register(dispatcher);
    ServerSceneData::Register(dispatcher);
    ServerSecretData::Register(dispatcher);
    ServerMissionDataList::Register(dispatcher);
    ServerActivityData::Register(dispatcher);
    ServerShopData::Register(dispatcher);
    ServerMonthCard::Register(dispatcher);
    ServerAccumulateRecharge::Register(dispatcher);
    ServerFriendList::Register(dispatcher);
    ServerMailList::Register(dispatcher);
    ServerChatData::Register(dispatcher);
    ServerGuildData::Register(dispatcher);
    GuideReports::Register(dispatcher);
    RegisterHeroReplies(dispatcher);
    RegisterGodBeastReplies(dispatcher);
    RegisterLeaderReplies(dispatcher);
    dispatcher.On(
        [](const GameMessage_CGGetBuffListRET& reply) {
            if (instance) instance->serverBuffData.InitBuffFromServer(reply);
        },
        "GameMessageDispatcher.GCFectchBuffData");
    // Whoever holds such a copy has taken the answer by then, as at any other time. It leads on whatever its result says.
    for (const Step& step : steps) {
        // The captured reference points into the static table, so it outlives this loop, and
        // OnFetchData can compare its address with awaited.
        dispatcher.After(MessageIdOf(*step.answer()), [&step](const ReceivedMessage& received) {
            if (instance && received.message) instance->OnFetchData(step, received.message);
        });
    }
    dispatcher.On(
        [](const GameMessage_GCAttrRefresh& refresh) {
            if (!instance) return;
            // The record takes the new values before the events are posted, so listeners that look
            // at the player find them there.
            instance->playerData.OnDataRefresh(refresh);
            NoticeCenter::Instance().SetUpdate();
            EventSystem::Instance()->PostEvent(MessageDefine::OnAttrRefresh);
            EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshAccumulate);
        },
        "GameMessageDispatcher.OnAttrRefresh");
    // Servers tell of any changed thing this way; what was bought, somebody had asked for, and named.
    dispatcher.Register(
        MessageIdOf(*GameMessage_GCBuyStaminaRET::descriptor()),
        [](const ReceivedMessage& received, const Attachment& asked) {
            auto* reply = dynamic_cast<const GameMessage_GCBuyStaminaRET*>(received.message.get());
            if (!reply) return;
            // A refused purchase ends here: the bag stays as it was and no event follows.
            if (reply->result() != 0) return ShowError(reply->result());
            ServerData<ServerBagData>().SetItems(reply->items());
            // The attachment is cast without its type being known, so whoever sends this request
            // must attach an int. Without an attachment the event carries 0.
            EventSystem::Instance()->PostEvent(MessageDefine::OnBuyStaminaRET,
                                               std::make_shared<IntArg>(asked ? *static_cast<const int*>(asked.get()) : 0));
        },
        "GameMessageDispatcher.OnGCBuyStaminaRET");
}

void ServerDataManager::StartLoadData() {
    // Only the first question blocks a restart. Called at a later step, or after a finished load,
    // this begins again at the top of the table.
    if (awaited == steps) return;  // the server lets somebody in again with two messages
    LogSystem::Debug("StartLoadData");
    bLoadFinish = false;
    Ask(steps);
    EventSystem::Instance()->InvokeEvent(MessageDefine::ChangeLoadingState,
                                         std::make_shared<LoadingWindowArgs>(ServerDataType::ServerDataStart));
}

void ServerDataManager::Ask(const Step* step) {
    awaited = step;
    nextTry.reset();
    // The time limit runs for each question, not for the whole chain. Update repeats a refused
    // question without coming through here, so asking again doesn't extend the limit.
    askedAt = Clock::UnscaledNow();
    // The guid is 0 until playerData has its record, so that has to be filled before the chain
    // starts.
    GameEngine::Send(*step->question(playerData.Guid()));
}

void ServerDataManager::OnFetchData(const Step& step, const MessagePtr& reply) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::ChangeLoadingState, std::make_shared<LoadingWindowArgs>(step.type));
    // Kept even when the answer was a refusal or nobody in the chain awaited it; it replaces the
    // previous one of its kind, and Fetched reads it from here.
    fetched[MessageId(*reply)] = reply;
    if (step.type == ServerDataType::SecretAreaData) EventSystem::Instance()->PostEvent(MessageDefine::OnSecretAreaInfoRET);
    // An answer that somebody else asked for doesn't lead the chain on.
    if (awaited != &step) return;
    // Without his heroes and his bag nobody can play: the server is asked again, as long as the login may last.
    bool isRefused = IsRefused<GameMessage_GCFetchHeroInventoryRet>(*reply) || IsRefused<GameMessage_GCFetchBagRET>(*reply);
    // Leaves awaited as it is, so the step stays open for Update. Refused at 100.0, the question
    // goes out again in the first frame from 101.0 on, unless the time limit ends the chain before
    // that.
    if (isRefused && !LoginManager::IsStateOver(LoginState::LoginAllSuccess, true)) return void(nextTry = Clock::UnscaledNow() + 1);
    missesSomething |= isRefused;  // over a new line he plays on with what he knew until then
    // This can't run past the table: OnFetchDataFinish clears awaited right after the last
    // question is sent, so the answer to that one stops at the test above.
    const Step* next = &step + 1;
    Ask(next);
    if (next == std::end(steps) - 1) OnFetchDataFinish();
}

void ServerDataManager::OnFetchDataFinish() {
    // From here on neither the time limit nor a lost connection finds an open question to give up.
    awaited = nullptr;
    bLoadFinish = true;
    newDay.emplace();
    userClientData.Load(playerData.Guid());
    ServerData<ServerChatData>().Restore(playerData.Guid());
    // Built once and kept: a later load finds the center filled and only has it updated. The
    // destructor empties it.
    if (NoticeCenter::Instance().IsEmpty()) BuildNotices(NoticeCenter::Instance());
    NoticeCenter::Instance().SetUpdate();
    if (playerData.staminaChanged) playerData.staminaChanged();
    EventSystem& bus = *EventSystem::Instance();
    bus.InvokeEvent(MessageDefine::ChangeLoadingState, std::make_shared<LoadingWindowArgs>(ServerDataType::ServerDataMax));
    bus.PostEvent(MessageDefine::OnFetchDataEnd);
    if (!LoginManager::IsStateOver(LoginState::LoginAllSuccess, true)) return;
    AskForNews(true);
    bus.PostEvent(MessageDefine::OnReconnectFinish);
}

void ServerDataManager::Update() {
    if (bLoadFinish) {
        if (newDay->HasCome()) {
            ServerMonthCard::RequireData();
            AskForNews(true);
        }
        // The flag is lowered before the questions go out, so a miss noticed while they are sent
        // is kept for the next frame.
        if (std::exchange(missesSomething, false)) AskForBelongings();
        ServerData<ServerChatData>().Update();
        return playerData.Update();
    }
    if (!awaited) return;
    // Tested before the repetition, so a question that is refused again and again still ends at
    // the limit.
    if (Clock::UnscaledNow() - askedAt >= ConstantDataTool::GetFloatVal("login_timeout")) return GiveUp();
    if (!nextTry || Clock::UnscaledNow() < *nextTry) return;
    // Allows a single repetition for each refusal; the next refusal sets a new time.
    nextTry.reset();
    GameEngine::Send(*awaited->question(playerData.Guid()));
}

// Runs only after the load, when awaited is null. The answers pass through the usual handlers and
// OnFetchData, but don't set the chain going again.
void ServerDataManager::AskForBelongings() {
    for (const Step& step : steps)
        if (step.type == ServerDataType::HeroData || step.type == ServerDataType::BagData || step.type == ServerDataType::HeroSkinData)
            GameEngine::Send(*step.question(playerData.Guid()), Reply::None);
}

// Needs an open question, because the log line names its answer; both callers test for one.
// Clearing awaited afterwards keeps Update from giving up again in the next frame.
void ServerDataManager::GiveUp() {
    LogSystem::Error("no {0}", awaited->answer()->name());
    awaited = nullptr;
    EventSystem::Instance()->PostEvent(MessageDefine::TurningWaitOverTime);
}

void ServerDataManager::OnDisConnect() {
    if (!awaited) return;
    if (!LoginManager::IsStateOver(LoginState::LoginAllSuccess, true)) return GiveUp();
    // StartLoadData depends on this too: if the connection broke at the first question and awaited
    // still pointed there, it would return without asking anything.
    awaited = nullptr;  // the lost connection itself raises the question, and the next one begins anew
}

std::string ServerDataManager::ErrorText(int result) {
    return Tables::Get<ServerErrorDataSet>().GetServerErrorMsg(result);
}

void ServerDataManager::ShowError(int result) {
    if (showText) showText(ErrorText(result));
}

}  // namespace Orvane

#include "battle/flow/battle_result.h"

#include <algorithm>

#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/secret_area_room.h"
#include "data/hero/hero_requests.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/left_rooms.h"
#include "engine/network/message_dispatcher.h"
#include "platform/clock.h"
#include "protocol/account.pb.h"
#include "protocol/arena.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/pvp.pb.h"
#include "protocol/secret_area.pb.h"
#include "protocol/shared.pb.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

template <class Message>
std::shared_ptr<const Message> Copy(const Message& message) {
    return std::make_shared<const Message>(message);
}

constexpr double longestWait = 20;  ///< for a result

/// Results that come when no battle waits for them. They bring what they bring, and show nothing.
struct AsideResults {
    int owed = 0;         ///< fights that the player has left before theirs came
    bool isHere = false;  ///< while one of them is taken
    Awaited next;
    std::weak_ptr<void> fresh;      ///< the last one that came before the end of its battle, or of another: for the first second,
    RoutineHandle early;            ///< and from then on
    bool isDue = false;             ///< as nothing else will come
    double bagCame = -longestWait;  ///< when the server last told all that is in it
};

/// The battle that the result belongs to which is here now; none if that was left, or has had it.
ModBattle* Judged() {
    ModBattle* battle = ModBattle::Current();
    return battle && !battle->HasQuit() && !battle->resultCame && !ServerData<AsideResults>().isHere ? battle : nullptr;
}

/// What the replies have in common.
template <class Reply>
BattleOutcome OutcomeOf(const Reply& reply, BattleEndModType mode) {
    BattleOutcome outcome{.mode = mode};
    auto take = [&](const auto& part) {
        if constexpr (requires { part.succeed(); }) outcome.result = part.succeed();
        if constexpr (requires { part.rewards(); })
            if (part.has_rewards()) outcome.rewards = &part.rewards();
        if constexpr (requires { part.heroattrinfo(); })
            if (part.has_heroattrinfo()) outcome.heroAttrInfo = &part.heroattrinfo();
    };
    take(reply);
    if constexpr (requires { reply.scenerewardinfo(); }) take(reply.scenerewardinfo());
    if constexpr (requires { reply.sceneinfo(); }) {
        if (reply.has_sceneinfo()) outcome.sceneInfo = &reply.sceneinfo();
        outcome.config_id = static_cast<int>(reply.sceneinfo().config_id());
    }
    return outcome;
}

/// What isn't told may be so: only a result that is sure to belong to another battle doesn't belong to this one.
template <class Reply>
bool IsOfThisBattle(const Reply& reply, ModType kind) {
    const ModBattle* battle = Judged();
    if (!battle || battle->mode.module != kind) return false;
    if constexpr (requires { reply.secretarearoomtype(); }) return battle->secretRoom && battle->secretRoom->Awaits(reply);
    if (const int64_t room = LeftRooms::RoomOf(reply)) return room == battle->side->roomGuid;
    // Whoever gave up has lost: that isn't the result of the fight that he has won since.
    const bool hasWonSince = ServerData<AsideResults>().owed > 0 && battle->IsRoomEnd() && battle->IsWin();
    if (hasWonSince && OutcomeOf(reply, BattleEndModType::Normal).result > 0) return false;
    int level = 0;
    if constexpr (requires { reply.sceneinfo(); }) level = static_cast<int>(reply.sceneinfo().config_id());
    return level == 0 || battle->ConfigId() == 0 || level == battle->ConfigId();
}

void Open(EnforceWindowPage page, const EventArgsPtr& args) {
    ModBattle* battle = Judged();
    if (!battle) return;
    battle->resultCame = true;
    UIManager::Instance()->OpenEnforceWindow(page, args);
}

/// A refused result would leave the player on a field without a way out. A way through the secret area may go on: its room is asked.
bool Accepted(int result) {
    ModBattle* battle = ModBattle::Current();
    if (result == 0 || (battle && battle->secretRoom)) return result == 0;
    ServerDataManager::ShowError(result);
    if (battle && battle->IsRoomEnd()) battle->Abandon();
    return false;
}

template <class Reply>
void TakeAside(const Reply& reply, void (*show)(const Reply&)) {
    auto& aside = ServerData<AsideResults>();
    aside.isHere = true;
    if (reply.result() == 0) show(reply);
    aside.isHere = false;
    aside.owed = std::max(0, aside.owed - 1);
    aside.next.Came();
    AskForBag();
}

/// Until the battle's end has come without another result, or nothing else will come: then this one is the battle's own.
template <class Reply>
Routine ShowAfterEnd(std::shared_ptr<const Reply> reply, ModType kind, void (*show)(const Reply&), bool isOwed) {
    constexpr int mostFrames = 30;
    const int64_t room = ModBattle::Current()->side->roomGuid;
    for (int frame = 0; frame < mostFrames && !ServerData<AsideResults>().isDue;) {
        co_await NextFrame();
        const ModBattle* battle = ModBattle::Current();  // none while the room begins it anew
        if (battle ? battle->side->roomGuid != room || !IsOfThisBattle(*reply, kind) : GameEngine::Instance()->IsInMainCity()) co_return;
        frame += battle && battle->IsRoomEnd() && !isOwed;
    }
    if (Accepted(reply->result())) show(*reply);
    AskForBag();  // it has been counted before
}

/// The login server tells the result, the room the end, and neither waits for the other. Before the end nobody knows whether the result is
/// that of an earlier fight: it is counted, and waits.
template <class Reply>
Routine TakeInTurn(std::shared_ptr<const Reply> reply, ModType kind, void (*show)(const Reply&)) {
    constexpr int mostFrames = 30;
    auto aside = []() -> AsideResults& { return ServerData<AsideResults>(); };  // others after a new login
    auto isEarly = [&] {
        const ModBattle* battle = ModBattle::Current();
        return IsOfThisBattle(*reply, kind) && battle->side->IsRoom() && !battle->IsRoomEnd() &&
               (aside().owed > 0 || !battle->secretRoom || battle->secretRoom->ShowsFight());
    };
    aside().isDue = false;
    auto fresh = isEarly() ? std::make_shared<char>() : nullptr;
    if (fresh) aside().fresh = fresh;
    co_await NextFrame();  // the end takes its way over the bus
    for (int frame = 0; frame < mostFrames && isEarly() && !aside().isDue; ++frame) co_await NextFrame();
    fresh = nullptr;
    const bool waits = isEarly() && !aside().isDue, isOwed = aside().owed > 0;
    if (!waits && IsOfThisBattle(*reply, kind)) {
        aside().early.Stop();
        if (Accepted(reply->result())) show(*reply);
        // A bag that was fetched between the fight's end and its result holds the rewards already.
        if (Clock::UnscaledNow() - aside().bagCame < longestWait) AskForBag();
        co_return;
    }
    TakeAside(*reply, show);
    if (!waits) co_return;
    aside().early.Stop();
    aside().isDue = false;
    aside().early = GameEngine::Instance()->routines.Start(ShowAfterEnd(reply, kind, show, isOwed));
}

/// `kind` is that of the battles which have such results. With a name where nobody else handles it.
template <class Reply>
void OnReply(MessageDispatcher& dispatcher, ModType kind, void (*show)(const Reply&), const char* name = nullptr) {
    auto take = [kind, show](const ReceivedMessage& received, const Attachment& = nullptr) {
        if (auto reply = std::dynamic_pointer_cast<const Reply>(received.message))
            GameEngine::Instance()->routines.Start(TakeInTurn(reply, kind, show));
    };
    if (kind != ModType::Battle_Story) dispatcher.OutliveRooms<Reply>();  // the story's is an answer
    const int id = MessageIdOf(*Reply::descriptor());
    name ? dispatcher.Register(id, take, name) : dispatcher.After(id, take);
}

/// The heroes take it as the server judged.
void Show(const BattleOutcome& outcome) {
    if (ModBattle* battle = Judged()) battle->CheckAvatarsWin(outcome.result < 1);
    OnBattleEndResult(outcome);
}

void ShowStory(const GameMessage_GCLeaveSceneRET& reply) {
    if (ModBattle* battle = ModBattle::Current()) battle->bSendLeaveScene = false;
    if (!reply.has_sceneinfo()) {
        if (Judged()) GameEngine::BattleFinish();
        return;
    }
    BattleOutcome outcome = OutcomeOf(reply, BattleEndModType::Normal);
    outcome.levelStarList = {reply.star_conditions().begin(), reply.star_conditions().end()};
    OnBattleEndResult(outcome);
}

/// What a match has brought belongs to the player, whatever battle he is in by now.
void ShowPVP(bool isWin, const GameMessage_GCPVPFightResultRET* reply) {
    if (reply && reply->rewards().has_normal()) AddReward(reply->rewards().normal());
    ModBattle* battle = Judged();
    if (!battle) return;
    battle->CheckAvatarsWin(isWin);
    auto args = std::make_shared<PVPBattleEndArg>();
    args->result = isWin;
    if (reply) args->resultAllMsg = Copy(*reply);
    if (reply && reply->rewards().has_normal()) args->endRwards = Copy(reply->rewards().normal());
    Open(EnforceWindowPage::PVPBattleEndWindow, args);
}

void ShowActivity(const GameMessage_GCActivityInstanceFightResultRET& reply) {
    constexpr int gold = 7;
    ServerData<ServerBagData>().SetItems(reply.items());
    BattleOutcome outcome = OutcomeOf(reply, BattleEndModType::ActivityInstance);
    if (reply.scenetype() != gold) {
        // Its own rewards are shown beside the level's.
        outcome.rewards = reply.scenerewardinfo().has_rewards() ? &reply.scenerewardinfo().rewards() : nullptr;
        outcome.extinfo = reply.has_rewards() ? &reply.rewards() : nullptr;
        for (const auto* watchers : {&reply.rewards().normal(), &reply.rewards().extra()}) TakeExperience(*watchers);
        return OnBattleEndResult(outcome);
    }
    if (reply.scenerewardinfo().rewards().has_normal()) AddReward(reply.scenerewardinfo().rewards().normal());
    if (reply.has_sceneinfo()) ServerData<ServerSceneData>().UpdateScene(reply.sceneinfo());
    auto args = std::make_shared<GoldBattleEndArg>();
    args->sceneinfo = Copy(reply.sceneinfo());
    args->scenerewardinfo = Copy(reply.scenerewardinfo());
    args->bossBlood = reply.bossblood();
    Open(EnforceWindowPage::GoldCoinBattleEndWindow, args);
}

/// What it has done to the player's grade comes last.
void ShowArena(const GameMessage_GCPVCFightResultRET& reply) {
    BattleOutcome outcome = OutcomeOf(reply, BattleEndModType::isPVC);
    outcome.battleEndEvent = [args = std::make_shared<ReplyArgs<GameMessage_GCPVCFightResultRET>>(reply)] {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVCLevelPromoteWindow, args);
    };
    Show(outcome);
}

}  // namespace

void OweResult() {
    auto& aside = ServerData<AsideResults>();
    ++aside.owed;
    aside.next.Expect(longestWait, [&aside] {
        aside.owed = 0;  // whoever gives up may get none
        AskForBag();
    });
}

bool ShowEarlyResult() {
    auto& aside = ServerData<AsideResults>();
    aside.isDue = true;
    return !aside.fresh.expired() || aside.early.Running();
}

EventArgsPtr WayBack(bool isWin) {
    ModBattle* battle = ModBattle::Current();
    auto demonstration = battle && battle->mode.module == ModType::Battle_Test ? CurTestBattle().returns : nullptr;
    if (demonstration) {
        auto args = std::make_shared<FightEndToSystemArgs>();
        args->windowPage = demonstration->Form;
        args->stagegMsg = demonstration;
        return args;
    }
    auto args = std::make_shared<StoryFightEndArgs>();
    args->end = isWin ? FightEndParam::WIN : FightEndParam::LOSE;
    return args;
}

void OnBattleEndResult(const BattleOutcome& outcome) {
    if (outcome.sceneInfo) ServerData<ServerSceneData>().UpdateScene(*outcome.sceneInfo);
    if (outcome.rewards && outcome.rewards->has_normal()) AddReward(outcome.rewards->normal());
    if (outcome.rewards && outcome.rewards->has_extra()) AddReward(outcome.rewards->extra());
    if (outcome.heroAttrInfo) ServerData<ServerHeroData>().Update(*outcome.heroAttrInfo);
    ModBattle* battle = Judged();
    if (!battle) return;

    auto args = std::make_shared<BattleEndArg>();
    args->mode = outcome.mode;
    args->isWin = outcome.result < 1;
    if (outcome.sceneInfo) args->sceneInfo = Copy(*outcome.sceneInfo);
    if (outcome.rewards && outcome.rewards->has_normal()) args->endRwards = Copy(outcome.rewards->normal());
    if (outcome.rewards && outcome.rewards->has_extra()) args->extraRwards = Copy(outcome.rewards->extra());
    if (outcome.extinfo) args->extraRewards = Copy(*outcome.extinfo);
    if (outcome.mode == BattleEndModType::isTower) args->addTowerGold = outcome.addToken_2;
    const auto& levels = Tables::Get<LevelDataSet>();
    args->curLevelData = levels.GetLevelInfo(outcome.config_id);
    if (!args->curLevelData) args->curLevelData = levels.GetLevelInfo(battle->ConfigId());
    if (args->curLevelData) args->tryAgainSpend = args->curLevelData->physical;
    args->levelStarList = outcome.levelStarList;
    args->battleEndEvent = outcome.battleEndEvent;
    Open(EnforceWindowPage::BattleEndNewWindow, args);
}

void RegisterBattleResults(MessageDispatcher& dispatcher) {
    using Mode = BattleEndModType;
    dispatcher.After(MessageIdOf(*GameMessage_GCFetchBagRET::descriptor()),
                     [](const ReceivedMessage&) { ServerData<AsideResults>().bagCame = Clock::UnscaledNow(); });
    OnReply<GameMessage_GCLeaveSceneRET>(dispatcher, ModType::Battle_Story, ShowStory, "GameMessageDispatcher.OnLeaveSceneRET");
    OnReply<GameMessage_GCInfiniteTowerFightResultRET>(dispatcher, ModType::Battle_PVETower,
                                                       [](const auto& reply) { Show(OutcomeOf(reply, Mode::isTower)); });
    OnReply<GameMessage_GCInstanceFightResultRET>(dispatcher, ModType::Battle_PVEInstance,
                                                  [](const auto& reply) { Show(OutcomeOf(reply, Mode::Challenge)); });
    OnReply<GameMessage_GCAnabasisInstanceFightResultRET>(dispatcher, ModType::Battle_PVEAnabasis,
                                                          [](const auto& reply) { Show(OutcomeOf(reply, Mode::isExpedtion)); });
    OnReply<GameMessage_GCPVCFightResultRET>(dispatcher, ModType::Battle_PVCClass, ShowArena);
    OnReply<GameMessage_GCPVCTrainFightResultRET>(dispatcher, ModType::Battle_PVCTrain,
                                                  [](const auto& reply) { Show(OutcomeOf(reply, Mode::isPVC)); });
    OnReply<GameMessage_GCSecretAreaFightResultRET>(dispatcher, ModType::Battle_SecretArea, [](const auto& reply) {
        if (Judged())
            EventSystem::Instance()->InvokeEvent(MessageDefine::OnSecretAreaBattleEndRET,
                                                 std::make_shared<ReplyArgs<GameMessage_GCSecretAreaFightResultRET>>(reply));
    });
    OnReply<GameMessage_GCSearchGodsFightResultRET>(dispatcher, ModType::Battle_SearchGods,
                                                    [](const auto& reply) { OnBattleEndResult(OutcomeOf(reply, Mode::isPVC)); });
    OnReply<GameMessage_GCActivityInstanceFightResultRET>(dispatcher, ModType::Battle_PVEActivity, ShowActivity,
                                                          "GameMessageDispatcher.OnActivityInstanceFightResultRET");
    OnReply<GameMessage_GCPVPFightResultRET>(dispatcher, ModType::Battle_PVP,
                                             [](const auto& reply) { ShowPVP(reply.succeed() < 1, &reply); });
    OnReply<GameMessage_GCFriendPVPResultRET>(
        dispatcher, ModType::Battle_PVP, [](const auto& reply) { ShowPVP(reply.succeed() < 1, nullptr); },
        "GameMessageDispatcher.OnGCFriendPVPResultRET");
    OnReply<GameMessage_GCInvitePVPFightResultRET>(dispatcher, ModType::Battle_PVP, [](const auto& reply) {
        ModBattle* battle = Judged();
        if (battle) Show({.result = reply.winteam() == battle->TeamId() ? 0 : 1, .mode = Mode::isPVC});
    });
}

SCRIPT_ROW(LevelInfoData, Tables::Get<LevelDataSet>().GetLevelInfo().Find(id))
SCRIPT_ARGS(BattleEndArg, mode, isWin, sceneInfo, endRwards, extraRwards, extraRewards, addTowerGold, curLevelData, tryAgainSpend,
            levelStarList, battleEndEvent)
SCRIPT_ARGS(PVPBattleEndArg, result, endRwards, resultAllMsg)
SCRIPT_ARGS(GoldBattleEndArg, sceneinfo, scenerewardinfo, bossBlood)

}  // namespace Orvane

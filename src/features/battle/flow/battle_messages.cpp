/*
 * Turns what servers and local scripts say of battles into events and page changes. A reply that
 * grants a room leads to EnterBattle, which starts a wait and asks to be let in; the start message
 * then reaches BeginBattle, which ends the wait and posts the change of module. What is said
 * during the battle is posted as events by Forward. If the wait runs out, the callback in
 * ExpectBattle brings a cleared page back and asks about the room. These steps share pageStays,
 * which tells whether the old page is still up.
 */
#include "battle/flow/battle_messages.h"

#include <algorithm>

#include "battle/flow/battle_events.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/secret_area_room.h"
#include "data/hero/server_hero_data.h"
#include "data/instances/instance_tables.h"
#include "data/level/level_table.h"
#include "data/room/battle_door.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/team_args.h"
#include "engine/network/network_system.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/room.pb.h"
#include "protocol/secret_area.pb.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "widgets/shared_team.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;
using namespace GameMessage;

constexpr double longestWait = 10;  ///< seconds for a battle to begin

// EnterBattle sets it. BeginBattle and the callback of the wait read and clear it in one step, so
// that it can't carry over into the next entry.
bool pageStays = false;  ///< until the room that was entered has answered

// The backup has to come first, as ClearAllUI takes away the page that it would save.
void LeavePage() {
    UIManager& ui = *UIManager::Instance();
    ui.BackupPage();
    ui.ClearAllUI();
}

/// The room may exist all the same, and is paid for: the player is asked whether he wants to go there.
void AskForRoom() {
    // A player who is elsewhere by now gets neither the warning nor the question.
    if (!GameEngine::Instance()->IsInMainCity()) return;
    UIManager::Instance()->ShowPopWarningByIndex("BATTLE_NOT_STARTED");
    SendMsgPreRoomReqPreRoomID();
}

/// Before some fights heroes are chosen: whoever goes back there is led by a message of its own.
void AskForChoice() {
    if (!ChoosesHeroes()) AskForRoom();
}

// Starts the wait that BeginBattle ends through Came. The callback runs only if no battle has
// begun in time.
void ExpectBattle(double wait) {
    BattleDoor::battle.Expect(wait, [] {
        UIManager& ui = *UIManager::Instance();
        // True only in the main city with the page already cleared. A page that stayed needs no
        // recovery, and outside the city the flag isn't even read, because && stops before it.
        bool isAway = GameEngine::Instance()->IsInMainCity() && !std::exchange(pageStays, false);
        // Without a saved page to return to, the main city is opened, so that the player isn't
        // left with an empty screen.
        if (isAway && !ui.RecoverBackupPage(FightEndParam::LOSE)) ui.BackMainCity();
        AskForRoom();
    });
}

// Both kinds of start message end here. The wait is over before anything else happens, so its
// callback can't bring the old page back over the new battle.
void BeginBattle(ModType module, const MessagePtr& start) {
    BattleDoor::battle.Came();
    // The exchange stands first so that the flag is cleared wherever the player is; the page is
    // left only in the main city.
    if (std::exchange(pageStays, false) && GameEngine::Instance()->IsInMainCity()) LeavePage();
    auto args = std::make_shared<EventModTransmitArgs>(module, std::make_shared<BattleMsgArgs>(start), TransmitModType::Unset);
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, args);
}

/// A room sends its battle once for each time that the player enters; said again, it would begin anew.
bool IsSaidAgain(const ReceivedMessage& received) {
    struct Begun {
        std::pair<int, std::string> last;
    };
    // Local messages are neither compared nor remembered: a scripted battle may start twice with
    // the same content.
    if (received.local) return false;
    auto& last = ServerData<Begun>().last;
    // Both parts must match. With the same bytes, a second message during entry 3 is dropped, but
    // after entry 4 it starts the battle, since the player has come in anew.
    std::pair now(NetworkSystem::Instance()->Policy()->leftRooms.Entered(), received.message->SerializeAsString());
    return now == std::exchange(last, now);
}

void OnBattleInit(const ReceivedMessage& received, const Attachment&) {
    auto* init = dynamic_cast<const GameBattle_Init*>(received.message.get());
    const BattleMode* mode = init ? BattleMode::OfType(init->battletype()) : nullptr;
    // The mode is checked first because IsSaidAgain remembers what it is given: a message of an
    // unknown type leaves no trace there.
    if (!mode || IsSaidAgain(received)) return;
    if (ModBattle* running = ModBattle::Current()) running->GoesOnIn(*init);
    BeginBattle(mode->module, received.message);
}

/// The next room of a way through the secret area. Those who were hurt on it come as they were left.
void OnStartSecretAreaRoom(const ReceivedMessage& received, const Attachment&) {
    auto* start = dynamic_cast<const GameMessage_RCStartSecretAreaRoomRET*>(received.message.get());
    if (!start || IsSaidAgain(received)) return;
    if (ModBattle* running = ModBattle::Current()) {
        // A result that the last room still owes is counted, so that battle_result.cpp can tell it
        // from the result of the room that begins now. The count is dropped if none comes within
        // 20 seconds.
        if (running->secretRoom && running->secretRoom->MissesResult(*start)) OweResult();
        running->GoesOnToNextRoom();
    }
    // The wounds are stored before the battle is announced, so that they are in place by the time
    // it is set up.
    ServerData<ServerHeroData>().UpdateAllHeroSecretBlood(start->allherohp(), SelfGuid());
    BeginBattle(ModType::Battle_SecretArea, received.message);
}

/// A battle hears whoever computes it: the client's own scripts, or a room.
bool IsOfThisBattle(const ReceivedMessage& received) {
    ModBattle* battle = ModBattle::Current();
    // Turns a message away in one case only: it came from a server while the running battle has a
    // side that isn't a room. Without a battle or a side it passes.
    return received.local || !battle || !battle->side || battle->side->IsRoom();
}

// Registers one handler that wraps a message of this type unchanged and posts it as `event`.
// Whoever listens for the event has to read the content.
template <class Message>
void Forward(MessageDispatcher& dispatcher, MessageDefine event, const char* name) {
    dispatcher.ComeUnasked<Message>();
    dispatcher.Register(
        MessageIdOf(*Message::descriptor()),
        [event](const ReceivedMessage& received, const Attachment&) {
            if (received.message && IsOfThisBattle(received))
                EventSystem::Instance()->PostEvent(event, std::make_shared<BattleMsgArgs>(received.message));
        },
        name);
}

void OnGCReplayReEnterRoomRET(const GameMessage_GCReplayReEnterRoomRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    // Both numbers are needed to reach a room: server 3 with guid 0 counts as no room.
    if (reply.roomserverid() <= 0 || reply.roomguid() <= 0) {
        ForgetSecretWounds();  // no way goes on
        // Only a player who agreed to return is waiting for something; after any other answer no
        // wait begins.
        if (reply.reply() == Reply_ReEnterRoom_Agree) BattleDoor::battle.Expect(longestWait, AskForChoice);
        return;
    }
    // The wait starts before the request goes out, so that even a quick answer finds it running.
    BattleDoor::battle.Expect(longestWait, AskForRoom);
    GameMessage_CRReEnterRoom request;
    request.set_roomguid(reply.roomguid());
    GameEngine::SendRoom(request, reply.roomserverid(), Reply::None);
}

// Success needs no action here, as the start message ends the wait. A refusal ends it at once;
// otherwise the player would get a second warning when the time is up.
void OnGCPlayerReEnterRoomRET(const GameMessage_RCReEnterRoomRET& reply) {
    if (reply.result() == 0) return;
    BattleDoor::battle.Came();
    if (ModBattle* battle = ModBattle::Current()) battle->OnRoomClosed(reply.result());
    else ServerDataManager::ShowError(reply.result());
}

void OnGCEnterSceneRet(const GameMessage_GCEnterSceneRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    // The page is left only once the battle could be started, so a failure leaves the player where
    // he was.
    if (!StartStoryBattle(reply)) return UIManager::Instance()->ShowPopWarningByIndex("BATTLE_NOT_STARTED");
    LeavePageForBattle();
}

// A trial that isn't in the table is null here and gets the ordinary challenge page.
WindowPage PageOf(const ChallengeInstanceTableData* trial) {
    bool awakening = trial && trial->instancetype == static_cast<int>(Orvane::SceneTypeEnum::Awake);
    return awakening ? WindowPage::AwakeWindow : WindowPage::ChallengeInstanceWindow;
}

/// Where a level is offered.
WindowPage PageOf(const LevelInfoData& level) {
    const auto& festivals = Tables::Get<ActivityInstanceDataSet>().ActivityInstanceList;
    // Festivals are searched before trials, so a level group listed in both leads to the festival
    // page.
    if (std::ranges::find(festivals, level.groupId, &ActivityInstanceTableData::levelgroup) != festivals.end())
        return WindowPage::ActivityInstanceWindow;
    const auto& trials = Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList;
    auto trial = std::ranges::find(trials, level.groupId, &ChallengeInstanceTableData::levelgroup);
    return trial != trials.end() ? PageOf(&*trial) : WindowPage::MainCityWindow;
}

/// A trial is computed by a room. Afterwards its own page opens.
void OnGCEnterChallengeSceneRet(const GameMessage_GCEnterChallengeInstanceRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    const TeamHeroData& help = reply.teamherodata();
    // The callback may be unset, so it is tested before the call.
    if (help.has_assistfriend() && assistingFriend) assistingFriend(help.assistfriend(), help.assisttime());
    EnterBattle(reply.roomguid(), reply.room_server_id());
    UIManager::Instance()->backuPageWindows =
        PageOf(Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList.Find(reply.instanceid()));
}

/// Other fights of that kind. Who wants another try is led to the page that offers it.
void EnterFrom(WindowPage page, int result, int64_t room, int roomServer) {
    // A refusal returns before the page is noted, which keeps the earlier value of
    // backuPageWindows for FightAgain.
    if (result != 0) return ServerDataManager::ShowError(result);
    EnterBattle(room, roomServer);
    UIManager::Instance()->backuPageWindows = page;
}

void RegisterEntries(MessageDispatcher& dispatcher) {
    // The tower's own handler comes first.
    dispatcher.After(MessageIdOf(*GameMessage_GCFightInfiniteTowerRET::descriptor()), [](const ReceivedMessage& received) {
        if (auto* reply = dynamic_cast<const GameMessage_GCFightInfiniteTowerRET*>(received.message.get()))
            EnterFrom(WindowPage::InfiniteTowerWindow, reply->result(), reply->roomguid(), reply->room_server_id());
    });
    dispatcher.On(
        [](const GameMessage_GCEnterActivityInstanceRET& reply) {
            EnterFrom(WindowPage::ActivityInstanceWindow, reply.result(), reply.roomguid(), reply.room_server_id());
        },
        "GameMessageDispatcher.OnEnterActivityInstanceRET");
    dispatcher.On(
        [](const GameMessage_GCFightSearchGodsRET& reply) {
            EnterFrom(WindowPage::SearchGodWindow, reply.result(), reply.roomguid(), reply.room_server_id());
        },
        "GameMessageDispatcher.OnFightSearchGodsRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceFightRET& reply) {
            EnterFrom(WindowPage::ExpeditionWindow, reply.result(), reply.roomguid(), reply.roomserverid());
            if (reply.result() == 0) UIManager::Instance()->expeditionFlag = true;  // back to the same island afterwards
        },
        "GameMessageDispatcher.OnAnabasisInstanceFightRET");
}

}  // namespace

void LeavePageForBattle() {
    // Tells the callback of the wait that the page is gone and has to be recovered. In EnterBattle
    // it is the other way round: the page stays up until the room's battle begins.
    pageStays = false;
    LeavePage();
    ExpectBattle(longestWait);
}

void EnterBattle(int64_t roomGuid, int roomServerId) {
    pageStays = true;
    ExpectBattle(longestWait);
    SendMsgEnterRoom({roomGuid, roomServerId});
}

/// A client that has come back into its battle hasn't seen where it was entered.
void FightAgain(int levelId) {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    auto args = std::make_shared<FightEndToSystemArgs>();
    args->windowPage = UIManager::Instance()->backuPageWindows;
    // The page noted on entry wins. Null means that none was noted, and then the level's group
    // decides; an unknown level leads to the main city.
    if (args->windowPage == WindowPage::Null) args->windowPage = level ? PageOf(*level) : WindowPage::MainCityWindow;
    args->levelId = levelId;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, args));
}

void RegisterBattles(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameBattle_Init, GameMessage_RCStartSecretAreaRoomRET>();
    // The two start messages take the whole ReceivedMessage, because IsSaidAgain needs to know
    // whether it is local.
    dispatcher.Register(MessageIdOf(*GameBattle_Init::descriptor()), OnBattleInit, "GameMessageDispatcher.OnBattleInit");
    dispatcher.Register(MessageIdOf(*GameMessage_RCStartSecretAreaRoomRET::descriptor()), OnStartSecretAreaRoom,
                        "GameMessageDispatcher.OnStartSecretAreaRoom");
    Forward<GameBattle_BattleStart>(dispatcher, MessageDefine::OnBattleStartMsg, "GameMessageDispatcher.OnBattleStart");
    Forward<GameBattle_BattleEnd>(dispatcher, MessageDefine::OnBattleEndMsg, "GameMessageDispatcher.OnBattleEnd");
    Forward<GameBattle_RoundStart>(dispatcher, MessageDefine::OnRoundStartMsg, "GameMessageDispatcher.OnRoundStart");
    Forward<GameBattle_RoundLogic>(dispatcher, MessageDefine::OnRoundLogicMsg, "GameMessageDispatcher.OnRoundLogic");
    Forward<GameBattle_GodBeastSkillRet>(dispatcher, MessageDefine::OnGodBeastSkillMsg, "GameMessageDispatcher.OnGodBeastSkill");
    Forward<GameBattle_NextStage>(dispatcher, MessageDefine::OnNextStage, "GameMessageDispatcher.OnNextStage");
    Forward<GameBattle_StageStart>(dispatcher, MessageDefine::OnStageStart, "GameMessageDispatcher.OnStageStart");
    Forward<GameBattle_ChangeTimeScaleRet>(dispatcher, MessageDefine::OnChangeTimeScaleRet, "GameMessageDispatcher.OnChangeTimeScale");
    Forward<GameBattle_JumpAllMovieRet>(dispatcher, MessageDefine::OnJumpAllMovieRet, "GameMessageDispatcher.OnJumpAllMovieRet");
    Forward<GameBattle_SetAutoSkillRet>(dispatcher, MessageDefine::OnSetAutoSkill, "GameMessageDispatcher.OnSetAutoSkillRet");
    dispatcher.On(OnGCReplayReEnterRoomRET, "GameMessageDispatcher.OnGCReplayReEnterRoomRET");
    dispatcher.On(OnGCPlayerReEnterRoomRET, "GameMessageDispatcher.OnGCPlayerReEnterRoomRET");
    dispatcher.On(OnGCEnterSceneRet, "GameMessageDispatcher.OnGCEnterSceneRet");
    dispatcher.On(OnGCEnterChallengeSceneRet, "GameMessageDispatcher.OnGCEnterChallengeSceneRet");
    RegisterEntries(dispatcher);
    RegisterBattleResults(dispatcher);
    BattleDoor::enter = [](const BattleRoom& room) { EnterBattle(room.guid, room.server); };
    // The caller's seconds come on top of the usual wait: 5 gives 15 in all.
    BattleDoor::expect = [](double seconds) { ExpectBattle(seconds + longestWait); };
}

}  // namespace Orvane

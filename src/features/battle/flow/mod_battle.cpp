/*
 * Runs one battle on the client, from its start message to the way out. Init() builds side, field,
 * replay and turn, and LoadResAsync() loads in steps, then registers the handlers and tells the
 * side that it may begin. Afterwards the side's messages arrive as events and go to the replay,
 * whose callbacks lead on to turn once a round opens and stands. Tick() meanwhile notices when a
 * room owes something and has it asked again. Leave() cuts the battle off from events early, while
 * Release() takes the objects down.
 */
#include "battle/flow/mod_battle.h"

#include <algorithm>
#include <cmath>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/background_manager.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_events.h"
#include "battle/flow/battle_loading.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/replay.h"
#include "battle/flow/secret_area_room.h"
#include "battle/flow/turn.h"
#include "data/constant_table.h"
#include "data/item/server_bag_data.h"
#include "data/level/background_table.h"
#include "data/level/level_table.h"
#include "data/loading_window_args.h"
#include "data/login_state.h"
#include "data/pvp/server_pvp_data.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_args.h"
#include "media/audio_manager.h"
#include "media/movie_player_tool.h"
#include "platform/clock.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/secret_area.pb.h"
#include "toolkit/stage.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

constexpr double loadingProgressTime = 0.3;  ///< between two steps, so that the loading bar can follow
constexpr double fightAfter = 1.2;           ///< a first turn that comes sooner spares the banner
constexpr int otherTeam = 2;
int battles = 0;

void Announce(LoadingBattleStateEnum state) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::ChangeLoadingState, std::make_shared<LoadingWindowArgs>(state));
}

/// The message that an event brings; none for anything else.
template <class Message>
const Message* MessageOf(EventArgs* args) {
    auto* brought = As<BattleMsgArgs>(args);
    return brought ? brought->As<Message>() : nullptr;
}

/// A battle's start message; in the secret area a room's brings it.
std::unique_ptr<GameBattle_Init> InitOf(EventArgs* args) {
    // The result is a copy, so it outlives the event. Anything but the two kinds of start message
    // gives null.
    if (auto* init = MessageOf<GameBattle_Init>(args)) return std::make_unique<GameBattle_Init>(*init);
    auto* room = MessageOf<SecretAreaRoom::Start>(args);
    if (!room) return nullptr;
    // The inner start message is completed with the guid and the server of the room around it, as
    // BattleSide reads its room from these fields. The library is always Server here.
    auto init = std::make_unique<GameBattle_Init>(room->battleinit());
    init->set_guid(room->roomguid());
    init->set_roomserverid(room->room_server_id());
    init->set_libtype(static_cast<int>(BattleSide::Lib::Server));
    return init;
}

}  // namespace

ModBattle::ModBattle(ModType type) : mode(BattleMode::Of(type)), number(++battles), bagsBefore(ServerData<ServerBagData>().told) {}
// Defined here, where the types behind the unique_ptr members are complete.
ModBattle::~ModBattle() = default;

ModBattle* ModBattle::Current() {
    GameEngine* engine = GameEngine::Instance();
    auto* battle = engine ? dynamic_cast<ModBattle*>(engine->GetMod()) : nullptr;
    // A battle whose Init() hasn't found a start message doesn't count. Whoever gets one from here
    // can therefore call ConfigId(), which dereferences initMsg unchecked.
    return battle && battle->initMsg ? battle : nullptr;
}

int ModBattle::LevelOf(EventArgs* args) {
    auto init = InitOf(args);
    return init ? init->configid() : 0;
}

int ModBattle::ConfigId() const {
    return initMsg->configid();
}

bool ModBattle::IsSinglePlayerRoom() const {
    return !initMsg->ismultiplayer();
}

// ------------------------------------------------------------------------------------------------ loading

void ModBattle::Init(EventArgs* args) {
    initMsg = InitOf(args);
    // side stays null in this case, which is why Tick() and MayQuit() test it.
    if (!initMsg) return GameEngine::BattleFinish();
    // InitOf() has found a message, so the arguments are known to be BattleMsgArgs.
    // OnReconnectFinish() compares this line with the current one to tell whether the battle began
    // before or after a reconnect.
    line = As<BattleMsgArgs>(args)->line;
    const GameBattle_Init* init = initMsg.get();
    levelData = Tables::Get<LevelDataSet>().GetLevelInfo(ConfigId());
    // The order matters: replay refers to field, and turn refers to field, replay and side.
    // Release() drops turn, replay, field and side in that sequence.
    side = std::make_unique<BattleSide>(*init);
    field = std::make_unique<BattleField>(*this, BattleField::Rules{.config_id = ConfigId(),
                                                                    .isPVP = mode.IsPVP(),
                                                                    .player = SelfGuid(),
                                                                    .noBeast = LeaderHasNoBeast(),
                                                                    .isMultiPlayer = init->ismultiplayer()});
    replay = std::make_unique<Replay>(*field);
    replay->roundOpens = [this] { OnRoundOpens(); };
    replay->roundStands = [this] { OnRoundStands(); };
    turn = std::make_unique<Turn>(*field, *replay, *side, init->isintrobattle());
    if (auto* room = MessageOf<SecretAreaRoom::Start>(args)) secretRoom = std::make_unique<SecretAreaRoom>(*this, *room);
    // Registered before loading, unlike the handlers in RegistEvent(), so a connection that is
    // lost and regained meanwhile still makes the side re-enter its room.
    events.On(MessageDefine::OnReconnectFinish, this, &ModBattle::OnReconnectFinish, "ModBattle.OnReconnectFinish");
    // Lives until LoadResAsync() is through. While it is set, WhatIsDue() expects nothing from the
    // room.
    loading = std::make_unique<MessagesWait>();
    routines.Start(LoadResAsync());
}

/// The level forbids it, or newcomers don't own one.
bool ModBattle::LeaderHasNoBeast() const {
    if (mode.module == ModType::Battle_Story && levelData && levelData->nogodbeast > 0) return true;
    if (mode.IsPVP() || initMsg->ismultiplayer()) return false;
    auto has = [&](int seat) {
        return std::ranges::any_of(initMsg->heros(),
                                   [&](const auto& unit) { return FieldPosition(unit.pos()) == FieldPosition::Of(1, seat); });
    };
    // Seat 1 is the leader's and seat 2 the beast's. A leader without a beast gives true; a team
    // without a leader gives false, whether or not a beast is there.
    return has(1) && !has(2);
}

// Each stage is announced before its work, and the pause in between lets the loading screen show
// it. The four pauses of 0.3 add 1.2 seconds to whatever the loading itself takes. Release() stops
// the routine before it drops the objects used here.
Routine ModBattle::LoadResAsync() {
    Announce(LoadingBattleStateEnum::LoadingStart);
    co_await NextFrame();
    Announce(LoadingBattleStateEnum::LoadBackground);
    co_await Seconds(loadingProgressTime);
    // The level's background comes first, a test battle's own fills in when that is 0, and a scene
    // of the secret area replaces either. A number that the table doesn't have leaves the
    // background untouched.
    int background = levelData ? levelData->background : 0;
    if (background == 0 && mode.module == ModType::Battle_Test) background = CurTestBattle().background;
    const SecretareaMapInfoTableData* peaceful = secretRoom ? secretRoom->Scene() : nullptr;
    if (peaceful) background = peaceful->background;
    if (auto* scene = Tables::Get<GameBackGroundData>().backGroundData.Find(background)) BackGroundManager::Instance()->Init(*scene);
    Announce(LoadingBattleStateEnum::LoadUI);
    co_await Seconds(loadingProgressTime);
    packages = std::make_unique<BattlePackages>();
    Announce(LoadingBattleStateEnum::LoadAvatar);
    co_await Seconds(loadingProgressTime);
    PreloadUnits(*initMsg);
    field->InitAvatarPos(initMsg->heros());
    field->AddAvatars(initMsg->heros());
    field->InitWeatherAvatar();
    // The scene's music goes before the level's. With neither, the name is empty and PlayMusic()
    // does nothing.
    PlayMusic(peaceful ? peaceful->roommusic : levelData ? levelData->battleMusic : "");
    Announce(LoadingBattleStateEnum::LoadEnd);
    co_await Seconds(loadingProgressTime);
    // Only now is there somebody for the messages of the battle to reach, whatever the connection did meanwhile.
    RegistEvent();
    side->Loaded();
    replay->ResetScene();
    // From now on WatchRoom() may count how long the room takes.
    loading = nullptr;
}

// Handlers that need arguments check their type and ignore an event that brings something else.
// They use turn, side and replay without a check, so events must be cleared before those are
// dropped, as Release() does.
void ModBattle::RegistEvent() {
    events.On(MessageDefine::OnRoomHeartBeat, side.get(), &BattleSide::ReceiveHeartBeat, "BattleSide.ReceiveHeartBeat");
    events.On(MessageDefine::SelectAvatar,
              [this](EventArgs* args) {
                  if (auto* chosen = As<SelectAvatarArg>(args)) turn->SelectTarget(FieldPosition(chosen->selectAvatarPos));
              },
              {"ModBattle.SelectAvatar", this});
    events.On(MessageDefine::OnAutoFight,
              [this](EventArgs* args) {
                  if (auto* on = As<BoolArg>(args)) turn->SetAuto(on->boolValue);
              },
              {"ModBattle.OnAutoFight", this});
    events.On(MessageDefine::OnChangeTimeScale,
              [this](EventArgs* args) {
                  if (auto* speed = As<OnChangeTimeScaleArgs>(args)) turn->ChangeTimeScale(speed->speedType);
              },
              {"ModBattle.OnChangeTimeScale", this});
    events.On(MessageDefine::OnJumpMovie, turn.get(), &Turn::JumpMovie, "ModBattle.OnJumpMovie");
    events.On(MessageDefine::OnJumpAllMovie,
              [this](EventArgs* args) {
                  if (auto* all = As<BoolArg>(args)) turn->JumpAllMovie(all->boolValue);
              },
              {"ModBattle.OnJumpAllMovie", this});
    events.On(MessageDefine::OnChangeTimeScaleRet,
              [this](EventArgs* args) {
                  if (auto* reply = MessageOf<GameBattle_ChangeTimeScaleRet>(args)) turn->OnChangeTimeScaleRet(*reply);
              },
              {"ModBattle.OnChangeTimeScaleRet", this});
    events.On(MessageDefine::OnJumpAllMovieRet,
              [this](EventArgs* args) {
                  if (auto* reply = MessageOf<GameBattle_JumpAllMovieRet>(args)) turn->OnJumpAllMovieRet(*reply);
              },
              {"ModBattle.OnJumpAllMovieRet", this});
    events.On(MessageDefine::OnSetAutoSkill,
              [this](EventArgs* args) {
                  if (auto* reply = MessageOf<GameBattle_SetAutoSkillRet>(args)) turn->OnSetAutoSkillRet(*reply);
              },
              {"ModBattle.OnSetAutoSkill", this});
    events.On(MessageDefine::OnGodBeastSkillMsg,
              [this](EventArgs* args) {
                  if (auto* reply = MessageOf<GameBattle_GodBeastSkillRet>(args))
                      turn->OnGodBeastSkillRet(*reply, As<BattleMsgArgs>(args)->msg);
              },
              {"ModBattle.OnGodBeastSkill", this});
    events.On(MessageDefine::OnBattleStartMsg, this, &ModBattle::OnBattleStart, "ModBattle.OnBattleStart");
    events.On(MessageDefine::OnBattleEndMsg, this, &ModBattle::OnBattleEnd, "ModBattle.OnBattleEnd");
    events.On(MessageDefine::OnRoundStartMsg, this, &ModBattle::OnRoundStart, "ModBattle.OnRoundStart");
    events.On(MessageDefine::OnRoundLogicMsg, this, &ModBattle::OnRoundLogic, "ModBattle.OnRoundLogic");
    events.On(MessageDefine::OnNextStage, this, &ModBattle::OnNextStage, "ModBattle.OnNextStage");
    events.On(MessageDefine::OnStageStart, this, &ModBattle::OnStageStart, "ModBattle.OnStageStart");
    events.On(MessageDefine::OnCountDownOver, this, &ModBattle::ShowBattleUI, "ModBattle.OnCountDownOver");
    if (mode.IsPVP()) events.On(MessageDefine::OnFetchPVPEndBack, this, &ModBattle::OnEndBack, "ModBattle_PVP.OnEndBack");
    events.On(MessageDefine::OnEndBattleDialog, [this](EventArgs*) { introBattleEnd = true; }, {"ModBattle.OnEndOfIntro", this});
    if (secretRoom) secretRoom->RegistEvent();
}

// ------------------------------------------------------------------------------------------------ each frame, and the end

void ModBattle::Tick() {
    // There is no side before Init(), after a failed one, or after Release().
    if (!side) return;
    side->Tick();
    WatchRoom();
    CheckBackKey();
}

// Tells what the room owes at this moment; the first condition that fits decides. Local battles,
// loading, a battle that was left and one whose result is here owe nothing. Then come the secret
// area outside its fights, a result after the end or after giving up, and the start as long as the
// replay has no time line. Last, a turn is due unless the replay still plays or the player is
// being asked.
ModBattle::Due ModBattle::WhatIsDue() const {
    if (!side->IsRoom() || loading || quit || resultCame) return Due::Nothing;
    if (secretRoom && !secretRoom->IsFighting()) return secretRoom->OnlyListens() ? Due::Start : Due::Nothing;
    if (IsRoomEnd() || givenUp) return Due::Result;
    if (!replay->GetMaxTimeLine()) return Due::Start;
    return replay->IsPlaying() || turn->IsAsked() ? Due::Nothing : Due::Turn;
}

double ModBattle::LongestWait(Due awaited) const {
    // In seconds. A turn with a countdown of 30 may take 10 + 30 = 40, the start of a match
    // between players 10 + 60 = 70, a result 13. Once the room has been asked, the limit is 10 for
    // anything, so that check has to come first.
    constexpr double usual = 10, loading = 60;  // as long as rooms wait for those who still load
    constexpr double result = 13;               // another server tells it
    const GameBattle_RoundStart* round = replay->GetCurRoundInfo();
    if (hasAskedRoom) return usual;                                        // a room that is asked answers at once
    if (awaited == Due::Turn && round) return usual + round->countdown();  // somebody else chooses
    if (awaited == Due::Result) return result;
    return awaited == Due::Start && (mode.IsPVP() || !IsSinglePlayerRoom()) ? usual + loading : usual;
}

void ModBattle::WatchRoom() {
    const Due now = WhatIsDue();
    // Runs each frame, but the wait is restarted only when what is due changes; restarting it
    // every time would keep it from ever running out.
    if (std::exchange(due, now) == now) return;
    room.Came();
    if (due != Due::Nothing) room.Expect(LongestWait(due), [this] { AskRoom(); });
}

/// The room sends all as it stands, and the battle begins anew with it. One that can't be understood, or says nothing, is left after a few
/// times.
void ModBattle::AskRoom() {
    // The counters are static because the room's answer starts the battle anew, and a count kept
    // in this object would be lost with it.
    constexpr int most = 2;
    static int64_t askedRoom = 0;
    static int times = 0;
    bool begun = replay->GetCurRoundInfo() || (secretRoom && secretRoom->HasBegun()), again = std::exchange(hasAskedRoom, true);
    // The count starts over for another room, or when this battle had begun and asks for the first
    // time. For a room that stays silent, times goes 0, 1, 2: two calls of ReEnter(), and at the
    // third an early result is shown or the battle abandoned.
    if (std::exchange(askedRoom, side->roomGuid) != side->roomGuid || (begun && !again)) times = 0;
    // WatchRoom() then sees a change on the next frame and starts a new wait, this time with the
    // short limit, as hasAskedRoom is set.
    due = Due::Nothing;  // awaited anew
    if (times++ < most) return side->ReEnter();
    if (ShowEarlyResult()) return;
    UIManager::Instance()->ShowPopWarningByIndex("BATTLE_NOT_STARTED");
    Abandon();
}

void ModBattle::CheckBackKey() {
    auto* hub = ServerDataManager::Instance();
    // Escape does nothing while input is disabled, before login is complete, until the beginner's
    // checkpoint is reached, and while a lesson holds the keys. hub is tested before playerData is
    // read.
    if (Stage::KeyWentUp(Key::Escape) && UIManager::EnableInput() && LoginManager::IsStateOver(LoginState::LoginAllSuccess, true) && hub &&
        hub->playerData.AchieveCheckpoint(ConstantDataTool::GetIntVal("initial_novice_end")) && !Lessons::HoldsKeys())
        UIManager::Instance()->OnClickMachineBack();
}

// Waits, routines and events go first, so nothing calls into objects that are being dropped. The
// objects follow from the dependent to the one depended on: turn before replay, replay before
// field, and side after turn. Dropping side is what sends the leave message, unless the next
// battle uses the same room. The time scale returns to 1, as it would otherwise outlast the
// battle.
void ModBattle::Release() {
    room.Came();
    routines.StopAll();
    events.Clear();
    loading = nullptr;
    MoviePlayerTool::Instance().Stop();
    CloseBattleUI();
    SetBaseTimeScale(1);
    secretRoom = nullptr;
    turn = nullptr;
    replay = nullptr;
    field = nullptr;
    BackGroundManager::Instance()->CleanBackGround();
    side = nullptr;
    packages = nullptr;
    inBattleCost.reset();
    if (mode.IsPVP()) ServerData<ServerPVPData>().ClearData();
    if (AudioManager* audio = AudioManager::Instance()) audio->StopAllExceptMusic();
    ResourceLoader::ClearAll();
}

void ModBattle::GoesOnIn(const GameBattle_Init& next) {
    // With the flag set, the destructor of BattleSide sends no leave message. A different guid
    // means a different room, and the old one is then left as usual.
    if (side && side->libType == BattleSide::Lib::Server && side->roomGuid == next.guid()) side->bTransmitToSameServerRoom = true;
}

void ModBattle::GoesOnToNextRoom() {
    if (side && secretRoom) side->bTransmitToSameServerRoom = true;
}

/// After the end the result is the way out; a way through the secret area has only one.
bool ModBattle::MayQuit() const {
    return side && !quit && !(secretRoom ? secretRoom->IsOver() : IsRoomEnd());
}

void ModBattle::Quit() {
    if (!MayQuit()) return;
    // A demonstration with a page to return to is ended through turn instead of being left, so no
    // leave message is sent and Leave() isn't called here.
    if (mode.module == ModType::Battle_Test && CurTestBattle().returns) return turn->ForceEndBattle(false);
    side->Quit();
    // WhatIsDue() now expects a result, so one that fails to come is noticed by WatchRoom(). Modes
    // that don't wait for it leave at once.
    givenUp = true;
    if (!mode.QuitWaitsForResult()) Leave();
}

void ModBattle::OnRoomClosed(int reason) {
    // A closing room is no error when the result is already here, may still come from elsewhere,
    // or can be shown from what came early. Once the room has been asked in vain, nothing more is
    // hoped for from the other server.
    const bool resultMayCome = WhatIsDue() == Due::Result && !hasAskedRoom;  // from another server
    if (resultCame || resultMayCome || ShowEarlyResult()) return;
    ServerDataManager::ShowError(reason);
    Abandon();
}

void ModBattle::Abandon() {
    // A silent room and a closed one can both lead here; the second call must not leave again.
    if (quit) return;
    Leave();
    ServerDataManager::Instance()->StartLoadData();
}

/// The battle goes on until the loading screen is there, but not for him.
void ModBattle::Leave() {
    // Set first: WhatIsDue() expects nothing from here on, and MayQuit() refuses a second attempt.
    quit = true;
    // Has to be decided while secretRoom still exists. A result is owed for a fight that is
    // running, but not for the way between fights.
    if (side->IsRoom() && !resultCame && (!secretRoom || secretRoom->IsFighting())) OweResult();
    if (side->IsRoom()) GameEngine::LeaveRoom(side->roomGuid);
    if (secretRoom) ForgetSecretWounds();
    secretRoom = nullptr;
    banner.Stop();
    // What the room still sends no longer reaches this battle, although side, field and replay
    // stay until Release().
    events.Clear();
    EventSystem::Instance()->PostEvent(MessageDefine::OnSelfLeaveBattle);
    GameEngine::BattleFinish();
}

/// Fetching everything takes its time, in which the next battle may have begun.
void ModBattle::OnReconnectFinish() {
    // The same line means that the battle began on the present connection, so it has missed
    // nothing.
    if (line == NetworkSystem::Line()) return;
    // The report may have been lost with the old connection. The fight is over by then, so the
    // report is repeated and the room isn't re-entered.
    if (bSendLeaveScene) return SendLeaveSceneMsg();
    // A way through the secret area goes on after its fights.
    bool isOver = secretRoom ? secretRoom->IsOver() : resultCame;
    if (side && !isOver) side->ReEnter();
}

// ------------------------------------------------------------------------------------------------ windows and music

void ModBattle::CloseBattleUI() {
    // winBattle is emptied before the window is removed, so anything that happens during removal
    // finds no window. UIManager may already be gone.
    auto window = std::exchange(winBattle, nullptr);
    if (window && UIManager::Instance()) UIManager::Instance()->RemoveWindow(window);
}

void ModBattle::ShowBattleUI() {
    // Opened again after each wave, so the former window has to go first.
    CloseBattleUI();
    if (BattleWindows::battle) winBattle = BattleWindows::battle();
    if (winBattle) {
        UIManager::Instance()->OpenWindow(winBattle);
    } else if (!turn->IsAuto()) {
        turn->SetAuto(true);
    }
}

void ModBattle::ShowRoundUI(int stage) {
    if (maxStage > 1 && BattleWindows::round)
        if (Ref<Window> shown = BattleWindows::round(stage, maxStage)) UIManager::Instance()->OpenWindow(shown);
}

Routine ModBattle::ShowFight() {
    // OnRoundStart() and OnBattleEnd() stop this routine, so a first round that comes within 1.2
    // seconds leaves the banner unshown.
    co_await Seconds(fightAfter);
    if (Ref<Window> shown = BattleWindows::countDown ? BattleWindows::countDown() : nullptr) UIManager::Instance()->OpenWindow(shown);
}

void ModBattle::PlayMusic(const std::string& name) {
    if (AudioManager* audio = AudioManager::Instance(); audio && !name.empty()) audio->PlayMusic(name);
}

void ModBattle::PlayResultMusic() {
    const std::string& music = !levelData ? "" : isWin ? levelData->victoryMusic : levelData->failMusic;
    AudioManager* audio = AudioManager::Instance();
    // The short intro is skipped as well when the level has no music for this outcome.
    if (!audio || music.empty()) return;
    audio->PlayEffect(isWin ? "win01_intro" : "fail01_intro");
    audio->PlayMusic(music);
}

void ModBattle::CheckAvatarsWin(bool won) {
    // Goes over a copy of the list, so the loop holds even if a unit's reaction changes the
    // field's own.
    for (const auto& unit : std::vector(field->Avatars()))
        if (unit->TeamId() == teamId) unit->states.CheckWin(won);
}

// ------------------------------------------------------------------------------------------------ what the side says

void ModBattle::OnBattleStart(EventArgs* args) {
    auto* start = MessageOf<GameBattle_BattleStart>(args);
    if (!start || replay->GetMaxTimeLine()) return;  // said again, it would show units as they were
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitModEnd);
    for (const BattleHeroInfo& hero : start->heros()) {
        field->SetBattleHeroInfo(hero);
        // teamId comes from the units that belong to the player. The verdict in OnBattleEnd(), the
        // winners' poses and MovieBegins() all depend on it.
        if (hero.owner() == SelfGuid()) teamId = FieldPosition(hero.pos()).Team();
    }
    replay->OnBattleStart(*start);
    // Only one banner may be waiting, so an earlier one is stopped before the new one starts.
    banner.Stop();
    banner = routines.Start(ShowFight());
    SetBaseTimeScale(start->timescale());
    side->StartHeartBeat();
}

void ModBattle::OnRoundStart(EventArgs* args) {
    auto* round = MessageOf<GameBattle_RoundStart>(args);
    if (!round || IsRoomEnd()) return;
    banner.Stop();
    // Has to be read before maxStage is overwritten. With curstage 1 and maxstage 3, the first
    // round shows the wave banner for 1 of 3, and later rounds find 3 and show none.
    bool first = maxStage == 0;
    curStage = round->curstage();
    maxStage = round->maxstage();
    // The window isn't there yet when the round came before the banner's countdown was over.
    if (!winBattle) ShowBattleUI();
    if (first && !mode.IsPVP()) ShowRoundUI(curStage);
    SetBaseTimeScale(round->timescale());
    turn->bAutoJumpAllMovie = round->jumpallmovie();
    replay->OnRoundStart(*round);
    // The side forgets the focus with whom it was on, and remembers it over a time of playing by hand.
    field->SetFocus(turn->IsAuto() ? field->GetAvatarByPos(round->focuspos()) : nullptr);
}

void ModBattle::OnRoundOpens() {
    // The replay calls this when a round opens, so the current round is taken as present and
    // dereferenced without a check. The same goes for OnRoundStands().
    const GameBattle_RoundStart& round = *replay->GetCurRoundInfo();
    if (round.itemlist_size()) {
        auto items = std::make_shared<ListArg>();
        items->listArg.assign(round.itemlist().begin(), round.itemlist().end());
        EventSystem::Instance()->PostEvent(MessageDefine::OnRfreshItemList, items);
    }
    if (round.isbosscreazy()) UIManager::Instance()->ShowPromptByDesId("BATTLE_BOSS_FRENZY");
}

void ModBattle::OnRoundStands() {
    const GameBattle_RoundStart& round = *replay->GetCurRoundInfo();
    // The place may be empty; then the gain isn't shown, but the turn goes on all the same.
    Avatar* unit = field->GetAvatarByPos(round.hero().pos());
    if (round.gainsp() > 0 && unit) spGain.OnRoundStart(*unit);
    turn->OnRoundStands();
}

void ModBattle::OnRoundLogic(EventArgs* args) {
    auto* logic = MessageOf<GameBattle_RoundLogic>(args);
    // An action without a round, or after the end, has nothing to belong to and is ignored.
    if (!logic || !replay->GetCurRoundInfo() || IsRoomEnd()) return;
    SetBaseTimeScale(logic->timescale());
    turn->bAutoJumpAllMovie = logic->jumpallmovie();
    if (logic->useitemindex() > 0)  // a partner's thing flies as it does for him
        for (const auto& item : Tables::Get<SecretareaDataSet>().SecretareaItemList)
            if (item.secrectitemskill == logic->skillid()) itemBulletId = item.bulletid;
    replay->OnRoundLogic(*logic);
    Avatar* unit = field->GetAvatarByPos(logic->sourcepos());
    if (logic->skillgainsp() > 0 && unit) spGain.OnSkill(*unit);
}

/// A wave is beaten.
void ModBattle::OnNextStage(EventArgs* args) {
    auto* next = MessageOf<GameBattle_NextStage>(args);
    if (!next) return;
    replay->OnStageEnd(next->onstageend());
    for (const auto& unit : std::vector(field->Avatars()))
        if (unit->TeamId() == otherTeam) unit->look.ShowDeadEffect();
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayEffect("xiaoshiyinxiao");
    // ClearAllUI() takes the battle window with the rest. Forgetting it first keeps
    // CloseBattleUI() from removing it a second time when the next wave opens a new one.
    winBattle = nullptr;
    UIManager::Instance()->ClearAllUI();
    // If no round has told a number yet, curStage is 0 and the next wave is 2; from 2 it becomes
    // 3. OnStageStart() replaces this guess with the side's own number.
    curStage = std::max(curStage, 1) + 1;
    ShowRoundUI(curStage);
}

void ModBattle::OnStageStart(EventArgs* args) {
    auto* start = MessageOf<GameBattle_StageStart>(args);
    if (!start) return;
    replay->OnStageStart();
    // The beaten team leaves the field before SetStage() brings in the new one, which uses the
    // same side.
    field->ClearAvatarByTeamId(otherTeam);
    curStage = start->curstage();
    field->SetStage(start->heros(), curStage);
    field->UpdateAvatarData(start->heros());
    for (const auto& unit : field->Avatars())
        if (!unit->IsDead() && !unit->IsWeather() && unit->BattleHeroInfo().bufflist().empty()) unit->effects.RomoveAllAvaterEffect();
    ShowBattleUI();
    if (field->BossAvatar() && levelData) PlayMusic(levelData->bossMusic);
    EventSystem::Instance()->PostEvent(MessageDefine::OnAutoAttackState, std::make_shared<BoolArg>(turn->IsAuto()));
}

void ModBattle::OnBattleEnd(EventArgs* args) {
    auto* end = MessageOf<GameBattle_BattleEnd>(args);
    if (!end || IsRoomEnd()) return;
    replay->OnBattleEnd();
    // An end message without units leaves the field with the values it has, and deaths are then
    // checked against those.
    if (end->heros_size()) field->UpdateAvatarData(end->heros());
    field->CheckAvatarsDead();
    // Kept because SendLeaveSceneMsg() reads the statistics from it, also when it runs again after
    // a reconnect.
    endMsg = std::make_unique<GameBattle_BattleEnd>(*end);
    // A room of the secret area goes on after a fight, so its heartbeat must not stop.
    if (!secretRoom) side->StopHeartBeat();
    banner.Stop();
    // Settled before music, poses and report, which all read it or are handed it.
    isWin = end->winteam() == teamId;
    PlayResultMusic();
    field->ClearAllAvatarMark();
    CheckAvatarsWin(isWin);
    // From here on the result is the way out.
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::BattleWarningWindow);
    // With Report the server is told and its reply brings the result. With Nothing no server is
    // involved, so the result window is opened from here, with 0 for won and 1 for lost, as
    // BattleOutcome counts 0 and less as a victory. Other modes do neither here.
    if (mode.end == BattleMode::End::Report) SendLeaveSceneMsg();
    if (mode.end == BattleMode::End::Nothing) OnBattleEndResult({.result = isWin ? 0 : 1, .mode = BattleEndModType::isTest});
}

/// The player has seen what a match has brought.
void ModBattle::OnEndBack() {
    auto args = std::make_shared<StoryFightEndArgs>();
    args->end = isWin ? FightEndParam::WIN : FightEndParam::LOSE;
    args->windowPage = WindowPage::PVPMainWindow;
    // Posted rather than invoked. The arguments carry the outcome and the page that the city is to
    // open with.
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, args));
}

void ModBattle::SendLeaveSceneMsg() {
    GameMessage::GameMessage_CGLeaveScene message;
    message.set_config_id(ConfigId());
    message.set_result(isWin ? GameMessage::SCENE_STATE_FINISH : GameMessage::SCENE_STATE_FAIL);
    // Statistics are added only if the side has collected them; otherwise the field stays unset.
    if (endMsg->stat().isstatistics()) *message.mutable_stat() = endMsg->stat();
    for (const BattleHeroInfo& hero : initMsg->heros()) {
        if (!hero.isassist()) continue;
        // Takes back the shift that StartStoryBattle() made: a helper at position 4 is reported as
        // place 3. The first marked unit ends the search, and without one the field stays unset.
        message.set_assistheropos(hero.pos() - 1);
        break;
    }
    // From now on OnReconnectFinish() repeats this report instead of re-entering the room.
    bSendLeaveScene = true;
    report.Ask(message);
}

// ------------------------------------------------------------------------------------------------ for units, sounds and movies

// Whoever leaves while bullets fly lets them strike nothing: units outlive the replay.
void ModBattle::ContinueParseSkillPeriod(bool bOnlyParseAct) {
    if (replay) replay->ContinueParse(bOnlyParseAct);
}
void ModBattle::ParsePeriod(SkillPeriod& period) {
    if (replay) replay->ParsePeriod(period);  // a bullet may still fly when the battle is left
}
// Null once the battle is being left as well as between rounds, so callers have to check.
GameBattle_RoundStart* ModBattle::GetCurRoundInfo() {
    return replay ? replay->GetCurRoundInfo() : nullptr;
}
const GameBattle_RoundLogic* ModBattle::GetCurRoundLogic() const {
    return replay ? replay->GetCurRoundLogic() : nullptr;
}
bool ModBattle::IsAuto() const {
    return turn && turn->IsAuto();
}
bool ModBattle::CanSelectTarget() const {
    return turn && turn->canSelectTarget;
}
void ModBattle::SetFocus(FieldPosition target) {
    if (turn) turn->SetFocus(target);
}

void ModBattle::SetBaseTimeScale(float scale) {
    constexpr float fastest = 20;  // whatever a server says, or leaves out, the battle must stay one and go on
    // A scale that is 0, negative, infinite or not a number becomes 1, since the clock would
    // otherwise stand still or break. A value of 50 is cut to 20, and 0.5 stays as it is.
    timeScaleBase = std::isfinite(scale) && scale > 0 ? std::min(scale, fastest) : 1;
    Clock::SetTimeScale(timeScaleBase);
}

bool ModBattle::SkipsMovies() const {
    const GameBattle_RoundLogic* logic = GetCurRoundLogic();
    // The player's wish to skip all movies gives way when the current action forbids it. Without
    // an action the wish alone counts.
    return turn && turn->bAutoJumpAllMovie && !(logic && logic->nojumpmoviecurround());
}

void ModBattle::MovieBegins() {
    const GameBattle_RoundLogic* logic = GetCurRoundLogic();
    // A current action means that the replay still exists, and with it field and side, which
    // Release() drops later. That is why neither is tested here.
    const Avatar* unit = logic ? field->GetAvatarByPos(logic->sourcepos()) : nullptr;
    // A room counts for itself, and nobody counts what his enemies show.
    if (unit && unit->TeamId() == teamId && !side->IsRoom())
        ServerDataManager::Instance()->userClientData.UpdateHeroOyiReleaseRecord(unit->BattleHeroInfo().id());
}

bool ModBattle::TakeJumpRequest() {
    // False once turn is gone, so a movie that outlasts the battle sees no request.
    return turn && turn->TakeJumpRequest();
}
void ModBattle::SendJumpMovie(float seconds) {
    if (turn) turn->SendJumpMovie(seconds);
}

}  // namespace Orvane

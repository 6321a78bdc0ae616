/*
 * Runs the client outside battles. Init registers its events, lets LoadUI choose the first window
 * and then posts that the change of module has ended. LoadUI goes by the login state and by the
 * arguments that a battle left behind, from the special cases down to the city or the opening
 * story. After a reconnection the current page either deals with it or gives way to the city; if
 * another module has been asked for, the event is posted again once that one runs.
 */
#include "city/mod_main_city.h"

#include "assets/resource_loader.h"
#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/level/server_scene_data.h"
#include "data/login_state.h"
#include "data/room/room_requests.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_args.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "media/audio_manager.h"
#include "platform/random.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

const auto binding = ScriptModule("ModMainCity").Function("PlayMainCityMusic", ModMainCity::PlayMainCityMusic);

/// The loading screen is there already: whoever comes after it, most often a battle, takes up his own from here.
Routine TellNextModule() {
    auto runs = [] { return GameEngine::Instance()->GetMod() != nullptr; };
    // Two changes are awaited in turn: first no module, then one again. Waiting only for a module
    // would be satisfied at once by the one that is about to leave.
    co_await Until([=] { return !runs(); });
    co_await Until(runs);
    EventSystem::Instance()->PostEvent(MessageDefine::OnReconnectFinish);
}

}  // namespace

void ModMainCity::Init(EventArgs* args) {
    // Must be read before LoadUI, which compares the player's progress with it through NoviceOver.
    initial_novice_end = ConstantDataTool::GetIntVal("initial_novice_end");
    events.On(MessageDefine::OnReconnectFinish, this, &ModMainCity::OnReconnect, "ModMainCity.OnReconnect");
    events.On(MessageDefine::TransmitMod, [this](EventArgs*) { leaving = true; }, {"ModMainCity.OnTransmitMod", this});
    LoadUI(args);
    GameEngine::Instance()->Begin();
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitModEnd);
}

void ModMainCity::Release() {
    ResourceLoader::ClearAll();
}

bool ModMainCity::NoviceOver() const {
    auto* hub = ServerDataManager::Instance();
    // Without server data the answer is no, so LoadUI would choose the story and Tick ignores the
    // Escape key.
    return hub && hub->playerData.AchieveCheckpoint(initial_novice_end);
}

void ModMainCity::LoadUI(EventArgs* args) {
    UIManager& ui = *UIManager::Instance();
    // Until login is complete the login window is the only choice, whatever the arguments say.
    if (!LoginManager::IsStateOver(LoginState::LoginAllSuccess, true)) {
        ui.OpenWindow(WindowPage::LoginWindow);
        return;
    }
    if (auto* back = As<FightEndToSystemArgs>(args)) {
        ui.ClearBackupPage();  // or it would come after some later battle
        if (back->end != FightEndParam::AGAIN) return;
        auto level = std::make_shared<IntArg>(back->levelId);
        // Going again leads back to where the battle was begun: the stage message has precedence,
        // then an enforce window, then a page. The last two get the level id, so they can show the
        // same level.
        if (back->stagegMsg) {
            PageWindow* page = ui.GoToPage(back->windowPage, back->stagegMsg);
            if (page && back->stagegMsg->isImmediate) back->stagegMsg->SetOfUIProcess(*page);
        } else if (back->enforceWindowPage != EnforceWindowPage::Null) {
            ui.OpenEnforceWindow(back->enforceWindowPage, level);
        } else if (PageWindow* page = ui.GoToPage(back->windowPage)) {
            page->Step("SetData", &PageWindow::SetData, level.get());
        }
        return;
    }
    auto* story = As<StoryFightEndArgs>(args);
    if (story && story->end == FightEndParam::ENTER_OTHERSYS) {
        ui.ClearBackupPage();
        ui.OpenWindow(story->windowPage);
        EventSystem::Instance()->PostEvent(MessageDefine::GuideFirstOpenWindow,
                                           std::make_shared<IntArg>(ServerData<ServerSceneData>().curLevelId));
        return;
    }
    // Without story arguments the backup page is asked for as after LOSE. If one is recovered,
    // neither the city nor the story is opened.
    if (ui.RecoverBackupPage(story ? story->end : FightEndParam::LOSE)) return;
    // The opening story comes before the city.
    ui.OpenWindow(NoviceOver() ? WindowPage::MainCityWindow : WindowPage::StoryDialogWindow);
}

void ModMainCity::Tick() {
    // All conditions must hold; EnableInput, for one, keeps the key from acting while the city's
    // opening plays.
    if (Stage::KeyWentUp(Key::Escape) && UIManager::EnableInput() && LoginManager::IsStateOver(LoginState::LoginAllSuccess, true) &&
        NoviceOver() && !Lessons::HoldsKeys())
        UIManager::Instance()->OnClickMachineBack();
}

void ModMainCity::OnReconnect() {
    // The routine is started in the engine, not in this module, because it has to outlast it. For
    // the same reason TellNextModule uses no member.
    if (leaving) return void(GameEngine::Instance()->routines.Start(TellNextModule()));
    UIManager& ui = *UIManager::Instance();
    SendMsgPreRoomReqPreRoomID();  // a battle or a team may have waited
    Ref<PageWindow> page = ui.GetCurPageWindow();
    // If this step yields true, the page has dealt with the reconnection and stays. Otherwise
    // everything is closed and the city comes back.
    if (page && page->Step("OnReconnectFinish", &PageWindow::OnReconnectFinish)) return;
    ui.CloseAllEnforceWindow();
    ui.CloseAllLuaWindow();  // they show activities as they were
    ui.BackMainCity();
    // The reference was taken before BackMainCity, so this is still the former page, and it may
    // have been closed by now.
    if (page && page->IsAlive()) page->Step("OnReconnect", &PageWindow::OnReconnect, nullptr);
}

void ModMainCity::PlayMainCityMusic() {
    AudioManager* audio = AudioManager::Instance();
    if (!audio) return;
    bool inGame = LoginManager::IsStateOver(LoginState::LoginAllSuccess, true);
    // After login one of the numbered city tracks is drawn at random, for example BGM_maincity2.
    audio->PlayMusic(inGame ? "BGM_maincity" + std::to_string(Random::Int(1, 3)) : "BGM_login");
}

SCRIPT_ARGS_OF(WinPageArgs, TestStagegMsg, Form, btnsCall, heroGuid, heroConfig, isImmediate)
SCRIPT_ARGS(FightEndToSystemArgs, end, windowPage, enforceWindowPage, levelId, stagegMsg)
SCRIPT_ARGS(StoryFightEndArgs, end, windowPage, enforceWindowPage)

}  // namespace Orvane

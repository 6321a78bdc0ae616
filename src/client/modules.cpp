/*
 * Leads the client through two stages: the resource update up to login, and the fetching of player
 * data up to the main city. Each module subscribes in Init to the events that drive its stage, and
 * the last handler posts, at once or through a routine, a transmit event naming the next module.
 */
#include "client/modules.h"

#include "account/return_key.h"
#include "battle/flow/battle_messages.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "loading/logo_window.h"
#include "loading/res_update_window.h"

namespace Orvane {
namespace {

[[maybe_unused]] const bool bound = [] {
    ScriptClass<LogoWindow>("LogoWindow").Base<Window>().New<>().Method("Show", &LogoWindow::Show);
    ScriptModule("GameEngine")
        .Function(
            "InitReturnKey", +[] { RetyrnKeyCtrl::InitReturnKey(devicePlatform); });
    return true;
}();

constexpr double loginToMainCitySeconds = 0.3;

/// Runs on the engine: the module is gone by the time when it ends.
Routine EnterMainCity() {
    co_await Seconds(loginToMainCitySeconds);
    auto args = std::make_shared<EventModTransmitArgs>();
    args->type = ModType::MainCity;
    args->fromType = ModType::FetchData;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, args);
}

}  // namespace

void ModResourceUpdate::Init(EventArgs*) {
    events.On(MessageDefine::UpdateFinish, this, &ModResourceUpdate::OnUpdateFinish, "ModResourceUpdate.OnUpdateFinish");
    events.On(MessageDefine::LogoFinish, this, &ModResourceUpdate::OnLogoFinish, "ModResourceUpdate.OnLogoFinish");
    OnLogoFinish();
}

void ModResourceUpdate::OnLogoFinish() {
    // Runs once from Init and again on each LogoFinish, so an earlier window has to go before the
    // reference is overwritten.
    if (win) win->Dispose();
    win = new ResUpdateWindow();
    win->Show();
    win->MakeFullScreen();
}

void ModResourceUpdate::OnUpdateFinish() {
    GameEngine::Instance()->InitOther();
    // Emptying win before Dispose means that a later Release finds null and doesn't dispose of the
    // same window twice.
    if (auto shown = std::exchange(win, nullptr)) shown->Dispose();
    EventSystem::Instance()->PostEvent(MessageInternal::Transmit_Mod, std::make_shared<EventModTransmitArgs>(ModType::Login));
}

void ModResourceUpdate::Release() {
    if (auto shown = std::exchange(win, nullptr)) shown->Dispose();
}

void ModFetchData::Init(EventArgs*) {
    // Subscribed before loading starts, so that an end reported at once still finds its handler.
    events.On(MessageDefine::OnFetchDataEnd, this, &ModFetchData::OnFetchDataFinish, "ModFetchData.OnFetchDataFinish");
    ServerDataManager::Instance()->StartLoadData();
}

void ModFetchData::OnFetchDataFinish() {
    // A second end of fetching stops here; otherwise OnLoginFinish would be sent again and a
    // second routine would ask for the city.
    if (LoginManager::State() == LoginState::LoginAllSuccess) return;
    LoginManager::SetState(LoginState::LoginAllSuccess);
    EventSystem::Instance()->InvokeEvent(MessageDefine::OnLoginFinish);
    GameEngine::Instance()->routines.Start(EnterMainCity());
}

}  // namespace Orvane

/*
 * Holds back touches during a wait for the server and measures the wait in unscaled time. SetData
 * chooses the style and its time limit, and Update counts towards the limit, closes the window and
 * posts TurningWaitOverTime with the style.
 */
#include "ui/turning_wait_window.h"

#include "data/constant_table.h"
#include "data/login_state.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "toolkit/graph.h"
#include "toolkit/stage.h"
#include "ui/go_wrapper_plugin.h"
#include "ui/ui_tool.h"

namespace Orvane {

void TurningWaitWindow::OnInit() {
    Build("UIRes/ReconnectionWindow", "ReconnectionWindow");
    if (auto place = ContentPane() ? ContentPane()->Find<Graph>("spine") : nullptr)
        place->SetNativeObject(std::make_shared<MaterialGoWrapper>(UITool::CreateLocalizationSpine("loadingDog", "a")));
    // UIManager::PushOpenedQueue passes over windows with a higher order than the one opening, so
    // a full-screen window of a lower order doesn't take this one off the stage.
    SetSortingOrder(3200);
    isProtectWindow = true;
    ShowTurning(false);
}

/// The page may have asked for something by itself. Whoever is just tapping then still gets what he taps.
void TurningWaitWindow::OnShown() {
    tickCount = 0;
    SetTouchable(!Stage::IsTouched());
}

void TurningWaitWindow::SetData(EventArgs* args) {
    // The count restarts before the argument is checked: a call without one keeps style and limit
    // but begins the wait anew.
    tickCount = 0;
    auto* wait = As<TurningWaitWindowArg>(args);
    if (!wait) return;
    curStyle = wait->style;
    bool reconnecting = curStyle == TurningStyle::ReconnectTurning;
    bool loggedIn = LoginManager::IsStateOver(LoginState::LoginAllSuccess, true);
    overTurningTime = ConstantDataTool::GetFloatVal(reconnecting ? "reconnect_timeout" : loggedIn ? "send_timeout" : "login_timeout");
    ShowTurning(reconnecting);
}

void TurningWaitWindow::ShowTurning(bool show) {
    Get("spine")->SetVisible(show);
    Get("Black")->SetVisible(show);
}

void TurningWaitWindow::Update() {
    if (!Stage::IsTouched()) SetTouchable(true);
    tickCount += Clock::UnscaledDelta();
    if (curStyle == TurningStyle::SendTurning && tickCount >= 1 && !IsShowTurning()) ShowTurning(true);
    if (tickCount < overTurningTime) return;
    // Taken before closing, so that the event doesn't depend on what closing does to curStyle.
    auto style = std::make_shared<TurningWaitWindowArg>(curStyle);
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::TurningWaitOverTime, style);
}

SCRIPT_ARGS(TurningWaitWindowArg, style)

}  // namespace Orvane

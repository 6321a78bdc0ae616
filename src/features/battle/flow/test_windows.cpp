/*
 * Builds three windows for trying out battles and window animations, and makes them known to the
 * window manager. Taps are bound by the names of child components when a window is initialised,
 * and the handlers then start the test battle or pass the navigation on to the manager.
 */
#include "battle/flow/test_windows.h"

#include "battle/flow/battle_starts.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterTestWindows(UIManager& ui) {
    // Each window is registered under the same page that its SelfPage returns.
    ui.Register<BattleStartWindow>(WindowPage::BattleStartWindow);
    ui.Register<DebugEnforceWindow>(EnforceWindowPage::DebugEnforceWindow);
    ui.Register<TestEnforceWindow>(EnforceWindowPage::TestEnforceWindow);
}

void BattleStartWindow::OnInit() {
    Build("UIRes/BattleStartWindow", "BattleStartWindow");
    OnTap("BattleStartButton", &BattleStartWindow::OnBattleStartButton, "OnBattleStartButton");
    OnTap("n11", &BattleStartWindow::OnMainCityWindow, "OnMainCityWindow");
    OnTap("n12", &BattleStartWindow::OnStartBattle, "OnStartBattle");
    OnTap("fanhui", &BattleStartWindow::OnBackButton, "OnBackButton");
}

// Puts away this window alone, whereas OnStartBattle clears the whole UI after the same start.
void BattleStartWindow::OnBattleStartButton() {
    EnterTestBattle();
    Hide();
}

void BattleStartWindow::OnStartBattle() {
    EnterTestBattle();
    UIManager::Instance()->ClearAllUI();
}

void BattleStartWindow::OnMainCityWindow() {
    UIManager::Instance()->BackMainCity();
}

void BattleStartWindow::OnBackButton() {
    UIManager::Instance()->OpenBackWindowPage();
}

void DebugEnforceWindow::OnInit() {
    Build("UIRes/DebugEnforceWindow", "DebugEnforceWindow");
    OnTap("TestBattleButton", &DebugEnforceWindow::OnTestBattleButton, "OnTestBattleButton");
    OnTap("CloseButton", &DebugEnforceWindow::OnCloseButton, "OnCloseButton");
    Center();
}

void DebugEnforceWindow::OnTestBattleButton() {
    EnterTestBattle();
    UIManager::Instance()->ClearAllUI();
}

void DebugEnforceWindow::OnCloseButton() {
    UIManager::Instance()->CloseEnforceWindow();
}

void TestEnforceWindow::OnInit() {
    Build("UIRes/TestEnforceWindow", "TestEnforceWindow");
    OnTap("CloseButton", &TestEnforceWindow::OnCloseButton, "OnCloseButton");
    Center();
}

// The window counts as shown only when the transition has run out, hence OnShown in its callback.
void TestEnforceWindow::DoShowAnimation() {
    ContentPane()->GetTransition("ShowAnim")->Play([this] { OnShown(); });
}

// Disposal waits for the end of the transition, otherwise the content would be gone while it still
// plays.
void TestEnforceWindow::DoHideAnimation() {
    ContentPane()->GetTransition("HideAnim")->Play([this] { Dispose(); });
}

void TestEnforceWindow::OnCloseButton() {
    UIManager::Instance()->CloseEnforceWindow();
}

}  // namespace Orvane

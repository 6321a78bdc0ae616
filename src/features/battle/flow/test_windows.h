/*
 * Declares the developers' windows, one full page and two enforce windows, together with the
 * function that registers them. Each names its own page and builds its content in OnInit.
 */
#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

class UIManager;

// For developers: ways into the test battle, and a window that tries the opening and closing of windows.
void RegisterTestWindows(UIManager& ui);

class BattleStartWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::BattleStartWindow; }

protected:
    void OnInit() override;

private:
    void OnBattleStartButton();
    void OnStartBattle();
    void OnMainCityWindow();
    void OnBackButton();
};

class DebugEnforceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DebugEnforceWindow; }

protected:
    void OnInit() override;

private:
    void OnTestBattleButton();
    void OnCloseButton();
};

// Replaces the opening and closing animations with its own, so it must itself report being shown
// and dispose of itself when hidden.
class TestEnforceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TestEnforceWindow; }

protected:
    void OnInit() override;
    void DoShowAnimation() override;
    void DoHideAnimation() override;

private:
    void OnCloseButton();
};

}  // namespace Orvane

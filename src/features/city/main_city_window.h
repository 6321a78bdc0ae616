#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// The city: the player's home, from which everything is reached.
class MainCityWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::MainCityWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void DoShowAnimation() override;

private:
    void OnEntrance(EventContext& context);
    void ShowLocks();
    /// What makes the player's finds better, behind a button of its own.
    void RefreshBuff();
    void OpenBuffList();
    void CloseBuffView();
    void OnOption();
    void OnExit();
    void OnQut();
    void OnScroll();
};

}  // namespace Orvane

#pragma once

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The map of all adventures.
class MainMapWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::MainMapWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void DoShowAnimation() override;
    void OnShown() override;
    void OnHide() override;
    void FitScreen() override;

private:
    void ShowLocks();
    /// The first time the gates come one after the other.
    Routine Open();
    void ShowGates();
    void OnScroll();
    void OnGuide(EventArgs* args);
    void ScrollTo(float x);
    void OnEntrance(EventContext& context);
    void OnBack();
    void OnHome();
    void OnHelp();

    bool firstOpen = true;
    Routines routines;
};

}  // namespace Orvane

#pragma once

#include <memory>

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class CityOpening;
class Town;

/// The city: the player's home, from which everything is reached.
class MainCityWindow final : public PageWindow {
public:
    MainCityWindow();
    ~MainCityWindow() override;

    WindowPage SelfPage() const override { return WindowPage::MainCityWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void DoShowAnimation() override;
    void Update() override;

private:
    void Enter();
    Routine OfferNews();
    void OfferSignIn();
    void ShowCarnival();
    /// Matches have their hours; their sign shines meanwhile.
    Routine WatchMatches();
    void OnGuideScroll(EventArgs* args);

    void OnEntrance(EventContext& context);
    void OpenNews();
    void OnCarnival();
    /// What makes the player's finds better, behind a button of its own.
    void RefreshBuff();
    void OpenBuffList();
    void CloseBuffView();
    void OnOption();
    void OnExit();
    void OnQut();

    std::unique_ptr<Town> town;
    std::unique_ptr<CityOpening> opening;
    Routines offering, watching;
    bool shown = false;  ///< and its opening is over
};

}  // namespace Orvane

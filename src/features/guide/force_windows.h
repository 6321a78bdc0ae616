#pragma once

#include "ui/window_pages.h"
#include "widgets/guide_overlay.h"

namespace Orvane {

/// One thing is to be tapped: wherever the player taps, he has tapped it.
class ForceGuildMainCitySysWIndow final : public GuideOverlay {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ForceGuildMainCitySysWIndow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnTouch();

    std::function<void()> touched;
};

/// The same after a battle, where the way leads on to another place of the city.
class ForceGuildBattleFinishWIndow final : public GuideOverlay {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ForceGuildBattleFinishWIndow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnTouch();

    WindowPage goWindow = WindowPage::MainCityWindow;
};

}  // namespace Orvane

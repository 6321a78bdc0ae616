#pragma once

#include "toolkit/loader.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A quickly turned page between two pictures of the screen, above everything. It changes no page itself.
class FastFlipWindow : public SmartResWindow {
public:
    /// From the screen as it is to that of the target. Another call before the end takes the place of this one.
    void Play(const Ref<PageWindow>& target, const Ref<Texture>& curTex, const Ref<Texture>& nextTex);

protected:
    FastFlipWindow(std::string windowName, std::string component, std::string transition);
    void OnInit() override;
    void FitScreen() override;
    void DoShowAnimation() override;
    void OnShown() override;
    void OnHide() override;

private:
    void SetPictures(const Ref<Texture>& cur, const Ref<Texture>& next);

    const std::string component, transition;
    Ref<PageWindow> target;
    Ref<Loader> curLoader = new Loader(), nextLoaderAni = new Loader(), nextLoaderStatic = new Loader();
};

class FlipNextPage final : public FastFlipWindow {
public:
    FlipNextPage() : FastFlipWindow("FlipNextPage", "RFastFlipWindow", "R_FastFlip") {}
};

class FlipPrePage final : public FastFlipWindow {
public:
    FlipPrePage() : FastFlipWindow("FlipPrePage", "LFastFlipWindow", "L_FastFlip") {}
};

}  // namespace Orvane

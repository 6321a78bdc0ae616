#pragma once

#include "platform/tween.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The bar that a notice goes through. A tap on it leads to where it can be read again.
class MarqueeWindow final : public EnforceWindow {
public:
    MarqueeWindow() { SetSortingOrder(2900); }
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MarqueeWindow; }
    bool IsNotice() const override { return true; }

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    void PlayMarquee(EventArgs* args);
    void End();
    void Leave();
    void OnBgBarClick();

    Ref<Tween> moving;
};

}  // namespace Orvane

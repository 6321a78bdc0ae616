#pragma once

#include <functional>

#include "ui/smart_res_window.h"

namespace Orvane {

/// "This is open now". It goes by itself.
class EntranceUnlockWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::EntranceUnlockWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    std::function<void()> ended;
};

}  // namespace Orvane

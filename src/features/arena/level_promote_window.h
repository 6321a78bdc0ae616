#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// After a fight: what it has done to the player's score and grade. Opened with the fight's result.
class PVCLevelPromoteWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PVCLevelPromoteWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnCloseWindow();
};

}  // namespace Orvane

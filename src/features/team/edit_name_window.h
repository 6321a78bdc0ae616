#pragma once

#include <string>

#include "ui/smart_res_window.h"

namespace Orvane {

/// Asks the player for a team's new name.
class EditNameWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::EditNameWindow; }
    void SetData(EventArgs* args) override;

    /// Up to six letters and digits; underscores only in names without Chinese letters, which may also begin with a digit.
    static bool IsMatch(const std::string& name);

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void ChangeName();
    void Save();

    std::string before, changeText;
};

}  // namespace Orvane

#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// A pop-up that explains something. A tap on anything but its own buttons closes it.
class TipWindow : public EnforceWindow {
protected:
    void OnShown() override { OpenAnim(); }
    /// Builds the content, and closes by a tap on it from now on.
    void BuildTip(const std::string& packagePath, const std::string& component);
    virtual void OnClickBackButton(EventContext& context);
};

}  // namespace Orvane

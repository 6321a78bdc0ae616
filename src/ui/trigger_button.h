#pragma once

#include "toolkit/button.h"
#include "toolkit/package.h"

namespace Orvane {

/// Lies under a tip, as large as the screen: a tap beside the tip closes it.
class TriggerButton final : public Button {
public:
    /// None without its package.
    static Ref<TriggerButton> Create() { return dynamic_cast<TriggerButton*>(Package::CreateObject("CommonTools", "TriggerButton").Get()); }
};

}  // namespace Orvane

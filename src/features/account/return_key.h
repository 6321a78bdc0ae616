#pragma once

#include "publisher/sdk_util.h"

namespace Orvane {

/// On Android the device's back key can ask whether the player wants to sign out.
class RetyrnKeyCtrl {
public:
    /// Watches the key from now on, until the engine stops. Other platforms have no such key.
    static void InitReturnKey(DevicePlatform platform);
    static void OnChangeUser();
};

}  // namespace Orvane

#pragma once

#include "platform/ref.h"

namespace Orvane {

class ClientItemData;

/// What tells more about something that was tapped. One at a time; a tap anywhere or the back key closes it.
class Tips {
public:
    /// The tip that fits the item.
    static void Show(const Ref<ClientItemData>& item);
    static void ShowItem(int item);
    /// False when none was open.
    static bool Close();
};

}  // namespace Orvane

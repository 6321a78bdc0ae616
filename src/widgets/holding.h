#pragma once

#include <functional>

#include "toolkit/object.h"

namespace Orvane {

/// A finger that stays on a list's item asks what it is. The tap that ends it means nothing else.
class Holding {
public:
    /// Once for an item, however often it is drawn; `tell` finds out itself what it shows now, and gives false when it told nothing.
    static void Watch(Object& item, float seconds, std::function<bool()> tell);
    /// For the click's handler: this tap has only held the item.
    static bool Ended(const Object& item);
};

}  // namespace Orvane

/*
 * Small event arguments that carry plain values. Those with a constructor are built with their
 * value; the others start at zero, false or empty and are filled field by field.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/event_system.h"

namespace Orvane {

// Arguments that many events and windows share.
struct IntArg final : EventArgs {
    int intValue = 0;
    // Being explicit, it keeps a bare number from silently turning into event arguments.
    explicit IntArg(int value = 0) : intValue(value) {}
};
struct IntArg2 final : EventArgs {
    int intValue1 = 0, intValue2 = 0;
};
struct IntBoolArg final : EventArgs {
    int intValue = 0;
    bool boolValue = false;
};
struct BoolArg final : EventArgs {
    bool boolValue = false;
    explicit BoolArg(bool value = false) : boolValue(value) {}
};
struct FloatArg final : EventArgs {
    float floatValue = 0;
};
struct StringArg final : EventArgs {
    std::string stringValue;
    // Taken by value and moved, so a temporary text isn't copied.
    explicit StringArg(std::string value = {}) : stringValue(std::move(value)) {}
};
struct ListArg final : EventArgs {
    std::vector<int> listArg;
};
struct SelectAvatarArg final : EventArgs {
    int selectAvatarPos = 0;
};

/// Base of what a page is opened with.
struct WinPageArgs : EventArgs {};

}  // namespace Orvane

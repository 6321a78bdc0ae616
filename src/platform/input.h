#pragma once

#include <string>

#include "platform/geometry.h"

namespace Orvane {

enum class InputKind { TouchBegin, TouchMove, TouchEnd, Wheel, Text, KeyDown, KeyUp };

enum class Key { None, Escape, Enter, Tab, Backspace, Delete, Left, Right, Home, End, W, A, S, Q, Other };

/// One thing that the player did, in the order in which it happened. Positions are pixels from the top left.
struct InputEvent {
    InputKind kind = InputKind::TouchBegin;
    Vec2 position;
    int finger = 0;
    bool secondary = false;  ///< a right click
    float wheel = 0;
    Key key = Key::None;
    std::string text;
};

}  // namespace Orvane

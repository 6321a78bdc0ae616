#pragma once

#include <functional>
#include <string>

#include "data/room/room_requests.h"

namespace Orvane {

/// How features get into battles without knowing them. The battles' part sets it.
struct BattleDoor {
    /// Into a room whose battle begins at once. The page that the player leaves comes back afterwards, or when nothing begins.
    static inline std::function<void(const BattleRoom&)> enter;
    /// A room that the player is in is about to begin its battle, in so many seconds. If it doesn't, he is led back.
    static inline std::function<void(double seconds)> expect;
    /// Asks the player whether he gives up the battle that he is in; the question is the text with this key.
    static inline std::function<void(const std::string& question)> leave;
};

}  // namespace Orvane

#pragma once

#include <functional>

#include "data/room/room_requests.h"
#include "engine/awaited.h"
#include "engine/question.h"

namespace Orvane {

/// How features get into battles without knowing them. The battles' part sets it.
struct BattleDoor {
    /// Asks the server for a fight. Fights are paid for: while one is on its way, no other is asked for, and this is false.
    static bool Ask(const google::protobuf::Message& request) { return !battle.IsOpen() && question.Ask(request); }
    /// A fight is on its way: neither refused nor begun, and the wait for it not given up.
    static bool IsOpening() { return question.IsOpen() || battle.IsOpen(); }

    /// Into a room whose battle begins at once. The page that the player leaves comes back afterwards, or when nothing begins.
    static inline std::function<void(const BattleRoom&)> enter;
    /// A room that the player is in is about to begin its battle, in so many seconds. If it doesn't, he is led back.
    static inline std::function<void(double seconds)> expect;
    /// The player wants to leave the battle, or the way through the secret area, that he is in: he is asked first.
    static inline std::function<void()> askToLeave;

    static inline Question question;
    static inline Awaited battle;
};

}  // namespace Orvane

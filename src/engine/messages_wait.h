#pragma once

#include "engine/game_engine.h"

namespace Orvane {

/// Keeps the servers' messages waiting for as long as it lives: what they are about isn't there yet.
struct MessagesWait {
    MessagesWait() { GameEngine::PauseProcessNetEvent(true); }
    ~MessagesWait() { GameEngine::PauseProcessNetEvent(false); }
    MessagesWait(const MessagesWait&) = delete;
    MessagesWait& operator=(const MessagesWait&) = delete;
};

}  // namespace Orvane

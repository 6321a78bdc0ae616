#pragma once

#include <memory>
#include <string>

#include "engine/network/network_system.h"

namespace Orvane::GameMessage {
class summonerInfo;
}

namespace Orvane {

/// The player who has entered the game server.
struct GameLoginAckArgs final : AckArgs {
    std::shared_ptr<const GameMessage::summonerInfo> sumInfo;
};

/// The login server's notice.
struct AnnouncementDataAgs final : EventArgs {
    std::string announcement, url;
};

/// What the login server and the game server answer on the way into the game.
class LoginReplies {
public:
    static void Register(MessageDispatcher& dispatcher);
};

}  // namespace Orvane

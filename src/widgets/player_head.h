#pragma once

#include <cstdint>
#include <string>

#include "engine/event_system.h"
#include "toolkit/component.h"

namespace Orvane {

namespace GameMessage {
class FriendInfo;
}

/// What a head and the window about a player know of him.
struct PlayerBrief {
    std::string name;
    int64_t guid = 0, guildid = 0;
    int portrait = 0, portraitFrame = 0, level = 0, status = 0;
};

/// Opens the window about a player beside what was tapped.
struct PlayerInfoWindowArgs final : EventArgs {
    PlayerBrief player;
    Vec2 pos, size;  ///< of what was tapped: its middle, on the root
    bool right = true;
};

/// A player's portrait in its frame, with his level.
class IconPlayerHead final : public Component {
public:
    /// A tap tells more about him, unless it is the player himself.
    void Init(const PlayerBrief& player);
    void Init(const GameMessage::FriendInfo& info);
    void Init(int portrait, int level, int portraitFrame);
    void OnConstruct() override;

private:
    void OnView();
    PlayerBrief player;
};

}  // namespace Orvane

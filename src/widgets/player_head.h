#pragma once

#include <cstdint>
#include <string>

#include "data/player_brief.h"
#include "engine/event_system.h"
#include "toolkit/component.h"

namespace Orvane {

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

#pragma once

#include <functional>

namespace Orvane {

namespace GameMessage {
class rewardsInfo;
}

class MessageDispatcher;

/// The server's answers about god beasts and leaders: stored for the unit that they name, whoever is looking. Then their events
/// tell the screens.
void RegisterGodBeastReplies(MessageDispatcher& dispatcher);
void RegisterLeaderReplies(MessageDispatcher& dispatcher);

/// Shows the player what he has made of his materials.
inline std::function<void(const GameMessage::rewardsInfo& made)> showCombinedMaterial;

}  // namespace Orvane

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "widgets/player_actions.h"

namespace Orvane {

namespace GameMessage {
class guildmemberInfo;
}

/// What the player's role lets him do about another member.
std::vector<PlayerAction> ActionsOn(const GameMessage::guildmemberInfo& member);

/// A question that takes a tick besides the confirmation; its words by their keys.
struct EarnestQuestion {
    std::string text, tick, notTicked;
    std::string name = {};  ///< that stands in the text
};
void AskTwice(const EarnestQuestion& question, std::function<void()> confirmed);

}  // namespace Orvane

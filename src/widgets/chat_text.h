#pragma once

#include <functional>
#include <string>

#include "data/social/chat_message.h"

namespace Orvane {

/// How a line of a chat reads, for a text with markup. What players write shows as it stands, only their emoji are pictures.
std::string WordsOf(const ChatMessage& line);
/// With the title that the guild gave him, for a plain text.
std::string SenderOf(const ChatMessage& line);
/// The game's own words about a player, an invitation or a guild stand in a frame.
bool IsFramed(const ChatMessage& line);

/// The room in which the player's team gathers; 0 for none.
int64_t OwnTeamRoom();
/// The title of a guild's role, if its members show it. Set by whoever knows guilds.
extern std::function<std::string(int role)> guildTitle;

}  // namespace Orvane

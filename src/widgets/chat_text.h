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

// What others know: the room in which the player's team gathers (0 for none), what is played in one, how to get in, and the title
// of a guild's role if its members show it.
extern std::function<int64_t()> ownTeamRoom;
extern std::function<std::string(int room)> teamRoomName;
extern std::function<void(int64_t room)> enterTeamRoom;
extern std::function<std::string(int role)> guildTitle;

}  // namespace Orvane

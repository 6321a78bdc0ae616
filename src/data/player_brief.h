#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/own_guid.h"

namespace Orvane {

namespace GameMessage {
class FriendInfo;
class chatplayerinfo;
class guildmemberInfo;
}  // namespace GameMessage

/// What heads, lists, chats and the window about a player know of him.
struct PlayerBrief {
    std::string name;
    int64_t guid = 0, guildid = 0;
    int portrait = 0, portraitFrame = 0, level = 0;
    int status = 0;  ///< 0 offline, 1 online, 2 fighting, 4 in a room; -1 when nobody knows

    bool operator==(const PlayerBrief&) const = default;
};

PlayerBrief BriefOf(const GameMessage::FriendInfo& info);
/// Who writes is online.
PlayerBrief BriefOf(const GameMessage::chatplayerinfo& info);
PlayerBrief BriefOf(const GameMessage::guildmemberInfo& info);

/// The player himself.
PlayerBrief OwnBrief();

/// Names stand among other things, so whatever a server lets through: one line, and not too long.
std::string ShownName(std::string_view name);

}  // namespace Orvane

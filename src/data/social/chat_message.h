#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/player_brief.h"
#include "engine/event_system.h"

namespace Orvane {

/// Where a line is said. The tabs of the chat window stand in this order; horns have none.
enum class ChatChannel { System = 0, World = 1, Team = 2, Guild = 3, Private = 4, Horn = 5 };

struct ChatMessage {
    enum Kind {
        Ordinary = -1,
        TableLine = 0,   ///< the game's own words: `content` is their number
        Notice = 1,      ///< a notice that went across the screen
        GuildEvent = 2,  ///< the same as a table's line, in the guild's channel
    };
    ChatChannel channel = ChatChannel::System;
    Kind kind = Ordinary;
    std::string content;
    int64_t preRoomId = 0, privateGuid = 0;
    std::vector<std::string> params;
    std::optional<PlayerBrief> sender;
    int guildRole = 0;  ///< whose title stands before the sender's name
    bool fromMe = false;

    /// Of the game's own words; 0 when it is no number.
    int TableId() const;
};
using ChatLine = std::shared_ptr<const ChatMessage>;

/// OnRevcChat: a new line.
struct ChatArgs final : EventArgs {
    ChatLine data;
    explicit ChatArgs(ChatLine data = nullptr) : data(std::move(data)) {}
};

/// How the chat window opens: on a tab, and there with somebody.
struct OpenChatWindowArgs final : EventArgs {
    ChatChannel chatType;
    int64_t targetGuid;
    explicit OpenChatWindowArgs(ChatChannel chatType = ChatChannel::World, int64_t targetGuid = 0)
        : chatType(chatType), targetGuid(targetGuid) {}
};

}  // namespace Orvane

#pragma once

#include "data/social/server_chat_data.h"
#include "toolkit/button.h"

namespace Orvane {

/// What a player has said: his head, his name, and a bubble as wide as his words.
class ChatTalkItem final : public Component {
public:
    void Show(const ChatMessage& line);
};

/// What the game says. Some of it leads on when it is tapped.
class ChatSystemTalkItem final : public Button {
public:
    void Show(const ChatLine& line);

private:
    static void OnSystemLine(const ChatMessage& line);
};

/// Somebody to talk to.
class ChatPlayerItem final : public Button {
public:
    /// `inFriendList` tells in which of the two lists it stands, and `chosen` that this is the one the player talks to.
    void Show(const ServerChatData::Partner& partner, bool inFriendList, bool chosen);
};

}  // namespace Orvane

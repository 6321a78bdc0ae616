#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Friends, chats, letters, notices, and what a player shows of himself.
void RegisterSocialWindows(UIManager& ui);
void RegisterSocialReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

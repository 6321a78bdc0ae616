#pragma once

namespace Orvane {

class MessageDispatcher;

/// What activities give is shown wherever the player is by then.
void RegisterActivityReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

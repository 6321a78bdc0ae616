#pragma once

namespace Orvane {

class MessageDispatcher;

/// The server's answers about god beasts and leaders: stored for the unit that they name, whoever is looking. Then their events
/// tell the screens.
void RegisterGodBeastReplies(MessageDispatcher& dispatcher);
void RegisterLeaderReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

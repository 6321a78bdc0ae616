#pragma once

namespace Orvane {

class MessageDispatcher;

/// The server's answers about heroes and equipment. All that they change is stored here, whoever is looking; then their
/// events tell the screens, which only redraw.
void RegisterHeroReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

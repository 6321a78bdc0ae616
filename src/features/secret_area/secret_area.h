#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// The secret islands: levels to choose, a way through rooms that nobody has seen before, halidoms and the lucky store.
void RegisterSecretArea(MessageDispatcher& dispatcher);
void RegisterSecretAreaWindows(UIManager& ui);

}  // namespace Orvane

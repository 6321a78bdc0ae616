#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Adventures outside the story: the tower, trials, festivals, the expedition and the search for the gods.
void RegisterInstanceWindows(UIManager& ui);
void RegisterInstanceReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// The page of missions, and one mission of a map alone.
void RegisterMissionWindows(UIManager& ui);
/// What missions and their boxes give is shown wherever the player is by then.
void RegisterMissionReplies(MessageDispatcher& dispatcher);

}  // namespace Orvane

#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Rooms in which a team gathers, and the page on which it chooses its heroes together.
void RegisterRooms(MessageDispatcher& dispatcher);
void RegisterRoomWindows(UIManager& ui);

}  // namespace Orvane

#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Series of fights against other players' defences, revenge for attacks on one's own, and coaches.
void RegisterArena(MessageDispatcher& dispatcher);
void RegisterArenaWindows(UIManager& ui);

}  // namespace Orvane

#pragma once

namespace Orvane {

class UIManager;

/// What a player sees when a battle is over.
void RegisterResultWindows(UIManager& ui);

}  // namespace Orvane

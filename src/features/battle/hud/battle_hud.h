#pragma once

namespace Orvane {

class UIManager;

/// Lets battles open their windows: commands and displays, and the banners that announce a battle and its waves.
void RegisterBattleHud(UIManager& ui);

}  // namespace Orvane

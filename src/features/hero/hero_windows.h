#pragma once

namespace Orvane {

class UIManager;

/// The screens on which heroes are raised.
void RegisterHeroWindows(UIManager& ui);

}  // namespace Orvane

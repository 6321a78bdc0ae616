#pragma once

namespace Orvane {

class UIManager;

/// Gives the shared components their classes, and makes their windows known.
void RegisterWidgets(UIManager& ui);

}  // namespace Orvane

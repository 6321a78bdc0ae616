#pragma once

namespace Orvane {

class UIManager;

/// Combining heroes, their costumes, the archives, advice on them, and what a summoning brought.
void RegisterCollectionWindows(UIManager& ui);

}  // namespace Orvane

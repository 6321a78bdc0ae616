/*
 * Lets callers register the leader window with only a forward-declared UIManager.
 */
#pragma once

namespace Orvane {

class UIManager;

void RegisterLeaderWindows(UIManager& ui);

}  // namespace Orvane

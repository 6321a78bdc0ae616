/*
 * Declares the one call that registers the team windows.
 */
#pragma once

namespace Orvane {

class UIManager;

void RegisterTeamWindows(UIManager& ui);

}  // namespace Orvane

#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Matches, duels and rankings. Their pages are scripts ("UI/PageWindow/PVPMainWindow.lua" and its kin), which call ServerPVPData.
void RegisterPVP(MessageDispatcher& dispatcher);
void RegisterPVPWindows(UIManager& ui);

}  // namespace Orvane

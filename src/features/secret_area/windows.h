#pragma once

namespace Orvane {

class UIManager;

void RegisterEntranceWindows(UIManager& ui);  ///< levels, teams, halidoms
void RegisterChamberWindows(UIManager& ui);   ///< what waits in the rooms, and the lucky store
void RegisterRunWindows(UIManager& ui);       ///< what stays over all rooms

}  // namespace Orvane

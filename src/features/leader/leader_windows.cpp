/*
 * Ties LeaderDevelopWindow to its page value in the UI manager it is handed.
 */
#include "leader/leader_windows.h"

#include "leader/leader_window.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterLeaderWindows(UIManager& ui) {
    ui.Register<LeaderDevelopWindow>(WindowPage::LeaderDevelopWindow);
}

}  // namespace Orvane

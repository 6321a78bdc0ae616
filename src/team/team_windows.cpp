#include "team/team_windows.h"

#include "team/edit_name_window.h"
#include "team/normal_pve_team_window.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterTeamWindows(UIManager& ui) {
    ui.Register<NormalPVETeamWindow>(WindowPage::NormalPVETeamWindow);
    ui.Register<EditNameWindow>(EnforceWindowPage::EditNameWindow);
}

}  // namespace Orvane

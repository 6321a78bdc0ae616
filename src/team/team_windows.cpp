/*
 * Registers the team windows by page id and lists the fields of their argument types for scripts.
 * EditNameArgs travels both ways: NormalPVETeamWindow opens the name window with the current name
 * in it, and reads the new one from the same type.
 */
#include "team/team_windows.h"

#include "data/team/team_args.h"
#include "engine/script/class.h"
#include "team/edit_name_window.h"
#include "team/normal_pve_team_window.h"
#include "team/team_edit_window.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterTeamWindows(UIManager& ui) {
    ui.Register<NormalPVETeamWindow>(WindowPage::NormalPVETeamWindow);
    ui.Register<SearchGodsPVETeamWindow>(WindowPage::SearchGodsPVETeamWindow);
    ui.Register<TeamEditWindow>(EnforceWindowPage::TeamEditWindow);
    ui.Register<EditNameWindow>(EnforceWindowPage::EditNameWindow);
}

SCRIPT_ARGS_OF(WinPageArgs, TeamPageArgs, levelId, storyLevel, sceneType, instanceId, difficulty, resting)
SCRIPT_ARGS(TeamToEditorMsgArgs, tag, openType, sceneType)
SCRIPT_ARGS(TeamEditorChangeHeroArgs, openType, pos)
SCRIPT_ARGS(ExitEditorMsgArgs, tag, openType)
SCRIPT_ARGS(EditNameArgs, text)

}  // namespace Orvane

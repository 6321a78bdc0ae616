/*
 * Makes the team windows known to the rest of the program in two ways. RegisterTeamWindows pairs
 * window classes with page ids and three package items with their component classes, and does so
 * when it is called. The script side needs no call: the conversions are set up by the macros, and
 * the lambda behind choicesBound runs when the statics of this source are initialised.
 */
#include "team/team_windows.h"

#include "data/script_values.h"
#include "data/team/team_args.h"
#include "engine/script/class.h"
#include "protocol/arena.pb.h"
#include "protocol/shared.pb.h"
#include "team/activity_team_window.h"
#include "team/arena_choice_windows.h"
#include "team/arena_team_window.h"
#include "team/assist_window.h"
#include "team/audience_page.h"
#include "team/edit_name_window.h"
#include "team/expedition_team_window.h"
#include "team/guest_picker.h"
#include "team/lend_panel.h"
#include "team/normal_pve_team_window.h"
#include "team/team_edit_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterTeamWindows(UIManager& ui) {
    // Windows come from two enums, WindowPage and EnforceWindowPage. The id given here has to
    // agree with what the class returns from SelfPage, as it does for TeamSelectionWindow.
    ui.Register<NormalPVETeamWindow>(WindowPage::NormalPVETeamWindow);
    ui.Register<SearchGodsPVETeamWindow>(WindowPage::SearchGodsPVETeamWindow);
    ui.Register<ActivityInstancePVETeamWindow>(WindowPage::ActivityInstancePVETeamWindow);
    ui.Register<ExpeditionTeamSelectionWindow>(EnforceWindowPage::ExpeditionTeamSelectionWindow);
    ui.Register<TeamPvcPVESelectionWindow>(WindowPage::TeamPvcPVESelectionWindow);
    ui.Register<TeamEditWindow>(EnforceWindowPage::TeamEditWindow);
    ui.Register<EditNameWindow>(EnforceWindowPage::EditNameWindow);
    ui.Register<SelectAssistWindow>(EnforceWindowPage::SelectAssistWindow);
    ui.Register<TeamSelectionWindow>(EnforceWindowPage::TeamSelectionWindow);
    ui.Register<SearchGodsTeamWindow>(EnforceWindowPage::SearchGodsTeamWindow);
    ui.Register<ActivityInstanceTeamWindow>(EnforceWindowPage::ActivityInstanceTeamWindow);
    ui.Register<TeamPvcSelectionWindow>(EnforceWindowPage::TeamPvcSelectionWindow);
    ui.Register<TeamMatchSelectionWindow>(EnforceWindowPage::TeamMatchSelectionWindow);
    ui.Register<DefenceSelectionWindow>(EnforceWindowPage::DefenceSelectionWindow);
    // These are parts inside windows, so they go by the address of their package item and have no
    // page id.
    Package::Bind<FriendHeroHead>("ui://FriendWindow/FriendHeroHead");
    Package::Bind<TeamEditHelpHeroHead>("ui://TeamManagerWindow/CmptHelpHeroCard");
    Package::Bind<TeamEditHiredHeroHead>("ui://TeamManagerWindow/CmptHireHeroCard");
}

/// As the server writes it.
template <>
struct ScriptType<Team> {
    // A team crosses as its GameMessage::TeamInfo in both directions: Push hands over Info(), and
    // Read builds a new Team from the message.
    static void Push(lua_State* state, const Team& team) { PushValue(state, team.Info()); }
    static Team Read(lua_State* state, int index) { return Team(ReadValue<GameMessage::TeamInfo>(state, index)); }
};
// Each list names a struct and the members that take part. The forms ending in _OF name the base
// first, here WinPageArgs.
SCRIPT_VALUE(TeamGuest, kind, hero, level, star, fashion, friendGuid, heroGuid, hireId)
SCRIPT_VALUE(TeamSeats, guests, barred, resting, refused, closed, carried)
SCRIPT_ARGS_OF(WinPageArgs, TeamPageArgs, levelId, storyLevel, sceneType, instanceId, difficulty, resting, islandLevel)
SCRIPT_ARGS(TeamToEditorMsgArgs, tag, openType, sceneType, instanceId, seats)
SCRIPT_ARGS_OF(WinPageArgs, ArenaFightArgs, enemy, enemyName, enemyGuid, enemyGrade, revenge, trainId)
SCRIPT_ARGS(TeamEditorChangeHeroArgs, teamInfo, openType, pos)
SCRIPT_ARGS(ExitEditorMsgArgs, tag, openType)
SCRIPT_ARGS(EditNameArgs, text)

// Scripts open these windows, and say what the team is for.
[[maybe_unused]] static const bool choicesBound = [] {
    // The base is bound before the classes that name it in Base. SearchGodsTeamWindow and
    // ActivityInstanceTeamWindow add no method of their own.
    ScriptClass<TeamSelectionWindow>("TeamSelectionWindow").Base<SmartResWindow>().Method("InitShow", &TeamSelectionWindow::InitShow);
    ScriptClass<SearchGodsTeamWindow>("SearchGodsTeamWindow").Base<TeamSelectionWindow>();
    ScriptClass<ActivityInstanceTeamWindow>("ActivityInstanceTeamWindow").Base<TeamSelectionWindow>();
    ScriptClass<TeamPvcSelectionWindow>("TeamPvcSelectionWindow")
        .Base<SmartResWindow>()
        .Method("InitShow", &TeamPvcSelectionWindow::InitShow);
    // Binds its own InitShow under the name that its base, TeamPvcSelectionWindow, uses too.
    ScriptClass<TeamMatchSelectionWindow>("TeamMatchSelectionWindow")
        .Base<TeamPvcSelectionWindow>()
        .Method("InitShow", &TeamMatchSelectionWindow::InitShow);
    // The value only gives the static something to be initialised with; nothing here reads it.
    return true;
}();

}  // namespace Orvane

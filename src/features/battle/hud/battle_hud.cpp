/*
 * Connects the battle's windows to the code that opens them, and has to run before any of them is
 * asked for. Some are registered under a page of the UI manager; the battle, count-down and round
 * windows are handed over as functions that make a new window on every call. The boss strip is
 * bound to its package address, and the question before leaving goes to the warning window.
 */
#include "battle/hud/battle_hud.h"

#include "battle/flow/mod_battle.h"
#include "battle/hud/banners.h"
#include "battle/hud/battle_buff_info_window.h"
#include "battle/hud/battle_lessons.h"
#include "battle/hud/battle_ui_window.h"
#include "battle/hud/battle_warning_window.h"
#include "battle/hud/boss_message_bar.h"
#include "data/room/battle_door.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterBattleHud(UIManager& ui) {
    Package::Bind<BossMessageBar>("ui://BattleUI/CmptBossStrip");
    ui.Register<BattleWarningWindow>(EnforceWindowPage::BattleWarningWindow);
    ui.Register<BattleBuffInfoWindow>(EnforceWindowPage::BattleBuffInfoWindow);
    ui.Register<BattleGuideBubbleWindow>(EnforceWindowPage::BattleGuideBubbleWindow);
    BattleDoor::askToLeave = BattleWarningWindow::Ask;
    BattleWindows::battle = [] { return Ref<Window>(new BattleUIWindow()); };
    BattleWindows::countDown = [] { return Ref<Window>(new CountDownWindow()); };
    BattleWindows::round = [](int stage, int stages) { return Ref<Window>(new RoundWindow(stage, stages)); };
}

}  // namespace Orvane

/*
 * Ties each battle result window class to its page id in the UI manager; one of them is a
 * WindowPage, the other three are of the EnforceWindowPage kind.
 */
#include "battle/result/result_windows.h"

#include "battle/result/battle_end_window.h"
#include "battle/result/gold_end_window.h"
#include "battle/result/pvp_battle_end_window.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterResultWindows(UIManager& ui) {
    ui.Register<BattleEndNewWindow>(EnforceWindowPage::BattleEndNewWindow);
    ui.Register<BattleEndWindow>(WindowPage::BattleEndWindow);
    ui.Register<GoldCoinBattleEndWindow>(EnforceWindowPage::GoldCoinBattleEndWindow);
    ui.Register<PVPBattleEndWindow>(EnforceWindowPage::PVPBattleEndWindow);
}

}  // namespace Orvane

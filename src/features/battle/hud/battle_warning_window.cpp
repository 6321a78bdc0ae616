/*
 * Builds the question about giving up a running battle and carries out the answer. Ask packs text,
 * level id and confirm action into one argument and opens the window with it; SetData keeps that
 * argument and lets ChangeStyle pick the page from the level's stars and the price paid.
 * Confirming closes the window, posts the event and then runs the action.
 */
#include "battle/hud/battle_warning_window.h"

#include "battle/flow/mod_battle.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"

namespace Orvane {

void BattleWarningWindow::Ask() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    auto question = std::make_shared<BattleWarningWindowArg>();
    question->text = LocalizedDataTool::GetString(battle->secretRoom ? "SECRETAREA_QUIT" : "OUT_BATTLE");
    question->style = WarningStyle::ConfirmCancel;
    question->battleQuit = {true, battle->ConfigId()};
    // Looks the battle up again at the tap, since it may have ended while the question stood open.
    question->confirmCall = [] {
        if (ModBattle* running = ModBattle::Current()) running->Quit();
    };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BattleWarningWindow, question, true);
}

void BattleWarningWindow::OnInit() {
    Build("UIRes/WarningWindowA", "WarningWindowBattle");
    SetSortingOrder(3000);
    OnTap("OKButton2", &BattleWarningWindow::OnConfirmButton, "OnConfirmButton");
    OnTap("CancelButton", &BattleWarningWindow::OnCancelButton, "OnCancelButton");
    OnTap("btnClose", &BattleWarningWindow::Close, "Close");
}

void BattleWarningWindow::SetData(EventArgs* args) {
    auto* given = As<WarningWindowArg>(args);
    // With no fitting argument an empty one takes its place, so the confirm button can read
    // warningArg without a null check.
    warningArg = given ? std::static_pointer_cast<WarningWindowArg>(given->shared_from_this()) : std::make_shared<WarningWindowArg>();
    for (const char* text : {"Des", "text"}) Get(text)->SetText(warningArg->text);
    auto* about = dynamic_cast<BattleWarningWindowArg*>(given);
    ChangeStyle(about ? about->battleQuit.configId : 0);
}

void BattleWarningWindow::OnConfirmButton() {
    // This copy keeps the argument alive past CloseSelf for the two steps after it.
    auto arg = warningArg;
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::WarningConfirm, arg);
    if (arg->confirmCall) arg->confirmCall();
}

void BattleWarningWindow::ChangeStyle(int configId) {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(configId);
    bool hasStars = level && level->require1 > 0;
    std::vector<std::string> conditions;
    if (hasStars) conditions = {level->des1, level->des2, level->des3};
    // A level with only two descriptions filled in gets two rows.
    std::erase(conditions, "");
    Get<List>("starCondition")->Fill(conditions, [](Component& star, const std::string& words) {
        star.Get("condition")->SetText(LocalizedDataTool::GetString(words));
    });
    // Replaces the text that SetData put into Des, so it has to run after it.
    if (inBattleCost) {
        ClientRewardListTool::Items refund;
        for (auto [item, count] : inBattleCost->Refund()) refund.push_back(ClientRewardListTool::ShowItem(item, count));
        IconBase::Fill(*Get<List>("item"), refund, true, false);
        Get("Des")->SetText(LocalizedDataTool::GetString("QUIT_BATTLE_RETURN"));
    }
    // Price and stars give "all", price alone "return", stars alone "condition", neither "normal".
    Pages("type")->SetPage(inBattleCost ? hasStars ? "all" : "return" : hasStars ? "condition" : "normal");
}

SCRIPT_VALUE(BattleQuit, inBattle, configId)
SCRIPT_ARGS_OF(WarningWindowArg, BattleWarningWindowArg, battleQuit)

}  // namespace Orvane

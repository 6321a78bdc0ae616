/*
 * Shows the end of a coin battle: the boss's loss in percent, the coins, and the heroes that came
 * with them. SetData fills the whole window at once, then plays the victory movement on step 0.
 * Its end leads to OnPlayEnd, which adds the sign and turns to step 1; a tap turns there sooner.
 * The level found in SetData is kept for fighting again.
 */
#include "battle/result/gold_end_window.h"

#include <algorithm>

#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/mod_battle.h"
#include "battle/result/battle_ending.h"
#include "data/item/client_item_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

// Multiplies the sign's own scale: 0.5 becomes 50.
constexpr float coinSignScale = 100;

}  // namespace

void GoldCoinBattleEndWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipmentWindow", "UIRes/EquipIcon"}) AddPackage(package);
    Build("UIRes/BattleUI", "GoldCoinBattleEndWindow");
    OnTap("TriggerComponent", &GoldCoinBattleEndWindow::OnSkip, "OnSkip");
    OnTap("btnAgain", &GoldCoinBattleEndWindow::OnAgainFight, "OnAgainFight");
    OnTap("btnEnd", &GoldCoinBattleEndWindow::OnEndFight, "OnEndFight");
}

void GoldCoinBattleEndWindow::SetData(EventArgs* args) {
    isProtectWindow = true;
    HideControlsAndBars();
    auto* end = As<GoldBattleEndArg>(args);
    // Static, because `rewards` is a reference and may point here when there is no reward info.
    static const GameMessage::rewardsInfo none;
    const GameMessage::rewardsInfo& rewards = end && end->scenerewardinfo ? end->scenerewardinfo->rewards().normal() : none;
    auto coins = std::ranges::find(rewards.items(), CommonEnum::GoldId, [](const auto& item) { return static_cast<int>(item.id()); });
    Get("numCoin")->SetText(Grouped(coins == rewards.items().end() ? 0 : coins->nums()));
    Get("numHurt")->SetText(std::to_string(end ? end->bossBlood : 0) + "%");
    Get("loaderCoin")->SetIcon(UITool::GetResourceIcon("gold"));
    CenterLine(*ContentPane(), {"hurt", "numHurt"}, 360, 560, 12);
    CenterLine(*ContentPane(), {"loaderCoin", "numCoin"}, 360, 560, 12);
    // The result names the level; failing that, the running battle does. With neither it stays 0.
    levelId = end && end->sceneinfo ? static_cast<int>(end->sceneinfo->config_id()) : 0;
    if (const ModBattle* battle = ModBattle::Current(); battle && !levelId) levelId = battle->ConfigId();
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    Get("Cost")->SetText(level ? std::to_string(level->physical) : "");
    Pages("additional")->SetPage(rewards.heroes_size() > 0 ? "yes" : "no");
    IconBase::Fill(*Get<List>("itemList"), ClientRewardListTool::GetShowItemList(rewards.heroes()), true, true);
    Pages("step")->SetIndex(0);
    // The movement's callback holds a reference to the window, so `this` is still valid when it
    // ends.
    ContentPane()->GetTransition("easy_win")->Play([this, keep = Ref(this)] { OnPlayEnd(); });
}

void GoldCoinBattleEndWindow::OnHide() {
    EnforceWindow::OnHide();
    Get<Graph>("spineWin")->SetNativeObject(nullptr);
}

// Only the page turns; the movement isn't stopped, and OnPlayEnd later sets the same page once
// more.
void GoldCoinBattleEndWindow::OnSkip() {
    Pages("step")->SetIndex(1);
}

// The movement may end after the window was hidden. Without this check the sign would be put back
// into a holder that OnHide has emptied.
void GoldCoinBattleEndWindow::OnPlayEnd() {
    if (!IsShowing()) return;
    HideControlsAndBars();  // the last blows brought them back
    Ref<SceneObject> sign = UITool::CreateLocalizationSpine("UibattleWinLose", "a");
    if (sign) sign->SetScale(sign->Scale() * coinSignScale);
    Get<Graph>("spineWin")->SetNativeObject(sign ? std::make_shared<MaterialGoWrapper>(sign) : nullptr);
    Pages("step")->SetIndex(1);
}

void GoldCoinBattleEndWindow::OnAgainFight() {
    FightAgain(levelId);
}

// Leads to the main city by an event; the window doesn't close itself here.
void GoldCoinBattleEndWindow::OnEndFight() {
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod,
                                       std::make_shared<EventModTransmitArgs>(ModType::MainCity, WayBack(true)));
}

}  // namespace Orvane

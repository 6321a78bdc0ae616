/*
 * Shows two banners over the battle that take no touches. The countdown plays on opening, then
 * waits for OnLoadingBattleFinish, which plays its "end" transition; when that is over, OnFightEnd
 * is posted and the window removed. The round banner needs no event and goes when its transition
 * ends.
 */
#include "battle/hud/banners.h"

#include <fmt/format.h>

#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {

void Banner::Dispose() {
    StopCounting();
    SmartResWindow::Dispose();
}

void CountDownWindow::OnInit() {
    Build("UIRes/BattleUI", "BattleStartWindow");
    SetTouchable(false);
    ContentPane()->GetTransition("CountDown")->Play();
}

void CountDownWindow::OnShown() {
    events.On(MessageDefine::OnLoadingBattleFinish, this, &CountDownWindow::LoadingBattleFinish, "CountDownWindow.LoadingBattleFinish");
}

void CountDownWindow::LoadingBattleFinish() {
    ContentPane()->GetTransition("end")->Play([this] { OnCountDownOver(); });
}

void CountDownWindow::OnCountDownOver() {
    EventSystem::Instance()->PostEvent(MessageDefine::OnFightEnd);
    UIManager::Instance()->RemoveWindow(this);
}

void RoundWindow::OnInit() {
    Build("UIRes/BattleUI", "BattleRoundWindow");
    SetTouchable(false);
    // Wave 2 of 3 reads "2/3".
    Get("waveNumber")->SetText(fmt::format("{}/{}", curStage, roundCount));
    ContentPane()->GetTransition("round")->Play([this] { UIManager::Instance()->RemoveWindow(this); });
}

}  // namespace Orvane

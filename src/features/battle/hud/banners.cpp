/*
 * Runs the two announcement windows of a battle and keeps the count that IsShown reads. The
 * count-down window posts OnCountDownOver while it is being set up, then stays until
 * OnLoadingBattleFinish arrives. That event plays its closing transition, which ends in OnFightEnd
 * and the window's removal. The round window waits for no event and leaves when its single
 * transition ends.
 */
#include "battle/hud/banners.h"

#include <fmt/format.h>

#include "assets/resource_loader.h"
#include "battle/field/avatar_effects.h"
#include "platform/camera.h"
#include "platform/figure.h"
#include "toolkit/graph.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {

// The count drops on disposal as well as in the destructor, so a disposed window that something
// still refers to no longer counts as shown. Whichever comes second subtracts nothing, because the
// first has cleared the flag.
void Banner::Dispose() {
    StopCounting();
    SmartResWindow::Dispose();
}

void CountDownWindow::OnInit() {
    Build("UIRes/BattleUI", "BattleStartWindow");
    SetTouchable(false);
    SetSortingOrder(-1);  // what the player uses lies above it
    ShowSign();
    Component& content = *ContentPane();
    content.GetTransition("t1")->Play([this] {
        Ref<SceneObject> blaze = AvatarEffectCtrl::EffectInit(ResourceLoader::GetSkillEffectPrefab("ui_zhan_texiao"));
        if (blaze) Get<Graph>("pos")->SetNativeObject(std::make_shared<MaterialGoWrapper>(blaze));
    });
    content.GetTransition("CountDown")->Play();
    content.GetTransition("time")->Play([] {
        if (Camera* camera = Camera::Main()) camera->Shake("zhongji");
    });
    EventSystem::Instance()->PostEvent(MessageDefine::OnCountDownOver);
}

void CountDownWindow::ShowSign() {
    Ref<SceneObject> sign = UITool::CreateLocalizationSpine("UibattleStart", "animation");
    if (!sign) return;
    sign->Get<Figure>()->Play("animation", false);
    sign->SetScale({100, 100, 1});
    Get<Graph>("effects")->SetNativeObject(std::make_shared<MaterialGoWrapper>(sign));
}

void CountDownWindow::OnShown() {
    events.On(MessageDefine::OnLoadingBattleFinish, this, &CountDownWindow::LoadingBattleFinish, "CountDownWindow.LoadingBattleFinish");
}

void CountDownWindow::LoadingBattleFinish() {
    ContentPane()->GetTransition("end")->Play([this] { OnCountDownOver(); });
}

void CountDownWindow::OnCountDownOver() {
    // Unsubscribing comes first, so that nothing posted from here on can start the closing
    // transition again.
    events.Clear();
    EventSystem::Instance()->PostEvent(MessageDefine::OnFightEnd);
    UIManager::Instance()->RemoveWindow(this);
}

void RoundWindow::OnInit() {
    Build("UIRes/BattleUI", "BattleRoundWindow");
    SetTouchable(false);
    Get("waveNumber")->SetText(fmt::format("{}/{}", curStage, roundCount));
    ContentPane()->GetTransition("round")->Play([this] { UIManager::Instance()->RemoveWindow(this); });
}

}  // namespace Orvane

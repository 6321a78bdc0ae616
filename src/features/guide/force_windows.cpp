/*
 * Two guide overlays that point at a target and react to a tap on their trigger button. SetData
 * has to come first, as it stores what OnTouch uses: the first clicks the target and runs a
 * callback, the second posts a move to the main city with a page to open there.
 */
#include "guide/force_windows.h"

#include "data/story/guide_args.h"
#include "engine/game_engine.h"
#include "platform/log.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {

void ForceGuildMainCitySysWIndow::OnInit() {
    Build("UIRes/GuideWindow", "ForceGuildWIndow");
    OnTap("triggerButton", &ForceGuildMainCitySysWIndow::OnTouch, "OnTouch");
}

void ForceGuildMainCitySysWIndow::SetData(EventArgs* args) {
    auto* given = As<ForceGuildMainCitySysWIndowArgs>(args);
    if (!given) return;
    touched = given->touched;
    PointAt(FindIn(given->target), given->target.effect);
}

void ForceGuildMainCitySysWIndow::OnTouch() {
    if (Waits()) return;
    Ref<Object> thing = Thing();
    // The target and the callback are taken out before the window closes, so closing can't lose
    // them. The exchange also leaves touched empty, so a second tap can't run it again.
    auto next = std::exchange(touched, nullptr);
    CloseSelf();
    if (thing) thing->Click();
    if (next) next();
}

void ForceGuildBattleFinishWIndow::OnInit() {
    Build("UIRes/GuideWindow", "ForceGuildWIndow");
    OnTap("triggerButton", &ForceGuildBattleFinishWIndow::OnTouch, "OnTouch");
}

void ForceGuildBattleFinishWIndow::SetData(EventArgs* args) {
    auto* given = As<ForceGuildWIndowArgs>(args);
    if (!given) return;
    goWindow = PageNamed(given->goWin);
    // A page that isn't registered couldn't be opened after the move, so the main city window
    // takes its place.
    if (!UIManager::Instance()->IsRegistered(goWindow)) {
        LogSystem::Error("a lesson leads to a page that there isn't: {0}", given->goWin);
        goWindow = WindowPage::MainCityWindow;
    }
    PointAt(FindIn(given->target), given->target.effect);
}

void ForceGuildBattleFinishWIndow::OnTouch() {
    CloseSelf();
    auto way = std::make_shared<StoryFightEndArgs>();
    way->end = FightEndParam::ENTER_OTHERSYS;
    way->windowPage = goWindow;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, way));
}

}  // namespace Orvane

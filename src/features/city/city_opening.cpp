/*
 * Plays the city's opening as one timed routine. The constructor switches input off, hides names
 * and side panels and starts Play, which turns the view and lets the names in by groups. Play only
 * marks the end; the owner asks IsOver and destroys the object. The destructor brings everything
 * into its final state, so the opening can be cut short at any moment.
 */
#include "city/city_opening.h"

#include "assets/resource_loader.h"
#include "city/town.h"
#include "media/audio_manager.h"
#include "toolkit/graph.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {

CityOpening::CityOpening(Component& pane, Town& town) : pane(&pane), town(town) {
    UIManager::SetEnableInput(false);
    town.HideNames();
    for (const char* part : {"info_ToSide", "purse_ToSide", "left_ToSide"}) pane.Get<Object>(part)->SetAlpha(0);
    OpenGate();
    TiltedLook::Turn(0);
    routines.Start(Play());
}

CityOpening::~CityOpening() {
    // The tween would go on turning the view by itself if the opening ends before it does.
    if (coming) coming->Kill();
    // Input is switched for the whole UI, so it must come back even when the pane is already
    // disposed.
    UIManager::SetEnableInput(true);
    if (pane->IsDisposed()) return;
    town.ShowNames();
    for (const char* part : {"info_ToSide", "purse_ToSide", "left_ToSide"}) pane->Get<Object>(part)->SetAlpha(1);
    for (const char* part : {"doorSpine", "doorEffctSmoke"}) pane->Get<Graph>(part)->SetNativeObject(nullptr);
    ResourceLoader::ReleaseUISpine("MainCityDoor");
}

void CityOpening::OpenGate() {
    Ref<Figure> door = UITool::CreateSpine(ResourceLoader::GetUISpine("MainCityDoor"));
    // Without a door there is no smoke and no sound either, but the rest of the opening goes on.
    if (!door) return;
    door->Play("a", false);
    pane->Get<Graph>("doorSpine")->SetNativeObject(std::make_shared<MaterialGoWrapper>(&door->Owner()));
    constexpr float smokes = 5;
    UITool::CreatEffect(*pane->Get<Graph>("doorEffctSmoke"), "ui_zhucheng_effect_smoke", smokes);
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("openDoor");
}

Routine CityOpening::Play() {
    co_await EndOfFrame();
    town.ScrollTo(0.5f);
    co_await Seconds(2.3333333);
    constexpr float comes = 0.6666667f;
    if (Ref<Transition> enter = pane->FindTransition("MainAction001")) enter->Play();
    coming = Tweens::FromTo<float>(0, 1, comes, [](float part) { TiltedLook::Turn(part); });
    coming->SetEase(Ease::InOutQuad);
    // Just as long as the tween runs, so the camera is reset only after the turn. Counting the
    // waits alone, the first names come after about 3.07 seconds and the opening is over after
    // about 4.47.
    co_await Seconds(comes);
    Stage::Instance()->camera = {};
    co_await Seconds(0.06666667);
    co_await EndOfFrame();
    town.EnterNames({"PVPButton", "GamePlayButton", "StoryButton", "HeroButton"});
    Ref<Component> play = town.Button("GamePlayButton");
    UITool::CreatEffect(*play->Get<Graph>("effect"), "ui_zhujiemian_maoxian");
    UITool::CreatEffect(*play->Get<Graph>("effect2"), "ui_zhujiemian_maoxian_shangsheng", 3);
    co_await Seconds(0.16666667);
    co_await EndOfFrame();
    town.EnterNames({"PreRoomButton", "FriendButton", "CompositeButton", "LuckyButton"});
    co_await Seconds(0.13333334);
    co_await EndOfFrame();
    town.EnterNames({"MissionButton", "ShopButton", "MailButton", "NewsButton", "GodBeastButton"});
    co_await Seconds(0.1);
    co_await EndOfFrame();
    town.EnterNames({"LeaderButton", "CarnivalButton"});
    co_await Seconds(1);
    over = true;
}

}  // namespace Orvane

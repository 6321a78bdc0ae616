/*
 * Holds the scenery of the city: the table of entrances, layers that scroll at their own speeds,
 * drifting clouds and the figures on the buildings. The constructor notes layers and clouds with
 * their places in the layout. Refresh and ShowCarnival set the state of the buttons and fill them
 * with figures, of which Fill collects the moving ones. Update is meant for every frame: it
 * follows the width of the view, moves the clouds and poses the figures by turns. HideNames,
 * EnterNames and ShowNames let the opening hold the names back.
 */
#include "city/town.h"

#include <cmath>

#include "data/notice/notice_center.h"
#include "data/table_binding.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "toolkit/controller.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"

namespace Orvane {

TABLE_FIELDS(MainCityMoveData, id, name, speed)
TABLE_SET(MainCityMoveDataSet)

float MainCityMoveDataSet::GetMoveSpeed(const std::string& name) const {
    // A missing row costs only an error in the log; the layer then moves with a factor of 1.
    if (const MainCityMoveData* row = moveDatas.Find(name)) return row->speed;
    LogSystem::Error("no layer of the city is called {0}", name);
    return 1;
}

namespace {

// The button name is more than a key: it finds the component in the layout, identifies a tap, and
// is part of the figure names that Stand puts together.
constexpr Entrance entrances[] = {
    {.button = "StoryButton",
     .call = "OnJumpChapterWindowButton",
     .page = WindowPage::StoryMainWindow,
     .redDot = TBDotAllChapterBox,
     .lockable = false},
    {.button = "MissionButton", .call = "OnMissionButton", .page = WindowPage::MissionWindow, .redDot = TBDotAllMission},
    {.button = "CompositeButton", .call = "OnCombineButton", .page = WindowPage::HeroCombineWindow},
    {.button = "PreRoomButton", .call = "OnPreRoom", .popup = EnforceWindowPage::PreRoomPlatformWindow},
    {.button = "FriendButton", .call = "OnClickSocial", .page = WindowPage::SocialWindow, .redDot = LDotSocial},
    {.button = "LuckyButton",
     .call = "OnGacha",
     .page = WindowPage::GachaMainWindow,
     .redDot = TBDotAllGacha,
     .newMark = TBNewAllGachaPool},
    {.button = "GamePlayButton", .call = "OnMainMap", .page = WindowPage::MainMapWindow},
    {.button = "HeroButton",
     .call = "OnOpenHeroDevelopWindow",
     .page = WindowPage::HeroDevelopWindow,
     .redDot = LDotHeroPiece,
     .newMark = TBNewAllHeroEquip},
    {.button = "GodBeastButton",
     .call = "OnOpenGodBeast",
     .page = WindowPage::SpiritAnimalMainWindow,
     .redDot = TBDotAllGodBeastUpgrade,
     .newMark = LNewAllGodBeast},
    {.button = "LeaderButton",
     .call = "OnLeaderHeroDevelopWindow",
     .page = WindowPage::LeaderDevelopWindow,
     .redDot = TBDotAllLeaderSkillChange},
    {.button = "ShopButton", .call = "OnShop", .page = WindowPage::ShopWindow, .redDot = TBDotShop},
    {.button = "MailButton", .call = "OnMail", .popup = EnforceWindowPage::MailWindow, .redDot = LDotNewMail},
    {.button = "PVPButton", .call = "OnOpenPVP", .page = WindowPage::PVPChooseWindow},
    {.button = "NewsButton", .call = "OnOpenActivity", .page = WindowPage::ActivityWindow, .redDot = TBDotActivity, .lockable = false},
};

constexpr const char* carnival = "CarnivalButton";

// Null if the place is empty, holds something other than a wrapper, or has lost its target;
// callers have to check.
Figure* FigureIn(const Graph& place) {
    auto* held = dynamic_cast<MaterialGoWrapper*>(place.GetNativeObject().get());
    return held && held->Target() ? held->Target()->Get<Figure>() : nullptr;
}

bool InView(const Graph& place) {
    // Only the anchor of a figure is measured, so this margin keeps it moving while part of it may
    // still be seen. With a root 1000 wide, anchors between -200 and 1200 count as in view.
    constexpr float largest = 200;
    Vec2 at = place.LocalToRoot(Vec2());
    return at.x > -largest && at.x < Stage::Root()->Width() + largest;
}

}  // namespace

Town::Town(Component& pane) : view(pane.Get<Component>("MainView")) {
    const auto& speeds = Tables::Get<MainCityMoveDataSet>();
    for (const auto& [object, speed] : {std::pair{"sky", "BG_MOVE_SPEED"},
                                        {carnival, "CARNIVAL_MOVE_SPEED"},
                                        {"NewsButton", "ACTIVITY_MOVE_SPEED"},
                                        {"PreRoomButton", "TEAM_MOVE_SPEED"},
                                        {"MailButton", "MAIL_MOVE_SPEED"},
                                        {"CarnivalButton2", "LANTERN_MOVE_SPEED"}}) {
        // The list is empty only for the first entry, so just the sky is taken from the pane and
        // all others from the view. The sky must stay first.
        Ref<Object> layer = layers.empty() ? pane.Get<Object>(object) : view->Get<Object>(object);
        // The position in the layout is kept because Place reckons from it each time; shifts
        // therefore don't add up.
        layers.push_back({layer, layer->X(), speeds.GetMoveSpeed(speed)});
    }
    // Unlike the layers, clouds are looked up with Find, and one that the layout lacks is left
    // out.
    for (const auto& [cloud, speed] : {std::pair{"cloud1", 9.f}, {"cloud2", 6.f}})
        if (Ref<Object> found = pane.Find<Object>(cloud)) clouds.push_back({found, found->X(), speed});
    view->On(UIEvent::Scroll).Add(EventCallback([this](EventContext&) { Place(); }));
}

std::span<const Entrance> Town::Entrances() {
    return entrances;
}

void Town::ScrollTo(float wanted) {
    // Kept even when there is no scroll pane yet, so that Update can apply it later.
    part = wanted;
    if (view->Scroll()) view->Scroll()->SetPercX(part);
    Place();
}

/// In the middle of the way everything stands where the layout has it.
void Town::Place() {
    ScrollPane* pane = view->Scroll();
    if (!pane) return;
    // Half the distance that can be scrolled, and a way from -0.5 to 0.5. With content 3000 wide
    // in a view of 1000, room is 1000; at the right end a layer with speed 0.2 is shifted by 1000
    // * 0.5 * 0.2 = 100.
    float room = (pane->ContentSize().x - pane->ViewSize().x) / 2, way = pane->PercX() - 0.5f;
    // The position is taken over only while the width is the one Update last saw. After a change
    // of width the old part is still needed to restore the view.
    if (room > 0 && pane->ViewSize().x == width) part = pane->PercX();
    for (const Layer& layer : layers) layer.object->SetX(layer.x + (room > 0 ? room * way * layer.speed : 0));
}

/// Each place gets its figure once.
void Town::Fill(Component& button, const char* place, const std::function<Ref<SceneObject>()>& make) {
    Ref<Graph> graph = button.Get<Graph>(place);
    if (!graph->IsEmpty()) return;
    Ref<SceneObject> made = make();
    // The place stays empty then, and the next call tries again.
    if (!made) return;
    graph->SetNativeObject(std::make_shared<MaterialGoWrapper>(made));
    // Titles keep playing by themselves and don't join the list, since EnterNames starts
    // animations on them.
    if (std::string_view(place) == "titleSpine") return;
    // From now on it moves when it's its turn.
    if (Figure* figure = FigureIn(*graph)) figure->StopPlaying();
    moving.push_back(graph);
}

/// Boats and banners move all the time, but little: a frame draws only some of them anew, and none that is out of view.
void Town::Update() {
    constexpr size_t turns = 8;
    // Clouds drift from -800 to 1700 and begin again on the left. One laid out at 100 with speed 9
    // stands at 190 after 10 seconds and starts over after about 178.
    constexpr float left = -800, way = 2500;
    // Another screen shows the same part of the town.
    if (ScrollPane* pane = view->Scroll(); pane && pane->ViewSize().x != width) {
        // Set before ScrollTo, because Place compares the pane with it.
        width = pane->ViewSize().x;
        ScrollTo(part);
    }
    time += Clock::Delta();
    // In whole pixels, which leaves most frames without a new sky.
    for (const Layer& cloud : clouds) cloud.object->SetX(left + std::floor(std::fmod(cloud.x - left + time * cloud.speed, way)));
    // With 20 figures, turn 3 handles entries 3, 11 and 19, so each has its turn every eighth
    // frame. They are posed by the common time, so a figure that was skipped falls in with the
    // others again.
    turn = (turn + 1) % turns;
    for (size_t i = turn; i < moving.size(); i += turns)
        if (Figure* figure = FigureIn(*moving[i]); figure && InView(*moving[i])) figure->Pose("a", time);
}

void Town::Stand(Component& button, const std::string& figure) {
    Fill(button, "spine", [&] {
        return figure == "NewsButton" ? UITool::CreateLocalizationSpine("MainCityNewsButton", "a")
                                      : UITool::CreateSpine("MainCity" + figure, -1);
    });
    // For StoryButton the figure is MainCityStoryButton and its title MainCityStoryButton_title.
    Fill(button, "titleSpine", [&] { return UITool::CreateLocalizationSpine("MainCity" + figure + "_title", "b"); });
}

void Town::Refresh() {
    for (const Entrance& entrance : entrances) {
        Ref<Component> button = Button(entrance.button);
        bool locked = entrance.IsLocked(false);
        button->GetController("state")->SetIndex(locked ? 1 : 0);
        // A locked place gets no figure; the first refresh after it is unlocked fills it.
        if (!locked) Stand(*button, entrance.button);
    }
    // Reads the state that the loop above has just set, so it has to come after it.
    if (Ref<Component> lucky = Button("LuckyButton"); !lucky->GetController("state")->Index() && lucky->Get<Graph>("effect")->IsEmpty())
        UITool::CreatEffect(*lucky->Get<Graph>("effect"), "ui_zhujiemian_yidianyuan");
    if (Ref<Component> play = Button("GamePlayButton"); !play->GetController("state")->Index()) {
        Fill(*play, "spine2", [] { return UITool::CreateSpine("MainCityGamePlayButton2", -1); });
        // While names are hidden this effect is left to the opening, which creates it along with
        // the button's name. If the opening ends early, the refresh in MainCityWindow::Enter finds
        // the place empty and fills it.
        if (!namesHidden && play->Get<Graph>("effect")->IsEmpty())
            UITool::CreatEffect(*play->Get<Graph>("effect"), "ui_zhujiemian_maoxian");
    }
    Fill(*Button("CarnivalButton2"), "spine", [] { return UITool::CreateSpine("MainCityCarnival2", -1); });
}

void Town::ShowCarnival(bool on) {
    Ref<Component> balloon = Button(carnival);
    balloon->SetVisible(on);
    // The figures are made at the first showing; later the balloon is only hidden and shown with
    // them.
    if (on) Stand(*balloon, carnival);
}

namespace {

void SetNameShown(Component& button, bool shown) {
    for (const char* part : {"titleSpine", "title", "lockedName"}) button.Get<Object>(part)->SetVisible(shown);
}

}  // namespace

void Town::HideNames() {
    namesHidden = true;
    for (const Entrance& entrance : entrances) SetNameShown(*Button(entrance.button), false);
    // The balloon has no row in the table and needs a call of its own.
    SetNameShown(*Button(carnival), false);
}

// Leaves namesHidden set, so ShowNames still has its work to do at the end.
void Town::EnterNames(std::initializer_list<const char*> buttons) {
    for (const char* name : buttons) {
        Ref<Component> button = Button(name);
        SetNameShown(*button, true);
        if (Ref<Transition> enter = button->FindTransition("enter")) enter->Play();
        Figure* figure = FigureIn(*button->Get<Graph>("titleSpine"));
        // A button without a title figure, such as one still locked, has its name and transition
        // all the same.
        if (!figure) continue;
        figure->Play("a", false);
        figure->Queue("b", true);
    }
}

void Town::ShowNames() {
    // Does nothing unless HideNames came before. Names that have already entered are only set
    // visible again, without a second transition.
    if (!std::exchange(namesHidden, false)) return;
    for (const Entrance& entrance : entrances) SetNameShown(*Button(entrance.button), true);
    SetNameShown(*Button(carnival), true);
}

}  // namespace Orvane

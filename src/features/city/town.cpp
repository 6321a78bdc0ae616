#include "city/town.h"

#include "data/notice/notice_center.h"
#include "data/table_binding.h"
#include "engine/game_engine.h"
#include "platform/log.h"
#include "toolkit/controller.h"
#include "toolkit/graph.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"

namespace Orvane {

TABLE_FIELDS(MainCityMoveData, id, name, speed)
TABLE_SET(MainCityMoveDataSet)

float MainCityMoveDataSet::GetMoveSpeed(const std::string& name) const {
    if (const MainCityMoveData* row = moveDatas.Find(name)) return row->speed;
    LogSystem::Error("no layer of the city is called {0}", name);
    return 1;
}

namespace {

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

/// Each place gets its figure once.
template <class Make>
void Fill(Component& button, const char* place, Make make) {
    Ref<Graph> graph = button.Get<Graph>(place);
    if (!graph->IsEmpty()) return;
    if (Ref<SceneObject> figure = make()) graph->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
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
        Ref<Object> layer = layers.empty() ? pane.Get<Object>(object) : view->Get<Object>(object);
        layers.push_back({layer, layer->X(), speeds.GetMoveSpeed(speed)});
    }
    view->On(UIEvent::Scroll).Add(EventCallback([this](EventContext&) { Place(); }));
}

std::span<const Entrance> Town::Entrances() {
    return entrances;
}

void Town::ScrollTo(float part) {
    if (view->Scroll()) view->Scroll()->SetPercX(part);
    Place();
}

/// In the middle of the way everything stands where the layout has it.
void Town::Place() {
    ScrollPane* pane = view->Scroll();
    if (!pane) return;
    float room = (pane->ContentSize().x - pane->ViewSize().x) / 2, way = pane->PercX() - 0.5f;
    for (const Layer& layer : layers) layer.object->SetX(layer.x + (room > 0 ? room * way * layer.speed : 0));
}

void Town::Stand(Component& button, const std::string& figure) {
    Fill(button, "spine", [&] {
        return figure == "NewsButton" ? UITool::CreateLocalizationSpine("MainCityNewsButton", "a")
                                      : UITool::CreateSpine("MainCity" + figure, -1);
    });
    Fill(button, "titleSpine", [&] { return UITool::CreateLocalizationSpine("MainCity" + figure + "_title", "b"); });
}

void Town::Refresh() {
    for (const Entrance& entrance : entrances) {
        Ref<Component> button = Button(entrance.button);
        bool locked = entrance.IsLocked(false);
        button->GetController("state")->SetIndex(locked ? 1 : 0);
        if (!locked) Stand(*button, entrance.button);
    }
    if (Ref<Component> lucky = Button("LuckyButton"); !lucky->GetController("state")->Index() && lucky->Get<Graph>("effect")->IsEmpty())
        UITool::CreatEffect(*lucky->Get<Graph>("effect"), "ui_zhujiemian_yidianyuan");
    if (Ref<Component> play = Button("GamePlayButton"); !play->GetController("state")->Index()) {
        Fill(*play, "spine2", [] { return UITool::CreateSpine("MainCityGamePlayButton2", -1); });
        if (!GameEngine::Instance()->firstEnterMainCity && play->Get<Graph>("effect")->IsEmpty())
            UITool::CreatEffect(*play->Get<Graph>("effect"), "ui_zhujiemian_maoxian");
    }
    Fill(*Button("CarnivalButton2"), "spine", [] { return UITool::CreateSpine("MainCityCarnival2", -1); });
}

void Town::ShowCarnival(bool on) {
    Ref<Component> balloon = Button(carnival);
    balloon->SetVisible(on);
    if (on) Stand(*balloon, carnival);
}

namespace {

void SetNameShown(Component& button, bool shown) {
    for (const char* part : {"titleSpine", "title"}) button.Get<Object>(part)->SetVisible(shown);
}

}  // namespace

void Town::HideNames() {
    namesHidden = true;
    for (const Entrance& entrance : entrances) SetNameShown(*Button(entrance.button), false);
    SetNameShown(*Button(carnival), false);
}

void Town::EnterNames(std::initializer_list<const char*> buttons) {
    for (const char* name : buttons) {
        Ref<Component> button = Button(name);
        SetNameShown(*button, true);
        if (Ref<Transition> enter = button->FindTransition("enter")) enter->Play();
        auto* board = dynamic_cast<MaterialGoWrapper*>(button->Get<Graph>("titleSpine")->GetNativeObject().get());
        Figure* figure = board && board->Target() ? board->Target()->Get<Figure>() : nullptr;
        if (!figure) continue;
        figure->Play("a", false);
        figure->Queue("b", true);
    }
}

void Town::ShowNames() {
    if (!std::exchange(namesHidden, false)) return;
    for (const Entrance& entrance : entrances) SetNameShown(*Button(entrance.button), true);
    SetNameShown(*Button(carnival), true);
}

}  // namespace Orvane

/*
 * Runs the heroes' main page: a list of heroes, one standing figure and a panel for each tab.
 * Choose switches tabs by closing the old panel and opening the new one, and Redraw then fills the
 * current panel, the figure and the arrows from the server's data. The panels share the hero
 * through the GUID in shown, which Redraw replaces if its hero is gone. OnInit must build the
 * panels before OnShown connects them to server messages, and InitData resets the page for each
 * new visit. The pieces bag is a second mode that takes the panel's place without being a tab.
 */
#include "hero/hero_develop_window.h"

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/hero/collection_args.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/hero_awake_panel.h"
#include "hero/hero_equip_panel.h"
#include "hero/hero_info_panel.h"
#include "hero/hero_list_panel.h"
#include "hero/hero_piece_panel.h"
#include "hero/hero_train_panel.h"
#include "media/audio_manager.h"
#include "platform/random.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/image.h"
#include "toolkit/transition.h"
#include "ui/explain_windows.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_comment.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

using Tab = HeroDevelopWindow::Tab;

struct Way {
    // Compared with the name of the tapped button in OnTab, so it must match the name in the UI
    // package exactly.
    const char* button;
    Tab leadsTo;
};
// Two buttons lead to Info. FashionButton leads to the equipment; the wardrobe belongs to
// fashionButton with a small f, which OnInit connects to OnFashion.
constexpr std::array ways{Way{"DetailedButton", Tab::Info}, Way{"PropertyButton", Tab::Info}, Way{"DevelopButton", Tab::Train},
                          Way{"FashionButton", Tab::Equipment}, Way{"AwakenButton", Tab::Awake}};

/// What belongs to each tab, in their order.
struct View {
    // The key of the help page, and the transition that plays when Browse is entered or left.
    const char *help, *entering;
    const char* list;  ///< how much room the heroes take
};
// Choose and OnHelp index this with the tab's number, so a new tab needs a row here at its own
// place, or they would read the wrong row or past the end.
constexpr std::array views{View{"Hero", "AA04", "wide"}, View{"Hero", "AA02", "narrow"}, View{"heroUpgrade", "AA03", "long"},
                           View{"Equip", "AA02", "wide"}, View{"heroAwaken", "AA02", "narrow"}};
constexpr float figureMiddle = 208, browsedZoom = 1.15f;

}  // namespace

// The hall starts transparent, gets its picture after 0.04 seconds and fades in over 0.25. The
// dark ground is hidden only when the fade is complete, so the page has a background all the
// while.
void LightHall(Component& page, const std::string& picture) {
    Ref<Image> hall = page.Get<Image>("hall");
    hall->SetAlpha(0);
    Tweens::After(0.04f, [hall, picture, dark = page.Get("ground_FullScreen")] {
        hall->SetIcon(picture);
        hall->TweenFade(1, 0.25f)->OnComplete([dark] { dark->SetVisible(false); });
    })->For(&page);
}

void HeroPanel::OnTap(const Ref<Object>& button, std::string_view step, std::function<void()> action) {
    // The step's name is copied into the handler, because a string_view could outlive the text it
    // points to by the time of a tap.
    button->SetClick([this, step = std::string(step), action = std::move(action)](EventContext&) {
        // Holds the page until the step is over, as the action itself may close it.
        Ref<Object> keep = &page.Self();
        page.RunPanelStep(step, action);
    });
}

// The base class sees the window as a plain HeroPage; frame keeps its full type, so that panels
// can also switch tabs.
DevelopPanel::DevelopPanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)), frame(frame) {}

HeroDevelopWindow::HeroDevelopWindow() = default;
HeroDevelopWindow::~HeroDevelopWindow() = default;

void HeroDevelopWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/SkillIcon", "UIRes/MaterialIcon", "UIRes/EquipmentWindow"})
        AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "HeroDevelopWindow");
    // Read once, before any figure is placed. ShowFigure puts the holder back here each time, so
    // that the shift of one hero is not added to that of the next.
    figurePlace = Get("HeroInfoComponent/HeroSpine")->Position();
    heroes = std::make_unique<HeroListPanel>(*this, Get<Component>("HeroBagCompone"));
    pieces = std::make_unique<HeroPiecePanel>(*this, Get<Component>("HeroPieceList"), Get<Component>("HeroPieceInfo"),
                                              Get<Component>("SuccessfulSynthesis"));
    panels[Browse] = std::make_unique<HeroSummaryPanel>(*this, Get<Component>("HeroSummary"));
    panels[Info] = std::make_unique<HeroInfoPanel>(*this, Get<Component>("PropertyPage"));
    auto train = std::make_unique<HeroTrainPanel>(*this, Get<Component>("UpgradeButton"), Get<Component>("GradePromotion"),
                                                  Get<Component>("SkillUpgrading"));
    // A second, typed pointer to the panel that panels[Train] is about to own; it is valid as long
    // as that slot is not refilled.
    training = train.get();
    panels[Train] = std::move(train);
    panels[Equipment] =
        std::make_unique<HeroEquipPanel>(*this, Get<Component>("equipPage"), Get<Component>("equipBag"), Get<Component>("EquipSellWindow"));
    panels[Awake] = std::make_unique<HeroAwakePanel>(*this, Get<Component>("awakePage"));
    // All the tab buttons share one handler, which tells them apart by name.
    for (const Way& way : ways) OnTap(way.button, &HeroDevelopWindow::OnTab, "OnTab");
    OnTap("FanhuiFanhui", &HeroDevelopWindow::OnBack, "OnExitUI");
    OnTap("SelectButtonDown", &HeroDevelopWindow::OnNext, "OnClickNextHeroButton");
    OnTap("SelectButtonUp", &HeroDevelopWindow::OnPrevious, "OnClickBeforeHeroButton");
    OnTap("HeroInfoComponent/btnTouchVoice", &HeroDevelopWindow::OnTouchHero, "OnClickTouchVoiceAndAnim");
    OnTap("lockbutton", &HeroDevelopWindow::OnLock, "OnClickLockHero");
    OnTap("helpbutton", &HeroDevelopWindow::OnAssist, "OnClickChangeAssetHero");
    OnTap("SwitchButton", &HeroDevelopWindow::OnSwitch, "OnClickSwitchButton");
    OnTap("fashionButton", &HeroDevelopWindow::OnFashion, "OnClickFashionBtn");
    OnTap("quickOpen", &HeroDevelopWindow::OnMore, "OnClickQuickOpen");
    OnTap("quickMenu/quickClose", &HeroDevelopWindow::OnLess, "OnClickQuickClose");
    OnTap("quickMenu/CommentButton", &HeroDevelopWindow::OnComment, "OnClickCommentBtn");
    OnTap("quickMenu/EquipmentButton2", &HeroDevelopWindow::OnGear, "OnClickQuickOpenEquipmentButton");
    OnTap("quickMenu/CommonButton", &HeroDevelopWindow::OnCommon, "OnClickCommonBtn");
    OnTap("helpBtn", &HeroDevelopWindow::OnHelp, "OpenHelpWindow");
    OnTap("explainButton1", &HeroDevelopWindow::OnExplain, "OnClickGuidTrain");
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::GoldId);
    LightHall(*ContentPane(), "ui://HeroDevelopWindow/ground");
}

void HeroDevelopWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &HeroDevelopWindow::OnBack));
    // These casts are unchecked and rely on OnInit having put exactly these panel types into the
    // two slots.
    auto* gear = static_cast<HeroEquipPanel*>(panels[Equipment].get());
    auto* awaking = static_cast<HeroAwakePanel*>(panels[Awake].get());
    // These replies change what is shown but need no answer of their own, so a full redraw is
    // enough.
    for (auto event : {MessageDefine::Refresh_HeroPiece_Combine, MessageDefine::OnLevelEquipRet, MessageDefine::OnChangeAssistHeroRet,
                       MessageDefine::Refresh_Hero_AwakeMaterialSynthesis, MessageDefine::Refresh_Hero_Equip_Fashion})
        events.On(event, this, &HeroDevelopWindow::Redraw, "HeroDevelopWindow.RefreshEquip");
    events.On(MessageDefine::Synchronization_UI, this, &HeroDevelopWindow::OnSynchronised, "HeroDevelopWindow.QuickRefresh");
    events.On(MessageDefine::Refresh_Hero_Lock, this, &HeroDevelopWindow::OnLocked, "HeroDevelopWindow.OnLockHeroRet");
    events.On(MessageDefine::OnEquipEquipRet, gear, &HeroEquipPanel::OnWorn, "HeroDevelopWindow.OnEquipRefreshEquip");
    events.On(MessageDefine::OnUnEquipEquipRet, gear, &HeroEquipPanel::OnTakenOff, "HeroDevelopWindow.OnUnEquipRefreshEquip");
    events.On(MessageDefine::OnSellEquipRet, gear, &HeroEquipPanel::OnSold, "HeroDevelopWindow.RefreshSellBags");
    events.On(MessageDefine::OnBuyBagExternRefreshUI, heroes.get(), &HeroListPanel::OnExtended, "HeroDevelopWindow.RefreshHeroCount");
    events.On(MessageDefine::OnBuyEquipBagExternRefreshUI, gear, &HeroEquipPanel::OnExtended, "HeroDevelopWindow.RefreshEquipCount");
    // A new level and a new star are handled alike by the training panel.
    for (auto event : {MessageDefine::Refresh_Hero_LvUp, MessageDefine::Refresh_Hero_StartUp})
        events.On(event, training, &HeroTrainPanel::OnRaised, "HeroDevelopWindow.RefreshHeroLvUp");
    events.On(MessageDefine::Refresh_Hero_Awake, awaking, &HeroAwakePanel::OnAwakened, "HeroDevelopWindow.RefreshHeroAwake");
    events.On(MessageDefine::Refresh_Hero_Awake_End, awaking, &HeroAwakePanel::OnResultClosed, "HeroDevelopWindow.OnAwakeHeroEnd");
    events.On(MessageDefine::HeroPiece_Combine, pieces.get(), &HeroPiecePanel::OnCombined, "HeroDevelopWindow.RefreshHeroNew");
    events.On(MessageDefine::On_Exit_HeroFashionWin, this, &HeroDevelopWindow::OnFashionClosed,
              "HeroDevelopWindow.RefreshExitHeroFasionWin");
    events.On(MessageDefine::On_Change_HeroInFashionWin, this, &HeroDevelopWindow::OnFashionTurned,
              "HeroDevelopWindow.RefreshHeroInFashionWin");
    for (const char* button : {"DetailedButton", "FashionButton"}) RegNoticeNew(Get<Component>(button).Get(), LNewAllEquip);
    RegNoticeDot(Get<Component>("SwitchButton").Get(), LDotHeroPiece);
    SetUpdateNotice();
    // Nobody hears the wardrobe close while the page is away.
    bool dressing = UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::HeroFashionWindow);
    Pages("skin")->SetPage(dressing ? "open" : "close");
    Redraw();
}

void HeroDevelopWindow::InitData(EventArgs* args) {
    toShop = false;
    pieces->Drop();
    // Tab, bag and quick menu go back to their first state before the list is loaded and a hero is
    // picked from it.
    Choose(Browse);
    ShowHeroes();
    OnLess();
    heroes->ShowAll();
    heroes->Reload();
    auto* test = As<TestStagegMsg>(args);
    // With no hero shown and no figure remembered, ShowHero takes even the hero of the last visit
    // as a new one: the voice plays, the figure is built again, and enters gives it the slow
    // entrance.
    shown = 0;
    figure.clear();
    enters = true;
    // A hero named by the arguments comes first; a GUID of 0 means none, and the first in the list
    // is taken.
    ShowHero(test && test->heroGuid ? test->heroGuid : heroes->First());
    heroes->ScrollTo(shown);
    ContentPane()->GetTransition("AA01")->Play();
    if (test && !test->isImmediate) test->SetOfUIProcess(*this);
}

void HeroDevelopWindow::Refresh() {
    if (!ContentPane()) return;
    Redraw();
    // Set by OnFashionClosed when the wardrobe closes with arguments. The flag is cleared as it is
    // read, so the wardrobe opens again once and not at every refresh.
    if (std::exchange(toShop, false)) OnFashion();
}

Ref<NormalHero> HeroDevelopWindow::Hero() const {
    return ServerData<ServerHeroData>().GetNormalHero(shown);
}

void HeroDevelopWindow::ShowHero(int64_t guid) {
    // The voice greets a change of hero, not a second tap on the same one, and stays silent while
    // training.
    if (std::exchange(shown, guid) != guid)
        if (Ref<NormalHero> hero = Hero(); hero && tab != Train) UITool::PlayHeroVoice(hero->GetConfigId());
    Redraw();
}

void HeroDevelopWindow::Tapped(const Ref<NormalHero>& hero) {
    // A tap counts as having seen the hero, so the mark for new ones goes in both cases below.
    ServerData<ServerHeroData>().RemoveNewHero(hero->GetGUID());
    if (Training()) training->Place(hero);
    else ShowHero(hero->GetGUID());
}

void HeroDevelopWindow::Redraw() {
    if (!ContentPane()) return;
    // The list is loaded first, because First, PlaceOf and Count below all answer from it.
    heroes->Reload();
    // The shown hero can be gone after a server reply; the first in the list then takes its place.
    // The hero is looked up again afterwards, and may still be null if the roster is empty.
    if (!Hero()) shown = heroes->First();
    Ref<NormalHero> hero = Hero();
    Pages("hero")->SetPage(hero ? "some" : "none");
    bool showsPieces = Pages("bag")->Page() == "pieces";
    // The awake panel may answer Show by choosing Info and calling Redraw itself. The lines below
    // read the tab afresh, so the rest of this run agrees with the new one.
    if (showsPieces) pieces->Show(hero);
    else if (hero) panels[static_cast<size_t>(tab)]->Show(hero);
    ShowUnit();
    int place = heroes->PlaceOf(shown);
    // Turning makes sense only for a hero who is in the list, outside the pieces and outside
    // training. Of three heroes, the one at place 0 gets only the Down button and the one at place
    // 2 only the Up button.
    bool turns = !showsPieces && tab != Train && place >= 0;
    Get("AwakenButton/lock")->SetVisible(!HeroAwakePanel::IsOpen());
    Get("SelectButtonUp")->SetVisible(turns && place > 0);
    Get("SelectButtonDown")->SetVisible(turns && place + 1 < heroes->Count());
}

/// Everything is new, so nobody stays chosen as food.
void HeroDevelopWindow::OnSynchronised() {
    training->Empty();
    static_cast<HeroEquipPanel&>(*panels[Equipment]).OnSynchronised();
    Redraw();
}

void HeroDevelopWindow::ShowStars(Component& stars, int star, bool awake, float middle) {
    stars.GetController("star")->SetIndex(star);
    stars.GetController("awake")->SetPage(awake ? "yes" : "no");
    // Each star moves the row 14 to the left, which keeps it centred: with a middle of 232, five
    // stars begin at 162 and one star at 218.
    stars.SetX(middle - 14 * static_cast<float>(star));
}

// Draws name, class, stars and figure for the shown hero, or in the pieces bag for the hero that
// the pieces promise. Texts and buttons are renewed at each call, the figure only when its key
// differs.
void HeroDevelopWindow::ShowUnit() {
    Ref<NormalHero> hero = Hero();
    const HeroMainTableData* row = hero ? hero->heroMain : nullptr;
    int star = hero ? hero->GetStar() : 0, fashion = hero ? hero->GetFashionId() : 0;
    if (Pages("bag")->Page() == "pieces") {
        row = pieces->Promised(star);
        // A promised hero is not the shown one, whose dress must not be carried over.
        fashion = 0;
    }
    Get("HeroInfoComponent")->SetVisible(row != nullptr);
    if (!row) return;
    auto info = Get<Component>("HeroInfoComponent");
    info->Get("HeroName")->SetText(LocalizedDataTool::GetString(row->name));
    info->GetController("c1")->SetIndex(row->colorQuality);
    info->Get("class")->SetText(LocalizedDataTool::GetString("HERO_QUALITY" + std::to_string(row->colorQuality)));
    auto stars = info->Get<Component>("Star");
    constexpr float roomForClass = 24;
    ShowStars(*stars, star, row->IsAwakened(), figureMiddle + roomForClass);
    // Has to follow ShowStars, which has just moved the stars: at 162, a label 40 wide is put at
    // 114, leaving a gap of 8.
    info->Get("class")->SetX(stars->X() - info->Get("class")->Width() - 8);
    if (hero) {
        Get<Button>("lockbutton")->SetSelected(hero->IsLocked());
        Get<Button>("helpbutton")->SetSelected(hero->IsAssistHero());
    }
    bool ofPieces = Pages("bag")->Page() == "pieces", onlyShadow = ofPieces && pieces->Lacks();
    std::string moves = ofPieces ? ConstantDataTool::GetStrVal("hero_piece_spine") : "a";
    // The key holds everything that changes the drawing. The shadow is part of it, so that the
    // same hero is drawn anew once enough pieces are there.
    std::string now =
        row->animID + "/" + std::to_string(row->id) + "/" + std::to_string(fashion) + "/" + moves + (onlyShadow ? "/shadow" : "");
    // An unchanged figure keeps its running animation; without this, each server reply would make
    // it pop up again.
    if (std::exchange(figure, now) == now) return;
    auto holder = info->Get<Graph>("HeroSpine");
    ShowFigure(*holder, figurePlace, *row, fashion, figureScale);
    // The first figure after InitData grows for 0.5 seconds with an overshoot and fades in; later
    // ones take 0.2 and are opaque at once. The comparisons with 0.2 below tell these two cases
    // apart.
    float slowly = std::exchange(enters, false) ? 0.5f : 0.2f;
    holder->SetScale(0.6f, 0.6f);
    holder->TweenScale({Zoom(), Zoom()}, slowly)->SetEase(slowly > 0.2f ? Ease::OutBack : Ease::OutQuad);
    holder->SetAlpha(slowly > 0.2f ? 0 : 1);
    if (slowly > 0.2f) holder->TweenFade(1, slowly);
    Figure* unit = Standing();
    // Not every skeleton need have this animation, so it is looked up before it is played.
    if (unit && unit->GetData()->Find(moves)) unit->Play(moves, true);
    if (unit && onlyShadow) unit->SetFill({22, 26, 74, 255}, 0.92f);
}

// Depends on the tab, so Choose must have set the new one before asking. Browse gives 1.15, Info
// and Awake 1.15 times the hero_info_scale constant, and the other tabs 1.
float HeroDevelopWindow::Zoom() const {
    if (tab == Info || tab == Awake) return browsedZoom * ConstantDataTool::GetFloatVal("hero_info_scale");
    return tab == Browse ? browsedZoom : 1;
}

// Null if the holder is empty, holds something other than a wrapped figure, or its target is gone;
// callers have to check.
Figure* HeroDevelopWindow::Standing(Graph& holder) {
    auto shownFigure = std::dynamic_pointer_cast<MaterialGoWrapper>(holder.GetNativeObject());
    return shownFigure && shownFigure->Target() ? shownFigure->Target()->Get<Figure>() : nullptr;
}

Figure* HeroDevelopWindow::Standing() const {
    return Standing(*Get<Graph>("HeroInfoComponent/HeroSpine"));
}

void HeroDevelopWindow::ShowFigure(Graph& holder, Vec2 place, const HeroMainTableData& row, int fashion, float scale) {
    // No dress found for the fashion, as may be with 0, means skin 0.
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashion);
    holder.SetPosition(place);  // heroes stand a little differently
    // A drawingScale of 0 or less counts as 1. The product loses its fraction: a scale of 101 with
    // a drawingScale of 1.5 gives 151.
    UITool::CreateHeroSprine(holder, row.id, row.animID, dress ? dress->spineSort : 0,
                             static_cast<int>(scale * (row.drawingScale > 0 ? row.drawingScale : 1)), 0);
}

Ref<Graph> HeroDevelopWindow::EffectPlace() const {
    return Get<Graph>("HeroInfoComponent/effect");
}

void HeroDevelopWindow::React(const std::vector<std::string>& animations) {
    React(*Get<Graph>("HeroInfoComponent/HeroSpine"), animations);
}

// Plays one of the given animations at random, once, and then returns to the idle "a". The list is
// taken by value because names that this skeleton lacks are struck from it.
void HeroDevelopWindow::React(Graph& holder, std::vector<std::string> animations) {
    Figure* moving = Standing(holder);
    // Only an idle figure reacts, so one reaction is not cut off by the next.
    if (!moving || moving->Playing() != "a") return;
    std::erase_if(animations, [&](const std::string& name) { return !moving->GetData()->Find(name); });
    if (animations.empty()) return;
    moving->Play(Random::OneOf(animations), false);
    moving->Queue("a", true);
}

void HeroDevelopWindow::OnTouchHero() {
    Ref<NormalHero> hero = Hero();
    Figure* unit = Standing();
    // A figure that is still reacting swallows the tap, which keeps the voice from starting over.
    // With no figure standing the voice is still heard.
    if (!hero || Pages("bag")->Page() == "pieces" || (unit && unit->Playing() != "a")) return;
    if (tab != Train) UITool::PlayHeroVoice(hero->GetConfigId());
    React({"b"});
}

void HeroDevelopWindow::OnTab(EventContext& context) {
    auto way = std::ranges::find(ways, context.sender->name, &Way::button);
    int chosen = way == ways.end() ? tab : way->leadsTo;
    // CanShow has told the player the reason by now; the page just stays on its tab.
    if (chosen == Awake && !static_cast<HeroAwakePanel&>(*panels[Awake]).CanShow(Hero())) chosen = tab;
    Choose(chosen);
    Redraw();
}

// Switches the tab without drawing the new panel's content; callers that change the tab follow up
// with Redraw where it is needed.
void HeroDevelopWindow::Choose(int newTab) {
    int before = std::exchange(tab, newTab);
    for (const char* pages : {"tab", "path"}) Pages(pages)->SetIndex(tab);
    // The indices above are set in any case, but choosing the same tab again must not close and
    // reopen its panel, which would lose what the player has picked there.
    if (before == tab) return;
    const View& view = views[static_cast<size_t>(tab)];
    Get<Component>("HeroBagCompone")->GetController("type")->SetPage(view.list);
    Get("HeroInfoComponent/HeroSpine")->TweenScale({Zoom(), Zoom()}, 0.25f);
    if (before == Browse || tab == Browse) ContentPane()->GetTransition(view.entering)->Play();
    // The old panel closes before the new one opens, and both after tab has changed, so either of
    // them sees the new tab if it asks the window.
    panels[static_cast<size_t>(before)]->Close();
    panels[static_cast<size_t>(tab)]->Open();
    heroes->ScrollTo(shown);
}

void HeroDevelopWindow::OnBack() {
    // Each step back undoes one layer: first the quick menu, then whatever the pieces or the
    // current panel have open, then the tab or the pieces bag. Only the plain hero list in Browse
    // leaves the page.
    if (Pages("BtnMaskCtrl")->Page() == "ON") return OnLess();
    if (pieces->Back() || panels[static_cast<size_t>(tab)]->Back()) return;
    if (Pages("bag")->Page() == "heroes" && tab == Browse) return LeavePage();
    ShowHeroes();
    Choose(Browse);
    Redraw();
}

void HeroDevelopWindow::LeavePage() {
    ServerData<ServerHeroData>().ClearNewHero();
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
    UIManager::Instance()->OpenBackWindowPage(this);
}

void HeroDevelopWindow::OnNext() {
    // Redraw hides this button on the last hero and the other one on the first, so the neighbour
    // asked for is in the list.
    ShowHero(heroes->At(heroes->PlaceOf(shown) + 1));
}
void HeroDevelopWindow::OnPrevious() {
    ShowHero(heroes->At(heroes->PlaceOf(shown) - 1));
}

void HeroDevelopWindow::OnLock() {
    Ref<NormalHero> hero = Hero();
    if (!hero) return;
    Get<Button>("lockbutton")->SetSelected(hero->IsLocked());  // until the server has said so
    // Asks for the opposite of the present state. The reply comes in through OnLocked, whose
    // Redraw sets the button to the new one.
    SendMsgSetLockHero(shown, !hero->IsLocked());
}

void HeroDevelopWindow::OnLocked() {
    if (Ref<NormalHero> hero = Hero()) UIManager::Instance()->ShowPopWarningByIndex(hero->IsLocked() ? "HERO_LOCK" : "HERO_UNLOCK");
    Redraw();
}

void HeroDevelopWindow::OnAssist() {
    Ref<NormalHero> hero = Hero();
    if (!hero) return;
    // The tap may have toggled the button, so it is set back to the real state; the server's reply
    // redraws it.
    Get<Button>("helpbutton")->SetSelected(hero->IsAssistHero());
    // The assist hero can only be replaced by choosing another, not switched off here.
    if (hero->IsAssistHero()) return UIManager::Instance()->ShowPopWarningByIndex("SET_AS_ASSITHERO");
    SendMsgSetAssistHero(shown);
}

void HeroDevelopWindow::ShowHeroes() {
    Pages("bag")->SetPage("heroes");
}

void HeroDevelopWindow::OnSwitch() {
    if (Pages("bag")->Page() == "pieces") {
        ShowHeroes();
    } else {
        // Checked before anything changes, so without pieces the player stays on the tab and bag
        // of before.
        if (!HeroPiecePanel::HasPieces()) return UIManager::Instance()->ShowPopWarningByIndex("NOT_HAVE_HERO_PIECE");
        // The pieces are shown over Browse; the panel of any other tab is closed first.
        Choose(Browse);
        Pages("bag")->SetPage("pieces");
    }
    Redraw();
}

void HeroDevelopWindow::OnMore() {
    Get<Component>("quickMenu")->GetController("side")->SetPage(tab == Browse ? "right" : "left");  // above its button
    Pages("BtnMaskCtrl")->SetPage("ON");
}

void HeroDevelopWindow::OnLess() {
    Pages("BtnMaskCtrl")->SetPage("OFF");
}

void HeroDevelopWindow::OnComment() {
    OnLess();
    if (Ref<NormalHero> hero = Hero()) GetHeroComment(hero->GetConfigId(), hero);
}

void HeroDevelopWindow::OnCommon() {
    UIManager::Instance()->ShowPopWarningByIndex("FUNCTION_LOCK");
}

void HeroDevelopWindow::OnGear() {
    OnLess();
    Choose(Equipment);
    Redraw();
}

void HeroDevelopWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow(views[static_cast<size_t>(tab)].help);
}

void HeroDevelopWindow::OnExplain() {
    std::vector<std::string> gear{"4200000,Equip", "4200001,EquipUp"}, raising{"4200010,HeroLv", "4200011,HeroStar", "4200012,HeroSkill"};
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PicExplainWindow,
                                             std::make_shared<PicExplainWindowArgs>(tab == Equipment ? gear : raising));
}

std::shared_ptr<EventArgs> HeroDevelopWindow::WhoIsDressed() const {
    auto args = std::make_shared<HeroFashionArgs>();
    args->heroBase = Hero();
    // A place outside the list gives 0, which is no hero's GUID, so these flags tell the wardrobe
    // whether it can turn either way.
    args->previous = heroes->At(heroes->PlaceOf(shown) - 1) != 0;
    args->next = heroes->At(heroes->PlaceOf(shown) + 1) != 0;
    return args;
}

void HeroDevelopWindow::OnFashion() {
    if (!Hero()) return;
    Choose(Browse);  // there the wardrobe has its place
    Pages("skin")->SetPage("open");
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, WhoIsDressed());
}

void HeroDevelopWindow::OnFashionClosed(EventArgs* args) {
    Pages("skin")->SetPage("close");
    // Closing with arguments asks for the wardrobe to come back at the page's next Refresh.
    toShop = args != nullptr;
    Redraw();
}

void HeroDevelopWindow::OnFashionTurned(EventArgs* args) {
    auto* next = As<BoolArg>(args);
    if (!next) return;
    // True steps to the next hero and false to the previous one; at either end the hero stays.
    if (int64_t other = heroes->At(heroes->PlaceOf(shown) + (next->boolValue ? 1 : -1))) ShowHero(other);
    if (EnforceWindow* wardrobe = UIManager::Instance()->FindEnforce(EnforceWindowPage::HeroFashionWindow))
        wardrobe->SetData(WhoIsDressed().get());
}

}  // namespace Orvane

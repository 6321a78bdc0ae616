/*
 * Holds together the hero list, the piece list and four tab panels around one chosen hero, kept as
 * an id and looked up in the server's data whenever it is needed. Taps change the id or the tab,
 * or send a request; most server messages end in Redraw, which reloads the list, mends the choice
 * and draws the open tab. OnInit has to come first, since the other methods use the panels it
 * makes.
 */
#include "hero/hero_develop_window.h"

#include "data/common_args.h"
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
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {

// Both are defined here and not in the header, because the header only declares the list, piece
// and train panels, and a unique_ptr needs the full type to delete what it owns.
HeroDevelopWindow::HeroDevelopWindow() = default;
HeroDevelopWindow::~HeroDevelopWindow() = default;

void HeroDevelopWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/SkillIcon", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "HeroDevelopWindow");
    // Taken from the layout before any figure is drawn, so that ShowFigure can put the holder back
    // to it.
    figurePlace = Get("figure")->Position();
    heroes = std::make_unique<HeroListPanel>(*this, Get<Component>("heroes"));
    pieces = std::make_unique<HeroPiecePanel>(*this, Get<Component>("pieces"));
    panels[Info] = std::make_unique<HeroInfoPanel>(*this, Get<Component>("info"));
    auto train = std::make_unique<HeroTrainPanel>(*this, Get<Component>("train"), Get<Component>("result"));
    // The plain pointer is taken before the move below empties train. The panel is owned by the
    // array, so training is valid for as long as that slot is left alone.
    training = train.get();
    panels[Train] = std::move(train);
    panels[Equipment] = std::make_unique<HeroEquipPanel>(*this, Get<Component>("equipment"));
    panels[Awake] = std::make_unique<HeroAwakePanel>(*this, Get<Component>("awake"));
    // The four tabs share one handler, which tells them apart by the sender's name.
    for (const char* button : {"tabInfo", "tabTrain", "tabEquip", "tabAwake"}) OnTap(button, &HeroDevelopWindow::OnTab, "OnTab");
    OnTap("btnBack", &HeroDevelopWindow::OnBack, "OnExitUI");
    OnTap("btnNext", &HeroDevelopWindow::OnNext, "OnClickNext");
    OnTap("btnPrevious", &HeroDevelopWindow::OnPrevious, "OnClickBefore");
    OnTap("btnLock", &HeroDevelopWindow::OnLock, "OnClickLockHero");
    OnTap("btnAssist", &HeroDevelopWindow::OnAssist, "OnClickChangeAssetHero");
    OnTap("btnSwitch", &HeroDevelopWindow::OnSwitch, "OnClickSwitchButton");
    OnTap("btnFashion", &HeroDevelopWindow::OnFashion, "OnClickFashionBtn");
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::GoldId);
}

void HeroDevelopWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &HeroDevelopWindow::OnBack));
    // These messages need no answer of their own, only a fresh drawing of what the server's data
    // now says.
    for (auto event : {MessageDefine::Synchronization_UI, MessageDefine::Refresh_HeroPiece_Combine, MessageDefine::OnEquipEquipRet, MessageDefine::OnUnEquipEquipRet,
                       MessageDefine::OnLevelEquipRet, MessageDefine::OnSellEquipRet, MessageDefine::OnChangeAssistHeroRet, MessageDefine::Refresh_Hero_AwakeMaterialSynthesis,
                       MessageDefine::OnBuyBagExternRET, MessageDefine::OnBuyEquipBagExternRET, MessageDefine::Refresh_Hero_Equip_Fashion})
        events.On(event, this, &HeroDevelopWindow::Redraw, "HeroDevelopWindow.QuickRefresh");
    events.On(MessageDefine::Refresh_Hero_Lock, this, &HeroDevelopWindow::OnLocked, "HeroDevelopWindow.RefreshHeroLock");
    for (auto event : {MessageDefine::Refresh_Hero_LvUp, MessageDefine::Refresh_Hero_StartUp})
        events.On(event, training, &HeroTrainPanel::OnRaised, "HeroDevelopWindow.RefreshHeroLvUp");
    // The array holds base pointers. The cast holds because OnInit puts a HeroAwakePanel in this
    // slot and nothing replaces it.
    events.On(MessageDefine::Refresh_Hero_Awake, static_cast<HeroAwakePanel*>(panels[Awake].get()), &HeroAwakePanel::OnAwakened, "HeroDevelopWindow.RefreshHeroAwake");
    events.On(MessageDefine::HeroPiece_Combine, pieces.get(), &HeroPiecePanel::OnCombined, "HeroDevelopWindow.RefreshNewHero");
    Refresh();
    SetUpdateNotice();
}

// Starts the page at the info tab and the hero list, without drawing. The panels must exist
// already, since Choose may close one and open another.
void HeroDevelopWindow::InitData(EventArgs*) {
    Choose(Info);
    Pages("bag")->SetPage("heroes");
}

void HeroDevelopWindow::Refresh() {
    if (!ContentPane()) return;
    heroes->Reload();
    if (!Hero()) shown = heroes->First();
    Redraw();
}

Ref<NormalHero> HeroDevelopWindow::Hero() const {
    return ServerData<ServerHeroData>().GetNormalHero(shown);
}

// The voice plays only when the choice really changes, and not on the training tab. The "new" mark
// goes even if the same hero is tapped again, and before Redraw, because the list asks for it
// while drawing.
void HeroDevelopWindow::ShowHero(int64_t guid) {
    if (shown != guid) {
        shown = guid;
        if (Ref<NormalHero> hero = Hero(); hero && tab != Train) UITool::PlayHeroVoice(hero->GetConfigId());
    }
    ServerData<ServerHeroData>().RemoveNewHero(guid);
    Redraw();
}

// Training gives a panel only while its tab is open, so the same tap places a hero there and
// chooses one everywhere else.
void HeroDevelopWindow::Tapped(const Ref<NormalHero>& hero) {
    if (Training()) training->Place(hero);
    else ShowHero(hero->GetGUID());
}

void HeroDevelopWindow::Redraw() {
    if (!ContentPane()) return;
    heroes->Reload();
    // A hero that has left the roster gives way to the first in the list, hence the Reload before.
    // One merely hidden by the filter stays chosen, since Hero asks the server's data and not the
    // list.
    if (!Hero()) shown = heroes->First();
    Ref<NormalHero> hero = Hero();
    Pages("hero")->SetPage(hero ? "some" : "none");
    ShowUnit();
    // Only the open tab is drawn. The others may be out of date until OnTab chooses them and
    // redraws.
    if (hero) panels[static_cast<size_t>(tab)]->Show(hero);
    if (Pages("bag")->Page() == "pieces") pieces->Show(hero);
    // The place is -1 when the filter hides the hero, and then neither arrow shows. Among 5
    // heroes, place 0 has only "next" and place 4 only "previous".
    int place = heroes->PlaceOf(shown);
    Get("btnPrevious")->SetVisible(place > 0);
    Get("btnNext")->SetVisible(place >= 0 && place + 1 < heroes->Count());
}

void HeroDevelopWindow::ShowUnit() {
    Ref<NormalHero> hero = Hero();
    if (!hero || !hero->heroMain) return;
    Get("heroName")->SetText(LocalizedDataTool::GetString(hero->heroMain->name));
    Pages("star")->SetIndex(hero->GetStar());
    Pages("quality")->SetIndex(hero->heroMain->colorQuality);
    Get<Button>("btnLock")->SetSelected(hero->IsLocked());
    Get<Button>("btnAssist")->SetSelected(hero->IsAssistHero());
    // Model and dress together make the key. Redraw runs after many messages, and the figure is
    // created again only when one of the two has changed.
    std::string now = hero->heroMain->animID + "/" + std::to_string(hero->GetFashionId());
    if (now == figure) return;
    figure = now;
    ShowFigure(*hero->heroMain, hero->GetFashionId());
}

void HeroDevelopWindow::ShowFigure(const HeroMainTableData& row, int fashion) {
    constexpr float usualScale = 110;
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashion);
    auto holder = Get<Graph>("figure");
    holder->SetPosition(figurePlace);  // heroes stand a little differently
    // Without a dress row the sort is 0. The scale is cut to a whole number: a drawingScale of 1.5
    // gives 165.
    UITool::CreateHeroSprine(*holder, row.id, row.animID, dress ? dress->spineSort : 0, static_cast<int>(usualScale * row.drawingScale), 0);
}

void HeroDevelopWindow::Celebrate(const std::string& effect) {
    UITool::CreatEffect(*Get<Graph>("effect"), effect, 2.5f);
}

void HeroDevelopWindow::OnTab(EventContext& context) {
    // The order must match the Tab enum, because the position found is used as the tab: "tabEquip"
    // is at 2, which is Equipment.
    constexpr std::array names{"tabInfo", "tabTrain", "tabEquip", "tabAwake"};
    auto chosen = static_cast<int>(std::ranges::find(names, context.sender->name) - names.begin());
    // If awakening is refused, the current tab is chosen again, which sets the tab page back to
    // its index without closing or opening a panel.
    if (chosen == Awake && !static_cast<HeroAwakePanel&>(*panels[Awake]).CanShow(Hero())) chosen = tab;
    Choose(chosen);
    Redraw();
}

// The old panel is closed while tab still points to it, and the new one opened after tab has
// moved. Choosing the same tab does neither. Close's answer is ignored here, unlike in OnBack.
void HeroDevelopWindow::Choose(int newTab) {
    if (tab != newTab) panels[static_cast<size_t>(tab)]->Close();
    bool opens = tab != newTab;
    tab = newTab;
    Pages("tab")->SetIndex(tab);
    if (opens) panels[static_cast<size_t>(tab)]->Open();
}

// Goes back one step at a time: a panel may refuse to close, then the pieces give way to the
// heroes, then another tab to the info tab, and only then is the page left. The "new" marks are
// cleared only on leaving. From another tab the panel's Close is called twice, here and in Choose,
// so it must bear that.
void HeroDevelopWindow::OnBack() {
    if (!panels[static_cast<size_t>(tab)]->Close()) return;
    if (Pages("bag")->Page() == "pieces") return OnSwitch();
    if (tab != Info) {
        Choose(Info);
        return Redraw();
    }
    ServerData<ServerHeroData>().ClearNewHero();
    UIManager::Instance()->OpenBackWindowPage(this);
}

// Redraw shows the arrows only where there is a neighbour; beyond either end At gives 0 instead of
// reading outside the list.
void HeroDevelopWindow::OnNext() { ShowHero(heroes->At(heroes->PlaceOf(shown) + 1)); }
void HeroDevelopWindow::OnPrevious() { ShowHero(heroes->At(heroes->PlaceOf(shown) - 1)); }

void HeroDevelopWindow::OnLock() {
    Ref<NormalHero> hero = Hero();
    if (!hero) return;
    Get<Button>("btnLock")->SetSelected(hero->IsLocked());  // until the server has said so
    SendMsgSetLockHero(shown, !hero->IsLocked());
}

void HeroDevelopWindow::OnLocked() {
    if (Ref<NormalHero> hero = Hero()) UIManager::Instance()->ShowPopWarningByIndex(hero->IsLocked() ? "HERO_LOCK" : "HERO_UNLOCK");
    Redraw();
}

// The assist hero can be changed here but not unset: a tap on the present one only warns. The
// button keeps showing the known state, and the server's answer brings a Redraw.
void HeroDevelopWindow::OnAssist() {
    Ref<NormalHero> hero = Hero();
    if (!hero) return;
    Get<Button>("btnAssist")->SetSelected(hero->IsAssistHero());
    if (hero->IsAssistHero()) return UIManager::Instance()->ShowPopWarningByIndex("SET_AS_ASSITHERO");
    SendMsgSetAssistHero(shown);
}

// Having no pieces bars only the way to them. The way back is always open, which OnBack relies on.
void HeroDevelopWindow::OnSwitch() {
    bool toPieces = Pages("bag")->Page() == "heroes";
    if (toPieces && !pieces->HasPieces()) return UIManager::Instance()->ShowPopWarningByIndex("NOT_HAVE_HERO_PIECE");
    Pages("bag")->SetPage(toPieces ? "pieces" : "heroes");
    Redraw();
}

void HeroDevelopWindow::OnFashion() {
    UIManager& ui = *UIManager::Instance();
    if (!ui.IsRegistered(EnforceWindowPage::HeroFashionWindow)) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    ui.OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, std::make_shared<StringArg>(std::to_string(shown)));
}

}  // namespace Orvane

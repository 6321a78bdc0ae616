/*
 * Keeps one draft in step with a board of places and the pickers beside it. A tap on a hero, a
 * unit or a place changes the draft, and Redraw then carries it to the board and the hero list.
 * OnInit builds the widgets that SetData resets; the team itself comes separately through
 * ShowTeam. Leader and god beast have places below NORMAL_HERO_POS and pickers of their own, so
 * the free places are for heroes alone.
 */
#include "team/team_choice_window.h"

#include "data/short_words.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"
#include "widgets/hero_picker.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

namespace Orvane {
namespace {

constexpr int lowestQuality = 3;  ///< of the filter's second choice; the first one is for all

}  // namespace

TeamChoiceWindow::TeamChoiceWindow() = default;
TeamChoiceWindow::~TeamChoiceWindow() = default;

void TeamChoiceWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon",
                                "UIRes/leaderCard", "UIRes/PublicUI", "UIRes/TeamManagerWindow", "UIRes/ActivityInstanceWindow"})
        AddPackage(package);
    Build("UIRes/TeamSelectionWindow", "TeamSelectionWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    begin = std::make_unique<StartButton>(*this, Get("startbutton"), [this] { return Start(); });
    heroes = std::make_unique<HeroPicker>(
        Get<List>("heroSelection/heroList"), draft, [this](int64_t hero) { draft.Put(draft.PlaceOf(hero), 0); }, [this] { OnHero(); });
    // Binds a picker's answer to its place, so that leader and god beast share one way back to the
    // hero page.
    auto choose = [this](int place) {
        return [this, place](int64_t unit) {
            draft.Put(place, unit);
            ShowSide(Heroes);
            Redraw();
            ShowWords("SELECT_CHANGE_SUCCESS");
        };
    };
    leaders = std::make_unique<UnitPicker>(Get<Component>("leaderSelection"), Team::LEADER_POS, draft, choose(Team::LEADER_POS));
    beasts = std::make_unique<UnitPicker>(Get<Component>("godbeastSelection"), Team::GODBEAST_POS, draft, choose(Team::GODBEAST_POS));
    Get<ComboBox>("heroSelection/screenButton")->OnChanged([this](EventContext&) { OnQuality(); });
    OnTap("closeButton", &TeamChoiceWindow::OnClose, "OnCloseButton");
    OnTap("startbutton", &TeamChoiceWindow::OnStartButton, "OnStartButton");
    OnTap("confirmButton", &TeamChoiceWindow::OnStartButton, "OnChangeHeroTeam");
}

void TeamChoiceWindow::SetData(EventArgs*) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &TeamChoiceWindow::OnClose));
    // The button may still be locked from an earlier showing.
    begin->Wake();
    Get<ComboBox>("heroSelection/screenButton")->SetSelectedIndex(0);
    heroes->Unpick();
    heroes->ShowQuality(0);
    ShowSide(Heroes);
}

void TeamChoiceWindow::RegisterEvent() {
    // Whoever is led to the shop can't go on here.
    events.On(MessageDefine::OnQuickIntoShop, this, &TeamChoiceWindow::CloseSelf, "TeamChoiceWindow.OnQuickIntoShop");
}

void TeamChoiceWindow::OnHide() {
    EnforceWindow::OnHide();
    begin->Wake();
}

void TeamChoiceWindow::ShowTeam(const Team& team) {
    draft.Take(team);
    Redraw();
}

void TeamChoiceWindow::Redraw() {
    board->Show(draft);
    board->ClearMarks();
    // Fixed places get no mark, as OnPlace refuses to empty them.
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (!draft.IsFixed(place) && (draft.At(place) || draft.GuestAt(place))) board->Mark(place, PlaceMark::TakeOut);
    heroes->Refresh();
}

void TeamChoiceWindow::ShowSide(Side side) {
    Pages("choose")->SetIndex(side);
}

void TeamChoiceWindow::OnQuality() {
    int choice = Get<ComboBox>("heroSelection/screenButton")->SelectedIndex();
    // Choice 0 asks for quality 0, which means all; choice 1 gives 1 - 1 + 3 = 3, and choice 2
    // gives 4.
    heroes->ShowQuality(choice > 0 ? choice - 1 + lowestQuality : 0);
}

int TeamChoiceWindow::FreePlace() const {
    int place = draft.FreePlace();
    if (place < 0) UIManager::Instance()->ShowPopWarningByIndex("HERO_TEAM_MAX");
    return place;
}

void TeamChoiceWindow::OnHero() {
    if (int64_t hero = heroes->Picked()) {
        // The pick is cleared before a place is looked for, so a full team doesn't leave him
        // picked.
        heroes->Unpick();
        if (int place = FreePlace(); place >= 0) draft.Put(place, hero);
    }
    Redraw();
}

void TeamChoiceWindow::OnPlace(int place) {
    if (place < Team::NORMAL_HERO_POS) {
        // MayChoose has already told the player why not, so nothing more is shown here.
        if (!MayChoose(place)) return;
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts)->Open();
        return ShowSide(leader ? Leaders : Beasts);
    }
    if (draft.IsFixed(place)) return UIManager::Instance()->ShowPopWarningByIndex("SELECT_CHANGE_STORY_HERO");
    // A guest leaves by DismissAt; one of the player's own heroes leaves when 0 is put in his
    // place.
    if (draft.GuestAt(place)) draft.DismissAt(place);
    else draft.Put(place, 0);
    Redraw();
}

}  // namespace Orvane

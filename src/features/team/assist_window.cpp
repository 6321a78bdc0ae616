/*
 * Runs one page for three uses: borrowing a friend's hero, placing a hired one for the tower, and
 * lending the player's own. SetData chooses the use and loads the draft, and Kind follows from the
 * use. For the first two, the player picks a guest and taps a place on the board; OnPlace or
 * Dismiss changes the draft, and Report posts the result as an event and redraws. For lending,
 * Refresh and OnSubmit hand over to the lend panel.
 */
#include "team/assist_window.h"

#include "data/item/items.h"
#include "data/server_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "team/guest_picker.h"
#include "team/lend_panel.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"
#include "widgets/team_board.h"

namespace Orvane {

SelectAssistWindow::SelectAssistWindow() = default;
SelectAssistWindow::~SelectAssistWindow() = default;

void SelectAssistWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon",
                                "UIRes/leaderCard", "UIRes/PublicUI", "UIRes/FriendWindow"})
        AddPackage(package);
    Build("UIRes/TeamManagerWindow", "AssistWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    guests = std::make_unique<GuestPicker>(
        Get<List>("listHero"), draft, [this] { Dismiss(); }, [this] { Redraw(); });
    lend = std::make_unique<LendPanel>(Get<List>("heroList"));
    OnTap("closeButton", &SelectAssistWindow::CloseSelf, "OnClose");
    OnTap("btnOK", &SelectAssistWindow::OnSubmit, "OnSubmit");
}

void SelectAssistWindow::OnShown() {
    events.On(MessageDefine::OnAskFriendInfoRet, this, &SelectAssistWindow::Refresh, "SelectAssistWindow.OnAskFriendInfoRet");
    events.On(MessageDefine::OnChangeAssistHeroRet, this, &SelectAssistWindow::Refresh, "SelectAssistWindow.OnChangeAssistHeroRet");
}

void SelectAssistWindow::SetData(EventArgs* args) {
    auto* given = As<TeamToEditorMsgArgs>(args);
    guests->Open();
    lend->Open();
    // No arguments mean lending. Of the others only HiredHero leads to the tower; whatever else
    // openType holds counts as friends.
    use = !given ? For::Lending : given->openType == OpenType::HiredHero ? For::Tower : For::Friends;
    draft.Take(given && given->tag != TeamTag::None ? given->tag : TeamTag::One);
    // Set even without arguments, so that no seats stay from an earlier opening.
    draft.SetSeats(given ? given->seats : TeamSeats());
    if (use == For::Friends) SendMsgAskFriendInfo();  // they may lend another hero by now
    // The enum's value is the page index, so the order in For has to match the order of the
    // controller's pages.
    Pages("whose")->SetIndex(static_cast<int>(use));
    Get<ResourceBar>("coinBar")->Clear();
    if (use == For::Tower) Get<ResourceBar>("coinBar")->Add(CommonEnum::TowerGold);
    Refresh();
}

void SelectAssistWindow::Refresh() {
    if (use == For::Lending) return lend->Refresh();
    guests->Collect(Kind());
    // The bool serves as the index: page 0 while there are guests, page 1 when there are none.
    Pages("state")->SetIndex(guests->Empty());
    Redraw();
}

void SelectAssistWindow::Redraw() {
    board->Show(draft);
    board->ClearMarks();
    int guest = draft.PlaceOf(Kind());
    // While a guest is picked, each place that isn't fixed is offered, as Replace where a hero or
    // guest stands and as Fill where nobody does. Without a pick only the place of the present
    // guest is marked, for taking him out.
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        if (draft.IsFixed(place)) continue;
        if (guests->Picked()) board->Mark(place, draft.At(place) || draft.GuestAt(place) ? PlaceMark::Replace : PlaceMark::Fill);
        else if (place == guest) board->Mark(place, PlaceMark::TakeOut);
    }
    guests->Refresh();
}

/// A hired one is the last thing that was missing.
void SelectAssistWindow::OnPlace(int place) {
    if (place < Team::NORMAL_HERO_POS) return;
    if (draft.IsFixed(place)) return UIManager::Instance()->ShowPopWarningByIndex("SELECT_CHANGE_STORY_HERO");
    // Without a pick, a tap on the present guest's place sends him away, and a tap on another
    // place does nothing.
    if (!guests->Picked()) {
        if (place == draft.PlaceOf(Kind())) Dismiss();
        return;
    }
    draft.Invite(place, *guests->Picked());
    // This has to stand between its neighbours: Invite still reads the pick, and the Redraw inside
    // Report would go on offering places if the pick were still there.
    guests->Unpick();
    Report(place);
    if (use == For::Tower) CloseSelf();
}

void SelectAssistWindow::OnSubmit() {
    if (use == For::Lending) lend->Confirm();
    else CloseSelf();
}

void SelectAssistWindow::Dismiss() {
    draft.Dismiss(Kind());
    // The guest has no place any more, so listeners get -1 as the position.
    Report(-1);
}

void SelectAssistWindow::Report(int place) {
    auto change = std::make_shared<TeamEditorChangeHeroArgs>();
    change->teamInfo = draft.Shown();
    change->openType = use == For::Tower ? OpenType::HiredHero : OpenType::AssistHero;
    change->pos = place;
    // The guest is copied into the event, so that listeners can keep it while the draft changes.
    if (const TeamGuest* guest = draft.GuestAt(place)) change->guest = std::make_shared<const TeamGuest>(*guest);
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
    Redraw();
}

}  // namespace Orvane

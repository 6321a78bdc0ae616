/*
 * Draws the seats of those who watch, answers taps on them, and keeps a hero from fighting and
 * watching at once. Seats and their states come from WatchSeats, the heroes in them from a Team
 * whose places run parallel to the seat ids. ShowSeats and TapSeat also serve the other team
 * window with an audience; the class here is the page that shows the saved audience and opens an
 * editor to change it. CheckStart has the last word before a fight.
 */
#include "team/audience_page.h"

#include <algorithm>

#include "data/hero/server_hero_data.h"
#include "data/instances/watch_seats.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"
#include "widgets/hero_heads.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

using Status = WatchSeats::ExpStatus;

// Gives the page of the item's state controller. Whether a hero sits there counts only for
// EmptyOpen, which covers taken seats as well; a closed seat shows why it is closed. LevelClosed
// is handled by the default.
const char* PageOf(Status status, bool taken) {
    switch (status) {
        case Status::EmptyOpen: return taken ? "hero" : "empty";
        case Status::AbleOpen: return "open";
        case Status::ResourcesClosed: return "price";
        default: return "level";
    }
}

}  // namespace

void ShowSeats(List& list, const Team& audience) {
    list.Fill(ServerData<WatchSeats>().All(), [&](Component& item, const WatchSeats::Seat& seat) {
        // Seat ids count from 1, so id 1 is place NORMAL_HERO_POS and id 3 lies two places
        // further. A negative result would become huge in the cast, so the single size check below
        // covers both ends.
        auto place = static_cast<size_t>(seat.row->id - 1 + Team::NORMAL_HERO_POS);
        if (place >= audience.heroes.size()) return false;
        Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(audience.heroes[place]);
        item.GetController("state")->SetPage(PageOf(seat.status, hero != nullptr));
        if (hero) item.Get<HeroHead>("heroHead")->Init(hero, true);
        item.Get("lockNormal")->SetText(LocalizedDataTool::GetStringWithFormat("LEVEL_LIMIT", seat.row->level));
        if (seat.row->itemid != 0) item.Get<ResourcesComponent>("resBar")->Init(seat.row->itemid, seat.row->itemnum, true);
        return true;
    });
}

void TapSeat(int number) {
    const WatchSeats::Seat* seat = ServerData<WatchSeats>().Find(number);
    UIManager& ui = *UIManager::Instance();
    if (!seat) return;
    // Opened at once, without a question.
    if (seat->status == Status::AbleOpen) return WatchSeats::Open(number);
    if (seat->status == Status::LevelClosed)
        return ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("LEVEL_LIMIT", seat->row->level));
    const IItem* price = ItemSetMsgCtrl::GetItemTableData(seat->row->itemid);
    // An open seat ends here too, as a tap on it has nothing to unlock. The price must be known
    // before its icon and name are read below.
    if (seat->status != Status::ResourcesClosed || !price) return;
    auto question = std::make_shared<WarningContainIconWindowArg>();
    question->id = seat->row->itemid;
    question->icon = price->GetIcon();
    question->num = std::to_string(seat->row->itemnum);
    question->text = LocalizedDataTool::GetStringWithFormat("ACTIVITY_INSTANCE_WATCH_BUY", LocalizedDataTool::GetString(price->GetName()));
    // This only tells the window whether the player has enough; the question is asked either way.
    // For a price of 5, a count of 5 is enough and 4 is not.
    question->isEough = ServerData<ServerBagData>().GetItemCount(seat->row->itemid) >= seat->row->itemnum;
    // The number is captured by value, because the answer comes after this function has returned.
    question->confirmCall = [number] { WatchSeats::Open(number); };
    ui.OpenEnforceWindow(EnforceWindowPage::PropsConfirmationWindow, question);
}

void ActivityInstancePVETeamWindow::OnInit() {
    for (const char* package : {"UIRes/ActivityInstanceWindow", "UIRes/FashionPicture"}) AddPackage(package);
    NormalPVETeamWindow::OnInit();
    Get<List>("listAudience/seats")->OnClickItem(Named(&ActivityInstancePVETeamWindow::OnSeat, "OnClickAudience"));
}

void ActivityInstancePVETeamWindow::InitData(EventArgs* args) {
    NormalPVETeamWindow::InitData(args);
    // Set before the early return, so the list is also hidden when the page opens for another
    // scene type.
    Get("listAudience")->SetVisible(IsClass());
    if (!IsClass()) return;
    ShowAudience();
    WatchSeats::Ask();
}

void ActivityInstancePVETeamWindow::RegisterEvent() {
    NormalPVETeamWindow::RegisterEvent();
    // ShowAudience reads the saved audience anew each time, so changes to it, such as those made
    // in the editor, appear without being passed along.
    for (auto event : {MessageDefine::OnRefreshFollowPosInfo, MessageDefine::OnExitEditor})
        events.On(event, this, &ActivityInstancePVETeamWindow::ShowAudience, "ActivityInstancePVETeamWindow.RefreshFashionShow");
}

void ActivityInstancePVETeamWindow::ShowAudience() {
    ShowSeats(*Get<List>("listAudience/seats"), WatchSeats::Audience(Prepared().instanceId));
}

void ActivityInstancePVETeamWindow::OnSeat(EventContext& context) {
    auto index = static_cast<size_t>(Get<List>("listAudience/seats")->ChildIndex(context.item.Get()));
    const auto& seats = ServerData<WatchSeats>().All();
    // The list is filled from the same seats in the same order, so a child's index is also the
    // seat's. An index of -1 becomes huge in the cast and is turned away here as well.
    if (index >= seats.size()) return;
    if (seats[index].status == Status::EmptyOpen) OpenEditor(OpenType::FollowHero);
    else TapSeat(seats[index].row->id);
}

/// Nobody can fight and watch.
bool ActivityInstancePVETeamWindow::CheckStart() {
    if (!IsClass()) return true;
    int instance = Prepared().instanceId;
    // A copy, so the saved audience stays as it is until the player agrees. With 11 and 12
    // fighting and 12 and 13 watching, 12 becomes 0 in the copy and 13 keeps the seat.
    Team audience = WatchSeats::Audience(instance);
    bool twice = false;
    for (int64_t& hero : audience.heroes) {
        if (hero == 0 || !Draft().Has(hero)) continue;
        hero = 0;
        twice = true;
    }
    if (!twice) return true;
    // Agreeing saves the cleared audience but doesn't begin the fight; this attempt is refused in
    // any case, and the player has to start again. The Ref keeps the window alive until the
    // answer, and a page that no longer shows is not redrawn.
    UIManager::Instance()->ShowWarningByIndex("HERO_TEAM_WATCH_DUPLICATE", [self = Ref(this), instance, audience] {
        WatchSeats::SaveAudience(instance, audience);
        if (self->IsShowing()) self->ShowAudience();
    });
    return false;
}

}  // namespace Orvane

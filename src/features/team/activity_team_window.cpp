/*
 * Lets the player fill two teams on one page when the scene type is ActivityExp: those who fight,
 * in the inherited draft, and those who watch, in audience. Redraw keeps the two in step: it works
 * out which heroes each must refuse because the other has them, then lets the base class draw.
 * Start saves the watchers before the base class goes on. For other scene types the seats are
 * neither drawn nor saved.
 */
#include "team/activity_team_window.h"

#include "data/instances/watch_seats.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "team/audience_page.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_picker.h"

namespace Orvane {
namespace {

/// For all heroes of one team, why they can't be in the other.
void Refuse(TeamSeats& seats, const Team& busy, const char* why) {
    // Cleared first, so that a hero who has left the other team can be chosen again. Places before
    // NORMAL_HERO_POS and empty places, which hold 0, add nothing.
    seats.refused.clear();
    for (size_t place = Team::NORMAL_HERO_POS; place < busy.heroes.size(); ++place)
        if (busy.heroes[place]) seats.refused[busy.heroes[place]] = LocalizedDataTool::GetString(why);
}

}  // namespace

ActivityInstanceTeamWindow::ActivityInstanceTeamWindow() = default;
ActivityInstanceTeamWindow::~ActivityInstanceTeamWindow() = default;

void ActivityInstanceTeamWindow::OnInit() {
    TeamSelectionWindow::OnInit();
    watchers = std::make_unique<HeroPicker>(
        Get<List>("obWindow/listObHero"), audience, [this](int64_t hero) { audience.Put(audience.PlaceOf(hero), 0); },
        [this] { OnWatcher(); });
    Get<List>("obWindow/listAudience")->OnClickItem(Named(&ActivityInstanceTeamWindow::OnSeat, "OnClickObFashions"));
}

void ActivityInstanceTeamWindow::RegisterEvent() {
    TeamSelectionWindow::RegisterEvent();
    events.On(MessageDefine::OnRefreshFollowPosInfo, this, &ActivityInstanceTeamWindow::ShowSeats,
              "ActivityInstanceTeamWindow.OnGetActivityInstanceExpRET");
}

void ActivityInstanceTeamWindow::OnPrepared() {
    if (!IsClass()) return;
    Pages("mod")->SetPage("audience");
    // The audience is loaded before ShowSeats, which takes out those who also fight. Asking comes
    // last, so the page is filled from the data at hand without waiting for an answer.
    audience.Take(WatchSeats::Audience(Prepared().instanceId));
    watchers->Open();
    ShowSeats();
    WatchSeats::Ask();
}

/// Nobody can fight and watch: whoever fights leaves his seat.
void ActivityInstanceTeamWindow::ShowSeats() {
    if (!IsClass()) return;
    for (int64_t hero : draft.Shown().heroes)
        if (audience.Has(hero)) audience.Put(audience.PlaceOf(hero), 0);
    Redraw();
}

void ActivityInstanceTeamWindow::Redraw() {
    if (IsClass()) {
        // Both are copies, so whatever else the seats hold is kept when they are set back. The
        // refusals go crosswise: watchers are refused as fighters, and fighters as watchers.
        TeamSeats fighting = draft.Seats(), watching = audience.Seats();
        Refuse(fighting, audience.Shown(), "HERO_TEAM_WATCHES");
        Refuse(watching, draft.Shown(), "HERO_TEAM_WATCH_LIMIT");
        // Only the watching side gets closed seats here; OnWatcher and OnSeat read them back from
        // audience.
        watching.closed = ServerData<WatchSeats>().Closed();
        draft.SetSeats(fighting);
        audience.SetSeats(watching);
        Orvane::ShowSeats(*Get<List>("obWindow/listAudience"), audience.Shown());
        watchers->Refresh();
    }
    TeamSelectionWindow::Redraw();
}

void ActivityInstanceTeamWindow::OnWatcher() {
    int64_t hero = watchers->Picked();
    // The pick is dropped before a seat is looked for, so it doesn't linger when none is free.
    watchers->Unpick();
    // Finds the first place that is neither taken nor closed: with the first seat taken and the
    // second closed, the hero gets the third. Reaching MAX_TEAMMATE means that nothing is free.
    int seat = Team::NORMAL_HERO_POS;
    while (seat < Team::MAX_TEAMMATE && (audience.At(seat) || audience.Seats().closed.contains(seat))) ++seat;
    if (hero && seat == Team::MAX_TEAMMATE) UIManager::Instance()->ShowPopWarningByIndex("HERO_TEAM_WATCH_MAX");
    else if (hero) audience.Put(seat, hero);
    Redraw();
}

void ActivityInstanceTeamWindow::OnSeat(EventContext& context) {
    // List children count from 0, places from NORMAL_HERO_POS and the numbers for TapSeat from 1.
    // The first child is thus place NORMAL_HERO_POS and seat number 1.
    int seat = Get<List>("obWindow/listAudience")->ChildIndex(context.item.Get()) + Team::NORMAL_HERO_POS;
    if (audience.Seats().closed.contains(seat)) return TapSeat(seat - Team::NORMAL_HERO_POS + 1);
    audience.Put(seat, 0);
    Redraw();
}

bool ActivityInstanceTeamWindow::Start() {
    // Saved first, so the watchers are stored even if the base class then returns false.
    if (IsClass()) WatchSeats::SaveAudience(Prepared().instanceId, audience.Shown());
    return TeamSelectionWindow::Start();
}

}  // namespace Orvane

/*
 * Edits one team as a draft, in a mode that openType decides: an ordinary team, a defence team, or
 * the audience of an instance. SetData settles mode and seats before Load fills the draft; after
 * that each accepted change is drawn, and for ordinary teams also reported by event. Choosing
 * another team and the close button both go through Leaving, which asks first if something has
 * changed. Save ends differently in each mode, and Close announces the exit before the window
 * fades and goes.
 */
#include "team/team_edit_window.h"

#include "data/hero/server_hero_data.h"
#include "data/instances/watch_seats.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/server_player_data.h"
#include "team/arena_fight.h"
#include "team/audience_page.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "widgets/hero_picker.h"
#include "widgets/resource_bar.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

namespace Orvane {
namespace {

constexpr float exitTime = 0.22f;

ServerTeamData& Teams() {
    return ServerData<ServerTeamData>();
}

}  // namespace

TeamEditWindow::TeamEditWindow() = default;
TeamEditWindow::~TeamEditWindow() = default;

void TeamEditWindow::OnInit() {
    for (const char* package :
         {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard"})
        AddPackage(package);
    Build("UIRes/TeamManagerWindow", "EditWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    // A hero is taken out through Place, not straight from the draft, so that the page behind
    // hears of it too.
    heroes = std::make_unique<HeroPicker>(
        Get<List>("cmptHero/listHero"), draft, [this](int64_t hero) { Place(draft.PlaceOf(hero), 0); }, [this] { ShowMarks(); });
    auto choose = [this](int place) {
        return [this, place](int64_t unit) {
            // Choosing the unit that is already there changes nothing and only leads back to the
            // heroes.
            if (unit != draft.At(place)) Place(place, unit);
            Pages("choose")->SetPage("heroes");
        };
    };
    leaders = std::make_unique<UnitPicker>(Get<Component>("leaderSelection"), Team::LEADER_POS, draft, choose(Team::LEADER_POS));
    beasts = std::make_unique<UnitPicker>(Get<Component>("godbeastSelection"), Team::GODBEAST_POS, draft, choose(Team::GODBEAST_POS));
    Get<List>("listName")->OnClickItem(Named(&TeamEditWindow::OnSelectTeam, "SelectionTeam"));
    OnTap("closeButton", &TeamEditWindow::SaveCloseWarning, "SaveCloseWarning");
    OnTap("btnChangeName", &TeamEditWindow::OnRename, "OnRename");
    OnTap("btnOK", &TeamEditWindow::OnSubmit, "OnSubmit");
}

void TeamEditWindow::RegisterEvent() {
    events.On(MessageDefine::OnChangeMainTeamRet, this, &TeamEditWindow::OnChangeMainTeamRet, "TeamEditWindow.OnChangeMainTeamRet");
    events.On(MessageDefine::OnRefreshFollowPosInfo,
              [this] {
                  if (!IsAudience()) return;
                  ShowSeats();
                  Redraw();
              },
              {"TeamEditWindow.OnRefreshFollowPosInfo", this});
    events.On(MessageDefine::OnEditName, this, &TeamEditWindow::OnChangeName, "TeamEditWindow.OnChangeName");
    events.On(MessageDefine::OnPVCChangeDefineTeamInfo_Refresh, this, &TeamEditWindow::Close, "TeamEditWindow.OnGetDefenceTeamInfo");
}

void TeamEditWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &TeamEditWindow::SaveCloseWarning));
    // The window can be shown again while an answer to an earlier save is still on its way. The
    // new number lets Save tell them apart.
    ++opening;
    closing = false;
    auto* given = As<TeamToEditorMsgArgs>(args);
    mode = given ? *given : TeamToEditorMsgArgs();
    // Seats go in before Load. For an audience, ShowSeats then adds the closed seats and the
    // heroes who fight.
    draft.SetSeats(mode.seats);
    if (IsAudience()) ShowSeats();
    Pages("type")->SetPage(IsAudience() ? "audience" : IsDefence() ? "defence" : "team");
    Get<Component>("board")->GetController("units")->SetPage(IsAudience() ? "heroes" : "all");
    Pages("choose")->SetPage("heroes");
    ShowResources();
    heroes->Open();
    Load(mode.tag == TeamTag::None ? TeamTag::One : mode.tag);
    // These come last, as OnPlace turns the page away from the heroes that were set above.
    if (mode.openType == OpenType::Leader) OnPlace(Team::LEADER_POS);
    if (mode.openType == OpenType::Godbeast) OnPlace(Team::GODBEAST_POS);
    ContentPane()->GetTransition("into")->Play();
}

void TeamEditWindow::OnHide() {
    EnforceWindow::OnHide();
    // An exit still waiting for its animation must not close the window after it has been opened
    // again.
    routines.StopAll();
}

void TeamEditWindow::ShowResources() {
    auto bar = Get<ResourceBar>("resourceBar");
    bar->Clear();
    if (IsDefence() || IsAudience()) return;
    bar->Add(CommonEnum::StaminaId);
    if (mode.sceneType == SceneTypeEnum::InfiniteTower) bar->Add(CommonEnum::TowerGold);
}

/// Those who fight can't watch, and some seats aren't open yet.
void TeamEditWindow::ShowSeats() {
    auto& watch = ServerData<WatchSeats>();
    mode.seats.closed = watch.Closed();
    const Team* fighting = Teams().GetTeamInfoByTag(Teams().NextMainTeam());
    // Without a main team the loop doesn't run, and nobody is refused for fighting.
    for (int place = Team::NORMAL_HERO_POS; fighting && place < Team::MAX_TEAMMATE; ++place)
        mode.seats.refused[fighting->heroes[static_cast<size_t>(place)]] = LocalizedDataTool::GetString("HERO_TEAM_WATCH_LIMIT");
    draft.SetSeats(mode.seats);
}

void TeamEditWindow::Load(TeamTag tag) {
    // An audience belongs to its instance, so the tag plays no part there.
    if (IsAudience()) draft.Take(WatchSeats::Audience(mode.instanceId));
    else draft.Take(tag);
    // A hero picked for the last team must not be carried into this one; the marks drawn next
    // depend on the pick.
    heroes->Unpick();
    Redraw();
}

void TeamEditWindow::Redraw() {
    board->Show(draft);
    heroes->Refresh();
    ShowTeamNames(*Get<List>("listName"), draft);
    ShowMarks();
}

/// What a tap on each place would do now.
void TeamEditWindow::ShowMarks() {
    board->ClearMarks();
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        if (draft.IsFixed(place) || draft.Seats().closed.contains(place)) continue;
        bool taken = draft.At(place) != 0 || draft.GuestAt(place);
        // With a hero picked, each open place is a target: Replace if taken, Fill if not. Without
        // one, only a taken place answers a tap.
        if (heroes->Picked()) board->Mark(place, taken ? PlaceMark::Replace : PlaceMark::Fill);
        else if (taken) board->Mark(place, PlaceMark::TakeOut);
    }
}

// --- Heroes, leader and god beast

void TeamEditWindow::OnPlace(int place) {
    // Seats are counted from 1: the first hero place gives seat 1, while the leader and god beast
    // places give 0 or less.
    if (IsAudience() && (place < Team::NORMAL_HERO_POS || draft.Seats().closed.contains(place)))
        return TapSeat(place - Team::NORMAL_HERO_POS + 1);
    if (place < Team::NORMAL_HERO_POS) {
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts)->Open();
        return Pages("choose")->SetPage(leader ? "leaders" : "beasts");
    }
    Pages("choose")->SetPage("heroes");
    // The pick is read before it is cleared. Clearing comes before the check for a fixed place, so
    // a refused tap also ends the pick.
    int64_t picked = heroes->Picked();
    heroes->Unpick();
    if (draft.IsFixed(place)) {
        Redraw();
        return UIManager::Instance()->ShowPopWarningByIndex("SELECT_CHANGE_STORY_HERO");
    }
    // One call covers three cases: a picked hero fills or replaces, and with nobody picked the 0
    // empties the place. What is left is a place with a guest or with nobody.
    if (picked || draft.At(place)) return Place(place, picked);
    if (!draft.GuestAt(place)) return;
    draft.DismissAt(place);
    Report(place);
    Redraw();
}

void TeamEditWindow::Place(int place, int64_t unit) {
    // A change that the draft doesn't accept is neither reported nor drawn.
    if (!draft.Put(place, unit)) return;
    Report(place);
    Redraw();
}

void TeamEditWindow::Report(int place) const {
    if (IsDefence() || IsAudience()) return;
    auto change = std::make_shared<TeamEditorChangeHeroArgs>();
    change->teamInfo = draft.Shown();
    change->openType = mode.openType;
    change->pos = place;
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
}

// --- The four teams

void TeamEditWindow::OnSelectTeam(EventContext&) {
    auto list = Get<List>("listName");
    // Rows count from 0 and tags from 1, so row 2 is the team with tag value 3.
    auto tag = static_cast<TeamTag>(list->SelectedIndex() + 1);
    // The list goes back to the team still shown, since the player may yet stay with it.
    list->SetSelectedIndex(static_cast<int>(draft.Shown().tag) - 1);
    if (tag == draft.Shown().tag) return;
    // The page makes it the main team; with the server's answer it is shown here.
    Leaving(
        [tag] { EventSystem::Instance()->PostEvent(MessageDefine::OnChangeMainTeam, std::make_shared<IntArg>(static_cast<int>(tag))); });
}

void TeamEditWindow::OnChangeMainTeamRet() {
    // An answer for the team already on show is ignored, as loading it again would drop unsaved
    // changes.
    if (!IsDefence() && !IsAudience() && Teams().curTeamTag != draft.Shown().tag) Load(Teams().curTeamTag);
}

void TeamEditWindow::OnRename() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EditNameWindow, std::make_shared<EditNameArgs>(draft.Shown().name));
}

/// The name goes to the server with the rest of the team.
void TeamEditWindow::OnChangeName(EventArgs* args) {
    auto* given = As<EditNameArgs>(args);
    if (!given) return;
    for (TeamTag tag : {TeamTag::One, TeamTag::Two, TeamTag::Three, TeamTag::Four}) {
        // The team being edited is skipped, so it may keep its own name.
        const Team* other = tag == draft.Shown().tag ? nullptr : Teams().GetTeamInfoByTag(tag);
        if (other && other->name == given->text) return UIManager::Instance()->ShowPopWarningByIndex("TEAM_NAME_DUPLICATE");
    }
    draft.Rename(given->text);
    ShowTeamNames(*Get<List>("listName"), draft);
}

// --- Saving and closing

void TeamEditWindow::Leaving(std::function<void()> next) {
    // An audience counts as changed only when its heroes differ from those saved for the instance.
    bool changed = IsAudience() ? draft.Shown().heroes != WatchSeats::Audience(mode.instanceId).heroes : draft.Changed();
    if (!changed) return next();
    Ref<TeamEditWindow> self = this;
    auto drop = [self, next] {
        // The saved team is loaded again before going on, so the dropped changes don't linger in
        // the draft if the window stays open.
        self->Load(self->draft.Shown().tag);
        next();
    };
    UIManager::Instance()->ShowWarningByIndex(
        "HERO_TEAM_WITHOUTSAVE", [self, next] { self->Save(next); }, drop);
}

/// `next` comes with the server's consent. A refused team stays as the player has made it, for another try.
void TeamEditWindow::Save(std::function<void()> next) {
    if (IsAudience()) {
        WatchSeats::SaveAudience(mode.instanceId, draft.Shown());
        return next();
    }
    // `next` isn't run for a defence team; OnPVCChangeDefineTeamInfo_Refresh closes the window
    // instead.
    if (IsDefence()) return SendDefenceTeam(draft.Shown());
    draft.Save([self = Ref(this), asked = opening, next = std::move(next)](bool accepted) {
        // If the player saves in opening 3 and has the window open again as opening 4, the late
        // answer finds 3 against 4 and doesn't close it.
        if (accepted && self->IsShowing() && asked == self->opening) next();
    });
}

void TeamEditWindow::OnSubmit() {
    Save([this] { Close(); });
}

void TeamEditWindow::SaveCloseWarning() {
    Leaving([this] { Close(); });
}

void TeamEditWindow::Close() {
    // A second call during the animation finds the flag set and returns, so OnExitEditor is posted
    // once for each opening. SetData clears the flag.
    if (std::exchange(closing, true)) return;
    routines.Start(OnExitEditorWin());
}

Routine TeamEditWindow::OnExitEditorWin() {
    auto exit = std::make_shared<ExitEditorMsgArgs>();
    exit->tag = draft.Shown().tag;
    exit->openType = mode.openType;
    EventSystem::Instance()->PostEvent(MessageDefine::OnExitEditor, exit);
    ContentPane()->GetTransition("out")->Play();
    co_await Seconds(exitTime);
    CloseSelf();
}

}  // namespace Orvane

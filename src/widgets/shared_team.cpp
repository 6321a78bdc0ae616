/*
 * Joins the board, the hero list and two unit pickers to one SharedChoice, which holds the team
 * and who is ready. Taps pass through MayChange before they reach the choice; pushes from the room
 * server come in through Take, which redraws what has changed. Begin must come first, then Update
 * is called again and again for the countdown. The drawn flag turns true with the first push, and
 * expecting says that the room's next step is being waited for.
 */
#include "widgets/shared_team.h"

#include <utility>

#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/room_players.h"

namespace Orvane {
namespace {

constexpr double patience = 15;  ///< seconds for the room's first word, and for the battle

}  // namespace

// Two of these screens are pages and one is an enforce window lying over a page, so both have to
// be asked.
bool ChoosesHeroes() {
    UIManager& ui = *UIManager::Instance();
    PageWindow* page = ui.GetCurPageWindow();
    WindowPage shown = page ? page->SelfPage() : WindowPage::Null;
    return shown == WindowPage::PVPChooseHeroWindow || shown == WindowPage::MultiPVETeamSelectionWindow ||
           ui.IsEnforceWindowOpen(EnforceWindowPage::SecretAreaMultiTeamSelectionWindow);
}

// The board and the pickers use pane and choice while they are built, so those two must stay
// declared before them in the class.
SharedTeam::SharedTeam(Ref<Component> given, Names names)
    : pane(std::move(given)), names(names), board(pane->Get<Component>("board"), [this](int place) { OnPlace(place); }),
      heroes(
          pane->Get<List>("cmptHero/listHero"), choice.Draft(), [this](int64_t hero) { Put(choice.Draft().PlaceOf(hero), 0); },
          [this] { OnPicked(); }),
      leaders(pane->Get<Component>("leaderSelection"), Team::LEADER_POS, choice.Draft(),
              [this](int64_t unit) {
                  // Picking the unit already in place sends nothing, but still leads back to the
                  // heroes.
                  if (unit != choice.Draft().At(Team::LEADER_POS)) Put(Team::LEADER_POS, unit);
                  Choose("heroes");
              }),
      beasts(pane->Get<Component>("godbeastSelection"), Team::GODBEAST_POS, choice.Draft(), [this](int64_t unit) {
          if (unit != choice.Draft().At(Team::GODBEAST_POS)) Put(Team::GODBEAST_POS, unit);
          Choose("heroes");
      }) {
    // The selected look follows choice.IsReady() in ShowPlayers, not the tap itself.
    pane->Get<Button>(names.ready)->SetChangeStateOnClick(false);
}

void SharedTeam::Begin(const BattleRoom& room, const std::vector<int64_t>& players, bool leads, const TeamSeats& rules) {
    drawn = expecting = false;
    shownSeconds = -1;
    // Ends a wait left over from an earlier room. A new one starts only for a room with a guid.
    word.Came();
    if (room.guid) word.Expect(patience, [this] { LeaveSilentRoom(); });
    choice.Begin(room, players, leads, rules);
    heroes.Open();
    ShowTeam();
    ShowPlayers();
}

/// The city asks where the player belongs.
void SharedTeam::LeaveSilentRoom() {
    // The wait may run out after the player has left this screen; then he isn't moved.
    if (!pane->OnStage()) return;
    UIManager& ui = *UIManager::Instance();
    ui.CloseAllEnforceWindow();
    ui.BackMainCity();
    ui.ShowPopWarningByIndex("BATTLE_NOT_STARTED");
}

void SharedTeam::Offer(const Team& team) {
    if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    else choice.Offer(team);
    ShowTeam();
}

// --- What is shown

void SharedTeam::ShowTeam() {
    board.Show(choice.Draft());
    board.ClearMarks();
    // While a hero is picked, the player's own places are marked as ones he could take.
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (choice.Owns(place) && heroes.Picked()) board.Mark(place, PlaceMark::Replace);
    heroes.Refresh();
}

void SharedTeam::ShowPlayers() {
    ShowRoomPlayers(*pane->Get<List>(names.players), choice);
    auto ready = pane->Get<Button>(names.ready);
    ready->SetSelected(choice.IsReady());
    ready->SetText(LocalizedDataTool::GetString(choice.IsReady() ? "ROOM_NOT_READY" : "ROOM_READY"));
    pane->Get(names.start)->SetGrayed(!choice.OthersAreReady());
}

void SharedTeam::Update() {
    int seconds = choice.SecondsLeft();
    if (drawn && seconds != shownSeconds) {
        shownSeconds = seconds;
        pane->Get("countDown")->SetText(std::to_string(seconds));
    }
    // From here on the room server acts. If it doesn't, nobody waits for ever.
    if (drawn && !expecting && (seconds == 0 || (choice.IsReady() && choice.OthersAreReady()))) {
        // Set so that the wait starts once. Without it each Update would start it again and the 15
        // seconds would never run out.
        expecting = true;
        word.Expect(patience, [this] { LeaveSilentRoom(); });
    }
}

bool SharedTeam::Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push) {
    SharedChoice::News news = choice.Take(push);
    // With time left, any push ends the wait: if all were ready at 8 seconds and one withdraws,
    // the fight isn't due. Update starts it again if all are still ready. At 0 seconds it goes on.
    expecting = expecting && choice.SecondsLeft() == 0;
    if (!expecting) word.Came();
    if (news.team) ShowTeam();
    if (news.players || !drawn) ShowPlayers();
    // The exchange returns the old value, so only the first push gets past this line and readiness
    // is set by itself at most once per Begin.
    if (std::exchange(drawn, true)) return news.team || news.players;
    bool autoReady = ServerDataManager::Instance()->userClientData.teamAutoReady;
    if (autoReady && !choice.Leads() && !choice.IsReady() && choice.HasChosen()) choice.SetReady(true);
    return true;
}

// --- What the player does

bool SharedTeam::MayChange(int place) const {
    if (!choice.Owns(place)) ShowWords("CANNOT_OPERTION");
    else if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    return choice.Owns(place) && !choice.IsReady();
}

void SharedTeam::OnPlace(int place) {
    if (!MayChange(place)) return;
    if (place < Team::NORMAL_HERO_POS) {
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts).Open();
        return Choose(leader ? "leaders" : "beasts");
    }
    bool choosing = pane->GetController("choose")->Page() == "heroes";
    // Read before Unpick clears it.
    int64_t picked = heroes.Picked();
    heroes.Unpick();
    Choose("heroes");
    // A picked hero goes to the tapped place. With none picked, Put gets 0 and empties it, but
    // only if the heroes were already on view; otherwise the tap just brings them up.
    if (picked || (choosing && choice.Draft().At(place))) Put(place, picked);
}

/// Straight to a free place, if there is one; else he waits for the player to say whose place he takes.
void SharedTeam::OnPicked() {
    int place = choice.Draft().FreePlace();
    // A player who is ready is sent on even without a free place: MayChange refuses and tells him
    // why.
    if (int64_t picked = heroes.Picked(); picked && (place >= 0 || choice.IsReady())) {
        heroes.Unpick();
        return Put(place >= 0 ? place : Team::NORMAL_HERO_POS, picked);
    }
    ShowTeam();
}

void SharedTeam::Put(int place, int64_t unit) {
    if (MayChange(place)) choice.Put(place, unit);
    // Redraws after a refusal too, so the screen returns to what the choice holds.
    ShowTeam();
}

void SharedTeam::Remember(const std::string& key) const {
    const auto& own = choice.Draft().Shown().heroes;
    ServerDataManager::Instance()->userClientData.UpdateLocalTeam(key, {own.begin(), own.end()});
}

bool SharedTeam::OnPrepared() {
    // Taking readiness back is always allowed; declaring it needs chosen heroes.
    bool may = choice.IsReady() || choice.HasChosen();
    if (may) choice.SetReady(!choice.IsReady());
    else ShowWords("BATTLE_NOT_SELECT_HERO");
    return may;
}

bool SharedTeam::OnStart() {
    // The others' readiness is judged first, so the words about missing heroes appear only when
    // everyone else is ready.
    bool others = choice.OthersAreReady(), may = drawn && others && choice.HasChosen();
    if (may) choice.SetReady(true);
    else if (drawn) ShowWords(others ? "BATTLE_NOT_SELECT_HERO" : "TEAM_SELECT_NOTPREPARE");
    return may;
}

}  // namespace Orvane

/*
 * Lets the player build a team in a draft. Picks and taps arrive through the callbacks given to
 * the pickers and the board, and whatever they change goes through Put, which returns to the
 * heroes' page and redraws. Redraw also tells the owner, so its callback fires once from Begin,
 * before the player has done anything.
 */
#include "widgets/team_choice.h"

#include "data/short_words.h"
#include "toolkit/list.h"

namespace Orvane {

// The pickers get a reference to draft and the callbacks hold this object, so draft must stay
// declared before them and the object must not be moved.
TeamChoice::TeamChoice(Ref<Component> given, std::function<void()> changed)
    : pane(std::move(given)), changed(std::move(changed)), board(pane->Get<Component>("board"), [this](int place) { OnPlace(place); }),
      heroes(
          pane->Get<List>("cmptHero/listHero"), draft, [this](int64_t hero) { Put(draft.PlaceOf(hero), 0); }, [this] { OnPicked(); }),
      leaders(pane->Get<Component>("leaderSelection"), Team::LEADER_POS, draft, [this](int64_t unit) { Put(Team::LEADER_POS, unit); }),
      beasts(pane->Get<Component>("godbeastSelection"), Team::GODBEAST_POS, draft,
             [this](int64_t unit) { Put(Team::GODBEAST_POS, unit); }) {}

void TeamChoice::Begin(const Team& team, const TeamSeats& seats) {
    draft.Take(team);
    draft.SetSeats(seats);
    heroes.Open();
    Choose("heroes");
    Redraw();
}

bool TeamChoice::IsEmpty() const {
    bool empty = draft.Shown().HeroCount() == 0;
    if (empty) ShowWords("BATTLE_NOT_SELECT_HERO");
    return empty;
}

void TeamChoice::Redraw() {
    board.Show(draft);
    heroes.Refresh();
    ShowMarks();
    if (changed) changed();
}

void TeamChoice::ShowMarks() {
    board.ClearMarks();
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        if (draft.IsFixed(place)) continue;
        if (heroes.Picked()) board.Mark(place, draft.At(place) ? PlaceMark::Replace : PlaceMark::Fill);
        else if (draft.At(place)) board.Mark(place, PlaceMark::TakeOut);
    }
}

void TeamChoice::Put(int place, int64_t unit) {
    // A unit of 0 empties the place.
    draft.Put(place, unit);
    Choose("heroes");
    Redraw();
}

/// Straight to a free place, if there is one; else he waits for the player to say whose place he takes.
void TeamChoice::OnPicked() {
    int64_t picked = heroes.Picked();
    int place = picked ? draft.FreePlace() : -1;
    if (place < 0) return ShowMarks();
    // Comes before Put, whose redraw marks the places by who is still picked.
    heroes.Unpick();
    Put(place, picked);
}

void TeamChoice::OnPlace(int place) {
    if (draft.IsFixed(place)) return ShowWords("CANNOT_OPERTION");
    if (place < Team::NORMAL_HERO_POS) {
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts).Open();
        return Choose(leader ? "leaders" : "beasts");
    }
    // With nobody picked this is 0, and Put takes out whoever stands there.
    int64_t picked = heroes.Picked();
    heroes.Unpick();
    Put(place, picked);
}

}  // namespace Orvane

#pragma once

#include <functional>

#include "data/team/team_draft.h"
#include "widgets/hero_picker.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

namespace Orvane {

/// A screen on which the player puts a team together for one fight, without changing those that he has saved. Its layout has a
/// "board", "cmptHero", "leaderSelection" and "godbeastSelection", and a controller "choose" for them.
class TeamChoice {
public:
    /// `changed` comes whenever somebody has come or gone.
    explicit TeamChoice(Ref<Component> pane, std::function<void()> changed = nullptr);

    void Begin(const Team& team, const TeamSeats& seats);
    const TeamDraft& Draft() const { return draft; }
    /// Nobody who fights: the player has been told to choose somebody.
    bool IsEmpty() const;

private:
    void Choose(const char* page) { pane->GetController("choose")->SetPage(page); }
    void Redraw();
    void ShowMarks();
    void Put(int place, int64_t unit);
    void OnPicked();
    void OnPlace(int place);

    Ref<Component> pane;
    std::function<void()> changed;
    TeamDraft draft;
    TeamBoard board;
    HeroPicker heroes;
    UnitPicker leaders, beasts;
};

}  // namespace Orvane

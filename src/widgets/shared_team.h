#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/room/shared_choice.h"
#include "engine/awaited.h"
#include "widgets/hero_picker.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

namespace Orvane {

/// The player chooses heroes with others, or against them, and the room leads him on.
bool ChoosesHeroes();

/// A screen on which several players put one team together: each sees at once what the others do, and the leader begins the fight.
/// Its layout has a "board", "cmptHero", "leaderSelection", "godbeastSelection" and "countDown", and a controller "choose" for them.
class SharedTeam {
public:
    /// What the layout calls the rest.
    struct Names {
        const char *players, *ready, *start;
    };
    SharedTeam(Ref<Component> pane, Names names);

    /// `rules` are the fight's own, over which the partners stand.
    void Begin(const BattleRoom& room, const std::vector<int64_t>& players, bool leads, const TeamSeats& rules = {});
    /// What the room server says. True when something has changed that is shown.
    bool Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push);
    void Update();
    void ShowPlayers();
    /// The first heroes of a team take the player's places.
    void Offer(const Team& team);

    // False when the room wasn't asked; the player has been told why.
    bool OnPrepared();
    bool OnStart();
    /// This device offers the same heroes the next time.
    void Remember(const std::string& key) const;
    const SharedChoice& Choice() const { return choice; }

private:
    void Choose(const char* page) { pane->GetController("choose")->SetPage(page); }
    void ShowTeam();
    void LeaveSilentRoom();
    bool MayChange(int place) const;
    void OnPlace(int place);
    void OnPicked();
    void Put(int place, int64_t unit);

    Ref<Component> pane;
    Names names;
    SharedChoice choice;
    int shownSeconds = -1;
    bool drawn = false, expecting = false;
    Awaited word;  ///< the room's first, without which nobody could do anything here; then the battle
    TeamBoard board;
    HeroPicker heroes;
    UnitPicker leaders, beasts;
};

}  // namespace Orvane

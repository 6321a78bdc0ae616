#pragma once

#include <array>
#include <functional>
#include <string>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class List;
class TeamDraft;

/// The names of the player's four teams, the draft's being chosen.
void ShowTeamNames(List& list, const TeamDraft& draft);

/// What a tap on a hero's place would do.
enum class PlaceMark { None, Replace, Fill, TakeOut };

/// Who fights: the leader, the god beast, and four heroes as they will stand there.
class TeamBoard {
public:
    /// `tapped` gets the place in the team.
    TeamBoard(Ref<Component> pane, std::function<void(int place)> tapped);
    void Show(const TeamDraft& draft);
    void Mark(int place, PlaceMark mark);
    void ClearMarks();

private:
    struct Look {
        int hero = 0, level = 0, star = 0, fashion = 0;
        std::string type = "normal";
        bool outside = false;
        Ref<NormalHero> unit;  ///< all about him, if that is known
        bool operator==(const Look&) const = default;
    };
    static Look LookAt(const TeamDraft& draft, int place);
    void ShowHero(int slot, const Look& look);
    void ShowPlace(int slot, const TeamDraft& draft);

    Ref<Component> pane;
    std::array<Look, 4> shown;
};

}  // namespace Orvane

#pragma once

#include <array>
#include <functional>
#include <string>

#include "toolkit/component.h"

namespace Orvane {

struct LevelInfoData;
class TeamDraft;

/// Who fights: the leader, the god beast, and four heroes as they will stand there.
class TeamBoard {
public:
    /// `tapped` gets the place in the team.
    TeamBoard(Ref<Component> pane, std::function<void(int place)> tapped);
    void Show(const TeamDraft& draft, const LevelInfoData* level);
    /// Marks the place that the next choice is for; -1 for none.
    void Mark(int place);

private:
    struct Look {
        int hero = 0, level = 0, star = 0, fashion = 0;
        bool guest = false;
        int64_t guid = 0;
        bool operator==(const Look&) const = default;
    };
    void ShowHero(int slot, const Look& look);

    Ref<Component> pane;
    std::array<Look, 4> shown;
};

}  // namespace Orvane

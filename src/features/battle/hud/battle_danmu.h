#pragma once

#include "engine/event_system.h"
#include "toolkit/component.h"

namespace Orvane {

/// Thoughts of players pass over the battles of the story.
class BattleDanmu {
public:
    explicit BattleDanmu(Component& content);
    /// Its first turn begins.
    void OnFirstRound();

private:
    void Show();
    int storyId = 0;  ///< 0 where no story is told
    EventScope events;
};

}  // namespace Orvane

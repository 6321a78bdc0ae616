#pragma once

#include <functional>
#include <vector>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class TeamDraft;

/// Everybody who could join a team: heroes, leaders or god beasts. A tap puts one in or takes it out.
class TeamPicker {
public:
    enum Kind { Heroes, Leaders, Beasts };

    TeamPicker(Ref<Component> pane, TeamDraft& draft, std::function<void()> changed);
    /// For this place of the team.
    void Open(int place);
    void Refresh();
    int Place() const { return place; }

private:
    void Choose(Kind kind);
    void Draw(int index, Component& item);
    void OnClick(EventContext& context);

    Ref<Component> pane;
    TeamDraft& draft;
    std::function<void()> changed;
    std::vector<Ref<HeroBase>> units;
    Kind kind = Heroes;
    int place = -1;
};

}  // namespace Orvane

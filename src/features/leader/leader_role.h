#pragma once

#include "leader/leader_panel.h"

namespace Orvane {

/// What the leader can do: level, attributes, and the skills that he takes to battle.
class LeaderRole final : public LeaderPanel {
public:
    LeaderRole(LeaderDevelopWindow& page, Ref<Component> pane);
    void Show(const LeaderHero& leader) override;
    void Leave() override;
};

}  // namespace Orvane

#pragma once

#include <array>

#include "leader/leader_panel.h"

namespace Orvane {

struct LeaderPropertyAdjust;

/// The points that the leader's level brings, and what the player makes of them. Nothing is spent before he agrees.
class LeaderPoints final : public LeaderPanel {
public:
    LeaderPoints(LeaderDevelopWindow& page, Ref<Component> pane);
    void Show(const LeaderHero& leader) override;
    void Leave() override;
    void OnReset();

private:
    const LeaderPropertyAdjust* Rule() const;
    int Left(const LeaderHero& leader) const;
    void Redraw();
    void Add(int property);
    void OnConfirm();
    void AskReset();

    std::array<int, 7> added{};  ///< by property, from 1
};

}  // namespace Orvane

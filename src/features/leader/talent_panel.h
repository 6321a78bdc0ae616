#pragma once

#include <vector>

#include "data/leader/leader_tables.h"
#include "leader/leader_panel.h"

namespace Orvane {

/// The tree of talents around the leader's weapon. What a node needs to be lit is shown; lighting it is the server's.
class TalentPanel final : public LeaderPanel {
public:
    TalentPanel(LeaderDevelopWindow& page, Ref<Component> pane);
    void Show(const LeaderHero& leader) override;
    void Leave() override;
    void OnLit();

private:
    /// How a node stands, with the pages of its button.
    enum class State { Locked, Open, Lit, Full };
    static State StateOf(const LeaderHero& leader, const LeaderFabaoTalent& node);
    static int PriceOf(const LeaderHero& leader, const LeaderFabaoTalent& node);
    Ref<Component> Button(size_t place) const;
    void ShowNode(const LeaderHero& leader, size_t place);
    void ShowLines(const LeaderHero& leader);
    void Choose(size_t place);
    void ShowInfo(const LeaderHero& leader);
    void OnLight();

    std::vector<const LeaderFabaoTalent*> nodes;
    int chosen = -1;
};

}  // namespace Orvane

#pragma once

#include "data/leader/leader_tables.h"
#include "leader/leader_panel.h"

namespace Orvane {

class Graph;

/// The leader's weapon: how far it has grown, and what it gives.
class LeaderWeapon final : public LeaderPanel {
public:
    LeaderWeapon(LeaderDevelopWindow& page, Ref<Component> pane);
    void Show(const LeaderHero& leader) override;

    static const LeaderMainTableData* RowOf(const LeaderHero& leader);
    /// What the weapon gives at its level. None when the tables lack the level.
    static const LeaderFabaoProperty* LevelOf(const LeaderHero& leader);
    static bool IsFull(const LeaderHero& leader);
    /// The weapon as a figure, as large as `size` says.
    static void ShowModel(Graph& holder, const LeaderHero& leader, float size);
    static void ShowLevel(Component& pane, const LeaderHero& leader);

private:
    int model = 0;  ///< whose weapon stands there
};

}  // namespace Orvane

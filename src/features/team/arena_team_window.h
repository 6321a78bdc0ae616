#pragma once

#include "data/arena/arena_args.h"
#include "team/normal_pve_team_window.h"

namespace Orvane {

/// Before a fight of the arena: against another player's defence, or against a coach.
class TeamPvcPVESelectionWindow final : public NormalPVETeamWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::TeamPvcPVESelectionWindow; }
    void InitData(EventArgs* args) override;

protected:
    bool StartFight() override;

private:
    ArenaFightArgs fight;
};

}  // namespace Orvane

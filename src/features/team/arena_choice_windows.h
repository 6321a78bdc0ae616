#pragma once

#include <optional>

#include "data/arena/arena_args.h"
#include "team/team_choice_window.h"

namespace Orvane {

/// The team for one fight of the arena, against another player's defence.
class TeamPvcSelectionWindow : public TeamChoiceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TeamPvcSelectionWindow; }
    /// Without a team the player's first one. `revengeGuid` is the attack that is repaid.
    void InitShow(const std::optional<Team>& teamInfo, const std::shared_ptr<const GameMessage::PVCDefense>& enemyinfo, bool isRevenge,
                  int64_t revengeGuid);

protected:
    bool Start() override;
    void Prepare(ArenaFightArgs against, const std::optional<Team>& teamInfo);

private:
    ArenaFightArgs fight;
};

/// The same against a coach.
class TeamMatchSelectionWindow final : public TeamPvcSelectionWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TeamMatchSelectionWindow; }
    void InitShow(int trainId, const std::optional<Team>& teamInfo,
                  const std::shared_ptr<const GameMessage::TeamDetailInfo>& enemyTeamInfo);

protected:
    void OnStartButton() override { begin->TapAtOnce(); }  // a coach gives nothing that needs room
};

/// Who defends the player's place in the arena.
class DefenceSelectionWindow final : public TeamChoiceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DefenceSelectionWindow; }
    void SetData(EventArgs* args) override;

protected:
    bool Start() override;
    void OnStartButton() override { begin->TapAtOnce(); }
};

}  // namespace Orvane

#pragma once

#include "data/hero/units.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The leaders: who goes first, what he can do, and which of his skills he takes to battle.
class LeaderDevelopWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::LeaderDevelopWindow; }
    void OnInit() override;
    void OnShown() override;
    void Refresh() override;

private:
    Ref<LeaderHero> Leader() const;
    void ShowSkills(const LeaderHero& leader);
    void OnLeader(EventContext& context);
    void OnSlot(EventContext& context);
    void OnSkill(EventContext& context);
    void OnMain();
    void OnChanged();
    void OnBack();

    int shown = 0;  ///< the leader's id
    int figure = 0;
    int slot = 0;  ///< whose skill is replaced
    Vec2 figurePlace;
};

}  // namespace Orvane

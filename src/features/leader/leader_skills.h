#pragma once

#include "data/skill/skill_table.h"
#include "leader/leader_panel.h"
#include "toolkit/button.h"

namespace Orvane {

/// All skills of the leader, and the places for those that he takes to battle. The first place is his own and stays.
class LeaderSkills final : public LeaderPanel {
public:
    LeaderSkills(LeaderDevelopWindow& page, Ref<Component> pane);
    void Show(const LeaderHero& leader) override;
    void Leave() override;
    /// The tip beside the page has gone.
    void OnTipClosed();
    void SetRedDot(int skill, bool visible);

    /// One skill as this page's lists show it; 0 is an empty place.
    static void Fill(Component& cell, int skill, const LeaderHero& leader);
    /// Tells about a skill, beside the tabs. None when the tip can't be made.
    static Ref<Component> Tell(LeaderDevelopWindow& page, const ISkill& skill, LeaderHero& leader, Button* opener);

private:
    void OnSkill(EventContext& context);
    void OnPlace(EventContext& context);
    /// From the list of all skills, or from a place.
    void Open(int skill, Button* cell, bool mayLeave);
    void Wait(int skill);

    int waiting = 0;  ///< a skill that looks for its place
};

}  // namespace Orvane

#pragma once

#include <vector>

#include "toolkit/button.h"
#include "widgets/tip_panel.h"

namespace Orvane {

class ISkill;
class LeaderHero;
struct LeaderSkillUnlock;

/// What a leader has reached in a talent of his weapon; 0 for nothing.
int TalentLevel(const LeaderHero& leader, int talent);

/// A leader's skill, what opens it, and what the talents of the leader's weapon make of it.
class LeaderSkillInfoUI final : public SharedTip<LeaderSkillInfoUI> {
public:
    static constexpr const char* component = "LeaderSkillInfo";
    /// While it is open, the button that opened it stays selected.
    void Init(const ISkill& skill, const LeaderHero& leader, Button* opener = nullptr);
    /// Closes it without telling anybody.
    void OnClickHide();

    /// The skill's level: what the talents that strengthen it have reached, and one for each node that counts by itself.
    static int SkillLevel(const LeaderHero& leader, const LeaderSkillUnlock& row);

protected:
    void OnClose() override;

private:
    void ShowLines(const LeaderHero& leader, const LeaderSkillUnlock& row);
    void FitFrame();
    void ShowLock(const LeaderHero& leader, const LeaderSkillUnlock& row);

    WeakRef<Button> opener;
    bool quiet = false;
};

}  // namespace Orvane

#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class HeroHead;
struct Team;

namespace GameMessage {
class PVCAttack;
class TeamDetailInfo;
}  // namespace GameMessage

/// A whole team in a row of heads: leader, god beast, four heroes. Who is missing leaves an empty place.
class DefenceHeroList final : public Component {
public:
    void OnConstruct() override;
    /// One of the player's own, whose heads tell all.
    void SetDefenceInfo(const Team& team);
    /// Somebody else's, as other players may know it.
    void SetDefenceInfo(const GameMessage::TeamDetailInfo& detail);
    /// One of which only the looks are known.
    void SetDefenceInfo(const GameMessage::PVCAttack& attack);

private:
    void ShowUnits(const Ref<LeaderHero>& leader, const Ref<GodBeast>& beast, std::vector<Ref<NormalHero>> normalHero);
    void HideLimits();
    HeroHead* Hero(int slot) const;

    bool _isSimple = false;
};

}  // namespace Orvane

#pragma once

namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}
namespace Orvane::GameBattleMsg {
class HeroQueueInfo;
}

namespace Orvane {

class Avatar;

/// What the battle's window shows of units in their place: the boss in a strip of its own, and how soon the player's god
/// beast acts. The window is one, as long as it is open (BattleField::display).
class UnitDisplay {
public:
    virtual ~UnitDisplay() = default;

    /// The boss's hit points; after a round's start all that its record says.
    virtual void RefreshHpBar(Avatar& boss, bool bRoundRefresh) = 0;
    virtual void UpdateAllBuff(Avatar& boss) = 0;
    virtual void RefreshSpeedBar(const GameBattleMsg::HeroQueueInfo& info, float time) = 0;
    /// 0 acts next.
    virtual void RefreshBossOrder(int order) = 0;
    virtual void AddEXFire() = 0;

    virtual void SetGodBeastProcessBar(double value, int timeline, float time) = 0;
    /// The order of turns has moved on, or changed.
    virtual void RefreshTimeLine(const google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>& heroque, float time) = 0;
};

}  // namespace Orvane

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/fields.h"
#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane::GameBattleMsg {
class SkillEvent_Act;
class SkillEvent_Hit;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class Avatar;
class Bullet;

/// How a blow looks on whom it meets.
struct AttackInfo {
    Color flashColor;
    float flashTime = 0.2f;
    std::string hitEffectName = "Hit_Normal";  ///< none if empty
    Vec3 hitEffectOffset;                      ///< from the middle of the body, for a unit on the left
    bool randomRotate = true, randomScale = true;
    std::string AtkedAction;  ///< "" flinches, "atked_light", "floated", "add_atk"; anything else leaves it standing
    FIELDS(flashColor, flashTime, hitEffectName, hitEffectOffset, randomRotate, randomScale, AtkedAction)
};

/// The blows of a unit's skill. The replay leaves one act after the other here; the skill's sequence shows each when it
/// gets there, and calls for the next.
class AvatarActs {
public:
    explicit AvatarActs(Avatar& avatar);
    ~AvatarActs();

    /// What the skill's next hit will show.
    void SetActEvent(const GameBattleMsg::SkillEvent_Act& act);
    bool HasNextAttack() const { return actEvent != nullptr; }
    GameBattleMsg::SkillEvent_Act* ActEvent() const { return actEvent.get(); }

    /// All targets take the act, and the replay goes on. A simulated hit only looks like one.
    void Attack(const AttackInfo& attackInfo, bool isSimulatehHit);
    /// One act spread over several moments, and its end.
    void DivAttack(const AttackInfo& attackInfo);
    void DivAttackFin();
    /// The skill has been cut off: what it hadn't shown happens without it.
    void Release();

    struct Shot {
        int bulletID = 0;
        Vec3 offset;  ///< from the unit, for its side
        bool needAutoRotation = true;
        bool isMultBullet = false;  ///< one after the other, a target each
        bool isOnlyShow = false;
    };
    void CreateBullet(const Shot& shot);
    void AddBullet(Bullet* bullet);
    /// Ends them all; what they carried still happens.
    void RemoveAllBullet();
    /// Some are on their way with blows.
    bool HasBulletsWithHits() const;

    /// How this unit looks when a blow meets it, and what the blow does.
    void Attacked(const AttackInfo& attackInfo, const GameBattleMsg::SkillEvent_Hit& hit, bool isSimulatehHit);
    void OnHit(GameBattleMsg::SkillEvent_Hit& hit);

private:
    void React(const std::string& action);
    void ShowHitEffect(const AttackInfo& attackInfo, const GameBattleMsg::SkillEvent_Hit& hit);

    Avatar& avatar;
    std::unique_ptr<GameBattleMsg::SkillEvent_Act> actEvent;
    std::vector<WeakRef<Bullet>> bulletList;
};

}  // namespace Orvane

#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "battle/field/avatar_acts.h"
#include "platform/behaviour.h"
#include "platform/scene_object.h"

namespace Orvane {

struct BulletTableData;

class BulletEvent;

/// Something that a unit shoots: it gathers, flies, bursts, and brings blows to their targets on the way. Its parts'
/// animations say when.
class Bullet final : public Behaviour {
public:
    /// What it carries, oldest first. All bullets of a chain share one.
    struct Load {
        std::deque<GameBattleMsg::SkillEvent_Hit> hits;
        std::deque<int> hitCount;  ///< of an area's bullet: how many belong to each act
        bool isAtk = true;
        Load();
        ~Load();
    };

    Ref<SceneObject> chargeObj, flyObj, boomObj;  ///< any may be missing
    std::vector<Ref<BulletEvent>> bulletEvetn;
    FIELDS(chargeObj, flyObj, boomObj, bulletEvetn)

    /// From the row's template; none, with a log line, without one.
    static Bullet* Create(const BulletTableData& row);
    void InitBullet(const BulletTableData& row, Avatar& owner, std::shared_ptr<Load> load, const AvatarActs::Shot& shot,
                    bool keepPos = false);
    void OnUpdate() override;

    void Fly();
    /// What it still carries happens, but for what the next one of its chain takes over.
    void BulletEnd();
    /// The next act's hits, for an area's bullet; else the next one. A simulated hit leaves them.
    void BulletHit(const AttackInfo& attackInfo, bool isSimulatehHit);
    void NextBullet();
    bool HasHits() const { return load && !load->hits.empty(); }

private:
    void Charge();
    void Boom();
    void OnHit(const AttackInfo* attackInfo, bool isSimulatehHit, size_t index);
    /// The middle of the unit's own side, or of the other.
    Vec3 Aim(const Avatar& owner);

    const BulletTableData* bulletTableData = nullptr;
    std::shared_ptr<Load> load;
    WeakRef<Avatar> shooter;
    AvatarActs::Shot shot;
    Vec3 targetPos, startPos;
    float flown = 0;  ///< units
    bool startFly = false, ended = false;
};

/// On a bullet's animated parts: hears the events of their animations.
class BulletEvent final : public Behaviour {
public:
    std::string AtkedAction;  ///< how targets react, unless the event says it
    FIELDS(AtkedAction)

    WeakRef<Bullet> bulletScript;
    /// BulletHit and SimulateBulletHit take "<hit effect>|<reaction>".
    bool OnCall(std::string_view operation, const std::string& text) override;
};

}  // namespace Orvane

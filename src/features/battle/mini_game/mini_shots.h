#pragma once

#include "platform/behaviour.h"
#include "platform/scene_object.h"

namespace Orvane {

class MiniAvatar;

/// Flies along a lane to the right, until it meets an enemy or leaves the screen. Whoever runs the game calls Tick.
class MiniBullet final : public Behaviour {
public:
    enum class Type { Normal, Super };
    enum class State { Init, Fly, Boom, End };

    Ref<SceneObject> chargeObj, flyObj, boomObj;  ///< how it gathers, flies and hits; any may be missing
    float boomTime = 0.1f;                        ///< seconds that the hit shows
    FIELDS(chargeObj, flyObj, boomObj, boomTime)

    void Init(Vec3 from, int newLane, Type newType);
    void Tick();
    /// True once, for the enemy that it hits: one of its lane that is near enough. It bursts there.
    bool CheckHit(const MiniAvatar& enemy);
    bool IsEnd() const { return state == State::End; }
    Type GetType() const { return type; }
    int CurIndex() const { return lane; }

private:
    void Fly();
    void Boom();
    void BulletEnd();
    bool IsOutOfView() const;

    State state = State::Init;
    Type type = Type::Normal;
    int speed = 0, lane = 0;
};

/// What a red enemy leaves: it bursts once, in all lanes around it.
class MiniBomb final : public Behaviour {
public:
    Ref<SceneObject> boomObj;
    float boomTime = 2;  ///< seconds until it is gone
    FIELDS(boomObj, boomTime)

    void Init(Vec3 at) { Owner().SetWorldPosition(at); }
    void Boom();
    bool IsBoomed() const { return isBoomed; }
    void Tick();
    bool CheckHit(const MiniAvatar& enemy) const;
    bool NeedDestroy() const { return needDestroy; }

private:
    bool isBoomed = false, needDestroy = false;
};

/// Makes both known to templates.
void RegisterMiniGameKinds();

}  // namespace Orvane

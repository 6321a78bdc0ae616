#pragma once

#include <memory>

#include "platform/geometry.h"

namespace Orvane {

class MiniAvatar;

/// Sends enemies down one lane, one after the other, and each a little faster than those long before.
class EnemyLauncher {
public:
    EnemyLauncher(Vec3 from, int lane);

    void Start() { started = true; }
    void Tick();
    /// Somebody is due. It's up to the caller to create him.
    bool NeedCreateEnemy() const { return due; }
    /// Chance may also send nobody.
    std::unique_ptr<MiniAvatar> CreateEnemy();
    void AddCreateEnemySpeed() { totalAddSpeedRate += addSpeedRate; }

private:
    Vec3 startPos;
    int lane;
    float interval, waited = 0;                          ///< seconds until the next one
    float addSpeedInterval, addSpeedRate, sinceAdd = 0;  ///< how the lane gains speed
    float totalAddSpeedRate = 0;
    bool due = false, started = false;
};

}  // namespace Orvane

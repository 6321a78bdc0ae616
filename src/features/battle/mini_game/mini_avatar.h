#pragma once

#include <memory>
#include <string>

#include "battle/field/avatar.h"
#include "toolkit/progress_bar.h"

namespace Orvane {

class MiniBomb;
class MiniBullet;
struct MiniGameEnemyData;

/// A figure of the mini game, the player's or an enemy's: a unit of the battlefield with other rules. It leaves the scene
/// with this. Its bar needs the package "UIRes/BattleUI".
class MiniAvatar {
public:
    enum class Type { MainRole = 1, Enemy_Normal = 2, Enemy_RedSangShi = 3, Enemy_YellowSangShi = 4 };
    enum class State { Stand, Run, Shot, BeAtk, Dead };
    enum class HitType { NormalBullet, SuperBullet, Bomb, Train };

    /// None, with a log line, when there is no such unit.
    static std::unique_ptr<MiniAvatar> Create(const std::string& name, Type type);
    ~MiniAvatar();
    MiniAvatar(const MiniAvatar&) = delete;
    MiniAvatar& operator=(const MiniAvatar&) = delete;

    /// Makes it an enemy of this kind; `addSpeedRate` is what its lane has gained by now.
    void InitEnemyData(const MiniGameEnemyData& data, float addSpeedRate);
    Type GetType() const { return type; }
    int GetScore() const;
    int GetCostHp() const;

    void ChangeState(State next);
    State GetState() const { return state; }
    bool IsDead() const { return state == State::Dead; }
    /// A frame of its own life: it runs, dies, and is over some time later.
    void Tick();
    void OnHit(HitType hitType);
    /// An enemy got through.
    void OnMissEnemy(int lost) { DecHp(lost); }
    /// True behind the left edge, from where it is to be removed.
    bool CheckOutOfView();
    bool NeedDestroy() const { return needDestroy; }
    void SetNeedDestroy() { needDestroy = true; }
    bool bCheckDead = false;  ///< its end has been counted

    int Hp() const { return hp; }
    void SetHp(int value);
    void SetMaxHp(int value);
    void DecHp(int lost);
    float Speed() const { return speed; }

    int CurIndex() const { return lane; }  ///< its lane, from 0
    void SetCurIndex(int value);
    Vec3 GetPosition() const { return unit->Place(); }
    void SetPosition(Vec3 place) { unit->StandAt(place); }
    void SetDirection(int value) { unit->SetDirection(value); }
    SceneObject& Object() const { return unit->Owner(); }

    /// From its child "ShotPoint"; a unit without one never shoots. The caller destroys the objects of both.
    MiniBullet* CreateBullet();
    MiniBomb* CreateBomb();
    /// Its shots are strong for a while.
    void StartSuperBullet();

private:
    MiniAvatar(std::string name, Type type, Ref<Avatar> unit);
    void InitAvatarBar();
    void PlayTimeLine(const char* action, bool loop);
    void AutoFlash(Color origin, Color target);
    void OnDead();

    std::string avatarName;
    Type type;
    Ref<Avatar> unit;
    Ref<ProgressBar> hpBar;
    Ref<Tween> flashing;
    const MiniGameEnemyData* enemyData = nullptr;
    State state = State::Stand;
    float speed = 50, superBulletTime = 0;
    float destoryTime = 2;  ///< seconds that a dead one stays
    int hp = 100, lane = 0;
    bool needDestroy = false;
};

}  // namespace Orvane

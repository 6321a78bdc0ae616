#pragma once

#include <memory>
#include <string>

#include "battle/field/avatar_acts.h"
#include "battle/field/avatar_effects.h"
#include "battle/field/avatar_events.h"
#include "battle/field/avatar_look.h"
#include "battle/field/avatar_states.h"
#include "battle/field/position.h"
#include "engine/event_system.h"
#include "platform/behaviour.h"
#include "platform/figure.h"
#include "platform/scene_object.h"
#include "platform/sprite.h"
#include "platform/tween.h"

namespace Orvane::GameBattleMsg {
class BattleHeroInfo;
class HeroQueueInfo;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class AvatarBar;
class BattleField;
class UIPanel;
struct HeroMainTableData;

/// What holds a unit back, as its record's `heroState` tells.
enum class BattleState { Frozen = 1, Stun = 2, Forgetful = 4, Chaos = 6, Silent = 9, Palsy = 11 };

/// A unit of the battle: hero, leader, god beast, enemy, or the weather. It shows what the battle's messages say of it and
/// decides nothing. This is who it is and where it stands; its parts do the rest.
class Avatar final : public Behaviour {
public:
    static constexpr int lateOrder = 10;

    Avatar();
    ~Avatar() override;
    void OnCreated() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;
    bool OnCall(std::string_view operation, const std::string& text) override;

    // The template's.
    Ref<Figure> skeletonAnimation;
    Ref<Sprite> shadowpublic;  ///< on the ground; its parent is what hides with the unit
    Ref<SceneObject> skillObj;
    Vec3 specialPos;  ///< a place of its own, instead of its seat
    FIELDS(skeletonAnimation, shadowpublic, skillObj, specialPos)

    AvatarStates states{*this};  ///< poses and skills
    AvatarActs acts{*this};      ///< blows that it strikes and takes
    AvatarEvents events{*this};  ///< what messages change of it
    AvatarLook look{*this};      ///< marks, hiding, flashes
    AvatarEffectCtrl effects{*this};
    std::unique_ptr<AvatarBar> avatarBarContr;  ///< above it; none without the battle's UI package

    BattleField* field = nullptr;  ///< none once the unit has left it
    FieldPosition pos;             ///< as messages name it; also tells whose it is
    FieldPosition realPos;         ///< where it is drawn; the other side for some in battles between players
    const HeroMainTableData* tableData = nullptr;
    int avatarFashionID = 0;

    /// Called once it stands at its place.
    void InitAvatar(BattleField& battleField, int fashionId);
    void LoadAnimation();
    /// Out of sight's bar, at rest: what a new unit begins with.
    void ResetAvatar();
    /// Its part in the battle is over. The object may still be shown: `OnDestroyed` comes when it goes.
    void OnDestory();

    const GameBattleMsg::BattleHeroInfo& BattleHeroInfo() const { return *battleHeroInfo; }
    GameBattleMsg::BattleHeroInfo& BattleHeroInfo() { return *battleHeroInfo; }
    void SetBattleHeroInfo(const GameBattleMsg::BattleHeroInfo& info);
    int beforeTimeLine = 0;  ///< turn progress before the latest record

    int TeamId() const { return pos.Team(); }
    int GetGuid() const;
    int64_t GetTrueUseHeroGuid() const;
    int Hp() const;
    bool IsDead() const;
    bool IsWeather() const { return pos.IsWeather(); }
    bool IsGodBeast() const;
    bool IsBoss() const;
    bool Is(BattleState state) const;

    /// An offset that is made for a unit on the left, for this one.
    Vec3 Sided(Vec3 offset) const { return {realPos.OnRight() ? -offset.x : offset.x, offset.y, offset.z}; }
    /// Half its height above its feet: where blows land.
    Vec3 BodyCenter() const;
    Vec3 Place() const { return Owner().WorldPosition(); }

    // Places. A layer of -1 leaves it where it is drawn.
    Vec3 originalPos, moveTargetPos;
    int originalDirection = 0, layer = 0;
    WeakRef<Avatar> target;         ///< of the skill that it uses
    bool aimsAtSide = false;        ///< it goes for a place, whoever stands there
    WeakRef<Avatar> protextTarget;  ///< whom it guards
    /// Where its skill goes now.
    Vec3 Goal() const { return target && !aimsAtSide ? target.Get()->Place() : moveTargetPos; }
    void SavePosLayer();
    void SaveLayer() { layer = animLayer; }
    void StandAt(Vec3 place);
    void MovePos(Vec3 offset, int newLayer) { MoveAssignPos(moveTargetPos + offset, newLayer); }
    void MoveAssignPos(Vec3 place, int newLayer);
    void ChangeLayer(int newLayer);
    void MoveBack();
    void MoveTweenBack(double time, Ease ease);
    /// A new round: back home, and at rest unless something holds it in its pose.
    void ResetStateAndPos();

    int AvatarAnimLayer() const { return animLayer; }
    void SetAvatarAnimLayer(int value);
    /// 0 looks to the right, 1 to the left.
    int Direction() const { return direction; }
    void SetDirection(int value);
    float SizeRate() const { return sizeRate; }
    void SetSizeRate(float value);

    /// Only what the record says now; after a new record also name, owner and buffs.
    void UpdateAvatarBar(bool bRoundRefresh);
    void RefreshSpeedLine(const GameBattleMsg::HeroQueueInfo& info, float time);
    void SetQueueNum(int index);

    SceneObject* EffectObj() const { return effectObj.Get(); }
    UIPanel* BarPanel() const { return avatarBar.Get(); }

private:
    SceneObject* Child(const char* name, int index);
    void ApplyScale();
    void HoldTarget(bool hold);

    std::unique_ptr<GameBattleMsg::BattleHeroInfo> battleHeroInfo;
    Ref<SceneObject> bindObj, effectObj;
    Ref<UIPanel> avatarBar;
    Ref<Tween> goingHome;
    Vec3 targetPos;  ///< where a target that it holds was taken from
    int animLayer = 0, direction = 0;
    float sizeRate = 1;
    float ground = 0;  ///< how high it stands; above, it flies and casts no shadow
    bool enableBind = false;
};

/// A window about one unit.
struct AvatarArgs final : EventArgs {
    WeakRef<Avatar> avatar;
    int selectSkill = 0;
};

}  // namespace Orvane

#pragma once

#include <cstdint>
#include <string>

namespace google::protobuf {
template <class Element>
class RepeatedField;
}

namespace Orvane::GameBattleMsg {
class SkillEvent_AddBuff;
class SkillEvent_AddProgress;
class SkillEvent_BuffLayerChange;
class SkillEvent_ChangeCD;
class SkillEvent_Damage;
class SkillEvent_Heal;
class SkillEvent_Relive;
class SkillEvent_RemoveBuff;
class SkillEvent_UpdateBuff;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class Avatar;
struct BuffTableData;

/// Takes what a battle's events say of one unit: changes its record and shows it. Whoever replays finds the unit by the
/// event's position.
class AvatarEvents {
public:
    explicit AvatarEvents(Avatar& avatar) : avatar(avatar) {}

    /// Also what others see of it: who shares the damage, and the buff that deals it. A dead unit takes none.
    void OnDamage(const GameBattleMsg::SkillEvent_Damage& msg);
    void OnHeal(const GameBattleMsg::SkillEvent_Heal& msg);
    /// The only way back from death.
    void OnRelive(const GameBattleMsg::SkillEvent_Relive& msg);
    void OnAddProcess(const GameBattleMsg::SkillEvent_AddProgress& msg);
    void OnChangeCD(const GameBattleMsg::SkillEvent_ChangeCD& msg);
    /// Its name, and its action if it has one.
    void OnTriggerPassiveSkill(int skillId);

    void OnAddBuff(const GameBattleMsg::SkillEvent_AddBuff& arg);
    void OnRemoveBuff(const GameBattleMsg::SkillEvent_RemoveBuff& arg);
    void OnBuffLayerChange(const GameBattleMsg::SkillEvent_BuffLayerChange& arg);
    void UpdateBuff(const GameBattleMsg::SkillEvent_UpdateBuff& arg);
    /// What shows while a buff lasts.
    void AddBuffEffect(int buffId);

    /// The true hit points at a round's end. Less than shown looks like damage, more is taken over quietly.
    void FixHp(int hp);
    /// Nobody falls before this is called.
    void CheckDead();

    /// A text over the unit: "UseSkill" for names, "BuffUp", "BuffNormal", "BuffDown". Not twice the same at once.
    void OnShowDescription(int descriptionId, const std::string& resName, bool isFuse, bool isPassive);
    void OnSpecialMarkList(const google::protobuf::RepeatedField<int32_t>& marks);
    int curDes = 0;  ///< the text shown now

private:
    void TakeDamage(const GameBattleMsg::SkillEvent_Damage& msg);
    void Dead();
    void ChangeBuff(int buffId, int buffGuid, int layer, int life);
    void ShowBuffPop(const BuffTableData& row);
    void Stand(const BuffTableData& row);

    Avatar& avatar;
};

}  // namespace Orvane

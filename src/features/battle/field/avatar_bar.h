#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane::GameBattleMsg {
class SkillEvent_Damage;
}

namespace Orvane {

class Avatar;
class Component;
struct EventContext;
class Graph;
class List;
class LongPress;
class Object;
class ProgressBar;
class UIPanel;
class UnitShape;
struct BuffTableData;

/// What floats above a unit: hit points, turn, buffs, texts and numbers. Taps on the unit arrive here too. A boss has a strip
/// of its own in the battle's window; here it only keeps its texts, its numbers and its taps.
class AvatarBar {
public:
    static constexpr float aboveFeet = 273;  ///< where its origin hangs
    /// A developer's right click on a unit; none for players.
    static inline std::function<void(Avatar&)> inspect;

    AvatarBar(Avatar& avatar, UIPanel& panel);
    ~AvatarBar();

    /// Hit points and gauge; after a new record also name, owner and buffs.
    void UpdataAvaterBarUi(bool bRoundRefresh);
    /// With its unit. Words and numbers that come while it is away are read all the same.
    void SetAvaterBarVisabele(bool visible);

    // Buffs. One is told from another like it by its guid.
    void UpdateAllBuff();
    void AddDisPlayBuff(int buffId, int life, int layer, int buffGuid);
    void UpdateBuffIcon(int buffId, int life, int layer, int buffGuid);
    void RemoveBuffIcon(int buffId, int buffGuid);

    // Texts, each above the others. They give what they show.
    int OnShowAvaterDes(int descriptionId, const std::string& resName, bool isFuse, bool isPassive);
    int AddBuffFuseIcon(const BuffTableData& base, const BuffTableData& added, const BuffTableData& output);
    void ClearTip();

    /// A number of this kind ("Damage_normal", "Damage_normal_crit", "DamageNum", "Damage_heal"); the newest stands on top.
    void ShowAvatarNum(const std::string& type, int num, int specialmark, const GameBattleMsg::SkillEvent_Damage* msg);

    /// Moves to the turn progress and gives the one before.
    double RefreshSpeedBar(int timeline, float time);
    void ClearSpeedBar();
    /// 0 acts next.
    void SetActionOrder(int order);
    /// It acts now.
    void AddEXFire();

    /// A tap on the unit: chooses it as the skill's target, or as the one that automatic play attacks first.
    void SelectAvatar();
    /// The finger stays on it.
    void OnTouchBegin();
    void SetFocusMark(bool on);
    /// Somebody who doesn't fight, but has something to say: a tap on him or on his sign calls this. None ends it.
    void Talk(std::function<void()> tapped);

    Component& UI() const { return *avatarUI; }

private:
    void BindBody(const Ref<Object>& body);
    void OnTap(EventContext& context);
    /// Whom the finger means: an arrow means its unit; bodies overlap, so who is seen there comes first, and among them who may
    /// be chosen.
    AvatarBar& Meant(Vec2 onRoot);
    void Arrange();
    void ArrangeGodBeast(bool huge);
    void ShowParts();
    bool AddBuffIcon(int buffId, int life, int layer, int buffGuid);
    void FillBuffIcon(Component& item, const BuffTableData& row, int life, int layer);
    Component* FindBuffIcon(int buffId, int buffGuid) const;
    void Float(const Ref<Component>& text, const char* transition, int order, int descriptionId);
    void RemoveTip(Component& text, int descriptionId);
    void StackNumbers();
    void StackTexts();
    Vec2 FloatingPlace() const;
    void ShowFire(const char* effect);

    Avatar& avatar;
    UIPanel& panel;
    Ref<Component> avatarUI;
    Ref<UnitShape> shape;
    Ref<ProgressBar> speedBar, HpBar;
    Ref<List> buffList;
    std::vector<std::unique_ptr<LongPress>> presses;
    std::vector<Ref<Component>> tipList, damageNumbers;
    std::set<int> passtiveDesList;  ///< names of passive skills that are shown now
    std::function<void()> talk;
    bool isAway = false, isInQueue = false;
    int rebuilds = 0;
};

}  // namespace Orvane

/*
 * Moves a light with a few words from one target to the next and keeps it there while the target
 * moves. In the guided choice, ShowSkill points at a button, OnSkillTap turns the tap into the
 * guided skill and moves the light to an enemy, and End fades it out. Choosing a target is held
 * back by a flag on the battle's turn, which is set when the first transition ends or the skill is
 * tapped.
 */
#include "battle/hud/battle_guide.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr FieldPosition guidedTarget(15);

/// The middle of the unit that the guide means, or of another enemy.
Object* TargetPoint(const BattleField& field) {
    // If the guided place is empty or its unit dead, the first unit marked as a target serves
    // instead. Without one, or without a bar over it, there is nothing to point at.
    const Avatar* unit = field.GetAvatarByPos(guidedTarget);
    if (!unit || unit->IsDead()) {
        auto other = std::ranges::find_if(field.Avatars(), [](const auto& one) { return one->look.IsMarkedAsTarget(); });
        unit = other == field.Avatars().end() ? nullptr : other->Get();
    }
    return unit && unit->avatarBarContr ? unit->avatarBarContr->UI().GetChild("Pointepic") : nullptr;
}

}  // namespace

BattleGuide::BattleGuide(Component& content)
    : content(content), guideGroup(content.Get<Component>("guideGroup")), posGuidEffect(guideGroup->Get<Graph>("posGuidEffect")) {
    guideGroup->SetVisible(false);
}

void BattleGuide::Point(const char* what, Object& at, const char* transition, std::function<void()> then) {
    for (const char* other : {"guild1", "guild2", "guild3", "guidend"}) content.GetTransition(other)->Stop(false);
    guideGroup->GetController("type")->SetPage(what);
    guideGroup->Get<Component>("words")->GetController("type")->SetPage(what);
    shown = &at;
    // Places the light before it becomes visible, so it doesn't appear at its former spot first;
    // this needs the target set just above.
    Update();
    guideGroup->SetVisible(true);
    UITool::CreatEffect(*posGuidEffect, "ui_dianji_texiao");
    content.GetTransition(transition)->Play(std::move(then));
}

void BattleGuide::Update() {
    if (Ref<Object> at = shown.Get()) guideGroup->SetPosition(content.FromOther(*at, at->Size() * 0.5f));
}

void BattleGuide::CanSelectAimTarget() {
    if (ModBattle* battle = ModBattle::Current()) battle->turn->canSelectTarget = true;
}

void BattleGuide::ShowSkill(ModBattle& battle, Object& button) {
    if (battle.turn->canSelectTarget) return;  // he has been led
    isForceClickSkill = true;
    Point("skill", button, "guild1", CanSelectAimTarget);
}

int BattleGuide::OnSkillTap(int index) {
    if (!isForceClickSkill) return index;
    // A tap may come before the first transition has ended, so the choice of a target is opened
    // here too.
    CanSelectAimTarget();
    ModBattle* battle = ModBattle::Current();
    if (Object* target = battle ? TargetPoint(*battle->field) : nullptr) Point("target", *target, "guild2");
    return guidedSkill;
}

void BattleGuide::ShowAuto(Object& button) {
    Point("auto", button, "guild3");
}

void BattleGuide::End() {
    isForceClickSkill = false;
    // A second call during the fade must not start it again.
    if (!guideGroup->Visible() || content.GetTransition("guidend")->Playing()) return;
    for (const char* other : {"guild1", "guild2", "guild3"}) content.GetTransition(other)->Stop(false);
    content.GetTransition("guidend")->Play([this] {
        guideGroup->SetVisible(false);
        // Cleared only after the fade, so that Update keeps the light on its target until then.
        shown = nullptr;
        posGuidEffect->SetNativeObject(nullptr);
    });
}

}  // namespace Orvane

/*
 * Builds and switches what hangs on a unit apart from its poses, and points the camera at it or
 * its target. MakeMarks has to run first: until then the turn and target marks are null and their
 * setters leave them alone. Hiding and showing both go through SetShown, while a hide that is
 * still pending sits in `leaving`, so that ShowAvater can call it off. Colour flashes and the fade
 * of death share the one tween in `flash`, so a new one replaces whatever still runs.
 */
#include "battle/field/avatar_look.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/field/camera_z.h"
#include "battle/field/prefab_effect.h"
#include "data/hero/hero_tables.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "toolkit/component.h"

namespace Orvane {
namespace {

constexpr int onGround = -199;  ///< above shadows, below all feet
constexpr float flashStrength = 0.65f;

/// A mark of the battle's own, below the unit.
Ref<SceneObject> MarkOf(Avatar& avatar, const Ref<ObjectTemplate>& from, Vec3 at) {
    // The copy hangs below the unit and so moves with it. Without a template the mark stays null,
    // which the setters accept.
    Ref<SceneObject> mark = from ? from->Copy(&avatar.Owner()) : nullptr;
    if (!mark) return nullptr;
    mark->SetPosition(at);
    mark->SetActive(false);
    return mark;
}

}  // namespace

void AvatarLook::MakeMarks() {
    // A second call does nothing once the turn's mark exists.
    if (curAvatarMark || !avatar.tableData) return;
    const HeroMainTableData& row = *avatar.tableData;
    curAvatarMark = MarkOf(avatar, ChosenMark(), {});
    // Units that ride get the mark drawn for the side. Its place is half the body's height less
    // the offset: a bodyHeight of 200 with a pointoffsety of 30 puts it at 70.
    bool high = avatar.field ? avatar.field->Rides(avatar.realPos) : avatar.realPos.IsLeader();
    targetMark = MarkOf(avatar, ResourceLoader::GetSkillEffectPrefab(high ? "TargetMarkAside" : "TargetMark"),
                        {static_cast<float>(-row.pointoffsetx), static_cast<float>(row.bodyHeight / 2 - row.pointoffsety), 0});
}

// Outside PvP, teams other than 1 get the plain selection effect. In PvP the side decides, so only
// units on the right get the pvp mark.
Ref<ObjectTemplate> AvatarLook::ChosenMark() const {
    bool pvp = avatar.field && avatar.field->rules.isPVP;
    if (!pvp && avatar.TeamId() != 1) return ResourceLoader::GetUIEffect("SelectEffect");
    return ResourceLoader::GetSkillEffectPrefab(pvp && avatar.realPos.OnRight() ? "curAvatarMark_pvp" : "curAvatarMark");
}

void AvatarLook::SetCurAvatarMark(bool mark) {
    if (!curAvatarMark) return;
    // The order is set only on a mark that is really shown. It stays at -199 or lower: a unit on
    // layer 10 gives -199, one on layer -300 gives -301.
    curAvatarMark->SetActive(mark && !avatar.IsDead() && !avatar.IsGodBeast());
    if (auto* prefab = curAvatarMark->Get<PrefabEffect>(); prefab && curAvatarMark->ActiveSelf())
        prefab->InitEffect(std::min(onGround, avatar.AvatarAnimLayer() - 1));
}

void AvatarLook::SetTargetAvatarMark(bool mark) {
    // The fallen don't take the taps meant for somebody behind them.
    if (avatar.avatarBarContr) avatar.avatarBarContr->UI().SetTouchable(mark || !avatar.IsDead());
    // The bar's touch is settled above, so it also changes for a unit without a mark.
    if (!targetMark) return;
    targetMark->SetActive(mark);
    if (auto* prefab = targetMark->Get<PrefabEffect>(); prefab && mark) prefab->InitEffect();
}

bool AvatarLook::IsMarkedAsTarget() const {
    return targetMark && targetMark->Active();
}

void AvatarLook::SelectEffect() {
    if (avatar.IsDead()) return;
    // Choosing the same unit twice in a row restarts the effect instead of stacking two.
    RemoveSelectEffect();
    auto from = ChosenMark();
    Ref<SceneObject> effect = from ? from->Copy(&avatar.Owner()) : nullptr;
    if (!effect) return;
    // Held weakly, because the effect destroys itself after its time; RemoveSelectEffect then
    // finds nothing and does nothing.
    selectEffect = effect;
    effect->SetPosition({});
    if (auto* prefab = effect->Get<PrefabEffect>()) prefab->InitEffect(avatar.AvatarAnimLayer() - 1);
    effect->Destroy(1);
}

void AvatarLook::RemoveSelectEffect() {
    if (SceneObject* effect = selectEffect.Get()) effect->Destroy();
}

void AvatarLook::SetShown(bool shown) {
    if (avatar.skeletonAnimation) avatar.skeletonAnimation->Owner().SetActive(shown);
    if (SceneObject* effects = avatar.EffectObj()) effects->SetActive(shown);
    if (avatar.shadowpublic && avatar.shadowpublic->Owner().Parent()) avatar.shadowpublic->Owner().Parent()->SetActive(shown);
    if (avatar.skillObj) {
        // The skill object is only forced in the two gathering states, where hiding turns it off
        // and showing turns it on again. In other states it keeps the activity it had, so showing
        // a unit doesn't bring up leftovers of an old skill.
        StateType now = avatar.states.Current();
        bool gathers = now == StateType::BeastReady_Loop || now == StateType::Accumulat_Force;
        avatar.skillObj->SetActive(shown ? avatar.skillObj->ActiveSelf() || gathers : avatar.skillObj->ActiveSelf() && !gathers);
    }
    if (avatar.avatarBarContr) avatar.avatarBarContr->SetAvaterBarVisabele(shown);
    RemoveSelectEffect();
}

void AvatarLook::HideAvater(bool show) {
    SetShown(show);
}

void AvatarLook::ShowAvater() {
    // A hide that PlayDeadAndHide has planned would otherwise strike after the unit is back.
    if (auto going = std::exchange(leaving, nullptr)) going->Kill();
    if (!avatar.IsDead()) return SetShown(true);
    // The fallen lie there without a shadow.
    SetShown(true);
    if (avatar.shadowpublic && avatar.shadowpublic->Owner().Parent()) avatar.shadowpublic->Owner().Parent()->SetActive(false);
}

void AvatarLook::PlayDeadAndHide() {
    // Jumps to the last moment of the running sequence, so the unit lies there without playing out
    // its fall.
    if (auto* director = avatar.Owner().Get<Director>(); director && director->GetSequence() && director->IsPlaying())
        director->SetTime(director->GetSequence()->Length());
    constexpr float frames = 5;
    // Five frames at the present pace, about 0.08 seconds at 60 frames a second. The lower bound
    // keeps the wait above zero when the clock stands still.
    leaving = Tweens::After(std::max(Clock::Delta(), 0.001f) * frames, [this] { SetShown(false); });
    leaving->For(&avatar);
}

void AvatarLook::ShowOrHideAvaterEffect(bool show) {
    if (!avatar.EffectObj()) return;
    for (const auto& effect : avatar.EffectObj()->Children()) {
        // Effects without a "loop" part are left as they are. "start" and "tick" go off in both
        // directions, so that a returning effect doesn't play its opening again.
        SceneObject* loop = effect->Find("loop");
        if (!loop) continue;
        for (const char* part : {"start", "tick"})
            if (SceneObject* object = effect->Find(part)) object->SetActive(false);
        loop->SetActive(show);
    }
}

void AvatarLook::FlashColor(Color color, float flashTime) {
    if (!avatar.skeletonAnimation) return;
    // The timer of an earlier flash would wipe the new colour too soon: with 0.5 seconds each and
    // the second begun at 0.3, it would be gone at 0.5 instead of 0.8.
    if (flash) flash->Kill();
    avatar.skeletonAnimation->SetFill(color, flashStrength);
    flash = Tweens::After(flashTime, [this] { avatar.skeletonAnimation->SetFill({}, 0); });
    flash->For(&avatar);
}

void AvatarLook::ShowDeadEffect() {
    avatar.effects.AddBuffEffects("siwang", {.fixToward = true});
    if (avatar.avatarBarContr) avatar.avatarBarContr->SetAvaterBarVisabele(false);
    Figure* figure = avatar.skeletonAnimation.Get();
    if (!figure || !figure->GetData()) return;
    // An older flash would reset the fill in the middle of the fade.
    if (flash) flash->Kill();
    figure->SetFill({}, 1);
    // Full fill for 0.1 seconds, then it recedes within 0.3 while the figure fades out over 1.4,
    // so the unit is gone after 1.5. Only the receding fill is kept in `flash`; a later FlashColor
    // stops that, but not the fading.
    flash = Tweens::After(0.1f, [this, figure] {
        flash = Tweens::FromTo<float>(1, 0, 0.3f, [figure](float phase) { figure->SetFill({}, phase); });
        flash->For(&avatar);
        Tweens::To<float>([figure] { return figure->Alpha(); }, [figure](float alpha) { figure->SetAlpha(alpha); }, 0.f, 1.4f)
            ->For(&avatar);
    });
    flash->For(&avatar);
}

void AvatarLook::CameraFocusTarget() {
    CameraZ* camera = CameraZ::Main();
    if (!camera || !avatar.tableData) return;
    // StartSkillShow has set the point and this flag. An area skill has no single unit to follow,
    // so the camera gets the bare point.
    if (avatar.aimsAtSide) return camera->Focus(avatar.moveTargetPos);
    camera->Focus(avatar.moveTargetPos + Vec3{0, static_cast<float>(avatar.tableData->bodyHeight) / 2, 0},
                  avatar.target.Get() ? &avatar.target.Get()->Owner() : nullptr);
}

void AvatarLook::CameraFocusSelf() {
    if (CameraZ* camera = CameraZ::Main()) camera->Focus(avatar.BodyCenter(), &avatar.Owner());
}

}  // namespace Orvane

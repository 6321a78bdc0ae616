/*
 * Turns battle messages into changes of a unit's record and then into what is seen: bar, effects,
 * poses and texts. Hit points and progress are written before UpdateAvatarBar, which is handed no
 * values. Damage ends in TakeDamage, and new layers or life of a buff in ChangeBuff, whichever
 * message brought them. Texts share curDes, which keeps the same one from being shown twice in a
 * row. Hit points that reach 0 don't start the dying here; that waits for a call of CheckDead.
 */
#include "battle/field/avatar_events.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/field/unit_display.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "platform/log.h"
#include "platform/routine.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

constexpr int revivedText = 88000014, buffDamageMark = 88000001;
constexpr float fusionSeconds = 0.75f;
const std::string fusionEffect = "bufffuse";

// 0 stands for no mark, and TakeDamage chooses the kind of number by it.
int FirstMark(const google::protobuf::RepeatedField<int32_t>& marks) {
    return marks.empty() ? 0 : marks.Get(0);
}

const BuffTableData* BuffRow(int id) {
    const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(id);
    if (!row) LogSystem::Error("there is no buff {0}", id);
    return row;
}

// Goes by guid, not by buff id, so two buffs of the same kind on one unit stay apart.
template <class Buffs>
auto FindBuff(Buffs& buffs, int guid) {
    return std::ranges::find_if(buffs, [guid](const HeroBuffInfo& buff) { return buff.buffguid() == guid; });
}

// The unit is taken by value, so the coroutine holds its own Ref through the wait.
Routine ShowFusion(Ref<Avatar> avatar) {
    co_await Seconds(fusionSeconds);
    avatar->effects.AddBuffEffects(fusionEffect, {.fixToward = true});
}

}  // namespace

void AvatarEvents::OnDamage(const SkillEvent_Damage& msg) {
    // A dead unit, or one without a field, loses no hit points here and shows no number.
    if (avatar.IsDead() || !avatar.field) return;
    if (msg.sharedamagepos() > 0) {
        constexpr int allOfIt = 100;
        Avatar* sharing = avatar.field->GetAvatarByPos(msg.sharedamagepos());
        // At 100 or more this unit goes into Protect with the sharing one as its target, while
        // that one stands. Below 100 this unit only plays the hit. No unit at that position leaves
        // the target null, hence the checks on it.
        if (msg.sharedamagerate() >= allOfIt) {
            avatar.protextTarget = sharing;
            avatar.states.ChangeAvatarState(StateType::Protect);
            if (sharing) sharing->states.ChangeAvatarState(StateType::Stand);
        } else {
            avatar.states.ChangeAvatarState(StateType::Atked);
        }
        avatar.effects.AddBuffEffects(fusionEffect);
        if (sharing) sharing->effects.AddBuffEffects(fusionEffect);
    }
    const auto& marks = msg.specialmark();
    if (msg.buffid() > 0 && std::ranges::find(marks, buffDamageMark) != marks.end()) {
        avatar.states.ChangeAvatarState(StateType::Atked);
        const BuffTableData* row = BuffRow(msg.buffid());
        // An effectId of 12 plays "12_tick". The reset makes a kept pulse begin again with each
        // hit, and RemoveAvatarEffect("12") takes it away together with "12".
        if (row && row->effectId > 0)
            avatar.effects.AddBuffEffects(
                std::to_string(row->effectId) + "_tick",
                {.fixToward = true, .needReset = true, .place = static_cast<AvatarEffectCtrl::Place>(row->specialposition)});
    }
    TakeDamage(msg);
}

// Has no check for dead units, so FixHp can bring any unit down through it. With 30 hit points
// left and 50 damage the record stops at 0, but the number shown is still 50.
void AvatarEvents::TakeDamage(const SkillEvent_Damage& msg) {
    auto& attr = *avatar.BattleHeroInfo().mutable_attr();
    attr.set_hp(std::max(attr.hp() - msg.damage(), 0));
    int mark = FirstMark(msg.specialmark());
    if (avatar.avatarBarContr) {
        // A critical hit passes its message to the bar with or without a mark; a plain one does so
        // only with a mark, which also turns its kind into "DamageNum".
        if (msg.iscri()) {
            avatar.avatarBarContr->ShowAvatarNum("Damage_normal_crit", msg.damage(), mark, &msg);
        } else {
            avatar.avatarBarContr->ShowAvatarNum(mark ? "DamageNum" : "Damage_normal", msg.damage(), mark, mark ? &msg : nullptr);
        }
    }
    avatar.UpdateAvatarBar(false);
    LogSystem::Debug("OnSkillEvent_Dam!   Source:{0}    Target:{1}    Hp:-{2} Hp:{3}", msg.sourcepos(), msg.targetpos(), msg.damage(),
                     attr.hp());
}

void AvatarEvents::OnHeal(const SkillEvent_Heal& msg) {
    auto& attr = *avatar.BattleHeroInfo().mutable_attr();
    // The cap is the larger of the maximum and what the unit has now, so healing never lowers hit
    // points. 90 of 100 healed by 30 gives 100, while 120 of 100 stays 120. The number shown is
    // the full heal in both cases.
    attr.set_hp(std::min(attr.hp() + msg.heal(), std::max(attr.maxhp(), attr.hp())));
    if (avatar.avatarBarContr) avatar.avatarBarContr->ShowAvatarNum("Damage_heal", msg.heal(), FirstMark(msg.specialmark()), nullptr);
    avatar.UpdateAvatarBar(false);
}

void AvatarEvents::OnRelive(const SkillEvent_Relive& msg) {
    OnShowDescription(revivedText, "BuffUp", false, false);
    // The value replaces what was there and isn't added to it. It is in the record before the
    // states revive and the bar is drawn.
    avatar.BattleHeroInfo().mutable_attr()->set_hp(msg.hp());
    if (avatar.avatarBarContr) avatar.avatarBarContr->ShowAvatarNum("Damage_heal", msg.hp(), 0, nullptr);
    avatar.states.Revive();
    avatar.look.ShowAvater();
    avatar.UpdateAvatarBar(false);
}

void AvatarEvents::OnAddProcess(const SkillEvent_AddProgress& msg) {
    if (avatar.IsDead()) return;
    avatar.BattleHeroInfo().mutable_attr()->set_progress(msg.curprogress());
    avatar.UpdateAvatarBar(false);
}

void AvatarEvents::OnChangeCD(const SkillEvent_ChangeCD& msg) {
    // Tells whether the hero has this skill in its cooldown list. A skill that isn't listed is not
    // added.
    auto change = [&](BattleHeroInfo& hero) {
        auto& list = *hero.mutable_cooldownlist();
        auto found = std::ranges::find_if(list, [&](const SkillCoolDown& one) { return one.skillid() == msg.skillid(); });
        if (found != list.end()) found->set_cooldown(msg.curcd());
        return found != list.end();
    };
    if (!change(avatar.BattleHeroInfo()) || !avatar.field) return;
    // The current round carries a hero record of its own. When this unit is the one acting, both
    // copies need the new cooldown, or they would disagree.
    if (auto* round = avatar.field->course.GetCurRoundInfo(); round && round->hero().pos() == avatar.pos.Number())
        change(*round->mutable_hero());
    EventSystem::Instance()->PostEvent(MessageDefine::OnSkillInfoChange);
}

void AvatarEvents::OnTriggerPassiveSkill(int skillId) {
    const PassiveSkillTableData* row = Tables::Get<PassiveSkillDataSet>().skillList.Find(skillId);
    if (!row) return;
    // The text and the movement are independent: a row may have either, both or none.
    if (row->skillPop > 0) OnShowDescription(row->skillPop, "UseSkill", false, true);
    if (!row->actionname.empty()) avatar.states.ChangeAvatarState(StateType::Skill, skillId);
}

void AvatarEvents::AddBuffEffect(int buffId) {
    const BuffTableData* row = BuffRow(buffId);
    if (row && row->effectId > 0)
        avatar.effects.AddBuffEffects(std::to_string(row->effectId), {.fixToward = row->fixToward != 0,
                                                                      .place = static_cast<AvatarEffectCtrl::Place>(row->specialposition)});
}

void AvatarEvents::ShowBuffPop(const BuffTableData& row) {
    // The sign of buffMark picks the look: above 0 "BuffUp", below 0 "BuffDown", 0 "BuffNormal".
    // Without an addPop nothing is shown.
    if (row.addPop > 0)
        OnShowDescription(row.addPop, row.buffMark > 0 ? "BuffUp" : row.buffMark < 0 ? "BuffDown" : "BuffNormal", false, false);
}

/// The pose that the buff imposes.
void AvatarEvents::Stand(const BuffTableData& row) {
    auto pose = StandStateOf(row.timelinetostand);
    // A pose that is already held is left alone, so a second buff with the same pose doesn't enter
    // it again.
    if (pose && avatar.states.Current() != *pose) avatar.states.ChangeAvatarState(*pose);
}

void AvatarEvents::OnAddBuff(const SkillEvent_AddBuff& arg) {
    const BuffTableData* row = BuffRow(arg.buffid());
    if (!row) return;
    auto& buffs = *avatar.BattleHeroInfo().mutable_bufflist();
    // A guid that is already in the record is neither added twice nor given new values here;
    // effect, pose and icon follow all the same.
    if (FindBuff(buffs, arg.buffguid()) == buffs.end()) {
        HeroBuffInfo& buff = *buffs.Add();
        buff.set_id(arg.buffid());
        buff.set_buffguid(arg.buffguid());
        buff.set_layer(arg.buffnum());
        buff.set_life(arg.life());
    }
    // The whole field must equal this word; a longer value that merely contains it doesn't count.
    if (row->tags == "LIGHT") avatar.states.ChangeAvatarState(StateType::Atked_Light);
    AddBuffEffect(arg.buffid());
    Stand(*row);
    // A buff born of a fusion shows the fusion's text in place of its own pop; a fuseid without a
    // row takes the ordinary way.
    if (const BuffFusionTableData* fusion = Tables::Get<BuffFusionDataSet>().BuffFusionList.Find(arg.fuseid())) {
        if (!fusion->fusioneffect.empty()) avatar.effects.AddBuffEffects(fusion->fusioneffect, {.needReset = true});
        avatar.StartRoutine(ShowFusion(&avatar));
        const BuffTableData *base = BuffRow(fusion->basebuffid), *added = BuffRow(fusion->addbuffid),
                            *output = BuffRow(fusion->outputbuffid);
        // All three rows are needed for the text. If curDes is 500 and the output's addPop is 500
        // too, that text was the last one shown and is skipped.
        if (base && added && output && (curDes <= 0 || curDes != output->addPop) && avatar.avatarBarContr)
            curDes = avatar.avatarBarContr->AddBuffFuseIcon(*base, *added, *output);
    } else {
        ShowBuffPop(*row);
    }
    if (row->display > 0 && avatar.avatarBarContr)
        avatar.avatarBarContr->AddDisPlayBuff(arg.buffid(), arg.life(), arg.buffnum(), arg.buffguid());
    if (avatar.IsBoss() && avatar.field && avatar.field->display) avatar.field->display->UpdateAllBuff(avatar);
}

void AvatarEvents::OnBuffLayerChange(const SkillEvent_BuffLayerChange& arg) {
    // Fewer layers change the icon and the record but don't play the effect again.
    if (arg.blayerup()) AddBuffEffect(arg.buffid());
    ChangeBuff(arg.buffid(), arg.buffguid(), arg.buffnum(), arg.life());
}

void AvatarEvents::UpdateBuff(const SkillEvent_UpdateBuff& arg) {
    ChangeBuff(arg.buffid(), arg.buffguid(), arg.buffnum(), arg.life());
}

void AvatarEvents::ChangeBuff(int buffId, int buffGuid, int layer, int life) {
    auto& buffs = *avatar.BattleHeroInfo().mutable_bufflist();
    if (auto buff = FindBuff(buffs, buffGuid); buff != buffs.end()) {
        const BuffTableData* row = BuffRow(buffId);
        // Compared before the new values are written, as afterwards there would be no difference.
        // Going from 2 layers to 3 pops, and so does life from 1 to 3; a drop in both is silent.
        if (row && (buff->layer() < layer || buff->life() < life)) ShowBuffPop(*row);
        buff->set_layer(layer);
        buff->set_life(life);
    }
    // The icon is updated even when the record has no buff with this guid.
    if (avatar.avatarBarContr) avatar.avatarBarContr->UpdateBuffIcon(buffId, life, layer, buffGuid);
    if (avatar.IsBoss() && avatar.field && avatar.field->display) avatar.field->display->UpdateAllBuff(avatar);
}

void AvatarEvents::OnRemoveBuff(const SkillEvent_RemoveBuff& arg) {
    auto& buffs = *avatar.BattleHeroInfo().mutable_bufflist();
    // Erased first, so the search below sees only the buffs that remain.
    if (auto buff = FindBuff(buffs, arg.buffguid()); buff != buffs.end()) buffs.erase(buff);
    if (avatar.avatarBarContr) avatar.avatarBarContr->RemoveBuffIcon(arg.buffid(), arg.buffguid());
    if (avatar.IsBoss() && avatar.field && avatar.field->display) avatar.field->display->UpdateAllBuff(avatar);
    const BuffTableData* row = BuffRow(arg.buffid());
    if (!row) return;
    // Different buffs may share one effect. If two with effectId 12 are on the unit, the effect
    // "12" stays until the second has gone.
    bool shownByOthers = std::ranges::any_of(buffs, [&](const HeroBuffInfo& buff) {
        const BuffTableData* other = Tables::Get<BuffDataSet>().buffList.Find(buff.id());
        return other && other->effectId == row->effectId;
    });
    if (!shownByOthers) avatar.effects.RemoveAvatarEffect(std::to_string(row->effectId));
    // Only a buff that names a pose can have imposed one, so others leave the states alone.
    if (!row->timelinetostand.empty()) avatar.states.CheckState();
}

// Brings the unit to a given number of hit points. A rise is written without a number. A fall from
// 80 to 50 becomes a made-up hit of 30 that goes straight to TakeDamage, past the sharing and the
// check for dead units in OnDamage. Equal values do nothing, and negative ones count as 0.
void AvatarEvents::FixHp(int hp) {
    hp = std::max(hp, 0);
    int shown = avatar.Hp();
    if (hp > shown) {
        avatar.BattleHeroInfo().mutable_attr()->set_hp(hp);
        avatar.UpdateAvatarBar(false);
    } else if (hp < shown) {
        SkillEvent_Damage rest;
        rest.set_sourcepos(-1);
        rest.set_targetpos(avatar.pos.Number());
        rest.set_damage(shown - hp);
        rest.set_hp(hp);
        TakeDamage(rest);
    }
}

void AvatarEvents::CheckDead() {
    // May be called repeatedly: once the state is Dead, the rest isn't run again.
    if (!avatar.IsDead() || avatar.states.Current() == StateType::Dead || avatar.states.endStadyState) return;
    Dead();
    if (avatar.shadowpublic && avatar.shadowpublic->Owner().Parent()) avatar.shadowpublic->Owner().Parent()->SetActive(false);
}

void AvatarEvents::Dead() {
    avatar.states.ChangeAvatarState(StateType::Dead);
    avatar.MoveBack();
    // Nobody misses it where the content has none.
    if (Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(AvatarEffectCtrl::Find("dead"))) {
        // This copy isn't in the unit's map of effects, so the clearing below doesn't take it
        // away.
        effect->SetScale({avatar.realPos.OnRight() ? -1.f : 1.f, 1, 1});
        effect->SetWorldPosition(avatar.Place());
    }
    if (avatar.avatarBarContr) avatar.avatarBarContr->ClearSpeedBar();
    avatar.effects.RomoveAllAvaterEffect();
    avatar.look.RemoveSelectEffect();
    avatar.look.SetCurAvatarMark(false);
    avatar.look.SetTargetAvatarMark(false);
}

void AvatarEvents::OnShowDescription(int descriptionId, const std::string& resName, bool isFuse, bool isPassive) {
    // Only the same text directly after itself is held back, and an id of 0 or less never is.
    // Without a bar curDes stays as it was.
    if ((curDes > 0 && curDes == descriptionId) || !avatar.avatarBarContr) return;
    curDes = avatar.avatarBarContr->OnShowAvaterDes(descriptionId, resName, isFuse, isPassive);
}

void AvatarEvents::OnSpecialMarkList(const google::protobuf::RepeatedField<int32_t>& marks) {
    // Marks go through the same check, so equal neighbours in the list don't pile up once the bar
    // has given that id back.
    for (int32_t mark : marks) OnShowDescription(mark, "UseSkill", false, false);
}

}  // namespace Orvane

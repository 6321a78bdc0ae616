/*
 * Fills the four skill buttons from the current round's hero and turns taps into choices. Refresh
 * decides whether the player may choose now; if so, it has Fill read the hero's data into each
 * slot and marks the chosen skill through ShowSelected, otherwise it hides the panel. Taps and
 * long presses work on what Fill left in the slots, so a tap is judged by the last Refresh, apart
 * from a fresh question whether the turn still waits for a choice. The cost, tip and talent
 * functions don't use the panel's state.
 */
#include "battle/hud/skill_panel.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "data/skill/talent_table.h"
#include "protocol/battle.pb.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/skill_tips.h"

namespace Orvane {
namespace {

using GameBattleMsg::BattleHeroInfo;

constexpr Color tooDear{255, 107, 92, 255}, payable{255, 255, 255, 255};
constexpr int ultimate = 3;

// An active skill goes before a passive one in the same slot; 0 means that the slot is empty. With
// skills {11, 0} and passive skills {0, 25}, slot 0 gives 11 and slot 1 gives 25. A passive skill
// counts only where the list of active ones has an entry too, if just a 0.
int SkillAt(const BattleHeroInfo& hero, int slot) {
    if (slot < hero.skills_size() && hero.skills(slot) > 0) return hero.skills(slot);
    return slot < hero.skills_size() && slot < hero.passiveskills_size() ? hero.passiveskills(slot) : 0;
}

/// A costume may bring icons of its own, one a slot: "slash|shield".
std::string IconOf(const BattleHeroInfo& hero, int slot, const ISkill& skill) {
    const auto* costume = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(hero.fashionid());
    std::string_view icons = costume ? std::string_view(costume->replaceSkillIcon) : "";
    // Drops one entry for each slot before this one. For slot 1, "slash|shield" loses six
    // characters and leaves "shield"; for slot 2, the missing bar makes min take the last
    // character, so the whole rest goes and the loop ends. An entry that is left empty gives way
    // to the skill's own icon.
    for (; slot > 0 && !icons.empty(); --slot) icons.remove_prefix(std::min(icons.find('|'), icons.size() - 1) + 1);
    std::string_view own = icons.substr(0, icons.find('|'));
    return UITool::GetSkillIcon(own.empty() ? skill.GetIcon() : std::string(own));
}

}  // namespace

std::string LeaderTalents(int skillId, const BattleHeroInfo& hero) {
    const LeaderSkillUnlock* unlock = Tables::Get<LeaderMainDataSet>().GetLeaderSkillUnlockBySkillId(skillId);
    std::string text;
    if (!unlock) return text;
    for (int group : unlock->enhancedtalent) {
        // A talent's id is its group times 100 plus a remainder below 100: 1203 belongs to group
        // 12. Groups of which the hero has no talent, or one without a row in the table, add no
        // line.
        auto talent = std::ranges::find(hero.talents(), group, [](int id) { return id / 100; });
        const TalentTableData* row = talent == hero.talents().end() ? nullptr : Tables::Get<TalentDataSet>().TalentList.Find(*talent);
        if (!row || row->level <= 0) continue;
        text += "\n" + LocalizedDataTool::GetString("BATTLE_TIPS_LEADER_SKILL") + LocalizedDataTool::GetString(row->talent_des);
        // The first level of a node that only brings the skill adds nothing to it.
        const auto& nodes = Tables::Get<LeaderMainDataSet>().LeaderFabaoTalentList;
        auto node = std::ranges::find(nodes, row->talent_group_id, &LeaderFabaoTalent::talent_group_id);
        if (node != nodes.end() && node->isstrength != 1 && row->level == 1) text.clear();
    }
    return text;
}

// The table holds a gain, so its sign is turned: a gain of -20 with a multiplier of 2 costs 40,
// and a gain of 10 with none costs -10. The multiplier counts as 1 at least, so an unset 0 doesn't
// make skills free. Without a round, or in one that doesn't check points, the cost is 0.
int SkillCost(const ISkill& skill, const ModBattle& battle) {
    const auto* round = battle.replay->GetCurRoundInfo();
    if (!round || round->nospcheck()) return 0;
    return -skill.GetGainSp() * std::max(1, round->multspspend());
}

void ShowSkillTip(Component& tip, const ISkill& skill, const BattleHeroInfo& hero, bool free) {
    tip.Get("SkillName")->SetText(LocalizedDataTool::GetString(skill.GetName()));
    tip.Get("Text")->SetText(LocalizedDataTool::GetString(skill.GetBattleDes()) + LeaderTalents(skill.GetId(), hero));
    tip.Get("CoolDownGroup")->SetVisible(skill.GetCD() != 0);
    tip.Get("CoolDown")->SetText(std::to_string(std::abs(skill.GetCD())));
    tip.Get("MpGroup")->SetVisible(skill.GetGainSp() != 0);
    // A free skill keeps its group of points and shows 0 there; the group goes only when the skill
    // neither takes nor gives points.
    tip.Get("Mp")->SetText(std::to_string(free ? 0 : std::abs(skill.GetGainSp())));
    ShowTags(*tip.Get<List>("tagList"), skill);
    tip.SetVisible(true);
}

SkillPanel::SkillPanel(Component& content)
    : skillDescribe(content.Get<Component>("SkillDescribe")), skillshow(content.GetTransition("skillshow")) {
    float pressSeconds = ConstantDataTool::GetFloatVal("battle_icon_show_skill");
    for (int i = 0; i < slots; ++i) {
        Slot& slot = panel[static_cast<size_t>(i)];
        slot.button = content.Get<Button>("Skill0" + std::to_string(i + 1));
        // The button must not select itself on a tap: ShowSelected alone sets that state, after
        // OnSkillClick has accepted the choice. Otherwise a tap on a passive or silenced skill
        // would look like a choice.
        slot.button->SetChangeStateOnClick(false);
        // This callback and those of the long press keep the panel's address, so the panel must
        // stay where it was built for as long as they can be called.
        slot.button->SetClick([this, i](EventContext&) { OnSkillClick(i); });
        slot.press = std::make_unique<LongPress>(
            *slot.button, pressSeconds, 0, [this, i] { OnSkillTouchBegin(i); }, [this] { OnSkillTouchEnd(); });
    }
    Hide();
}

void SkillPanel::Hide() {
    for (Slot& slot : panel) slot.button->SetVisible(false);
    skillDescribe->SetVisible(false);
}

void SkillPanel::Refresh() {
    ModBattle* battle = ModBattle::Current();
    bool chooses = !covered && battle && !battle->IsAuto() && battle->turn->IsChoosing() &&
                   battle->replay->CurState() == Replay::Phase::RoundStart &&
                   !FieldPosition(battle->GetCurRoundInfo()->hero().pos()).IsWeather();
    if (!chooses) return Hide();
    // Has to be read before the loop shows the buttons. The opening transition then plays when the
    // panel appears, and not again at each Refresh while it stays open.
    bool wereShown = panel[0].button->Visible();
    for (int i = 0; i < slots; ++i) {
        Slot& slot = panel[static_cast<size_t>(i)];
        slot.button->SetVisible(Fill(slot, i, *battle));
    }
    if (!wereShown) skillshow->Play();
    ShowSelected(battle->turn->CurSelectSkill());
}

// Returns whether the slot has a skill to show. When it has none, the function leaves early and
// slot.use keeps its former value, so whoever reads it must look at the button's visibility as
// well.
bool SkillPanel::Fill(Slot& slot, int index, const ModBattle& battle) {
    const BattleHeroInfo& hero = battle.replay->GetCurRoundInfo()->hero();
    slot.skillId = SkillAt(hero, index);
    const ISkill* skill = FindSkill(slot.skillId);
    if (!skill) return false;
    const Avatar* unit = battle.field->GetAvatarByGuid(hero.heroguid());
    bool held = unit && index > 0;  // the first one always remains
    bool silent = held && !skill->IsPassiveSkill() && unit->Is(BattleState::Silent);
    bool forgotten = held && skill->IsPassiveSkill() && unit->Is(BattleState::Forgetful);
    // The order matters: silence and forgetting come before Passive and CanUse, so that a tap on
    // such a skill can tell the reason. Silence holds active skills, forgetting passive ones, and
    // neither touches the first slot. NotNow is what remains when the turn refuses the skill.
    slot.use = silent                              ? Use::Silent
               : forgotten                         ? Use::Forgotten
               : skill->IsPassiveSkill()           ? Use::Passive
               : battle.turn->CanUse(slot.skillId) ? Use::Ready
                                                   : Use::NotNow;

    Component& button = *slot.button;
    button.Get("n16")->SetIcon(IconOf(hero, index, *skill));
    button.GetController("type")->SetPage(skill->IsPassiveSkill() ? "passiveskill" : skill->GetSkillType() == ultimate ? "Oyi" : "skill");
    button.GetController("silence")->SetPage(silent || forgotten ? "silence" : "no");
    auto wait = std::ranges::find(hero.cooldownlist(), slot.skillId, &GameBattleMsg::SkillCoolDown::skillid);
    int coolDown = wait == hero.cooldownlist().end() ? 0 : wait->cooldown();
    button.Get("SkillCoolDown")->SetText(coolDown > 0 ? std::to_string(coolDown) : "");
    bool enough = ShowCost(button, *skill, battle);
    // Two looks for two reasons: a skill that the team can't pay is greyed by ShowCost, and the
    // mask covers one that cools down or is refused for something else. Hence a skill that is
    // merely too dear gets no mask.
    button.Get("SkillMask")->SetVisible(coolDown > 0 || (slot.use == Use::NotNow && enough));
    return true;
}

bool SkillPanel::ShowCost(Component& button, const ISkill& skill, const ModBattle& battle) {
    const auto& round = *battle.replay->GetCurRoundInfo();
    int cost = SkillCost(skill, battle), team = FieldPosition(round.hero().pos()).Team() - 1;
    // Teams count from 1 and the list of points from 0. A team without an entry there passes as
    // able to pay. With 30 points, a cost of 40 turns the number to the warning colour and greys
    // the icon; a skill that gives 10 shows "+10".
    bool enough = team >= round.teamsp_size() || cost <= round.teamsp(team);
    button.Get("spgroup")->SetVisible(skill.GetGainSp() != 0);
    Ref<Object> energy = button.Get("SkillEnergy");
    energy->SetText((cost < 0 ? "+" : "") + std::to_string(std::abs(cost)));
    energy->SetColor(enough ? payable : tooDear);
    button.Get("n16")->SetGrayed(!enough);
    if (round.nospcheck() && skill.GetGainSp() != 0) button.GetTransition("spchange")->Play();
    return enough;
}

Button* SkillPanel::ReadyButton(int index) const {
    const Slot& slot = panel[static_cast<size_t>(index)];
    // Visibility is asked first because Hide doesn't reset the slots: a hidden button may still
    // carry Ready from an earlier turn.
    return slot.button->Visible() && slot.use == Use::Ready ? slot.button.Get() : nullptr;
}

// Marks the slot that holds this skill, if it is ready, and clears the others. The transition
// plays only for a button that wasn't selected yet, so a repeated Refresh doesn't restart it.
// onChosen is called at the end even when the choice is the same as before; it must not call
// Refresh, which comes back here and would never end.
void SkillPanel::ShowSelected(int skillId) {
    for (Slot& slot : panel) {
        bool chosen = slot.skillId == skillId && slot.use == Use::Ready;
        if (chosen && !slot.button->Selected()) slot.button->GetTransition("t0")->Play();
        slot.button->SetSelected(chosen);
    }
    if (onChosen) onChosen();
}

void SkillPanel::OnSkillClick(int index) {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    // A guide may redirect the tap: if it answers 2 for a tap on button 0, the checks and the
    // choice below concern slot 2. Its answer is used as an index, so it must lie between 0 and 3.
    const Slot& slot = panel[static_cast<size_t>(guided ? guided(index) : index)];
    if (slot.use == Use::Silent) return UIManager::Instance()->ShowPromptByDesId("BATTLE_SKILL_SILENT");
    if (slot.use == Use::Forgotten) return UIManager::Instance()->ShowPromptByDesId("BATTLE_SKILL_FORGET");
    // Passive skills and those that can't be used now end here without a message. The turn is
    // asked again because it may have stopped waiting since the buttons were filled.
    if (slot.use != Use::Ready || !battle->turn->IsChoosing()) return;
    battle->turn->SelectSkill(slot.skillId);
    ShowSelected(slot.skillId);
}

void SkillPanel::OnSkillTouchBegin(int index) {
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    const ISkill* skill = FindSkill(panel[static_cast<size_t>(index)].skillId);
    // The tip needs only a skill in the slot, not a usable one, so passive, silenced and
    // unaffordable skills can be read as well.
    if (round && skill) ShowSkillTip(*skillDescribe, *skill, round->hero(), round->nospcheck());
}

void SkillPanel::OnSkillTouchEnd() {
    skillDescribe->SetVisible(false);
}

}  // namespace Orvane

/*
 * Shows the player's team during automatic play and lets him pick the skill that each of his
 * heroes always uses. Refresh draws the heads from the units' battle data; a tap on an own hero's
 * head opens its skills, and a tap on a skill stores the choice and sends it through Turn. Holding
 * a skill shows its tip instead, and a shared flag keeps the release from counting as a choice.
 * The open hero is held weakly and looked up again before use.
 */
#include "battle/hud/auto_skills.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "battle/hud/skill_panel.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "protocol/battle.pb.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"

namespace Orvane {

AutoSkills::AutoSkills(Component& content)
    : autoHeroList(content.Get<List>("autoHeroList")), autoHeroSkill(content.Get<Component>("autoHeroSkill")),
      autoSkillTips(content.Get<Component>("autoSkillTips")) {
    skillList = autoHeroSkill->Get<List>("skillList");
    btnAuto = autoHeroSkill->Get<Button>("btnAuto");
    // A new touch drops a flag left by an earlier long press, which would otherwise swallow this
    // tap.
    btnAuto->OnTouchBegin([this](EventContext&) { autoSkillShow = false; });
    // Index -1 becomes 0 in the command, which means a free choice.
    btnAuto->SetClick([this](EventContext&) { OnClickAutoSkillSelect(-1, 0); });
    Hide();
}

void AutoSkills::Hide() {
    autoHeroList->SetVisible(false);
    Close();
}

void AutoSkills::Close() {
    curSelectAvatar = nullptr;
    autoSkillShow = false;
    autoHeroSkill->SetVisible(false);
    autoSkillTips->SetVisible(false);
}

// Sends the stored choices of the player's own heroes to the battle. Stored indices start at 0 and
// the battle's at 1: 0 is sent as 1, and -1 for a free choice as 0.
void AutoSkills::InitAutoSkill() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    for (const auto& unit : battle->field->GetTeamAvatar(battle->TeamId())) {
        Ref<HeroBase> hero = unit->BattleHeroInfo().owner() == SelfGuid()
                                 ? ServerData<ServerHeroData>().GetHeroBaseByGuid(unit->GetTrueUseHeroGuid())
                                 : nullptr;
        if (hero) battle->turn->SetAutoSkill(unit->pos, hero->AutoSkillIdIndex + 1);
    }
}

void AutoSkills::Refresh() {
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    // The heads belong to automatic play alone; without it, or without a turn, an open skill list
    // goes too.
    if (!round || !battle->IsAuto()) return Hide();
    autoHeroList->SetVisible(true);
    autoHeroList->Fill(battle->field->GetTeamAvatar(battle->TeamId()), [&](Button& head, const auto& unit) {
        if (unit->BattleHeroInfo().issummoned()) return false;
        Fill(head, *unit, round->hero().heroguid() == unit->GetGuid());
        return true;
    });
    // A hero who died while his skills were open can no longer be given one.
    if (Ref<Avatar> open = curSelectAvatar.Get(); open && open->IsDead()) Close();
}

void AutoSkills::Fill(Button& head, Avatar& unit, bool acts) {
    const auto& info = unit.BattleHeroInfo();
    // Selection follows curSelectAvatar, so a click must not toggle it by itself.
    head.SetChangeStateOnClick(false);
    head.SetSelected(curSelectAvatar.Get() == &unit);
    head.GetController("type")->SetPage(acts ? "top" : "bottom");
    head.GetController("die")->SetIndex(unit.IsDead() ? 1 : 0);
    head.Get("HeroPicture")->SetIcon(unit.tableData ? UITool::GetHeroIcon(unit.tableData->Icon) : "");
    // The handler may outlast the unit, so it keeps a weak reference and checks on the tap that
    // the unit still lives.
    head.SetClick([this, shown = WeakRef<Avatar>(&unit)](EventContext&) {
        if (Ref<Avatar> chosen = shown.Get(); chosen && !chosen->IsDead()) SelectAutoSkill(*chosen);
    });
    // Counts from 1, so 2 means skills(1). Zero or a number beyond the list shows the head without
    // a skill.
    int chosen = info.autoskillindex();
    const ISkill* skill = chosen > 0 && chosen <= info.skills_size() ? FindSkill(info.skills(chosen - 1)) : nullptr;
    head.GetController("auto")->SetIndex(skill ? 0 : 1);
    if (!skill) return;
    auto wait = std::ranges::find(info.cooldownlist(), skill->GetId(), &GameBattleMsg::SkillCoolDown::skillid);
    int coolDown = wait == info.cooldownlist().end() ? 0 : wait->cooldown();
    head.Get("skillIcon/n16")->SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
    head.Get("skillIcon/SkillMask")->SetVisible(coolDown > 0);
    head.Get("skillIcon/SkillCoolDown")->SetText(coolDown > 0 ? std::to_string(coolDown) : "");
}

void AutoSkills::SelectAutoSkill(Avatar& unit) {
    // Read before Close, which clears the selection; a second tap on the same head therefore only
    // closes the list.
    bool isOpen = curSelectAvatar.Get() == &unit;
    Close();
    // Those of other players choose for themselves.
    if (!isOpen && unit.BattleHeroInfo().owner() == SelfGuid()) ShowSkills(unit);
    Refresh();
}

void AutoSkills::ShowSkills(Avatar& unit) {
    curSelectAvatar = &unit;
    // The long presses are bound to the items, so they go before those return to the pool.
    presses.clear();
    skillList->RemoveChildrenToPool();
    for (int i = 0; i < unit.BattleHeroInfo().skills_size(); ++i) AddSkill(unit, i);
    btnAuto->GetController("auto")->SetPage(unit.BattleHeroInfo().autoskillindex() == 0 ? "yes" : "no");
    autoHeroSkill->SetVisible(true);
    autoHeroSkill->GetTransition("appear")->Play();
}

void AutoSkills::AddSkill(Avatar& unit, int index) {
    int id = unit.BattleHeroInfo().skills(index);
    const SkillTableData* skill = Tables::Get<SkillDataSet>().skillList.Find(id);
    // A skill without a table row gets no item. The others keep their index in the hero's list, so
    // the number sent still fits.
    Ref<Component> item = skill ? skillList->AddItemFromPool() : nullptr;
    if (!item) return;
    item->Get("n16")->SetIcon(UITool::GetSkillIcon(skill->iconName));
    // A gain of 2 reads "+2", a cost of 3 just "3".
    item->Get("SkillEnergy")->SetText((skill->gainSp > 0 ? "+" : "") + std::to_string(std::abs(skill->gainSp)));
    item->GetController("auto")->SetPage(unit.BattleHeroInfo().autoskillindex() == index + 1 ? "yes" : "no");
    item->SetClick([this, index, id](EventContext&) { OnClickAutoSkillSelect(index, id); });
    // A finger that left without a tap has nothing left to swallow.
    item->On(UIEvent::TouchBegin).Set([this](EventContext&) { autoSkillShow = false; });
    presses.push_back(std::make_unique<LongPress>(
        *item, ConstantDataTool::GetFloatVal("battle_icon_show_skill"), 0, [this, id] { OnAutoSkillTouchBegin(id); },
        [this] { autoSkillTips->SetVisible(false); }));
}

void AutoSkills::OnAutoSkillTouchBegin(int skillId) {
    Ref<Avatar> unit = curSelectAvatar.Get();
    const ISkill* skill = FindSkill(skillId);
    if (!unit || !skill) return;
    // Raised so that the click which follows the long press is ignored.
    autoSkillShow = true;
    ShowSkillTip(*autoSkillTips, *skill, unit->BattleHeroInfo(), false);
}

void AutoSkills::OnClickAutoSkillSelect(int index, int skillId) {
    ModBattle* battle = ModBattle::Current();
    Ref<Avatar> unit = curSelectAvatar.Get();
    // The exchange lowers the flag even when it returns here, so just one click is swallowed.
    if (std::exchange(autoSkillShow, false) || !battle || !unit) return;
    if (Ref<HeroBase> hero = ServerData<ServerHeroData>().GetHeroBaseByGuid(unit->GetTrueUseHeroGuid())) {
        // Kept with the hero as well, where InitAutoSkill finds it for later battles.
        hero->AutoSkillId = skillId;
        hero->AutoSkillIdIndex = index;
    }
    // The unit's own autoskillindex, which the heads show, is written in Turn::OnSetAutoSkillRet
    // once the side has answered.
    battle->turn->SetAutoSkill(unit->pos, index + 1);
    Close();
    Refresh();
}

}  // namespace Orvane

/*
 * Fills a window about one unit of the battle from its table row and its battle message. SetData
 * takes the unit and fills three parts in turn: identity, skills and buffs. The skill list is
 * gathered differently for leaders, god beasts and all other units, and one icon of it is
 * explained at a time. Only the explanation is renewed later, when an icon is tapped; it reads the
 * unit again through a weak reference.
 */
#include "battle/hud/battle_buff_info_window.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "battle/field/avatar.h"
#include "battle/hud/skill_panel.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "protocol/battle.pb.h"
#include "toolkit/scroll_pane.h"
#include "ui/ui_tool.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

constexpr int leaderPassive = 7;  // a passive skill that a leader shows beside the others

HeroTypeEnum TypeOf(const Avatar& avatar) {
    return static_cast<HeroTypeEnum>(avatar.tableData->heroType);
}

// Starts from the active skills and lays the leader's special passives over them. A passive
// replaces the skill at its own index in the passive list, where skipped passives count too, and
// is appended if the list is shorter. With skills {10, 20, 30}, a fitting passive 77 at index 1
// gives {10, 77, 30}; at index 4 it gives {10, 20, 30, 77}.
std::vector<int> LeaderSkills(const GameBattleMsg::BattleHeroInfo& info) {
    std::vector<int> ids(info.skills().begin(), info.skills().end());
    for (int i = 0; i < info.passiveskills_size(); ++i) {
        const ISkill* skill = FindSkill(info.passiveskills(i));
        if (!skill || skill->GetSkillType() != leaderPassive) continue;
        i < std::ssize(ids) ? ids[static_cast<size_t>(i)] = skill->GetId() : ids.emplace_back(skill->GetId());
    }
    return ids;
}

// The skill of the equipped core leads, followed by the beast's listed skills without that one.
// Core skill 50 and the list {50, 60} give {50, 60}, not 50 twice. Without a core skill the value
// compared is 0, which drops zero entries from the list instead. The lambda holds a copy because
// the vector grows while it is being filtered.
std::vector<int> GodBeastSkills(const Avatar& avatar) {
    std::vector<int> ids;
    const auto* core = Tables::Get<GodbeastCoreDataSet>().GodbeastCoreList.Find(avatar.BattleHeroInfo().beastinfo().godbeastcore());
    if (core && core->coreSkillID > 0) ids.push_back(core->coreSkillID);
    if (const auto* beast = Tables::Get<GodbeastDataSet>().godbeastList.Find(avatar.tableData->id))
        std::ranges::copy_if(beast->showSkillID, std::back_inserter(ids),
                             [core = ids.empty() ? 0 : ids.front()](int skill) { return skill != core; });
    return ids;
}

/// In the order of its slots, each at the level that the unit has.
std::vector<int> HeroSkills(const Avatar& avatar) {
    std::vector<int> ids;
    const auto& levels = avatar.BattleHeroInfo().cooldownlist();
    for (int group : avatar.tableData->Skills()) {
        // The row names skill groups while the battle message holds skill ids, so the two are
        // compared by group. A group that the message lacks is left out, and so is one that is not
        // positive.
        auto entry = std::ranges::find(levels, group, [](const auto& one) { return SkillGroup(one.skillid()); });
        if (group > 0 && entry != levels.end()) ids.push_back(entry->skillid());
    }
    return ids;
}

}  // namespace

void BattleBuffInfoWindow::OnInit() {
    Build("UIRes/BattleUI", "BattleBuffInfo");
    littleHeroIcon = Get<Component>("littleHeroIcon");
    cmptSkillInfo = Get<Component>("cmptSkillInfo");
    skillGList = cmptSkillInfo->Get<List>("skillList");
    buffGList = Get<List>("buffList");
    OnTap("bgBlack", &BattleBuffInfoWindow::OnCloseButton, "OnCloseButton");
    OnTap("touch", &BattleBuffInfoWindow::OnCloseButton, "OnCloseButton");
}

void BattleBuffInfoWindow::SetData(EventArgs* args) {
    auto* asked = As<AvatarArgs>(args);
    Ref<Avatar> avatar = asked ? asked->avatar.Get() : nullptr;
    // Stored before the check, so that arguments without a unit also clear the one from an earlier
    // call.
    unit = avatar.Get();
    if (!avatar || !avatar->tableData) return;
    InitHeroInfo(*avatar);
    InitHeroSkill(*avatar, asked->selectSkill);
    InitHeroBuff(*avatar);
}

void BattleBuffInfoWindow::InitHeroInfo(const Avatar& avatar) {
    const HeroMainTableData& row = *avatar.tableData;
    const auto& info = avatar.BattleHeroInfo();
    // For a hero found in the player's own data, level and star come from there; for others they
    // come from the battle message.
    Ref<HeroBase> own = ServerData<ServerHeroData>().GetHeroBaseByGuid(avatar.GetTrueUseHeroGuid());
    littleHeroIcon->Get("icon")->SetIcon(UITool::GetHeroIcon(row.Icon));
    littleHeroIcon->Get("name")->SetText(LocalizedDataTool::GetString(row.name));
    littleHeroIcon->Get("level")->SetText(std::to_string(own ? own->GetLevel() : info.level()));
    littleHeroIcon->GetController("awake")->SetPage(row.IsAwakened() ? "yes" : "no");
    littleHeroIcon->GetController("star")->SetIndex(own ? own->GetStar() : info.star());
    littleHeroIcon->GetController("colorQuality")->SetIndex(row.colorQuality);
    HeroTypeEnum type = TypeOf(avatar);
    // A summoned unit has no page of its own here, so the controller stays on the page it had.
    if (type != HeroTypeEnum::Summoned)
        littleHeroIcon->GetController("type")->SetPage(type == HeroTypeEnum::Leader     ? "leader"
                                                       : type == HeroTypeEnum::GodBeast ? "godbeast"
                                                                                        : "hero");
    littleHeroIcon->Get<List>("tagList")->Fill(row.tag, [](Component& tag, int id) {
        std::string words = LocalizedDataTool::GetString(id);
        tag.Get("title")->SetText(words);
        // A tag whose text is empty or only blanks reports false, as do unknown skills and hidden
        // buffs in the lists below.
        return words.find_first_not_of(" \t\n") != std::string::npos;
    });
}

void BattleBuffInfoWindow::InitHeroSkill(const Avatar& avatar, int selectSkill) {
    HeroTypeEnum type = TypeOf(avatar);
    std::vector<int> ids = type == HeroTypeEnum::Leader     ? LeaderSkills(avatar.BattleHeroInfo())
                           : type == HeroTypeEnum::GodBeast ? GodBeastSkills(avatar)
                                                            : HeroSkills(avatar);
    Ref<SkillIcon> shown;
    skillGList->Fill(ids, [&](SkillIcon& icon, int id) {
        const ISkill* skill = FindSkill(id);
        if (!skill) return false;
        icon.Init(skill, 0);
        icon.SetClick(Named(&BattleBuffInfoWindow::ChangeShowMsg, "ChangeShowMsg"));
        // The first known skill is the fallback, and the requested one replaces it when its turn
        // comes. With ids {11, 12, 13}, asking for 12 ends on 12, and asking for an id that is not
        // there stays on 11.
        if (!shown || id == selectSkill) shown = &icon;
        return true;
    });
    // Whoever has no skills shows nobody else's.
    cmptSkillInfo->SetVisible(shown != nullptr);
    if (shown) ShowSkill(*shown);
}

void BattleBuffInfoWindow::ChangeShowMsg(EventContext& context) {
    if (auto* icon = dynamic_cast<SkillIcon*>(context.sender.Get())) ShowSkill(*icon);
}

// Nothing changes once the unit is gone, since the text depends on its type and, for a leader, on
// its battle message.
void BattleBuffInfoWindow::ShowSkill(SkillIcon& icon) {
    Ref<Avatar> avatar = unit.Get();
    if (!avatar || !icon.Skill()) return;
    for (const auto& other : skillGList->Children())
        if (auto* one = dynamic_cast<SkillIcon*>(other.Get())) one->GetController("buffList")->SetPage(one == &icon ? "down" : "up");
    const ISkill& skill = *icon.Skill();
    HeroTypeEnum type = TypeOf(*avatar);
    bool beast = type == HeroTypeEnum::GodBeast;
    std::string words = LocalizedDataTool::GetString(beast ? skill.GetDes() : skill.GetBattleDes());
    if (type == HeroTypeEnum::Leader) words += LeaderTalents(skill.GetId(), avatar->BattleHeroInfo());
    cmptSkillInfo->Get("SkillName")->SetText(LocalizedDataTool::GetString(skill.GetName()));
    Ref<Component> box = cmptSkillInfo->Get<Component>("buffDes");
    box->Get("Text")->SetText(words);
    // The box is reused from skill to skill, so a long text that was scrolled down would otherwise
    // leave the next one starting in the middle.
    if (ScrollPane* scroll = box->Scroll()) scroll->ScrollTop();
    cmptSkillInfo->Get("CoolDownGroup")->SetVisible(!beast && skill.GetCD() != 0);
    cmptSkillInfo->Get("CoolDown")->SetText(std::to_string(std::abs(skill.GetCD())));
    cmptSkillInfo->Get("MpGroup")->SetVisible(!beast && skill.GetGainSp() != 0);
    // Only a gain carries a sign: 20 reads "+20" and -30 reads "30". At 0 the group around it is
    // hidden.
    cmptSkillInfo->Get("Mp")->SetText((skill.GetGainSp() > 0 ? "+" : "") + std::to_string(std::abs(skill.GetGainSp())));
}

void BattleBuffInfoWindow::InitHeroBuff(const Avatar& avatar) {
    buffGList->Fill(avatar.BattleHeroInfo().bufflist(), [](Component& item, const auto& buff) {
        const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buff.id());
        if (!row || row->display != 1) return false;
        // A buff with no lifetime in its row, or one marked endless, shows the infinity sign;
        // otherwise the remaining life from the message is shown. The same text serves the row and
        // its icon.
        std::string rounds = row->lifeTime == 0 || row->endless > 0 ? "∞" : std::to_string(buff.life());
        item.Get("buffname")->SetText(LocalizedDataTool::GetString(row->buffName));
        item.Get("buffInfo")->SetText(LocalizedDataTool::GetString(row->buffDes));
        item.Get("roundNumber")->SetText(rounds);
        Ref<Component> icon = item.Get<Component>("buffIcon");
        icon->Get("ico")->SetIcon(UITool::GetBuffIcon(row->buffIcon));
        icon->Get("life")->SetText(rounds);
        icon->Get("layer")->SetText(std::to_string(buff.layer()));
        icon->Get("layer")->SetVisible(row->addtype != 0 && row->addtype != 2);
        icon->GetController("colour")->SetPage(row->buffMark < 0 ? "red" : "blue");
        return true;
    });
    // Has to follow the filling, because hidden buffs don't count: a unit that has only those gets
    // the "noBuff" page.
    Pages("state")->SetPage(buffGList->ChildCount() ? "normal" : "noBuff");
}

}  // namespace Orvane

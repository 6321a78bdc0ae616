/*
 * Fills the tips that explain a skill: a short one placed beside the tapped thing, a full one with
 * a line per level, and one that gives the texts before and after an awakening. The static Show
 * methods take the shared tip from Create, fill it with Init and only then put it over the window.
 * Create may hand back a tip that is already open, so Init has to overwrite what the last skill
 * left there.
 */
#include "widgets/skill_tips.h"

#include <algorithm>
#include <cstdlib>

#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "platform/log.h"
#include "toolkit/list.h"
#include "widgets/skill_icon.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

const SkillCatalogTableData* Catalog(const ISkill& skill) {
    return Tables::Get<SkillDataSet>().skillCatalogList.Find(SkillGroup(skill.GetId()));
}

/// The texts of a skill's levels stand under its id without the last digit, then the level, then 1.
int LevelText(const ISkill& skill, int level) {
    // Skill 12345 at level 3 gives 12343, then text 123431; at level 12 the level takes two
    // digits: 123412, then 1234121.
    return (skill.GetId() / 10 * (level < 10 ? 10 : 100) + level) * 10 + 1;
}

}  // namespace

void ShowRestAndCost(Component& tip, const ISkill& skill) {
    tip.Get("coolDownGroup")->SetVisible(skill.GetCD() > 0);
    tip.Get("mpGroup")->SetVisible(skill.GetGainSp() != 0);
    tip.Get("coolDown")->SetText(std::to_string(std::abs(skill.GetCD())));
    tip.Get("mp")->SetText(std::to_string(std::abs(skill.GetGainSp())));
    tip.GetController("points")->SetPage(skill.GetGainSp() < 1 ? "consume" : "add");
}

void ShowTags(List& list, const ISkill& skill) {
    const SkillCatalogTableData* row = Catalog(skill);
    if (!row) return list.RemoveChildrenToPool();
    list.Fill(std::array{std::pair{row->tag1, row->showtype1}, std::pair{row->tag2, row->showtype2}}, [](Component& item, const auto& one) {
        auto [tag, look] = one;
        // A tag of 0 or less has no words, and words of blanks alone count as none; the result
        // tells Fill whether this tag has anything to show.
        std::string words = tag > 0 ? Describe(tag) : "";
        item.Get("title")->SetText(words);
        Ref<Controller> type = item.GetController("type");
        if (look >= 0 && look < type->PageCount()) type->SetIndex(look);
        return words.find_first_not_of(" \t\n") != std::string::npos;
    });
}

void ShowSkillLevels(List& lines, const ISkill& skill, int level) {
    const SkillCatalogTableData* row = Catalog(skill);
    if (!row) LogSystem::Error("the skill {0} has no row in the catalogue", skill.GetId());
    constexpr int second = 2;
    // With maxLevel 5 there are 4 lines, for levels 2 to 5; at level 3 the lines for 2 and 3 are
    // lit. Without a row there are none.
    lines.Fill(row ? row->maxLevel + 1 - second : 0, [&](Component& line, int place) {
        int step = place + second;
        line.GetController("state")->SetPage(level < step ? "notactive" : "activation");
        line.Get("Value")->SetText(std::to_string(step));
        line.Get("Des")->SetText(Describe(LevelText(skill, step)));
    });
}

void SkillTipTpye1::Init(const ISkill& skill) {
    // The other Init sets the page to "item" and fits the frame without the rows, so the page,
    // both groups and the fit must be done again after it.
    Init(Describe(skill.GetName()), Describe(skill.GetDes()));
    GetController("type2")->SetPage("skill");
    Get("CoolDownGroup")->SetVisible(skill.GetCD() != 0);
    Get("MpGroup")->SetVisible(skill.GetGainSp() != 0);
    Get("CoolDown")->SetText(std::to_string(skill.GetCD()));
    Get("Mp")->SetText(std::to_string(std::abs(skill.GetGainSp())));
    GetController("type")->SetPage(skill.GetGainSp() < 1 ? "consume" : "add");
    FitToWords();
}

void SkillTipTpye1::Init(const std::string& name, const std::string& description) {
    GetController("type2")->SetPage("item");
    Get("SkillName")->SetText(name);
    Get("textSkill/Text")->SetText(description);
    FitToWords();
}

void SkillTipTpye1::FitToWords() {
    constexpr float space = 10, border = 20;
    float bottom = Get("textSkill")->Y() + Get("textSkill/Text")->Height();
    if (GetController("type2")->Page() == "skill" && (Get("CoolDownGroup")->Visible() || Get("MpGroup")->Visible())) {
        // Both rows go 10 below the text, and CoolDown is read after the move. Text ending at 100
        // puts the rows at 110; if CoolDown then ends at 134, a frame at 10 becomes 134 + 20 - 10
        // = 144 high.
        for (const char* words : {"CoolDownGroup", "MpGroup"}) Get(words)->SetY(bottom + space);
        bottom = Get("CoolDown")->Y() + Get("CoolDown")->Height();
    }
    Get("frame")->SetHeight(bottom + border - Get("frame")->Y());
}

void SkillTipTpye1::ShowBeside(Object& thing) {
    constexpr float space = 12;
    // Comes first, as it makes the tip full screen and the limits below use the tip's size.
    ShowOver(thing);
    Ref<Object> frame = Get("frame"), panel = Get("panel");
    Vec2 above = thing.LocalToRoot(Vec2{thing.Width() / 2, 0}), below = thing.LocalToRoot(Vec2{thing.Width() / 2, thing.Height()});
    float y = above.y - space - frame->Height();
    // With a frame 150 high, a thing whose top is at 200 gets the tip at 38; at 100 it would be
    // -62, so the tip goes below instead, but not past the bottom edge.
    if (y < space) y = std::min(below.y + space, Height() - space - frame->Height());
    // The inner max keeps the upper limit from falling under the lower one on a narrow screen,
    // which std::clamp doesn't allow.
    float x = std::clamp(above.x - frame->Width() / 2, space, std::max(Width() - space - frame->Width(), space));
    panel->SetPosition(panel->X() + x - frame->X(), panel->Y() + y - frame->Y());
}

void SkillTipTpye1::Show(const ISkill* skill, Object& from) {
    if (Ref<SkillTipTpye1> tip = skill ? Create() : nullptr) {
        tip->Init(*skill);
        tip->ShowBeside(from);
    }
}

void SkillInfoUI::Init(const ISkill& skill, int level, Button* newOpener, bool isNew) {
    opener = newOpener;
    Get("name")->SetText(Describe(skill.GetName()));
    // The first level's text stands here because the list below starts with the second.
    Get("skillDesComponent/des")->SetText(Describe(LevelText(skill, 1)));
    Get<SkillIconWithLv>("skillIcon2")->Init(&skill, level);
    ShowRestAndCost(*this, skill);
    GetController("type")->SetPage(isNew ? "new" : "normal");
    ShowTags(*Get<List>("tagList"), skill);

    ShowSkillLevels(*Get<List>("skillDesList/ActiveList"), skill, level);
}

void SkillInfoUI::Show(const ISkill* skill, int level, Object& from, bool isNew) {
    if (Ref<SkillInfoUI> tip = skill ? Create() : nullptr) {
        tip->Init(*skill, level, nullptr, isNew);
        tip->ShowOver(from);
    }
}

void SkillInfoUI::OnClose() {
    if (opener) opener.Get()->SetSelected(false);
}

void SkillInfoContrastUI::Init(const ISkill& before, const ISkill& after) {
    Get("name")->SetText(Describe(after.GetName()));
    Get("skillDesComponent/des")->SetText(LocalizedDataTool::GetStringWithFormat("HERO_AWAKE_SKILL_BEFORE", Describe(before.GetDes())));
    Get("skillDesComponentChange/des")
        ->SetText(LocalizedDataTool::GetStringWithFormat("HERO_AWAKE_SKILL_AFFTER", Describe(after.GetDes())));
    Get<SkillIcon>("skillIcon2")->Init(&after, 0);
}

}  // namespace Orvane

/*
 * Shows what awakening has done to a hero: a short notice after a stage, a before-and-after page
 * for the new form, and both figures side by side. Each window builds its page in OnInit and fills
 * it in SetData, which leaves early when its arguments are missing or of another kind. The first
 * two post Refresh_Hero_Awake_End from OnHide, so whatever waits for that event goes on only when
 * the window closes. The bindings at the end expose hero rows and two of the argument types to
 * scripts.
 */
#include "hero/awake_windows.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "data/skill/skill_table.h"
#include "hero/hero_info_panel.h"
#include "platform/clock.h"
#include "toolkit/graph.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/hero_heads.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

const HeroMainTableData* Row(int id) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(id);
}

// A missing hero or figure empties the holder, so a figure from an earlier call doesn't stay. The
// form's own look is asked for first, and the one with 0 only when that brought nothing.
void ShowStanding(Graph& holder, const HeroMainTableData* hero, bool awakened) {
    Ref<SceneObject> figure = hero ? UIManager::Instance()->CreateBattleHeroSpine(hero->animID, awakened) : nullptr;
    if (hero && !figure) figure = UIManager::Instance()->CreateBattleHeroSpine(hero->animID, 0);  // not every form has clothes of its own
    if (figure) figure->SetScale(figure->Scale() * 1.6f);
    holder.SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
}

void TellEnd() {
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Hero_Awake_End);
}

}  // namespace

void AwakePromptShowWindow::OnInit() {
    Build("UIRes/HeroDevelopWindow", "AwakePrompt");
    OnTap("touch", &AwakePromptShowWindow::OnTouch, "OnClose");
}

void AwakePromptShowWindow::SetData(EventArgs* args) {
    // Set before the arguments are checked, so the protected second runs even when they are of
    // another kind.
    left = 1;
    isProtectWindow = true;
    auto* given = As<AwakePromptArgs>(args);
    if (!given) return;
    Get("name")->SetText(given->property);
    Get("value")->SetText(given->bonus);
    CenterLine(*ContentPane(), {"name", "value"}, 390, 500, 10);
    Pages("awake")->SetIndex(given->stage);
    if (given->hero) {
        Get("icon")->SetIcon(UITool::GetHeroIcon(given->hero->Icon));
        Pages("ColorQuality")->SetIndex(given->hero->colorQuality);
    }
    ContentPane()->GetTransition("AwakeA01")->Play();
}

// Counts in unscaled time, so slowing the game down doesn't keep the window open longer. At 0 or
// below the count stops, and OnTouch begins to accept taps.
void AwakePromptShowWindow::Update() {
    if (left > 0) left -= Clock::UnscaledDelta();
    isProtectWindow = left > 0;
}

void AwakePromptShowWindow::OnTouch() {
    if (left <= 0) CloseSelf();
}

void AwakePromptShowWindow::OnHide() {
    EnforceWindow::OnHide();
    TellEnd();
}

void AwakeShowWindow::OnInit() {
    Build("UIRes/HeroDevelopWindow", "AwakeShowWindow");
    OnTap("Btn", &AwakeShowWindow::CloseSelf, "OnClose");
}

void AwakeShowWindow::SetData(EventArgs* args) {
    auto* given = As<AwakeShowArgs>(args);
    if (!given || !given->hero) return;
    const HeroMainTableData& now = *given->hero;
    const HeroMainTableData* old = Row(now.beforechange);
    // Without an earlier row the hero is compared with itself, and the five lines below show no
    // change.
    const HeroMainTableData& before = old ? *old : now;
    ContentPane()->GetTransition("Move")->Play();
    ShowStanding(*Get<Graph>("HeroSpine"), &now, true);
    UITool::CreatEffect(*Get<Graph>("effect"), "ui_jiesuanjiemian_texiao");
    Get("HeroName")->SetText(LocalizedDataTool::GetString(now.name));
    // Qualities up to 4 share page 0; 5 gives page 1 and 6 gives page 2.
    Pages("class")->SetIndex(std::max(0, now.colorQuality - 4));
    Get<HeroHead>("OldHdad")->Init(before.Icon, given->star, before.colorQuality, false);
    Get<HeroHead>("NewHdad")->Init(now.Icon, given->star, now.colorQuality, true);
    ShowSkill(now);
    // PropertyGrade takes a place counted from 1, with Hp as 1 and Cri as 5, so the order of these
    // names matters.
    int place = 0;
    for (const char* name : {"Hp", "Atk", "Def", "Speed", "Cri"}) {
        ++place;
        auto line = Get<Component>(name);
        // A negative grade can't be a page index, so it counts as 0. A change from -1 to 0
        // therefore shows as none.
        int then = std::max(0, PropertyGrade(before, place)), grade = std::max(0, PropertyGrade(now, place));
        line->GetController("left_level")->SetIndex(then);
        line->GetController("right_level")->SetIndex(grade);
        line->GetController("change")->SetPage(then == grade ? "no" : "yes");
    }
}

void AwakeShowWindow::ShowSkill(const HeroMainTableData& hero) {
    const HeroAwakeDataTable* row = Tables::Get<HeroAwakeDataSet>().heroAwakeList.Find(hero.id);
    const ISkill* skill = row ? FindSkill(row->awakeskill) : nullptr;
    // When the row has both flags, the improved skill wins over the new one. A skill with neither
    // flag gives "none", as does a missing skill.
    Pages("SkillTip")->SetPage(!skill ? "none" : row->isskillup ? "OldSkill" : row->newskill ? "NewSkill" : "none");
    Get<SkillIcon>("AwakeSkillIcon/icon")->Init(skill, 0);
    if (skill)
        Get("skillWords")
            ->SetText(LocalizedDataTool::GetString(row->isskillup ? "AWAKE_SKILL_BETTER" : "SKILL_NEW") + "\n" +
                      LocalizedDataTool::GetString(skill->GetName()));
}

void AwakeShowWindow::OnHide() {
    EnforceWindow::OnHide();
    // Empties both holders, so a hidden window doesn't hold on to the figure and the effect.
    for (const char* holder : {"HeroSpine", "effect"}) Get<Graph>(holder)->SetNativeObject(nullptr);
    TellEnd();
}

void AwakeFashionShowWindow::OnInit() {
    Build("UIRes/HeroDevelopWindow", "AwakeShow");
    OnTap("Close", &AwakeFashionShowWindow::CloseSelf, "OnClose");
}

void AwakeFashionShowWindow::SetData(EventArgs* args) {
    auto* given = As<IntArg>(args);
    const HeroMainTableData* hero = given ? Row(given->intValue) : nullptr;
    if (!hero) return;
    // Either id leads to the same pair: an awakened hero finds its earlier row through
    // beforechange, the other form its later row through awakechange. If that row is missing, its
    // side stays empty.
    ShowStanding(*Get<Graph>("UnAwake"), hero->IsAwakened() ? Row(hero->beforechange) : hero, false);
    ShowStanding(*Get<Graph>("Awake"), hero->IsAwakened() ? hero : Row(hero->awakechange), true);
}

SCRIPT_ROW(HeroMainTableData, Tables::Get<HeroDataSet>().heroMainlist.Find(id))
SCRIPT_ARGS(AwakePromptArgs, property, bonus, hero, stage)
SCRIPT_ARGS(AwakeShowArgs, hero, star)

}  // namespace Orvane

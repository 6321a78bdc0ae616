/*
 * Draws the awakening stages of the hero chosen in the develop window and asks the server for the
 * next one. Show derives the dots, skill and materials from the hero's table row and the number of
 * stages done. OnAwake checks the costs, sends the request and remembers stage and hero;
 * OnAwakened uses that memory to choose between the small result of one stage and the large one of
 * the finished form, and OnResultClosed clears the effects. The stage looked at is kept apart from
 * the stage asked for, since the player may browse ahead.
 */
#include "hero/hero_awake_panel.h"

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/skill_table.h"
#include "hero/awake_windows.h"
#include "hero/hero_develop_window.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

// Pairs of item and count from the row's four fixed slots; a slot with an id of 0 or less is
// unused and dropped.
std::vector<std::pair<int, int>> Materials(const HeroAwakeContentDataTable& stage) {
    std::vector<std::pair<int, int>> needs{{stage.awakematerial_1, stage.awakematerialnum_1},
                                           {stage.awakematerial_2, stage.awakematerialnum_2},
                                           {stage.awakematerial_3, stage.awakematerialnum_3},
                                           {stage.awakematerial_4, stage.awakematerialnum_4}};
    std::erase_if(needs, [](const auto& need) { return need.first <= 0; });
    return needs;
}

// A value of 5 reads " +5%" for addtype 1 and " +5" for addtype 2; other types give an empty text.
// The leading space is there because Show appends this to the property's name.
std::string Bonus(const HeroAwakeContentDataTable& stage) {
    return stage.addtype == 1 || stage.addtype == 2 ? " +" + std::to_string(stage.value) + (stage.addtype == 1 ? "%" : "") : "";
}

const HeroMainTableData* Form(int id) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(id);
}

}  // namespace

HeroAwakePanel::HeroAwakePanel(HeroDevelopWindow& frame, Ref<Component> pane) : DevelopPanel(frame, std::move(pane)) {
    for (int stage = 0; stage < stages; ++stage) OnTap(Dot(stage), "OnClickDots", [this, stage] { OnDot(stage); });
    Get<List>("awakeMaterialList")->OnClickItem([this](EventContext& context) { OnMaterial(context); });
    OnTap(Get("AwakeBtn"), "OnClickAwakeHero", [this] { OnAwake(); });
    OnTap(Get("skill"), "ShowAwakeSkillChange", [this] { OnSkill(); });
    OnTap(Get("ComposeItemBtn"), "OnClickOpenAwakeSynthesisWiondow",
          [] { UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SynthesisWindow); });
    OnTap(Get("FashionBtn"), "FashionShow", [this] {
        // A bare frame would name the constructor's parameter, which the lambda does not capture;
        // this-> reaches the member.
        if (Ref<NormalHero> hero = this->frame.Hero())
            UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::AwakeFashionShowWindow,
                                                     std::make_shared<IntArg>(hero->GetConfigId()));
    });
}

// Stages count from 0 but the buttons from 1: stages 0 to 4 are Soul1 to Soul5, and stage 5 is
// AwakeSkill.
Ref<Button> HeroAwakePanel::Dot(int stage) const {
    return Get<Button>(stage == stages - 1 ? "AwakeSkill" : "Soul" + std::to_string(stage + 1));
}

// The table is keyed by the awakened form. An awakened hero is that form already and uses its own
// id, while the others use the id they will change into. Null means that there is nothing to
// awaken.
const HeroAwakeDataTable* HeroAwakePanel::Row(const NormalHero& hero) {
    if (!hero.heroMain) return nullptr;
    return Tables::Get<HeroAwakeDataSet>().heroAwakeList.Find(hero.IsAwake() ? hero.heroMain->id : hero.heroMain->awakechange);
}

const HeroAwakeContentDataTable* HeroAwakePanel::Stage(const NormalHero& hero, int stage) {
    const HeroAwakeDataTable* row = Row(hero);
    // A negative stage becomes a huge unsigned number here, so the one comparison below turns away
    // both ends of the range.
    auto place = static_cast<size_t>(stage);
    return row && place < row->partList.size() ? Tables::Get<HeroAwakeDataSet>().heroAwakeContentList.Find(row->partList[place]) : nullptr;
}

// Doubles as the index of the next stage: with 2 done, stages 0 and 1 are finished and stage 2 is
// next. An awakened hero counts as having finished all six.
int HeroAwakePanel::Done(const NormalHero& hero) {
    return hero.IsAwake() ? stages : hero.AwakeTimes();
}

bool HeroAwakePanel::IsOpen() {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.Level() >= ConstantDataTool::GetIntVal("guide_lock_awake");
}

// The level is judged before the hero, so a player below the level reads LOCK_AWAKE even if this
// hero has no other form.
bool HeroAwakePanel::CanShow(const Ref<NormalHero>& hero) const {
    bool known = IsOpen();
    if (known && hero && Row(*hero)) return true;
    UIManager::Instance()->ShowPopWarningByIndex(known ? "HERO_NONE_AWAKE" : "LOCK_AWAKE");
    return false;
}

void HeroAwakePanel::Show(const Ref<NormalHero>& hero) {
    const HeroAwakeDataTable* row = Row(*hero);
    if (!row) {  // the next hero in the list has no other form
        UIManager::Instance()->ShowPopWarningByIndex("HERO_NONE_AWAKE");
        // The tab has to change before Redraw. Redraw calls Show on the panel of the current tab,
        // and would come back here without end if that were still this one.
        frame.Choose(HeroDevelopWindow::Info);
        return frame.Redraw();
    }
    // Another hero drops the stage looked at; a redraw for the same hero keeps it.
    if (std::exchange(shown, hero->GetGUID()) != hero->GetGUID()) looked = -1;
    int done = Done(*hero);
    const HeroMainTableData* form = Form(row->id);
    Get("FashionBtn")->SetIcon(form ? UITool::GetHeroIcon(form->Icon) : "");
    Get<Component>("FashionBtn")->GetController("Awake")->SetPage(hero->IsAwake() ? "unlock" : "lock");
    Get("formName")->SetText(form ? LocalizedDataTool::GetString(form->name) : "");
    for (int stage = 0; stage < stages; ++stage) {
        Ref<Button> dot = Dot(stage);
        dot->GetController("lock")->SetPage(stage < done ? "unlock" : "lock");
        dot->GetController("activable")->SetPage(stage == done ? "yes" : "no");
        // Finished stages cannot be tapped. With 2 done, dots 0 and 1 are unlocked and dead, dot 2
        // is activable, and dots 3 to 5 are locked but can still be looked at.
        dot->SetTouchable(stage >= done);
        const HeroAwakeContentDataTable* content = Stage(*hero, stage);
        // The last dot stands for the new form and has a fixed label; the others name their
        // property and its bonus, or stay blank without a table row.
        dot->SetText(stage == stages - 1 ? LocalizedDataTool::GetString("AWAKE_FORM")
                     : content           ? PropertyManageCtrl::GetName(content->propertytype) + Bonus(*content)
                                         : "");
    }
    ShowSkill(*hero, *row);
    // A stage that has been finished meanwhile gives way to the next one. With 2 done, a looked of
    // -1 or 1 shows stage 2, and 4 stays 4.
    ShowStage(*hero, looked < done ? done : looked);
}

// A form that brings a new or better skill shows that skill; if the better one is not found, the
// one before it is shown. Without a skill the icon gets null and the text falls back to the row's
// awakeproperty.
void HeroAwakePanel::ShowSkill(const NormalHero& hero, const HeroAwakeDataTable& row) {
    const ISkill* skill = row.newskill || row.isskillup ? FindSkill(row.awakeskill) : nullptr;
    if (!skill && row.isskillup) skill = FindSkill(row.beforeawakeskill);
    int level = 1;
    // The awakened skill and its forerunner are matched by skill group, so the icon carries the
    // level that the hero has already reached in that slot. No matching slot leaves level 1.
    for (int slot = 0; skill && slot < 4; ++slot)
        if (SkillGroup(hero.GetSkillIdByIndex(slot)) == SkillGroup(row.awakeskill)) level = std::max(1, hero.SkillLevel(slot));
    Get<SkillIcon>("skill")->Init(skill, level);
    Get("Property")
        ->SetText(skill ? LocalizedDataTool::GetString(row.newskill ? "SKILL_NEW" : "AWAKE_SKILL_BETTER") + "\n" +
                              LocalizedDataTool::GetString(skill->GetName())
                        : LocalizedDataTool::GetString(row.awakeproperty));
}

/// What a stage takes; the button always begins the next one.
void HeroAwakePanel::ShowStage(const NormalHero& hero, int stage) {
    int done = Done(hero);
    // The order of the tests matters: with all six done the page is "show" whatever the stage, and
    // only then does a stage beyond the next one count as "noawake".
    pane->GetController("AwakeDot")->SetPage(done >= stages ? "show" : stage > done ? "noawake" : "null");
    for (int i = 0; i < stages; ++i) Dot(i)->SetSelected(i == stage);
    auto list = Get<List>("awakeMaterialList");
    const HeroAwakeContentDataTable* row = done < stages ? Stage(hero, stage) : nullptr;
    // Nothing is left to pay once all stages are done, or if the stage has no row, so the material
    // list is emptied.
    if (!row) return list->RemoveChildrenToPool();
    list->Fill(Materials(*row), [](ItemIcon& icon, const auto& needed) {
        auto [item, count] = needed;
        icon.Init(item, ServerData<ServerBagData>().GetItemCount(item), count, true);
    });
    Get<ResourcesComponent>("money")->Init(CommonEnum::GoldId, row->gold, true);
}

void HeroAwakePanel::OnDot(int stage) {
    Ref<NormalHero> hero = frame.Hero();
    if (!hero) return;
    // Set before drawing, so that later redraws of the same hero stay on the tapped stage.
    looked = stage;
    ShowStage(*hero, stage);
    if (stage == stages - 1) OnSkill();
}

void HeroAwakePanel::OnSkill() {
    Ref<NormalHero> hero = frame.Hero();
    const HeroAwakeDataTable* row = hero ? Row(*hero) : nullptr;
    auto icon = Get<SkillIcon>("skill");
    if (!row || !icon->Skill()) return;
    // Old and new skill are compared only while the upgrade still lies ahead. A new skill has no
    // forerunner to compare with, and an awakened hero already has the result; both get the plain
    // tip.
    if (!hero->IsAwake() && !row->newskill && row->isskillup)
        icon->ShowSkillContrast(FindSkill(row->beforeawakeskill), FindSkill(row->awakeskill));
    else icon->ShowSkillMsgTip(!hero->IsAwake());
}

/// What is short and can be made is made; anything else tells what it is.
void HeroAwakePanel::OnMaterial(EventContext& context) {
    auto* icon = dynamic_cast<ItemIcon*>(context.item.Get());
    Ref<NormalHero> hero = frame.Hero();
    if (!icon || !hero) return;
    if (!icon->CanGrow()) return icon->ShowItemMessage();
    // Must be the same stage that Show has put on the screen, or the count of missing items would
    // belong to another list.
    const HeroAwakeContentDataTable* stage = Stage(*hero, std::max(looked, Done(*hero)));
    int64_t missing = 0;
    for (auto [item, count] : stage ? Materials(*stage) : std::vector<std::pair<int, int>>{})
        if (item == icon->ItemId()) missing = count - ServerData<ServerBagData>().GetItemCount(item);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SynthesisWindow,
                                             std::make_shared<StringArg>(std::to_string(icon->ItemId()) + "|" + std::to_string(missing)));
}

void HeroAwakePanel::OnAwake() {
    Ref<NormalHero> hero = frame.Hero();
    const HeroAwakeContentDataTable* stage = hero ? Stage(*hero, Done(*hero)) : nullptr;
    if (!stage) return;
    const auto& bag = ServerData<ServerBagData>();
    // Materials are checked before gold, and the first shortage ends the attempt before anything
    // is sent.
    for (auto [item, count] : Materials(*stage))
        if (bag.GetItemCount(item) < count) return UIManager::Instance()->ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
    if (!CheckMaterialIsFull(CommonEnum::GoldId, stage->gold, true)) return;
    if (!SendMsgHeroAwake(hero->GetGUID())) return;
    // Remembered now because the hero's own count will have moved on when the reply arrives; it is
    // also set only after the request has gone out.
    awakening = Done(*hero);
    awakened = hero->GetGUID();
}

void HeroAwakePanel::OnAwakened() {
    // Back to following the next stage, and done before Redraw so that the panel moves on at once.
    looked = -1;
    frame.Redraw();
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(awakened);  // the player may look at another one by now
    // Taken and cleared in one step, so a further message without a new request opens no result
    // window.
    int stage = std::exchange(awakening, -1);
    if (!hero || !hero->heroMain || stage < 0) return;
    UIManager& ui = *UIManager::Instance();
    auto place = Get<Graph>("effect0" + std::to_string(stage + 1));
    // Still not awakened after the reply means that a single stage was finished: a prompt with its
    // bonus and a small effect. Otherwise the whole form is new, which gets the large window and a
    // fresh request for the fashions of its hero group.
    if (!hero->IsAwake()) {
        const HeroAwakeContentDataTable* row = Stage(*hero, stage);
        ui.OpenEnforceWindow(EnforceWindowPage::AwakePromptShowWindow,
                             std::make_shared<AwakePromptArgs>(row ? PropertyManageCtrl::GetName(row->propertytype) : "",
                                                               row ? Bonus(*row) : "", hero->heroMain, stage));
        UITool::CreatEffect(*place, "ui_juexing_hecheng_boom_xiao");
        return;
    }
    ui.OpenEnforceWindow(EnforceWindowPage::AwakeShowWindow, std::make_shared<AwakeShowArgs>(hero->heroMain, hero->GetStar()));
    UITool::CreatEffect(*place, "ui_juexing_hecheng_text");
    SendGetFashionList(hero->heroMain->idgroup, static_cast<int>(HeroTypeEnum::Normal));
}

void HeroAwakePanel::OnResultClosed() {
    // Empties effect01 to effect06, whichever of them OnAwakened filled.
    for (int stage = 1; stage <= stages; ++stage) Get<Graph>("effect0" + std::to_string(stage))->SetNativeObject(nullptr);
}

}  // namespace Orvane

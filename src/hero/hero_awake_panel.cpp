/*
 * Draws how far the chosen hero has come through the awakening stages and sends the request for
 * the next one. Drawing and sending both get their stage from Stage, so the price shown is the
 * price checked. No progress is kept here: the hero is read anew each time, and after the server's
 * answer OnAwakened has the frame redraw, which leads back to Show while this tab is open.
 */
#include "hero/hero_awake_panel.h"

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/skill_table.h"
#include "hero/hero_develop_window.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"
#include "widgets/tips.h"

namespace Orvane {

HeroAwakePanel::HeroAwakePanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)) {
    Get<List>("materials")->OnClickItem([this](EventContext& context) { OnMaterial(context); });
    Get("btnAwake")->SetClick([this](EventContext&) { OnAwake(); });
}

// Rows are keyed by the awakened form. A hero still on the way is looked up by awakechange, an
// awakened one by its own id. Null means there is no table data or nothing to awaken into.
const HeroAwakeDataTable* HeroAwakePanel::Row(const NormalHero& hero) {
    if (!hero.heroMain) return nullptr;
    return Tables::Get<HeroAwakeDataSet>().heroAwakeList.Find(hero.IsAwake() ? hero.heroMain->id : hero.heroMain->awakechange);
}

// AwakeTimes counts the finished stages and so is also the index of the next: with 2 done,
// partList[2] is the third stage. Null once the hero is awakened or the list is used up, which
// callers take as nothing left to pay for.
const HeroAwakeContentDataTable* HeroAwakePanel::Stage(const NormalHero& hero) const {
    const HeroAwakeDataTable* row = Row(hero);
    auto done = static_cast<size_t>(hero.AwakeTimes());
    return !hero.IsAwake() && row && done < row->partList.size() ? Tables::Get<HeroAwakeDataSet>().heroAwakeContentList.Find(row->partList[done]) : nullptr;
}

// Not a silent test: each refusal pops a warning. The level lock is tested first, and an absent
// data manager counts as locked. An awakened hero with a row still passes, so its finished stages
// can be viewed.
bool HeroAwakePanel::CanShow(const Ref<NormalHero>& hero) const {
    auto* hub = ServerDataManager::Instance();
    bool known = hub && hub->playerData.Level() >= ConstantDataTool::GetIntVal("guide_lock_awake");
    if (known && hero && Row(*hero)) return true;
    UIManager::Instance()->ShowPopWarningByIndex(known ? "HERO_NONE_AWAKE" : "LOCK_AWAKE");
    return false;
}

void HeroAwakePanel::Show(const Ref<NormalHero>& hero) {
    const HeroAwakeDataTable* row = Row(*hero);
    pane->GetController("state")->SetPage(!row ? "none" : hero->IsAwake() ? "done" : "open");
    if (!row) return;
    const HeroMainTableData* form = Tables::Get<HeroDataSet>().heroMainlist.Find(row->id);
    Get("form")->SetIcon(form ? UITool::GetHeroIcon(form->Icon) : "");
    // An awakened hero counts as having all six behind it, whatever AwakeTimes says. With 2 done,
    // the first two dots are "done", the third "now" and the rest "later".
    int done = hero->IsAwake() ? stages : hero->AwakeTimes();
    for (int stage = 0; stage < stages; ++stage) {
        auto dot = Get<Component>("stage" + std::to_string(stage + 1));
        dot->GetController("state")->SetPage(stage < done ? "done" : stage == done ? "now" : "later");
        const auto* content = stage < static_cast<int>(row->partList.size()) ? Tables::Get<HeroAwakeDataSet>().heroAwakeContentList.Find(row->partList[static_cast<size_t>(stage)]) : nullptr;
        // A stage that raises no property is titled as the change of form. Otherwise a value of 5
        // reads "+5", or "+5%" when addtype is 1.
        dot->Get("title")->SetText(!content || !content->propertytype ? LocalizedDataTool::GetString("AWAKE_FORM")
                                                                      : PropertyManageCtrl::GetName(content->propertytype) + " +" + std::to_string(content->value) + (content->addtype == 1 ? "%" : ""));
    }
    // The new skill goes before the improved one. If neither is found, the icon gets no skill and
    // the row's awakeproperty text takes the place of the name.
    const ISkill* skill = FindSkill(row->newskill ? row->newskill : row->awakeskill);
    // The level is the last two digits of the skill id, so an id ending in 05 gives 5.
    Get<SkillIcon>("skill")->Init(skill, skill ? skill->GetId() % 100 : 0);
    Get("skillName")->SetText(skill ? LocalizedDataTool::GetString(skill->GetName()) : LocalizedDataTool::GetString(row->awakeproperty));
    auto list = Get<List>("materials");
    // Emptied before the return below, or an awakened hero would keep the materials of the one
    // shown before.
    list->RemoveChildrenToPool();
    const HeroAwakeContentDataTable* stage = Stage(*hero);
    if (!stage) return;
    for (auto [item, count] : {std::pair{stage->awakematerial_1, stage->awakematerialnum_1}, {stage->awakematerial_2, stage->awakematerialnum_2},
                               {stage->awakematerial_3, stage->awakematerialnum_3}, {stage->awakematerial_4, stage->awakematerialnum_4}})
        if (auto* icon = item > 0 ? dynamic_cast<ItemIcon*>(list->AddItemFromPool().Get()) : nullptr) icon->Init(item, ServerData<ServerBagData>().GetItemCount(item), count, true);
    Get<ResourcesComponent>("cost")->Init(CommonEnum::GoldId, stage->gold, true);
}

/// What is short and can be made is made; anything else tells what it is.
void HeroAwakePanel::OnMaterial(EventContext& context) {
    auto* icon = dynamic_cast<ItemIcon*>(context.item.Get());
    if (!icon) return;
    if (!icon->CanGrow()) return Tips::ShowItem(icon->ItemId());
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SynthesisWindow, std::make_shared<StringArg>(std::to_string(icon->ItemId())));
}

void HeroAwakePanel::OnAwake() {
    Ref<NormalHero> hero = frame.Hero();
    const HeroAwakeContentDataTable* stage = hero ? Stage(*hero) : nullptr;
    if (!stage) return;
    // The first shortage ends the attempt with its own warning, materials before gold. Nothing is
    // deducted here; the request carries only the hero's GUID.
    const auto& bag = ServerData<ServerBagData>();
    for (auto [item, count] : {std::pair{stage->awakematerial_1, stage->awakematerialnum_1}, {stage->awakematerial_2, stage->awakematerialnum_2},
                               {stage->awakematerial_3, stage->awakematerialnum_3}, {stage->awakematerial_4, stage->awakematerialnum_4}})
        if (item > 0 && bag.GetItemCount(item) < count) return UIManager::Instance()->ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
    if (bag.GetItemCount(CommonEnum::GoldId) < stage->gold) return UIManager::Instance()->ShowPopWarningByIndex("SHORTAGE_OF_GOLD");
    SendMsgHeroAwake(hero->GetGUID());
}

void HeroAwakePanel::OnAwakened() {
    Ref<NormalHero> hero = frame.Hero();
    frame.Redraw();
    if (!hero) return;
    // The hero's state at the time of the answer tells whether the last stage was reached or just
    // one more, and picks both effect and message.
    frame.Celebrate(hero->IsAwake() ? "ui_juesejinhua" : "ui_juexing_hecheng_boom_xiao");
    UIManager::Instance()->ShowPopWarningByIndex(hero->IsAwake() ? "AWAKE_DONE" : "AWAKE_STAGE_DONE");
    if (hero->IsAwake() && hero->heroMain) SendGetFashionList(hero->heroMain->idgroup, static_cast<int>(HeroTypeEnum::Normal));
}

}  // namespace Orvane

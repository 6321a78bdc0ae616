/*
 * Shows god beasts as heads, as icons with a level, and as a tip with attributes, core and skills.
 * Heads and icons keep the beast they were given, and their ShowGodBeastMsgTip hands it to
 * GodbeastInfoUI::Show, which fills the panel before placing it. TipGodBeastWindow fills the same
 * kind of panel inside a window, from item data.
 */
#include "widgets/beast_heads.h"

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/client_item_data.h"
#include "data/skill/skill_table.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/item_tips.h"
#include "widgets/property_item.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/words.h"

namespace Orvane {

void ShowHeadPicture(Button& head, const HeroMainTableData& row, HeadPicture picture) {
    // A head may lack this controller. Small leaves its page alone, so a head used for Big or Card
    // before stays on that page.
    Ref<Controller> type = head.FindController("type");
    if (type && picture != HeadPicture::Small) type->SetPage(picture == HeadPicture::Big ? "head" : "card");
    head.SetIcon(picture == HeadPicture::Small ? UITool::GetHeroIcon(row.Icon)
                 : picture == HeadPicture::Big ? UITool::GetHeroIcon(row.bigicon)
                                               : UITool::GetLeaderIcon(row.picID));
}

void GodbeastHead::Init(const Ref<GodBeast>& beast, HeadPicture picture) {
    godbeast = beast;
    // Null clears the stored beast and leaves picture and level as they were.
    if (!beast) return;
    if (beast->heroMain) ShowHeadPicture(*this, *beast->heroMain, picture);
    Get("level")->SetVisible(true);
    Get("level")->SetText(std::to_string(beast->GetLevel()));
}

void GodbeastHead::InitNoRecovery(const Ref<GodBeast>& beast, CarriedHp where, HeadPicture picture) {
    Init(beast, picture);
    if (beast) ShowNoRecovery(*this, *beast, where);
}

void GodbeastHead::Init(const HeroMainTableData& row, int level, HeadPicture picture) {
    // Without a beast ShowGodBeastMsgTip does nothing; one left from an earlier Init would open
    // the tip of the wrong beast.
    godbeast = nullptr;
    ShowHeadPicture(*this, row, picture);
    Get("level")->SetVisible(level > 0);
    Get("level")->SetText(std::to_string(level));
}

void GodbeastHead::ShowGodBeastMsgTip() {
    GodbeastInfoUI::Show(godbeast, *this);
}

// Needs a beast, since it is read at once.
void GodbeastIconUI::Init(const Ref<GodBeast>& beast) {
    godBeast = beast;
    if (beast->heroMain) Get("icon")->SetIcon(UITool::GetHeroIcon(beast->heroMain->Icon));
    Get("level")->SetText(std::to_string(beast->GetLevel()));
    SetVisible(true);
}

void GodbeastIconUI::ShowGodBeastMsgTip() {
    GodbeastInfoUI::Show(godBeast, *this);
}

void GodbeastInfoUI::Show(const Ref<GodBeast>& beast, Object& from) {
    if (Ref<GodbeastInfoUI> tip = beast ? Create() : nullptr) {
        tip->Init(beast);
        tip->ShowOver(from);
    }
}

void GodbeastInfoUI::Init(const Ref<GodBeast>& beast) {
    Get<GodbeastIconUI>("godbeastIcon")->Init(beast);
    if (beast->heroMain) {
        Get("name")->SetText(Describe(beast->heroMain->name));
        ShowQuality(*this, *beast->heroMain);
    }
    ShowAttributes(*Get<List>("basicPropertyList"), *Get<List>("otherPropertyList"), beast->Attr());
    ShowCore(*beast);
}

void GodbeastInfoUI::ShowCore(const GodBeast& beast) {
    Ref<List> skills = Get<List>("sklillList");
    // Hidden first, so the early returns need only empty the skill list; the icon comes back once
    // the core's row is found.
    Get("coreIcon")->SetVisible(false);
    // Cores are counted from 1; without one the beast has no skills either.
    size_t chosen = static_cast<size_t>(beast.Info().select_core()) - 1;
    // With select_core 0 the subtraction wraps to the largest size_t, so this comparison catches
    // it as well as a number past the end. With 2, chosen is 1, the second core.
    if (!beast.godBeastMain || chosen >= beast.godBeastMain->godbeastCore.size()) return skills->RemoveChildrenToPool();
    const auto* core = Tables::Get<GodbeastCoreDataSet>().GodbeastCoreList.Find(beast.godBeastMain->godbeastCore[chosen]);
    if (!core) return skills->RemoveChildrenToPool();
    Get("coreIcon")->SetIcon(UITool::GetGodBeastIcon(core->icon));
    Get("coreIcon")->SetVisible(true);
    // Levels lie in the same order as the cores; a place past their end counts as level 1.
    int place = static_cast<int>(chosen), level = place < beast.Info().core_levels_size() ? beast.Info().core_levels(place) : 1;
    // The core's own skill comes first, with its level as text. The skills after it carry no text,
    // and that difference chooses between the pages "level" and "passive" below.
    std::vector<std::pair<int, std::string>> shown{{core->coreSkillID, std::to_string(level)}};
    for (int skill : beast.godBeastMain->showSkillID) shown.emplace_back(skill, "");
    skills->Fill(shown, [&beast](SkillIconWithLv& icon, const auto& one) {
        const ISkill* skill = FindSkill(one.first);
        // The comma operator logs first and then makes false the result.
        if (!skill) return LogSystem::Error("the god beast {0} has an unknown skill {1}", beast.GetConfigId(), one.first), false;
        icon.Init(skill, one.second);
        icon.GetController("kind")->SetPage(one.second.empty() ? "passive" : "level");
        icon.SetClick([&icon](EventContext&) { icon.ShowSkillTip(); });
        return true;
    });
}

// The icons in the list can open a skill tip of their own, which is closed together with this
// panel.
void GodbeastInfoUI::OnClose() {
    SkillTipTpye1::OnHideTip();
}

void TipGodBeastWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/HeroIcon", "UIRes/SkillIcon", "UIRes/GodBeastIcon"}) AddPackage(package);
    BuildTip("UIRes/CommonTools", "GodbeastInfo");
}

void TipGodBeastWindow::SetData(EventArgs* args) {
    auto* given = As<ItemTipArgs>(args);
    // Arguments or items of another kind leave the window as it is.
    auto* item = given ? dynamic_cast<GodBeastData*>(given->itemData.Get()) : nullptr;
    auto* pane = dynamic_cast<GodbeastInfoUI*>(ContentPane());
    // Init takes a GodBeast, so one is made from the item's record. The Ref parameter holds it
    // during the call, and the icon's own Ref after that.
    if (item && pane) pane->Init(new GodBeast(*item->beastInfo));
}

}  // namespace Orvane

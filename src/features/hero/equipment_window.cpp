/*
 * Shows one hero's equipment beside the bag as a page of its own, leaving the wearing, selling and
 * bag work to a HeroEquipPanel. OnInit builds the page and then the panel, OnShown sends the
 * server's replies on to the panel, and InitData picks the hero and opens the panel. What is drawn
 * goes through Redraw, which looks the hero up again from the GUID in shown, so the page holds no
 * hero that could grow stale.
 */
#include "hero/equipment_window.h"

#include <algorithm>

#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "engine/script/class.h"
#include "hero/hero_develop_window.h"
#include "hero/hero_equip_panel.h"
#include "toolkit/graph.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr Vec2 feet{643, 610};

}  // namespace

EquipmentWindow::EquipmentWindow() = default;
EquipmentWindow::~EquipmentWindow() = default;

void EquipmentWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroDevelopWindow"}) AddPackage(package);
    Build("UIRes/EquipmentWindow", "EquipmentWindow");
    // The panel takes its components out of the built page, so this has to follow Build. OnShown
    // hands out the raw pointer and needs the panel to exist by then.
    gear = std::make_unique<HeroEquipPanel>(*this, Get<Component>("equipPage"), Get<Component>("bag"), Get<Component>("equipSellWindow"));
    OnTap("ReturnButton", &EquipmentWindow::OnBack, "OnBack");
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::GoldId);
}

void EquipmentWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &EquipmentWindow::OnBack));
    events.On(MessageDefine::OnEquipEquipRet, gear.get(), &HeroEquipPanel::OnWorn, "EquipmentWindow.OnEquipEquipRet");
    events.On(MessageDefine::OnUnEquipEquipRet, gear.get(), &HeroEquipPanel::OnTakenOff, "EquipmentWindow.OnUnequipEquipRet");
    events.On(MessageDefine::OnLevelEquipRet, this, &EquipmentWindow::Redraw, "EquipmentWindow.OnLevelEquipRet");
    events.On(MessageDefine::OnSellEquipRet, gear.get(), &HeroEquipPanel::OnSold, "EquipmentWindow.OnSellEquipRet");
    events.On(MessageDefine::OnBuyEquipBagExternRefreshUI, gear.get(), &HeroEquipPanel::OnExtended, "EquipmentWindow.RefreshEquipCount");
    events.On(MessageDefine::Synchronization_UI, this, &EquipmentWindow::OnSynchronised, "EquipmentWindow.QuickRefresh");
}

/// Without a hero nothing changes; a new page begins with the player's best one.
void EquipmentWindow::InitData(EventArgs* args) {
    if (auto* given = As<EquipmentWindowArgs>(args); given && given->hero) shown = given->hero->GetGUID();
    gear->Close();
    gear->Open();
    Redraw();
}

Ref<NormalHero> EquipmentWindow::Hero() const {
    const auto& roster = ServerData<ServerHeroData>();
    const auto& all = roster.GetNormalHeroList();
    Ref<NormalHero> hero = roster.GetNormalHero(shown);
    auto better = [](const auto& a, const auto& b) { return NormalHero::OrderDes(*a, *b) < 0; };
    return hero || all.empty() ? hero : *std::ranges::min_element(all, better);
}

void EquipmentWindow::Redraw() {
    Ref<NormalHero> hero = ContentPane() ? Hero() : nullptr;
    if (!hero) return;
    Get<HeroHead>("heroIcon")->Init(hero);
    Get("name")->SetText(hero->heroMain ? LocalizedDataTool::GetString(hero->heroMain->name) : "");
    gear->Show(hero);
    std::string now = std::to_string(hero->GetConfigId()) + "/" + std::to_string(hero->GetFashionId());
    // The figure is rebuilt only when its key changes: hero 1001 in fashion 5 gives "1001/5", and
    // a redraw after an equipment change finds the same key and leaves the figure alone.
    if (hero->heroMain && std::exchange(figure, now) != now)
        HeroDevelopWindow::ShowFigure(*Get<Graph>("heroSpine"), feet, *hero->heroMain, hero->GetFashionId(),
                                      HeroDevelopWindow::figureScale);
}

void EquipmentWindow::React(const std::vector<std::string>& animations) {
    HeroDevelopWindow::React(*Get<Graph>("heroSpine"), animations);
}

void EquipmentWindow::OnSynchronised() {
    gear->OnSynchronised();
    Redraw();
}

void EquipmentWindow::OnBack() {
    // The panel may use up the step back for itself; the page is left once it has nothing more to
    // close.
    if (!gear->Back()) UIManager::Instance()->OpenBackWindowPage(this);
}

SCRIPT_ARGS_OF(WinPageArgs, EquipmentWindowArgs, hero)

}  // namespace Orvane

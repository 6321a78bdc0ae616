/*
 * Asks the player before heroes are used up. Each of the two warning functions collects the heroes
 * concerned, together with the answers, into one argument. Ask opens the window with it, or goes
 * straight on with the last answer when no hero is concerned. The window keeps the argument until
 * a button picks one of its two stored answers.
 */
#include "hero/feeding_window.h"

#include "data/equip/equip_tables.h"
#include "data/equip/server_equip_data.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

void Ask(std::shared_ptr<WarningHeroEquiReplaceWindowArg> args, const FeedingAnswer& otherwise) {
    if (!args->deveHeros.empty()) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroEquiReplaceWindow, args);
    else if (otherwise) otherwise();
}

}  // namespace

void ShowHeroRareWarning(const FedHeroes& feedHeros, FeedingAnswer confirm, FeedingAnswer cancel, FeedingAnswer otherwise) {
    constexpr int skillHelper = 2, ordinary = 5;
    auto args = std::make_shared<WarningHeroEquiReplaceWindowArg>();
    args->isEquip = false;
    args->confirmCall = std::move(confirm);
    args->cancelCall = std::move(cancel);
    // A hero of special type 2 counts whatever the quality; others count from quality 6, since 5
    // is still ordinary. Heroes without a table row are passed over.
    for (const Ref<NormalHero>& hero : feedHeros)
        if (hero->heroMain && (hero->heroMain->specialHerotype == skillHelper || hero->heroMain->colorQuality > ordinary)) args->deveHeros.push_back(hero);
    Ask(args, otherwise);
}

void ShowHeroEquiReplaceWarning(const FedHeroes& feedHeros, FeedingAnswer destroy, FeedingAnswer uninstall, FeedingAnswer otherwise) {
    auto args = std::make_shared<WarningHeroEquiReplaceWindowArg>();
    args->confirmCall = std::move(destroy);
    args->cancelCall = std::move(uninstall);
    for (const Ref<NormalHero>& hero : feedHeros) {
        auto worn = hero->Equips();
        if (worn.empty()) continue;
        args->deveHeros.push_back(hero);
        // Adds up the gold for taking off every worn piece. A piece without a cost row adds
        // nothing.
        for (const Ref<ServerEquipData>& piece : worn)
            if (const auto* cost = Tables::Get<EquipDataSet>().GetLevelUpCost(piece->type, piece->part, piece->star, piece->level)) args->num += cost->dischargecostnum;
    }
    Ask(args, otherwise);
}

void HeroEquiReplaceWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/HeroDevelopWindow", "HeroEquiReplace");
    OnTap("destroy", &HeroEquiReplaceWindow::OnDestroy, "OnDestroy");
    OnTap("uninstall", &HeroEquiReplaceWindow::OnUninstall, "OnUninstall");
    // Closing this way runs neither answer.
    OnTap("btnClose", &HeroEquiReplaceWindow::CloseSelf, "CloseSelf");
}

void HeroEquiReplaceWindow::SetData(EventArgs* args) {
    if (!As<WarningHeroEquiReplaceWindowArg>(args)) return;
    // Shares ownership, so the answers outlive this call. The argument must already be held by a
    // shared_ptr, as Ask makes sure.
    arg = std::static_pointer_cast<WarningHeroEquiReplaceWindowArg>(args->shared_from_this());
    Pages("type")->SetPage(arg->isEquip ? "equi" : "hero");
    // The question about rare heroes leaves the price at 0, so lack of gold does not switch off
    // its second button.
    bool enough = ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId) >= arg->num;
    Get("MoneyNum")->SetText(std::to_string(arg->num));
    Get("MoneyNum")->SetColor(enough ? Color{} : Color{255, 110, 100, 255});
    Get("uninstall")->SetEnabled(enough);
    auto list = Get<List>("heroList");
    list->RemoveChildrenToPool();
    for (const Ref<NormalHero>& hero : arg->deveHeros)
        if (auto* head = dynamic_cast<HeroHead*>(list->AddItemFromPool().Get())) head->Init(hero);
}

void HeroEquiReplaceWindow::OnDestroy() { Answer(&WarningHeroEquiReplaceWindowArg::confirmCall); }
void HeroEquiReplaceWindow::OnUninstall() { Answer(&WarningHeroEquiReplaceWindowArg::cancelCall); }

/// Closes first: the answer may ask the next question with the same window.
void HeroEquiReplaceWindow::Answer(FeedingAnswer WarningHeroEquiReplaceWindowArg::*call) {
    // Copied out before closing, because the next question would replace the argument through
    // SetData.
    auto chosen = arg ? arg.get()->*call : nullptr;
    CloseSelf();
    if (chosen) chosen();
}

}  // namespace Orvane

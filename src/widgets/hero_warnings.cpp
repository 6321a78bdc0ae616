/*
 * Asks before heroes are used up or a bag overflows, and runs the callback that belongs to the
 * chosen button. The Show functions pack the callbacks and figures into shared arguments and open
 * a page; the window's SetData keeps those arguments and fills the layout. Buttons end in Answer,
 * which closes the window and then calls. The close button runs neither callback. Register has to
 * run before a page is opened, since it ties the pages to their window classes.
 */
#include "widgets/hero_warnings.h"

#include "data/equip/equip_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/bag_extend_table.h"
#include "engine/script/class.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/center_row.h"
#include "widgets/hero_heads.h"
#include "widgets/material_check.h"

namespace Orvane {
namespace {

/// What a button means, then the end of the window. The answer may ask the next question.
void Answer(const HeroWarnings::Call& call, EnforceWindow& window) {
    // Keeps the window alive through its own closing, because the button handler that called this
    // belongs to it.
    Ref<EnforceWindow> keep = &window;
    // Closing comes first, as the callback may open the same page with its next question. The
    // callers pass a copy of the callback, made by their `?:`, so it outlives the warningArg that
    // is dropped on closing.
    UIManager::Instance()->CloseEnforceWindow(&window);
    if (call) call();
}

// Shares ownership of the arguments with whoever opened the window, so they last until it closes.
// They must already be held by a shared_ptr, as those made with make_shared here are.
template <class Arg>
std::shared_ptr<Arg> Hold(Arg* given) {
    return std::static_pointer_cast<Arg>(given->shared_from_this());
}

// An amount the player cannot pay turns red and disables its button, so the handlers need not
// compare the gold again.
void ShowPrice(const Ref<Object>& money, const Ref<Object>& button, const std::string& num, bool enough) {
    money->SetText(num);
    money->SetColor(enough ? Color{255, 255, 255} : Color{255, 96, 84});
    button->SetEnabled(enough);
}

}  // namespace

// Rare means specialHerotype 2 or a quality above 5: quality 6 is listed, quality 5 only with that
// type. Null heroes and those without a table row are passed over.
void HeroWarnings::ShowHeroRareWarning(const Heroes& feedHeros, Call confirmCall, Call cancelCall, Call defaultCall) {
    auto args = std::make_shared<WarningHeroEquiReplaceWindowArg>();
    for (const Ref<NormalHero>& hero : feedHeros)
        if (hero && hero->heroMain && (hero->heroMain->specialHerotype == 2 || hero->heroMain->colorQuality > 5))
            args->deveHeros.push_back(hero);
    if (args->deveHeros.empty()) {
        if (defaultCall) defaultCall();
        return;
    }
    // Selects the "hero" page in SetData. The costs stay 0 here, so the price does not stand in
    // the way.
    args->isEquip = false;
    args->confirmCall = std::move(confirmCall);
    args->cancelCall = std::move(cancelCall);
    // The equipment question uses the same page, so one that is still open is closed before the
    // new arguments go in.
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::HeroEquiReplaceWindow);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroEquiReplaceWindow, args);
}

void HeroWarnings::ShowHeroEquiReplaceWarning(const Heroes& feedHeros, Call confirmCall, Call cancelCall, Call defaultCall,
                                              int64_t restCosts) {
    auto args = std::make_shared<WarningHeroEquiReplaceWindowArg>();
    args->restCosts = restCosts;
    for (const Ref<NormalHero>& hero : feedHeros) {
        // Heroes who wear nothing are left out of the list and the price. If nobody remains, there
        // is nothing to ask and defaultCall runs.
        if (!hero || !hero->HasEquip()) continue;
        args->deveHeros.push_back(hero);
        // Sums the discharge cost of each worn piece; one without a price row adds nothing. Pieces
        // at 100 and 250 make 350.
        for (const Ref<ServerEquipData>& piece : hero->Equips())
            if (const auto* prices = Tables::Get<EquipDataSet>().GetLevelUpCost(piece->type, piece->part, piece->star, piece->level))
                args->num += prices->dischargecostnum;
    }
    if (args->deveHeros.empty()) {
        if (defaultCall) defaultCall();
        return;
    }
    args->confirmCall = std::move(confirmCall);
    args->cancelCall = std::move(cancelCall);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroEquiReplaceWindow, args);
}

// Asks without looking into the bag itself: whether there is room is for the caller to decide.
void HeroWarnings::ShowHeroEquiBagExtendWarning(BagType bag, Call confirmCall, Call cancelCall) {
    auto args = std::make_shared<WarningHeroEquiBagExtendWindowArg>();
    args->bagType = bag;
    args->confirmCall = std::move(confirmCall);
    args->cancelCall = std::move(cancelCall);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroEquiBagExtendWindow, args);
}

void HeroWarnings::Register(UIManager& ui) {
    ui.Register<HeroEquiReplaceWindow>(EnforceWindowPage::HeroEquiReplaceWindow);
    ui.Register<HeroEquiBagExtendWindow>(EnforceWindowPage::HeroEquiBagExtendWindow);
    ui.Register<WarningEquipReplaceWindow>(EnforceWindowPage::WarningEquipReplaceWindow);
    // Gives the general icon warning its material check through a hook.
    WarningContainIconWindow::checkMaterial = [](int item, int count) { return CheckMaterialIsFull(item, count, true); };
}

void HeroEquiReplaceWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/WarningWindowA", "HeroEquiReplace");
    // The first button runs confirmCall and the second cancelCall. Here "cancel" is a real choice,
    // the paid one, and not a way out.
    Get("destroy")->SetClick([this](EventContext&) { Answer(warningArg ? warningArg->confirmCall : nullptr, *this); });
    Get("uninstall")->SetClick([this](EventContext&) { Answer(warningArg ? warningArg->cancelCall : nullptr, *this); });
    OnTap("btnClose", &HeroEquiReplaceWindow::CloseSelf, "OnClose");
}

void HeroEquiReplaceWindow::SetData(EventArgs* args) {
    auto* given = As<WarningHeroEquiReplaceWindowArg>(args);
    if (!given) return;
    warningArg = Hold(given);
    // The text shows only the price of keeping the equipment, but the gold has to cover the other
    // costs too: with 350 and 1000, the button needs 1350.
    ShowPrice(Get("MoneyNum"), Get("uninstall"), std::to_string(given->num),
              ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId) >= given->num + given->restCosts);
    Pages("type")->SetPage(given->isEquip ? "equi" : "hero");
    Ref<List> heroes = Get<List>("heroList");
    heroes->FromTop().Fill(given->deveHeros, [](HeroHead& head, const Ref<NormalHero>& hero) { head.Init(hero); });
    CenterRow(*heroes);
}

void HeroEquiBagExtendWindow::OnInit() {
    Build("UIRes/WarningWindowA", "BagFull");
    Get("btnCont")->SetClick([this](EventContext&) { Answer(warningArg ? warningArg->confirmCall : nullptr, *this); });
    Get("btnExtend")->SetClick([this](EventContext&) { Answer(warningArg ? warningArg->cancelCall : nullptr, *this); });
    OnTap("btnClose", &HeroEquiBagExtendWindow::CloseSelf, "OnClose");
}

void HeroEquiBagExtendWindow::SetData(EventArgs* args) {
    auto* given = As<WarningHeroEquiBagExtendWindowArg>(args);
    if (!given) return;
    warningArg = Hold(given);
    auto* hub = ServerDataManager::Instance();
    const GameMessage::summonerInfo* player = hub ? hub->playerData.Record() : nullptr;
    bool heroes = given->bagType == HeroWarnings::BagType::Heroes;
    // Without a player record the bag counts as never extended. Every type except Heroes is read
    // as the equipment bag.
    int extensions = !player ? 0 : heroes ? player->herobag_extendtimes() : player->equipbag_extendtimes();
    // With a maximum of 5, a bag extended 4 times can still grow and one extended 5 times cannot.
    bool grows = extensions < Tables::Get<BagExtendDataSet>().GetMaxExtensions(heroes ? BagKind::Hero : BagKind::Equip);
    Pages("tag")->SetPage(heroes ? "hero" : "equip");
    Pages("extend")->SetPage(grows ? "yes" : "no");
}

void WarningEquipReplaceWindow::OnInit() {
    Build("UIRes/WarningWindowA", "EquiReplace");
    Get("destroy")->SetClick([this](EventContext&) {
        // An id below 0 means that no material is needed. If the check fails, the window still
        // closes, but confirmCall does not run.
        bool enough = warningArg && (warningArg->id < 0 || CheckMaterialIsFull(warningArg->id, warningArg->Count(), true));
        Answer(enough ? warningArg->confirmCall : nullptr, *this);
    });
    Get("uninstall")->SetClick([this](EventContext&) { Answer(warningArg ? warningArg->cancelCall : nullptr, *this); });
    OnTap("btnClose", &WarningEquipReplaceWindow::CloseSelf, "OnClose");
}

void WarningEquipReplaceWindow::SetData(EventArgs* args) {
    auto* given = As<WarningContainIconWindowArg>(args);
    if (!given) return;
    warningArg = Hold(given);
    // Amount and verdict come ready from whoever opened the window; nothing is counted here.
    ShowPrice(Get("MoneyNum"), Get("uninstall"), given->num, given->isEough);
}

SCRIPT_ARGS_OF(WarningWindowArg, WarningHeroEquiReplaceWindowArg, num, restCosts, deveHeros, isEquip)
SCRIPT_ARGS_OF(WarningWindowArg, WarningHeroEquiBagExtendWindowArg, bagType)

}  // namespace Orvane

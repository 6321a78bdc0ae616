/*
 * Shows one piece of equipment and carries out what the player picks for it. EquipTip fills its
 * widgets in Init and sells by itself, while its other buttons run callbacks that EquipTipWindow
 * sets in OnInit. EquipTipWindow::SetData takes the piece and the hero, looks up what the hero
 * wears in that place and puts a second tip beside the first when there is something to compare.
 * Putting on, replacing and taking off only send a request; the window closes when the reply event
 * arrives. TipEquipWindow uses the same layout without setting callbacks.
 */
#include "widgets/equip_tips.h"

#include <array>

#include "data/equip/equip_args.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/client_item_data.h"
#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"
#include "widgets/amounts.h"
#include "widgets/equip_item.h"
#include "widgets/item_tips.h"
#include "widgets/property_item.h"
#include "widgets/suits.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// Null when the table has no row for this type, part, star and level. Selling needs the row for
// its price; replacing and taking off only check that it exists.
const EquipLevelUpCostData* Prices(const ServerEquipData& piece) {
    return Tables::Get<EquipDataSet>().GetLevelUpCost(piece.type, piece.part, piece.star, piece.level);
}

}  // namespace

Ref<EquipTip> EquipTip::Create() {
    return dynamic_cast<EquipTip*>(Package::CreateObject("EquipmentWindow", "EquipTip").Get());
}

void EquipTip::OnConstruct() {
    using Action = std::function<void()> EquipTip::*;
    // Pairs each button with a member and not with a function, so the callback is looked up at the
    // tap and can be set after construction.
    static constexpr std::array<std::pair<const char*, Action>, 4> actions{{{"puton", &EquipTip::onPuton},
                                                                            {"change", &EquipTip::onReplace},
                                                                            {"uninst", &EquipTip::onUninst},
                                                                            {"upgrade", &EquipTip::onUpgrade}}};
    for (auto [button, action] : actions)
        Get(button)->SetClick([this, action](EventContext&) {
            // The function is copied first, because it may close the window that holds this tip.
            if (auto run = this->*action; run && curEquip) run();
        });
    Get("sellButton")->SetClick([this](EventContext&) { QuickOnSell(); });
}

void EquipTip::Init(const Ref<ServerEquipData>& equip, EquipMenu menu, bool replace) {
    curEquip = equip;
    Get("name")->SetText(equip->ShowName());
    Get<EquipItem>("equipItem")->Init(equip);
    Get<PropertyItem>("mainAttr")->Init(equip->mainAttr);
    Get("affixAttr")->SetVisible(equip->affixAttr.has_value());
    if (equip->affixAttr) Get<PropertyItem>("affixAttr")->Init(*equip->affixAttr);
    Ref<Controller> quality = GetController("colorQuality");
    // A quality beyond the controller's pages leaves the page as it was.
    if (equip->ColorQuality() < quality->PageCount()) quality->SetIndex(equip->ColorQuality());
    Get<List>("subAttrList")->Fill(equip->subAttr, [](PropertyItem& line, const EquipAttr& attr) { line.Init(attr); });
    ShowAccessory();
    ShowSuit();
    GetController("menu")->SetIndex(static_cast<int>(menu));
    // A worn piece gives 1 whatever `replace` says; an unworn one gives 2 when it would replace
    // another, otherwise 0. Other menus leave the state alone.
    if (menu == EquipMenu::Actions) GetController("state")->SetIndex(equip->equippedHero ? 1 : replace ? 2 : 0);
}

void EquipTip::ShowAccessory() {
    const EquipMainData* main = curEquip->mainData;
    Ref<Component> block = Get<Component>("jewelryEffect");
    block->SetVisible(main && curEquip->type == static_cast<int>(EquipType::Accessory) && main->accessory_talentid);
    // The block is visible only if the main row was found, so `main` can be used without a test
    // from here on.
    if (!block->Visible()) return;
    block->GetController("Effect")->SetIndex(curEquip->AccessoryActived());
    block->Get("name")->SetText(main->accessory_heroname ? Describe(main->accessory_heroname) : "");
    block->Get("effect")->SetText(Describe(main->accessory_talentDes));
}

void EquipTip::ShowSuit() {
    Ref<List> suits = Get<List>("suitAttrList");
    const EquipSuitData* suit = Tables::Get<EquipDataSet>().equipSuitList.Find(curEquip->suitId);
    // The list gets one line or none, so `suit` is not null where the line is filled. The suit
    // counts as active only on a worn piece: with suitnum1 at 2, one worn part is too few.
    suits->Fill(suit ? 1 : 0, [&](EquipSuitProperty& line, int) {
        line.Init(*suit, curEquip->equippedHero && curEquip->GetEquipedSuitPartNum() >= suit->suitnum1);
    });
}

void EquipTip::QuickOnSell() {
    if (!curEquip) return;
    const EquipLevelUpCostData* prices = Prices(*curEquip);
    const IItem* gold = ItemSetMsgCtrl::GetItemTableData(CommonEnum::GoldId);
    // Without a price nobody can say what the player would get.
    if (!prices || !gold) return UIManager::Instance()->ShowPopWarningByIndex("EQUIP_NO_PRICE");
    auto question = std::make_shared<WarningContainIconWindowArg>();
    question->isSell = true;
    question->id = gold->GetItemId();
    question->icon = gold->GetIcon();
    question->num = Grouped(prices->sellnum);
    question->text = LocalizedDataTool::GetStringWithFormat("EQUIP_QUICKSELL_CONFIRM", Describe(gold->GetName()));
    // Holds a reference to the tip, as the question may stay open longer than the window that
    // asked it.
    question->confirmCall = [tip = Ref<EquipTip>(this)] { tip->OnSell(); };
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PropsConfirmationWindow);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PropsConfirmationWindow, question);
}

void EquipTip::OnSell() {
    SendMsgSellEquip(std::array{curEquip->guid});
    // Told right after sending, without waiting for the server's reply; EquipTipWindow closes
    // itself on this.
    if (auto run = onQuickOnSell) run();
}

void EquipTipWindow::OnInit() {
    AddPackage("UIRes/EquipIcon");
    AddPackage("UIRes/HeroIcon");
    BuildTip("UIRes/EquipmentWindow", "EquipTipWindow");
    curEquipTip = Get<EquipTip>("curEquip");
    // SetData moves the tip aside for some pieces and needs the layout's own position to bring it
    // back.
    initPos = curEquipTip->Position();
    curEquipTip->onPuton = [this] { OnPuton(); };
    curEquipTip->onReplace = [this] { OnReplace(); };
    curEquipTip->onUninst = [this] { OnUninst(); };
    curEquipTip->onUpgrade = [this] { OnUpgrade(); };
    curEquipTip->onQuickOnSell = [this] { CloseSelf(); };
}

void EquipTipWindow::OnShown() {
    TipWindow::OnShown();
    for (auto event : {MessageDefine::OnEquipEquipRet, MessageDefine::OnUnEquipEquipRet})
        events.On(event, this, &EquipTipWindow::CloseSelf, "EquipTipWindow.OnEquipChanged");
}

void EquipTipWindow::OnHide() {
    TipWindow::OnHide();
    // The member is emptied before the button is touched, so the button is let go and unselected
    // once.
    if (auto button = std::exchange(curEquipBtn, nullptr)) button->SetSelected(false);
}

void EquipTipWindow::SetData(EventArgs* args) {
    auto* given = As<EquipTipWindowArgs>(args);
    if (!given || !given->equip) return;
    curEquip = given->equip;
    curHero = given->hero;
    // The same button may open the window again and then keeps its selection; another one releases
    // the first.
    if (curEquipBtn && !(curEquipBtn == given->btn)) curEquipBtn->SetSelected(false);
    curEquipBtn = given->btn;

    Ref<ServerEquipData> worn = !curEquip->equippedHero && curHero ? curHero->GetEquip(curEquip->type, curEquip->part) : nullptr;
    if (worn && !comparedEquipTip) {
        comparedEquipTip = EquipTip::Create();
        if (comparedEquipTip) ContentPane()->AddChild(comparedEquipTip);
    }
    // Runs without a worn piece too, since a tip made for an earlier piece would otherwise stay
    // visible.
    if (comparedEquipTip) {
        comparedEquipTip->SetVisible(worn != nullptr);
        comparedEquipTip->SetPosition(Get("equipPos")->Position());
        if (worn) comparedEquipTip->Init(worn, EquipMenu::Compared);
    }
    // Aside when there is a worn piece to compare, or for an unworn piece shown without a hero and
    // not as a reward. A worn piece, or one for an empty place on the hero, stays at initPos.
    bool aside = worn || (!curEquip->equippedHero && !curHero && !given->isSecretShow);
    curEquipTip->SetPosition(aside ? Get("equipPos2")->Position() : initPos);
    curEquipTip->Init(curEquip, given->menu, worn != nullptr);
    // A reward waits for an answer.
    isProtectWindow = given->isSecretShow;
    // Has to come after Init, which sets the same controller when the menu is Actions.
    if (isProtectWindow) curEquipTip->GetController("state")->SetPage("reward");
}

void EquipTipWindow::OnClickBackButton(EventContext& context) {
    if (!isProtectWindow) TipWindow::OnClickBackButton(context);
}

void EquipTipWindow::OnPuton() {
    if (curEquip->equippedHero) return UIManager::Instance()->ShowPopWarningByIndex("EQUIP_EQUIPED");
    if (curHero) SendMsgEquipEquip(curEquip->guid, curHero->GetGUID(), OptEquipType::Equip);
}

void EquipTipWindow::OnReplace() {
    if (!curHero) return;
    // With nothing worn in that place, the price row of the new piece is looked up instead.
    Ref<ServerEquipData> worn = curHero->GetEquip(curEquip->type, curEquip->part);
    if (Prices(worn ? *worn : *curEquip)) SendMsgEquipEquip(curEquip->guid, curHero->GetGUID(), OptEquipType::Unequip);
}

void EquipTipWindow::OnUninst() {
    if (Prices(*curEquip)) SendMsgUnEquipEquip(curEquip->guid, curEquip->equippedHero);
}

void EquipTipWindow::OnUpgrade() {
    // Made before closing, so that the piece is passed on whatever closing does to this window.
    auto args = std::make_shared<EquipStrengthWindowArgs>(curEquip);
    CloseSelf();
    UIManager::Instance()->GoToPage(WindowPage::EquipmentStrengthenWindow, args);
}

void TipEquipWindow::OnInit() {
    AddPackage("UIRes/EquipIcon");
    BuildTip("UIRes/EquipmentWindow", "EquipTipWindow");
}

void TipEquipWindow::SetData(EventArgs* args) {
    auto* given = As<ItemTipArgs>(args);
    auto* item = given ? dynamic_cast<EquipItemData*>(given->itemData.Get()) : nullptr;
    // The tip gets its own ServerEquipData built from the item's data. If any link is absent, the
    // tip is left as it is.
    if (item && item->equipInfo) Get<EquipTip>("curEquip")->Init(new ServerEquipData(*item->equipInfo), EquipMenu::Information);
}

SCRIPT_ARGS(EquipTipWindowArgs, equip, hero, menu, btn, isSecretShow)

}  // namespace Orvane

/*
 * Fills the hero's equipment slots, attributes and suit effects, and keeps the equipment bag
 * beside them in step. A tap on a filled slot and a tap in the bag both end in OnPiece, which
 * opens the tip window and notes in wearing the slot that the piece belongs to. When the server's
 * answer arrives, OnWorn has the page redrawn and uses wearing to place the effect. Selling is a
 * page of the parent's "bagtype" controller; IsSelling reads it, so no separate flag can disagree
 * with the screen.
 */
#include "hero/hero_equip_panel.h"

#include "data/common_args.h"
#include "data/equip/equip_tables.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "hero/bag_room.h"
#include "hero/hero_info_panel.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/equip_bag.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"
#include "widgets/suits.h"

namespace Orvane {
namespace {

// The order is the page index of the bag's "bag" controller, so these can't be rearranged on their
// own.
enum BagPage { ByPart, BySuit, Accessories };
const std::vector<std::string> pleased{"b", "c", "d", "e"};  ///< what a hero does who dresses
std::string SlotName(int place) {
    return "EquipmentColumn" + std::to_string(place);
}

}  // namespace

// The base class has already taken the pane when sale is built, so sale and the body must use
// this->pane; the parameter has been moved from.
HeroEquipPanel::HeroEquipPanel(HeroPage& page, Ref<Component> pane, Ref<Component> bagPane, Ref<Component> salePane)
    : HeroPanel(page, std::move(pane)), bag(std::move(bagPane)), sale(page.Self(), std::move(salePane), this->pane, [this] { Back(); }) {
    for (int slot = 0; slot < places; ++slot) OnTap(Get(SlotName(slot)), "OnClickHeroEquip", [this, slot] { OnPlace(slot); });
    Bag()->order = ServerEquipData::PartCompareAsc;
    Bag()->onShelves = true;
    Bag()->onSelectEquip = [this](const Ref<ServerEquipData>& piece) { OnPiece(piece); };
    bag->Get<Button>("showHero")->On(UIEvent::Changed).Add(EventCallback([this](EventContext&) {
        bool worn = bag->Get<Button>("showHero")->Selected();
        Bag()->SetContainEquipped(worn);
        UIManager::Instance()->ShowPopWarningByIndex(worn ? "EQUIP_EQUIPED_SHOW_OPEN" : "EQUIP_EQUIPED_SHOW_CLOSE");
    }));
    OnTap(bag->Get("addButton"), "OnClickExtrenEquipBag", [] { ExtendBag(BagKind::Equip); });
    OnTap(bag->Get("SellButton"), "OnOpenSell", [this] {
        this->pane->Parent()->GetController("bagtype")->SetPage("sell");
        sale.Open();
    });
}

Ref<EquipBag> HeroEquipPanel::Bag() const {
    return bag->Get<EquipBag>("n95");
}

void HeroEquipPanel::Open() {
    Bag()->Init();
}

void HeroEquipPanel::Close() {
    sale.Close();
    pane->Parent()->GetController("bagtype")->SetPage("bag");
}

bool HeroEquipPanel::IsSelling() const {
    return pane->Parent()->GetController("bagtype")->Page() == "sell";
}

// True means the step back was used up by leaving the sale; false leaves it to the caller.
bool HeroEquipPanel::Back() {
    if (!IsSelling()) return false;
    Close();
    page.Redraw();
    return true;
}

void HeroEquipPanel::Show(const Ref<NormalHero>& hero) {
    // Slots count from 0 but GetArmor from 1, so slot 0 shows GetArmor(1).
    for (int slot = 0; slot < places; ++slot)
        Get<EquipItem>(SlotName(slot))->Init(slot == EquipBag::accessory ? hero->GetAccessory(1) : hero->GetArmor(slot + 1));
    ShowAttributes(*pane, std::as_const(*hero).Attr());
    std::vector<const EquipSuitData*> suits;
    // A suit is entered once for each set that works: one with sets = 2 gives two lines. A suit
    // without a table row is left out.
    for (auto [suit, sets] : hero->GetAllSuitEffect())
        if (const EquipSuitData* row = Tables::Get<EquipDataSet>().equipSuitList.Find(suit)) suits.insert(suits.end(), sets, row);
    Get<List>("suitPropertyList")->Fill(suits, [](HeroSuitProperty& line, const EquipSuitData* suit) { line.Init(*suit); });
    Bag()->Refresh();
    ShowCount();
}

void HeroEquipPanel::ShowCount() {
    const auto& owned = ServerData<ServerBagData>();
    bag->Get("NumShow")->SetText(std::to_string(owned.EquipCount()) + "/" + std::to_string(owned.GetCurEquipBagCount()));
    bag->Get("NumShow")->SetColor(owned.CheckEquipsBag() ? Color{255, 110, 100, 255} : Color{});
}

/// What is worn there, or else what could be.
void HeroEquipPanel::OnPlace(int place) {
    // An empty slot turns the bag to the matching page and part instead of opening a tip.
    if (Ref<ServerEquipData> worn = Get<EquipItem>(SlotName(place))->Equip()) return OnPiece(worn);
    Bag()->GetController("bag")->SetIndex(place == EquipBag::accessory ? Accessories : ByPart);
    Bag()->SetSelectPart(place);
}

void HeroEquipPanel::OnPiece(const Ref<ServerEquipData>& piece) {
    if (!page.Hero()) return;
    // Turns type and part, both counted from 1, into a slot from 0: type 1 part 1 gives 0, type 1
    // part 6 gives 5, type 2 part 1 gives 6.
    wearing = piece->type * 6 + piece->part - 7;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                                             std::make_shared<EquipTipWindowArgs>(piece, page.Hero(), EquipMenu::Actions));
}

void HeroEquipPanel::OnWorn(EventArgs* args) {
    // Comes before the early return, because the slots must be drawn anew even when the pane is
    // hidden or the news is about fed heroes.
    page.Redraw();
    // Heroes who were fed have left their equipment: that isn't news of this hero.
    if (auto* fed = As<BoolArg>(args); (fed && fed->boolValue) || !pane->Shown()) return;
    UIManager::Instance()->ShowPopWarningByIndex("EQUIP_WEAR");
    page.React(pleased);
    if (wearing < 0 || wearing >= places) return;
    auto place = Get<Graph>("wearPos");
    // Taking the slot out of wearing resets it to -1, so a later answer without a newly opened
    // piece shows no effect.
    Ref<Object> slot = Get(SlotName(std::exchange(wearing, -1)));
    place->SetPosition(slot->Position() + slot->Size() * 0.5f);
    UITool::CreatEffect(*place, "ui_juexing_hecheng_boom_xiao", 1);
}

void HeroEquipPanel::OnTakenOff() {
    page.Redraw();
    if (!pane->Shown()) return;
    UIManager::Instance()->ShowPopWarningByIndex("EQUIP_UNINSTALL");
    page.React(pleased);
}

void HeroEquipPanel::OnSold() {
    page.Redraw();
    // The sale panel gives its own answer while it is open; otherwise a short message does.
    if (IsSelling()) sale.OnSold();
    else UIManager::Instance()->ShowPopWarningByIndex("EQUIP_SELL_SUCCESS");
}

void HeroEquipPanel::OnSynchronised() {
    if (IsSelling()) sale.Refresh();
}

void HeroEquipPanel::OnExtended() {
    UIManager::Instance()->ShowPromptByDesId("BAG_EQUIP_PROMPT", {std::to_string(ServerData<ServerBagData>().GetCurEquipBagCount())});
    page.Redraw();
}

}  // namespace Orvane

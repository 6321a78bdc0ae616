/*
 * Draws items as icons, with a component for each kind of item. IconBase::Fill and Create choose
 * the component through GetResource; Init then stores the data and calls the virtual Show, where
 * each kind sets its own picture and marks. ItemIcon stands apart: it works from an item id and
 * can show progress towards a needed amount. CommonItemList turns ids or rewards into item data
 * and fills the list for its layout. Icons can be filled again, so most parts are set in both
 * directions.
 */
#include "widgets/item_icons.h"

#include <algorithm>
#include <sstream>

#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/hero/fashion_tables.h"
#include "data/item/drop_tables.h"
#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "protocol/shared.pb.h"
#include "toolkit/image.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/quality_frame.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

// Item types as GetItemType returns them. Types without a name here fall to the default component.
constexpr int heroCard = 40, heroPiece = 41, fashion = 43, beastCard = 45, equipment = 50, buff = 70;

}  // namespace

// Picks one name from a comma-separated constant by reading quality + 1 entries and keeping the
// last: from "a,b,c", quality 1 reads "a", then "b". A quality beyond the list or below 0 gives an
// empty string.
std::string QualityFrame(int quality) {
    std::istringstream names(ConstantDataTool::GetStrVal("item_class"));
    std::string name;
    for (int i = 0; i <= quality; ++i)
        if (!std::getline(names, name, ',')) return {};
    return quality < 0 ? "" : UITool::GetItemIcon(name);
}

void IconBase::OnConstruct() {
    // Set once at construction. It reads the data and the flag at the moment of the click, so
    // filling the icon again needs no new handler.
    On(UIEvent::Click).Add(EventCallback([this](EventContext&) {
        if (tip && mData) Tips::Show(mData);
    }));
}

// With null data Show is not called and a click opens no tip.
void IconBase::Init(const Ref<ClientItemData>& data, bool shownum, bool usetip) {
    mData = data;
    tip = usetip;
    if (data) Show(*data, shownum);
}

std::string IconBase::GetResource(int itemtype) {
    switch (itemtype) {
        case heroCard: return "ui://CommonTools/HeroCardIcon";
        // Hero pieces and beast cards share a component; its "type" page tells them apart in
        // IconHeroPieceBeast::Show.
        case heroPiece:
        case beastCard: return "ui://CommonTools/PieceIcon";
        case fashion: return "ui://CommonTools/FashionIcon";
        case equipment: return "ui://CommonTools/EquipCardIcon";
        case buff: return "ui://CommonTools/BuffIcon";
        default: return "ui://CommonTools/ItemIcon2";
    }
}

Ref<IconBase> IconBase::Create(int type) {
    return dynamic_cast<IconBase*>(Package::CreateObject(GetResource(type)).Get());
}

// The second callback chooses the component for each item, so one list can mix kinds. It
// dereferences the item, so the items must not contain null.
void IconBase::Fill(List& list, const ClientRewardListTool::Items& items, bool shownum, bool usetip) {
    list.Fill(
        items, [=](IconBase& icon, const Ref<ClientItemData>& item) { icon.Init(item, shownum, usetip); },
        [](const Ref<ClientItemData>& item) { return GetResource(item->GetItemType()); });
}

// Layouts differ in their controllers and page counts. A missing controller or a page out of range
// is ignored: with five pages, page 7 leaves the present one.
void IconBase::SetPage(const char* controller, int page) {
    Ref<Controller> pages = FindController(controller);
    if (pages && page >= 0 && page < pages->PageCount()) pages->SetIndex(page);
}

void IconBase::ShowFrame(int quality) {
    SetPage("colorQuality", quality);
    if (auto frame = Find<Image>("frame")) frame->SetIcon(QualityFrame(quality));
}

void IconItem::Show(const ClientItemData& data, bool shownum) {
    SetIcon(UITool::GetItemIcon(data.GetIcon()));
    ShowFrame(data.GetQuality());
    Get("num")->SetText(Grouped(data.GetCount()));
    // The count is always written, and shownum decides only whether it is seen.
    Get("num")->SetVisible(shownum);
    Get("title")->SetText(data.GetShowName() ? LocalizedDataTool::GetString(data.GetShowName()) : "");
}

void IconHeroCard::Show(const ClientItemData& data, bool) {
    SetIcon(UITool::GetHeroIcon(data.GetIcon()));
    SetPage("colorQuality", data.GetQuality());
    SetPage("star", data.GetStarLevel());
    SetPage("awake", data.GetIsAwaken());
    Get("level")->SetText(data.GetLevel() ? std::to_string(data.GetLevel()) : "");
    // Level 0 means none: the text above is blank and the bar is hidden.
    Get("levelBar")->SetVisible(data.GetLevel() != 0);
    Get("max")->SetVisible(data.GetIsLevelMax());
}

void IconHeroPieceBeast::Show(const ClientItemData& data, bool shownum) {
    SetIcon(UITool::GetHeroIcon(data.GetIcon()));
    SetPage("colorQuality", data.GetQuality());
    SetPage("type", data.GetItemType() == beastCard ? 1 : 0);
    for (const char* text : {"level", "num"}) Get(text)->SetText(std::to_string(data.GetCount()));
    Get("num")->SetVisible(shownum);
}

void IconFashion::Show(const ClientItemData& data, bool) {
    // Comes before the lookup, so the number is hidden even when the card has no row.
    Get("num")->SetVisible(false);
    const HeroFashionCardTableData* card = Tables::Get<HeroFashionDataSet>().HeroFashionCardList.Find(data.GetItemId());
    if (!card) return;
    SetIcon(UITool::GetFashionPic(std::to_string(card->icon)));
    ShowFrame(data.GetQuality());
}

void IconEquipCard::Show(const ClientItemData& data, bool) {
    const EquipCardData* card = Tables::Get<EquipDataSet>().equipCardList.Find(data.GetItemId());
    const EquipMainData* main = card ? card->Main() : nullptr;
    // The picture of a suit is named by its id plus 100: suit 3 uses "103". A piece without a suit
    // clears what an earlier one left.
    Get<Image>("equiTips")->SetIcon(main && main->suitid ? UITool::GetEquipIcon(std::to_string(main->suitid + 100)) : "");
    SetIcon(UITool::GetEquipIcon(data.GetIcon()));
    SetPage("colorQuality", data.GetQuality());
    SetPage("star", data.GetStarLevel());
    Get("level")->SetText(std::to_string(data.GetLevel()));
    for (const char* part : {"level", "levelBar"}) Get(part)->SetVisible(data.GetLevel() != 0);
}

void IconBuff::Show(const ClientItemData& data, bool) {
    const DropBuffConfigTableData* row = Tables::Get<DropBuffDataSet>().DropBuffConfigList.Find(data.GetItemId());
    // The pages need no table row, so they are set before the check; the pictures follow only for
    // a known buff.
    SetPage("type", 1);
    SetPage("colorQuality", data.GetQuality());
    if (!row) return;
    SetIcon(UITool::GetPublicRes(data.GetIcon()));
    Get("corner")->SetIcon(UITool::GetPublicRes(row->pic2));
}

void CommonIcon::Init(const Ref<ClientItemData>& data, bool showNum, bool showTips) {
    // The data must not be null here, because its type is read before IconBase::Init could check
    // it. The chosen word names both the controller's page and the child to fill.
    int type = data->GetItemType();
    const char* kind = type == heroCard ? "hero" : type == heroPiece ? "piece" : "item";
    GetController("type")->SetPage(kind);
    Ref<IconBase> icon = Get<IconBase>(kind);
    icon->Init(data, showNum, showTips);
}

Ref<ItemIcon> ItemIcon::Create() {
    return dynamic_cast<ItemIcon*>(Package::CreateObject("ui://CommonTools/ItemIcon").Get());
}

void ItemIcon::Init(int item, int64_t showNum, int64_t needNum, bool needBar) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    // An unknown id leaves the icon and itemId as they were.
    if (!row) return;
    itemId = item;
    int type = ItemSetMsgCtrl::GetItemType(item);
    bool hero = type == heroCard || type == heroPiece;
    SetIcon(hero ? UITool::GetHeroIcon(row->GetIcon()) : UITool::GetItemIcon(row->GetIcon()));
    if (auto quality = FindController("colorQuality")) {
        // A quality without a page of its own is moved down by 3 for heroes: with five pages, hero
        // quality 6 shows page 3, while a thing of quality 6 changes nothing.
        if (row->GetQuality() < quality->PageCount()) quality->SetIndex(row->GetQuality());
        else if (hero) quality->SetIndex(row->GetQuality() - 3);
    }
    GetController("kind")->SetPage(hero ? "hero" : "thing");
    // A needed amount takes precedence over the owned one. With the bar this text is hidden, and
    // curNum and aimNum below show both.
    Get("num")->SetText(Grouped(needNum > 0 ? needNum : showNum));
    Get("num")->SetVisible(!needBar);
    auto bar = Get<ProgressBar>("PieceProgress");
    bar->SetVisible(needBar);
    bar->SetMax(static_cast<double>(needNum));
    bar->SetValue(static_cast<double>(showNum));
    GetController("ShowPre")->SetPage(needBar ? "Show" : "Hide");
    // The mark needs the bar, too small an amount and an id that does not end in 1: with 3 of 10,
    // item 1023 gets it and item 1021 does not.
    GetController("GroUp")->SetPage(needBar && showNum < needNum && item % 10 != 1 ? "Show" : "Null");
    if (!needBar) return;
    Get("curNum")->SetText(std::to_string(showNum));
    Get("aimNum")->SetText("/" + std::to_string(needNum));
    // Once there is enough, the colour is copied from the aim, which also takes back the red of an
    // earlier filling.
    Get("curNum")->SetColor(showNum < needNum ? Color{255, 90, 80, 255} : Get("aimNum")->GetColor());
}

void ItemIcon::ShowItemMessage() {
    if (const Ref<ClientItemData> item = itemId ? ClientRewardListTool::ShowItem(itemId) : nullptr) Tips::ShowItemTip(item);
}

// The page set by Init is where this is remembered, so the answer is that of the latest filling; a
// layout without the controller gives false.
bool ItemIcon::CanGrow() const {
    auto grow = FindController("GroUp");
    return grow && grow->Page() == "Show";
}

// Call this before filling: ItemGList picks the list by layout, and Clear and Init touch only that
// one.
void CommonItemList::SetLayoutType(Layout newLayout) {
    layout = newLayout;
    GetController("type")->SetPage(layout == Layout::Horizontal ? "Horizontal" : "Vertical");
}

Ref<List> CommonItemList::ItemGList() const {
    return Get<List>(layout == Layout::Horizontal ? "itemListHorizontal" : "itemListVertical");
}

void CommonItemList::Clear() {
    ItemGList()->RemoveChildrenToPool();
}

void CommonItemList::Init(const std::vector<int>& items, bool showNum) {
    ClientRewardListTool::Items shown;
    for (int item : items) shown.push_back(ClientRewardListTool::ShowItem(item));
    IconBase::Fill(*ItemGList(), shown, showNum, true);
}

void CommonItemList::Init(const GameMessage::rewardsInfo& rewards, bool showNum) {
    IconBase::Fill(*ItemGList(), ItemsOf(rewards), showNum, true);
    // Only the vertical layout is centred, within the width of the whole component.
    if (layout == Layout::Vertical) CenterRow(*ItemGList(), 0, Width());
}

// The order is fixed: items first, then heroes, then beasts.
ClientRewardListTool::Items ItemsOf(const GameMessage::rewardsInfo& rewards) {
    auto items = ClientRewardListTool::GetShowItemList(rewards.items());
    for (const auto& hero : rewards.heroes()) items.push_back(ClientRewardListTool::ShowItem(hero));
    for (const auto& beast : rewards.godbeasts()) items.push_back(ClientRewardListTool::ShowItem(beast));
    return items;
}

// Built during static initialisation, so scripts get this Fill without a call from elsewhere. It
// always shows numbers and tips.
static const auto iconBinding = ScriptModule("IconBase")
                                    .Function(
                                        "Fill", +[](List& list, const std::vector<int>& ids, const std::vector<int>& counts) {
                                            // A missing count becomes 0: ids 5, 6, 7 with the
                                            // single count 2 give 2, 0, 0. Counts beyond the ids
                                            // are ignored.
                                            std::vector<RewardItem> items;
                                            for (size_t i = 0; i < ids.size(); ++i)
                                                items.push_back({ids[i], i < counts.size() ? counts[i] : 0});
                                            IconBase::Fill(list, ClientRewardListTool::GetShowItemList(items), true, true);
                                        });

}  // namespace Orvane

/*
 * Fills the tip windows for items, costumes, stamina and short texts. Each SetData casts its
 * arguments to the type it knows and returns before touching the window when that gives null. The
 * item tip gathers name, description and access words by item type, then picks the icon and pages
 * to match. The costume tip fills the same layout from the costume tables and adds the way to get
 * it. The stamina tip keeps two counters, and the end of the nearer one calls Refresh, which reads
 * the player's data again and replaces both.
 */
#include "widgets/item_tips.h"

#include <algorithm>
#include <charconv>

#include "data/activity/activity_table.h"
#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/equip/server_equip_data.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/client_item_data.h"
#include "data/item/drop_tables.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/mission/mission_table.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// The casts find out which table the row comes from. A null row fails each of them and gives an
// empty text, as does a row of another table, and SetData then turns the access page to "no".
std::string Access(const IItem* row) {
    if (auto* material = dynamic_cast<const MaterialTableData*>(row)) return Describe(material->access);
    if (auto* currency = dynamic_cast<const CurrencyTableData*>(row)) return Describe(currency->access);
    if (auto* box = dynamic_cast<const DropBoxTableData*>(row)) return Describe(box->access);
    return {};
}

struct Words {
    std::string name, description, access;
};

/// Armour is explained by its suit, an accessory by what it does in the right hands.
Words OfEquipment(int item) {
    const EquipCardData* card = Tables::Get<EquipDataSet>().equipCardList.Find(item);
    const EquipMainData* main = card ? card->Main() : nullptr;
    // Without a card or its main row all three words are empty, and they still replace those of
    // the item.
    if (!main) return {};
    std::string part = LocalizedDataTool::GetEquip(main->equiptype, main->equippart);
    // A suit found by its id makes the piece armour: its name is the suit's name followed by the
    // part's. Without a suit the piece is taken for an accessory, which has no access words.
    if (const EquipSuitData* suit = Tables::Get<EquipDataSet>().equipSuitList.Find(main->suitid))
        return {Describe(suit->suitnamedes) + part,
                LocalizedDataTool::GetStringWithFormat("EQUIP_SUIT_PROPERTY", suit->suitnum1, Describe(suit->suit1_skill_des)),
                Describe(suit->access)};
    return {part, Describe(main->accessory_talentDes), ""};
}

// Goes from the card's row to the beast's row in the hero table. A gap at either step gives an
// empty name.
std::string BeastName(int card) {
    const GodbeastCardData* row = Tables::Get<GodbeastDataSet>().GodbeastCardList.Find(card);
    const HeroMainTableData* beast = row ? Tables::Get<HeroDataSet>().heroMainlist.Find(row->godbeastID) : nullptr;
    return beast ? Describe(beast->name) : "";
}

/// Which icon of the tip shows an item of this kind, and the tip's page for it.
struct Look {
    const char* icon;
    // Set by index on the "type" controller, so these numbers depend on the order of the pages in
    // the layout.
    int page;
};
// Fragments and god beast cards share one icon but not one page. Types not named here are shown as
// plain items.
Look LookOf(int itemType) {
    switch (itemType) {
        case GameMessage::ITEM_TYPE_HERO_FRAGMENT: return {"PieceIcon", 1};
        case GameMessage::ITEM_TYPE_EQUIPMENT: return {"EquipIcon", 2};
        case GameMessage::ITEM_TYPE_GODBEAST_CARD: return {"PieceIcon", 3};
        case GameMessage::ITEM_TYPE_BUFF: return {"buff", 4};
        default: return {"ItemIcon", 0};
    }
}

}  // namespace

// TipFashionWindow inherits this, so both windows are built from the same component and their
// SetData must agree with the same children and controllers.
void TipItemWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture"}) AddPackage(package);
    BuildTip("UIRes/CommonTools", "MaterialTip");
}

void TipItemWindow::SetData(EventArgs* args) {
    auto* given = As<ItemTipArgs>(args);
    if (!given || !given->itemData) return;
    const ClientItemData& item = *given->itemData;
    int id = item.GetItemId(), type = item.GetItemType();
    Words words{Describe(item.GetName()), Describe(item.GetDes()), Access(item.GetItem())};
    // A god beast card changes only its name, while equipment replaces all three words.
    if (type == GameMessage::ITEM_TYPE_GODBEAST_CARD) words.name = BeastName(id);
    if (type == GameMessage::ITEM_TYPE_EQUIPMENT) words = OfEquipment(id);

    Look look = LookOf(type);
    // The last argument turns off the icon's own tip, as this window already is that tip.
    Get<IconBase>(look.icon)->Init(given->itemData, false, false);
    Pages("type")->SetIndex(look.page);
    Get("name")->SetText(words.name);
    Get("description")->SetText(words.description);
    Get("access")->SetText(words.access);
    int64_t held = ServerData<ServerBagData>().GetItemCount(id);
    // Pieces of equipment are separate records, so the number held is the count of records with
    // this id: three such pieces give 3.
    if (type == GameMessage::ITEM_TYPE_EQUIPMENT)
        held =
            std::ranges::count(ServerData<ServerBagData>().GetAllEquip(), id, [](const Ref<ServerEquipData>& piece) { return piece->id; });
    Get("num")->SetText(Grouped(held));
    LineUp(*ContentPane(), {"owned", "num"}, 530, 290);
    // The costume tip writes words here and takes page 1 of "godebeast"; an item has neither.
    Get("tips")->SetText("");
    Pages("access")->SetPage(words.access.empty() ? "no" : "yes");
    Pages("godebeast")->SetIndex(0);
}

void TipFashionWindow::SetData(EventArgs* args) {
    auto* given = As<ItemTipArgs>(args);
    if (!given || !given->itemData) return;
    int id = given->itemData->GetItemId();
    const auto& tables = Tables::Get<HeroFashionDataSet>();
    const HeroFashionMainTableData* fashion = tables.HeroFashionMainList.Find(id);
    const HeroFashionCardTableData* card = tables.HeroFashionCardList.Find(id);
    // The first row gives the name, description and way, the second the picture and the words for
    // a costume not yet owned. Both are needed before anything is written.
    if (!fashion || !card) return;
    Pages("type")->SetIndex(0);
    Pages("godebeast")->SetIndex(1);
    Get("name")->SetText(Describe(fashion->fashionname));
    Get("description")->SetText(Describe(fashion->des));
    bool owned = ServerData<ServerHeroSkinData>().HaveFashion(id);
    Get("tips")->SetText(owned ? LocalizedDataTool::GetString("SKIN_AGAIN") : Describe(card->pagetype));
    Ref<IconItem> icon = Get<IconItem>("ItemIcon");
    icon->Init(given->itemData, false, false);
    // Comes after Init, so that the costume's picture is the one that stays.
    icon->SetIcon(UITool::GetFashionPic(std::to_string(card->icon)));
    ShowWay(*fashion);
}

// In "3400012:2003" the text 3400012 comes first, and 2003 is looked up as an activity or a
// mission, whose name is appended. Other ways give the text alone.
std::string WayToGet(const HeroFashionMainTableData& fashion) {
    // A text's number, and for some ways what it speaks of: "3400012:2003".
    auto number = [](std::string_view digits) {
        // The value stays 0 when the digits are missing, unreadable or too large, because
        // from_chars then leaves it untouched.
        int value = 0;
        std::from_chars(digits.data(), digits.data() + digits.size(), value);
        return value;
    };
    std::string_view parameter = fashion.parameter;
    if (parameter.empty()) return "";
    size_t colon = parameter.find(':');
    // Without a colon the position is npos, and substr takes the whole parameter.
    std::string words = Describe(number(parameter.substr(0, colon)));
    if (colon == std::string_view::npos) return words;
    int source = number(parameter.substr(colon + 1));
    if (fashion.obtin == static_cast<int>(HeroFashionGetWayEnum::Activity))
        return words + Tables::Get<ActivityDataSet>().GetActiveNameById(source);
    if (fashion.obtin != static_cast<int>(HeroFashionGetWayEnum::Mission)) return words;
    const auto* mission = Tables::Get<MissionDataSet>().MissionList.Find(source);
    return mission ? words + mission->name : words;
}

void TipFashionWindow::ShowWay(const HeroFashionMainTableData& fashion) {
    // The comparison serves as the count: true makes one shop link, false none.
    Get<List>("listSkip")->Fill(fashion.obtin == static_cast<int>(HeroFashionGetWayEnum::ShopBuy), [&fashion](Component& link, int) {
        link.Get("access")->SetText(LocalizedDataTool::GetString("SKIN_SHOP"));
        // The id is copied because the click comes long after this call and its reference to the
        // row.
        link.Get("btnskip")->SetClick([id = fashion.id](EventContext&) {
            UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::TipFashionWindow);
            ResAddComponent::Buy(id);
        });
    });
    // Set first, so that the early returns below leave the access part on this page.
    Pages("access")->SetPage("no");
    auto way = static_cast<HeroFashionGetWayEnum>(fashion.obtin);
    // A shop costume goes on even without a parameter, since its page offers the link instead of
    // words.
    if (fashion.parameter.empty() && way != HeroFashionGetWayEnum::ShopBuy) return;
    std::string words = WayToGet(fashion);
    switch (way) {
        case HeroFashionGetWayEnum::Normal: return;
        case HeroFashionGetWayEnum::ShopBuy: return Pages("access")->SetPage("fashion");
        default: break;
    }
    Get("access")->SetText(words);
    Pages("access")->SetPage(words.empty() ? "no" : "yes");
}

void TipStrengthTimeWindow::OnInit() {
    Build("UIRes/CommonTools", "StrengthTip");
    ContentPane()->OnTouchBegin(Named(&TipStrengthTimeWindow::CloseSelf, "CloseSelf"));
}

void TipStrengthTimeWindow::SetData(EventArgs* args) {
    auto* given = As<TipStrenghArg>(args);
    if (!given) return;
    Ref<Object> tip = Get("StrengthTip");
    // Centres the tip on the given point but keeps its right edge on the stage. On a stage 1000
    // wide, a tip of 300 for x 400 starts at 250; for x 950 it starts at 700 instead of 800.
    float left = std::min(given->rootPos.x - tip->Width() / 2, Stage::Root()->Width() - tip->Width());
    tip->SetPosition(ContentPane()->RootToLocal({left, given->rootPos.y}));
    Refresh();
}

// Runs when the tip opens and again whenever the next portion is due. Until the player's data
// exists it changes nothing.
void TipStrengthTimeWindow::Refresh() {
    auto* hub = ServerDataManager::Instance();
    if (!hub || !hub->playerData.Exists()) return;
    const ServerPlayerData& player = hub->playerData;
    int64_t missing = player.MaxStamina() - player.GetCurrenyCount(CurrencyId::Stamina);
    // Page 1 means full, and stamina above the maximum counts as full too.
    Get<Component>("StrengthTip")->GetController("full")->SetIndex(missing <= 0);
    // Both counters are dropped before the check, so at full stamina Update has nothing left to
    // run.
    next = full = nullptr;
    if (missing <= 0) return;
    // The portion is at least 1 because it divides below.
    int64_t step = ConstantDataTool::GetIntVal("manual_overtime"), each = std::max(1, ConstantDataTool::GetIntVal("manual_overtime_num"));
    int64_t last = player.Record()->laststaminarecover();
    next = std::make_shared<LongTimeCounter>(Get("StrengthTip/NextTimeNum"), TimeDataTool::GetDateTime(last + step), 1.f,
                                             [this] { Refresh(); });
    // The number of steps is rounded up. With 7 missing and 3 for each step, (7 + 2) / 3 gives 3
    // steps after the last recovery.
    full = std::make_shared<LongTimeCounter>(Get("StrengthTip/AllTimeNum"),
                                             TimeDataTool::GetDateTime(last + step * ((missing + each - 1) / each)), 1.f);
}

// Each counter is held by a local copy while it updates, because Refresh resets the members and
// could otherwise destroy the counter in the middle of its own call. The second is read only after
// the first has run, so it is already the new one.
void TipStrengthTimeWindow::Update() {
    // The end of one makes both anew.
    if (auto counter = next) counter->Update();
    if (auto counter = full) counter->Update();
}

void TipCommonWindow::SetData(EventArgs* args) {
    auto* given = As<TipCommonArg>(args);
    if (!given) return;
    // Only the position is converted from the root's space; the offset is added afterwards, in the
    // pane's.
    Get("tipRoot")->SetPosition(ContentPane()->RootToLocal(given->RootPos) + given->Offset);
    Get("tipRoot/text")->SetText(given->Context);
}

SCRIPT_ARGS(TipStrenghArg, rootPos)

}  // namespace Orvane

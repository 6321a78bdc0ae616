/*
 * Draws halidoms at several sizes, from a bare icon to a full description. ShownHalidom carries
 * the data and whether somebody owns it; HalidomItem keeps a copy, which HalidomColumn reads for
 * its tip and HalidomList for its comparison. A list fills its columns by slot, so Compare makes
 * sense only after both lists have been filled. Names, descriptions and level progress all come
 * from ShownHalidom, so the info panel and other panes that use it agree.
 */
#include "secret_area/halidom_widgets.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/server_data.h"
#include "protocol/secret_area.pb.h"
#include "secret_area/halidom_windows.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.1f;

// The rows are keyed by property and level together. Callers have to expect null for a pair that
// the table doesn't hold.
const SecretareaHalidomLevelTableData* LevelRow(const ServerHalidomData& halidom) {
    return Tables::Get<SecretareaDataSet>().GetSecretareaHalidomLevel(halidom.rawData->propertyid, halidom.level);
}

}  // namespace

std::string ShownHalidom::Name() const {
    std::string name = LocalizedDataTool::GetString(halidom.rawData->halidomname);
    return halidom.level > 0 ? name + " +" + std::to_string(halidom.level) : name;
}

std::string ShownHalidom::Description() const {
    return LocalizedDataTool::GetString(halidom.rawData->halidomtext) + GetHalidomAttr(halidom.rawData->propertyid, halidom.level);
}

bool ShownHalidom::IsFull() const {
    // An offered halidom is never full, whatever its level, since nobody has raised it.
    return owned && halidom.level >= halidom.rawData->levelmax;
}

int ShownHalidom::NextLevel() const {
    const SecretareaHalidomLevelTableData* row = LevelRow(halidom);
    return row ? row->nextlevelexp : 0;
}

// --- One halidom

void HalidomItem::Init(const ShownHalidom& halidom, bool equipped) {
    // This copy is what Halidom() returns later, so the caller's value needn't outlive the call.
    shown = halidom;
    const auto& [row, level, exp] = halidom.halidom;
    SetIcon(UITool::GetHalidomIcon(row->halidomicon));
    // The position serves directly as the page index, so the controller's pages have to follow the
    // order of the positions.
    GetController("type")->SetIndex(row->position);
    Get("textLevel")->SetText(level > 0 ? "+" + std::to_string(level) : "");
    SetEquipped(equipped);
}

void HalidomItem::Clear() {
    // An empty value is what tells OnPress and Compare that there is nothing here.
    shown.reset();
    SetIcon("");
    Get("textLevel")->SetText("");
}

void HalidomColumn::OnConstruct() {
    press = std::make_unique<LongPress>(
        *this, holdTime, 0, [this] { OnPress(); }, [this] { OnPressEnd(); });
    Clear();
}

void HalidomColumn::Init(const ShownHalidom& halidom) {
    // The mark belongs to the halidom shown before. Compare has to run again after each Init.
    SetSame(false);
    Item()->SetVisible(true);
    Item()->Init(halidom);
}

void HalidomColumn::Clear() {
    SetSame(false);
    Item()->SetVisible(false);
    Item()->Clear();
}

void HalidomColumn::OnPress() {
    if (!Halidom()) return;
    Ref<HalidomItem> item = Item();
    // The tip gets the item's rectangle in root coordinates, as the window isn't a child of this
    // column.
    auto args = std::make_shared<HalidomTipWindowArgs>(*Halidom(), item->LocalToRoot(Rect{0, 0, item->Width(), item->Height()}));
    tip = Ref<EnforceWindow>(UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HalidomTipWindow, args));
}

// Runs on release and again from Dispose. The weak reference is emptied before closing, so a
// second call finds nothing to close, and a tip that has gone by itself is left alone. The manager
// may already be gone when the UI is torn down.
void HalidomColumn::OnPressEnd() {
    Ref<EnforceWindow> open = tip.Get();
    tip = nullptr;
    if (open && UIManager::Instance()) UIManager::Instance()->CloseEnforceWindow(open.Get());
}

/// The finger may still be there when its window goes.
void HalidomColumn::Dispose() {
    if (!IsDisposed()) OnPressEnd();
    Button::Dispose();
}

// --- Several

std::vector<Ref<HalidomColumn>> HalidomList::Columns() const {
    std::vector<Ref<HalidomColumn>> columns;
    for (const Ref<Object>& child : Get<List>("halidomList")->Children())
        if (Ref<HalidomColumn> column = dynamic_cast<HalidomColumn*>(child.Get())) columns.push_back(column);
    return columns;
}

// The slot counts on past empty places, so what follows keeps its column: a halidom, a gap and
// another halidom in four columns fill the first and the third. Columns beyond the end are
// cleared.
void HalidomList::Show(const std::vector<std::optional<ServerHalidomData>>& halidoms) {
    size_t slot = 0;
    for (const Ref<HalidomColumn>& column : Columns()) {
        if (slot < halidoms.size() && halidoms[slot]) column->Init({*halidoms[slot]});
        else column->Clear();
        ++slot;
    }
}

void HalidomList::Init() {
    Show(ServerData<ServerSecretData>().equipedHalidomList);
}

void HalidomList::Init(const HalidomRecords& box) {
    std::vector<std::optional<ServerHalidomData>> halidoms;
    for (const GameMessage::HalidomData& record : box) halidoms.push_back(ServerHalidomData::Of(record));
    Show(halidoms);
}

// Marks only this list; the other one needs its own call the other way round. The slot doesn't
// matter, so the same halidom in a different column counts too. Curses are left out and stay
// unmarked.
void HalidomList::Compare(const HalidomList& other) {
    auto others = other.Columns();
    for (const Ref<HalidomColumn>& column : Columns()) {
        const auto& mine = column->Halidom();
        if (!mine || mine->halidom.rawData->iscurse) continue;
        column->SetSame(std::ranges::any_of(
            others, [&](const auto& theirs) { return theirs->Halidom() && theirs->Halidom()->halidom.Is(mine->halidom); }));
    }
}

void HalidomAndSkill::Init(const GameMessage::HalidomData& record) {
    GetController("type")->SetPage("halidom");
    auto column = Get<HalidomColumn>("halidomColumn");
    auto halidom = ServerHalidomData::Of(record);
    if (!halidom) return column->Clear();
    // A curse is shown from its table row alone, as something that nobody owns; the record's level
    // and points are dropped.
    if (halidom->rawData->iscurse) column->Init(ShownHalidom::Offered(*halidom->rawData));
    else column->Init({*halidom});
}

void HalidomAndSkill::Init(const ISkill& skill) {
    GetController("type")->SetPage("skill");
    auto icon = Get<SkillIcon>("skillIcon");
    icon->Init(&skill, 0);
    icon->Get("passive")->SetVisible(false);  // where the column shrinks, nobody could read it
    // Captures the plain pointer on purpose: a Ref held by the icon's own handler would keep the
    // icon alive for good.
    icon->SetClick([icon = icon.Get()](EventContext&) { icon->ShowSkillTip(); });
}

// --- In words

void ShowHalidomExp(Component& pane, const ShownHalidom& halidom, bool alsoAtFirst) {
    // Each point gets a cell, and the ones already earned are selected: with 5 needed and 2
    // earned, the first two of five light up. A full halidom gets no cells, nor does one whose
    // level row is missing. At level 0 the "exp" page appears only if alsoAtFirst is set and the
    // halidom is owned.
    int all = halidom.NextLevel();
    bool counts = halidom.owned && (alsoAtFirst || halidom.halidom.level > 0);
    pane.GetController("state")->SetPage(halidom.IsFull() ? "max" : counts ? "exp" : "none");
    pane.Get<List>("listHalidomExp")->Fill(halidom.IsFull() ? 0 : all, [&](Button& cell, int point) {
        cell.SetSelected(point < halidom.halidom.exp);
    });
}

void HalidomInfo::Init(const ShownHalidom& halidom) {
    Get("title")->SetText(halidom.Name());
    Get("des/des")->SetText(halidom.Description());
    ShowHalidomExp(*Get<Component>("cmptHalidomExpList"), halidom, true);
}

void HalidomShopItem::Init(const SecretareaHalidomAndCurseTableData& halidom, bool owned) {
    SetOwned(owned);
    Get<HalidomItem>("halidomItem")->Init(ShownHalidom::Offered(halidom));
    Get<ResourcesComponent>("resourcesComponent")->Init(ServerData<ServerSecretData>().secretarea_battle_moneyid, halidom.price, true);
    Get("name")->SetText(LocalizedDataTool::GetString(halidom.halidomname));
}

}  // namespace Orvane

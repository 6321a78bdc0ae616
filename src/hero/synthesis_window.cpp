/*
 * Shows the recipes and sends the server the one to carry out, with how many times. SetData with a
 * wanted item and a tap on the list both end in Choose, which sets recipe and count; Redraw then
 * fills the pane from those two. OnMake checks what is held and only sends, so new amounts appear
 * when the refresh event calls Redraw.
 */
#include "hero/synthesis_window.h"

#include <algorithm>
#include <charconv>

#include "data/common_args.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

const auto& Recipes() { return Tables::Get<HeroAwakeDataSet>().heroAwakeMaterialList; }
int64_t Held(int item) { return ServerData<ServerBagData>().GetItemCount(item); }
std::string NameOf(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    return row ? LocalizedDataTool::GetString(row->GetName()) : "";
}

}  // namespace

void SynthesisWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/HeroDevelopWindow", "SynthesisWindow");
    OnTap("closeButton", &SynthesisWindow::CloseSelf, "CloseSelf");
    OnTap("btnMore", &SynthesisWindow::OnMore, "OnClickAdd");
    OnTap("btnLess", &SynthesisWindow::OnLess, "OnClickReduce");
    OnTap("btnMake", &SynthesisWindow::OnMake, "OnClickHeroAwakeMaterialSynthesis");
    auto list = Get<List>("recipes");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) {
        const auto& row = Recipes()[static_cast<size_t>(index)];
        item.Get("title")->SetText(NameOf(row.compmaterial) + " → " + NameOf(row.targetmaterial));
        // The chosen row is known by its address in the table; a copy of the row wouldn't match.
        if (auto* button = dynamic_cast<Button*>(&item)) button->SetSelected(&row == recipe);
    });
    list->OnClickItem([this](EventContext& context) {
        auto rows = Get<List>("recipes");
        // A virtual list has children only for the rows about the view, so the child's place must
        // be turned into a row number. Scrolled down, child 0 may be row 12.
        auto index = static_cast<size_t>(rows->ChildIndexToItemIndex(rows->ChildIndex(context.item.Get())));
        if (index < Recipes().size()) Choose(&Recipes()[index]);
    });
}

void SynthesisWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::Refresh_Hero_AwakeMaterialSynthesis, this, &SynthesisWindow::Redraw, "SynthesisWindow.RefreshHeroAwakeAwakeMaterial");
    Get<List>("recipes")->SetItemCount(static_cast<int>(Recipes().size()));
    // A recipe that SetData chose earlier is kept; the first row is just the default.
    if (!recipe && !Recipes().empty()) Choose(&Recipes()[0]);
}

void SynthesisWindow::SetData(EventArgs* args) {
    auto* wanted = As<StringArg>(args);
    if (!wanted) return;
    int item = 0;
    std::from_chars(wanted->stringValue.data(), wanted->stringValue.data() + wanted->stringValue.size(), item);
    // Text that doesn't begin with a number leaves item at 0. When no row of type 0 makes the
    // item, the present choice stays.
    auto makes = std::ranges::find_if(Recipes(), [&](const auto& row) { return row.targetmaterial == item && row.type == 0; });
    if (makes != Recipes().end()) Choose(&*makes);
}

void SynthesisWindow::Choose(const HeroAwakeMaterialDataTable* row) {
    recipe = row;
    count = 1;
    Redraw();
}

void SynthesisWindow::Redraw() {
    if (!recipe || !ContentPane()) return;
    Get<List>("recipes")->RefreshList();
    // Widened before multiplying, as int would overflow on large amounts: 50000000 times 99 is
    // 4950000000.
    Get<ItemIcon>("source")->Init(recipe->compmaterial, Held(recipe->compmaterial), int64_t{recipe->compmaterialNum} * count, true);
    Get<ItemIcon>("target")->Init(recipe->targetmaterial, int64_t{recipe->targetmaterialnum} * count);
    Get("sourceName")->SetText(NameOf(recipe->compmaterial));
    Get("targetName")->SetText(NameOf(recipe->targetmaterial));
    Get("count")->SetText(std::to_string(count));
    Get<ResourcesComponent>("cost")->Init(CommonEnum::GoldId, int64_t{recipe->paynum} * count, true);
}

void SynthesisWindow::OnMore() {
    // At the top min(100, 99) leaves 99; OnLess holds the count at 1 in the same way.
    count = std::min(count + 1, 99);
    Redraw();
}
void SynthesisWindow::OnLess() {
    count = std::max(count - 1, 1);
    Redraw();
}

void SynthesisWindow::OnMake() {
    if (!recipe) return;
    // Materials come first, so a player short of both sees only this warning. With 3 needed for
    // each and a count of 4, 11 held is refused and 12 passes.
    if (Held(recipe->compmaterial) < int64_t{recipe->compmaterialNum} * count) return UIManager::Instance()->ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
    if (Held(CommonEnum::GoldId) < int64_t{recipe->paynum} * count) return UIManager::Instance()->ShowPopWarningByIndex("SHORTAGE_OF_GOLD");
    SendMsgHeroAwakeMaterialSynthesis(recipe->id, count);
}

}  // namespace Orvane

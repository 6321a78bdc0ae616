/*
 * Lets the player pick a group of materials, a direction and a step, and asks the server to carry
 * out the matching recipe a number of times. The group, the type page and the tier page together
 * decide the recipe: Choose and the page switches lead to OnChanged, which looks it up, puts the
 * count back to 1 and redraws. A new count only redraws. OnMake checks stock and gold before it
 * sends, and OnMade redraws when the server's message arrives.
 */
#include "hero/synthesis_window.h"

#include <algorithm>
#include <charconv>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr int most = 99;

const auto& Recipes() {
    return Tables::Get<HeroAwakeDataSet>().heroAwakeMaterialList;
}
int64_t Held(int item) {
    return ServerData<ServerBagData>().GetItemCount(item);
}
std::string NameOf(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    return row ? LocalizedDataTool::GetString(row->GetName()) : "";
}

/// The materials that the rows of a group are about, in their order: first the three tiers, then what taking apart leads to.
std::vector<int> ItemsOf(int group) {
    // A material's place in this list has a meaning for OnChanged, so the table's order must stay.
    // Sorting or dropping rows here would pair the steps with other recipes.
    std::vector<int> items;
    for (const HeroAwakeMaterialDataTable& row : Recipes())
        if (row.groupid == group && (row.type == 0 || row.type == 1)) items.push_back(row.itemid);
    return items;
}

}  // namespace

void SynthesisWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/HeroDevelopWindow", "SynthesisWindow");
    groups = ConstantDataTool::GetListInt("heroawake_material");
    OnTap("closeButton", &SynthesisWindow::CloseSelf, "OnCloseButton");
    OnTap("addButton", &SynthesisWindow::OnMore, "OnClickAdd");
    OnTap("reduceButton", &SynthesisWindow::OnLess, "OnClickReduce");
    OnTap("SynthesisButton", &SynthesisWindow::OnMake, "OnClickHeroAwakeMaterialSynthesis");
    for (const char* pages : {"type", "tier"}) Pages(pages)->OnChanged([this](EventContext&) { OnChanged(); });
    Get<List>("synthesisList")->OnClickItem([this](EventContext& context) {
        auto list = Get<List>("synthesisList");
        int place = list->ChildIndex(context.item.Get());
        // A tap on the group already shown is ignored, so the count set there isn't thrown back to
        // 1. Another group keeps the step that was open.
        if (place != group) Choose(place, Pages("tier")->Page() == "senior");
    });
}

void SynthesisWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::Refresh_Hero_AwakeMaterialSynthesis, this, &SynthesisWindow::OnMade,
              "SynthesisWindow.RefreshHeroAwakeAwakeMaterial");
    ShowGroups();
    OpenAnim();
}

void SynthesisWindow::ShowGroups() {
    auto list = Get<List>("synthesisList");
    list->Fill(groups.size(), [this](Component& item, int place) { DrawGroup(place, item); });
    list->SetSelectedIndex(group);
}

void SynthesisWindow::DrawGroup(int place, Component& item) const {
    std::vector<int> items = ItemsOf(groups[static_cast<size_t>(place)]);
    std::string name = items.empty() ? "" : NameOf(items.front());
    // Only the part before the first dash is shown: "Dew-Small" becomes "Dew". Without a dash find
    // gives npos and the whole name stays.
    item.Get("name")->SetText(name.substr(0, name.find('-')));
    for (int tier = 0; tier < tiers; ++tier) {
        auto icon = item.Get<IconItem>("item" + std::to_string(tier + 1));
        bool known = tier < static_cast<int>(items.size());
        icon->SetVisible(known);
        if (known)
            icon->Init(
                ClientRewardListTool::ShowItem(items[static_cast<size_t>(tier)], static_cast<int>(Held(items[static_cast<size_t>(tier)]))),
                true, false);
    }
}

void SynthesisWindow::SetData(EventArgs* args) {
    Pages("type")->SetPage("synthesis");
    auto* wanted = As<StringArg>(args);
    if (!wanted) return Choose(0, false);
    // from_chars leaves a number as it was when it finds no digits. So "1201" alone keeps missing
    // at 0, while "1201|5" gives 1201 and 5; the + 1 steps over the separator.
    int item = 0, missing = 0;
    const char *begin = wanted->stringValue.data(), *end = begin + wanted->stringValue.size();
    auto read = std::from_chars(begin, end, item);
    if (read.ptr != end) std::from_chars(read.ptr + 1, end, missing);
    for (size_t place = 0; place < groups.size(); ++place) {
        std::vector<int> items = ItemsOf(groups[place]);
        auto tier = std::ranges::find(items, item) - items.begin();
        if (tier >= tiers) continue;
        // Only the top tier needs the senior step; the lower two open on the middle one. Choose
        // must run before the count is set, since it finds the recipe and puts the count to 1.
        Choose(static_cast<int>(place), tier == tiers - 1);
        // Missing 5, with 7 held at 3 apiece, gives 7 / 3 = 2. When the stock isn't enough for
        // one, SetCount lifts the 0 to 1 and the button turns grey. The test above zero guards the
        // division.
        if (recipe && recipe->compmaterialNum > 0)
            SetCount(static_cast<int>(std::min<int64_t>(missing, Held(recipe->compmaterial) / recipe->compmaterialNum)));
        return;
    }
    Choose(0, false);
}

void SynthesisWindow::Choose(int newGroup, bool isSenior) {
    group = newGroup;
    Get<List>("synthesisList")->SetSelectedIndex(group);
    Pages("tier")->SetPage(isSenior ? "senior" : "middle");
    // Called directly because another group with the same step changes no page, so no page switch
    // would look up its recipe.
    OnChanged();
}

void SynthesisWindow::OnChanged() {
    count = 1;
    recipe = nullptr;
    if (group >= 0 && static_cast<size_t>(group) < groups.size()) {
        // A step leads from one place among the group's materials to the next.
        int kind = Pages("type")->Index();
        std::vector<int> items = ItemsOf(groups[static_cast<size_t>(group)]);
        // Type index 0 leads to places 1 and 2, type index 1 to places 4 and 5: with tier index 1
        // the latter is 1 * 3 + 1 + 1 = 5. The type page's index must equal the type in the rows.
        auto target = static_cast<size_t>(kind * tiers + 1 + Pages("tier")->Index());
        auto makes = std::ranges::find_if(Recipes(), [&](const auto& row) {
            // The bound is tested first, so a group with fewer materials finds no recipe instead
            // of reading past its list.
            return target < items.size() && row.type == kind && row.groupid == groups[static_cast<size_t>(group)] &&
                   row.itemid == items[target];
        });
        if (makes != Recipes().end()) recipe = &*makes;
    }
    Redraw();
}

void SynthesisWindow::SetCount(int newCount) {
    count = std::clamp(newCount, 1, most);
    Redraw();
}

void SynthesisWindow::Redraw() {
    const bool splits = Pages("type")->Page() == "split";
    Get("des")->SetText(LocalizedDataTool::GetString(splits ? "DISASSEMBLE_DES" : "SYNTHESIS_DES"));
    Get("synthesisNum")->SetText(std::to_string(count));
    Get<ResourcesComponent>("haveResources")->Init(CommonEnum::GoldId, Held(CommonEnum::GoldId));
    Get("SynthesisButton")->SetEnabled(recipe != nullptr);
    if (!recipe) return;
    // Grey says that something is missing; a tap then says what.
    Get("SynthesisButton")->SetGrayed(Held(recipe->compmaterial) < int64_t{recipe->compmaterialNum} * count);
    Get<ItemIcon>("needItem")->Init(recipe->compmaterial, Held(recipe->compmaterial), int64_t{recipe->compmaterialNum} * count, true);
    Get<ItemIcon>("targetItem")->Init(recipe->targetmaterial, int64_t{recipe->targetmaterialnum} * count);
    Get("needName")->SetText(NameOf(recipe->compmaterial));
    Get("targetName")->SetText(NameOf(recipe->targetmaterial));
    Get<ResourcesComponent>("costResources")->Init(CommonEnum::GoldId, int64_t{recipe->paynum} * count, true);
}

void SynthesisWindow::OnMake() {
    if (!recipe) return;
    if (Held(recipe->compmaterial) < int64_t{recipe->compmaterialNum} * count)
        return UIManager::Instance()->ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
    // The way to more gold opens above; this window goes from under it.
    if (!CheckMaterialIsFull(CommonEnum::GoldId, int64_t{recipe->paynum} * count, true)) return CloseSelf();
    // Kept from the moment of sending, since the player may switch the type page before the answer
    // and OnMade would then announce the wrong thing.
    split = recipe->type == 1;
    SendMsgHeroAwakeMaterialSynthesis(recipe->id, count);
}

void SynthesisWindow::OnMade() {
    UIManager::Instance()->ShowPopWarningByIndex(split ? "DISASSEMBLE_SUCCESS" : "SYNTHESIS_SUCCESS");
    // The cards show stocks that have just changed. Redraw renews the amounts of the chosen recipe
    // and keeps the count.
    ShowGroups();
    Redraw();
}

}  // namespace Orvane

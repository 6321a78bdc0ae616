/*
 * Turns materials into others by table recipes, with a count the player raises or lowers before
 * the server is asked. SynthesisCom holds the recipe and the count, and draws what is held,
 * needed, gained and paid. One window feeds a single pane from a list of tabs, the other fills two
 * panes with fixed recipes. Both listen for the combine message and set their panes up again, so
 * Init has to run before a pane can do anything.
 */
#include "god_beast/material_synthesis.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/material_check.h"
#include "widgets/quality_frame.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr Color enough{}, missing{255, 110, 96, 255};

int64_t Held(int item) {
    return ServerData<ServerBagData>().GetItemCount(item);
}

// An item without a table row blanks all three fields, so nothing of the item shown before stays
// behind.
void ShowItem(Component& place, int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    place.Get("names")->SetText(row ? Describe(row->GetName()) : "");
    place.Get("Icon")->SetIcon(row ? UITool::GetItemIcon(row->GetIcon()) : "");
    place.Get("frame")->SetIcon(row ? QualityFrame(row->GetQuality()) : "");
}

}  // namespace

void SynthesisCom::OnConstruct() {
    Get("reduceButton")->SetClick([this](EventContext&) { OnSub(); });
    Get("addButton")->SetClick([this](EventContext&) { OnAdd(); });
    for (const char* button : {"SynthesisButton", "SplitButton"})
        Get(button)->SetClick([this](EventContext&) {
            // An unset mayMake means that there is no check first. The price is widened before
            // multiplying, so a large count can't overflow int.
            if (!recipe || (mayMake && !mayMake(int64_t{recipe->payNum} * num))) return;
            SendMsgMaterialCombine(recipe->id, num);  // what isn't possible the server refuses, and says why
        });
    Get("addBtn")->SetClick([](EventContext&) {
        // The component doesn't know which window holds it, so both are closed before the gold
        // purchase opens.
        for (auto page : {EnforceWindowPage::SpiritAnimalSynthesisWindow, EnforceWindowPage::SpiritSynthesisWindow})
            UIManager::Instance()->CloseEnforceWindow(page);
        ResAddComponent::Buy(CommonEnum::GoldId);
    });
}

// Only the address of the row is kept, so the row has to outlive its use here. Table rows are
// passed in, not temporaries.
void SynthesisCom::Init(const GodbeastMaterialData& chosen) {
    recipe = &chosen;
    num = 1;
    ShowItem(*Get<Component>("RamMaterial"), recipe->compMaterial);
    ShowItem(*Get<Component>("TargetMaterial"), recipe->targetMaterial);
    Get("n19")->SetText(Describe(recipe->des));
    Show();
}

// Going through Init puts the count back to 1, which keeps an old count from exceeding what the
// bag now allows. Before the first Init it does nothing.
void SynthesisCom::RefreshSynthesis() {
    if (recipe) Init(*recipe);
}

// Whole makes only, limited by the scarcer side: 25 materials at 10 each give 2, 900 gold at 500
// each gives 1, so the result is 1. A recipe that costs no gold is limited by materials alone, and
// one with no material count gives 0. The recipe must be set.
int64_t SynthesisCom::Most() const {
    int64_t byMaterial = recipe->compMaterialNum > 0 ? Held(recipe->compMaterial) / recipe->compMaterialNum : 0;
    return recipe->payNum > 0 ? std::min(byMaterial, Held(CommonEnum::GoldId) / recipe->payNum) : byMaterial;
}

void SynthesisCom::Show() {
    int64_t needed = int64_t{recipe->compMaterialNum} * num, held = Held(recipe->compMaterial);
    Ref<Object> quantity = Get("RamMaterial/QuantityHeld");
    quantity->SetText(std::to_string(held) + "/" + std::to_string(needed));
    quantity->SetColor(held < needed ? missing : enough);
    Get("TargetMaterial/num")->SetText(std::to_string(int64_t{recipe->targetMaterialNum} * num));
    Get("synthesisNum")->SetText(std::to_string(num));
    Get<ResourcesComponent>("costResources")->Init(CommonEnum::GoldId, int64_t{recipe->payNum} * num, true);
    Get<ResourcesComponent>("allResources")->Init(CommonEnum::GoldId, Held(CommonEnum::GoldId));
    bool can = num <= Most();
    // Each type has a pair of states, possible and not possible: type 0 uses 0 and 1, type 1 uses
    // 2 and 3. A type 1 recipe that can't be afforded thus shows 3. Other types leave the
    // controller as it is.
    if (recipe->type == 0 || recipe->type == 1) GetController("state")->SetIndex(recipe->type * 2 + (can ? 0 : 1));
}

void SynthesisCom::OnAdd() {
    if (!recipe) return;
    // When nothing can be made, Most is 0 and the count stays at 1, so the pane still shows the
    // price of a single make.
    if (num >= Most()) return UIManager::Instance()->ShowPopWarningByIndex("SYNTHESIS_UNABLE_ADD");
    ++num;
    Show();
}

void SynthesisCom::OnSub() {
    if (!recipe) return;
    if (num <= 1) return UIManager::Instance()->ShowPopWarningByIndex("SYNTHESIS_UNABLE_REDUCE");
    --num;
    Show();
}

void SpiritAnimalSynthesisWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/NewGodBeastWindow", "SpiritAnimalSynthesis");
    OnTap("closeButton", &SpiritAnimalSynthesisWindow::CloseSelf, "CloseWindow");
    Get<List>("btnList")->OnClickItem([this](EventContext& context) {
        // The pointer form of any_cast gives null instead of throwing when the tab holds something
        // else. The type must match exactly what SetData stores, const included.
        const auto* row = std::any_cast<const GodbeastMaterialData*>(&context.item->data);
        if (row) Get<SynthesisCom>("MiddleMaterialsSynthesis")->Init(**row);
    });
}

void SpiritAnimalSynthesisWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::Refresh_GodBeastMaterialCombine, this, &SpiritAnimalSynthesisWindow::OnCombined,
              "SpiritAnimalSynthesisWindow.RefreshSynthesis");
}

void SpiritAnimalSynthesisWindow::SetData(EventArgs*) {
    auto tabs = Get<List>("btnList");
    tabs->FromTop().Fill(Tables::Get<GodbeastDataSet>().GodbeastMaterialList, [](Component& tab, const GodbeastMaterialData& row) {
        tab.data = &row;
        tab.Get("title")->SetText(Describe(row.title));
    });
    // Nothing else in SetData gives the pane a recipe, so the first tab is clicked as a player
    // would do it. An empty table has no tab to click.
    if (tabs->ChildCount()) tabs->GetChildAt(0)->Click();
}

void SpiritAnimalSynthesisWindow::OnCombined() {
    Get<SynthesisCom>("MiddleMaterialsSynthesis")->RefreshSynthesis();
}

// --- Both at once

namespace {

struct Step {
    const char* pane;
    int recipe;
};
// The pane name and the recipe id belong together; OnInit and ShowBothSteps both walk this list,
// so a new step needs only a new entry.
constexpr Step steps[] = {{"MiddleMaterialsSynthesis", 1}, {"SeniorMaterialsSynthesis", 2}};

}  // namespace

void ShowBothSteps(const Component& pane) {
    for (const auto& step : steps)
        if (const auto* recipe = Tables::Get<GodbeastDataSet>().GodbeastMaterialList.Find(step.recipe))
            pane.Get<SynthesisCom>(step.pane)->Init(*recipe);
}

void SpiritSynthesisWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/NewGodBeastWindow", "SpiritSynthesis");
    OnTap("closeButton", &SpiritSynthesisWindow::CloseSelf, "OnCloseButton");
    for (const auto& step : steps)
        Get<SynthesisCom>(step.pane)->mayMake = [this](int64_t gold) {
            // False makes the click handler return before it sends anything, and the window is
            // gone by then.
            bool enough = CheckMaterialIsFull(CommonEnum::GoldId, gold, true);
            if (!enough) CloseSelf();
            return enough;
        };
}

void SpiritSynthesisWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::Refresh_GodBeastMaterialCombine, this, &SpiritSynthesisWindow::OnCombined,
              "SpiritSynthesisWindow.RefreshMaterialsNum");
}

void SpiritSynthesisWindow::SetData(EventArgs*) {
    ShowBothSteps(*ContentPane());
}

void SpiritSynthesisWindow::OnCombined() {
    // Both panes draw on the same bag and gold, so one combine can change what the other can
    // afford.
    ShowBothSteps(*ContentPane());
}

}  // namespace Orvane

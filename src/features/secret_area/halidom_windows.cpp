/*
 * Shows what a halidom is while it is touched, and what new copies have done to halidoms already
 * held. The tip window fills its texts from its arguments and then places itself beside the
 * touched rectangle. The reward window is opened through its static `Show`, which hands the
 * results to `InitData`; that sums up the money and fills one list row for each result. A row
 * turns its result into frames, one for each level passed, and a routine plays them point by point
 * on a fixed set of cells.
 */
#include "secret_area/halidom_windows.h"

#include <algorithm>
#include <numeric>

#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/secret_area_tables.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/beside_items.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

// `mostPoints` is both the number of cells a row takes from the pool and the length of the full
// bar drawn for a last level, so the two stay equal.
constexpr int mostPoints = 10, gold = 15000000;
constexpr float pointTime = 1, levelTime = 0.5f;

}  // namespace

// --- While a finger stays

void HalidomTipWindow::OnInit() {
    Build("UIRes/SecretAreaWindow", "TipsWindow");
    constexpr int overTheBar = 1300;
    SetSortingOrder(overTheBar);
}

void HalidomTipWindow::SetData(EventArgs* args) {
    auto* tip = As<HalidomTipWindowArgs>(args);
    if (!tip) return;
    auto body = Get<Component>("tipsComponent");
    body->Get("title")->SetText(tip->halidom.Name());
    body->Get("des/des")->SetText(tip->halidom.Description());
    ShowHalidomExp(*body->Get<Component>("cpntHalidomExpList"), tip->halidom, false);
    Place(tip->touched);
}

void HalidomTipWindow::Place(const Rect& touched) {
    auto body = Get("tipsComponent");
    const Component& pane = *ContentPane();
    // The touched rectangle is in root coordinates, so everything is turned into the pane's own
    // before it is compared.
    Vec2 corner = pane.RootToLocal({0, 0}), end = pane.RootToLocal(Parent() ? Parent()->Size() : pane.Size());
    Vec2 top = pane.RootToLocal({touched.x + touched.width / 2, touched.y}),
         bottom = pane.RootToLocal({touched.x, touched.y + touched.height});
    // The x that is set is the tip's middle, the y its top edge. With a pane from 0 to 1000, a tip
    // 300 wide and a touch centred at 950, x is held at 850. The inner max keeps the upper bound
    // from falling below the lower one, which `std::clamp` doesn't allow, when the pane is
    // narrower than the tip.
    float half = body->Width() / 2, above = top.y - body->Height();
    body->SetPosition(std::clamp(top.x, corner.x + half, std::max(corner.x + half, end.x - half)), above < corner.y ? bottom.y : above);
}

// --- What copies have brought

void CmptRwardHalidom::OnConstruct() {
    auto list = Get<List>("listHalidomExp");
    for (int i = 0; i < mostPoints; ++i) cells.push_back(list->AddItemFromPool());
}

// The first frame starts at the old points and the last ends at the new ones; those between run
// from empty to full. From level 1 with 2 points to level 2 with 1, where level 1 needs 3, come
// {1, 2, 3, 3} and {2, 0, 1, total of level 2}.
std::vector<CmptRwardHalidom::UPFrame> CmptRwardHalidom::Frames(const HalidomProcessRes& result) {
    std::vector<UPFrame> frames;
    const SecretareaHalidomAndCurseTableData& row = *result.data.rawData;
    for (int level = result.startLevel; level <= result.endLevel; ++level) {
        const auto* points = Tables::Get<SecretareaDataSet>().GetSecretareaHalidomLevel(row.propertyid, level);
        if (!points && level >= row.levelmax) {  // nothing leads on from here
            frames.push_back({level, mostPoints, mostPoints, mostPoints});
            continue;
        }
        // A level below the last one that has no row counts as needing 0 points.
        int total = points ? points->nextlevelexp : 0;
        frames.push_back(
            {level, level == result.startLevel ? result.startExp : 0, level == result.endLevel ? result.endExp : total, total});
    }
    return frames;
}

void CmptRwardHalidom::Init(const HalidomProcessRes& result) {
    Get("name")->SetText(LocalizedDataTool::GetString(result.data.rawData->halidomname));
    Get("newGroup")->SetVisible(result.isNew);
    Get("levelupGroup")->SetVisible(result.isUp);
    Get("maxGroup")->SetVisible(result.endLevel == result.data.rawData->levelmax);
    Get("textExp")->SetVisible(result.expAdd != 0);
    Get("textExp")->SetText("+" + std::to_string(result.expAdd));
    Get<HalidomColumn>("itemHalidomColumn")->Init({result.data});
    // A row can be filled again while its old frames still play; without this both routines would
    // write to the same cells.
    routines.StopAll();
    routines.Start(StartShow(Frames(result)));
}

void CmptRwardHalidom::Dispose() {
    // The routine reaches into this component's children, so it ends before they are disposed of.
    routines.StopAll();
    Component::Dispose();
}

/// What was there before is blue, what has come is green.
void CmptRwardHalidom::RefreshList(const UPFrame& frame, int reached) {
    // With frame {1, 2, 3, 3} and `reached` 2, the first two cells are blue and the third gray; at
    // 3 the third turns green. Cells past both `reached` and the total are hidden.
    for (int i = 0; i < static_cast<int>(cells.size()); ++i) {
        const Ref<Component>& cell = cells[static_cast<size_t>(i)];
        if (!cell) return;
        cell->SetVisible(i < reached || i < frame.totalPixel);
        cell->GetController("exp")->SetPage(i >= reached || i >= frame.endPixel ? "gray" : i < frame.startPixel ? "blue" : "green");
    }
}

// The frames are taken by value because the routine lives on after `Init` has returned.
Routine CmptRwardHalidom::StartShow(std::vector<UPFrame> frames) {
    for (const UPFrame& frame : frames) {
        Get("textLevel")->SetText(std::to_string(frame.level));
        Get("level")->SetVisible(frame.level > 0);
        // The first step shows the old state, so going from 2 to 3 points takes two steps of
        // `pointTime`, and `levelTime` follows before the next level.
        for (int reached = frame.startPixel; reached <= frame.endPixel; ++reached) {
            RefreshList(frame, reached);
            co_await Seconds(pointTime);
        }
        co_await Seconds(levelTime);
    }
}

void HalidomRewardWindow::Show(const std::vector<HalidomProcessRes>& results) {
    auto* window = UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HalidomRewardWindow);
    if (auto* rewards = dynamic_cast<HalidomRewardWindow*>(window)) rewards->InitData(results);
}

void HalidomRewardWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/SecretAreaWindow", "HalidomRewardWindow");
    OnTap("black", &HalidomRewardWindow::OnClickBackButton, "OnClickBackButton");
    TapsBesideItemsMean(Get("black"), *Get<List>("itemList"));
}

void HalidomRewardWindow::InitData(const std::vector<HalidomProcessRes>& results) {
    int money =
        std::accumulate(results.begin(), results.end(), 0, [](int sum, const HalidomProcessRes& one) { return sum + one.moneyAdd; });
    Get<ResourcesComponent>("cmptResources")->Init(gold, money);
    // The resource bar and its words appear together, and just when some copies brought money.
    for (const char* part : {"cmptResources", "moneyWords"}) Get(part)->SetVisible(money > 0);
    Get<List>("itemList")->FromTop().Fill(results, [](CmptRwardHalidom& row, const HalidomProcessRes& result) { row.Init(result); });
}

}  // namespace Orvane

/*
 * Fills the panel of an arena series: the bar of wins, the row of defeats, the grade's badge and
 * name, and the reward boxes. Init draws all of it once and ends with RefreshPVCAllBox, which can
 * also be called alone when the boxes have changed. A tap on a box goes through OnBox, which
 * claims it, says that it was received, or shows what it holds.
 */
#include "arena/series_bar.h"

#include <algorithm>

#include "arena/arena_data.h"
#include "data/arena/arena_tables.h"
#include "data/item/drop_tables.h"
#include "data/short_words.h"
#include "engine/event_system.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/reward_windows.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr int boxPlaces = 3;
enum Status { Locked, Open, Taken };

void OnBox(const GameMessage::PVC_BOX_INFO& box) {
    switch (box.status()) {
        case Open: return ArenaDataManage::ClaimBox(box.boxid());
        case Taken: return ShowWords("ANABASIS_BOX_RECEIVED");
        default: return Rewards::ShowBox(box.rewardid());
    }
}

// The click handler keeps its own copy of the box, so a tap follows the status from the latest
// refresh and not a later change in arena.boxes.
void ShowBox(Component& place, const GameMessage::PVC_BOX_INFO& box) {
    const DropBoxTableData* row = Tables::Get<DropDataSet>().dropBoxlist.Find(box.rewardid());
    if (row && !row->showList.empty()) place.Get<ItemIcon>("itemIcon")->Init(row->showList[0].showItem, row->showList[0].showNum);
    place.GetController("box")->SetPage(box.status() == Open ? "unlock" : box.status() == Taken ? "receive" : "lock");
    place.SetClick([box](EventContext&) { OnBox(box); });
}

/// Marks are numbered from 1, and the layout has as many as it has.
void Light(Component& marks, const std::string& name, const char* controller, int lit, int all, const char* on, const char* off) {
    for (int i = 1; i <= all; ++i)
        if (auto mark = marks.Find<Component>(name + std::to_string(i))) mark->GetController(controller)->SetPage(i <= lit ? on : off);
}

}  // namespace

void RewardShowComponent::Init(const ArenaDataManage& arena) {
    // The bar and its marks stop at the maximum while the text does not: with a maximum of 7 and 8
    // wins, seven marks are lit and the text says 8.
    const int most = ArenaDataManage::SeriesWins(), won = std::min(most, arena.winCount);
    auto bar = Get<ProgressBar>("n11");
    bar->SetMax(most);
    bar->SetValue(won);
    bar->Get("vic")->SetText(std::to_string(arena.winCount));
    bar->Get("total")->SetText("/" + std::to_string(most));
    Light(*bar, "num", "c1", won, most, "light", "dark");
    Light(*this, "failComponent", "state", arena.lostCount, ArenaDataManage::SeriesLosses(), "fail", "normal");
    // Without a defense, or with a duan below 1, the first grade is shown.
    const PVCClassTableData* grade = Tables::Get<PVCClassDataSet>().GetPVPData(std::max(arena.defense ? arena.defense->duan() : 1, 1));
    if (grade) {
        Get("badge")->SetIcon(UITool::GetDuanIcon(grade->classicon));
        Get("n36")->SetText(Describe(grade->classname));
    }
    RefreshPVCAllBox(arena);
}

void RewardShowComponent::RefreshPVCAllBox(const ArenaDataManage& arena) {
    auto bar = Get<ProgressBar>("n11");
    for (size_t i = 0; i < std::min<size_t>(arena.boxes.size(), boxPlaces); ++i)
        ShowBox(*bar->Get<Component>("reward" + std::to_string(i + 1)), arena.boxes[i]);
    // Taken and locked boxes don't count as waiting, so a finished series with Taken, Taken,
    // Locked posts the event, and does so again on every refresh.
    bool waits = std::ranges::any_of(arena.boxes, [](const auto& box) { return box.status() == Open; });
    if (!waits && arena.SeriesIsOver()) EventSystem::Instance()->PostEvent(MessageDefine::OnPVCGetCheckPointAllBox);
}

}  // namespace Orvane

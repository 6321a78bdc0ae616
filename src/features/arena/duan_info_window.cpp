#include "arena/duan_info_window.h"

#include <fmt/format.h>

#include <algorithm>

#include "arena/arena_data.h"
#include "data/arena/arena_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

const auto& Grades() {
    return Tables::Get<PVCClassDataSet>().PVCClassList;
}

}  // namespace

void ArenaDuanInfoWindow::OnInit() {
    for (const char* package : {"UIRes/UserHeadIcon", "UIRes/HeroIcon", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/ArenaWindow", "levelInfoWindow");
    OnTap("btnClose", &ArenaDuanInfoWindow::CloseSelf, "OnCloseWindow");
    auto list = Get<List>("levelInfoList");
    list->SetVirtual();
    list->OnDraw(Named(&ArenaDuanInfoWindow::RenderListItem, "RenderListItem"));
    list->SetItemCount(static_cast<int>(Grades().size()));
}

/// The player's own stands below the two before it.
void ArenaDuanInfoWindow::OnShown() {
    constexpr int above = 2;
    auto list = Get<List>("levelInfoList");
    list->RefreshList();
    if (const PVCClassTableData* own = ServerData<ArenaDataManage>().Grade()) {
        int place = static_cast<int>(own - &*Grades().begin());
        list->ScrollToView(place > above ? place - above : place, false, true);
    }
    OpenAnim();
}

void ArenaDuanInfoWindow::RenderListItem(int index, Component& item) {
    auto* row = dynamic_cast<DuanDetailItem*>(&item);
    if (row) row->SetInfo(*(Grades().begin() + index), static_cast<size_t>(index) + 1 == Grades().size());
}

void DuanDetailItem::SetInfo(const PVCClassTableData& data, bool islast) {
    Get("icon")->SetIcon(UITool::GetDuanIcon(data.classicon));
    Get("level")->SetText(Describe(data.classname));
    Get("num")->SetText(islast ? LocalizedDataTool::GetStringWithFormat("PVC_MAX_INTEGRAL", data.classstart)
                               : fmt::format("{}-{}", data.classstart, data.classend));
    if (const auto& own = ServerData<ArenaDataManage>().defense) GetController("piayer")->SetIndex(own->duan() == data.id ? 1 : 0);
    const auto* rewards = ArenaDataManage::GetRewardList(data);
    IconBase::Fill(*Get<List>("n7"), rewards ? ClientRewardListTool::GetShowItemList(*rewards) : ClientRewardListTool::Items(), true, true);
}

}  // namespace Orvane

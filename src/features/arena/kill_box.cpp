#include "arena/kill_box.h"

#include <fmt/format.h>

#include "arena/arena_data.h"
#include "data/constant_table.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "toolkit/progress_bar.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

enum BoxState { Ahead, Ready, Claimed };

}  // namespace

void KillBoxUI::OnConstruct() {
    Get("headBox")->SetClick([this](EventContext&) { OnBoxBtnClick(); });
}

void KillBoxUI::SetInfo() {
    const auto& arena = ServerData<ArenaDataManage>();
    const int most = ArenaDataManage::MaxKill();
    auto bar = Get<ProgressBar>("killBar");
    bar->SetMax(most);
    bar->SetValue(arena.dailyKill);
    Get("killCount")->SetText(fmt::format("[color=#ffd45c]{}[/color]/{}", arena.dailyKill, most));
    Get<Component>("headBox")->GetController("state")->SetIndex(arena.isreward ? Claimed : arena.dailyKill >= most ? Ready : Ahead);
}

void KillBoxUI::OnBoxBtnClick() {
    switch (Get<Component>("headBox")->GetController("state")->Index()) {
        case Ahead: return Rewards::ShowBox(ConstantDataTool::GetIntVal("pvc_honor_reward_drop"));
        case Ready: return ArenaDataManage::ClaimDailyKill();
        default: return ShowWords("PVC_HEAD_BOX_RECEIVED");
    }
}

}  // namespace Orvane

/*
 * Connects the arena to the rest of the game: one function hooks up its server messages, the other
 * its window classes and the custom components they contain. Windows look these components up by
 * class, as in Get<KillBoxUI>, so the bindings must exist before such a window is built.
 */
#include "arena/arena.h"

#include "arena/arena_data.h"
#include "arena/arena_window.h"
#include "arena/coach_match_window.h"
#include "arena/coach_window.h"
#include "arena/defence_info_window.h"
#include "arena/duan_info_window.h"
#include "arena/kill_box.h"
#include "arena/level_promote_window.h"
#include "arena/match_window.h"
#include "arena/series_bar.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterArena(MessageDispatcher& dispatcher) {
    ArenaDataManage::Register(dispatcher);
}

void RegisterArenaWindows(UIManager& ui) {
    // Two components of the package share one class, so a change to KillBoxUI reaches both.
    for (const char* box : {"KillBoxMain", "KillBoxSub"}) Package::Bind<KillBoxUI>("ui://ArenaWindow/" + std::string(box));
    Package::Bind<RewardShowComponent>("ui://ArenaWindow/RewardShowComponent");
    Package::Bind<TrainItem>("ui://ArenaWindow/PreRoomInvitationItem");
    Package::Bind<DenfenceInfoItem>("ui://ArenaWindow/CmptDefense");
    Package::Bind<DuanDetailItem>("ui://ArenaWindow/levelInfo");
    // Pages register under WindowPage and windows opened over them under EnforceWindowPage; the
    // key must match what the class's SelfPage returns.
    ui.Register<ArenaWindow>(WindowPage::ArenaWindow);
    ui.Register<MatchWindow>(WindowPage::MatchWindow);
    ui.Register<CoachMatchWindow>(WindowPage::CoachMatchWindow);
    ui.Register<CoachWindow>(EnforceWindowPage::CoachWindow);
    ui.Register<ArenaDefenceInfoWindow>(EnforceWindowPage::ArenaDefenceInfoWindow);
    ui.Register<ArenaDuanInfoWindow>(EnforceWindowPage::ArenaDuanInfoWindow);
    ui.Register<PVCLevelPromoteWindow>(EnforceWindowPage::PVCLevelPromoteWindow);
}

}  // namespace Orvane

/*
 * Ties the adventure windows and their data to the rest of the game at start. One function binds
 * component classes to their package addresses and registers each window under its page; the other
 * registers the handlers for server replies. It also hooks the search reply, which finishes an
 * entry begun on the main map: the tap there only asks for data, and the answer picks the page.
 */
#include "instances/instance_windows.h"

#include "data/instances/awake_schedule.h"
#include "data/instances/expedition_data.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/server_tower_data.h"
#include "data/instances/watch_seats.h"
#include "engine/network/message_dispatcher.h"
#include "instances/activity_window.h"
#include "instances/expedition_windows.h"
#include "instances/main_map_window.h"
#include "instances/monopoly_window.h"
#include "instances/search_windows.h"
#include "instances/tower_window.h"
#include "instances/trial_window.h"
#include "protocol/pve.pb.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterInstanceWindows(UIManager& ui) {
    // Objects made from these addresses become the bound class. BuffListComponent::Open depends on
    // this: without the binding its cast gives null and no list appears.
    Package::Bind<TrialLevelButton>("ui://ChallengeInstanceWindow/ChallengeLevelComponent");
    Package::Bind<CmptInstance>("ui://ActivityInstanceWindow/CmptInstance");
    Package::Bind<StageBtnComponent>("ui://InfiniteTowerWindow/StageBtnComponent");
    Package::Bind<IslandComponeot>("ui://ExpeditionWindow/IslandComponent");
    Package::Bind<BuffListComponent>("ui://ExpeditionWindow/BuffListComponent");
    ui.Register<MainMapWindow>(WindowPage::MainMapWindow);
    ui.Register<InfiniteTowerWindow>(WindowPage::InfiniteTowerWindow);
    ui.Register<ChallengeInstanceWindow>(WindowPage::ChallengeInstanceWindow);
    ui.Register<AwakeWindow>(WindowPage::AwakeWindow);
    ui.Register<ActivityInstanceWindow>(WindowPage::ActivityInstanceWindow);
    ui.Register<ExpeditionWindow>(WindowPage::ExpeditionWindow);
    ui.Register<LevelWindow>(EnforceWindowPage::LevelWindow);
    ui.Register<DrawCardWindow>(EnforceWindowPage::DrawCardWindow);
    ui.Register<SearchGodWindow>(WindowPage::SearchGodWindow);
    ui.Register<PrepositionWindow>(WindowPage::PrepositionWindow);
    ui.Register<IntelligenceWindow>(EnforceWindowPage::IntelligenceWindow);
    ui.Register<NewRegionWindow>(EnforceWindowPage::NewRegionWindow);
    ui.Register<SearchEndWindow>(EnforceWindowPage::SearchEndWindow);
    ui.Register<MonopolyWindow>(WindowPage::MonopolyWindow);
}

void RegisterInstanceReplies(MessageDispatcher& dispatcher) {
    ServerInfiniteTowerData::Register(dispatcher);
    AwakeSchedule::Register(dispatcher);
    ExpeditionData::Register(dispatcher);
    SearchGodsData::Register(dispatcher);
    WatchSeats::Register(dispatcher);
    ServerMonopolyData::Register(dispatcher);
    using Search = GameMessage::GameMessage_GCGetSearchGodsInfoRET;
    // Where a search stands decides which page shows it.
    dispatcher.After(MessageIdOf(*Search::descriptor()), [](const ReceivedMessage& received) {
        // The cast gives null for a message of another type, and the test below then leaves the
        // page alone.
        auto* reply = dynamic_cast<const Search*>(received.message.get());
        PageWindow* page = UIManager::Instance()->GetCurPageWindow();
        const bool waits = page && page->SelfPage() == WindowPage::MainMapWindow;  // or he has gone elsewhere meanwhile
        // Moves on only after a successful reply with the main map still in front. A mapid of 0
        // leads to PrepositionWindow, any other, such as 3, to SearchGodWindow.
        if (reply && reply->result() == 0 && waits)
            UIManager::Instance()->GoToPage(reply->mapid() != 0 ? WindowPage::SearchGodWindow : WindowPage::PrepositionWindow);
    });
}

}  // namespace Orvane

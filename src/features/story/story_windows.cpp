/*
 * Makes the story's windows known to the UI and brings rewards and the reply to a battle request
 * onto the screen. The first function binds one component class and registers four windows, then
 * fills a callback slot in ServerSceneData, through which rewards reach the player. The second
 * hangs on the enter-scene reply and acts only if the story's dialog is the current page.
 */
#include "story/story_windows.h"

#include "data/level/server_scene_data.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/pve.pb.h"
#include "story/guide_windows.h"
#include "story/pass_box_window.h"
#include "story/story_dialog_window.h"
#include "story/story_main_combo_box.h"
#include "story/story_main_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/reward_windows.h"

namespace Orvane {

void RegisterStoryWindows(UIManager& ui) {
    Package::Bind<StoryMainComboBox>("ui://StoryMainWindow/StoryMainComboBox");
    ui.Register<StoryMainWindow>(WindowPage::StoryMainWindow);
    ui.Register<StoryDialogWindow>(WindowPage::StoryDialogWindow);
    ui.Register<PassBoxShowWindow>(EnforceWindowPage::PassBoxShowWindow);
    ui.Register<GuideDialogWindow>(EnforceWindowPage::GuideDialogWindow);
    // The UI is looked up at each call instead of being captured; while there is none, the rewards
    // are not shown.
    ServerSceneData::showRewards = [](const GameMessage::rewardsInfo& rewards) {
        if (UIManager::Instance()) Rewards::Show(rewards);
    };
}

void RegisterStoryReplies(MessageDispatcher& dispatcher) {
    // A battle that the story enters by itself, and that doesn't begin, is left to the player: whoever fights has left the page by now.
    dispatcher.After(MessageIdOf(*GameMessage::GameMessage_GCEnterSceneRET::descriptor()), [](const ReceivedMessage& received) {
        // The casts work as filters: a missing message, another type, no UI or another current
        // page each leave story null, and nothing happens.
        auto* reply = dynamic_cast<const GameMessage::GameMessage_GCEnterSceneRET*>(received.message.get());
        UIManager* ui = UIManager::Instance();
        auto* story = reply && ui ? dynamic_cast<StoryDialogWindow*>(ui->GetCurPageWindow()) : nullptr;
        if (story) story->ShowTeamSelection();
    });
}

}  // namespace Orvane

/*
 * Makes the story windows known to the UIManager by page id, and gives the scene data a callback
 * for showing rewards.
 */
#include "story/story_windows.h"

#include "data/level/server_scene_data.h"
#include "story/pass_box_window.h"
#include "story/story_dialog_window.h"
#include "story/story_main_window.h"
#include "ui/ui_manager.h"
#include "widgets/reward_windows.h"

namespace Orvane {

void RegisterStoryWindows(UIManager& ui) {
    ui.Register<StoryMainWindow>(WindowPage::StoryMainWindow);
    ui.Register<StoryDialogWindow>(WindowPage::StoryDialogWindow);
    ui.Register<PassBoxShowWindow>(EnforceWindowPage::PassBoxShowWindow);
    // Rewards that arrive while there is no UIManager are not shown.
    ServerSceneData::showRewards = [](const GameMessage::rewardsInfo& rewards) {
        if (UIManager::Instance()) Rewards::Show(rewards);
    };
}

}  // namespace Orvane

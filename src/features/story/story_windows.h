#pragma once

#include "data/story/guide_args.h"

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// The map of the story, the player of its dialogs, and those who show a newcomer around.
void RegisterStoryWindows(UIManager& ui);
void RegisterStoryReplies(MessageDispatcher& dispatcher);

/// The step that the story goes on from.
struct StoryDialogWindowArgs final : WinPageArgs {
    int storyId;
    bool firstIn;  ///< at once, as the map has just shown its own way in
    explicit StoryDialogWindowArgs(int storyId = 0, bool firstIn = false) : storyId(storyId), firstIn(firstIn) {}
};

}  // namespace Orvane

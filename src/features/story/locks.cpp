/*
 * Decides whether a level or a chapter may be entered and tells the player what is lacking. Both
 * WarnIfLocked functions ask ServerSceneData for the lock, pop up a matching message and return
 * true when locked. Explain words the limits that levels and chapters share.
 */
#include "story/locks.h"

#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

void Warn(const std::string& words) {
    UIManager::Instance()->ShowPopWarning(words);
}

// Covers the player's level and the level to be won before. Other locks, or a missing row, give no
// message.
void Explain(ServerSceneLockErr lock, const LevelInfoData* level) {
    if (!level) return;
    if (lock == ServerSceneLockErr::LevelLimit) {
        Warn(LocalizedDataTool::GetStringWithFormat("LEVEL_LOCK_WARNING2", level->lvLimit,
                                                    ServerDataManager::Instance()->playerData.Level()));
    } else if (lock == ServerSceneLockErr::PreLimit) {
        const LevelInfoData* before = Tables::Get<LevelDataSet>().GetLevelInfo(level->Unlock);
        if (before) Warn(LocalizedDataTool::GetStringWithFormat("LEVEL_LOCK_WARNING", LocalizedDataTool::GetString(before->Name)));
    }
}

}  // namespace

bool WarnIfLocked(const LevelInfoData& level) {
    ServerSceneLockErr lock = ServerData<ServerSceneData>().LevelIsLock(level.id);
    Explain(lock, &level);
    // True for a lock that has no message too, so callers can rely on the result alone.
    return lock != ServerSceneLockErr::Unlock;
}

bool WarnIfLocked(const LevelChapterData& chapter) {
    const auto& levels = Tables::Get<LevelDataSet>();
    ServerSceneLockErr lock = ServerData<ServerSceneData>().ChapterIsLock(chapter);
    if (lock == ServerSceneLockErr::StoryLimit) {
        // The message names the chapter that the required story belongs to; if either row is
        // missing, nothing is shown.
        const LevelStoryData* story = levels.GetStoryData(chapter.unlockStory);
        const LevelChapterData* before = story ? levels.GetChapter(story->chapterId) : nullptr;
        if (before) Warn(LocalizedDataTool::GetStringWithFormat("LEVEL_LOCK_WARNING3", LocalizedDataTool::GetString(before->chapterNum)));
    } else {
        // Other limits are explained with the row of the chapter's unlockLevel.
        Explain(lock, levels.GetLevelInfo(chapter.unlockLevel));
    }
    return lock != ServerSceneLockErr::Unlock;
}

}  // namespace Orvane

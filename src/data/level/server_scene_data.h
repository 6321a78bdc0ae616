#pragma once

#include <functional>
#include <map>
#include <optional>
#include <unordered_map>

#include "data/level/level_table.h"

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class SceneInfo;
class rewardsInfo;
class chapterstarboxinfo;
}  // namespace GameMessage

enum class ServerSceneLockErr { Unlock = 0, LevelLimit = 1, PreLimit = 2, StoryLimit = 3, ERROR = 10 };

/// How far the player has come, level by level, and which boxes wait for him.
class ServerSceneData {
public:
    enum class State { None = 0, Unlock = 1, Finish = 2, Fail = 3 };
    struct Scene {
        State state = State::None;
        int box = 0;        ///< 1 may be claimed, 2 claimed
        int finishMod = 0;  ///< the ways in which the level was won, as bits
        int star = 0;
    };

    static void Register(MessageDispatcher& dispatcher);

    /// Asks for the box of a level that was won.
    static void ClaimBox(int levelId);
    /// Asks for a chapter's box for so many stars, 1 to 3; `starRow` is the chapter's and difficulty's.
    static void ClaimStarBox(int starRow, int box);
    /// Shows what a box has brought. Whoever builds the windows sets it.
    static inline std::function<void(const GameMessage::rewardsInfo&)> showRewards;

    void UpdateScene(const GameMessage::SceneInfo& info);
    void UpdateBoxState(int levelId);
    void UpdateChapterStar(const GameMessage::chapterstarboxinfo& info);

    /// Won in all of these ways.
    bool LevelIsFinish(int levelId, int finishMod = 0) const;
    ServerSceneLockErr LevelIsLock(int levelId) const;
    /// For levels of instances, which don't ask for the player's level: Fail is locked.
    State LevelChallengeIsLock(int levelId) const;
    ServerSceneLockErr ChapterIsLock(const LevelChapterData& chapter) const;
    /// The player has read this step, and won it if it is a battle.
    bool StoryIsOver(int storyId) const;
    /// How many difficulties of the chapter are done.
    int GetChapterDiffculty(const LevelChapterData& chapter) const;
    int BoxState(int levelId) const { return Find(levelId).box; }
    bool BoxIsReady(int levelId) const { return BoxState(levelId) == 1; }
    int LevelStarCount(int levelId) const { return Find(levelId).star; }
    const ChapterStarReward* GetChapterReward(int chapter, int difficulty) const;
    /// The greatest level of a difficulty that was won; -1 for none.
    int GetLastPassLevel(int difficulty) const;
    int GetChapterLastLevel(int chapter, int difficulty) const;

    /// Where the story goes on: the step that leads to the first battle that isn't won.
    int StoryRecord() const;
    void SaveStoryRecord(int storyId);

    int curLevelId = 0;  ///< of the battle entered last

private:
    Scene Find(int levelId) const;

    std::unordered_map<int, Scene> sceneMap;
    std::map<int, ChapterStarReward> chapterstarMap;
    bool known = false;
    mutable int storyRecord = 0;
};

}  // namespace Orvane

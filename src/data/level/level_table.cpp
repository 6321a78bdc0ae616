#include "data/level/level_table.h"

#include <algorithm>

namespace Orvane {
namespace {

template <class Map>
auto Look(const Map& map, int key) -> decltype(&map.begin()->second) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

template <class Row>
const Row* RowAt(const std::unordered_map<int, const Row*>& map, int key) {
    auto* found = Look(map, key);
    return found ? *found : nullptr;
}

}  // namespace

void LevelDataSet::OnLoadFinished() {
    for (const ChapterStarData& row : chapterStarList) chapterstarMap[ChapterDifficultyToID(row.groupId, row.difficultyType)] = &row;
    for (const LevelStoryData& story : storyList) {
        chapterFirstStoryDict.try_emplace(story.chapterId, &story);
        if (story.storyType != static_cast<int>(StoryType::End)) chapterEndStoryDict[story.chapterId] = &story;
        if (story.storyType == static_cast<int>(StoryType::Level)) levelStoryMap[story.levelId] = &story;
    }
    for (const LevelInfoData& level : levelInfoList) {
        auto& difficulties = chapterLevelList[level.groupId];
        auto difficulty = static_cast<size_t>(std::max(level.difficultyType, 0));
        if (difficulties.size() <= difficulty) difficulties.resize(difficulty + 1);
        difficulties[difficulty].push_back(&level);
    }
    for (const LevelBattleData& row : levelBattleList)
        battleGroupMap[row.battleGroup].waves.push_back({{{row.hero_1, row.property_1},
                                                          {row.hero_2, row.property_2},
                                                          {row.hero_3, row.property_3},
                                                          {row.hero_4, row.property_4},
                                                          {row.hero_5, row.property_5},
                                                          {row.hero_6, row.property_6}}});
}

const BattleEnemyGroup* LevelDataSet::GetBattleGroup(int groupId) const {
    return Look(battleGroupMap, groupId);
}

const LevelStoryData* LevelDataSet::GetStoryDataByLevel(int levelId) const {
    return RowAt(levelStoryMap, levelId);
}

const LevelStoryData* LevelDataSet::GetPreStoryData(int storyId) const {
    const LevelStoryData* story = GetStoryData(storyId);
    return story && story != &storyList.front() ? story - 1 : nullptr;
}

const LevelStoryData* LevelDataSet::GetNextStoryData(int storyId) const {
    const LevelStoryData* story = GetStoryData(storyId);
    if (!story || story == &storyList.back()) return nullptr;
    const LevelStoryData* next = story + 1;
    return story->chapterId != 0 && next->chapterId != story->chapterId ? nullptr : next;
}

const LevelStoryData* LevelDataSet::GetChapterFirstStory(int chapterId) const {
    return RowAt(chapterFirstStoryDict, chapterId);
}

const LevelStoryData* LevelDataSet::GetChapterEndStory(int chapterId) const {
    return RowAt(chapterEndStoryDict, chapterId);
}

const ChapterStarData* LevelDataSet::GetChapterStarData(int chapterid, int diff) const {
    return RowAt(chapterstarMap, ChapterDifficultyToID(chapterid, diff));
}

const LevelChapterData* LevelDataSet::GetNextChapter(int chapterId) const {
    auto chapter = std::ranges::find(chapterList, chapterId, &LevelChapterData::id);
    return chapter == chapterList.end() || ++chapter == chapterList.end() ? nullptr : &*chapter;
}

const std::vector<LevelDataSet::Levels>* LevelDataSet::GetChapterLevelList(int chapterId) const {
    return Look(chapterLevelList, chapterId);
}

const LevelDataSet::Levels* LevelDataSet::GetChapterLevelList(int chapterId, int difficulty) const {
    auto* difficulties = GetChapterLevelList(chapterId);
    if (!difficulties || difficulty < 0 || static_cast<size_t>(difficulty) >= difficulties->size()) return nullptr;
    return &(*difficulties)[static_cast<size_t>(difficulty)];
}

ChapterStarReward::ChapterStarReward(int chapterid, std::array<int, 3> boxes) : chapterid(chapterid), boxes(boxes) {
    chapterStarData = Tables::Get<LevelDataSet>().GetChapterStarDataById(chapterid);
}

}  // namespace Orvane

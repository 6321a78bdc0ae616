/*
 * Names the campaign's row lists for loading, then indexes them by id, by chapter and by battle
 * group. Lists hands out the six lists, OnLoadFinished builds the maps from the filled rows, and
 * the getters read them. The chapter and story maps point into the lists, so changing a list
 * afterwards would leave them dangling. Missing keys give null rather than an error.
 */
#include "data/level_table.h"

#include <algorithm>

#include "data/data_manager.h"

namespace Orvane {
namespace {

// Gives the address of the value inside the map, so nothing is copied and the map has to outlive
// the result.
template <class Map>
auto Look(const Map& map, int key) -> decltype(&map.begin()->second) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// The story maps store pointers, so Look yields a pointer to a pointer; this unwraps it after the
// null check.
const LevelStoryData* Story(const std::unordered_map<int, const LevelStoryData*>& map, int key) {
    auto* found = Look(map, key);
    return found ? *found : nullptr;
}

}  // namespace

std::vector<TableList> LevelDataSet::Lists() {
    return {ListOf("chapterList", chapterList),         ListOf("storyList", storyList),
            ListOf("levelInfoList", levelInfoList),     ListOf("levelBattleList", levelBattleList),
            ListOf("enemyPropertyList", enemyPropertyList), ListOf("chapterStarList", chapterStarList)};
}

void LevelDataSet::OnLoadFinished() {
    chapterMap.Build(chapterList, &LevelChapterData::id);
    storyMap.Build(storyList, &LevelStoryData::id);
    levelInfoMap.Build(levelInfoList, &LevelInfoData::id);
    levelBattleMap.Build(levelBattleList, &LevelBattleData::id);
    enemyPropertyMap.Build(enemyPropertyList, &EnemyPropertyData::id);
    chapterIdMap.Build(chapterStarList, &ChapterStarData::id);
    // Star rows are indexed twice: by their own id above, and here by a key made from chapter and
    // difficulty.
    chapterstarMap.Build(chapterStarList, [](const ChapterStarData& row) {
        return ChapterDifficultyToID(row.groupId, row.difficultyType);
    });

    for (const LevelStoryData& story : storyList) {
        // The first story of a chapter stays, because try_emplace leaves an existing entry alone.
        chapterFirstStoryDict.try_emplace(story.chapterId, &story);
        // Each later story overwrites the one before, so the last that isn't an End mark remains.
        // A chapter with nothing but End marks gets no entry.
        if (story.storyType != static_cast<int>(StoryType::End)) chapterEndStoryDict[story.chapterId] = &story;
        if (story.storyType == static_cast<int>(StoryType::Level)) levelStoryMap[story.levelId] = &story;
    }
    for (const LevelInfoData& level : levelInfoList) {
        auto& difficulties = chapterLevelList[level.groupId];
        // Clamping keeps a negative difficulty from turning into a huge size. The outer index is
        // the difficulty, so gaps are filled with empty lists: rows of 0 and 2 alone give three
        // lists, the middle one empty.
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
    return Story(levelStoryMap, levelId);
}

const LevelStoryData* LevelDataSet::GetPreStoryData(int storyId) const {
    const LevelStoryData* story = GetStoryData(storyId);
    // The first row has nothing before it; for the others the neighbour in memory is the previous
    // story, even if it belongs to another chapter.
    return story && story != &storyList.front() ? story - 1 : nullptr;
}

const LevelStoryData* LevelDataSet::GetNextStoryData(int storyId) const {
    const LevelStoryData* story = GetStoryData(storyId);
    // Checked before stepping on, since the row after the last one must not be read.
    if (!story || story == &storyList.back()) return nullptr;
    const LevelStoryData* next = story + 1;
    return story->chapterId != 0 && next->chapterId != story->chapterId ? nullptr : next;
}

const LevelStoryData* LevelDataSet::GetChapterFirstStory(int chapterId) const {
    return Story(chapterFirstStoryDict, chapterId);
}

const LevelStoryData* LevelDataSet::GetChapterEndStory(int chapterId) const {
    return Story(chapterEndStoryDict, chapterId);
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
    // The outer list ends at the chapter's highest difficulty, so anything above gives null, while
    // a gap below gives an empty list. Callers have to allow for both.
    if (!difficulties || difficulty < 0 || static_cast<size_t>(difficulty) >= difficulties->size()) return nullptr;
    return &(*difficulties)[static_cast<size_t>(difficulty)];
}

ChapterStarReward::ChapterStarReward(int chapterid, std::array<int, 3> boxes) : chapterid(chapterid), boxes(boxes) {
    const DataManager* tables = DataManager::Instance();
    // The row is looked up only if the manager and its level table exist. The id is that of a star
    // row, not of a chapter.
    if (tables && tables->levelDataSet) chapterStarData = tables->levelDataSet->GetChapterStarDataById(chapterid);
}

}  // namespace Orvane

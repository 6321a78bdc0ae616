/*
 * Builds lookup maps over the campaign's rows after loading and answers questions from them: which
 * story belongs to a level, which step comes next, which levels a chapter has at a difficulty.
 * OnLoadFinished has to run before the map-based getters can find anything. The maps hold pointers
 * into the row lists, so those rows must not move while the maps are in use. A lookup that finds
 * nothing gives null.
 */
#include "data/level/level_table.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(LevelChapterData, id, chapterNum, chapterName, chapterDescribe, icon, picture, unlockLevel, levelwindow, story, unlockStory,
             noshowbox, dropsuitshow, dropitemshow, boxshowType, boxshowdes1, boxshowdes2)
TABLE_FIELDS(LevelStoryData, id, chapterId, storyType, levelId, autoEnter, inscreen, outscreen, backgroundMusic, volume, dynamicComics,
             backgroundPicture, rolePicture, leveldes)
TABLE_FIELDS(LevelInfoData, id, groupId, chapter, Name, icon, whetherBoss, passbox, gameplayType, difficultyType, wintype, winparameter,
             battlepassive, lvLimit, Unlock, scenecheckmod, nextlevel, frequency, physical, raisephysical, consumeProp1, propNum1,
             consumeProp2, propNum2, background, nogodbeast, sceneEvents, storyhero, specialposition, positioneffect, storyheroproperty,
             storyheroposition, expLeader, expHero, expGodBeast, expGodBeastpool, goldDrop, firsDrop, dropId, goldbasedrop, goldspecialdrop,
             battleGroup, failreward, battleMusic, bossMusic, victoryMusic, failMusic, resultTips, roomid, whetherstatistics, loadingpic,
             loadingtips, is7stage, require1, parameter1, des1, require2, parameter2, des2, require3, parameter3, des3, threestarexpLeader,
             threestarexpHero, threestarexpGodBeast, threestarexpGodBeastpool, threestargoldDrop, threestardropId, raiseexpLeader,
             raiseexpHero, raiseexpGodBeast, raiseexpGodBeastpool, raisegoldDrop, raisedropId)
TABLE_FIELDS(LevelBattleData, id, battleGroup, hero_1, property_1, postion1, hero_2, property_2, postion2, hero_3, property_3, postion3,
             hero_4, property_4, postion4, hero_5, property_5, postion5, hero_6, property_6, postion6)
TABLE_FIELDS(EnemyPropertyData, id, level, star, enemyType, bosshpbar, HP, ATK, SPEED, DEF, CRIRATE, CriDamage, ExceptionRate,
             ExceptionResist, equipsuit_1, equipsuit_2, equipsuit_3)
TABLE_FIELDS(ChapterStarData, id, groupId, difficultyType, star1, reward1, star2, reward2, star3, reward3)
TABLE_SET(LevelDataSet)

namespace {

// The return type follows the map's value, so one template serves groups and nested lists alike.
// The pointer leads into the map itself.
template <class Map>
auto Look(const Map& map, int key) -> decltype(&map.begin()->second) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// For maps whose values are already pointers: takes one level of indirection off, so callers get
// the row or null.
template <class Row>
const Row* RowAt(const std::unordered_map<int, const Row*>& map, int key) {
    auto* found = Look(map, key);
    return found ? *found : nullptr;
}

}  // namespace

// Expects empty maps, since waves and levels are appended and a second run would add them twice.
void LevelDataSet::OnLoadFinished() {
    // The key joins chapter and difficulty: chapter 12 at difficulty 2 gives 2 + 12 * 10 = 122.
    // Difficulties must stay within 0 to 9, or the keys of neighbouring chapters collide.
    for (const ChapterStarData& row : chapterStarList) chapterstarMap[ChapterDifficultyToID(row.groupId, row.difficultyType)] = &row;
    for (const LevelStoryData& story : storyList) {
        // try_emplace keeps a chapter's first story, while the assignments below overwrite and so
        // keep the last. Both go by table order, not by id.
        chapterFirstStoryDict.try_emplace(story.chapterId, &story);
        if (story.storyType != static_cast<int>(StoryType::End)) chapterEndStoryDict[story.chapterId] = &story;
        if (story.storyType == static_cast<int>(StoryType::Level)) levelStoryMap[story.levelId] = &story;
    }
    for (const LevelInfoData& level : levelInfoList) {
        auto& difficulties = chapterLevelList[level.groupId];
        // A negative difficulty lands in list 0; cast unclamped, it would become a huge index. If
        // a chapter's first row has difficulty 2, the resize makes three lists, and the first two
        // stay empty until rows for them come.
        auto difficulty = static_cast<size_t>(std::max(level.difficultyType, 0));
        if (difficulties.size() <= difficulty) difficulties.resize(difficulty + 1);
        difficulties[difficulty].push_back(&level);
    }
    // Each row adds one wave to its group, in table order. A place with hero 0 is kept, so the
    // others don't shift.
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
    // Pointer arithmetic relies on the rows lying side by side in table order. Unlike
    // GetNextStoryData, this crosses chapter borders.
    return story && story != &storyList.front() ? story - 1 : nullptr;
}

const LevelStoryData* LevelDataSet::GetNextStoryData(int storyId) const {
    const LevelStoryData* story = GetStoryData(storyId);
    if (!story || story == &storyList.back()) return nullptr;
    const LevelStoryData* next = story + 1;
    // From chapter 3 to chapter 4 the answer is null; from chapter 0 the next row is returned
    // whatever its chapter.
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
    // Next means next in the table, not the next higher id. The increment runs only once the row
    // is found, so the end is never advanced.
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
    // Here chapterid is the id of a star row, which names its chapter in groupId. An unknown id
    // leaves null.
    chapterStarData = Tables::Get<LevelDataSet>().GetChapterStarDataById(chapterid);
}

}  // namespace Orvane

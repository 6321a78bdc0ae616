#pragma once

#include <array>

#include "data/table.h"

namespace Orvane {

enum class StoryType { Movie = 0, Picture = 1, Level = 2, Tip = 3, Location = 4, End = 99 };

struct LevelChapterData {
    int id = 0, chapterNum = 0;
    int chapterName = 0, chapterDescribe = 0;  ///< text ids
    std::string icon, picture;
    int unlockLevel = 0;
    std::string levelwindow;
    int story = 0, unlockStory = 0;
    std::vector<int> noshowbox, dropsuitshow, dropitemshow, boxshowType, boxshowdes1, boxshowdes2;
};

struct LevelStoryData {
    int id = 0, chapterId = 0;
    int storyType = 0;  ///< a StoryType
    int levelId = 0;    ///< the level that a Level story belongs to
    bool autoEnter = false;
    std::string inscreen, outscreen, backgroundMusic;
    float volume = 0;
    std::string dynamicComics, backgroundPicture, rolePicture, leveldes;
};

struct LevelInfoData {
    int id = 0;
    int groupId = 0;  ///< the chapter
    int chapter = 0;
    int Name = 0;  ///< text id
    std::string icon;
    int whetherBoss = 0, passbox = 0, gameplayType = 0;
    int difficultyType = 0;  ///< place in the chapter's list of difficulties
    int wintype = 0, winparameter = 0;
    std::vector<int> battlepassive;
    int lvLimit = 0, Unlock = 0, scenecheckmod = 0, nextlevel = 0, frequency = 0;

    int physical = 0;  ///< stamina cost
    int raisephysical = 0, consumeProp1 = 0, propNum1 = 0, consumeProp2 = 0, propNum2 = 0;

    int background = 0, nogodbeast = 0, sceneEvents = 0, storyhero = 0, specialposition = 0;
    std::vector<int> positioneffect;
    int storyheroproperty = 0, storyheroposition = 0;

    int expLeader = 0, expHero = 0, expGodBeast = 0, expGodBeastpool = 0;
    std::vector<int> goldDrop;
    int firsDrop = 0, dropId = 0, goldbasedrop = 0;
    std::vector<int> goldspecialdrop;

    int battleGroup = 0, failreward = 0;
    std::string battleMusic, bossMusic, victoryMusic, failMusic;
    std::vector<int> resultTips;
    int roomid = 0, whetherstatistics = 0;
    std::vector<int> loadingpic, loadingtips;
    int is7stage = 0;

    int require1 = 0;
    std::vector<int> parameter1;
    std::string des1;
    int require2 = 0;
    std::vector<int> parameter2;
    std::string des2;
    int require3 = 0;
    std::vector<int> parameter3;
    std::string des3;

    int threestarexpLeader = 0, threestarexpHero = 0, threestarexpGodBeast = 0, threestarexpGodBeastpool = 0;
    std::vector<int> threestargoldDrop;
    int threestardropId = 0;

    int raiseexpLeader = 0, raiseexpHero = 0, raiseexpGodBeast = 0, raiseexpGodBeastpool = 0;
    std::vector<int> raisegoldDrop;
    int raisedropId = 0;
};

/// One enemy wave of a battle group.
struct LevelBattleData {
    int id = 0, battleGroup = 0;
    int hero_1 = 0, property_1 = 0;
    std::vector<int> postion1;
    int hero_2 = 0, property_2 = 0;
    std::vector<int> postion2;
    int hero_3 = 0, property_3 = 0;
    std::vector<int> postion3;
    int hero_4 = 0, property_4 = 0;
    std::vector<int> postion4;
    int hero_5 = 0, property_5 = 0;
    std::vector<int> postion5;
    int hero_6 = 0, property_6 = 0;
    std::vector<int> postion6;
};

struct EnemyPropertyData {
    int id = 0, level = 0, star = 0, enemyType = 0, bosshpbar = 0;
    int HP = 0, ATK = 0, SPEED = 0, DEF = 0, CRIRATE = 0, CriDamage = 0, ExceptionRate = 0, ExceptionResist = 0;
    int equipsuit_1 = 0, equipsuit_2 = 0, equipsuit_3 = 0;
};

/// What the collected stars of a chapter give, for one difficulty.
struct ChapterStarData {
    int id = 0;
    int groupId = 0;  ///< the chapter
    int difficultyType = 0;
    int star1 = 0, reward1 = 0, star2 = 0, reward2 = 0, star3 = 0, reward3 = 0;

    std::array<int, 3> StarList() const { return {star1, star2, star3}; }
    std::array<int, 3> RewardList() const { return {reward1, reward2, reward3}; }
};

struct BattleEnemyInfo {
    int enemyId = 0;
    int propertyId = 0;
};

/// The enemy waves of a battle, six places each.
struct BattleEnemyGroup {
    std::vector<std::array<BattleEnemyInfo, 6>> waves;
};

/// The story campaign and all levels: chapters, stories, levels, enemies, star rewards.
class LevelDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "LevelData";

    void OnLoadFinished() override;

    const LevelInfoData* GetLevelInfo(int id) const { return levelInfoList.Find(id); }
    const Rows<LevelInfoData>& GetLevelInfo() const { return levelInfoList; }
    const LevelBattleData* GetLevelBattleInfo(int id) const { return levelBattleList.Find(id); }
    const EnemyPropertyData* GetEnemyProperty(int id) const { return enemyPropertyList.Find(id); }
    const BattleEnemyGroup* GetBattleGroup(int groupId) const;

    const LevelStoryData* GetFirstStory() const { return storyList.empty() ? nullptr : &storyList.front(); }
    const LevelStoryData* GetStoryData(int storyId) const { return storyList.Find(storyId); }
    const LevelStoryData* GetStoryDataByLevel(int levelId) const;
    const LevelStoryData* GetPreStoryData(int storyId) const;
    /// The story after this one; none at the end of its chapter. Stories without a chapter just go on.
    const LevelStoryData* GetNextStoryData(int storyId) const;
    const LevelStoryData* GetChapterFirstStory(int chapterId) const;
    /// The chapter's last story that is more than its end mark.
    const LevelStoryData* GetChapterEndStory(int chapterId) const;

    const LevelChapterData* GetChapter(int id) const { return chapterList.Find(id); }
    const LevelChapterData* GetNextChapter(int chapterId) const;
    using Levels = std::vector<const LevelInfoData*>;
    /// By difficulty; difficulties that the chapter lacks below its highest are empty lists.
    const std::vector<Levels>* GetChapterLevelList(int chapterId) const;
    const Levels* GetChapterLevelList(int chapterId, int difficulty) const;

    const ChapterStarData* GetChapterStarData(int chapterid, int diff) const;
    const ChapterStarData* GetChapterStarDataById(int id) const { return chapterStarList.Find(id); }
    static int ChapterDifficultyToID(int chapterid, int diff) { return diff + chapterid * 10; }

    Rows<LevelChapterData> chapterList{this, "chapterList", &LevelChapterData::id};
    Rows<LevelStoryData> storyList{this, "storyList", &LevelStoryData::id};
    Rows<LevelInfoData> levelInfoList{this, "levelInfoList", &LevelInfoData::id};
    Rows<LevelBattleData> levelBattleList{this, "levelBattleList", &LevelBattleData::id};
    Rows<EnemyPropertyData> enemyPropertyList{this, "enemyPropertyList", &EnemyPropertyData::id};
    Rows<ChapterStarData> chapterStarList{this, "chapterStarList", &ChapterStarData::id};

private:
    std::unordered_map<int, const ChapterStarData*> chapterstarMap;
    std::unordered_map<int, const LevelStoryData*> levelStoryMap, chapterFirstStoryDict, chapterEndStoryDict;
    std::unordered_map<int, BattleEnemyGroup> battleGroupMap;
    std::unordered_map<int, std::vector<Levels>> chapterLevelList;
};

/// The three star boxes of a chapter, as the server holds them, with what they give.
struct ChapterStarReward {
    int chapterid = 0;
    std::array<int, 3> boxes{};  ///< 0 closed, 1 may be claimed, 2 claimed
    const ChapterStarData* chapterStarData = nullptr;

    ChapterStarReward(int chapterid, std::array<int, 3> boxes);
    /// Whether the box has been claimed.
    bool Get(int index) const { return index >= 0 && index < 3 && boxes[static_cast<size_t>(index)] == 2; }
};

}  // namespace Orvane

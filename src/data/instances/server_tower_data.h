#pragma once

#include <string>
#include <vector>

#include "data/instances/tower_table.h"

namespace Orvane {

class MessageDispatcher;
struct LevelInfoData;

/// How far the player has climbed the tower, on the easy ladder and on the hard one, and what its page remembers over a fight.
class ServerInfiniteTowerData {
public:
    enum Difficulty { Easy = 1, Hard = 2 };
    struct Hire {
        int id = 0, times = 0;  ///< a row of the tower's heroes, and how often he came already
    };
    struct Use {
        int heroGroup = 0, times = 0;
    };

    static void Register(MessageDispatcher& dispatcher);
    static void SendGetInfiniteTower();
    static void SendStrategyInfiniteTower(int stage);

    static int MaxStageCount() { return static_cast<int>(Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList.size()); }
    /// Where the hard ladder begins.
    static int HardBegin();
    const InfiniteTowerLevelData* GetCurTowerLevelData() const;
    /// What is fought on a stage; none where the ladder has no such stage.
    static const LevelInfoData* GetTowerLevelInfoData(int stage, Difficulty difficulty);
    /// The stage's look, as its buttons and its page know it.
    std::string GetTowerStageState(int stage) const;
    /// The one fight that each ladder offers.
    bool CanFight(int stage, Difficulty difficulty) const;
    int NextStage(bool hard) const;

    int EasyStage = 0, HardStage = 0;  ///< the next to fight; 0 until the server has said it
    int CurSelectStage = 0;
    bool IsUseNewStage = true;       ///< false while a won stage waits to be celebrated
    bool IsShowStageUnlock = false;  ///< and the next one to open
    bool IsHardTab = false, IsAfterBattleBack = false;
    std::vector<Hire> Hirelist;
    std::vector<Use> StatisticsHeroes;
    int TotalUseNum = 0;

private:
    void Progress(int easy, int hard);
};

}  // namespace Orvane

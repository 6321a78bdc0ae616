#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "protocol/arena.pb.h"

namespace Orvane {

class MessageDispatcher;
struct PVCClassTableData;
struct RewardItem;

/// The player's arena, as the server told it last: his standing, the series of fights that he is in, who has attacked him, and
/// his coaches. The main team attacks, so nothing more is kept of it.
class ArenaDataManage {
public:
    static constexpr int PVC_FIGHT_REVENGE_ENEMY_ERR = 4020, PVC_FIGHT_REVENGE_ENEMY_CANNOT = 4021, PVC_QUERYENEMYINFO_REVENGE_ERR = 4022;
    static void Register(MessageDispatcher& dispatcher);

    /// None before the server has told.
    std::shared_ptr<const GameMessage::PVCDefense> defense;
    int dailyKill = 0;
    bool isreward = false;  ///< the reward for today's wins has been taken

    // The series.
    bool isFighting = false;
    int winCount = 0, lostCount = 0;
    std::vector<GameMessage::PVCEnemy> enemyinfoList;
    int64_t enemyRefreshTime = 0;  ///< until then other rivals cost money; 0 for no time
    std::vector<GameMessage::PVC_BOX_INFO> boxes;

    std::vector<GameMessage::PVCRecord> RecordList;
    std::vector<GameMessage::PVCTrain> TrainInfoList;
    bool IsOpenTrainWindow = false;  ///< the list of coaches comes back with the arena's page

    static int MaxKill();
    static int TicketNeed();
    /// As many wins, or as many defeats, end a series.
    static int SeriesWins();
    static int SeriesLosses();
    bool SeriesIsOver() const { return winCount >= SeriesWins() || lostCount >= SeriesLosses(); }
    /// Coaches who wait for the player.
    int GetFightRobotNum() const;
    /// By the grade that the server names; none without a standing.
    const PVCClassTableData* Grade() const;
    /// What a grade brings; none when a table lacks it.
    static const std::vector<RewardItem>* GetRewardList(const PVCClassTableData& grade);

    static void AskBaseInfo();
    /// Without a running series this begins one, and takes its tickets.
    static void AskSeries();
    static void AskRecords();
    static void AskCoaches();
    static void AskEnemy(int64_t guid, int grade, int64_t revenge = 0);
    static void ChangeEnemies();
    static void ClaimDailyKill();
    static void ClaimBox(int box);
    /// Takes what is left, and ends the series.
    static void ClaimAll();
};

}  // namespace Orvane

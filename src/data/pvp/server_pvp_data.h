#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "data/hero/units.h"
#include "data/room/room_requests.h"

namespace Orvane {

namespace GameMessage {
class BattlePlayerInfo;
class GameMessage_GCFriendPVPInviteRET;
class GameMessage_GCRequestMatchingInfoRET;
class GameMessage_RCPVPShowHeroRET;
class GameMessage_RCUpdateSelectHeroInfoRET;
class MatchingInfo;
class PVPBattleInfo;
class PVPRecordList;
class TeamDetailInfo;
}  // namespace GameMessage

enum class PVPFunctionState { Open = 0, Close = 1, Lock = 2, Balance = 3 };
enum class FListType { Friend = 0, Guild = 1 };

/// A challenge to a duel that waits until the player has time for it.
struct PVPFriendInviteData {
    std::shared_ptr<const GameMessage::GameMessage_GCFriendPVPInviteRET> msg;
    int64_t startTime = 0;
};

/// Matches against other players, and duels with friends: the season, the room, both players, what they choose. All times are
/// seconds of the server's clock.
class ServerPVPData {
public:
    // What the server said last; none before.
    std::shared_ptr<const GameMessage::GameMessage_GCRequestMatchingInfoRET> mainData;
    std::shared_ptr<const GameMessage::MatchingInfo> matchInfo;
    std::shared_ptr<const GameMessage::BattlePlayerInfo> selfPlayerInfo, enemyPlayerInfo;
    std::shared_ptr<const GameMessage::TeamDetailInfo> selfTeamDetail;
    std::vector<std::shared_ptr<const GameMessage::PVPRecordList>> recordList;

    BattleRoom room;
    bool isFriendBattle = false;
    bool selfStatus = false, enemyStatus = false;  ///< ready for the battle
    int64_t matchEndTime = 0;                      ///< of the count-down in the room

    bool isInviting = false;  ///< waits for the answer to a challenge
    int64_t friendCompareEndTime = 0, lastFriendBattleTime = 0;
    bool isWithdrawing = false;                  ///< has taken his own challenge back, and hasn't heard yet
    std::deque<PVPFriendInviteData> inviteList;  ///< challenges to the player, the oldest first
    std::deque<int64_t> answering;               ///< whose challenges he has answered, and hasn't heard yet
    bool isShowChooseAnim = false;               ///< the page of all matches is entered from the city

    /// Who meets whom.
    template <class Sides>
    void TakePlayers(const Sides& sides) {
        for (const GameMessage::PVPBattleInfo& side : sides) TakePlayer(side);
    }
    void OnRCUpdateSelectHeroInfo(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push);
    void OnRCPVPShowHeroRET(const GameMessage::GameMessage_RCPVPShowHeroRET& push);
    /// The player has left the battle.
    void ClearData();

    int64_t GetRemainSecs() const;
    std::shared_ptr<const GameMessage::TeamDetailInfo> GetEnemyTeamDetailInfo() const;
    /// Heroes of a quality, or with -1 all, the best first.
    const std::vector<Ref<NormalHero>>& GetNormalHeroList(int quality);
    /// Days since the realm has opened.
    int GetServerStartDays() const;

    // Rules.
    static int GetPVPConstantForInt(const std::string& key);
    static std::string GetPVPConstantForString(const std::string& key);
    static std::string GetPVPOpenTime(int index);  ///< "12:00-14:00", of the first or the second time
    static PVPFunctionState GetPVPFunctionState();
    static PVPFunctionState GetPVCFunctionState();  ///< the arena
    /// Whether a friend can be challenged, by his online status.
    static bool IsCouldBeInvitedPK(int status, bool showPop);
    static bool IsCanInvite(bool showPop);
    bool CheckFriendBattleCD() const;

    // Requests.
    static void SendFightMatching();
    static void SendLeaveMatching();
    static void SendGetPVPMainData();
    static void SendGetPVPRecord();
    static void SendConfirmNewSeason();
    void SelectBattleHero(int64_t heroGuid, int heroPos) const { SendMsgSelectBattleHero(room, heroGuid, heroPos); }
    void SendAllSelectHero(const Team& team) const { SendMsgSelectBattleHero(room, team); }
    void SendSelectBattleHeroReady();
    void SendFriendPVPInvite(int64_t guid, FListType list) const;
    void SendFriendPVPCancel();
    void SendFriendPVPAgree(int64_t sourceGuid, bool agree);

private:
    void TakePlayer(const GameMessage::PVPBattleInfo& side);

    std::vector<Ref<NormalHero>> sorted;
    int sortedVersion = -1, sortedQuality = -1;
};

}  // namespace Orvane

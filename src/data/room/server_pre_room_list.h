#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/time_data_tool.h"

namespace Orvane {

struct TeamIndexTableData;
struct TeamRoomTableData;

namespace GameMessage {
class PreRoomInfo;
class PreRoomLimitInfo;
class PreRoomPlayerInfo;
}  // namespace GameMessage

/// Somebody in a room where a team gathers.
struct PreRoomMember {
    std::string name;
    int64_t guid = 0, guildid = 0;
    int portrait = 0, portraitFrame = 0, level = 0;
    int status = 0;  ///< GameMessage::PlayerOnlineStatus
    bool isMaster = false, ready = false;
    PreRoomMember() = default;
    explicit PreRoomMember(const GameMessage::PreRoomPlayerInfo& info);
};

/// Whom a room is for.
struct PreRoomLimits {
    int lvlLimitDown = 0, lvlLimitUp = 0;
    int openness = 0;  ///< from 1; 1 is open to everybody
    bool operator==(const PreRoomLimits&) const = default;
};

/// A room that can be joined.
struct ServerPreRoomData {
    int64_t preRoomId = 0;
    const TeamRoomTableData* roomData = nullptr;
    const TeamIndexTableData* indexData = nullptr;
    PreRoomLimits limits;
    int state = 0;  ///< GameMessage::PreRoomState
    std::vector<PreRoomMember> members;
    bool unlocked = false;

    explicit ServerPreRoomData(const GameMessage::PreRoomInfo& info);
    bool IsKnown() const { return roomData && indexData; }
};

/// The room that the player is in. Its place is taken by a new one whenever the server sends the whole room, so that a window can
/// compare them.
struct ServerMyRoomData {
    const int64_t roomGuid;
    const int roomId;
    const PreRoomLimits limits;
    const TimeDataTool::Moment overTime;
    const TeamRoomTableData* const roomData;
    const TeamIndexTableData* const indexData;
    std::vector<PreRoomMember> players;  ///< the leader first

    ServerMyRoomData(int64_t roomGuid, int roomId, const GameMessage::PreRoomLimitInfo& limits);
    template <class Infos>
    void UpdatePlayerList(const Infos& infos) {
        players.clear();
        for (const auto& info : infos) players.emplace_back(info);
    }
    void RemovePlayer(int64_t guid);
    void UpdatePlayerReady(int64_t guid, bool ready);

    const PreRoomMember* Find(int64_t guid) const;
    const PreRoomMember* Leader() const;
    bool IsLeader() const;  ///< the player himself
    bool IsReady() const;
    bool IsFull() const;
    std::string GetMemberName(int64_t guid) const;
};

/// Rooms in which teams gather before they fight together: those to join, the player's own, and who may invite him.
class ServerPreRoomList {
public:
    /// What the server listed: open ones first, those that still wait before all others. Rooms that the tables don't know stay out.
    template <class Infos>
    void UpdateRoomList(const Infos& infos) {
        roomList.clear();
        for (const auto& info : infos) roomList.emplace_back(info);
        SortRooms();
    }
    const std::vector<ServerPreRoomData>& RoomList() const { return roomList; }

    std::shared_ptr<ServerMyRoomData> myRoom;  ///< none outside rooms

    /// Wants no invitation of this player for a while.
    void AddRefuseList(int64_t guid);
    bool InRefuseList(int64_t guid);
    /// False when one of his is open already.
    bool AddInviteList(int64_t guid) { return inviteList.insert(guid).second; }
    void RemoveInviteList(int64_t guid) { inviteList.erase(guid); }

private:
    void SortRooms();

    std::vector<ServerPreRoomData> roomList;
    std::map<int64_t, TimeDataTool::Moment> refuseList;
    std::set<int64_t> inviteList;
};

}  // namespace Orvane

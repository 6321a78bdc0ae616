#pragma once

#include <cstdint>
#include <span>

namespace Orvane {

struct Team;

enum class InviteReply { Agree = 0, Reject = 1, NotOpen = 2 };

/// Which rooms are meant: all, those for one kind of play, or those for one of its difficulties.
struct PreRoomFilter {
    int instanceId = 0, roomType = 0;  ///< GameMessage::PreRoomType
    int dataId = 0;
};

// --- Rooms in which a team gathers. Those without a room's guid mean the player's own.
void SendMsgPreRoomCreate(int id, int lvdown, int lvup, int openness);
void SendMsgPreRoomInvitePlayer(int64_t playerGuid);
/// Also closes his invitation.
void SendMsgPreRoomReplyInvite(int64_t roomGuid, InviteReply reply, int64_t inviter, int dataId);
void SendMsgPreRoomLeave();
void SendMsgPreRoomUpdate(bool ready);
void SendMsgPreRoomKickPlayer(int64_t playerGuid);
void SendMsgPreRoomReady(bool ready);
void SendMsgPreRoomInfo(const PreRoomFilter& filter = {});
/// Not out of a battle.
void SendMsgPreRoomEnter(int64_t roomGuid);
void SendMsgPreRoomOneKeyEnter(const PreRoomFilter& filter = {});
void SendMsgPreRoomReqPreRoomID();
void SendMsgPreRoomOneMoreTime();
/// Only the leader can hand a room over.
void SendMsgPreRoomChangeMaster(int64_t playerGuid);
void SendMsgPreRoomChangePreRoomType(int dataId, int lvdown, int lvup, int openness);
void SendMsgPreRoomStart();
void SendMsgPreRoomEnterGameCancel();
/// Back into a fight that still goes on, or never again.
void SendReplayReEnterRoom(bool goBack);

// --- Heroes for a fight of several players, at the room server that runs it.
struct BattleRoom {
    int64_t guid = 0;
    int server = 0;
};
void SendMsgEnterRoom(const BattleRoom& room);
void SendMsgSelectBattleHero(const BattleRoom& room, int64_t heroGuid, int heroPos);
void SendMsgSelectBattleHero(const BattleRoom& room, const Team& team);
void SendMsgSelectBattleHero(const BattleRoom& room, std::span<const int64_t> heroes, std::span<const int> places);
void SendMsgSelectBattleHeroReady(const BattleRoom& room);
void SendMsgCancelSelectHeroReady(const BattleRoom& room);

}  // namespace Orvane

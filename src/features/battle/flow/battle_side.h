#pragma once

#include <cstdint>

namespace google::protobuf {
class Message;
}
namespace Orvane::GameBattleMsg {
class GameBattle_Init;
}

namespace Orvane {

/// The player's number in battles. Test battles may be played before anybody has logged in.
int64_t SelfGuid();

/// Who computes the battle: the game's own scripts, or a room on a server. Commands go there; what it answers arrives as
/// messages. A battle leaves its side when this ends.
class BattleSide {
public:
    enum class Lib { None = 0, Client = 1, Server = 2 };

    explicit BattleSide(const GameBattleMsg::GameBattle_Init& init);
    ~BattleSide();
    BattleSide(const BattleSide&) = delete;
    BattleSide& operator=(const BattleSide&) = delete;

    const Lib libType;
    const int64_t roomGuid;
    const int roomServerId;
    bool IsRoom() const { return libType != Lib::Client; }

    void SendMsgToBattle(const google::protobuf::Message& command) const;
    /// The units stand: it may begin.
    void Loaded() const;
    /// Each frame: lets scripts go on, and keeps a room awake.
    void Tick();
    void StartHeartBeat();
    void ReceiveHeartBeat();
    void StopHeartBeat() { beating = false; }

    /// After a lost connection: the room sends the battle as it now stands.
    void ReEnter() const;
    /// The player gives up.
    void Quit() const;
    /// The next battle takes place in the same room.
    bool bTransmitToSameServerRoom = false;

private:
    void SendHeartBeat();

    bool beating = false, silent = false;
    double lastSent = 0, lastHeard = 0;  ///< milliseconds
};

}  // namespace Orvane

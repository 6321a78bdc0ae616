#pragma once

#include <cstdint>
#include <string_view>

#include "engine/script/function.h"

namespace google::protobuf {
class Message;
}

namespace Orvane {

/// The battles that the client computes itself, by the content's scripts ("BattleLib/BattleInterface"): stories, tests, the
/// opening. They get the same messages as rooms on servers, and their answers arrive in the same queue.
class LocalBattles {
public:
    LocalBattles();
    ~LocalBattles();
    LocalBattles(const LocalBattles&) = delete;
    LocalBattles& operator=(const LocalBattles&) = delete;
    static LocalBattles* Instance() { return instance; }

    /// Loads the scripts and tells them all rules, once. The first battle does it, if nobody has.
    void Init();
    bool IsInit() const { return isInit; }

    int64_t CreateBattleRoom();
    void DestoryBattleRoom(int64_t room);
    /// Also for rooms of servers, which the scripts ignore.
    void TickRoom(int64_t room);
    void SendMsgToLua(int64_t room, const google::protobuf::Message& message);

private:
    static void TellConstants(lua_State* state);

    static inline LocalBattles* instance = nullptr;
    bool isInit = false;
    ScriptFunction onMsg, tickRoom;
};

}  // namespace Orvane

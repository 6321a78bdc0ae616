/*
 * Drives the battle library without the game around it, in a script host of its own. Tell passes
 * messages in as bytes; what the script answers through OnMsgBack is decoded into the inbox, and
 * Next hands it out one by one, ticking the room while there is nothing. The contract is told of
 * what is sent and, while watched is set, of what Next returns. Rules have to be told before the
 * first battle begins.
 */
#pragma once

#include <deque>
#include <fstream>
#include <sstream>

#include "engine/event_system.h"
#include "engine/script/message_record.h"
#include "engine/script/script_host.h"
#include "platform/clock.h"
#include "support/battle_contract.h"
#include "support/log_capture.h"

namespace Orvane {

constexpr int64_t self = 77;

/// The client's side of the battle library: rules at the start, then one battle after the other.
struct Library {
    LogCapture log;
    ScriptHost host;
    std::deque<MessagePtr> inbox;
    BattleContract contract;
    bool watched = true;  ///< whether the contract sees what comes

    Library() {
        EventSystem::FollowFrames(true);
        Offer("OnMsgBack", [](lua_State* state) {
            // The closure carries a bare pointer to this object, so a Library must stay where it
            // was made for as long as the script runs.
            auto* self = static_cast<Library*>(lua_touserdata(state, lua_upvalueindex(1)));
            self->inbox.push_back(DecodeMessage(ReadValue<int>(state, 2), ReadValue<std::string_view>(state, 3)));
            return 0;
        });
        Offer("BattleLog", [](lua_State* state) {
            LogSystem::Error("{0}", ReadValue<std::string>(state, 1));
            return 0;
        });
        std::stringstream fixture;
        fixture << std::ifstream(ORVANE_BATTLE_FIXTURE).rdbuf();
        host.Run(fixture.str(), "fixture");
        // Callbacks and constants are in place before the library is loaded, so that its code can
        // find them from the start.
        host.Run("ConstTableData = { battle_speed_length = '1000', battle_pvp_countdown = '15' }", "constants");
        host.Require("BattleLib/BattleInterface");
        host.Call("Battle_InitManager");
    }
    /// The tests' own rules, one for each thing that battles can do.
    void TakeFixture() {
        // Rules belong to no single battle, hence guid 0.
        Tell(0, 5002, Ask("FixtureRules"));
        Tell(0, 5003, Ask("FixtureSummoned"));
    }
    ~Library() { EventSystem::FollowFrames(false); }

    void Offer(const char* name, lua_CFunction function) {
        lua_pushlightuserdata(host.State(), this);
        lua_pushcclosure(host.State(), function, 1);
        lua_setglobal(host.State(), name);
    }
    template <class... Args>
    std::string Ask(const char* function, const Args&... args) {
        return host.Function(function).Call<std::string>(args...).value_or("");
    }
    std::string Log() const {
        std::string text;
        for (const auto& line : log.lines) text += line + "\n";
        return text;
    }
    void Tell(int64_t guid, int id, const std::string& bytes) {
        contract.Sent(*DecodeMessage(id, bytes));
        host.Call("Battle_OnMsg", guid, id, bytes);
    }
    void Tell(int64_t guid, const google::protobuf::Message& message) { Tell(guid, MessageId(message), message.SerializeAsString()); }

    int64_t Room(unsigned seed) {
        // Seeded before the room is made, so that the same seed gives the same battle.
        host.Run(fmt::format("math.randomseed({})", seed), "seed");
        return *host.Function("Battle_CreateRoom").Call<int64_t>();
    }
    int64_t Begin(unsigned seed, int winType = 0) {
        int64_t guid = Room(seed);
        Tell(guid, 5001, Ask("FixtureBattle", guid, winType, self));
        return guid;
    }
    MessagePtr Next(int64_t guid, float frame = 1 / 60.f, double limit = 90) {
        // No time passes while messages are waiting: three from one tick are handed out by three
        // calls. In silence it gives up after limit, by default 90 seconds or about 5400 ticks,
        // and returns null.
        for (double waited = 0; inbox.empty() && waited < limit; waited += frame) {
            Clock::Advance(frame);
            host.Call("Battle_TickRoom", guid);
        }
        if (inbox.empty()) return nullptr;
        MessagePtr message = inbox.front();
        inbox.pop_front();
        if (watched) contract.Received(*message);
        return message;
    }
};

}  // namespace Orvane

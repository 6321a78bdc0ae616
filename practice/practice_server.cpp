/*
 * Accepts clients on a login and a gate port and lets Lua scripts answer them. Bytes go from
 * Connection::Receive through the frame parser to Take, which calls the script function named
 * after the message; what it sends passes through Answer, where planned troubles spoil it, and
 * then through Send and Write. One thread runs the asio context and with it the Lua state, the
 * connections and the troubles, so none of them has a lock. Other threads post their work to that
 * context and wait for the result.
 */
#include "practice/practice_server.h"

#include <fmt/format.h>
#include <google/protobuf/message.h>

#include <asio.hpp>
#include <atomic>
#include <deque>
#include <future>
#include <map>
#include <optional>
#include <set>
#include <thread>

#include "data/script_tables.h"
#include "engine/network/frame.h"
#include "engine/script/message_record.h"
#include "engine/script/meta.h"
#include "platform/content.h"
#include "platform/log.h"
#include "practice/battle_binding.h"
#include "practice/feeds.h"
#include "protocol/battle.pb.h"

namespace Orvane {

using asio::ip::tcp;

namespace {

constexpr char playerMeta[] = "Orvane.player";

struct Connection;
using ConnectionPtr = std::shared_ptr<Connection>;

/// One client. All of it happens on the server's own thread.
struct Connection : std::enable_shared_from_this<Connection> {
    Connection(tcp::socket socket, PracticeServer::Impl& server) : socket(std::move(socket)), server(server) {}

    void Receive();
    void Send(const std::string& bytes, bool closeAfterwards = false);
    void Write();
    void Close();

    tcp::socket socket;
    PracticeServer::Impl& server;
    FrameParser parser;
    std::string outgoing, underway;  ///< all that one request causes goes out together
    size_t bytewise = 0;             ///< so many bytes go out one by one
    bool writing = false, closing = false, open = true;
    int player = LUA_NOREF;  ///< what scripts see of it, with all that they keep there
};

}  // namespace

// The context stands first because the acceptors are built from it and it has to outlive them.
// Once `thread` runs, the Lua state, `connections` and `troubles` may be touched from that thread
// only.
struct PracticeServer::Impl {
    asio::io_context context;
    tcp::acceptor login;
    // Port 0 lets the system choose a free one; scripts learn it from the global gatePort.
    tcp::acceptor gate{context, {asio::ip::address_v4::loopback(), 0}};
    lua_State* lua = luaL_newstate();
    std::set<ConnectionPtr> connections;
    std::map<std::string, std::deque<Trouble>> troubles;
    // Atomic because ConnectionCount() reads it from other threads without posting.
    std::atomic<int> connectionCount = 0;
    // Shared by all connections; after 32767 it goes on at -32768.
    int16_t sequence = 0;
    std::optional<Trouble> current;  ///< of the message that is being answered
    std::thread thread;
    std::unique_ptr<Feeds> feeds;

    explicit Impl(int loginPort) : login(context, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(loginPort)}) {
        luaL_openlibs(lua);
        script::PrepareValues(lua);
        BindMessageRecords(lua);
        BindPlayer();
        BindTables();
        BindBattle(lua);
        lua_pushinteger(lua, gate.local_endpoint().port());
        lua_setglobal(lua, "gatePort");
        lua_getglobal(lua, "package");
        lua_pushstring(lua, ORVANE_SOURCE_DIR "/practice/scripts/?.lua;" ORVANE_SOURCE_DIR "/content/Scripts/?.lua");
        lua_setfield(lua, -2, "path");
        lua_pop(lua, 1);
        // Feeds answers on its own threads from here on, but a request that comes this early only
        // posts its work, which waits until the context runs.
        feeds = std::make_unique<Feeds>([this](const std::string& path) { return ReadFeed(path); });
        lua_pushstring(lua, feeds->Address().c_str());
        lua_setglobal(lua, "feedAddress");
        // The globals above have to be set by now, as the script may read them while it loads. If
        // it fails, the error is logged and the server starts all the same.
        Try(luaL_dofile(lua, ORVANE_SOURCE_DIR "/practice/scripts/main.lua"));
        // These pending accepts also keep context.run() busy; without any work it would return at
        // once and the thread would end.
        Accept(login);
        Accept(gate);
        thread = std::thread([this] { context.run(); });
    }

    /// What the script's commentFeed(path) gives, asked from any thread.
    std::optional<std::string> ReadFeed(const std::string& path) {
        std::promise<std::optional<std::string>> read;
        // Capturing by reference holds because the caller stays blocked below until the promise is
        // set. Called on the context's own thread, this would wait forever.
        asio::post(context, [&] {
            std::optional<std::string> text;
            lua_getglobal(lua, "commentFeed");
            lua_pushstring(lua, path.c_str());
            if (Try(lua_pcall(lua, 1, 1, 0))) {
                // A nil, or a failed script, leaves `text` without a value, which Feeds turns into
                // a 404.
                if (lua_isstring(lua, -1)) text = ReadValue<std::string>(lua, -1);
                lua_pop(lua, 1);
            }
            read.set_value(std::move(text));
        });
        return read.get_future().get();
    }

    ~Impl() {
        // A feed request may be waiting in ReadFeed for the context's thread. If the context
        // stopped first, that request would never end, and neither would the join in ~Feeds.
        feeds = nullptr;  // while there is still somebody to answer
        asio::post(context, [this] {
            login.close();
            gate.close();
            // Close() erases from `connections`, so the loop goes over a copy.
            for (const auto& connection : std::set(connections)) connection->Close();
            context.stop();
        });
        thread.join();
        connections.clear();
        // Only after the join is it certain that no handler still uses the Lua state.
        lua_close(lua);
    }

    // Takes the outcome of a Lua load or call. On failure the error message is logged and popped,
    // so the stack is as before the call; on success the results are left for the caller to pop.
    bool Try(int outcome) {
        if (outcome == LUA_OK) return true;
        LogSystem::Error("practice server: {0}", lua_tostring(lua, -1));
        lua_pop(lua, 1);
        return false;
    }

    void Accept(tcp::acceptor& acceptor) {
        acceptor.async_accept([this, &acceptor](std::error_code failed, tcp::socket socket) {
            // Closing the acceptor ends the chain here, since only a successful accept asks for
            // the next.
            if (failed) return;
            std::error_code ignored;
            socket.set_option(tcp::no_delay(true), ignored);
            auto connection = std::make_shared<Connection>(std::move(socket), *this);
            connections.insert(connection);
            // The userdata carries one table for the script's own fields. Its registry reference
            // makes every handler see the same object, so what a script stores on a player is
            // still there at the next message.
            script::NewUserdata(lua, connection, playerMeta, 1);
            lua_newtable(lua);
            lua_setiuservalue(lua, -2, 1);
            connection->player = luaL_ref(lua, LUA_REGISTRYINDEX);
            connectionCount = static_cast<int>(connections.size());
            connection->Receive();
            Accept(acceptor);
        });
    }

    void BindPlayer();
    void BindTables();
    void Take(const ConnectionPtr& connection, Frame& frame);
    void Answer(const ConnectionPtr& connection, const google::protobuf::Message& message);
    bool KeepsBack(const Connection& connection, const std::string& name, const std::string& frame);
    void After(double seconds, int function);
};

namespace {

void Connection::Receive() {
    auto room = parser.Room();
    // The handler's `self` keeps the connection alive while the read is pending, even when it has
    // left the set.
    socket.async_read_some(asio::buffer(room.data(), room.size()), [self = shared_from_this()](std::error_code failed, size_t count) {
        if (failed) return self->Close();
        self->parser.Received(count);
        Frame frame;
        // One read may bring several frames or a part of one; all whole ones are taken before
        // reading on. The loop asks `open` each time because a handler may close the connection
        // between two frames.
        auto result = FrameParser::Result::Frame;
        while (self->open && (result = self->parser.Next(frame)) == FrameParser::Result::Frame) self->server.Take(self, frame);
        if (result == FrameParser::Result::Broken) return self->Close();
        if (self->open) self->Receive();
    });
}

// Only gathers bytes; the first call posts a Write, and later ones append to what it will find.
// Three frames of 40 bytes sent by one handler thus leave in a single write of 120. After
// closeAfterwards, further sends are ignored, so nothing follows the last bytes.
void Connection::Send(const std::string& bytes, bool closeAfterwards) {
    if (!open || closing) return;
    closing = closeAfterwards;
    outgoing += bytes;
    if (!std::exchange(writing, true)) asio::post(server.context, [self = shared_from_this()] { self->Write(); });
}

void Connection::Write() {
    // An empty `underway` tells Close() that no write is in flight.
    underway.clear();
    if (!open) return;
    // With nothing left, the chain of writes ends and the next Send has to post a new one.
    writing = !outgoing.empty();
    if (!writing) {
        if (closing) Close();
        return;
    }
    // With bytewise at 3 and 10 bytes waiting, three writes carry one byte each and a fourth the
    // other 7. The bytes move to `underway` because async_write needs them unchanged until it is
    // done, while Send may go on appending to `outgoing`.
    underway = outgoing.substr(0, bytewise ? 1 : std::string::npos);
    outgoing.erase(0, underway.size());
    if (bytewise) --bytewise;
    asio::async_write(socket, asio::buffer(underway), [self = shared_from_this()](std::error_code failed, size_t) {
        if (failed) return self->Close();
        self->Write();
    });
}

void Connection::Close() {
    // Scripts, troubles and failed reads or writes may each close the same connection; only the
    // first call does anything.
    if (!std::exchange(open, false)) return;
    std::error_code ignored;
    // Reached when a handler sends and then closes: the posted Write has not run yet, and will
    // find the connection closed. With a write in flight this is skipped, or the bytes could land
    // in the middle of it.
    if (underway.empty() && !outgoing.empty()) socket.write_some(asio::buffer(outgoing), ignored);  // a last word
    socket.shutdown(tcp::socket::shutdown_both, ignored);
    socket.close(ignored);
    luaL_unref(server.lua, LUA_REGISTRYINDEX, player);  // scripts may keep theirs for longer
    // Callers need a ConnectionPtr of their own, since the set gives up its one here and `server`
    // is still read afterwards.
    server.connections.erase(shared_from_this());
    server.connectionCount = static_cast<int>(server.connections.size());
}

// luaL_checkudata raises a Lua error unless the first argument is a player, so the reference can
// be used without a test.
ConnectionPtr& PlayerAt(lua_State* state) {
    return *static_cast<ConnectionPtr*>(luaL_checkudata(state, 1, playerMeta));
}

}  // namespace

void PracticeServer::Impl::BindPlayer() {
    // player:send("GameMessage_X", {...}), player:raw(bytes), player:close(), player.open, and any field of one's own
    script::NewMeta<ConnectionPtr>(lua, playerMeta,
                                   {{"__index",
                                     [](lua_State* state) {
                                         ConnectionPtr& connection = PlayerAt(state);
                                         auto key = ReadValue<std::string_view>(state, 2);
                                         // The built-in names are compared first, so a script that
                                         // stores its own field "send" still reads the method.
                                         if (key == "send") {
                                             lua_pushcfunction(state, [](lua_State* inner) {
                                                 ConnectionPtr player = PlayerAt(inner);
                                                 auto* type = MessageType(ReadValue<std::string_view>(inner, 2));
                                                 if (!type) script::Fail(inner, "there is no message " + ReadValue<std::string>(inner, 2));
                                                 MessagePtr message = NewMessage(*type);
                                                 // Without a table, the message goes out with no
                                                 // field set.
                                                 if (!lua_isnoneornil(inner, 3)) FillFromScript(inner, 3, *message);
                                                 player->server.Answer(player, *message);
                                                 return 0;
                                             });
                                         } else if (key == "raw") {
                                             lua_pushcfunction(state, [](lua_State* inner) {
                                                 // Goes straight to Send, past the troubles and
                                                 // keepsBack.
                                                 PlayerAt(inner)->Send(ReadValue<std::string>(inner, 2));
                                                 return 0;
                                             });
                                         } else if (key == "close") {
                                             lua_pushcfunction(state, [](lua_State* inner) {
                                                 PlayerAt(inner)->Close();
                                                 return 0;
                                             });
                                         } else if (key == "open") {
                                             lua_pushboolean(state, connection->open);
                                         } else {
                                             lua_getiuservalue(state, 1, 1);
                                             lua_pushvalue(state, 2);
                                             lua_rawget(state, -2);
                                         }
                                         return 1;
                                     }},
                                    {"__newindex", [](lua_State* state) {
                                         // Called for its type check alone.
                                         PlayerAt(state);
                                         lua_getiuservalue(state, 1, 1);
                                         lua_pushvalue(state, 2);
                                         lua_pushvalue(state, 3);
                                         lua_rawset(state, -3);
                                         return 0;
                                     }}});
    // A Lua C function can't capture, so `this` travels as an upvalue. It stays valid because
    // ~Impl closes the Lua state itself.
    lua_pushlightuserdata(lua, this);
    lua_pushcclosure(
        lua,
        [](lua_State* state) {
            auto* self = static_cast<Impl*>(lua_touserdata(state, lua_upvalueindex(1)));
            double seconds = luaL_checknumber(state, 1);
            lua_pushvalue(state, 2);
            // The registry reference keeps the function from being collected until its timer has
            // fired.
            self->After(seconds, luaL_ref(state, LUA_REGISTRYINDEX));
            return 0;
        },
        1);
    lua_setglobal(lua, "after");
    lua_pushlightuserdata(lua, this);
    lua_pushcclosure(
        lua,
        [](lua_State* state) {
            auto* self = static_cast<Impl*>(lua_touserdata(state, lua_upvalueindex(1)));
            lua_newtable(state);
            lua_Integer place = 0;
            // The set is ordered by pointer, so a place in the list says nothing about who joined
            // first.
            for (const auto& connection : self->connections) {
                lua_rawgeti(state, LUA_REGISTRYINDEX, connection->player);
                lua_seti(state, -2, ++place);
            }
            return 1;
        },
        1);
    lua_setglobal(lua, "connections");
}

/// readTable("HeroData") gives the lists of the game's own table, or nil.
void PracticeServer::Impl::BindTables() {
    lua_register(lua, "readTable", [](lua_State* state) {
        FolderContent content({ORVANE_SOURCE_DIR "/content", ORVANE_BUILD_DIR "/content"});
        std::string file = "GameData/Subdir_CN/" + ReadValue<std::string>(state, 1) + ".json";
        // Pushes one value whether the file is missing, damaged or good, which the fixed return
        // count relies on.
        if (auto text = content.Read(file)) PushTableFile(state, *text, file);
        else lua_pushnil(state);
        return 1;
    });
}

void PracticeServer::Impl::After(double seconds, int function) {
    // A delay of 0.25 becomes 250000 microseconds. The handler holds the timer, which would
    // otherwise be destroyed, and so cancelled, on return.
    auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::microseconds(static_cast<int64_t>(seconds * 1e6)));
    timer->async_wait([this, timer, function](std::error_code failed) {
        if (failed) return;
        lua_rawgeti(lua, LUA_REGISTRYINDEX, function);
        // The function is on the stack by now, so its reference can go before the call; each timer
        // runs only once.
        luaL_unref(lua, LUA_REGISTRYINDEX, function);
        Try(lua_pcall(lua, 0, 0, 0));
    });
}

void PracticeServer::Impl::Take(const ConnectionPtr& connection, Frame& frame) {
    // A developer's order to a battle: clients send it, and know no type by its number.
    const auto* order = GameBattleMsg::GameBattle_GMBattle::descriptor();
    bool ordered = frame.id == MessageIdOf(*order);
    std::string name = ordered ? order->name() : MessageName(frame.id);
    std::string_view bytes{frame.body.data(), frame.body.size()};
    MessagePtr message = ordered ? NewMessage(*order) : DecodeMessage(frame.id, bytes);
    if (!message || (ordered && !DecodeInto(*message, bytes))) return;
    auto* planned = &troubles[name];
    // A plan for this very type comes before the nameless one, and heartbeats never use up the
    // latter. Looking up a second key leaves the first pointer valid, as map entries don't move.
    if (planned->empty() && name.find("HeartBeat") == name.npos) planned = &troubles[""];
    if (!planned->empty()) {
        current = planned->front();
        planned->pop_front();
    }
    // Drop acts before the script hears of the message, and the test of `open` below then skips
    // the handler. The other troubles wait in `current` for Answer.
    if (current == Trouble::Drop) connection->Close();

    lua_getglobal(lua, "on");
    lua_getfield(lua, -1, name.c_str());
    lua_remove(lua, -2);
    if (connection->open && lua_isfunction(lua, -1)) {
        lua_rawgeti(lua, LUA_REGISTRYINDEX, connection->player);
        PushValue(lua, message);
        Try(lua_pcall(lua, 2, 0, 0));
    } else {
        lua_pop(lua, 1);
    }
    // `current` spoils every answer the handler gave, to whichever player; cleared here, it leaves
    // later pushes from timers alone.
    current.reset();
}

void PracticeServer::Impl::Answer(const ConnectionPtr& connection, const google::protobuf::Message& message) {
    // The number is used up even if the frame is then withheld, so Silence leaves a gap in the
    // sequence.
    std::string frame = MakeFrame(MessageId(message), sequence++, 0, [&](std::string& body) { EncodeMessage(message, body); });
    std::optional<Trouble> trouble = current;
    // A trouble planned for the outgoing type replaces the one brought by the request, and is used
    // up by this one answer.
    if (auto planned = troubles.find(message.GetDescriptor()->name()); planned != troubles.end() && !planned->second.empty()) {
        trouble = planned->second.front();
        planned->second.pop_front();
    }
    if (!trouble) {
        // Only answers without trouble are offered to the script's keepsBack.
        if (!KeepsBack(*connection, message.GetDescriptor()->name(), frame)) connection->Send(std::move(frame));
        return;
    }
    switch (*trouble) {
        case Trouble::Silence: return;
        case Trouble::Drop: return connection->Close();
        // Of a 40-byte frame 20 bytes go out, and Write closes the connection once they are sent.
        case Trouble::DropInFrame: return connection->Send(frame.substr(0, frame.size() / 2), true);
        case Trouble::Noise: return connection->Send(std::string(300, '\x55') + "noise \xaa\xaa" + frame);
        case Trouble::Damaged:
            // Each 0xff byte announces a further byte of a varint, so the body ends inside its
            // first field tag although the frame around it is whole.
            return connection->Send(MakeFrame(MessageId(message), 0, 0, [](std::string& body) { body += "\xff\xff\xff\xff\xff"; }));
        case Trouble::Refused: {
            constexpr int busy = 7;
            MessagePtr refusal(message.New());
            // A type without a `result` field is refused by an empty message. Where there is one,
            // it has to be an int32, as SetInt32 accepts no other.
            if (const auto* result = refusal->GetDescriptor()->FindFieldByName("result"))
                refusal->GetReflection()->SetInt32(refusal.get(), result, busy);
            return connection->Send(
                MakeFrame(MessageId(message), sequence++, 0, [&](std::string& body) { EncodeMessage(*refusal, body); }));
        }
        case Trouble::Twice: return connection->Send(frame + frame);
        case Trouble::Bytewise:
            // Bytes already waiting go first, so they are counted too: 30 waiting and a frame of
            // 50 make 80 single bytes.
            connection->bytewise = connection->outgoing.size() + frame.size();
            return connection->Send(std::move(frame));
    }
}

/// The script remembers what is said, and may say it later.
bool PracticeServer::Impl::KeepsBack(const Connection& connection, const std::string& name, const std::string& frame) {
    // This may run inside player:send, on a stack that is already in use, so room is asked for.
    luaL_checkstack(lua, 8, nullptr);
    lua_getglobal(lua, "keepsBack");
    lua_rawgeti(lua, LUA_REGISTRYINDEX, connection.player);
    lua_pushlstring(lua, name.data(), name.size());
    lua_pushlstring(lua, frame.data(), frame.size());
    // If keepsBack fails, the error is logged and the message goes out as usual.
    if (!Try(lua_pcall(lua, 3, 1, 0))) return false;
    const bool kept = lua_toboolean(lua, -1);
    lua_pop(lua, 1);
    return kept;
}

PracticeServer::PracticeServer(int loginPort) : impl(std::make_unique<Impl>(loginPort)) {}
PracticeServer::~PracticeServer() = default;

int PracticeServer::LoginPort() const {
    // Reads the bound socket, so it gives the real port even when 0 was asked for.
    return impl->login.local_endpoint().port();
}

int PracticeServer::GatePort() const {
    return impl->gate.local_endpoint().port();
}

void PracticeServer::SetTrouble(const std::string& message, Trouble trouble, int times) {
    std::promise<void> done;
    asio::post(impl->context, [&] {
        // Replaces what was planned for this name, so a count of 0 clears it. The wait below makes
        // sure the plan stands before the caller provokes the next message; it must not happen on
        // the server's own thread.
        impl->troubles[message].assign(static_cast<size_t>(times), trouble);
        done.set_value();
    });
    done.get_future().wait();
}

void PracticeServer::DropAll() {
    std::promise<void> done;
    asio::post(impl->context, [&] {
        // A copy again, because Close() changes the set.
        for (const auto& connection : std::set(impl->connections)) connection->Close();
        done.set_value();
    });
    done.get_future().wait();
}

int PracticeServer::ConnectionCount() const {
    return impl->connectionCount;
}

std::string PracticeServer::Run(const std::string& code) {
    std::promise<std::string> done;
    asio::post(impl->context, [&] {
        std::string result;
        // A chunk that fails to load or run gives an empty text, and the log has the error. One
        // without a `return` gives "nil".
        if (impl->Try(luaL_loadstring(impl->lua, code.c_str())) && impl->Try(lua_pcall(impl->lua, 0, 1, 0))) {
            result = luaL_tolstring(impl->lua, -1, nullptr);
            // luaL_tolstring pushes the text on top of the result, so there are two values to pop.
            lua_pop(impl->lua, 2);
        }
        done.set_value(result);
    });
    return done.get_future().get();
}

}  // namespace Orvane

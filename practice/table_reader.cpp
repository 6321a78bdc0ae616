/*
 * Turns JSON text into Lua tables without building a document in between. The rapidjson reader
 * calls TableBuilder for each token; values go onto the Lua stack, and Put files each one in the
 * table that encloses it. The `open` list mirrors the nesting, so both have to grow and shrink
 * together.
 */
#include "practice/table_reader.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <lua.hpp>
#include <vector>

#include "platform/log.h"

namespace Orvane {
namespace {

/// Builds the tables on the script's stack while the parser goes on: an open table, and below a key its name.
class TableBuilder {
public:
    explicit TableBuilder(lua_State* state) : state(state) {}

    bool Null() { return lua_pushnil(state), Put(); }
    bool Bool(bool value) { return lua_pushboolean(state, value), Put(); }
    bool Int(int value) { return Int64(value); }
    bool Uint(unsigned value) { return Int64(value); }
    bool Int64(int64_t value) { return lua_pushinteger(state, value), Put(); }
    // The bits are kept, so 18446744073709551615 arrives in Lua as -1.
    bool Uint64(uint64_t value) { return Int64(static_cast<int64_t>(value)); }
    bool Double(double value) { return lua_pushnumber(state, value), Put(); }
    bool RawNumber(const char*, size_t, bool) { return false; }
    bool String(const char* text, size_t length, bool) { return lua_pushlstring(state, text, length), Put(); }
    // Stays on the stack until the next value is complete and Put takes both.
    bool Key(const char* text, size_t length, bool) { return lua_pushlstring(state, text, length), true; }
    bool StartObject() { return Open(named); }
    bool StartArray() { return Open(0); }
    bool EndObject(size_t) { return Close(); }
    bool EndArray(size_t) { return Close(); }

private:
    static constexpr lua_Integer named = -1;

    bool Open(lua_Integer kind) {
        // Each level of nesting leaves a table, and perhaps a key, on the stack, so deep files
        // need more room than Lua grants by itself.
        luaL_checkstack(state, 4, "nested tables");
        lua_newtable(state);
        open.push_back(kind);
        return true;
    }
    bool Close() {
        // The finished table has to leave `open` first, so that Put files it in its parent.
        open.pop_back();
        return Put();
    }
    bool Put() {
        // The outermost value has no parent and stays on the stack as the result.
        if (open.empty()) return true;
        if (open.back() == named) lua_rawset(state, -3);
        else lua_rawseti(state, -2, ++open.back());
        return true;
    }

    lua_State* state;
    std::vector<lua_Integer> open;  ///< how many values a list has, or `named`
};

}  // namespace

void PushTableFile(lua_State* state, std::string_view text, std::string_view file) {
    int before = lua_gettop(state);
    rapidjson::MemoryStream bytes(text.data(), text.size());
    // This stream skips a UTF-8 byte order mark at the start of the text.
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> input(bytes);
    TableBuilder builder(state);
    if (auto result = rapidjson::Reader().Parse<rapidjson::kParseCommentsFlag>(input, builder)) return;
    else LogSystem::Error("practice server: {0}: {1} (at byte {2})", file, rapidjson::GetParseError_En(result.Code()), result.Offset());
    // Drops the half-built tables and keys, so that one value is pushed on failure as well.
    lua_settop(state, before);
    lua_pushnil(state);
}

}  // namespace Orvane

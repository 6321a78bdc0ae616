/*
 * Turns a table's JSON text into Lua tables in two passes. The parser first drives TableBuilder,
 * which builds the nested tables directly on the Lua stack without a document in between. Then
 * IndexLists goes through the top level and has IndexRows replace each list by a table keyed by
 * id. Each step leaves the stack as the next expects it, and in the end exactly one value has been
 * added, a table or nil.
 */
#include "data/script_tables.h"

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

    // Storing nil in a Lua table leaves the key out, so a null column of a row later reads as 0,
    // like a missing one.
    bool Null() { return lua_pushnil(state), Put(); }
    bool Bool(bool value) { return lua_pushboolean(state, value), Put(); }
    bool Int(int value) { return Int64(value); }
    bool Uint(unsigned value) { return Int64(value); }
    bool Int64(int64_t value) { return lua_pushinteger(state, value), Put(); }
    bool Uint64(uint64_t value) { return Int64(static_cast<int64_t>(value)); }
    bool Double(double value) { return lua_pushnumber(state, value), Put(); }
    bool RawNumber(const char*, size_t, bool) { return false; }
    bool String(const char* text, size_t length, bool) { return lua_pushlstring(state, text, length), Put(); }
    // The key stays on the stack until its value has come, and Put then stores both.
    bool Key(const char* text, size_t length, bool) { return lua_pushlstring(state, text, length), true; }
    bool StartObject() { return Open(named); }
    bool StartArray() { return Open(0); }
    bool EndObject(size_t) { return Close(); }
    bool EndArray(size_t) { return Close(); }

private:
    // Can't be mistaken for the length of a list, which counts from 0.
    static constexpr lua_Integer named = -1;

    bool Open(lua_Integer kind) {
        // Each level keeps a table and perhaps a key on the stack, so deep nesting would outgrow
        // the slots that Lua grants by default.
        luaL_checkstack(state, 4, "nested tables");
        lua_newtable(state);
        open.push_back(kind);
        return true;
    }
    bool Close() {
        // The finished table leaves `open` first, so that Put stores it in its parent. The
        // outermost has none and stays on the stack.
        open.pop_back();
        return Put();
    }
    bool Put() {
        if (open.empty()) return true;
        if (open.back() == named) lua_rawset(state, -3);
        else lua_rawseti(state, -2, ++open.back());
        return true;
    }

    lua_State* state;
    std::vector<lua_Integer> open;  ///< how many values a list has, or `named`
};

constexpr char rowMeta[] = "Orvane.tableRow";

/// Puts the list of rows on top of the stack into a table where they are found by their ids.
void IndexRows(lua_State* state) {
    int rows = lua_gettop(state), list = rows + 1;
    lua_newtable(state);
    // Ends at the first nil, which is popped after the loop.
    for (lua_Integer i = 1; lua_rawgeti(state, rows, i) != LUA_TNIL; ++i) {
        if (lua_istable(state, -1)) {
            luaL_setmetatable(state, rowMeta);
            lua_pushliteral(state, "id");
            // A raw read, because the metatable just set would answer 0 for a missing id. Rows
            // without one are found only in `rows`.
            if (lua_rawget(state, -2) == LUA_TNIL) {
                lua_pop(state, 2);
                continue;
            }
            // Brings the id below the row, as rawset wants key, then value. If an id occurs twice,
            // the later row wins.
            lua_insert(state, -2);
            lua_rawset(state, list);
        } else {
            lua_pop(state, 1);
        }
    }
    lua_pop(state, 1);
    lua_pushvalue(state, rows);
    lua_setfield(state, list, "rows");
    lua_remove(state, rows);
}

/// The same for all lists of the file on top of the stack.
void IndexLists(lua_State* state) {
    int file = lua_gettop(state);
    // True only the first time in a Lua state, so `__index` is set once. The metatable is pushed
    // either way and has to be popped.
    if (luaL_newmetatable(state, rowMeta)) {
        lua_pushcfunction(state, [](lua_State* inner) {
            lua_pushinteger(inner, 0);
            return 1;
        });
        lua_setfield(state, -2, "__index");
    }
    lua_pop(state, 1);
    for (lua_pushnil(state); lua_next(state, file);) {
        if (lua_istable(state, -1)) {
            IndexRows(state);
            // One copy of the key is used up by rawset, the other must remain for lua_next.
            lua_pushvalue(state, -2);
            lua_insert(state, -2);
            lua_rawset(state, file);  // a key that exists may be set while walking
        } else {
            lua_pop(state, 1);
        }
    }
}

}  // namespace

void PushTableFile(lua_State* state, std::string_view text, std::string_view file) {
    int before = lua_gettop(state);
    rapidjson::MemoryStream bytes(text.data(), text.size());
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> input(bytes);
    TableBuilder builder(state);
    if (auto result = rapidjson::Reader().Parse<rapidjson::kParseCommentsFlag>(input, builder);
        result.IsError() || !lua_istable(state, -1)) {
        LogSystem::Error("table {0} for scripts: {1} (at byte {2})", file, rapidjson::GetParseError_En(result.Code()), result.Offset());
        // Drops whatever half-built tables the parser left behind.
        lua_settop(state, before);
        return lua_pushnil(state);
    }
    IndexLists(state);
}

}  // namespace Orvane

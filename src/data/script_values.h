#pragma once

#include <set>

#include "data/table.h"
#include "engine/script/class.h"
#include "platform/geometry.h"

namespace Orvane {

/// Scripts know a table's row by its id. `find` gives the row of `id`. Above the records that hold such rows:
///     SCRIPT_ROW(HeroMainTableData, Tables::Get<HeroDataSet>().heroMainlist.Find(id))
#define SCRIPT_ROW(Row, find) \
    template <> \
    struct ScriptType<const Row*> { \
        static void Push(lua_State* state, const Row* row) { row ? lua_pushinteger(state, row->id) : lua_pushnil(state); } \
        static const Row* Read(lua_State* state, int index) { \
            int id = lua_isnoneornil(state, index) ? 0 : ReadValue<int>(state, index); \
            return id ? find : nullptr; \
        } \
    };

SCRIPT_VALUE(Vec2, x, y)

/// A list to scripts.
template <class T>
struct ScriptType<std::set<T>> {
    static void Push(lua_State* state, const std::set<T>& values) { PushValue(state, std::vector<T>(values.begin(), values.end())); }
    static std::set<T> Read(lua_State* state, int index) {
        auto values = ReadValue<std::vector<T>>(state, index);
        return {values.begin(), values.end()};
    }
};

}  // namespace Orvane

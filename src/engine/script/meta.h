#pragma once

#include <initializer_list>
#include <lua.hpp>
#include <new>
#include <utility>

namespace Orvane::script {

/// Describes a kind of client value to an environment: what scripts may do with it, and that it goes with its last script
/// reference. A script's own finalizer may still meet it after that: then it is empty, and no longer of its kind.
template <class T>
void NewMeta(lua_State* state, const char* name, std::initializer_list<luaL_Reg> functions) {
    luaL_newmetatable(state, name);
    for (const luaL_Reg& function : functions) {
        lua_pushcfunction(state, function.func);
        lua_setfield(state, -2, function.name);
    }
    lua_pushcfunction(state, [](lua_State* inner) {
        lua_pushnil(inner);
        lua_setmetatable(inner, 1);
        T last = std::exchange(*static_cast<T*>(lua_touserdata(inner, 1)), T());
        return 0;
    });
    lua_setfield(state, -2, "__gc");
    lua_pushliteral(state, "locked");
    lua_setfield(state, -2, "__metatable");
    lua_pop(state, 1);
}

/// `companions`: how many script values may be kept with it.
template <class T>
void NewUserdata(lua_State* state, T value, const char* meta, int companions = 0) {
    new (lua_newuserdatauv(state, sizeof(T), companions)) T(std::move(value));
    luaL_setmetatable(state, meta);
}

}  // namespace Orvane::script

#pragma once

#include <optional>
#include <string_view>

#include "engine/script/value.h"

namespace Orvane {

/// Calls what stands on the stack below its arguments, logs a failure with `what` in front (without it, silently), and
/// says whether it went well. The results stay on the stack.
bool CallProtected(lua_State* state, int arguments, int results, std::string_view what);

/// A script's function, as the client keeps it. Calls never fail towards the client: a script's error is logged, and
/// the answer is "nothing".
class ScriptFunction : public ScriptRef {
public:
    using ScriptRef::ScriptRef;
    explicit ScriptFunction(const ScriptRef& value) : ScriptRef(value) {}

    template <class... Args>
    void operator()(const Args&... args) const {
        if (lua_State* state = Begin(args...)) {
            CallProtected(state, sizeof...(Args), 0, "a script's callback");
        }
    }

    /// The first result, or none when the call failed, gave nothing, or something of another kind.
    template <class Result, class... Args>
    std::optional<Result> Call(const Args&... args) const {
        lua_State* state = Begin(args...);
        if (!state || !CallProtected(state, sizeof...(Args), 1, "a script's callback")) return std::nullopt;
        std::optional<Result> result;
        if (!lua_isnil(state, -1)) result = ReadResult<Result>(state);
        lua_pop(state, 1);
        return result;
    }

private:
    template <class... Args>
    lua_State* Begin(const Args&... args) const {
        lua_State* state = State();
        if (!state) return nullptr;
        luaL_checkstack(state, static_cast<int>(sizeof...(Args)) + 4, "arguments");
        Push(state);
        (PushValue(state, args), ...);
        return state;
    }
    template <class Result>
    static std::optional<Result> ReadResult(lua_State* state) {
        std::optional<Result> result;
        int index = lua_gettop(state);
        // Reading may refuse the value with a script error, so it runs protected too.
        std::function<void(lua_State*)> read = [&](lua_State* inner) { result = ReadValue<Result>(inner, 1); };
        lua_pushcfunction(state, [](lua_State* inner) {
            auto& step = *static_cast<std::function<void(lua_State*)>*>(lua_touserdata(inner, 2));
            step(inner);
            return 0;
        });
        lua_pushvalue(state, index);
        lua_pushlightuserdata(state, &read);
        CallProtected(state, 2, 0, "a script's result");
        return result;
    }
};

template <>
struct ScriptType<ScriptFunction> {
    static void Push(lua_State* state, const ScriptFunction& value) { value.Push(state); }
    static ScriptFunction Read(lua_State* state, int index) {
        if (!lua_isnoneornil(state, index)) luaL_checktype(state, index, LUA_TFUNCTION);
        return ScriptFunction(state, index);
    }
};

/// Callbacks that the client takes as std::function or Delegate are written as functions in scripts.
template <class... Args>
struct ScriptType<std::function<void(Args...)>> {
    static std::function<void(Args...)> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return nullptr;
        return [call = ScriptType<ScriptFunction>::Read(state, index)](const Args&... args) { call(args...); };
    }
};
template <class... Args>
struct ScriptType<Delegate<Args...>> {
    static Delegate<Args...> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return nullptr;
        // The same function is the same callback, so that a script can take it back.
        return Delegate<Args...>(
            const_cast<void*>(lua_topointer(state, index)), 0,
            [call = ScriptType<ScriptFunction>::Read(state, index)](Args... args) { call(args...); });
    }
};

}  // namespace Orvane

#pragma once

#include <optional>
#include <string_view>
#include <tuple>
#include <type_traits>

#include "engine/script/value.h"

namespace Orvane {

/// Calls what stands on the stack below its arguments, logs a failure with `what` in front (without it, silently), and
/// says whether it went well. The results stay on the stack.
bool CallProtected(lua_State* state, int arguments, int results, std::string_view what);

namespace script {
/// A client's function as a value of its own.
void PushOperation(lua_State* state, std::function<int(lua_State*)> operation);
bool TryStep(lua_State* state, std::string_view what, void (*run)(lua_State*, void*), void* step);

/// Runs what may raise a script's error: look-ups, arguments, calls. False after a failure, which is logged with `what`
/// in front (without it, silently). The stack is as before.
template <class Step>
bool Try(lua_State* state, std::string_view what, Step&& step) {
    auto run = [](lua_State* inner, void* given) { (*static_cast<std::remove_reference_t<Step>*>(given))(inner); };
    return TryStep(state, what, run, &step);
}
}  // namespace script

/// A script's function, as the client keeps it. Calls never fail towards the client: a script's error is logged, and
/// the answer is "nothing".
class ScriptFunction : public ScriptRef {
public:
    using ScriptRef::ScriptRef;
    explicit ScriptFunction(const ScriptRef& value) : ScriptRef(value) {}

    template <class... Args>
    void operator()(const Args&... args) const {
        Run(nullptr, args...);
    }

    /// The first result, or none when the call failed, gave nothing, or something of another kind.
    template <class Result, class... Args>
    std::optional<Result> Call(const Args&... args) const {
        std::optional<Result> result;
        std::function<void(lua_State*)> read = [&](lua_State* state) {
            if (!lua_isnil(state, -1)) result = ReadValue<Result>(state, -1);
        };
        Run(&read, args...);
        return result;
    }

private:
    template <class... Args>
    void Run(const std::function<void(lua_State*)>* read, const Args&... args) const {
        lua_State* state = State();
        if (!state) return;
        script::Try(state, "a script's callback", [&](lua_State* inner) {
            Push(inner);
            (PushValue(inner, args), ...);
            lua_call(inner, sizeof...(Args), read ? 1 : 0);
            if (read) (*read)(inner);
        });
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
    static void Push(lua_State* state, const std::function<void(Args...)>& value) {
        if (!value) return lua_pushnil(state);
        script::PushOperation(state, [value](lua_State* inner) { return Call(inner, value, std::index_sequence_for<Args...>()); });
    }
    static std::function<void(Args...)> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return nullptr;
        return [call = ScriptType<ScriptFunction>::Read(state, index)](const Args&... args) { call(args...); };
    }

private:
    template <size_t... I>
    static int Call([[maybe_unused]] lua_State* state, const std::function<void(Args...)>& value, std::index_sequence<I...>) {
        value(ReadValue<Args>(state, static_cast<int>(I) + 1)...);
        return 0;
    }
};
template <class... Args>
struct ScriptType<Delegate<Args...>> {
    static Delegate<Args...> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return nullptr;
        // The same function is the same callback, so that a script can take it back.
        return Delegate<Args...>(const_cast<void*>(lua_topointer(state, index)), 0,
                                 [call = ScriptType<ScriptFunction>::Read(state, index)](Args... args) { call(args...); });
    }
};

}  // namespace Orvane

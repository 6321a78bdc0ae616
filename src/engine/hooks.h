#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/script/class.h"

namespace Orvane {

/// Repairs that a script brings: Replace("GuildListWindow.OnShown", function(original, self, ...) ... end) takes the
/// place of what the client would run, wherever the client calls features by name: replies, bus handlers, windows'
/// steps, widgets' callbacks, requests. `original` runs the client's own code, with the arguments that it is given or
/// else with those of the call. While no script has replaced anything, a call costs one test.
class Hooks {
public:
    static bool Active() { return active; }

    /// True when a script has run in place of `original(args...)`. When the script fails, it is logged once, and the
    /// client's own code is left to run, unless the script had run it already.
    template <class F, class... Args>
    static bool Call(std::string_view name, const F& original, const Args&... args) {
        if (!active) return false;
        bool ran = false;
        Step run = [&](lua_State* state) {
            ran = true;
            WithArguments(state, original, std::index_sequence_for<Args...>(), args...);
            return 0;
        };
        Step arguments = [&]([[maybe_unused]] lua_State* state) {
            return (PushValue(state, args), ..., static_cast<int>(sizeof...(Args)));
        };
        return Execute(name, run, arguments, nullptr) || ran;
    }

    /// For a calculation that a script may have to correct: what the script gives, or else the client's own result.
    ///     return Hooks::Result("Shop.Price", [&](int good) { return PriceOf(good); }, good);
    template <class F, class... Args>
    static auto Result(std::string_view name, const F& original, const Args&... args) {
        using Value = std::invoke_result_t<const F&, const Args&...>;
        if (!active) return original(args...);
        std::optional<Value> result;
        Step run = [&](lua_State* state) {
            result = WithArguments(state, original, std::index_sequence_for<Args...>(), args...);
            PushValue(state, *result);
            return 1;
        };
        Step arguments = [&]([[maybe_unused]] lua_State* state) {
            return (PushValue(state, args), ..., static_cast<int>(sizeof...(Args)));
        };
        Step answer = [&](lua_State* state) {
            if (!lua_isnoneornil(state, -1)) result = ReadValue<Value>(state, -1);
            return 0;
        };
        Execute(name, run, arguments, &answer);
        return result ? std::move(*result) : original(args...);
    }

    /// No function takes the replacement away.
    static void Replace(const std::string& name, ScriptFunction replacement);
    static void Clear();

private:
    using Step = std::function<int(lua_State*)>;

    /// Calls the script's function with `original` and the arguments. False without a replacement or after a failure.
    static bool Execute(std::string_view name, const Step& original, const Step& arguments, const Step* answer);

    template <class F, size_t... I, class... Args>
    static decltype(auto) WithArguments([[maybe_unused]] lua_State* state, const F& original, std::index_sequence<I...>,
                                        const Args&... args) {
        return original(Given<Args>(state, static_cast<int>(I) + 1, args)...);
    }
    template <class T>
    static T Given(lua_State* state, int index, const T& otherwise) {
        return index > lua_gettop(state) ? otherwise : ReadValue<T>(state, index);
    }

    static inline bool active = false;
};

}  // namespace Orvane

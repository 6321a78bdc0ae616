#pragma once

#include <string>
#include <string_view>

#include "engine/script/class.h"

namespace Orvane {

/// Repairs that a script brings: Replace("GuildListWindow.OnShown", function(original, self, ...) ... end) takes the
/// place of what the client would run, wherever the client calls features by name: replies, bus handlers, windows'
/// steps, widgets' callbacks, requests. `original` runs the client's own code. While no script has replaced anything,
/// a call costs one test.
class Hooks {
public:
    static bool Active() { return active; }

    /// True when a script has run in place of the call. A failing one is logged, and the client's own code runs.
    template <class F, class... Args>
    static bool Call(std::string_view name, const F& original, const Args&... args) {
        const ScriptFunction* replacement = Find(name);
        if (!replacement) return false;
        ScriptFunction hook = *replacement;  // it may be taken away while it runs
        lua_State* state = hook.State();
        if (!state) return false;
        Running guard(name);
        hook.Push(state);
        // `original` runs the client's code with the arguments of this call, and only while this call lasts.
        std::function<void()> run = [&] { original(args...); };
        PushOriginal(state, &run);
        (PushValue(state, args), ...);
        bool done = CallProtected(state, 1 + static_cast<int>(sizeof...(Args)), 0, name);
        ForgetOriginal(state);
        return done;
    }

    static void Replace(const std::string& name, ScriptFunction replacement);
    static void Clear();

private:
    /// A replacement doesn't replace itself: what it calls by the same name runs the client's code.
    struct Running {
        explicit Running(std::string_view name);
        ~Running();
        std::string name;
    };
    static const ScriptFunction* Find(std::string_view name);
    static void PushOriginal(lua_State* state, std::function<void()>* run);
    static void ForgetOriginal(lua_State* state);

    static inline bool active = false;
};

}  // namespace Orvane

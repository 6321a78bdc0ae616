#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <typeinfo>

#include "engine/script/class.h"

namespace Orvane {

/// How an argument of the client's own code looks to a script that takes its place: values as they are, objects as
/// references, and what scripts don't know as nothing. `Read` gives what the script has passed on, or the call's own.
template <class T>
struct HookArgument {
    using Value = std::remove_cvref_t<T>;
    using Plain = std::remove_reference_t<T>;
    static constexpr bool isObject = std::is_base_of_v<RefCounted, Value>;
    static constexpr bool isValue = !isObject && (!std::is_lvalue_reference_v<T> || std::is_const_v<Plain>)&&requires(lua_State * state) {
        ScriptType<Value>::Read(state, 1);
    };
    using Held = std::conditional_t<isValue, Value, Plain&>;

    static void Push(lua_State* state, const Value& value) {
        if constexpr (isObject) {
            script::PushCounted(state, &value);
        } else if constexpr (requires { ScriptType<Value>::Push(state, value); }) {
            ScriptType<Value>::Push(state, value);
        } else if constexpr (requires { value.sender->IsAlive(); }) {
            PushValue(state, value.sender);  // of a widget's event, the widget
        } else {
            lua_pushnil(state);
        }
    }
    static Held Read(lua_State* state, int index, Plain& own) {
        if (index > lua_gettop(state)) return own;
        if constexpr (isValue) return ScriptType<Value>::Read(state, index);
        if constexpr (isObject)
            if (void* object = script::ReadObject(state, index, ScriptInfoOf<Value>())) return *static_cast<Value*>(object);
        return own;
    }
};

/// Repairs that a script brings: Replace("GuildListWindow.OnShown", function(original, self, ...) ... end) takes the
/// place of what the client would run, wherever the client calls features by name. `original` runs the client's own
/// code, with the arguments that it is given or else with those of the call. While no script has replaced anything, a
/// call costs one test.
class Hooks {
public:
    static bool Active() { return active; }

    /// Runs `original(args...)`, or what a script has put in its place, and gives the result. When the script fails, it is
    /// logged once, and the client's own code runs unless the script had run it already.
    ///     return Hooks::Run("Shop.Price", [&](int good) { return PriceOf(good); }, good);
    template <class F, class... Args>
    requires std::is_invocable_v<const F&, Args&...>
    static auto Run(std::string_view name, const F& original, Args... args) {
        if (!active) return original(args...);
        return Replaced<std::invoke_result_t<const F&, Args&...>, Args...>(name, {}, original, args...);
    }
    /// A method. Scripts get its object first: function(original, self, ...); nil for one that they can't hold.
    template <class T, class Base, class Result, class... Args>
    static Result Run(std::string_view name, T* self, Result (Base::*method)(Args...), std::type_identity_t<Args>... args) {
        Ref<RefCounted> object;  // what it does may end the object
        if constexpr (std::is_base_of_v<RefCounted, T>) object = self;
        if (!active) return (self->*method)(std::forward<Args>(args)...);
        auto original = [self, method](auto&... given) { return (self->*method)(given...); };
        return Replaced<Result, Args...>(name, {object.Get(), true}, original, args...);
    }
    /// A method that is already bound, with its object.
    template <class F, class... Args>
    static void RunFor(RefCounted* self, std::string_view name, const F& original, Args... args) {
        if (!active) return original(args...);
        Replaced<void, Args...>(name, {self, true}, original, args...);
    }
    /// The same for whatever calls the method later: a tap, a list that draws its rows, the end of a transition.
    template <class T, class Base, class Result, class... Args>
    static auto Bind(T* self, Result (Base::*method)(Args...), std::string name) {
        return [self, method, name = std::move(name)](Args... args) { return Run(name, self, method, std::forward<Args>(args)...); };
    }

    /// The name of an object's class, as scripts write it.
    static std::string NameOf(const std::type_info& type);

    /// No function takes the replacement away.
    static void Replace(const std::string& name, ScriptFunction replacement);
    static void Clear();

private:
    using Step = std::function<int(lua_State*)>;

    struct Self {
        RefCounted* object = nullptr;
        bool given = false;  ///< scripts get it, or nil, as their first argument
    };
    template <class Result, class... Args, class F>
    static Result Replaced(std::string_view name, Self self, const F& original, std::remove_reference_t<Args>&... args) {
        constexpr bool gives = !std::is_void_v<Result>;
        std::optional<std::conditional_t<gives, std::decay_t<Result>, bool>> result;
        auto runWith = [&](auto&... given) {
            if constexpr (gives) {
                result = original(given...);
            } else {
                result = true;
                original(given...);
            }
        };
        auto readAndRun = [&]<size_t... I>([[maybe_unused]] lua_State * state, std::index_sequence<I...>) {
            [[maybe_unused]] const int first = self.given ? 2 : 1;
            std::tuple<typename HookArgument<Args>::Held...> given{HookArgument<Args>::Read(state, first + static_cast<int>(I), args)...};
            std::apply(runWith, given);
        };
        Step run = [&](lua_State* state) {
            readAndRun(state, std::index_sequence_for<Args...>());
            if constexpr (gives) PushValue(state, *result);
            return gives ? 1 : 0;
        };
        Step arguments = [&](lua_State* state) {
            if (self.given) PushValue(state, self.object);
            (HookArgument<Args>::Push(state, args), ...);
            return static_cast<int>(sizeof...(Args)) + (self.given ? 1 : 0);
        };
        Step answer = [&]([[maybe_unused]] lua_State* state) {
            if constexpr (gives)
                if (!lua_isnoneornil(state, -1)) result = ReadValue<Result>(state, -1);
            return 0;
        };
        bool done = Execute(name, run, arguments, gives ? &answer : nullptr);
        if (!result && (gives || !done)) runWith(args...);
        if constexpr (gives) return std::move(*result);
    }

    /// Calls the script's function with `original` and the arguments. False without a replacement or after a failure.
    static bool Execute(std::string_view name, const Step& original, const Step& arguments, const Step* answer);

    static inline bool active = false;
};

}  // namespace Orvane

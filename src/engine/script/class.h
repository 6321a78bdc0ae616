#pragma once

#include <string>
#include <typeindex>
#include <vector>

#include "engine/script/function.h"
#include "engine/script/value.h"

namespace Orvane {

/// What scripts can do with a class. Described once, in a table beside the class:
///
///     static const ScriptClass<RewardArgs> binding = ScriptClass<RewardArgs>("RewardArgs")
///         .New()                                     // RewardArgs() in a script makes one
///         .Field("count", &RewardArgs::count)        // args.count = 3
///         .Method("Total", &RewardArgs::Total);      // args:Total()
class ScriptClassInfo {
public:
    using Operation = std::function<int(lua_State*)>;
    struct Property {
        Operation get, set;
    };

    std::string name;  ///< empty for classes that nobody has described
    const ScriptClassInfo* base = nullptr;
    std::unordered_map<std::string, Operation> methods, statics;
    std::unordered_map<std::string, Property> properties;
    Operation construct;
    bool (*matches)(RefCounted*, EventArgs*) = nullptr;
    void* (*cast)(RefCounted*, EventArgs*) = nullptr;

    const Operation* FindMethod(const std::string& key) const;
    const Property* FindProperty(const std::string& key) const;
    /// How specific it is.
    int Depth() const { return name.empty() ? -1 : base ? base->Depth() + 1 : 0; }

    /// All classes described so far; each new environment gets them as globals.
    static std::vector<ScriptClassInfo*>& All();
};

template <class T>
ScriptClassInfo& ScriptInfoOf() {
    static ScriptClassInfo info = [] {
        ScriptClassInfo fresh;
        if constexpr (std::is_base_of_v<RefCounted, T> && !std::is_same_v<RefCounted, T>) {
            fresh.matches = [](RefCounted* counted, EventArgs*) { return counted && dynamic_cast<T*>(counted); };
            fresh.cast = [](RefCounted* counted, EventArgs*) -> void* { return dynamic_cast<T*>(counted); };
        } else if constexpr (std::is_base_of_v<EventArgs, T>) {
            if constexpr (!std::is_same_v<EventArgs, T>) fresh.base = &ScriptInfoOf<EventArgs>();
            fresh.matches = [](RefCounted*, EventArgs* args) { return args && dynamic_cast<T*>(args); };
            fresh.cast = [](RefCounted*, EventArgs* args) -> void* { return dynamic_cast<T*>(args); };
        }
        return fresh;
    }();
    return info;
}

namespace script {

template <class T>
T& Self(lua_State* state) {
    void* object = ReadObject(state, 1, ScriptInfoOf<T>());
    if (!object) Fail(state, "a method was called without its object (use ':')");
    return *static_cast<T*>(object);
}

/// Runs a call with arguments read from the stack, beginning at `first`, and pushes what it gives.
template <class Result, class... Args, class F, size_t... I>
int Invoke(lua_State* state, int first, F&& call, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<Result>) {
        call(ReadValue<Args>(state, first + static_cast<int>(I))...);
        return 0;
    } else {
        PushValue<std::decay_t<Result>>(state, call(ReadValue<Args>(state, first + static_cast<int>(I))...));
        return 1;
    }
}

template <class T, class C, class Result, class... Args>
ScriptClassInfo::Operation MethodOf(Result (C::*method)(Args...)) {
    return [method](lua_State* state) {
        T& self = Self<T>(state);
        return Invoke<Result, Args...>(
            state, 2, [&](auto&&... args) -> Result { return (self.*method)(std::forward<decltype(args)>(args)...); },
            std::index_sequence_for<Args...>());
    };
}
template <class T, class C, class Result, class... Args>
ScriptClassInfo::Operation MethodOf(Result (C::*method)(Args...) const) {
    return [method](lua_State* state) {
        const T& self = Self<T>(state);
        return Invoke<Result, Args...>(
            state, 2, [&](auto&&... args) -> Result { return (self.*method)(std::forward<decltype(args)>(args)...); },
            std::index_sequence_for<Args...>());
    };
}
/// A free function whose first argument is the object.
template <class T, class Result, class... Args>
ScriptClassInfo::Operation MethodOf(Result (*method)(T&, Args...)) {
    return [method](lua_State* state) {
        T& self = Self<T>(state);
        return Invoke<Result, Args...>(
            state, 2, [&](auto&&... args) -> Result { return method(self, std::forward<decltype(args)>(args)...); },
            std::index_sequence_for<Args...>());
    };
}
template <class Result, class... Args>
ScriptClassInfo::Operation FunctionOf(Result (*function)(Args...)) {
    return [function](lua_State* state) {
        return Invoke<Result, Args...>(
            state, 1, [&](auto&&... args) -> Result { return function(std::forward<decltype(args)>(args)...); },
            std::index_sequence_for<Args...>());
    };
}

template <class V>
struct IsList : std::false_type {};
template <class V>
struct IsList<std::vector<V>> : std::true_type {};

}  // namespace script

template <class T>
class ScriptClass {
public:
    explicit ScriptClass(std::string name) : info(ScriptInfoOf<T>()) {
        info.name = std::move(name);
        ScriptClassInfo::All().push_back(&info);
    }

    /// What the base can do, this one can do too.
    template <class B>
    ScriptClass& Base() {
        info.base = &ScriptInfoOf<B>();
        return *this;
    }
    template <class M>
    ScriptClass& Method(const char* name, M method) {
        info.methods[name] = script::MethodOf<T>(method);
        return *this;
    }
    /// Called with the class, not with an object: GameEngine.Send(...).
    template <class F>
    ScriptClass& Static(const char* name, F function) {
        info.statics[name] = script::FunctionOf(function);
        return *this;
    }
    template <class G>
    ScriptClass& Property(const char* name, G get) {
        info.properties[name].get = script::MethodOf<T>(get);
        return *this;
    }
    template <class G, class S>
    ScriptClass& Property(const char* name, G get, S set) {
        info.properties[name] = {script::MethodOf<T>(get), script::MethodOf<T>(set)};
        return *this;
    }
    /// Lists are seen in place: what a script adds, the client finds.
    template <class V, class C>
    ScriptClass& Field(const char* name, V C::*field) {
        auto& property = info.properties[name];
        property.get = [field](lua_State* state) {
            T& self = script::Self<T>(state);
            if constexpr (script::IsList<V>::value) {
                auto* box = static_cast<script::Box*>(lua_touserdata(state, 1));
                script::PushList(state, std::shared_ptr<void>(box->keep, &(self.*field)), ScriptType<V>::Ops());
            } else {
                PushValue<V>(state, self.*field);
            }
            return 1;
        };
        property.set = [field](lua_State* state) {
            script::Self<T>(state).*field = ReadValue<V>(state, 2);
            return 0;
        };
        return *this;
    }
    /// Scripts make one by calling the class, with these arguments.
    template <class... Args>
    ScriptClass& New() {
        info.construct = [](lua_State* state) { return Make<Args...>(state, std::index_sequence_for<Args...>()); };
        return *this;
    }

private:
    template <class... Args, size_t... I>
    static int Make(lua_State* state, std::index_sequence<I...>) {
        if constexpr (std::is_base_of_v<EventArgs, T>) {
            PushValue(state, std::make_shared<T>(ReadValue<Args>(state, static_cast<int>(I) + 1)...));
        } else {
            PushValue(state, MakeRef<T>(ReadValue<Args>(state, static_cast<int>(I) + 1)...));
        }
        return 1;
    }

    ScriptClassInfo& info;
};

/// For classes that scripts only call by name: ScriptModule("TimeDataTool").Function("GetCurrentTime", &...).
class ScriptModule {
public:
    explicit ScriptModule(std::string name);

    template <class F>
    ScriptModule& Function(const char* name, F function) {
        info->statics[name] = script::FunctionOf(function);
        return *this;
    }
    ScriptModule& Number(const char* name, int64_t value);

private:
    ScriptClassInfo* info;
};

}  // namespace Orvane

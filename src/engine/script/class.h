#pragma once

#include <string>
#include <typeindex>
#include <vector>

#include "engine/script/function.h"
#include "engine/script/message_record.h"
#include "engine/script/value.h"
#include "platform/fields.h"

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
    std::vector<std::string> fields;  ///< in the order in which a record is made of their values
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

/// An argument as the client's code takes it. One that it takes by reference must be there.
template <class T>
decltype(auto) Argument(lua_State* state, int index) {
    using Value = std::remove_cvref_t<T>;
    if constexpr (std::is_lvalue_reference_v<T> && (std::is_base_of_v<RefCounted, Value> || std::is_base_of_v<EventArgs, Value>)) {
        void* object = ReadObject(state, index, ScriptInfoOf<Value>());
        if (!object) Fail(state, "a " + ScriptInfoOf<Value>().name + " is missing");
        return *static_cast<Value*>(object);
    } else {
        return ReadValue<T>(state, index);
    }
}

template <class T>
constexpr bool isPair = false;
template <class A, class B>
constexpr bool isPair<std::pair<A, B>> = true;

/// Runs a call with arguments read from the stack, beginning at `first`, and pushes what it gives.
template <class Result, class... Args, class F, size_t... I>
int Invoke(lua_State* state, int first, F&& call, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<Result>) {
        call(Argument<Args>(state, first + static_cast<int>(I))...);
        return 0;
    } else {
        std::decay_t<Result> result = call(Argument<Args>(state, first + static_cast<int>(I))...);
        if constexpr (isPair<std::decay_t<Result>>) {
            PushValue(state, result.first);
            PushValue(state, result.second);
            return 2;
        } else {
            PushValue(state, result);
            return 1;
        }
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
    /// Lists and messages are seen in place: what a script adds, the client finds.
    template <class V, class C>
    ScriptClass& Field(const char* name, V C::*field) {
        info.fields.emplace_back(name);
        auto& property = info.properties[name];
        property.get = [field](lua_State* state) {
            T& self = script::Self<T>(state);
            if constexpr (script::IsList<V>::value) {
                auto* box = static_cast<script::Box*>(lua_touserdata(state, 1));
                script::PushList(state, std::shared_ptr<void>(box->keep, &(self.*field)), ScriptType<V>::Ops());
            } else if constexpr (std::is_base_of_v<google::protobuf::Message, V>) {
                auto* box = static_cast<script::Box*>(lua_touserdata(state, 1));
                PushValue(state, MessagePtr(box->keep, &(self.*field)));
            } else {
                PushValue<V>(state, V(self.*field));  // a copy, as a finalizer may change the field meanwhile
            }
            return 1;
        };
        property.set = [field](lua_State* state) {
            const V value = ReadValue<V>(state, 2);  // copied, as scripts may hold parts of a message that stands there
            script::Self<T>(state).*field = value;
            return 0;
        };
        return *this;
    }
    /// Scripts make one by calling the class with the values of its fields, as many as they like.
    ScriptClass& Record() {
        info.construct = [](lua_State* state) {
            const auto& fields = ScriptInfoOf<T>().fields;
            int given = lua_gettop(state);
            if (static_cast<size_t>(given) > fields.size()) script::Fail(state, ScriptInfoOf<T>().name + " has fewer fields");
            PushValue(state, std::make_shared<T>());
            for (int i = 1; i <= given; ++i) {
                lua_pushvalue(state, i);
                lua_setfield(state, given + 1, fields[static_cast<size_t>(i) - 1].c_str());
            }
            return 1;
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
            PushValue(state, std::make_shared<T>(script::Argument<Args>(state, static_cast<int>(I) + 1)...));
        } else {
            PushValue(state, MakeRef<T>(script::Argument<Args>(state, static_cast<int>(I) + 1)...));
        }
        return 1;
    }

    ScriptClassInfo& info;
};

/// One line shows a record of arguments to scripts, at the end of a .cpp that uses it:
///     SCRIPT_ARGS(ExpArgs, hero, exp)        // args.hero = 3; ExpArgs(3, 200) makes one
/// A record that builds on another one says SCRIPT_ARGS_OF(Base, Type, ...).
#define SCRIPT_ARGS(Type, ...) SCRIPT_ARGS_OF(EventArgs, Type __VA_OPT__(, ) __VA_ARGS__)
#define SCRIPT_ARGS_OF(Parent, Type, ...) \
    [[maybe_unused]] static const auto scriptsKnow##Type = \
        ScriptClass<Type>(#Type).Base<Parent>().Record() __VA_OPT__(FIELDS_EXPAND(SCRIPT_ARGS_NEXT(Type, __VA_ARGS__)));
#define SCRIPT_ARGS_NEXT(Type, name, ...) .Field(#name, &Type::name) __VA_OPT__(SCRIPT_ARGS_AGAIN FIELDS_PARENS(Type, __VA_ARGS__))
#define SCRIPT_ARGS_AGAIN() SCRIPT_ARGS_NEXT

/// A plain value with parts passes as a table of them: SCRIPT_VALUE(ServerInfo, id, name). Before what uses it.
#define SCRIPT_VALUE(Type, ...) \
    template <> \
    struct ScriptType<Type> { \
        template <class Value, class Visit> \
        static void Each(Value& value, Visit&& visit) { \
            FIELDS_EXPAND(SCRIPT_VALUE_NEXT(__VA_ARGS__)) \
        } \
        static void Push(lua_State* state, const Type& value) { \
            lua_newtable(state); \
            Each(value, [state](const char* name, const auto& part) { \
                PushValue(state, part); \
                lua_setfield(state, -2, name); \
            }); \
        } \
        static Type Read(lua_State* state, int index) { \
            Type value; \
            if (lua_isnoneornil(state, index)) return value; \
            index = lua_absindex(state, index); \
            Each(value, [state, index](const char* name, auto& part) { \
                if (lua_getfield(state, index, name) != LUA_TNIL) part = ReadValue<std::decay_t<decltype(part)>>(state, -1); \
                lua_pop(state, 1); \
            }); \
            return value; \
        } \
    };
#define SCRIPT_VALUE_NEXT(name, ...) \
    visit(#name, value.name); \
    __VA_OPT__(SCRIPT_VALUE_AGAIN FIELDS_PARENS(__VA_ARGS__))
#define SCRIPT_VALUE_AGAIN() SCRIPT_VALUE_NEXT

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

#pragma once

#include <functional>
#include <lua.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/event_system.h"
#include "platform/ref.h"

namespace Orvane {

class ScriptClassInfo;

/// A value that lives in the script environment: a function, a table. Closing the environment empties all of them, so
/// whoever still holds one calls nothing.
class ScriptRef {
public:
    ScriptRef() = default;
    /// Takes the value at the index; it stays on the stack.
    ScriptRef(lua_State* state, int index);

    /// Puts the value on the stack; nil when it is gone.
    void Push(lua_State* state) const;
    explicit operator bool() const;
    /// The state to call in, or none when the environment has been closed.
    lua_State* State() const;
    /// The same script value, also when taken twice.
    bool operator==(const ScriptRef& other) const;
    /// The same for the same value, as long as anybody holds it.
    const void* Identity() const;

private:
    struct Slot;
    std::shared_ptr<Slot> slot;
};

/// A script's table, as scripts hand it over.
class ScriptTable : public ScriptRef {
public:
    using ScriptRef::ScriptRef;
    ScriptRef Field(const char* name) const;
};

namespace script {

/// What a client object looks like from Lua: a box with the object and what it can do.
struct Box {
    const ScriptClassInfo* info = nullptr;
    std::shared_ptr<void> keep;  ///< what the object belongs to
    RefCounted* counted = nullptr;
    EventArgs* args = nullptr;
    void* object = nullptr;  ///< as the class in `info`
};

/// Makes an environment ready for all that follows.
void PrepareValues(lua_State* state);

void PushBox(lua_State* state, Box box);
/// The object as this class; a script error when it is another kind, disposed or gone. None for nil.
void* ReadObject(lua_State* state, int index, const ScriptClassInfo& wanted);
bool IsObject(lua_State* state, int index, const ScriptClassInfo& wanted);

/// How a list looks from Lua: Count, and entries from 0.
struct ListOps {
    size_t (*count)(const void* list);
    void (*get)(lua_State* state, const void* list, size_t index);
    void (*set)(lua_State* state, void* list, size_t index, int value);
    void (*add)(lua_State* state, void* list, int value);
    void (*clear)(void* list);
};
struct ListBox {
    std::shared_ptr<void> list;
    const ListOps* ops;
};
void PushList(lua_State* state, std::shared_ptr<void> list, const ListOps& ops);
/// None for anything else than a client's list.
const ListBox* ReadList(lua_State* state, int index);

[[noreturn]] void Fail(lua_State* state, const std::string& text);

/// What comes out of a division may be whole without being an integer. What is no number after one by zero counts as 0.
lua_Integer ReadInteger(lua_State* state, int index);
lua_Number ReadNumber(lua_State* state, int index);

}  // namespace script

/// The one description of a class for scripts; see script_class.h.
template <class T>
ScriptClassInfo& ScriptInfoOf();

/// How values pass between the client and scripts.
template <class T, class = void>
struct ScriptType;

template <class T>
void PushValue(lua_State* state, const T& value) {
    ScriptType<std::decay_t<T>>::Push(state, value);
}
template <class T>
std::decay_t<T> ReadValue(lua_State* state, int index) {
    return ScriptType<std::decay_t<T>>::Read(state, index);
}

template <>
struct ScriptType<bool> {
    static void Push(lua_State* state, bool value) { lua_pushboolean(state, value); }
    static bool Read(lua_State* state, int index) { return lua_toboolean(state, index); }
};

template <class T>
struct ScriptType<T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>>> {
    static void Push(lua_State* state, T value) { lua_pushinteger(state, static_cast<lua_Integer>(value)); }
    static T Read(lua_State* state, int index) { return static_cast<T>(script::ReadInteger(state, index)); }
};

template <class T>
struct ScriptType<T, std::enable_if_t<std::is_floating_point_v<T>>> {
    static void Push(lua_State* state, T value) { lua_pushnumber(state, static_cast<lua_Number>(value)); }
    static T Read(lua_State* state, int index) { return static_cast<T>(script::ReadNumber(state, index)); }
};

template <>
struct ScriptType<std::string> {
    static void Push(lua_State* state, const std::string& value) { lua_pushlstring(state, value.data(), value.size()); }
    static std::string Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return {};
        size_t length = 0;
        const char* text = luaL_checklstring(state, index, &length);
        return {text, length};
    }
};
template <>
struct ScriptType<std::string_view> {
    static void Push(lua_State* state, std::string_view value) { lua_pushlstring(state, value.data(), value.size()); }
    /// Valid as long as the value stands on the stack.
    static std::string_view Read(lua_State* state, int index) {
        size_t length = 0;
        const char* text = luaL_checklstring(state, index, &length);
        return {text, length};
    }
};
template <>
struct ScriptType<const char*> {
    static void Push(lua_State* state, const char* value) { lua_pushstring(state, value); }
};

template <>
struct ScriptType<ScriptRef> {
    static void Push(lua_State* state, const ScriptRef& value) { value.Push(state); }
    static ScriptRef Read(lua_State* state, int index) { return ScriptRef(state, index); }
};
template <>
struct ScriptType<ScriptTable> {
    static void Push(lua_State* state, const ScriptTable& value) { value.Push(state); }
    static ScriptTable Read(lua_State* state, int index) {
        if (!lua_isnoneornil(state, index)) luaL_checktype(state, index, LUA_TTABLE);
        return ScriptTable(state, index);
    }
};

namespace script {

const ScriptClassInfo& MostSpecific(const ScriptClassInfo& known, RefCounted* counted, EventArgs* args);
void* Cast(const ScriptClassInfo& to, RefCounted* counted, EventArgs* args);

template <class T>
void PushCounted(lua_State* state, T* object) {
    if (!object) return lua_pushnil(state);
    auto* counted = const_cast<RefCounted*>(static_cast<const RefCounted*>(object));
    const ScriptClassInfo& info = MostSpecific(ScriptInfoOf<std::remove_const_t<T>>(), counted, nullptr);
    counted->Retain();
    std::shared_ptr<void> keep(counted, [](void* held) { static_cast<RefCounted*>(held)->Release(); });
    PushBox(state, {&info, std::move(keep), counted, nullptr, Cast(info, counted, nullptr)});
}

}  // namespace script

template <class T>
struct ScriptType<Ref<T>> {
    static void Push(lua_State* state, const Ref<T>& value) { script::PushCounted(state, value.Get()); }
    static Ref<T> Read(lua_State* state, int index) { return static_cast<T*>(script::ReadObject(state, index, ScriptInfoOf<T>())); }
};

template <class T>
struct ScriptType<WeakRef<T>> {
    static void Push(lua_State* state, const WeakRef<T>& value) { script::PushCounted(state, value.Get()); }
    static WeakRef<T> Read(lua_State* state, int index) { return ScriptType<Ref<T>>::Read(state, index); }
};

template <class T>
struct ScriptType<T*, std::enable_if_t<std::is_base_of_v<RefCounted, std::remove_const_t<T>>>> {
    static void Push(lua_State* state, T* value) { script::PushCounted(state, value); }
    static T* Read(lua_State* state, int index) {
        return static_cast<T*>(script::ReadObject(state, index, ScriptInfoOf<std::remove_const_t<T>>()));
    }
};

template <class T>
struct ScriptType<std::shared_ptr<T>, std::enable_if_t<std::is_base_of_v<EventArgs, T>>> {
    static void Push(lua_State* state, const std::shared_ptr<T>& value) {
        if (!value) return lua_pushnil(state);
        const ScriptClassInfo& info = script::MostSpecific(ScriptInfoOf<T>(), nullptr, value.get());
        script::PushBox(state, {&info, value, nullptr, value.get(), script::Cast(info, nullptr, value.get())});
    }
    static std::shared_ptr<T> Read(lua_State* state, int index) {
        void* object = script::ReadObject(state, index, ScriptInfoOf<T>());
        if (!object) return nullptr;
        auto* box = static_cast<script::Box*>(lua_touserdata(state, index));
        return std::shared_ptr<T>(box->keep, static_cast<T*>(object));
    }
};

/// Handlers get the argument as a plain pointer; scripts may keep it longer.
template <class T>
struct ScriptType<T*, std::enable_if_t<std::is_base_of_v<EventArgs, std::remove_const_t<T>>>> {
    static void Push(lua_State* state, T* value) {
        if (!value) return lua_pushnil(state);
        auto shared = const_cast<EventArgs*>(static_cast<const EventArgs*>(value))->shared_from_this();
        PushValue(state, std::shared_ptr<std::remove_const_t<T>>(shared, const_cast<std::remove_const_t<T>*>(value)));
    }
    static T* Read(lua_State* state, int index) {
        return static_cast<T*>(script::ReadObject(state, index, ScriptInfoOf<std::remove_const_t<T>>()));
    }
};

template <class T>
struct ScriptType<std::vector<T>> {
    /// Whatever touches the environment may run scripts, and those may change the list: so values are read before it is
    /// touched, and copies handed out.
    static const script::ListOps& Ops() {
        using List = std::vector<T>;
        static const script::ListOps ops{
            [](const void* list) { return static_cast<const List*>(list)->size(); },
            [](lua_State* state, const void* list, size_t index) { PushValue<T>(state, T((*static_cast<const List*>(list))[index])); },
            [](lua_State* state, void* list, size_t index, int value) {
                T read = ReadValue<T>(state, value);
                if (index >= static_cast<List*>(list)->size()) script::Fail(state, "the list has become shorter");
                std::swap((*static_cast<List*>(list))[index], read);
            },
            [](lua_State* state, void* list, int value) { static_cast<List*>(list)->push_back(ReadValue<T>(state, value)); },
            [](void* list) { List().swap(*static_cast<List*>(list)); }};
        return ops;
    }
    static void Push(lua_State* state, const std::vector<T>& value) {
        script::PushList(state, std::make_shared<std::vector<T>>(value), Ops());
    }
    /// A client's list of any kind whose values fit, or a plain table of them.
    static std::vector<T> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return {};
        std::vector<T> values;
        if (const script::ListBox* box = script::ReadList(state, index)) {
            if (box->ops == &Ops()) return *static_cast<std::vector<T>*>(box->list.get());
            for (size_t i = 0; i < box->ops->count(box->list.get()); ++i) {
                box->ops->get(state, box->list.get(), i);
                values.push_back(ReadValue<T>(state, -1));
                lua_pop(state, 1);
            }
            return values;
        }
        luaL_checktype(state, index, LUA_TTABLE);
        index = lua_absindex(state, index);
        for (lua_Integer i = 1; lua_geti(state, index, i) != LUA_TNIL; ++i) {
            values.push_back(ReadValue<T>(state, -1));
            lua_pop(state, 1);
        }
        lua_pop(state, 1);
        return values;
    }
};

/// Nothing is nil.
template <class T>
struct ScriptType<std::optional<T>> {
    static void Push(lua_State* state, const std::optional<T>& value) {
        if (!value) return lua_pushnil(state);
        PushValue(state, *value);
    }
    static std::optional<T> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return std::nullopt;
        return ReadValue<T>(state, index);
    }
};

/// For operations that take several kinds: the first that fits what the script gives (texts and numbers don't mix).
template <class... T>
struct ScriptType<std::variant<T...>> {
    static std::variant<T...> Read(lua_State* state, int index) {
        std::optional<std::variant<T...>> value;
        (void)((Fits<T>(lua_type(state, index)) && (value = ReadValue<T>(state, index), true)) || ...);
        if (!value) script::Fail(state, std::string("a ") + luaL_typename(state, index) + " doesn't fit here");
        return *value;
    }

private:
    template <class One>
    static bool Fits(int type) {
        if constexpr (std::is_arithmetic_v<One>) return type == LUA_TNUMBER;
        if constexpr (std::is_same_v<One, std::string>) return type == LUA_TSTRING;
        return type == LUA_TTABLE || type == LUA_TUSERDATA;
    }
};

template <class K, class V>
struct ScriptMap {
    template <class Map>
    static void PushMap(lua_State* state, const Map& value) {
        lua_createtable(state, 0, static_cast<int>(value.size()));
        for (const auto& [key, entry] : value) {
            PushValue<K>(state, key);
            PushValue<V>(state, entry);
            lua_settable(state, -3);
        }
    }
    template <class Map>
    static Map ReadMap(lua_State* state, int index) {
        Map values;
        if (lua_isnoneornil(state, index)) return values;
        luaL_checktype(state, index, LUA_TTABLE);
        index = lua_absindex(state, index);
        for (lua_pushnil(state); lua_next(state, index); lua_pop(state, 1)) {
            lua_pushvalue(state, -2);  // reading a key in place could change it under lua_next
            values[ReadValue<K>(state, -1)] = ReadValue<V>(state, -2);
            lua_pop(state, 1);
        }
        return values;
    }
};
template <class K, class V>
struct ScriptType<std::map<K, V>> {
    static void Push(lua_State* state, const std::map<K, V>& value) { ScriptMap<K, V>::PushMap(state, value); }
    static std::map<K, V> Read(lua_State* state, int index) { return ScriptMap<K, V>::template ReadMap<std::map<K, V>>(state, index); }
};
template <class K, class V>
struct ScriptType<std::unordered_map<K, V>> {
    static void Push(lua_State* state, const std::unordered_map<K, V>& value) { ScriptMap<K, V>::PushMap(state, value); }
    static std::unordered_map<K, V> Read(lua_State* state, int index) {
        return ScriptMap<K, V>::template ReadMap<std::unordered_map<K, V>>(state, index);
    }
};

}  // namespace Orvane

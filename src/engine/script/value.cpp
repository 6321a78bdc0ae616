/*
 * Carries values between C++ and Lua. PrepareValues has to run first in an environment, since it
 * stores the life token, the table of known boxes and the metatables that the rest looks up. On
 * the way out, client data is wrapped in userdata, and what a script does with it lands in the
 * index functions, which look in ScriptClassInfo or ListOps. On the way in, a box is checked
 * before its pointer is given out, and ScriptRef pins a script value in the registry until its
 * last holder lets go.
 */
#include "engine/script/value.h"

#include <cmath>

#include "engine/script/class.h"
#include "engine/script/meta.h"
#include "engine/script/script_host.h"

namespace Orvane {

/// A place in the registry. It belongs to one environment; when that closes, the number means nothing any more.
struct ScriptRef::Slot {
    lua_State* state;
    int number;
    std::weak_ptr<void> environment;
    // Address of the value, taken once. Two slots for one table have different numbers but the
    // same address; numbers and booleans have none.
    const void* identity;

    Slot(lua_State* state, int number, std::weak_ptr<void> environment, const void* identity)
        : state(state), number(number), environment(std::move(environment)), identity(identity) {}
    // A copy would give the same number back twice, the second time perhaps while it already
    // belongs to another value.
    Slot(const Slot&) = delete;
    ~Slot() {
        // After the environment has closed, the state pointer dangles, so the weak pointer is
        // asked before it is used.
        if (!environment.expired()) luaL_unref(state, LUA_REGISTRYINDEX, number);
    }
};

namespace {

using script::ListBox;

// Only the addresses of these two serve as registry keys; what they contain doesn't matter.
constexpr char environmentKey = 0, knownKey = 0;
constexpr char environmentMeta[] = "Orvane.environment";
constexpr char boxMeta[] = "Orvane.object";
constexpr char listMeta[] = "Orvane.list";
constexpr char operationMeta[] = "Orvane.operation";

script::Box& BoxAt(lua_State* state, int index) {
    return *static_cast<script::Box*>(luaL_checkudata(state, index, boxMeta));
}

std::string Key(lua_State* state, int index) {
    size_t length = 0;
    // The type is asked first because lua_tolstring would turn a number into a string in place.
    const char* text = lua_type(state, index) == LUA_TSTRING ? lua_tolstring(state, index, &length) : "";
    return {text, length};
}

/// Failures of the client's own code become script errors with a text.
template <class F>
int Guarded(lua_State* state, F&& call) {
    // An exception must not travel through Lua's own frames. Only std::exception is turned into an
    // error here; anything else thrown goes on.
    try {
        return call();
    } catch (const std::exception& failure) {
        script::Fail(state, failure.what());
    }
}

int CallOperation(lua_State* state) {
    // The upvalue is either a plain pointer to a class's method or a userdata that owns the
    // function; lua_touserdata gives the address for both.
    auto& operation = *static_cast<const ScriptClassInfo::Operation*>(lua_touserdata(state, lua_upvalueindex(1)));
    return Guarded(state, [&] { return operation(state); });
}

int ObjectIndex(lua_State* state) {
    const script::Box& box = BoxAt(state, 1);
    std::string key = Key(state, 2);
    // A method hides a property of the same name. The closure keeps just a pointer to it, so the
    // entry must stay in place as long as scripts run.
    if (auto* method = box.info->FindMethod(key)) {
        lua_pushlightuserdata(state, const_cast<ScriptClassInfo::Operation*>(method));
        lua_pushcclosure(state, CallOperation, 1);
        return 1;
    }
    auto* property = box.info->FindProperty(key);
    // An unknown name reads as nil, while setting one is an error.
    if (!property) return 0;
    lua_settop(state, 1);
    return Guarded(state, [&] { return property->get(state); });
}

int ObjectNewIndex(lua_State* state) {
    const script::Box& box = BoxAt(state, 1);
    std::string key = Key(state, 2);
    auto* property = box.info->FindProperty(key);
    if (!property || !property->set) script::Fail(state, box.info->name + " has no field " + key + " to set");
    // Object, key, value becomes object, value: the setter finds the new value at 2.
    lua_remove(state, 2);
    return Guarded(state, [&] { return property->set(state); });
}

int ObjectText(lua_State* state) {
    const script::Box& box = BoxAt(state, 1);
    lua_pushfstring(state, "%s: %p", box.info->name.c_str(), box.object);
    return 1;
}

ListBox& ListAt(lua_State* state) {
    return *static_cast<ListBox*>(luaL_checkudata(state, 1, listMeta));
}

size_t CheckedIndex(lua_State* state, const ListBox& list) {
    lua_Integer index = luaL_checkinteger(state, 2);
    // With three entries, 0 to 2 pass, while 3 and -1 raise an error. The sign is tested before
    // the cast, which would make -1 huge.
    if (index < 0 || static_cast<size_t>(index) >= list.ops->count(list.list.get()))
        script::Fail(state, "there is no entry " + std::to_string(index) + " in the list");
    return static_cast<size_t>(index);
}

int ListIndex(lua_State* state) {
    ListBox& list = ListAt(state);
    if (lua_type(state, 2) == LUA_TNUMBER) {
        list.ops->get(state, list.list.get(), CheckedIndex(state, list));
        return 1;
    }
    std::string key = Key(state, 2);
    if (key == "Count") {
        lua_pushinteger(state, static_cast<lua_Integer>(list.ops->count(list.list.get())));
    } else if (key == "Add") {
        lua_pushcfunction(state, [](lua_State* inner) {
            // Called as list:Add(value), so the list is taken from argument 1 again and the value
            // stands at 2.
            ListBox& box = ListAt(inner);
            box.ops->add(inner, box.list.get(), 2);
            return 0;
        });
    } else if (key == "Clear") {
        lua_pushcfunction(state, [](lua_State* inner) {
            ListBox& box = ListAt(inner);
            box.ops->clear(box.list.get());
            return 0;
        });
    } else {
        lua_pushnil(state);
    }
    return 1;
}

int ListNewIndex(lua_State* state) {
    ListBox& list = ListAt(state);
    list.ops->set(state, list.list.get(), CheckedIndex(state, list), 3);
    return 0;
}

int ListLength(lua_State* state) {
    ListBox& list = ListAt(state);
    lua_pushinteger(state, static_cast<lua_Integer>(list.ops->count(list.list.get())));
    return 1;
}

/// Lives in the registry as long as the environment does.
std::shared_ptr<void>& EnvironmentOf(lua_State* state) {
    // The result is used unchecked, so the token must already be there. The reference outlives the
    // pop because the registry still holds the userdata.
    lua_rawgetp(state, LUA_REGISTRYINDEX, &environmentKey);
    auto* life = static_cast<std::shared_ptr<void>*>(lua_touserdata(state, -1));
    lua_pop(state, 1);
    return *life;
}

}  // namespace

ScriptRef::ScriptRef(lua_State* state, int index) {
    // Nil or a missing argument leaves the reference empty; false is a value and is kept.
    if (lua_isnoneornil(state, index)) return;
    std::shared_ptr<void>& environment = EnvironmentOf(state);
    // The caller may be a coroutine that is collected before this reference. The main thread lasts
    // as long as the environment. It is popped again before the index is used, or -1 would mean
    // the thread.
    lua_rawgeti(state, LUA_REGISTRYINDEX, LUA_RIDX_MAINTHREAD);
    lua_State* main = lua_tothread(state, -1);
    lua_pop(state, 1);
    lua_pushvalue(state, index);
    const void* identity = lua_topointer(state, -1);
    slot = std::make_shared<Slot>(main, luaL_ref(state, LUA_REGISTRYINDEX), environment, identity);
}

lua_State* ScriptRef::State() const {
    return slot && !slot->environment.expired() ? slot->state : nullptr;
}

ScriptRef::operator bool() const {
    return State() != nullptr;
}

void ScriptRef::Push(lua_State* state) const {
    if (State()) {
        lua_rawgeti(state, LUA_REGISTRYINDEX, slot->number);
    } else {
        lua_pushnil(state);
    }
}

bool ScriptRef::operator==(const ScriptRef& other) const {
    // Copies share a slot and are equal, as are two empty references. The number 5 taken twice is
    // not, having no address.
    return slot == other.slot || (Identity() && Identity() == other.Identity());
}

const void* ScriptRef::Identity() const {
    return slot ? slot->identity : nullptr;
}

ScriptRef ScriptTable::Field(const char* name) const {
    lua_State* state = State();
    if (!state) return {};
    Push(state);
    ScriptRef field;
    if (lua_istable(state, -1)) {
        lua_pushstring(state, name);
        // Raw access runs no script code, and so doesn't find what a metatable's __index would
        // supply.
        lua_rawget(state, -2);
        field = ScriptRef(state, -1);
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
    return field;
}

namespace script {

void Fail(lua_State* state, const std::string& text) {
    // Level 1 is the caller of the running function, so the message starts with the script's own
    // position.
    luaL_where(state, 1);
    lua_pushlstring(state, text.data(), text.size());
    lua_concat(state, 2);
    lua_error(state);
    __builtin_unreachable();
}

lua_Integer ReadInteger(lua_State* state, int index) {
    int whole = 0;
    // 3 and 3.0 return here. 2.5 goes on and is cut to 2; from 2^63 upwards, or for NaN, the
    // comparison fails and gives 0, as the cast would be undefined.
    if (lua_Integer value = lua_tointegerx(state, index, &whole); whole) return value;
    constexpr lua_Number beyond = 9223372036854775808.;
    lua_Number value = luaL_checknumber(state, index);
    return std::abs(value) < beyond ? static_cast<lua_Integer>(value) : 0;
}

lua_Number ReadNumber(lua_State* state, int index) {
    lua_Number value = luaL_checknumber(state, index);
    return std::isnan(value) ? 0 : value;
}

void PushBox(lua_State* state, Box box) {
    // An object is one value for scripts, however often they get it: it may be a key in their tables.
    const void* identity = box.counted ? static_cast<const void*>(box.counted) : box.args;
    lua_rawgetp(state, LUA_REGISTRYINDEX, &knownKey);
    // A box keeps its object alive, and its weak entry goes before its finalizer runs, so an
    // address found here can't stem from an earlier object. On a hit the new box is dropped
    // together with its hold on the object.
    if (lua_rawgetp(state, -1, identity) == LUA_TNIL) {
        lua_pop(state, 1);
        NewUserdata(state, std::move(box), boxMeta);
        lua_pushvalue(state, -1);
        lua_rawsetp(state, -3, identity);
    }
    // Both ways leave the table of known boxes below the result; it goes, and one value remains.
    lua_remove(state, -2);
}

void PrepareValues(lua_State* state) {
    NewMeta<std::shared_ptr<void>>(state, environmentMeta, {});
    // The only lasting owner of the token. Closing the environment destroys it, and the weak
    // pointers of all slots expire together.
    NewUserdata(state, std::shared_ptr<void>(std::make_shared<int>()), environmentMeta);
    lua_rawsetp(state, LUA_REGISTRYINDEX, &environmentKey);
    lua_newtable(state);
    lua_newtable(state);
    // Weak values let unused boxes be collected; strong ones would hold every object a script had
    // ever seen.
    lua_pushliteral(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
    lua_rawsetp(state, LUA_REGISTRYINDEX, &knownKey);
    NewMeta<Box>(state, boxMeta, {{"__index", ObjectIndex}, {"__newindex", ObjectNewIndex}, {"__tostring", ObjectText}});
    NewMeta<ScriptClassInfo::Operation>(state, operationMeta, {});
    NewMeta<ListBox>(state, listMeta, {{"__index", ListIndex}, {"__newindex", ListNewIndex}, {"__len", ListLength}});
}

void* ReadObject(lua_State* state, int index, const ScriptClassInfo& wanted) {
    if (lua_isnoneornil(state, index)) return nullptr;
    Box& box = BoxAt(state, index);
    if (box.counted && !box.counted->IsAlive()) Fail(state, "this " + box.info->name + " has been disposed");
    // The stored pointer is right only for the box's own class. For another class it is worked out
    // anew from the base pointer, as a void pointer can't be adjusted.
    void* object = box.info == &wanted ? box.object : Cast(wanted, box.counted, box.args);
    if (!object) Fail(state, "a " + wanted.name + " is expected, not a " + box.info->name);
    return object;
}

bool IsObject(lua_State* state, int index, const ScriptClassInfo& wanted) {
    // Nil and foreign values give false here instead of an error.
    auto* box = static_cast<Box*>(luaL_testudata(state, index, boxMeta));
    return box && Cast(wanted, box->counted, box->args);
}

void* Cast(const ScriptClassInfo& to, RefCounted* counted, EventArgs* args) {
    return to.cast ? to.cast(counted, args) : nullptr;
}

const ScriptClassInfo& MostSpecific(const ScriptClassInfo& known, RefCounted* counted, EventArgs* args) {
    static std::unordered_map<std::type_index, const ScriptClassInfo*> cache;
    auto [entry, fresh] = cache.try_emplace(counted ? std::type_index(typeid(*counted)) : std::type_index(typeid(*args)));
    // The answer is kept per dynamic type, so classes must be registered before the first object
    // of that type is pushed.
    if (fresh || !entry->second) {
        entry->second = &known;
        for (const ScriptClassInfo* info : ScriptClassInfo::All())
            if (info->matches && info->Depth() > entry->second->Depth() && info->matches(counted, args)) entry->second = info;
    }
    return *entry->second;
}

void PushOperation(lua_State* state, std::function<int(lua_State*)> operation) {
    // The closure's upvalue owns the function, which therefore lives exactly as long as scripts
    // can reach it.
    NewUserdata(state, std::move(operation), operationMeta);
    lua_pushcclosure(state, CallOperation, 1);
}

void PushList(lua_State* state, std::shared_ptr<void> list, const ListOps& ops) {
    // Lists aren't remembered as objects are: pushing one twice gives two different script values
    // over the same entries. The operations are held by address and must outlive the box.
    NewUserdata(state, ListBox{std::move(list), &ops}, listMeta);
}

const ListBox* ReadList(lua_State* state, int index) {
    return static_cast<const ListBox*>(luaL_testudata(state, index, listMeta));
}

}  // namespace script

std::vector<ScriptClassInfo*>& ScriptClassInfo::All() {
    // Made on first use, so registration during static initialization finds it ready.
    static std::vector<ScriptClassInfo*> all;
    return all;
}

const ScriptClassInfo::Operation* ScriptClassInfo::FindMethod(const std::string& key) const {
    // The search goes from the class towards its bases, so the nearest definition wins.
    for (const ScriptClassInfo* info = this; info; info = info->base)
        if (auto found = info->methods.find(key); found != info->methods.end()) return &found->second;
    return nullptr;
}

const ScriptClassInfo::Property* ScriptClassInfo::FindProperty(const std::string& key) const {
    for (const ScriptClassInfo* info = this; info; info = info->base)
        if (auto found = info->properties.find(key); found != info->properties.end()) return &found->second;
    return nullptr;
}

ScriptModule::ScriptModule(std::string name) {
    auto& all = ScriptClassInfo::All();
    for (ScriptClassInfo* known : all)
        if (known->name == name) {
            // A name already known is extended, not made twice.
            info = known;
            return;
        }
    // The list of all classes holds plain pointers, so each description needs an address that
    // stays when this vector grows.
    static std::vector<std::unique_ptr<ScriptClassInfo>> modules;
    info = modules.emplace_back(std::make_unique<ScriptClassInfo>()).get();
    info->name = std::move(name);
    all.push_back(info);
}

ScriptModule& ScriptModule::Number(const char* name, int64_t value) {
    // A second value under the same name replaces the first.
    info->statics[name] = [value](lua_State* state) {
        lua_pushinteger(state, value);
        return 1;
    };
    return *this;
}

}  // namespace Orvane

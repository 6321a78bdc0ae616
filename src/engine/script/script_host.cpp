/*
 * Owns the Lua environment in which the game's scripts run, and the ways in which the client
 * enters it. The constructor has the engine described, then creates the state and fills it with
 * record functions, trimmed libraries and the described classes and enumerations. BindClasses
 * reads those descriptions while a host is built, so what is added later doesn't reach that host.
 * Modules come through `require`, which asks FindModule for the content's files. Run, Require and
 * the look-ups of globals go through CallProtected, so a script's error ends in the log or as an
 * empty result.
 */
#include "engine/script/script_host.h"

#include <algorithm>
#include <utility>

#include "engine/hooks.h"
#include "engine/script/class.h"
#include "engine/script/engine_binding.h"
#include "engine/script/message_record.h"
#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {
namespace {

// "ui.main" becomes "Scripts/ui/main.lua".
std::string PathOf(std::string_view module) {
    std::string path(module);
    std::ranges::replace(path, '.', '/');
    return "Scripts/" + path + ".lua";
}

/// Looks a module up in the game's content, for `require`.
int FindModule(lua_State* state) {
    std::string path = PathOf(luaL_checkstring(state, 1));
    auto code = ContentSource::Current().Read(path);
    if (!code) {
        // By Lua's rules for searchers, a string instead of a loader means "not found here", and
        // `require` adds it to its own error text. A file with a syntax error stops `require` at
        // once instead.
        lua_pushfstring(state, "no script '%s' in the content", path.c_str());
        return 1;
    }
    if (luaL_loadbufferx(state, code->data(), code->size(), ("@" + path).c_str(), "t") != LUA_OK) return lua_error(state);
    lua_pushstring(state, path.c_str());
    return 2;
}

int Print(lua_State* state) {
    std::string line;
    for (int i = 1; i <= lua_gettop(state); ++i) {
        if (i > 1) line += "\t";
        line += luaL_tolstring(state, i, nullptr);
        // luaL_tolstring pushes its result. Without this pop the top would grow with `i`, and the
        // loop would never end.
        lua_pop(state, 1);
    }
    LogSystem::Debug("{0}", line);
    return 0;
}

// Runs as the message handler, while the failed calls are still on the stack; after lua_pcall
// returns there would be nothing left to trace. Level 1 leaves out this function itself.
int AddTrace(lua_State* state) {
    const char* text = lua_tostring(state, 1);
    luaL_traceback(state, state, text ? text : luaL_tolstring(state, 1, nullptr), 1);
    return 1;
}

// The upvalue is a bare pointer into the class description, so descriptions must outlive the state
// and stay where they are. C++ exceptions become script errors here and don't pass through Lua's
// frames.
int CallStatic(lua_State* state) {
    auto& operation = *static_cast<const ScriptClassInfo::Operation*>(lua_touserdata(state, lua_upvalueindex(1)));
    try {
        return operation(state);
    } catch (const std::exception& failure) {
        script::Fail(state, failure.what());
    }
}

}  // namespace

bool CallProtected(lua_State* state, int arguments, int results, std::string_view what) {
    // With 5 values on the stack and 2 arguments, the function stands at 3. The handler takes that
    // place and moves the function to 4; once it is removed, the results start at 3.
    int handler = lua_gettop(state) - arguments;
    lua_pushcfunction(state, AddTrace);
    lua_insert(state, handler);
    int outcome = lua_pcall(state, arguments, results, handler);
    lua_remove(state, handler);
    if (outcome == LUA_OK) return true;
    const char* text = lua_tostring(state, -1);
    if (!what.empty()) LogSystem::Error("{0} Message:{1}", what, text ? text : "(no text)");
    lua_pop(state, 1);
    return false;
}

bool script::TryStep(lua_State* state, std::string_view what, void (*run)(lua_State*, void*), void* step) {
    if (!lua_checkstack(state, 8)) {
        LogSystem::Error("{0} Message:scripts call each other too deeply", what);
        return false;
    }
    struct Call {
        void (*run)(lua_State*, void*);
        void* step;
    } call{run, step};
    // Neither push allocates, so nothing can raise an error before the protected call begins. The
    // step gets a stack frame of its own and can't reach the caller's values by index; whatever it
    // leaves there is dropped. `call` may live on the C++ stack because the call ends before this
    // function does.
    lua_pushcfunction(state, [](lua_State* inner) {
        auto* given = static_cast<Call*>(lua_touserdata(inner, 1));
        given->run(inner, given->step);
        return 0;
    });
    lua_pushlightuserdata(state, &call);
    return CallProtected(state, 1, 0, what);
}

ScriptHost::ScriptHost() {
    // A second host is still built with a state of its own, but `instance` stays with the first.
    if (instance) {
        LogSystem::Error("can not create a new ScriptManager. ScriptManager has been created.");
    } else {
        instance = this;
    }
    // The descriptions are shared by all hosts and outlive them, so they are made once, even when
    // a host is built anew.
    static bool described = false;
    if (!std::exchange(described, true)) BindEngine();
    state = luaL_newstate();
    script::PrepareValues(state);
    BindMessageRecords(state);
    OpenLibraries();
    BindClasses();
}

ScriptHost::~ScriptHost() {
    // Hooks hold script functions given through `Replace`, which belong to this state, so they go
    // before it closes.
    Hooks::Clear();
    lua_close(state);
    if (instance == this) instance = nullptr;
}

void ScriptHost::OpenLibraries() {
    for (auto [name, open] : std::initializer_list<std::pair<const char*, lua_CFunction>>{{LUA_GNAME, luaopen_base},
                                                                                          {LUA_LOADLIBNAME, luaopen_package},
                                                                                          {LUA_COLIBNAME, luaopen_coroutine},
                                                                                          {LUA_TABLIBNAME, luaopen_table},
                                                                                          {LUA_STRLIBNAME, luaopen_string},
                                                                                          {LUA_MATHLIBNAME, luaopen_math},
                                                                                          {LUA_UTF8LIBNAME, luaopen_utf8},
                                                                                          {LUA_OSLIBNAME, luaopen_os},
                                                                                          {LUA_DBLIBNAME, luaopen_debug}}) {
        luaL_requiref(state, name, open, 1);
        lua_pop(state, 1);
    }
    // What reaches files, programs, native code or compiled chunks goes; modules come from the content alone.
    Run(R"(
        local clock, date, time, difftime = os.clock, os.date, os.time, os.difftime
        os = { clock = clock, date = date, time = time, difftime = difftime }
        debug = { traceback = debug.traceback }
        package.loaded.os, package.loaded.debug = os, debug
        dofile, loadfile, package.loadlib, package.searchpath, package.cpath, package.path = nil, nil, nil, nil, '', ''
        string.dump = nil
        local load = load
        _G.load = function(chunk, name, mode, env) return load(chunk, name, 't', env or _G) end
        for i = #package.searchers, 2, -1 do package.searchers[i] = nil end
    )",
        "libraries");
    // Slot 1 still holds Lua's search in package.preload. The script above emptied the slots from
    // 2 on, so this must come after it.
    lua_getglobal(state, LUA_LOADLIBNAME);
    lua_getfield(state, -1, "searchers");
    lua_pushcfunction(state, FindModule);
    lua_seti(state, -2, 2);
    lua_pop(state, 2);
    lua_pushcfunction(state, Print);
    lua_setglobal(state, "print");
}

void ScriptHost::BindClasses() {
    for (ScriptClassInfo* info : ScriptClassInfo::All()) {
        lua_newtable(state);
        // Taken by reference, because the address of the stored operation goes to Lua; the address
        // of a copy would be stale after the loop.
        for (auto& [name, operation] : info->statics) {
            lua_pushlightuserdata(state, &operation);
            lua_pushcclosure(state, CallStatic, 1);
            lua_setfield(state, -2, name.c_str());
        }
        if (info->construct) {
            lua_newtable(state);
            lua_pushlightuserdata(state, &info->construct);
            lua_pushcclosure(
                state,
                [](lua_State* inner) {
                    // Lua passes the called table as first argument of __call. Without it, a
                    // constructor's arguments start at 1, as for a static function.
                    lua_remove(inner, 1);  // the class itself
                    return CallStatic(inner);
                },
                1);
            lua_setfield(state, -2, "__call");
            lua_setmetatable(state, -2);
        }
        // An alias is a second global for the same table, and `alias.field` becomes another name
        // for the class's first field, which must exist. This comes before the lua_setglobal that
        // takes the table off the stack.
        for (const ScriptAlias& alias : ScriptAliases()) {
            if (alias.of != info->name) continue;
            info->properties[alias.field] = info->properties[info->fields.front()];
            lua_pushvalue(state, -1);
            lua_setglobal(state, alias.name.c_str());
        }
        lua_setglobal(state, info->name.c_str());
    }
    for (const ScriptEnum& enumeration : ScriptEnums()) {
        lua_createtable(state, 0, static_cast<int>(enumeration.values.size()));
        for (const auto& [name, value] : enumeration.values) {
            lua_pushinteger(state, value);
            lua_setfield(state, -2, name.c_str());
        }
        lua_setglobal(state, enumeration.name.c_str());
    }
    lua_pushcfunction(state, [](lua_State* inner) {
        Hooks::Replace(ReadValue<std::string>(inner, 1), ReadValue<ScriptFunction>(inner, 2));
        return 0;
    });
    lua_setglobal(state, "Replace");
}

bool ScriptHost::Run(std::string_view code, const std::string& name) {
    // "=" makes Lua show the name as it stands in messages, and "t" refuses compiled chunks.
    if (luaL_loadbufferx(state, code.data(), code.size(), ("=" + name).c_str(), "t") != LUA_OK) {
        LogSystem::Error("{0} Message:{1}", name, lua_tostring(state, -1));
        lua_pop(state, 1);
        return false;
    }
    return CallProtected(state, 0, 0, name);
}

ScriptRef ScriptHost::Require(const std::string& module) {
    ScriptRef result;
    // The look-up of `require` is inside the protected step too, since a guard on the globals may
    // raise an error. `require` remembers modules, so a second call gives the same value without
    // running the file again.
    script::Try(state, module, [&](lua_State* inner) {
        lua_getglobal(inner, "require");
        lua_pushlstring(inner, module.data(), module.size());
        lua_call(inner, 1, 1);
        result = ScriptRef(inner, -1);
    });
    return result;
}

bool ScriptHost::HasModule(std::string_view module) {
    return ContentSource::Current().Has(PathOf(module));
}

/// Scripts may have set guards on their globals, which raise errors: such a one counts as missing.
template <class T>
T ScriptHost::Global(const char* name, int type) const {
    T value;
    script::Try(state, "", [&](lua_State* inner) {
        // A global of another type counts as missing too: a table that can be called is no
        // function here.
        if (lua_getglobal(inner, name) == type) value = T(inner, -1);
    });
    return value;
}

ScriptFunction ScriptHost::Function(const char* global) const {
    return Global<ScriptFunction>(global, LUA_TFUNCTION);
}

ScriptTable ScriptHost::Table(const char* global) const {
    return Global<ScriptTable>(global, LUA_TTABLE);
}

// lua_rawset passes by any __newindex guard that scripts have put on their globals.
void ScriptHost::SetGlobal(const char* name, const ScriptRef& value) {
    lua_pushglobaltable(state);
    lua_pushstring(state, name);
    value.Push(state);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

void ScriptHost::CollectGarbage() {
    lua_gc(state, LUA_GCCOLLECT);
}

size_t ScriptHost::Memory() const {
    // Lua gives whole kilobytes and the remaining bytes apart: 300 and 512 make 300 * 1024 + 512 =
    // 307712.
    return static_cast<size_t>(lua_gc(state, LUA_GCCOUNT)) * 1024 + static_cast<size_t>(lua_gc(state, LUA_GCCOUNTB));
}

void BindEnum(std::string name, std::vector<std::pair<std::string, int64_t>> values) {
    ScriptEnums().push_back({std::move(name), std::move(values)});
}

bool BindAlias(std::string name, std::string of, std::string field) {
    ScriptAliases().push_back({std::move(name), std::move(of), std::move(field)});
    return true;
}

// Built at the first call, so descriptions can be added while other static objects are still being
// set up, in whatever order.
std::vector<ScriptAlias>& ScriptAliases() {
    static std::vector<ScriptAlias> all;
    return all;
}

std::vector<ScriptEnum>& ScriptEnums() {
    static std::vector<ScriptEnum> all;
    return all;
}

}  // namespace Orvane

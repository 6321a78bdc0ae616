#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/script/function.h"
#include "engine/script/value.h"

namespace Orvane {

/// The one Lua environment. Modules come from the game's content ("Scripts/UI/ActivityLua.lua" for both UI.ActivityLua
/// and UI/ActivityLua). Scripts arrive with downloads, so they get no way to files, programs or native code.
class ScriptHost {
public:
    ScriptHost();
    ~ScriptHost();
    ScriptHost(const ScriptHost&) = delete;
    ScriptHost& operator=(const ScriptHost&) = delete;

    static ScriptHost* Instance() { return instance; }
    lua_State* State() const { return state; }

    /// Runs a piece of Lua. False after a log line that names it.
    bool Run(std::string_view code, const std::string& name);
    /// Loads a module as `require` does and gives what it returns; nothing after a log line when that fails.
    ScriptRef Require(const std::string& module);
    /// Whether the content has such a module at all.
    static bool HasModule(std::string_view module);

    ScriptFunction Function(const char* global) const;
    ScriptTable Table(const char* global) const;
    void SetGlobal(const char* name, const ScriptRef& value);
    /// Calls a global function when there is one.
    template <class... Args>
    void Call(const char* global, const Args&... args) const {
        if (ScriptFunction function = Function(global)) function(args...);
    }

    void CollectGarbage();
    /// Bytes that scripts hold now.
    size_t Memory() const;

private:
    template <class T>
    T Global(const char* name, int type) const;
    void OpenLibraries();
    void BindClasses();

    static inline ScriptHost* instance = nullptr;
    lua_State* state = nullptr;
};

/// Makes an enumeration known to scripts as a global table of its names.
void BindEnum(std::string name, std::vector<std::pair<std::string, int64_t>> values);
/// Another name for a class, and there another one for its first field.
bool BindAlias(std::string name, std::string of, std::string field);
struct ScriptEnum {
    std::string name;
    std::vector<std::pair<std::string, int64_t>> values;
};
/// All that are known so far.
std::vector<ScriptEnum>& ScriptEnums();
struct ScriptAlias {
    std::string name, of, field;
};
std::vector<ScriptAlias>& ScriptAliases();

}  // namespace Orvane

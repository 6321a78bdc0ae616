#include "engine/hooks.h"

#include <algorithm>
#include <map>
#include <set>

namespace Orvane {
namespace {

std::map<std::string, ScriptFunction, std::less<>>& Replacements() {
    static std::map<std::string, ScriptFunction, std::less<>> all;
    return all;
}

std::set<std::string, std::less<>>& RunningNames() {
    static std::set<std::string, std::less<>> names;
    return names;
}

/// The calls that `original` may run now, innermost last.
std::vector<std::function<void()>*> originals;

}  // namespace

Hooks::Running::Running(std::string_view name) : name(name) {
    RunningNames().insert(this->name);
}

Hooks::Running::~Running() {
    RunningNames().erase(name);
}

const ScriptFunction* Hooks::Find(std::string_view name) {
    auto found = Replacements().find(name);
    return found == Replacements().end() || RunningNames().contains(name) ? nullptr : &found->second;
}

void Hooks::Replace(const std::string& name, ScriptFunction replacement) {
    if (replacement) {
        Replacements()[name] = std::move(replacement);
    } else {
        Replacements().erase(name);
    }
    active = !Replacements().empty();
}

void Hooks::Clear() {
    Replacements().clear();
    active = false;
}

void Hooks::PushOriginal(lua_State* state, std::function<void()>* run) {
    originals.push_back(run);
    lua_pushinteger(state, static_cast<lua_Integer>(originals.size()) - 1);
    lua_pushcclosure(
        state,
        [](lua_State* inner) {
            auto depth = static_cast<size_t>(lua_tointeger(inner, lua_upvalueindex(1)));
            if (depth < originals.size()) (*originals[depth])();
            return 0;
        },
        1);
}

void Hooks::ForgetOriginal(lua_State*) {
    originals.pop_back();
}

}  // namespace Orvane

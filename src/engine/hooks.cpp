/*
 * Keeps the script functions that stand in for client code, by name, and runs them. Execute hands
 * the script an `original` that carries only a number; RunOriginal looks this up among the calls
 * still open, so one kept too long finds nothing. Replace and Clear keep `active` in step with the
 * table, which lets callers skip the lookup while it is empty.
 */
#include "engine/hooks.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <map>

#include "engine/network/network_system.h"
#include "platform/log.h"
#include "protocol/codec.h"

namespace Orvane {
namespace {

struct Replacement {
    ScriptFunction function;
    bool running = false;  ///< what it calls by its own name runs the client's code
    bool failed = false;
};
using Replacements = std::map<std::string, std::shared_ptr<Replacement>, std::less<>>;

Replacements& All() {
    static Replacements all;
    return all;
}

/// The calls whose `original` may run now, innermost last. Scripts may keep the function; it does nothing afterwards.
struct Original {
    lua_Integer number;
    const std::function<int(lua_State*)>* run;
};
std::vector<Original> originals;

int RunOriginal(lua_State* state) {
    lua_Integer number = lua_tointeger(state, lua_upvalueindex(1));
    auto found = std::ranges::find(originals, number, &Original::number);
    if (found == originals.end()) return 0;
    // Nested calls may grow `originals` and move its entries, so `found` must not be used after
    // this. The function itself stays with its caller.
    const auto& run = *found->run;
    try {
        return run(state);
    } catch (const std::exception& failure) {
        script::Fail(state, failure.what());
    }
}

/// Requests and the handlers of replies are known when scripts run. What windows call turns out later.
bool MayExist(std::string_view name) {
    constexpr std::string_view request = "Send.";
    if (name.starts_with(request)) return MessageType(name.substr(request.size())) != nullptr;
    NetworkSystem* network = NetworkSystem::Instance();
    // With no dispatcher to ask, the name passes, and Replace gives no warning.
    return !network || !network->Policy() || network->Policy()->Dispatcher().MayExist(name);
}

}  // namespace

bool Hooks::Execute(std::string_view name, const Step& original, const Step& arguments, const Step* answer) {
    auto found = All().find(name);
    if (found == All().end() || found->second->running) return false;
    std::shared_ptr<Replacement> replacement = found->second;  // it may be taken away while it runs
    lua_State* state = replacement->function.State();
    if (!state) return false;

    static lua_Integer lastNumber = 0;
    lua_Integer number = ++lastNumber;
    originals.push_back({number, &original});
    replacement->running = true;
    bool done = script::Try(state, replacement->failed ? std::string_view() : name, [&](lua_State* inner) {
        replacement->function.Push(inner);
        lua_pushinteger(inner, number);
        lua_pushcclosure(inner, RunOriginal, 1);
        // `original` counts as one argument more: a method with two parameters gets four, namely
        // `original`, self and its two.
        lua_call(inner, 1 + arguments(inner), answer ? 1 : 0);
        if (answer) (*answer)(inner);
    });
    replacement->failed = replacement->failed || !done;
    replacement->running = false;
    originals.pop_back();
    return done;
}

std::string Hooks::NameOf(const std::type_info& type) {
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    std::string_view whole = name ? name.get() : "";
    // "Orvane::MailWindow" has its last colon at 7, so the name starts at 8. Without a colon, npos
    // + 1 wraps to 0 and the whole name stays.
    return std::string(whole.substr(whole.rfind(':') + 1));
}

void Hooks::Replace(const std::string& name, ScriptFunction replacement) {
    if (replacement) {
        if (!MayExist(name)) LogSystem::Warn("a script replaces {0}, but nothing has this name", name);
        // A new object, with `failed` unset; a replacement that is running keeps its own until it
        // ends.
        All()[name] = std::make_shared<Replacement>(std::move(replacement));
    } else {
        All().erase(name);
    }
    active = !All().empty();
}

void Hooks::Clear() {
    All().clear();
    active = false;
}

}  // namespace Orvane

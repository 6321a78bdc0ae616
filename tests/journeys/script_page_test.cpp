/*
 * Builds a Markdown page of what the bindings show to scripts and compares it with the one kept in
 * content/Scripts. Page() reads the registered classes and enumerations and the globals of a live
 * ScriptHost, divides the classes into modules, records and objects, and lets the small helpers
 * turn them into fenced blocks of text. Classes go through a map and word lists are sorted, so
 * that the text does not depend on the order of registration. A second test makes records under
 * their other names.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/files.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

// This text is compared too, so a changed word here makes the kept page old.
constexpr const char* head = R"(# What scripts may call

Made from the bindings themselves: `./check ScriptPage` tells when it is old, and how to renew it. `src/engine/README.md` says how each
kind is used, and how something new is shown to scripts. Records of messages have the fields of `src/protocol/*.proto`; its enumerations
are global tables too, and `GameMessageDefine` and `BattleMsgDefine` have the messages' numbers.
)";

std::string Section(const std::string& title, const std::string& words, const std::vector<std::string>& lines) {
    std::string text = "\n## " + title + "\n" + words + "\n```\n";
    for (const std::string& line : lines) text += line + "\n";
    return text + "```\n";
}

/// As many words a line as fit.
std::vector<std::string> Filled(const std::vector<std::string>& words) {
    // The indent that Add puts before a line is not counted. A line of 120 characters takes a word
    // of 9 more, as 120 + 1 + 9 = 130, but a word of 10 starts a new line. A word longer than the
    // width stands alone.
    constexpr size_t width = 130;
    std::vector<std::string> lines;
    for (const std::string& word : words) {
        if (lines.empty() || lines.back().size() + 1 + word.size() > width) lines.push_back(word);
        else lines.back() += " " + word;
    }
    return lines;
}
void Add(std::vector<std::string>& lines, const std::string& title, std::vector<std::string> words) {
    // Sorting goes by character codes, where '.' comes before ':' and both before letters. So an
    // object shows its properties first, then its methods, then its static functions.
    std::ranges::sort(words);
    lines.push_back(title);
    for (const std::string& line : Filled(words)) lines.push_back("    " + line);
}

std::string Joined(const std::vector<std::string>& words) {
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : ", ") + word;
    return line;
}

std::string KindOf(const ScriptClassInfo& info) {
    // A base without a name, or EventArgs itself, adds nothing to the line.
    bool says = info.base && !info.base->name.empty() && info.base->name != "EventArgs";
    return says ? " is a " + info.base->name : "";
}

void AddObject(std::vector<std::string>& lines, const ScriptClassInfo& info) {
    std::vector<std::string> words;
    for (const auto& [name, property] : info.properties) words.push_back("." + name + (property.set ? "" : "*"));
    for (const auto& [name, method] : info.methods) words.push_back(":" + name + "()");
    for (const auto& [name, function] : info.statics) words.push_back(info.name + "." + name + "()");
    Add(lines, info.name + (info.construct ? "()" : "") + KindOf(info), std::move(words));
}

/// A record's fields stand in the order in which they are given to it.
std::string RecordLine(const ScriptClassInfo& info) {
    // What can only be read is named apart from what the constructor takes. A record R with the
    // fields a and b, a read-only c and an alias S for a gives: R(a, b) to read: c; S(a).
    std::vector<std::string> read;
    for (const auto& [name, property] : info.properties)
        if (!property.set) read.push_back(name);
    std::ranges::sort(read);
    std::string line = info.construct ? info.name + "(" + Joined(info.fields) + ")" : info.name;
    if (!read.empty()) line += " to read: " + Joined(read);
    line += KindOf(info);
    for (const ScriptAlias& alias : ScriptAliases())
        if (alias.of == info.name) line += "; " + alias.name + "(" + alias.field + ")";
    return line;
}

/// Functions that no other Lua has.
std::vector<std::string> OwnGlobals(lua_State* state) {
    // A second state with nothing but the standard libraries serves for comparison, and its
    // deleter closes it on return. A function whose name exists there too is left out, even if the
    // host has put its own in its place.
    std::unique_ptr<lua_State, decltype(&lua_close)> plain(luaL_newstate(), &lua_close);
    luaL_openlibs(plain.get());
    // lua_next promises no order; the set brings one.
    std::set<std::string> names;
    lua_pushglobaltable(state);
    // lua_next leaves the key at -2 and the value at -1, and popping the value alone keeps the key
    // for the next step. The keys must be strings: lua_tostring would change a number in place and
    // upset the walk.
    for (lua_pushnil(state); lua_next(state, -2); lua_pop(state, 1)) {
        std::string name = lua_tostring(state, -2);
        if (lua_isfunction(state, -1) && lua_getglobal(plain.get(), name.c_str()) == LUA_TNIL) names.insert(name);
    }
    lua_pop(state, 1);
    return {names.begin(), names.end()};
}

std::string Page() {
    ScriptHost host;
    std::map<std::string, const ScriptClassInfo*> all;
    for (const ScriptClassInfo* info : ScriptClassInfo::All()) all[info->name] = info;
    std::vector<std::string> modules, objects, records, events, names;
    for (const auto& [name, info] : all) {
        // The root decides what is a record, so one derived from another record is found as well.
        const ScriptClassInfo* root = info;
        while (root->base) root = root->base;
        // A class without `matches` is a module, listed by the bare names of its functions. A
        // descendant of EventArgs is a record as long as it has no methods; with one, it is listed
        // among the objects.
        if (!info->matches) {
            std::vector<std::string> words;
            for (const auto& [function, call] : info->statics) words.push_back(function);
            Add(modules, name, std::move(words));
        } else if (root->name == "EventArgs" && info->methods.empty()) {
            records.push_back(RecordLine(*info));
        } else {
            AddObject(objects, *info);
        }
    }
    std::map<std::string, std::vector<std::string>> enums;
    for (const ScriptEnum& one : ScriptEnums())
        for (const auto& [value, number] : one.values) enums[one.name].push_back(value);
    // MessageDefine has a section of its own, where its names keep the order of the enumeration.
    // Here Add sorts by name, not by number.
    for (const auto& [name, values] : enums)
        if (name != "MessageDefine") Add(names, name, values);
    std::vector<std::string> own = OwnGlobals(host.State());
    return head + Section("Functions", "Beside those of Lua.", Filled(own)) +
           Section("Modules", "Called with a dot: `ServerPVPData.GetRemainSecs()`.", modules) +
           Section("Records", "What events and windows are given. A script makes one by calling its name.", records) +
           Section("Events", "`EventSystem.RegisterEvent(MessageDefine.OnConnect, ...)`", Filled(enums["MessageDefine"])) +
           Section("Objects", "Whatever an object is a kind of, it can do as well. What has a star can only be read.", objects) +
           Section("Names of numbers", "`WindowPage.HeroDevelopWindow`", names);
}

TEST(ScriptPage, ListsWhatScriptsMayCall) {
    // Written before it is compared, so that a failure leaves the new page ready to be copied.
    // EXPECT_TRUE with == keeps both long texts out of the failure's message.
    std::filesystem::path fresh = BuildFolder().parent_path() / "Reference.md";
    ASSERT_TRUE(WriteFile(fresh, Page()));
    EXPECT_TRUE(ReadFile(BuildFolder().parent_path().parent_path() / "content/Scripts/Reference.md") == ReadFile(fresh))
        << "cp build/Reference.md content/Scripts/";
}

/// Windows and events take one record where scripts know several.
TEST(ScriptPage, ARecordMayHaveMoreNames) {
    LogCapture log;
    ScriptHost host;
    EXPECT_TRUE(
        host.Run("assert(LevelArgs(7).levelId == 7 and BagextensionWindowArgs(2).intValue == 2 and PreRoomArgs(true).isReady)", "names"))
        << log.lines.back();
}

}  // namespace
}  // namespace Orvane

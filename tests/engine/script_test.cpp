/*
 * Runs short Lua snippets in a fresh script host and checks both what the scripts observe and what
 * they leave behind in C++ objects. The classes at the top are bound to Lua once, and the fixture
 * gives the host its modules from memory and keeps the log, where errors raised inside scripts
 * show up. Values go in as call arguments and come back through typed calls or through Lua
 * globals, which live as long as the host. Later tests replace the client's functions through
 * hooks, share an event bus with scripts and drive scene objects whose behaviour is written in
 * Lua.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/hooks.h"
#include "engine/script/class.h"
#include "engine/script/message_record.h"
#include "engine/script/script_host.h"
#include "engine/script/script_object.h"
#include "platform/object_template.h"
#include "platform/scene.h"
#include "protocol/develop.pb.h"
#include "protocol/shared.pb.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {

// A plain struct as a list element: scripts write it as a table, so {{id = 1}, {id = 2}} can
// become a list of two.
struct Present {
    int id = 0;
};
SCRIPT_VALUE(Present, id)

namespace {

// Life is a flag here, so a test can make the object count as disposed while references still hold
// its memory.
struct Lamp : RefCounted {
    int light = 0;
    bool alive = true;
    bool IsAlive() const override { return alive; }
    // Returns the new total, so one call shows both that the argument arrived and that the object
    // kept its state.
    int Brighter(int by) { return light += by; }
    void Off() { light = 0; }
};
// Has a field that its base lacks, which shows whether a script got the real kind or only the
// declared one.
struct ColorLamp final : Lamp {
    std::string color = "red";
};
// Brings together a number, a list of numbers, a list of structs and a callback, so that a single
// object tests how each of them is shared with a script.
struct PrizeArgs final : EventArgs {
    int count = 0;
    std::vector<int> items;
    std::vector<Present> presents;
    std::function<void()> call;
};

// Built during static initialisation, before a fixture creates its host. New() is what lets a
// script write Lamp().
const auto lampBinding = ScriptClass<Lamp>("Lamp").New().Method("Brighter", &Lamp::Brighter).Field("light", &Lamp::light);
// Naming the base makes light and Brighter reachable on a ColorLamp too.
const auto colorBinding = ScriptClass<ColorLamp>("ColorLamp").Base<Lamp>().Field("color", &ColorLamp::color);
// The order of the fields is also the order of the constructor's arguments in Lua: PrizeArgs(2, l)
// sets count to 2 and items to l.
SCRIPT_ARGS(PrizeArgs, count, items, presents, call)

struct ScriptTest : testing::Test {
    // Declared before the host, so it exists when the host is built and outlives it. The first
    // module returns the name it was loaded under, and the second is cut off inside a table, so it
    // can't be parsed.
    MemoryContent content{{{"Scripts/UI/Greeting.lua", "return { text = ..., answer = 42 }"}, {"Scripts/Broken.lua", "return {"}}};
    LogCapture log;
    // Optional, so that a test can close the host halfway with reset() or start a new one with
    // emplace().
    std::optional<ScriptHost> host{std::in_place};

    template <class T>
    T Eval(const std::string& expression) {
        // The expression becomes the body of a global function, which is then called for a typed
        // result. A failure marks the test, shows the last log line and gives T(), so the test
        // goes on.
        EXPECT_TRUE(host->Run("result = function() return " + expression + " end", "test"));
        auto result = host->Function("result").Call<T>();
        EXPECT_TRUE(result) << (log.lines.empty() ? "" : log.lines.back());
        return result.value_or(T());
    }
};

// A dot and a slash both lead to Scripts/UI/Greeting.lua. A broken module gives an empty result
// and a log line, while a missing one raises an error inside Lua that pcall can catch.
TEST_F(ScriptTest, FindsModulesInTheContent) {
    EXPECT_EQ(Eval<int>("require('UI.Greeting').answer"), 42);
    EXPECT_EQ(Eval<std::string>("require('UI/Greeting').text"), "UI/Greeting");
    EXPECT_FALSE(host->Require("Broken"));
    EXPECT_TRUE(log.Has("Broken"));
    EXPECT_TRUE(host->Run("assert(not pcall(require, 'os.missing'))", "missing"));
}

TEST_F(ScriptTest, HasNoWayOutOfTheGame) {
    // Except for io, these are looked up inside their library. If debug, os, package or string
    // were gone altogether, indexing it would raise an error and the check would fail, so the
    // libraries must stay and only these entries go.
    for (const char* closed : {"io", "debug.getregistry", "dofile", "loadfile", "os.execute", "os.remove", "os.getenv", "package.loadlib",
                               "package.searchpath", "string.dump"})
        EXPECT_TRUE(Eval<bool>(std::string("(") + closed + ") == nil")) << closed;
    // C++ turns the doubled backslash into one, and Lua reads \27 as the escape byte that begins a
    // precompiled chunk. load reports a refusal by returning nil.
    EXPECT_TRUE(Eval<bool>("load('\\27Lua') == nil")) << "compiled chunks";
}

TEST_F(ScriptTest, ReachesObjectsWithTheirOwnKind) {
    auto lamp = MakeRef<ColorLamp>();
    // 3 + 4 makes 7, and joining it to the colour gives "7red". The global kept holds on to the
    // lamp for the steps below.
    host->Run("function use(lamp) kept = lamp; lamp.light = 3; return lamp:Brighter(4) .. lamp.color end", "test");
    EXPECT_EQ(host->Function("use").Call<std::string>(Ref<Lamp>(lamp)), "7red") << "known as what it is, not as what it came as";
    EXPECT_EQ(lamp->light, 7);
    EXPECT_EQ(Eval<int>("Lamp():Brighter(5)"), 5);
    // The memory is still held by lamp and by kept, so this is about the object's own word that it
    // is gone: a write must raise an error instead of changing light.
    lamp->alive = false;
    EXPECT_FALSE(host->Run("kept.light = 1", "touch"));
    EXPECT_TRUE(log.Has("has been disposed"));
    EXPECT_FALSE(host->Run("PrizeArgs().count = kept", "wrong kind"));
}

TEST_F(ScriptTest, SeesListsInPlace) {
    auto prize = std::make_shared<PrizeArgs>();
    prize->items = {7, 8};
    // From {7, 8}, Add makes {7, 8, 9}, then the first item becomes the count, 3, and count takes
    // item 2, which is 9. Indices start at 0, unlike in Lua's own tables, and the vector in C++ is
    // the one that changes.
    host->Run("function use(p) p.items:Add(9); p.items[0] = p.items.Count; p.count = p.items[2] end", "test");
    host->Function("use")(prize);
    EXPECT_EQ(prize->items, (std::vector<int>{3, 8, 9}));
    EXPECT_EQ(prize->count, 9);
    // A list made without an element type is accepted where a list of ints is needed.
    EXPECT_TRUE(
        host->Run("local l = LuaUtils.CreateListInstance() l:Add(4) l:Add(5) local p = PrizeArgs(2, l) assert(p.items.Count == 2 and "
                  "p.items[1] == 5 and p.count == 2)",
                  "any list"));
    // Elements are checked when they are added, and reading item 0 of an empty list is an error,
    // not nil.
    EXPECT_FALSE(host->Run("PrizeArgs().items:Add('nine')", "wrong element"));
    EXPECT_FALSE(host->Run("local x = PrizeArgs().items[0]", "beyond the end"));
}

// Records have typed fields that can be unset: level was given and counts as specified, while exp
// reads 0 and doesn't. Setting expSpecified alone must survive encoding, although the value is
// still 0.
TEST_F(ScriptTest, WorksWithMessageRecords) {
    // 9007199254740993 is 2^53 + 1, which a double can't hold, so it shows that ids stay whole
    // integers. Where a new value is made of parts of the old one, those parts must be read before
    // the old one is cleared: {{level = 5}, r.equipList[0]} keeps the former first item, level 4,
    // as the second. Assigning nil empties a list and removes a nested record.
    EXPECT_TRUE(host->Run(R"(
        local r = NewRecord('HeroInfo', {guid = 9007199254740993, level = 3, skill_levels = {1, 2}, attr = {Attack = {baseVal = 5}}})
        assert(r.guid == 9007199254740993 and r.levelSpecified and not r.expSpecified and r.exp == 0)
        assert(r.attr.Attack.baseVal == 5 and r.attr.Defence == nil)
        r.attr.Attack.baseVal = 6
        r.skill_levels:Add(3)
        r.expSpecified = true
        r.equipList:Add().level = 4
        local back = DecodeRecord('HeroInfo', EncodeRecord('HeroInfo', r))
        assert(back.attr.Attack.baseVal == 6 and back.skill_levels.Count == 3 and back.skill_levels[2] == 3)
        assert(back.expSpecified and back.equipList[0].level == 4 and back.equipList[1] == nil)
        assert(not pcall(function() r.nosuchfield = 1 end))

        -- what is assigned takes the place of what was there, also when it is made of its parts
        r.attr = {Speed = {baseVal = 1}}
        assert(r.attr.Attack == nil and r.attr.Speed.baseVal == 1)
        r.attr = {Defence = r.attr.Speed}
        assert(r.attr.Speed == nil and r.attr.Defence.baseVal == 1)
        r.skill_levels = r.skill_levels
        r.equipList = {{level = 5}, r.equipList[0]}
        assert(r.skill_levels.Count == 3 and r.equipList.Count == 2 and r.equipList[1].level == 4)
        r.skill_levels, r.attr = nil, nil
        assert(r.skill_levels.Count == 0 and r.attr == nil)

        assert(BattleMsgDefine.GameBattle_GMBattle == 5027 and BattleMsgDefine.Length == 5522)
        assert(GameMessageDefine.GameMessage_CGHeroLevelUp == 1453 and Item_Type.ITEM_TYPE_GOLD == 15)
    )",
                          "records"))
        << (log.lines.empty() ? "" : log.lines.back());
}

/// Values that have gone, that are replaced or that change while somebody reads them. Nothing of this may touch freed memory.
TEST_F(ScriptTest, KeepsItsMemoryWhateverScriptsDo) {
    // The table gets its finalizer before the value is made. Lua runs finalizers in reverse order
    // of that marking, so a value with one of its own is finalized first and then used by the
    // table's.
    const std::string finalizer = "do local t = setmetatable({}, {__gc = function(t) met = (met or 0) + 1; use(t.r) end}) t.r = made() end";
    struct Case {
        const char *name, *made, *use;
    };
    // Each case names a way to make a value and a way to touch it that would reach into the memory
    // behind it.
    for (const Case& c :
         {Case{"a record", "NewRecord('HeroInfo')", "r.level = 3"},
          Case{"a record's list", "NewRecord('HeroInfo').skill_levels", "r:Add(1)"}, Case{"an object", "Lamp()", "r:Brighter(1)"},
          Case{"a list", "PrizeArgs().items", "r:Add(1)"}, Case{"a callback", "callback()", "r()"}}) {
        auto prize = std::make_shared<PrizeArgs>();
        // The capture owns heap memory, so a call after its release would write to freed storage
        // and not just run harmless code.
        prize->call = [light = std::vector<int>(9)]() mutable { ++light[8]; };
        // Defined in every round, because the host is replaced at the end of each one.
        host->Run("function keep(p) callback = function() return p.call end end", "test");
        host->Function("keep")(prize);
        // From here on only the script's closure keeps the arguments alive.
        prize = nullptr;
        ASSERT_TRUE(host->Run(std::string("met = 0; made = function() return ") + c.made + " end; use = function(r) " + c.use + " end; " +
                                  finalizer + " collectgarbage() collectgarbage() assert(met == 1)",
                              c.name))
            << c.name << log.lines.back();
        // A global isn't garbage, so this finalizer waits until the host closes. The value is made
        // before the table is marked, the reverse of the order above.
        EXPECT_TRUE(host->Run("leftover = " + std::string("setmetatable({r = made()}, {__gc = function(t) use(t.r) end})"), c.name));
        host.emplace();  // closing meets them too
    }
    // A handle to a field follows the field, so attr sees the new Speed, while attack and piece
    // point at removed parts, read 0 and take writes without effect on r. Then Lua code runs in
    // the middle of a conversion: cunning shrinks the list from three items to one while item 2 is
    // being assigned, so the assignment must fail, and the last list clears itself while it is
    // being read.
    EXPECT_TRUE(host->Run(R"(
        local r = NewRecord('HeroInfo', {attr = {Attack = {baseVal = 5}}, equipList = {{level = 1}, {level = 2}}})
        local attr, attack, piece = r.attr, r.attr.Attack, r.equipList[1]
        r.attr, r.equipList = {Speed = {baseVal = 7}}, {{level = 3}}
        collectgarbage()
        assert(attr.Speed.baseVal == 7 and attack.baseVal == 0 and piece.level == 0 and r.equipList.Count == 1)
        r.attr, r.equipList = nil, nil
        attack.baseVal, piece.level = 1, 1

        local p = PrizeArgs()
        p.presents = {{id = 1}, {id = 2}, {id = 3}}
        local cunning = setmetatable({}, {__index = function() p.presents = {{id = 4}} return 7 end})
        assert(not pcall(function() p.presents[2] = cunning end) and p.presents[0].id == 4)
        local list = LuaUtils.CreateListInstance()
        for i = 1, 9 do list:Add(setmetatable({}, {__index = function() list:Clear() return 1 end})) end
        PrizeArgs().presents = list
    )",
                          "changes"))
        << log.lines.back();
}

TEST_F(ScriptTest, ReferencesOutliveTheirEnvironment) {
    host->Run("function f() return 1 end", "test");
    // Two handles to the same Lua function are equal. Once the host is gone, a typed call gives
    // nothing, and a plain call must simply return.
    ScriptFunction kept = host->Function("f");
    EXPECT_EQ(kept.Call<int>(), 1);
    EXPECT_TRUE(kept == host->Function("f"));
    host.reset();
    EXPECT_EQ(kept.Call<int>(), std::nullopt);
    kept();
}

TEST_F(ScriptTest, HooksWrapTheClientsCode) {
    // Measures how often and with what the original ran: each plain run adds 5.
    int light = 0;
    auto original = [&](int by) { light += by; };
    auto run = [&](const char* name) {
        light = 0;
        Hooks::Run(name, original, 5);
        return light;
    };
    // Hooks are shared by the whole program, so this also holds only if no earlier test left one
    // behind.
    EXPECT_FALSE(Hooks::Active());
    // Called without arguments, original gets those of the caller, so two calls make 10.
    host->Run("Replace('Lamp.Switch', function(original, by) original(); seen = by; original() end)", "fix");
    ASSERT_TRUE(Hooks::Active());
    EXPECT_EQ(run("Lamp.Switch"), 10);
    EXPECT_EQ(run("Lamp.Other"), 5);
    // A fix that returns without calling original leaves the client's code out, hence 0.
    host->Run("Replace('Lamp.Switch', function() end)", "fix");
    EXPECT_EQ(run("Lamp.Switch"), 0);
    // The braces look like a format placeholder and must reach the log unchanged.
    host->Run("Replace('Lamp.Switch', function() error('{0} broken') end)", "fix");
    EXPECT_EQ(run("Lamp.Switch"), 5) << "the client's own code runs then";
    EXPECT_TRUE(log.Has("{0} broken"));
    EXPECT_EQ(run("Lamp.Switch"), 5);
    // Two runs have failed with this error, yet it is logged once.
    EXPECT_EQ(std::ranges::count_if(log.lines, [](const std::string& line) { return line.find("{0} broken") != line.npos; }), 1);

    // 5 * 10 gives 50. The error comes after original has run; a second run as a fallback would
    // make it 55.
    host->Run("Replace('Lamp.Switch', function(original, by) original(by * 10); kept = original; error('late') end)", "fix");
    EXPECT_EQ(run("Lamp.Switch"), 50) << "it has run, so it doesn't run again";
    // An original that was kept has no effect once its call is over, so light stays at 50.
    host->Run("kept(7)", "after the call");
    EXPECT_EQ(light, 50);
    host.reset();
    EXPECT_FALSE(Hooks::Active());
}

/// A method's object comes first, in whatever way it is called.
TEST_F(ScriptTest, HooksKnowWhoseMethodItIs) {
    auto lamp = MakeRef<ColorLamp>();
    host->Run(
        "Replace('Lamp.Brighter', function(original, self, by) return original(self, by * 2) + (self.color == 'red' and 100 or 0) end)",
        "fix");
    // 3 is doubled to 6, which is also the lamp's new light, and the red lamp adds 100. The bound
    // call below adds 2 more, for 108.
    EXPECT_EQ(Hooks::Run("Lamp.Brighter", lamp.Get(), &Lamp::Brighter, 3), 106);
    std::function<int(int)> later = Hooks::Bind(lamp.Get(), &Lamp::Brighter, "Lamp.Brighter");
    EXPECT_EQ(later(1), 108);

    EventSystem bus;
    bus.Init();
    EventScope events;
    // Never calls original, so Off doesn't run and light stays 8. The first event adds 8 + 1 from
    // the prize's count, giving 9; the second carries no count and adds 8, giving 17.
    host->Run("Replace('Lamp.OnEvent', function(original, self, args) heard = (heard or 0) + self.light + (args and args.count or 0) end)",
              "fix");
    events.On(MessageDefine::OnConnect, lamp.Get(), &Lamp::Off, "Lamp.OnEvent");
    events.OnClock(MessageDefine::OnDisConnect, 1, lamp.Get(), &Lamp::Off, "Lamp.OnEvent");
    auto prize = std::make_shared<PrizeArgs>();
    prize->count = 1;
    bus.InvokeEvent(MessageDefine::OnConnect, prize);
    EXPECT_EQ(Eval<int>("heard"), 9);
    // Moves the server's time past the delay of 1 given to OnClock, so the next Update fires it.
    EventSystem::SetServerTime(static_cast<int64_t>(EventSystem::GetServerTime()) + 5);
    bus.Update();
    EXPECT_EQ(Eval<int>("heard"), 17);
    EXPECT_EQ(lamp->light, 8);
}

TEST_F(ScriptTest, HooksCorrectResults) {
    auto price = [](int good) { return good * 100; };
    EXPECT_EQ(Hooks::Run("Shop.Price", price, 3), 300);
    // Lua's division gives 150.0, which is accepted as the int 150. A result of the wrong type,
    // none at all or an error leaves the client's 300. Each Replace takes the place of the last:
    // on top of the halving, the second fix would give 200 instead of 400.
    for (auto [fix, expected] : std::initializer_list<std::pair<std::string, int>>{{"return original(good) / 2", 150},
                                                                                   {"return original(good + 1)", 400},
                                                                                   {"return 'free'", 300},
                                                                                   {"", 300},
                                                                                   {"error('x')", 300}}) {
        host->Run("Replace('Shop.Price', function(original, good) " + fix + " end)", "fix");
        EXPECT_EQ(Hooks::Run("Shop.Price", price, 3), expected) << fix;
    }
}

TEST_F(ScriptTest, ScriptsUseTheEventBus) {
    EventSystem bus;
    bus.Init();
    // Handlers are matched by method and target, not by the table that holds them, and a missing
    // target matches by method alone. PostEvent waits for Update while InvokeEvent runs at once,
    // so "one" comes before "two!" although it was sent later. A plain Lua table arrives as
    // args.table. One day after the start of 1970 is 86400000, in milliseconds.
    ASSERT_TRUE(host->Run(R"(
        seen = {}
        local function note(target, args) table.insert(seen, target.name .. (args and args.table and args.table.text or args and args.count or '')) end
        one, two = {method = note, target = {name = 'one'}}, {method = note, target = {name = 'two'}}
        EventSystem.RegisterEvent(MessageDefine.OnConnect, one)
        EventSystem.RegisterEvent(MessageDefine.OnConnect, two)
        EventSystem.RegisterEvent(MessageDefine.OnDisConnect, one)
        EventSystem.UnRegisterEvent(MessageDefine.OnConnect, {method = note, target = one.target})
        EventSystem.PostEvent(MessageDefine.OnConnect, {text = '!'})
        EventSystem.InvokeEvent(MessageDefine.OnDisConnect)
        EventSystem.UnRegisterEvent(MessageDefine.OnDisConnect, {method = note})
        EventSystem.InvokeEvent(MessageDefine.OnDisConnect)

        local date = {year = 2040, month = 1, day = 2, hour = 3}
        assert(EventSystem.GetUTCTime({year = 1970, month = 1, day = 2}) == 86400000)
        EventSystem.RegisterDateEvent(MessageDefine.OnConnect, one, date)
        EventSystem.UnRegisterDateEventDirectly(MessageDefine.OnConnect, {method = note})
    )",
                          "events"))
        << log.lines.back();
    auto prize = std::make_shared<PrizeArgs>();
    prize->count = 5;
    bus.PostEvent(MessageDefine::OnConnect, prize);
    bus.Update();
    EXPECT_EQ(Eval<std::string>("table.concat(seen, ' ')"), "one two! two5");
}

TEST_F(ScriptTest, WritesBehavioursOfSceneObjects) {
    Scene scene;
    // Take stores the object passed by the template, and Update moves it one step further each
    // frame, so three frames leave it at x = 3. The error in OnDestroy must end in the log.
    host->Run(R"(
        Walker = {}
        function Walker.new(class) return setmetatable({steps = 0}, {__index = class}) end
        function Walker:Take(objects) self.target = objects[0] end
        function Walker:Update() self.steps = self.steps + 1; self.target:SetPosition(self.steps, 0, 0) end
        function Walker:OnDestroy() error('{0} fell') end
    )",
              "Walker");
    auto made = ObjectTemplate::FromText("walker", R"({"children": [{"name": "foot"}], "does": [{"kind": "OrvaneBehaviour",
        "ClassName": "Walker", "InvokeFunctionName": "Take", "passObject": ["foot"], "usePassObject": true,
        "NeedUpdate": true, "NeedLateUpdate": true, "useOnDestroy": true}]})")
                    ->Copy();
    for (int i = 0; i < 3; ++i) Scene::Update();
    EXPECT_FLOAT_EQ(made->Find("foot")->Position().x, 3);
    made->DestroyNow();
    EXPECT_TRUE(log.Has("Walker.OnDestroy Message:")) << "and the client goes on";
    EXPECT_TRUE(log.Has("{0} fell"));
    ScriptObject().Construct("Nobody");
    EXPECT_TRUE(log.Has("can not find class [Nobody]"));
}

TEST_F(ScriptTest, AnObjectIsOneValue) {
    auto lamp = MakeRef<Lamp>();
    // Uses the object itself as a table key. The second call finds 'hall' only if the same C++
    // object arrives as the same Lua value, also after a collection.
    host->Run("function keep(l) names = names or {}; local known = names[l]; names[l] = 'hall'; return known end", "test");
    EXPECT_EQ(host->Function("keep").Call<std::string>(lamp), std::nullopt);
    host->CollectGarbage();
    EXPECT_EQ(host->Function("keep").Call<std::string>(lamp), "hall");
}

}  // namespace
}  // namespace Orvane

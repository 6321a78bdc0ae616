/*
 * Exercises the toolkit and the client's windows from Lua. Most tests write a small layout into
 * memory, add it as a package, run a script whose asserts check the results, and advance the world
 * where a tween, a transition or a press needs time. Script errors end up in the captured log, so
 * a test either checks what Run() returns or looks at the log afterwards. Some tests go the other
 * way and let scripts take over what compiled code has bound or wired.
 */
#include <gtest/gtest.h>

#include "engine/script/class.h"
#include "support/log_capture.h"
#include "support/ui_world.h"
#include "toolkit/controller.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "toolkit/window.h"

namespace Orvane {
namespace {

/// A script works with a layout as a window's code does.
TEST(ToolkitBinding, ScriptsWorkWithEveryKind) {
    // The row template is a button with a title, so the list can be filled, clicked and selected
    // by the script.
    UIWorld world(MemoryContent::Files{
        {"UIRes/Test/package.json", R"({"components": {"Panel": {"size": [400, 400], "controllers": {"tab": ["a", "b"]}, "children": [
        {"text": "", "name": "words"}, {"input": "", "name": "field", "size": [100, 30]}, {"loader": "", "name": "icon", "size": [10, 10]},
        {"group": "", "name": "group"}, {"graph": "#ff0000", "name": "box", "in": "group", "at": [5, 6], "size": [10, 10]},
        {"component": {"kind": "progress", "children": [{"graph": "#00ff00", "name": "bar"}]}, "name": "bar"},
        {"component": {"kind": "button", "mode": "check"}, "name": "tick"},
        {"list": "", "name": "rows", "size": [100, 100], "item": "Row"}],
        "transitions": {"open": [{"of": "words", "alpha": [0, 1], "for": 0.1}]}},
      "Row": {"kind": "button", "size": [100, 30], "children": [{"text": "", "name": "title"}]}}})"}});
    UIPackages::Add("UIRes/Test");
    // Stands before the script runs, so that its errors are caught; the test reads them at its
    // end.
    LogCapture log;
    // Some results need working out. Moving the group to 105 carries its box from 5 to 105. A
    // group cannot be its own group, and a NaN or a number far out of range ends as 0. The second
    // SetClick replaces the first, so one click gives two entries: the new state, then 'second'.
    // Rows count from 0. Twenty rows of 30 make 600, and less the 100 in view the list scrolls to
    // 500. A row taken from the pool still has its old title.
    world.scripts->Run(R"(
        panel = UIPackage.CreateObject('Test', 'Panel')
        panel:GetChild('words').text = 'Hello'
        assert(panel:GetChild('words').textWidth > 20)
        panel:GetChild('field').prompt = 'Name'
        panel:GetChild('group').x = 105
        assert(panel:GetChild('box').x == 105 and panel:GetChild('box').group.name == 'group')
        panel:GetChild('group').group = panel:GetChild('group')
        panel:GetChild('box').alpha, panel:GetChild('box').sortingOrder = 0 / 0, 1e30
        assert(not panel:GetChild('group').group and panel:GetChild('box').alpha == 0 and panel:GetChild('box').sortingOrder == 0)
        panel:GetChild('bar').value = 30
        assert(panel:GetChild('bar').value == 30 and panel:GetChild('icon').url == '')

        local heard = {}
        local tick = panel:GetChild('tick')
        tick:OnChanged(function(sender) heard[#heard + 1] = sender.selected end)
        tick:SetClick(function() heard[#heard + 1] = 'first' end)
        tick:SetClick(function() heard[#heard + 1] = 'second' end)
        tick:Click()
        assert(#heard == 2 and heard[1] == true and heard[2] == 'second')
        local tab = panel:GetController('tab')
        tab:OnChanged(function() heard[#heard + 1] = tab.selectedPage end)
        tab.selectedIndex = 1
        assert(heard[3] == 'b' and tab.pageCount == 2 and not tab:HasPage('c'))

        local rows = panel:GetChild('rows')
        rows:SetRenderer(function(index, item) item.title = 'row ' .. index end)
        rows:OnClickItem(function(item) heard[#heard + 1] = item.title end)
        rows.numItems = 20
        rows:GetChildAt(2):Click()
        assert(heard[4] == 'row 2' and rows.selectedIndex == 2)
        rows:ScrollBottom(false)
        assert(rows.isBottomMost and rows.scrollY == 500)
        rows:RemoveChildrenToPool()
        assert(rows:AddItemFromPool('').title ~= '' and rows.numItems == 1)

        panel:GetTransition('open'):Play(function() played = true end)
        panel:GetChild('words'):TweenMove(50, 0, 0.1)
    )",
                       "toolkit");
    // Longer than the 0.1 seconds of the transition and of the tween, so both have ended when the
    // next script looks.
    world.player.Wait(0.3f);
    // After Dispose() the script still holds its variable, but reading a property through it must
    // raise an error that pcall can catch.
    world.scripts->Run(
        "assert(played and panel:GetChild('words').x == 50) panel:Dispose() assert(not pcall(function() return panel.x end))", "later");
    // The result of Run() was not looked at above, so this is where a failed assert in either
    // script turns into a failure of the test.
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

TEST(ToolkitBinding, ArgumentsCarryAnyValues) {
    UIWorld world;
    LogCapture log;
    // A Lua table counts from 1 but At() from 0, so the three values lie at 0 to 2 and At(3) is
    // nil. The page arguments must take a number and a table alike and give them back unchanged.
    EXPECT_TRUE(world.scripts->Run(R"(
        local args = CommonEventArgs({'moon', 7, true})
        assert(args:At(0) == 'moon' and args:At(2) == true and args:At(3) == nil)
        local page = GetPageEditorArgs()
        page.id, page.obj = 4, {name = 'Mira'}
        assert(page.id == 4 and page.obj.name == 'Mira')
    )",
                                   "test"))
        << (log.lines.empty() ? "" : log.lines[0]);
}

/// Whatever a script calls with whatever it has: the worst is an error of its own.
TEST(ToolkitBinding, NothingThatScriptsCallEndsTheClient) {
    UIWorld world(MemoryContent::Files{
        {"UIRes/Test/package.json",
         R"({"components": {"Panel": {"size": [400, 400], "scroll": "vertical", "controllers": {"tab": ["a", "b"]}, "children": [
        {"text": ""}, {"input": ""}, {"rich": ""}, {"loader": ""}, {"image": "none"}, {"group": ""}, {"graph": "#ff0000"},
        {"component": {"kind": "progress"}}, {"component": {"kind": "slider"}}, {"component": {"kind": "combo"}}, {"component": {"kind": "button"}}, {"component": {"kind": "label"}},
        {"list": "", "item": "Row"}, {"list": "", "item": "Row", "virtual": true}],
        "transitions": {"open": [{"alpha": [0, 1], "for": 0.1}]}},
      "Row": {"size": [100, 30]}}})"}});
    UIPackages::Add("UIRes/Test");
    LogCapture log;
    // Lua source is put together from the class register, so a class or member added later is
    // covered without touching this test. Functions go into a list with their names; member names
    // are keys, so one shared by several classes appears once.
    std::string calls = "function_names, member_names = {}, {}\n";
    for (const ScriptClassInfo* info : ScriptClassInfo::All()) {
        // Classes without a constructor cannot be called by their name and are left out here,
        // though their statics and members still count.
        if (info->construct) calls += "function_names[#function_names + 1] = {'" + info->name + "', " + info->name + "}\n";
        for (const auto& [name, operation] : info->statics)
            calls += "function_names[#function_names + 1] = {'" + info->name + "." + name + "', " + info->name + "." + name + "}\n";
        // Dispose is left out because it would end an object on which the remaining argument sets
        // are still to be tried.
        for (const auto& [name, operation] : info->methods)
            if (name != "Dispose") calls += "member_names['" + name + "'] = true\n";
        for (const auto& [name, property] : info->properties) calls += "member_names['" + name + "'] = true\n";
    }
    // Without these lists the loops below would have nothing to call, so the test stops here if
    // they fail.
    ASSERT_TRUE(world.scripts->Run(calls, "names"));
    // Every name is tried on every kind of object, whether it belongs there or not, as a method
    // and as a property to set. Fresh objects are made for each name, so damage by one member does
    // not spoil the next. unpack always passes four values, padded with nil. Errors are swallowed
    // by pcall; what must not happen is that the process ends, and last then holds the name that
    // was being tried. About 20 objects and 9 argument sets make 180 calls a name, so passing
    // 10000 takes some 56 names.
    EXPECT_TRUE(world.scripts->Run(R"(
        local function objects()
            local panel = UIPackage.CreateObject('Test', 'Panel')
            local all = {panel, panel:GetController('tab'), panel:GetTransition('open'), IntArg(7), CommonEventArgs({1}), TransformWindow()}
            for i = 0, panel.numChildren - 1 do all[#all + 1] = panel:GetChildAt(i) end
            return all
        end
        local button = UIPackage.CreateObject('Test', 'Row')
        local given = {{}, {button}, {-1, -1, -1, -1}, {'x', 'x', 'x', 'x'}, {{}, {}, {}, {}}, {print, print, print, print}, {1, nil, nil, true}, {0 / 0, 1e30, 0 / 0, 1e30}, {button, button, button, button}}
        for _, call in ipairs(function_names) do
            for _, args in ipairs(given) do last = call[1]; pcall(call[2], table.unpack(args, 1, 4)) end
        end
        for name in pairs(member_names) do
            for _, object in ipairs(objects()) do
                for _, args in ipairs(given) do
                    last, calls = name, (calls or 0) + 1
                    pcall(function() return object[name](object, table.unpack(args, 1, 4)) end)
                    pcall(function() object[name] = args[1] end)
                end
            end
        end
        assert(#function_names > 100 and calls > 10000)
    )",
                                   "everything"))
        << (log.lines.empty() ? "" : log.lines.back());
    // Lets run whatever the calls have set going, such as timers and tweens, which could still
    // fail after the script is over.
    world.player.Wait(0.5f);
    // Guards on the globals, as some scripts set them.
    world.scripts->Run(
        "setmetatable(_G, {__index = function(_, name) error('no ' .. name) end, __newindex = function() error('closed') end})", "guards");
    EXPECT_FALSE(world.scripts->Function("nowhere"));
    EXPECT_FALSE(world.scripts->Table("nowhere"));
    EXPECT_FALSE(world.scripts->Require("nowhere"));
    world.player.Wait(0.1f);
}

/// Scripts reach the compiled windows as the client does.
TEST(ToolkitBinding, ScriptsOpenWindowsWithAnyArguments) {
    UIWorld world;
    LogCapture log;
    // Passing true as the third argument reuses the window that is open and gives it the new text;
    // without it a further window is opened, even for the same page. A window that cannot be
    // opened gives nil, not an error. IntArg takes no value or one, and two are refused. The
    // confirm function given by the script can be called back from the script through the
    // arguments.
    EXPECT_TRUE(world.scripts->Run(R"(
        assert(IntArg(7).intValue == 7 and IntArg().intValue == 0 and not pcall(IntArg, 1, 2))
        local args = WarningWindowArg('Really?', function() said = 'yes' end)
        args.style, args.haveTipFlag = 1, true
        local window = UIManager.OpenEnforceWindow(EnforceWindowPage.WarningWindow, args)
        assert(window.contentPane:GetChild('Des').text == 'Really?')
        args.confirmCall()
        assert(said == 'yes')
        local second = UIManager.OpenEnforceWindow(EnforceWindowPage.WarningWindow, WarningWindowArg('Sure?'), true)
        assert(second == window and window.contentPane:GetChild('Des').text == 'Sure?')
        assert(UIManager.OpenEnforceWindow(EnforceWindowPage.WarningWindow, args) ~= window)
        assert(UIManager.OpenEnforceWindow(EnforceWindowPage.LucyStoreWindow) == nil)
        local icon = WarningContainIconWindowArg(15000000, 'gold', '5')
        icon.text = 'For the ferry'
        assert(icon.num == '5' and icon.text == 'For the ferry')
        local wait = EventModTransmitArgs(ModType.Battle_PVP, IntArg(3))
        assert(wait.args.intValue == 3 and wait.type == 105 and TransmitModType.Intro == 2)
    )",
                                   "test"))
        << (log.lines.empty() ? "" : log.lines[0]);
    // The script has ended by now, so the tap reaches a window whose arguments came from a script
    // that is no longer running.
    world.player.Wait(0.4f);
    world.player.Tap("OKButton2");
}

TEST(ToolkitBinding, AWindowKeepsThePanelThatAScriptGivesIt) {
    UIWorld world;
    LogCapture log;
    // The script keeps no variable for the panel, so after collectgarbage() only the window can be
    // holding it. Were it not held, setting x would raise an error, and the log would show it
    // under the name of this chunk.
    world.scripts->Run(R"(
        window = TransformWindow()
        window.curOpContentPane = UIPackage.CreateObject('Common', 'ButtonGold')
        collectgarbage()
        window.curOpContentPane.x = 3
        assert(window.curOpContentPane.x == 3)
    )",
                       "panel");
    EXPECT_FALSE(log.Has("panel Message")) << log.lines.back();
}

TEST(ToolkitBinding, PagesAndPopUpsWithoutArgumentsGetNil) {
    UIWorld world;
    // SetData puts the first value, counted from 0, into a global, or the word 'nil' if no values
    // came at all. That global is what the checks read.
    world.content.files["Scripts/UI/EnforceWindow/PVPDuanWindow.lua"] = R"(
        local W = {OnInit = function() end, GetEnforceType = function() return EnforceWindowPage.PVPDuanWindow end}
        function W.SetData(data, values) given = values and values[0] or 'nil' end
        return W)";
    // The text of the arguments is pasted into the call, so the empty one leaves them out
    // altogether. The second argument of assert makes the value that did arrive part of the
    // message.
    auto check = [&](const std::string& args, const std::string& expected) {
        EXPECT_TRUE(world.scripts->Run(
            "UIManager.OpenEnforceWindow(EnforceWindowPage.PVPDuanWindow" + args + ") assert(given == " + expected + ", given)", "test"))
            << args;
    };
    check("", "'nil'");
    check(", {5}", "5");
    // An argument object of a compiled class holds no script values, so the window gets nil. As 5
    // came just before, a value left over from the last opening would show.
    check(", IntArg(5)", "'nil'");
    check(", LuaEnforceWindowArgs({6})", "6");
}

/// The scripts' component registry has the last word, whenever a feature makes its classes known.
TEST(ToolkitBinding, ScriptsTakeAComponentsPlaceFromAnyClass) {
    UIWorld world(
        MemoryContent::Files{{"UIRes/Test/package.json", R"({"components": {"Clock": {"size": [10, 10]}}})"},
                             {"Scripts/Clock.lua", "return {ConstructFromXML = function(data) data.cself.name = 'scripted' end}"}});
    UIPackages::Add("UIRes/Test");
    // Makes a new component each time and returns a copy of its name, which tells who built it:
    // 'scripted' comes from the Lua class, 'compiled' from the binding below.
    auto made = [] { return Package::CreateObject("Test", "Clock")->name; };
    // Registered ahead of the compiled binding on purpose: the later Bind() must not win over the
    // scripts.
    world.scripts->Run("UIManager.RegisterLuaComponent('ui://Test/Clock', function() return LuaComponent('Clock') end)", "registry");
    Package::Bind("ui://Test/Clock", [] {
        Ref<Component> clock = new Component();
        clock->name = "compiled";
        return clock;
    });
    EXPECT_EQ(made(), "scripted");
    // The scripts' claim ends with the manager, and the binding made in the meantime comes to
    // light.
    world.ui = nullptr;
    EXPECT_EQ(made(), "compiled");
    // Bindings belong to the package system and not to this world, so this one is taken back by
    // hand.
    Package::Bind("ui://Test/Clock", nullptr);
}

/// Whatever a window's parts wire, with or without a name.
TEST(ToolkitBinding, ScriptsTakeThePlaceOfWhatWidgetsCall) {
    UIWorld world(MemoryContent::Files{
        {"UIRes/Test/package.json", R"({"components": {"Panel": {"size": [400, 400], "controllers": {"tab": ["a", "b"]}, "children": [
        {"component": {"children": [{"component": {"kind": "button", "size": [90, 30]}, "name": "take"}]}, "name": "box"},
        {"list": "", "name": "rows", "at": [0, 50], "size": [100, 100], "item": "Row"}],
        "transitions": {"open": [{"of": "rows", "alpha": [0, 1], "for": 0.1}]}},
      "Row": {"kind": "button", "size": [100, 30], "children": [{"text": "", "name": "title"}]}}})"}});
    UIPackages::Add("UIRes/Test");
    LogCapture log;
    std::string told;
    Ref<Window> window = new Window();
    // The name is the first part of the paths by which the scripts below address the window's
    // parts.
    window->name = "LetterWindow";
    window->SetContentPane(dynamic_cast<Component*>(Package::CreateObject("Test", "Panel").Get()));
    window->Show();
    Ref<Component> pane = window->ContentPane();
    pane->GetChild("box/take")->OnClick([&] { told += "take "; });
    Ref<List> rows = pane->Get<List>("rows");
    rows->OnDraw([](int index, Component& item) { item.SetText("row " + std::to_string(index)); });
    rows->OnClickItem([&](EventContext& context) { told += context.item->Text() + " "; });
    pane->GetController("tab")->OnChanged([&] { told += "tab "; });
    // Uses every part once and returns what the handlers told, so the same run can be compared
    // before and after the replacements.
    auto useAll = [&] {
        told.clear();
        // Going through 0 makes the list draw its rows again; with the count unchanged, a replaced
        // Draw might not get to run.
        rows->SetItemCount(0);
        rows->SetItemCount(2);
        pane->GetChild("box/take")->Click();
        rows->GetChildAt(1)->Click();
        // Switches between 0 and 1, so the second run is a real change of page just as the first
        // was.
        pane->GetController("tab")->SetIndex(1 - pane->GetController("tab")->Index());
        pane->GetTransition("open")->Play([&] { told += "open"; });
        world.player.Wait(0.3f);
        return told;
    };
    EXPECT_EQ(useAll(), "take row 1 tab open");
    // The handlers were wired before this script ran, yet the replacements must reach them.
    // Calling original twice doubles 'take' and 'open'; the Draw replacement adds '!' to row 1,
    // and the click sees that title; the empty function for the tab drops its word. Together this
    // gives "take take row 1! openopen".
    ASSERT_TRUE(world.scripts->Run(R"(
        Replace('LetterWindow/box/take.Click', function(original, button) original() original() assert(button.name == 'take') end)
        Replace('LetterWindow/rows.Draw', function(original, list, item, index) original() item.title = item.title .. (index == 1 and '!' or '') end)
        Replace('LetterWindow/rows.ClickItem', function(original, list, item) assert(item.title == 'row 1!') original() end)
        Replace('LetterWindow.tab.Changed', function() end)
        Replace('LetterWindow.open.End', function(original) original() original() end)
    )",
                                   "fix"));
    EXPECT_EQ(useAll(), "take take row 1! openopen");
    EXPECT_TRUE(log.lines.empty()) << log.lines[0];
    window->Dispose();
}

TEST(ToolkitBinding, AScriptHearsALongPress) {
    UIWorld world(MemoryContent::Files{{"UIRes/Test/package.json", R"({"components": {"Panel": {"size": [400, 400], "children": [
        {"component": {"kind": "button", "size": [200, 100], "opaque": true}, "name": "hold", "at": [100, 100]}]}}})"}});
    UIPackages::Add("UIRes/Test");
    LogCapture log;
    Stage::Root()->AddChild(Package::CreateObject("Test", "Panel"));
    // The watcher is kept in a global, since it lasts only as long as the script holds on to it. A
    // hold of 0.8 seconds goes past the 0.5 asked for and must count once.
    ASSERT_TRUE(world.scripts->Run(R"(
        times = 0
        function Watch(button) press = LongPress(button, 0.5, 0, function() times = times + 1 end, function() end) end
    )",
                                   "test"));
    Object* button = Player::Find("hold");
    ASSERT_TRUE(button);
    // The button is found on the compiled side and handed over, so the script watches the very
    // object that the player holds.
    world.scripts->Call("Watch", Ref<Object>(button));
    world.player.Hold(button, 0.8f);
    // Dropping the only reference and collecting at once ends the watching, so the second hold
    // must leave the count at 1.
    EXPECT_TRUE(world.scripts->Run("assert(times == 1, times) press = nil collectgarbage()", "test"));
    world.player.Hold(button, 0.8f);
    EXPECT_TRUE(world.scripts->Run("assert(times == 1, times)", "test")) << (log.lines.empty() ? "" : log.lines[0]);
}

}  // namespace
}  // namespace Orvane

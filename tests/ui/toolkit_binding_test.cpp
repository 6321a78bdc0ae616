#include <gtest/gtest.h>

#include "support/log_capture.h"
#include "support/ui_world.h"

namespace Orvane {
namespace {

/// A script works with a layout as a window's code does.
TEST(ToolkitBinding, ScriptsWorkWithEveryKind) {
    UIWorld world(MemoryContent::Files{{"UIRes/Test/package.json", R"({"components": {"Panel": {"size": [400, 400], "controllers": {"tab": ["a", "b"]}, "children": [
        {"text": "", "name": "words"}, {"input": "", "name": "field", "size": [100, 30]}, {"loader": "", "name": "icon", "size": [10, 10]},
        {"group": "", "name": "group"}, {"graph": "#ff0000", "name": "box", "in": "group", "at": [5, 6], "size": [10, 10]},
        {"component": {"kind": "progress", "children": [{"graph": "#00ff00", "name": "bar"}]}, "name": "bar"},
        {"component": {"kind": "button", "mode": "check"}, "name": "tick"},
        {"list": "", "name": "rows", "size": [100, 100], "item": "Row"}],
        "transitions": {"open": [{"of": "words", "alpha": [0, 1], "for": 0.1}]}},
      "Row": {"kind": "button", "size": [100, 30], "children": [{"text": "", "name": "title"}]}}})"}});
    UIPackages::Add("UIRes/Test");
    LogCapture log;
    world.scripts->Run(R"(
        panel = UIPackage.CreateObject('Test', 'Panel')
        panel:GetChild('words').text = 'Hello'
        assert(panel:GetChild('words').textWidth > 20)
        panel:GetChild('field').prompt = 'Name'
        panel:GetChild('group').x = 105
        assert(panel:GetChild('box').x == 105 and panel:GetChild('box').group.name == 'group')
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
    )", "toolkit");
    world.player.Wait(0.3f);
    world.scripts->Run("assert(played and panel:GetChild('words').x == 50) panel:Dispose() assert(not pcall(function() return panel.x end))", "later");
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

TEST(ToolkitBinding, ArgumentsCarryAnyValues) {
    UIWorld world;
    LogCapture log;
    EXPECT_TRUE(world.scripts->Run(R"(
        local args = CommonEventArgs({'moon', 7, true})
        assert(args:At(0) == 'moon' and args:At(2) == true and args:At(3) == nil)
        local page = GetPageEditorArgs()
        page.id, page.obj = 4, {name = 'Mira'}
        assert(page.id == 4 and page.obj.name == 'Mira')
    )", "test")) << (log.lines.empty() ? "" : log.lines[0]);
}

TEST(ToolkitBinding, AScriptHearsALongPress) {
    UIWorld world(MemoryContent::Files{{"UIRes/Test/package.json", R"({"components": {"Panel": {"size": [400, 400], "children": [
        {"component": {"kind": "button", "size": [200, 100], "opaque": true}, "name": "hold", "at": [100, 100]}]}}})"}});
    UIPackages::Add("UIRes/Test");
    LogCapture log;
    Stage::Root()->AddChild(Package::CreateObject("Test", "Panel"));
    ASSERT_TRUE(world.scripts->Run(R"(
        times = 0
        function Watch(button) press = LongPress(button, 0.5, 0, function() times = times + 1 end, function() end) end
    )", "test"));
    Object* button = Player::Find("hold");
    ASSERT_TRUE(button);
    world.scripts->Call("Watch", Ref<Object>(button));
    world.player.Hold(button, 0.8f);
    EXPECT_TRUE(world.scripts->Run("assert(times == 1, times) press = nil collectgarbage()", "test"));
    world.player.Hold(button, 0.8f);
    EXPECT_TRUE(world.scripts->Run("assert(times == 1, times)", "test")) << (log.lines.empty() ? "" : log.lines[0]);
}

}  // namespace
}  // namespace Orvane

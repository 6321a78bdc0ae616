/*
 * Checks that controllers, buttons, lists and other widgets agree on their state, and who hears of
 * a change. The fixture opens a panel of such widgets and writes their changes and clicks, and the
 * page turns of its tab, into one list, so a test can compare what was told and in which order.
 * Setting a widget's value by code makes the widget tell nothing, while a controller tells of a
 * new page unless it is set silently. A tap changes the state before its click is told.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "toolkit/slider.h"
#include "toolkit/text_input.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A link names a controller and the page that goes with a selected button; the third word of mute
// is the page for when it is not selected. The page notes has no button, so neither tab button is
// selected there.
constexpr const char* layouts = R"(
    "Panel": {"size": [1280, 720], "controllers": {"tab": ["heroes", "items", "notes"], "sound": ["on", "off"]}, "children": [
        {"component": "Tab", "name": "heroes", "link": ["tab", "heroes"]},
        {"component": "Tab", "name": "items", "at": [100, 0], "link": ["tab", "items"]},
        {"component": "Check", "name": "mute", "at": [200, 0], "link": ["sound", "off", "on"]},
        {"component": "Check", "name": "agree", "at": [300, 0]},
        {"component": "Plain", "name": "go", "at": [400, 0]},
        {"component": {"kind": "slider", "size": [200, 20]}, "name": "volume", "at": [0, 100]},
        {"component": {"kind": "combo"}, "name": "filter", "at": [0, 200], "choices": ["all", "few", "none"]},
        {"input": "", "name": "words", "at": [0, 300], "size": [200, 30]},
        {"list": "", "name": "rows", "at": [400, 100], "size": [200, 300], "item": "Tab"}]},
    "Tab": {"kind": "button", "mode": "radio", "size": [80, 40], "controllers": {"button": ["up", "down"]}},
    "Check": {"kind": "button", "mode": "check", "size": [80, 40], "controllers": {"button": ["up", "down"]}},
    "Plain": {"kind": "button", "size": [80, 40], "controllers": {"button": ["up", "down"]}})";

struct StateTest : testing::Test {
    // Fields are set up in this order: the world has to load the layouts before panel can open,
    // and tab comes out of panel.
    ToolkitWorld world{layouts};
    Ref<Component> panel = world.Open("Panel");
    Ref<Controller> tab = panel->GetController("tab");
    std::vector<std::string> told;

    StateTest() {
        for (const char* name : {"heroes", "items", "mute", "agree", "go", "volume", "filter", "words", "rows"}) {
            panel->GetChild(name)->On(UIEvent::Changed).Add([this, name] { told.push_back(std::string(name) + " changed"); });
            panel->GetChild(name)->OnClick([this, name] { told.push_back(std::string(name) + " clicked"); });
        }
        tab->OnChanged([this] { told.push_back("page " + tab->Page()); });
        panel->Get<List>("rows")->OnClickItem([this] { told.push_back("row clicked"); });
        panel->Get<List>("rows")->SetItemCount(5);
    }
    // Hands over the list and leaves it empty, so each check sees only what came after the last
    // one.
    std::vector<std::string> Told() { return std::exchange(told, {}); }
    Ref<Button> Get(const char* name) { return panel->Get<Button>(name); }
};

TEST_F(StateTest, PagesSetByCodeTellOnlyOfChanges) {
    tab->SetIndex(0);
    EXPECT_THAT(Told(), IsEmpty());
    tab->SetIndex(1);
    EXPECT_THAT(Told(), ElementsAre("page items"));
    tab->SetPage("items");
    // The silent change tells nothing, yet it does move the page, as the check of notes shows.
    tab->SetIndexSilently(2);
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_EQ(tab->Page(), "notes");
    // -1 is a valid index and means no page: the name is empty, and nothing is logged.
    tab->SetIndex(-1);
    EXPECT_THAT(Told(), ElementsAre("page "));
    EXPECT_TRUE(world.log.lines.empty());
    // A wrong index or name leaves the page alone. Six wrong calls log two lines, so a repeated
    // complaint comes once.
    for (int i = 0; i < 3; ++i) {
        tab->SetIndex(7);
        tab->SetPage("weapons");
    }
    EXPECT_EQ(tab->Index(), -1);
    EXPECT_EQ(world.log.lines.size(), 2u);
}

TEST_F(StateTest, WidgetsSetByCodeAreSilent) {
    Get("agree")->SetSelected(true);
    panel->Get<Slider>("volume")->SetValue(0.3);
    panel->Get<ComboBox>("filter")->SetSelectedIndex(2);
    panel->Get<ComboBox>("filter")->SetValue("few");
    panel->Get<TextInput>("words")->SetText("hello");
    panel->Get<List>("rows")->SetSelectedIndex(3);
    panel->Get<List>("rows")->ClearSelection();
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_EQ(panel->Get<ComboBox>("filter")->SelectedIndex(), 1);
}

TEST_F(StateTest, PagesAndTheirButtonsGoTogether) {
    EXPECT_TRUE(Get("heroes")->Selected());
    tab->SetPage("items");
    EXPECT_THAT(Told(), ElementsAre("page items"));
    EXPECT_TRUE(Get("items")->Selected());
    EXPECT_FALSE(Get("heroes")->Selected());
    Get("heroes")->SetSelected(true);
    EXPECT_EQ(tab->Page(), "heroes");
    EXPECT_FALSE(Get("items")->Selected());
    tab->SetPage("notes");
    EXPECT_FALSE(Get("heroes")->Selected());

    Ref<Controller> sound = panel->GetController("sound");
    for (bool off : {true, false}) {
        // Selected means the page off, not selected means on. The tap and SetPage below then try
        // the link from both ends.
        Get("mute")->SetSelected(off);
        EXPECT_EQ(sound->Page(), off ? "off" : "on");
    }
    world.player.Tap("mute");
    EXPECT_EQ(sound->Page(), "off");
    sound->SetPage("on");
    EXPECT_FALSE(Get("mute")->Selected());
}

TEST_F(StateTest, TapsChangeTheStateFirst) {
    // Added after the fixture's own handler, this one runs second. It finds the new page and the
    // selected button already in place.
    Get("items")->On(UIEvent::Changed).Add([this] { told.push_back(tab->Page() + (Get("items")->Selected() ? " on" : " off")); });
    world.player.Tap("items");
    EXPECT_THAT(Told(), ElementsAre("page items", "items changed", "items on", "items clicked"));
    // A radio button that is already selected stays so: the tap brings a click but no change.
    world.player.Tap("items");
    EXPECT_THAT(Told(), ElementsAre("items clicked"));

    Ref<List> rows = panel->Get<List>("rows");
    auto* second = static_cast<Component*>(rows->GetChildAt(1));
    second->OnClick([&] { told.push_back("row " + std::to_string(rows->SelectedIndex())); });
    // The row's own handler runs first and already sees index 1; then come the list's click and
    // its handler for items. The list tells no change.
    world.player.Tap(second);
    EXPECT_THAT(Told(), ElementsAre("row 1", "rows clicked", "row clicked"));
}

TEST_F(StateTest, ATickIsOneStateWithItsController) {
    Ref<Controller> tick = Get("agree")->GetController("button");
    // The pages up and down stand for not selected and selected. Here the button follows its
    // controller, and after the tap the controller follows the button.
    tick->SetIndex(1);
    EXPECT_TRUE(Get("agree")->Selected());
    world.player.Tap("agree");
    EXPECT_FALSE(Get("agree")->Selected());
    EXPECT_EQ(tick->Index(), 0);
    EXPECT_THAT(Told(), ElementsAre("agree changed", "agree clicked"));

    Get("agree")->SetChangeStateOnClick(false);
    world.player.Tap("agree");
    EXPECT_FALSE(Get("agree")->Selected());
    EXPECT_THAT(Told(), ElementsAre("agree clicked"));
}

/// Most components have a controller "type" or "state": a line's pages are those of its parent.
TEST(Controllers, OfTheSameNameDontMix) {
    ToolkitWorld world(R"(
        "Panel": {"controllers": {"type": 3}, "children": [{"component": "Icon", "name": "icon", "on": {"type": {"visible": [1], "at": {"1": [50, 0]}}}}]},
        "Icon": {"controllers": {"type": 3}, "children": [{"text": "", "name": "count", "on": {"type": {"visible": [2]}}}]})");
    Ref<Component> panel = world.Open("Panel"), icon = panel->Get<Component>("icon");
    // This is Icon's own type, which governs count inside it. Whether the icon itself is shown,
    // and where, hangs on the type of Panel.
    icon->GetController("type")->SetIndex(1);
    EXPECT_FALSE(icon->Shown());
    EXPECT_EQ(icon->X(), 0);
    panel->GetController("type")->SetIndex(1);
    icon->GetController("type")->SetIndex(2);
    EXPECT_TRUE(icon->Shown());
    EXPECT_EQ(icon->X(), 50);
    EXPECT_TRUE(icon->GetChild("count")->Shown());
}

TEST_F(StateTest, CodePressesAndClicksApart) {
    std::vector<std::string> sounds;
    // soundPlayer outlives this test and the lambda refers to a local list, so it has to be reset
    // before the test ends.
    Stage::soundPlayer = [&](const std::string& name) { sounds.push_back(name); };
    auto row = [&](int index) { return panel->Get<List>("rows")->GetChildAt(index); };
    struct Case {
        const char* name;
        std::function<void()> act;
        std::vector<std::string> told;
        size_t sounds;
    };
    // Press changes the state with a sound, RunClick only tells of the click, and Click does both
    // with one sound. Clicking a row by code tells no click of the list itself, unlike a tap.
    for (const auto& [name, act, expected, heard] : std::vector<Case>{
             {"press", [&] { Get("agree")->Press(); }, {"agree changed"}, 1},
             {"run", [&] { Get("agree")->RunClick(); }, {"agree clicked"}, 0},
             {"both", [&] { Get("agree")->Press(), Get("agree")->RunClick(); }, {"agree changed", "agree clicked"}, 1},
             {"click", [&] { Get("agree")->Click(); }, {"agree changed", "agree clicked"}, 1},
             {"a row", [&] { row(2)->Click(); }, {"row clicked"}, 1},
             {"out of reach",
              [&] {
                  // Click by code doesn't ask whether a finger could reach the button: it works on
                  // one that is hidden and disabled, under a root that takes no touches.
                  Stage::Root()->SetTouchable(false);
                  Get("go")->SetVisible(false);
                  Get("go")->SetEnabled(false);
                  Get("go")->Click();
                  Stage::Root()->SetTouchable(true);
              },
              {"go clicked"},
              1},
         }) {
        SCOPED_TRACE(name);
        sounds.clear();
        act();
        EXPECT_EQ(Told(), expected);
        EXPECT_EQ(sounds.size(), heard);
    }
    EXPECT_EQ(panel->Get<List>("rows")->SelectedIndex(), 2);
    Stage::soundPlayer = nullptr;
}

}  // namespace
}  // namespace Orvane

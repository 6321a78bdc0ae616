/*
 * Drives combo boxes, progress bars, sliders, scroll panes and trees as a player would, and
 * compares what they show with what their handlers were told. The fixture opens one panel that
 * holds them all, and Told empties the shared list as it reads, so each check covers what happened
 * since the last. Several tests dispose of a widget or its window from within its own event, which
 * the widgets must survive.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/combo_box.h"
#include "toolkit/progress_bar.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/slider.h"
#include "toolkit/tree.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* layouts = R"(
    "Panel": {"size": [1280, 720], "controllers": {"filter": ["all", "few", "none"]}, "children": [
        {"component": "ui://Common/ComboBox", "name": "combo", "at": [40, 40], "choices": ["All", "Few", "None"], "link": "filter"},
        {"component": "ui://Common/ProgressGold", "name": "progress", "at": [40, 200], "size": [306, 22]},
        {"component": "Long", "name": "long", "at": [600, 0]},
        {"list": "", "name": "tree", "at": [900, 0], "size": [300, 700], "item": "Row"}]},
    "Long": {"size": [280, 300], "scroll": "vertical", "children": [
        {"graph": "#102030", "size": [280, 3000]},
        {"component": "ui://Common/Slider", "name": "slider", "at": [0, 100]},
        {"component": "ui://Common/ButtonBlue", "name": "button", "at": [0, 2000]},
        {"graph": "touch", "name": "all", "size": [280, 3000]}]},
    "Row": {"kind": "button", "mode": "radio", "size": [300, 40], "children": [{"text": "", "name": "title"}]},
    "Folder": {"kind": "button", "mode": "radio", "size": [300, 60], "children": [{"text": "", "name": "title"}]})";

struct WidgetTest : testing::Test {
    ToolkitWorld world{layouts};
    Ref<Component> panel;
    std::vector<std::string> told;

    WidgetTest() {
        // The panel uses items of Common, so it can't be opened in the initialiser list, before
        // this package is added.
        Package::Add("UIRes/Common");
        panel = world.Open("Panel");
    }
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

TEST_F(WidgetTest, ComboBoxesChooseFromADropDown) {
    Ref<ComboBox> combo = panel->Get<ComboBox>("combo");
    Ref<Controller> filter = panel->GetController("filter");
    combo->OnChanged([&] { told.push_back(combo->Text() + " on " + filter->Page()); });
    auto choose = [&](const char* item) {
        // Works from a closed combo box to a closed one: the first tap opens the list, the second
        // chooses and must close it again.
        EXPECT_TRUE(world.player.Tap("combo"));
        EXPECT_TRUE(world.player.Tap(item));
        EXPECT_FALSE(Stage::HasPopup());
    };
    EXPECT_EQ(combo->Text(), "All");
    choose("item1");
    // The linked page has already changed when the handler runs, so the handler may rely on it.
    EXPECT_THAT(Told(), ElementsAre("Few on few"));
    // Choosing the current item again counts as no change.
    choose("item1");
    EXPECT_THAT(Told(), IsEmpty());
    // The page moves the choice, too, and silently.
    filter->SetPage("none");
    EXPECT_EQ(combo->Text(), "None");
    combo->SetSelectedIndex(0);
    EXPECT_EQ(filter->Page(), "all");
    EXPECT_THAT(Told(), IsEmpty());
    // A handler may put a refused choice back.
    combo->On(UIEvent::Changed).Set([&] { combo->SetSelectedIndex(0); });
    choose("item2");
    EXPECT_EQ(combo->Text(), "All");

    // The list lies over the window that it belongs to, and goes with it.
    panel->SetSortingOrder(3000);
    world.player.Tap("combo");
    EXPECT_GE(combo->DropDown()->SortingOrder(), 3000);
    EXPECT_TRUE(combo->DropDown()->OnStage());
    panel->RemoveFromParent();
    // The list leaves by a later frame, not in the same moment as the panel.
    world.player.Wait(0.05f);
    EXPECT_FALSE(combo->DropDown()->OnStage());

    combo->SetItems({"1", "2"}, {"one", "two"});
    combo->SetValue("two");
    EXPECT_EQ(combo->SelectedIndex(), 1);
    // Without items there is no choice, hence -1 and an empty value, and Open has nothing to show.
    combo->SetItems({});
    EXPECT_EQ(combo->SelectedIndex(), -1);
    EXPECT_EQ(combo->Value(), "");
    combo->Open();
    EXPECT_FALSE(Stage::HasPopup());
}

TEST_F(WidgetTest, BarsKeepWhatWasSet) {
    Ref<ProgressBar> bar = panel->Get<ProgressBar>("progress");
    Object& grown = *bar->GetChild("bar");
    struct Case {
        double value, max;
        float part;
    };
    // The bar's width is limited to 0 to 300 while Value returns what was set, even 300 of 200 or
    // -5. A maximum of 0 draws nothing.
    for (auto [value, max, part] :
         std::vector<Case>{{50, 200, 0.25f}, {300, 200, 1}, {-5, 200, 0}, {1, 0, 0}, {4e15, 8e15, 0.5f}, {200, 200, 1}}) {
        // The value arrives while the former case's maximum still holds: 4e15 meets a maximum of 0
        // and must not be cut down to it.
        bar->SetValue(value);
        bar->SetMax(max);
        EXPECT_EQ(bar->Value(), value);
        EXPECT_EQ(bar->Max(), max);
        EXPECT_NEAR(grown.Width(), 300 * part, 0.5);
    }
    // Starts from the 200 of the last case, so halfway it is at 100.
    bar->TweenValue(0, 1);
    world.player.Wait(0.5f);
    EXPECT_NEAR(bar->Value(), 100, 8);
    // The new tween takes the place of the one still running, which would otherwise pull the value
    // down to 0.
    bar->TweenValue(200, 0.2f);
    world.player.Wait(1);
    EXPECT_EQ(bar->Value(), 200);
    bar->TweenValue(0, 1);
    // Setting a value ends the tween, so it is still there after the tween's full second.
    bar->SetValue(150);
    world.player.Wait(1.1f);
    EXPECT_EQ(bar->Value(), 150);
}

TEST_F(WidgetTest, SlidersFollowTheFingerAndPanesTheRest) {
    Ref<Component> pane = panel->Get<Component>("long");
    // This sheet covers the whole content and would catch the touches meant for the slider.
    pane->GetChild("all")->SetTouchable(false);
    Ref<Slider> slider = pane->Get<Slider>("slider");
    slider->OnChanged([&] { told.push_back("changed"); });
    // Goes past the slider's end, mostly sideways: the slider stops at 1 and the pane must not
    // move.
    world.player.Drag({650, 117}, {875, 125});
    EXPECT_EQ(slider->Value(), 1);
    EXPECT_EQ(pane->Scroll()->Position().y, 0);
    EXPECT_FALSE(Told().empty());
    // The finger goes straight up by 97, and now it is the pane that has to follow.
    world.player.Drag({740, 117}, {740, 20});
    EXPECT_GT(pane->Scroll()->Position().y, 50);
}

TEST_F(WidgetTest, PanesTellOfTheEndOfMovement) {
    Ref<Component> pane = panel->Get<Component>("long");
    ScrollPane& scroll = *pane->Scroll();
    pane->GetChild("all")->OnClick([&] { told.push_back("click"); });
    pane->On(UIEvent::ScrollEnd).Add([&] { told.push_back("end"); });
    auto fling = [&] { world.player.Drag({700, 280}, {700, 100}, 0.1f); };
    struct Case {
        const char* name;
        std::function<void()> act;
        std::vector<std::string> told;
    };
    // The order matters: the wheel case ends at 600, which the next one needs in order to move to
    // where it already is. ScrollEnd comes once for each movement and not at all without one, nor
    // for a jump by code. A tap during a flight stops it and is no click.
    for (const auto& [name, act, expected] : std::vector<Case>{
             {"a fling", fling, {"end"}},
             {"by code, at once", [&] { scroll.SetPosY(500); }, {}},
             {"by code, animated", [&] { scroll.SetPosY(600, true); }, {"end"}},
             {"a wheel", [&] { scroll.Wheel(2), scroll.Wheel(-2); }, {"end", "end"}},
             {"a wheel at the end", [&] { scroll.ScrollBottom(), scroll.Wheel(-1), scroll.SetPosY(600); }, {}},
             {"to where it is",
              [&] {
                  scroll.SetPosY(600, true), scroll.ScrollToView(Rect{0, 600, 10, 10}, true);
              },
              {}},
             {"a finger that goes nowhere",
              [&] {
                  world.player.TapAt({700, 100});
              },
              {"click"}},
             {"held in flight",
              [&] {
                  fling(), world.player.TapAt({700, 100});
              },
              {"end"}},
             {"beyond the end and back", [&] { scroll.ScrollBottom(), fling(); }, {"end"}},
             {"into view", [&] { scroll.ScrollToView(*pane->GetChild("button"), true); }, {"end"}},
         }) {
        SCOPED_TRACE(name);
        act();
        world.player.Wait(3);
        EXPECT_EQ(Told(), expected);
    }
    // The button lies at 2000, above the view left at the bottom, so it is brought to the upper
    // edge. The content of 3000 less the 300 in view leaves 2700 to scroll.
    EXPECT_NEAR(scroll.Position().y, 2000, 1);
    EXPECT_NEAR(scroll.PercY(), 2000 / 2700.f, 0.001);
    EXPECT_FALSE(scroll.IsBottomMost());

    // Either event may end the pane.
    for (UIEvent event : {UIEvent::Scroll, UIEvent::ScrollEnd}) {
        // From here on scroll and the cases above refer to a pane that is gone; fling still works
        // because it uses fixed places of the screen.
        pane->On(event).Set([&] { panel->Dispose(), panel = nullptr, pane = nullptr; });
        fling();
        world.player.Wait(3);
        EXPECT_FALSE(panel);
        panel = world.Open("Panel");
        pane = panel->Get<Component>("long");
    }
}

TEST_F(WidgetTest, TreesOpenAndClose) {
    Ref<List> list = panel->Get<List>("tree");
    auto tree = std::make_unique<Tree>(*list);
    auto rows = [&] {
        std::string all;
        // Each name is followed by a space, the last one too, hence the space at the end of the
        // expected texts.
        for (const auto& child : list->Children()) all += child->Text() + " ";
        return all;
    };
    auto node = [](const char* name, bool folder = false) {
        Ref<TreeNode> made = new TreeNode(folder, folder ? "ui://Test/Folder" : "");
        // Stored as std::string because any_cast asks for exactly that type; a stored const char*
        // would make nameOf throw.
        made->data = std::string(name);
        return made;
    };
    auto nameOf = [](const TreeNode& its) { return std::any_cast<std::string>(its.data); };
    tree->OnDraw([&](TreeNode& its, Component& cell) { cell.SetText(nameOf(its)); });
    tree->OnWillExpand([&](TreeNode& its, bool open) {
        told.push_back(nameOf(its) + (open ? " opens" : " closes"));
        // Fills a folder on its first opening, before its rows are made, so they appear at once.
        // Later openings find the children and add none: "a" gets "ax" and "ay" once.
        if (its.Children().empty())
            for (const char* child : {"x", "y"}) its.AddChild(node((nameOf(its) + child).c_str()));
    });
    tree->OnClickNode([&](TreeNode& its) {
        if (nameOf(its) == "closed") return tree->Deselect(its);
        tree->ClearSelection();
        tree->Select(its);
        // The root is no row that could be selected, so a node at the top is selected alone.
        if (its.Parent() != &tree->Root()) tree->Select(*its.Parent());
        its.SetExpanded(!its.Expanded());
    });
    Ref<TreeNode> a = node("a", true), b = node("b", true);
    for (const auto& top : {node("all"), a, b, node("closed")}) tree->Root().AddChild(top);
    EXPECT_EQ(rows(), "all a b closed ");
    // Opening the lower folder first checks that rows put in above it don't disturb its own.
    world.player.Tap(b->Cell());
    world.player.Tap(a->Cell());
    EXPECT_EQ(rows(), "all a ax ay b bx by closed ");
    EXPECT_THAT(Told(), ElementsAre("b opens", "a opens"));
    // Rows above it: "all" with 40, the folder "a" with 60 and "ax" with 40.
    EXPECT_EQ(list->GetChildAt(3)->Y(), 40 + 60 + 40);

    // A leaf is chosen together with its folder; a refused one changes nothing.
    a->Children()[1]->Cell()->Click();
    // The leaf was selected before its folder, yet the folder comes first: the list follows the
    // order of the tree.
    EXPECT_THAT(tree->SelectedNodes(), ElementsAre(a.Get(), a->Children()[1].Get()));
    world.player.Tap(tree->Root().Children()[3]->Cell());
    EXPECT_EQ(tree->SelectedNodes().size(), 2u);

    // Its folder is open, so the new node gets a row right away, between "ax" and "ay".
    a->AddChildAt(node("new", true), 1);
    EXPECT_EQ(rows(), "all a ax new ay b bx by closed ");
    a->Children()[1]->SetExpanded(true);
    // Closing takes the rows of the inner folder along, but the inner folder stays expanded and
    // shows its children again when "a" reopens.
    a->SetExpanded(false);
    EXPECT_EQ(rows(), "all a b bx by closed ");
    // A node has a cell just while it is in view of the tree, so check for null before using it.
    EXPECT_EQ(a->Children()[0]->Cell(), nullptr);
    a->SetExpanded(true);
    EXPECT_EQ(rows(), "all a ax new newx newy ay b bx by closed ");
    tree->Root().RemoveChild(a.Get());
    EXPECT_EQ(rows(), "all b bx by closed ");
    tree->Clear();
    EXPECT_EQ(list->ChildCount(), 0);

    tree->Root().AddChild(b);
    // The handler destroys the tree that is calling it, and the tap must still finish.
    tree->OnClickNode([&](TreeNode&) { tree = nullptr; });
    world.player.Tap(b->Cell());
    EXPECT_FALSE(tree);
    // The node outlives its tree through this reference and must still take the call without one.
    b->SetExpanded(false);
}

}  // namespace
}  // namespace Orvane

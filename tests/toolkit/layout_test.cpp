/*
 * Checks where toolkit objects end up, how they look and in what order they are drawn. Many tests
 * write a small layout as text, open its panel in a ToolkitWorld, change a size, page or group,
 * and read the children back; others build their objects by hand. Where a world is used it is
 * declared before the objects, so it outlives them. Time passes through world.player.Wait, which
 * tweens need to move on, and complaints about missing parts are read from world.log.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/combo_box.h"
#include "toolkit/graph.h"
#include "toolkit/group.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "toolkit/text_input.h"
#include "toolkit/transition.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Built from TopLeft rather than Position, since the two differ once the pivot counts as the place
// of an object.
Rect AreaOf(const Object& object) {
    return {object.TopLeft().x, object.TopLeft().y, object.Width(), object.Height()};
}

TEST(Layout, ChildrenKeepTheirEdges) {
    ToolkitWorld world(R"("Panel": {"size": [400, 300], "controllers": {"side": ["a", "b"]}, "children": [
        {"graph": "#ff0000", "name": "ground", "size": [400, 300], "keep": ["width", "height"]},
        {"graph": "#ff0000", "name": "corner", "at": [340, 250], "size": [50, 40], "keep": ["right", "bottom"]},
        {"graph": "#ff0000", "name": "middle", "at": [150, 100], "size": [100, 100], "keep": ["center", "middle"]},
        {"graph": "#ff0000", "name": "fixed", "at": [10, 10], "size": [20, 20]},
        {"graph": "#ff0000", "name": "page", "at": [300, 0], "size": [20, 20], "keep": ["right"], "on": {"side": {"at": {"b": [200, 0]}}}}]})");
    Ref<Component> panel = world.Open("Panel");
    // Growing, shrinking and growing again must end where the first step did, so rounding or
    // clamping at 300x200 may not leave a trace. The panel ends 200 wider and 100 higher than
    // designed: "corner" goes from 340, 250 to 540, 350, and "middle" moves by half of that, from
    // 150, 100 to 250, 150.
    for (auto [width, height] : {std::pair{600.f, 400.f}, std::pair{300.f, 200.f}, std::pair{600.f, 400.f}}) panel->SetSize(width, height);
    struct Case {
        const char* name;
        Rect area;
    };
    for (const Case& c : {Case{"ground", {0, 0, 600, 400}}, Case{"corner", {540, 350, 50, 40}}, Case{"middle", {250, 150, 100, 100}},
                          Case{"fixed", {10, 10, 20, 20}}, Case{"page", {500, 0, 20, 20}}})
        EXPECT_EQ(AreaOf(*panel->GetChild(c.name)), c.area) << c.name;
    // Places that belong to pages have moved along.
    panel->GetController("side")->SetPage("b");
    // Page b was laid out at 200 in a panel 400 wide. The 200 gained since then count for it as
    // well, though it wasn't showing during the resizing: 200 + 200 = 400.
    EXPECT_EQ(panel->GetChild("page")->X(), 400);
    panel->GetController("side")->SetPage("a");
    EXPECT_EQ(panel->GetChild("page")->X(), 500);
}

/// On any screen: the parts that a panel is drawn of leave no lines between them.
TEST(Layout, StretchedPanelsHaveNoSeams) {
    for (auto [width, height] : {std::pair{1280, 720}, std::pair{960, 720}, std::pair{1000, 600}, std::pair{2000, 900}}) {
        ToolkitWorld world(
            R"("Panel": {"size": [400, 300], "children": [{"graph": "#ff0000", "at": [182, 112], "size": [166, 232], "corner": 14}]})",
            width, height);
        Ref<Component> panel = world.Open("Panel");
        world.player.Wait(0.1f);
        Ref<Texture> picture = world.screen.Capture();
        // Turns a length of the layout into a pixel of the captured picture. The stage may be
        // wider or narrower than the screen has pixels, so the factor is taken from both.
        auto at = [&](float design) { return static_cast<int>(design * static_cast<float>(width) / Stage::Root()->Width()); };
        int seams = 0;
        for (int y = at(115); y < at(341); ++y)
            for (int x = at(189); x < at(341); ++x) {
                // The graph covers 182 to 348 across and 112 to 344 down. With a radius of 14 its
                // round corners end at 196 and 334 across, 126 and 330 down; the limits leave one
                // unit more, so smoothed corner pixels don't count as seams.
                bool inCorner = (y < at(127) || y > at(329)) && (x < at(197) || x > at(333));
                // The mask drops the top byte, so just the three colour bytes are compared.
                seams += !inCorner && (picture->Pixels()[y * picture->Width() + x] & 0xffffff) != 0xff0000;
            }
        EXPECT_EQ(seams, 0) << width << "x" << height;
    }
}

/// A component says how it is, and the line that uses it may say otherwise.
TEST(Layout, ComponentsHavePropertiesOfTheirOwn) {
    ToolkitWorld world(R"("Hint": {"size": [50, 50], "touchable": false, "alpha": 0.5, "opaque": true}, "Panel": {"children": [
        {"component": "Hint", "name": "usual"}, {"component": "Hint", "name": "other", "touchable": true}]})");
    Ref<Component> panel = world.Open("Panel");
    EXPECT_FALSE(panel->Get("usual")->Touchable());
    EXPECT_TRUE(panel->Get("other")->Touchable());
    // The using line names touchable alone, so the alpha of 0.5 still comes from the component.
    EXPECT_EQ(panel->Get("other")->Alpha(), 0.5f);
}

TEST(Layout, PagesChangeAnyProperty) {
    // A property lists values for some pages; on the others the object's own value holds. So
    // "text" is "single" on page one and falls back to "plain" on page two. "other" is given as a
    // number of pages, and these go by their index as a name, as "0" in its visible list shows.
    ToolkitWorld world(R"("Panel": {"controllers": {"star": ["none", "one", "two"], "other": 2}, "start": {"star": "one"}, "children": [
        {"text": "plain", "name": "star", "at": [5, 5], "size": [50, 20], "on": {"star": {
            "text": {"one": "single"}, "color": {"two": "#00ff00"}, "at": {"two": [9, 9]}, "size": {"two": [70, 30]}, "scale": {"two": 2},
            "rotation": {"two": 45}, "alpha": {"two": 0.5}, "gray": {"two": true}, "touchable": {"two": false}, "font": {"two": 30}, "visible": ["one", "two"]},
            "other": {"visible": ["0"]}}},
        {"loader": "ui://Common/icon_gold", "name": "icon", "size": [20, 20], "on": {"star": {"icon": {"two": "ui://Common/icon_gem"}}}},
        {"image": "ui://Common/icon_gold", "name": "part", "fillBy": "right", "on": {"star": {"fill": {"two": 0.3}}}}]})");
    // The icons are addressed in the package Common, so it is added before the panel that uses
    // them opens.
    Package::Add("UIRes/Common");
    Ref<Component> panel = world.Open("Panel");
    Ref<Controller> star = panel->GetController("star");
    auto text = panel->Get<TextField>("star");
    // Gathers the properties into one tuple, so that a single comparison also catches a value that
    // changed when it shouldn't have, or one left over from the page before.
    auto look = [&] {
        return std::tuple(text->Text(), text->GetColor(), AreaOf(*text), text->Scale(), text->Rotation(), text->Alpha(), text->Grayed(),
                          text->Touchable(), text->FontSize(), text->Shown(), panel->Get<Loader>("icon")->Url(),
                          panel->Get<Image>("part")->FillAmount());
    };
    auto one = std::tuple(std::string("single"), Color(), Rect{5, 5, 50, 20}, Vec2{1, 1}, 0.f, 1.f, false, true, 20, true,
                          std::string("ui://Common/icon_gold"), 1.f);
    auto two = std::tuple(std::string("plain"), Color{0, 255, 0}, Rect{9, 9, 70, 30}, Vec2{2, 2}, 45.f, 0.5f, true, false, 30, true,
                          std::string("ui://Common/icon_gem"), 0.3f);
    EXPECT_EQ(look(), one);
    star->SetIndex(2);
    EXPECT_EQ(look(), two);
    // Going back must undo what page two set, down to the font size of 20 that the layout doesn't
    // mention.
    star->SetIndex(1);
    EXPECT_EQ(look(), one);
    // Shown only where all controllers say so; -1 is none of the pages.
    panel->GetController("other")->SetIndex(1);
    EXPECT_FALSE(text->Shown());
    panel->GetController("other")->SetIndex(0);
    star->SetIndex(-1);
    // "other" is back on a page that shows the text, so the hiding comes from star alone: -1 isn't
    // in its visible list. The text falls back to "plain" for the same reason.
    EXPECT_FALSE(text->Shown());
    EXPECT_EQ(text->Text(), "plain");
}

TEST(Layout, GroupsActOnTheirMembers) {
    ToolkitWorld world(R"("Panel": {"children": [
        {"group": "", "name": "outer"}, {"group": "", "name": "group", "in": "outer"},
        {"graph": "#ff0000", "name": "a", "at": [10, 20], "size": [30, 30], "in": "group"},
        {"graph": "#ff0000", "name": "b", "at": [50, 20], "size": [30, 40], "in": "group", "keep": ["height"]}]})");
    Ref<Component> panel = world.Open("Panel");
    auto group = panel->Get<Group>("group"), outer = panel->Get<Group>("outer");
    Object &a = *panel->GetChild("a"), &b = *panel->GetChild("b");
    // A group has no size in the layout; it takes the box around its members. a spans 10 to 40 and
    // b 50 to 80 across, which makes 70; b reaches from 20 to 60 down, which makes 40. The outer
    // group gets the same box through the inner one.
    EXPECT_EQ(AreaOf(*group), (Rect{10, 20, 70, 40}));
    EXPECT_EQ(AreaOf(*outer), (Rect{10, 20, 70, 40}));
    // Moving from 10 to 110 adds 100 to the members of the inner group too, so 10 becomes 110 and
    // 50 becomes 150.
    outer->SetPosition(110, 20);
    EXPECT_EQ(a.X(), 110);
    EXPECT_EQ(b.X(), 150);

    // b keeps its height to the group's, so it gains the 60 that the group gains, 40 + 60 = 100. a
    // has no such rule and stays at 30.
    group->SetHeight(100);
    EXPECT_EQ(b.Height(), 100);
    EXPECT_EQ(a.Height(), 30);

    // Shown when both say so, whoever changed last.
    a.SetVisible(false);
    // Hiding and showing the group must not overwrite what a says of itself, so a stays hidden
    // while b comes back.
    group->SetVisible(false);
    group->SetVisible(true);
    EXPECT_FALSE(a.Shown());
    EXPECT_TRUE(b.Shown());
    outer->SetVisible(false);
    EXPECT_FALSE(b.Shown());
    // b was hidden through the inner group by the outer one. With the inner group gone, that link
    // is cut: b shows again although outer is still hidden, and its group pointer is cleared.
    group->Dispose();
    EXPECT_TRUE(b.Shown());
    EXPECT_EQ(b.GetGroup(), nullptr);
}

TEST(Layout, DrawOrderIsByOrderThenByAge) {
    Ref<Component> parent = new Component();
    auto add = [&](const char* name, int order) {
        Ref<Object> child = new Object();
        child->name = name;
        child->SetSortingOrder(order);
        parent->AddChild(child);
        return child;
    };
    auto names = [&] {
        std::string all;
        for (const auto& child : parent->Children()) all += child->name;
        return all;
    };
    Ref<Object> dialog = add("D", 3000), page = add("p", 0), popUp = add("U", 1000);
    add("q", 0);
    add("V", 1000);
    EXPECT_EQ(names(), "pqUVD");
    // A changed order puts the child behind those that already have it: p comes after U and V, but
    // before D with its 3000. Going back to 0 puts it behind q in the same way.
    page->SetSortingOrder(1000);
    EXPECT_EQ(names(), "qUVpD");
    page->SetSortingOrder(0);
    EXPECT_EQ(names(), "qpUVD");
    page->SetSortingOrder(1000);  // from right before them, too
    EXPECT_EQ(names(), "qUVpD");
    page->SetSortingOrder(0);
    // Adding a child that is already there makes it the youngest of its order, so U goes behind V
    // and no second U appears.
    parent->AddChild(popUp);
    EXPECT_EQ(names(), "qpVUD");
    // A component can't be its own child; the call leaves the list as it was.
    parent->AddChild(parent);
    EXPECT_EQ(names(), "qpVUD");
}

TEST(Layout, PointsAndPlaces) {
    ToolkitWorld world;
    Ref<Component> outer = new Component();
    Ref<Object> inner = new Object();
    Stage::Root()->AddChild(outer);
    outer->AddChild(inner);
    outer->SetSize(200, 100);
    outer->SetPosition(100, 50);
    outer->SetScale(2, 2);
    inner->SetSize(40, 20);
    // With true as the last argument, Position means the pivot instead of the top left corner. The
    // corner at 10, 10 plus half of 40x20 gives 30, 20.
    inner->SetPivot(0.5f, 0.5f, true);
    inner->SetTopLeft(10, 10);
    EXPECT_EQ(inner->Position(), (Vec2{30, 20}));
    // Local zero is the top left corner whatever the pivot is. The outer scale applies before its
    // place is added: 100 + 10 * 2 = 120 and 50 + 10 * 2 = 70.
    EXPECT_EQ(inner->LocalToRoot(Vec2{}), (Vec2{120, 70}));
    EXPECT_EQ(inner->RootToLocal({120, 70}), (Vec2{0, 0}));
    EXPECT_EQ(outer->FromOther(*inner, {0, 0}), (Vec2{10, 10}));
    // Two full turns and a half one. About the pivot at 30, 20 the corner 10, 10 swings over to
    // 50, 30, which is 100 + 50 * 2 = 200 on the root; the tolerance is for the sine and cosine.
    inner->SetRotation(720 + 180);
    EXPECT_NEAR(inner->LocalToRoot(Vec2{}).x, 200, 0.01);
    // Alpha is held to at most 1.
    inner->SetAlpha(100);
    EXPECT_EQ(inner->Alpha(), 1);
    outer->SetScale(1, 1);
    outer->Center();
    // The root is 1280x720 here, so (1280 - 200) / 2 = 540 and (720 - 100) / 2 = 310.
    EXPECT_EQ(outer->Position(), (Vec2{540, 310}));
}

TEST(Layout, MovesEndWithTheirObject) {
    ToolkitWorld world;
    Ref<Object> object = new Object();
    Stage::Root()->AddChild(object);
    int ended = 0;
    object->TweenMove({100, 0}, 1)->OnComplete([&] { ++ended; });
    // The fade's first step disposes the object in the middle of the tween update. The move must
    // then stop early, before X gets to 50, without telling that it completed, and neither tween
    // may stay in the list of playing ones.
    object->TweenFade(0, 1)->OnStep([&] { object->Dispose(); });
    world.player.Wait(2);
    EXPECT_LT(object->X(), 50);
    EXPECT_EQ(ended, 0);
    EXPECT_EQ(Tweens::PlayingCount(), 0u);
}

// Counts its living instances in an int of the test, which must outlive them as it is held by
// reference. This shows when a holder really lets go, which a shared pointer kept by the test
// would prevent.
struct CountedObject final : NativeObject {
    explicit CountedObject(int& alive) : alive(alive) { ++alive; }
    ~CountedObject() override { --alive; }
    void Draw(Canvas&, const DrawState&) override {}
    int& alive;
};

TEST(Layout, WhatIsShownMayGo) {
    ToolkitWorld world;
    int alive = 0;
    Ref<Graph> holder = new Graph();
    EXPECT_TRUE(holder->IsEmpty());
    holder->SetNativeObject(std::make_shared<CountedObject>(alive));
    // Setting another object frees the one before, so one of the two is left. Clearing twice in a
    // row must not count down twice.
    holder->SetNativeObject(std::make_shared<CountedObject>(alive));
    EXPECT_EQ(alive, 1);
    EXPECT_FALSE(holder->IsEmpty());
    holder->SetNativeObject(nullptr);
    holder->SetNativeObject(nullptr);
    EXPECT_EQ(alive, 0);
    holder->SetNativeObject(std::make_shared<CountedObject>(alive));
    holder->Dispose();
    EXPECT_EQ(alive, 0);

    Ref<Loader> loader = new Loader();
    loader->SetSize(10, 10);
    Ref<Texture> texture = Texture::Blank(4, 4);
    loader->SetTexture(texture);
    Stage::Root()->AddChild(loader);
    // The loader still refers to the texture here. Drawing has to notice that it is disposed and
    // leave it out, so no command reaches the canvas.
    texture->Dispose();
    Canvas canvas;
    Stage::Root()->Draw(canvas, {});
    EXPECT_TRUE(canvas.Commands().empty());
}

/// A screen needn't ask whether its layout has a child.
TEST(Layout, MissingChildrenTakeEveryCall) {
    ToolkitWorld world(R"("Panel": {"children": [{"text": "", "name": "words"}]})");
    Ref<Component> panel = world.Open("Panel");
    // The second round makes the same calls again, yet the log below holds one line for each
    // missing name: a screen that asks again and again doesn't flood it.
    for (int i = 0; i < 2; ++i) {
        // "words" exists but is a text, so asking for it as a Button counts as missing, too.
        panel->Get<Button>("words")->SetSelected(true);
        panel->Get<Button>("gone")->Click();
        panel->Get<TextField>("gone")->SetText("x");
        panel->Get<Loader>("gone")->SetUrl("ui://Nowhere/x");
        panel->Get<ProgressBar>("gone")->SetValue(3);
        panel->Get<Slider>("gone")->SetValue(3);
        panel->Get<Graph>("gone")->DrawRectangle({});
        panel->Get<ComboBox>("gone")->SetItems({"a"});
        panel->Get<ComboBox>("gone")->Click();
        Ref<List> list = panel->Get<List>("gone");
        list->SetItemCount(3);
        list->ScrollToView(2);
        EXPECT_EQ(list->ChildCount(), 0);
        panel->GetController("gone")->SetPage("x");
        bool ended = false;
        // A missing transition ends at once, so code that waits for its end goes on.
        panel->GetTransition("gone")->Play([&] { ended = true; });
        EXPECT_TRUE(ended);
    }
    EXPECT_EQ(panel->Find<Button>("words"), nullptr);
    EXPECT_EQ(panel->FindController("gone"), nullptr);
    EXPECT_THAT(world.log.lines, ElementsAre(HasSubstr("no child words"), HasSubstr("no child gone"), HasSubstr("no controller gone"),
                                             HasSubstr("no transition gone")));
}

}  // namespace
}  // namespace Orvane

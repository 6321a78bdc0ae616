/*
 * Drives lists, plain and virtual, through drawing, scrolling, choosing, pooling and filling, and
 * checks the sums behind the positions of lines. Setting a count just marks a list; its draw
 * handler runs when somebody reads the children or when a frame comes. The fixture records the
 * drawn indices, so tests can tell how often and when an item was drawn. Plain lists hold a row
 * for each item, while virtual ones hold the rows in view, and many tests run the same steps on
 * both. Several handlers change or dispose the list that is calling them.
 */
#include "toolkit/list.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/button.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/text_field.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Rows are 40 high with a gap of 10, so item n starts at n * 50 and a list of 300 shows six. Cells
// are 100 wide and high with a gap of 10, so they start 110 apart. Many numbers expected below
// follow from these steps, and change with them.
constexpr const char* layouts = R"(
    "Panel": {"size": [1280, 720], "children": [
        {"list": "", "name": "plain", "size": [200, 300], "item": "Row", "gap": [0, 10]},
        {"list": "", "name": "virtual", "at": [300, 0], "size": [200, 300], "item": "Row", "gap": [0, 10], "virtual": true},
        {"list": "", "name": "flow", "at": [600, 0], "size": [330, 200], "item": "Cell", "layout": "flow", "gap": [10, 10], "virtual": true},
        {"list": "", "name": "across", "at": [600, 300], "size": [250, 100], "item": "Cell", "layout": "row", "gap": [10, 0], "virtual": true},
        {"list": "", "name": "pages", "at": [900, 0], "size": [230, 230], "item": "Cell", "layout": "pages", "gap": [10, 10]},
        {"list": "", "name": "virtual pages", "at": [900, 300], "size": [230, 230], "item": "Cell", "layout": "pages", "gap": [10, 10], "virtual": true}]},
    "Row": {"kind": "button", "mode": "radio", "size": [200, 40], "controllers": {"button": ["up", "down"]}, "children": [{"text": "", "name": "title"}]},
    "Tall": {"kind": "button", "size": [200, 90], "children": [{"text": "", "name": "title"}]},
    "Cell": {"kind": "button", "size": [100, 100], "children": [{"text": "", "name": "title"}]})";

// The panel is opened from the world, so the order of the members matters: world is made first and
// destroyed last. GoogleTest makes a new fixture for each test, so a test may dispose its panel
// without harm to the next.
struct ListTest : testing::Test {
    ToolkitWorld world{layouts};
    Ref<Component> panel = world.Open("Panel");
    std::vector<int> drawn;

    // The handler is in place before the count is set, so the first drawing is recorded too. With
    // a count of 0 the list keeps whatever number it had.
    Ref<List> Get(const std::string& name, int count = 0) {
        Ref<List> list = panel->Get<List>(name);
        list->OnDraw([this](int index, Component& item) {
            drawn.push_back(index);
            item.SetText(std::to_string(index));
        });
        if (count > 0) list->SetItemCount(count);
        return list;
    }
    // Hands out the record and empties it, so the next look sees just what was drawn in between.
    std::vector<int> Drawn() { return std::exchange(drawn, {}); }
    // Reading the children makes a marked list draw first, so this both brings it up to date and
    // shows it. A space follows the last text as well.
    static std::string Texts(const List& list) {
        std::string all;
        for (const auto& child : list.Children()) all += child->Text() + " ";
        return all;
    }
};

/// Items are drawn once: before anybody looks at them, or else with the frame.
TEST_F(ListTest, DrawsLateButInTime) {
    struct Case {
        const char* name;
        std::function<void(List&)> look;
    };
    for (const char* kind : {"plain", "virtual"})
        for (const auto& [name, look] : std::vector<Case>{
                 {"a child", [](List& list) { EXPECT_EQ(list.GetChildAt(1)->Text(), "1"); }},
                 {"the count of children", [](List& list) { EXPECT_EQ(list.ChildCount(), 3); }},
                 {"a number", [](List& list) { EXPECT_EQ(list.ItemIndexToChildIndex(2), 2); }},
                 {"a choice", [](List& list) { list.SetSelectedIndex(1); }},
                 {"a scroll", [](List& list) { list.ScrollToView(2); }},
                 {"the frame", [this](List&) { world.player.Wait(0.01f); }},
             }) {
            SCOPED_TRACE(std::string(kind) + ", " + name);
            Ref<List> list = Get(kind);
            list->SetItemCount(1);
            // The second count comes before anything was drawn. Had the first been drawn at once,
            // item 0 would appear twice in the record below.
            list->SetItemCount(3);
            EXPECT_THAT(drawn, IsEmpty());
            look(*list);
            EXPECT_THAT(Drawn(), ElementsAre(0, 1, 2));
            // The frames that follow must find nothing left to do, whichever way the list was
            // drawn.
            world.player.Wait(0.1f);
            EXPECT_THAT(Drawn(), IsEmpty());
        }
}

TEST_F(ListTest, KeepsOnlyWhatIsInView) {
    Ref<List> rows = Get("virtual", 100000);
    EXPECT_EQ(Texts(*rows), "0 1 2 3 4 5 ");
    Drawn();
    // Scrolling draws at once: marks that are taken away right after it were still seen.
    rows->Scroll()->SetPosY(500 * 50 + 20);
    EXPECT_THAT(Drawn(), ElementsAre(500, 501, 502, 503, 504, 505, 506));
    EXPECT_EQ(rows->ItemIndexToChildIndex(502), 2);
    EXPECT_EQ(rows->ChildIndexToItemIndex(2), 502);
    // An item without a row has no child index, whether it lies just above the view or far below.
    EXPECT_EQ(rows->ItemIndexToChildIndex(499), -1);
    EXPECT_EQ(rows->ItemIndexToChildIndex(99999), -1);
    // One row further, the view ends at 25370 and 507 comes in. The six rows that stay aren't
    // drawn again.
    rows->Scroll()->SetPosY(501 * 50 + 20);
    EXPECT_THAT(Drawn(), ElementsAre(507));
    // The view now ends at 25470, which lets in 508 at 25400 and 509 at 25450. Reading the
    // children makes the marked list catch up.
    rows->SetHeight(400);
    rows->Children();
    EXPECT_THAT(Drawn(), ElementsAre(508, 509));

    rows->ScrollToView(99999);
    EXPECT_TRUE(rows->Scroll()->IsBottomMost());
    EXPECT_EQ(rows->GetChildAt(rows->ChildCount() - 1)->Text(), "99999");
    Drawn();
    // Two rows are shorter than the view, so the place far down has to fall back to 0.
    rows->SetItemCount(2);
    EXPECT_EQ(Texts(*rows), "0 1 ");
    EXPECT_EQ(rows->Scroll()->Position().y, 0);
    rows->SetItemCount(0);
    EXPECT_EQ(rows->ChildCount(), 0);
}

TEST_F(ListTest, FlowsInLinesAndAcross) {
    Ref<List> cells = Get("flow", 50);
    // Three cells and two gaps take 320 of the 330. 50 items in lines of three need 17 lines, the
    // last of them with two.
    EXPECT_EQ(cells->ColumnCount(), 3);
    EXPECT_EQ(cells->LineCount(), 17);
    EXPECT_EQ(Texts(*cells), "0 1 2 3 4 5 ");
    EXPECT_EQ(cells->GetChildAt(4)->Position(), (Vec2{110, 110}));
    // The first line ends at 100 and is gone. The view from 120 to 320 cuts the line at 110 and
    // just holds the one from 220 to 320, so items 3 to 8 are left.
    cells->Scroll()->SetPosY(120);
    EXPECT_EQ(Texts(*cells), "3 4 5 6 7 8 ");
    Ref<List> across = Get("across", 50);
    // Item 10 spans 1100 to 1200. Scrolling no further than needed puts the right edge at 1200 and
    // the left one at 950, where item 8, ending at 980, still shows.
    across->ScrollToView(10);
    EXPECT_EQ(Texts(*across), "8 9 10 ");
    EXPECT_FALSE(across->Scroll()->IsRightMost());
}

/// A chat: rows of several kinds, which find their height while they are drawn.
TEST_F(ListTest, RowsOfDifferentHeight) {
    Ref<List> rows = panel->Get<List>("virtual");
    rows->OnKind([](int index) { return index % 2 ? "ui://Test/Tall" : "ui://Test/Row"; });
    rows->OnDraw([](int index, Component& item) {
        item.SetText(std::to_string(index));
        // The list can't know this height before the handler has run. Reckoned with 40, item 2
        // would leave room for the next one; with 150 it fills the view from 150 to 300, so item 3
        // must go again.
        if (index == 2) item.SetHeight(150);
    });
    rows->SetItemCount(40);
    EXPECT_EQ(Texts(*rows), "0 1 2 ");
    EXPECT_EQ(rows->GetChildAt(2)->Y(), 150);
    // Most heights above the end are still unknown at this moment, and drawing the last rows
    // changes the sums. The place has to be corrected until the last row ends at the lower edge,
    // 300.
    rows->Scroll()->ScrollBottom();
    EXPECT_EQ(rows->GetChildAt(rows->ChildCount() - 1)->Text(), "39");
    Object& last = *rows->GetChildAt(rows->ChildCount() - 1);
    EXPECT_NEAR(last.LocalToRoot(Vec2{0, last.Height()}).y, 300, 1);
    rows->Scroll()->ScrollTop();
    EXPECT_EQ(Texts(*rows), "0 1 2 ");
}

TEST_F(ListTest, ChoosesByTapAndByCode) {
    for (const char* kind : {"plain", "virtual"}) {
        SCOPED_TRACE(kind);
        Ref<List> list = Get(kind, 20);
        EXPECT_EQ(list->SelectedIndex(), -1);
        world.player.Tap(list->GetChildAt(2));
        EXPECT_EQ(list->SelectedIndex(), 2);
        list->SetSelectedIndex(4);
        EXPECT_TRUE(static_cast<Button*>(list->GetChildAt(4))->Selected());
        EXPECT_FALSE(static_cast<Button*>(list->GetChildAt(2))->Selected());
        // The choice is an item's, not its row's.
        list->ScrollToView(15);
        EXPECT_EQ(list->SelectedIndex(), 4);
        // A virtual list uses its rows again for other items, so the text tells which item a row
        // stands for. Item 4 is out of its view and no row may look chosen; the plain list still
        // has the one row.
        for (const auto& child : list->Children())
            EXPECT_EQ(static_cast<Button&>(*child).Selected(), child->Text() == "4") << child->Text();
        // Item 4 no longer exists, so the choice goes with it.
        list->SetItemCount(3);
        EXPECT_EQ(list->SelectedIndex(), -1);

        list->SetSelectionMode(Selection::Multiple);
        // The second tap on 1 takes it out of the choice again, which leaves 0 and 2.
        for (int row : {0, 1, 2, 1}) world.player.Tap(list->GetChildAt(row));
        EXPECT_THAT(list->SelectedItems(), ElementsAre(0, 2));
        list->SetSelectionMode(Selection::None);
        list->ClearSelection();
        // Without a selection mode a tap chooses nothing.
        world.player.Tap(list->GetChildAt(1));
        EXPECT_EQ(list->SelectedIndex(), -1);
        list->SetSelectionMode(Selection::Single);
    }
}

/// Answers may redraw a list while a finger lies on it.
TEST_F(ListTest, ATapOutlivesARedraw) {
    struct Case {
        const char* name;
        std::function<void(List&)> redraw;
    };
    for (const char* kind : {"plain", "virtual"})
        for (const auto& [name, redraw] : std::vector<Case>{
                 {"as they were", [](List& list) { list.RefreshList(); }},
                 {"one more", [](List& list) { list.SetItemCount(4); }},
                 {"none for a moment",
                  [this](List& list) {
                      list.SetItemCount(0);
                      world.player.Wait(0.1f);
                      list.SetItemCount(3);
                  }},
                 {"filled anew",
                  [](List& list) {
                      // Just plain lists are filled here; for a virtual one this case is a held
                      // tap without a redraw.
                      if (!list.IsVirtual()) list.Fill(4, [](Component& row, int) { row.SetAlpha(0.9f); });
                  }},
             }) {
            Ref<List> list = Get(kind, 3);
            int tapped = -1;
            list->OnClickItem([&](EventContext& context) { tapped = list->ChildIndex(context.item.Get()); });
            // The callback runs between the finger going down and coming up. The wait inside lets
            // the list draw its new rows before the tap ends, and the click must then still name
            // row 2, even if the rows were away in between.
            world.player.Hold(list->GetChildAt(2), 0.1f, [&] {
                redraw(*list);
                world.player.Wait(0.1f);
            });
            EXPECT_EQ(tapped, 2) << kind << ": " << name;
        }
}

/// Who reads far down goes on reading there, until he opens the list again.
TEST_F(ListTest, FilledAnewItKeepsItsPlace) {
    Ref<List> list = Get("plain");
    auto fill = [&](int count) {
        list->Fill(count, [&](Button& row, int number) {
            // Row 12 is chosen when the second filling starts, but the handler gets rows whose
            // choice is already taken back.
            EXPECT_FALSE(row.Selected());
            row.SetText(std::to_string(number));
            list->ChildCount();  // whoever looks meanwhile sees no short list
        });
    };
    fill(20);
    list->Scroll()->SetPosY(400);
    list->SetSelectedIndex(12);
    Ref<Object> seen = list->GetChildAt(12);
    // 18 rows are 890 high and can scroll as far as 590, so 400 stays valid. The row at 12 must
    // also be the same object as before, not a new one in its place.
    fill(18);
    EXPECT_EQ(list->Scroll()->Position().y, 400);
    EXPECT_EQ(list->GetChildAt(12), seen);
    EXPECT_EQ(list->ChildCount(), 18);
    // 10 rows are 490 high, and 490 - 300 = 190.
    fill(10);
    EXPECT_EQ(list->ChildCount(), 10);
    EXPECT_EQ(list->Scroll()->Position().y, 190);  // as far as it reaches now
    // FromTop is a wish for the next filling: it starts at 0 instead of keeping the place.
    list->FromTop();
    fill(20);
    EXPECT_EQ(list->Scroll()->Position().y, 0);

    // Rows of several kinds, and things that get none.
    auto mixed = [&](std::vector<int> lengths) {
        // The first function fills a row and says whether to keep it: for a length of 0 it returns
        // false and no row is left. The second names the kind, where an empty name means the
        // list's own item.
        list->Fill(
            lengths, [](Component& row, int length) { return row.SetText(std::to_string(length)), length > 0; },
            [](int length) { return length > 50 ? "ui://Test/Tall" : ""; });
        return Texts(*list);
    };
    EXPECT_EQ(mixed({1, 90, 0, 2}), "1 90 2 ");
    EXPECT_EQ(mixed({90, 0, 91, 3}), "90 91 3 ");
    // Two tall rows of 90 with their gaps come before it, 2 * (90 + 10) = 200. The dropped 0 takes
    // no space and no gap.
    EXPECT_EQ(list->GetChildAt(2)->Y(), 200);

    Ref<List> rows = Get("virtual", 100);
    rows->Scroll()->SetPosY(2000);
    Drawn();
    rows->FromTop().SetItemCount(50);
    EXPECT_EQ(rows->GetChildAt(0)->Text(), "0");
    // The place changes before the rows are drawn, so nothing from around item 40, where the list
    // stood, is drawn on the way.
    EXPECT_THAT(Drawn(), ElementsAre(0, 1, 2, 3, 4, 5));
}

TEST_F(ListTest, PoolKeepsItemsAsTheyWere) {
    Ref<List> list = Get("plain");
    Ref<Component> first = list->AddItemFromPool();
    int taps = 0;
    first->OnClick([&] { ++taps; });
    first->data = 7;
    first->SetAlpha(0.5f);
    list->RemoveChildToPool(first.Get());
    Ref<Component> again = list->AddItemFromPool();
    // The pool gives back the very same object, with its handler, data and alpha. Whoever takes a
    // row has to set again what may differ from the use before.
    EXPECT_EQ(again, first);
    EXPECT_EQ(std::any_cast<int>(again->data), 7);
    EXPECT_EQ(again->Alpha(), 0.5f);
    again->Click();
    EXPECT_EQ(taps, 1);

    Ref<Component> other = list->AddItemFromPool("ui://Test/Tall");
    EXPECT_EQ(other->Height(), 90);
    EXPECT_EQ(list->GetChildAt(1)->Y(), 50);  // sizes and places need no frame
    EXPECT_EQ(list->AddItemFromPool("ui://Test/Gone")->ChildCount(), 0) << "what can't be made is empty";
    // Takes the first child alone, from index 0 to 0, and so leaves the tall one and the empty
    // one.
    list->RemoveChildrenToPool(0, 0);
    EXPECT_EQ(list->ChildCount(), 2);
    // With true the children are disposed instead of pooled. first lies in the pool at this time
    // and is spared.
    list->RemoveChildren(0, -1, true);
    EXPECT_TRUE(other->IsDisposed());
    Ref<Component> pooled = list->GetFromPool();
    EXPECT_EQ(pooled, first);
    // GetFromPool hands out a row without putting it into the list, so that is done here.
    list->AddChild(pooled);
    list->RemoveChildrenToPool();
    // Rows waiting in the pool are no children any more, yet they have to end with their list.
    list->Dispose();
    EXPECT_TRUE(first->IsDisposed());
}

TEST_F(ListTest, FitsItsItems) {
    for (const char* kind : {"plain", "virtual"}) {
        Ref<List> list = Get(kind, 5);
        list->ResizeToFit();
        // Five rows and the four gaps between them: 5 * 50 - 10 = 240. For two rows it is 90.
        EXPECT_EQ(list->Height(), 240);
        list->ResizeToFit(2);
        EXPECT_EQ(list->Height(), 90);
        list->SetItemCount(0);
        // -1 fits the items there are, here none, and 60 is the least height.
        list->ResizeToFit(-1, 60);
        EXPECT_EQ(list->Height(), 60);
    }
    Ref<List> list = Get("plain", 3);
    list->SetFoldInvisibleItems(true);
    list->GetChildAt(1)->SetVisible(false);
    // The hidden row gives up its height and its gap, so the third moves from 100 to 50.
    EXPECT_EQ(list->GetChildAt(2)->Y(), 50);
}

TEST_F(ListTest, TellsWhereScrollsEnd) {
    Ref<List> list = Get("virtual", 100);
    std::vector<std::string> told;
    // The handler scrolls again itself. If that jump without animation told its end as well, there
    // would be more than the one "end" expected below.
    list->On(UIEvent::ScrollEnd).Add([&] { told.push_back("end"), list->Scroll()->ScrollBottom(); });
    // The list already stands at the top, so this has no way to go and tells no end; neither does
    // the jump after it.
    list->ScrollToView(0, true);
    list->Scroll()->ScrollTop();
    world.player.Wait(0.5f);
    EXPECT_THAT(told, IsEmpty());
    list->ScrollToView(50, true);
    world.player.Wait(0.5f);
    EXPECT_THAT(told, ElementsAre("end"));
    EXPECT_TRUE(list->Scroll()->IsBottomMost());
    EXPECT_EQ(list->Scroll()->PercY(), 1);

    // A finger that scrolls doesn't click.
    list->Scroll()->ScrollTop();
    int taps = 0;
    list->OnClickItem([&] { ++taps; });
    // The finger moves up by 100 inside the virtual list, which lies at 300 to 500 across. The
    // content follows, and letting go on a row must not count as a tap.
    world.player.Drag({400, 250}, {400, 150});
    EXPECT_GT(list->Scroll()->Position().y, 50);
    EXPECT_EQ(taps, 0);
    list->Scroll()->SetTouchEffect(false);
    list->Scroll()->ScrollTop();
    world.player.Drag({400, 250}, {400, 150});
    EXPECT_EQ(list->Scroll()->Position().y, 0);
}

/// A page of text that turned out long, or short again.
TEST(ScrollPane, FollowsItsContent) {
    ToolkitWorld world(R"("Page": {"size": [200, 100], "scroll": "vertical", "children": [
        {"text": "", "name": "words", "size": [200, 10], "auto": "height"}, {"graph": "#ff0000", "name": "end", "at": [0, 400], "size": [10, 50], "visible": false}]})");
    Ref<Component> page = world.Open("Page");
    ScrollPane& pane = *page->Scroll();
    // The hidden graph at 400 doesn't count for the content, so the page fits its 100 and has
    // nowhere to scroll.
    EXPECT_TRUE(pane.IsBottomMost());
    page->GetChild("end")->SetVisible(true);
    EXPECT_EQ(pane.ContentSize().y, 450);
    pane.ScrollBottom();
    // The shown graph ends at 400 + 50 = 450, less the 100 in view.
    EXPECT_EQ(pane.Position().y, 350);
    page->GetChild("end")->SetVisible(false);
    page->GetChild("words")->SetText("1\n2\n3\n4\n5\n6\n7\n8");
    world.player.Wait(0.1f);
    // The content is now shorter than the old place of 350 needs, so the pane has to come back to
    // the new end, which depends on the height that the text found for itself.
    EXPECT_EQ(pane.Position().y, page->GetChild("words")->Height() - 100);
}

TEST_F(ListTest, HandlersMayEndTheList) {
    Ref<List> list = Get("plain", 5);
    // The tapped row is among those that this takes away, while its click is still being handled.
    list->OnClickItem([&] { list->SetItemCount(1); });
    world.player.Tap(list->GetChildAt(3));
    EXPECT_EQ(list->ChildCount(), 1);
    // Set drops the handler from before, so this tap disposes the panel and the list in it. The
    // Ref held here keeps the object, and calls on the disposed list must do nothing.
    list->On(UIEvent::ClickItem).Set([&] { panel->Dispose(); });
    world.player.Tap(list->GetChildAt(0));
    EXPECT_TRUE(list->IsDisposed());
    list->SetItemCount(4);
    list->ScrollToView(2);
    EXPECT_EQ(list->ChildCount(), 0);
}

TEST_F(ListTest, TurnsPages) {
    for (const char* kind : {"pages", "virtual pages"}) {
        SCOPED_TRACE(kind);
        Ref<List> list = Get(kind, 9);
        // A page of 230 holds two by two cells, so item 3 is the lower right one at 110, 110. Nine
        // items need three pages, 3 * 230 = 690.
        EXPECT_EQ(list->GetChildAt(3)->Position(), (Vec2{110, 110}));
        EXPECT_EQ(list->Scroll()->ContentSize(), (Vec2{690, 230}));
        list->Scroll()->SetPosX(230);
        // Item 4 opens the second page at 230, a full page width on, not at the 220 that two cells
        // with their gaps would give. Its row is looked up by item, as a virtual list may have let
        // go of the rows before it.
        EXPECT_EQ(list->GetChildAt(list->ItemIndexToChildIndex(4))->Position(), (Vec2{230, 0}));
        // Item 8 is alone on the third page, so showing it means the end of the way, 690 - 230 =
        // 460.
        list->ScrollToView(8);
        EXPECT_EQ(list->GetChildAt(list->ChildCount() - 1)->Text(), "8");
        EXPECT_TRUE(list->Scroll()->IsRightMost());
    }
}

/// The positions of lines of any lengths, against plain sums.
TEST(LineLengthsTest, FindsEveryLine) {
    LineLengths lines;
    lines.SetUsual(40, 10);
    std::vector<float> plain;
    // Goes up and down through the counts, so that lines cut off at 40 must come back with the
    // usual length when there are 1000, as the plain vector does by its resize.
    for (int count : {1, 63, 64, 65, 300, 40, 1000}) {
        SCOPED_TRACE(count);
        lines.SetCount(count);
        plain.resize(static_cast<size_t>(count), 40);
        // Changes some lines and leaves the others usual. line % 90 also gives lengths of 0, where
        // the gap alone keeps two lines apart.
        for (int line = count % 3; line < count; line += 7)
            lines.SetLength(line, plain[static_cast<size_t>(line)] = static_cast<float>(line % 90));
        float start = 0;
        for (int line = 0; line < count; ++line) {
            ASSERT_FLOAT_EQ(lines.Start(line), start);
            ASSERT_EQ(lines.At(start), line);
            start += plain[static_cast<size_t>(line)] + 10;
            // start is now that of the next line, so one less is the last place of this one, in
            // its gap.
            ASSERT_EQ(lines.At(start - 1), line);
        }
        // A place past the end belongs to the last line, not to one that doesn't exist.
        EXPECT_EQ(lines.At(start + 1000), count - 1);
    }
}

TEST_F(ListTest, OneItemHasOnePool) {
    Ref<List> rows = Get("virtual");
    // As capitals differ between texts and layouts, and some addresses are ids.
    rows->OnKind([](int index) { return index % 2 ? "ui://Test/row" : "ui://Test/Row"; });
    rows->SetItemCount(100);
    std::set<Object*> made;
    for (int at = 0; at < 90; ++at) {
        rows->Scroll()->SetPosY(static_cast<float>(at) * 50);
        for (const auto& child : rows->Children()) made.insert(child.Get());
    }
    // At each stop six rows fill the view. The rows met over 90 stops stay few if those that leave
    // are used again for those that come.
    EXPECT_LE(made.size(), 8u);

    Ref<Component> measured = rows->GetFromPool();
    rows->RemoveChildToPool(measured.Get());
    EXPECT_EQ(rows->GetFromPool(), measured);
    rows->RemoveChildToPool(measured.Get());
    // This one is disposed while it waits in the pool. The pool has to notice that and hand out
    // another.
    measured->Dispose();
    EXPECT_FALSE(rows->GetFromPool()->IsDisposed());
}

/// What is drawn later would read data that has changed by then.
TEST_F(ListTest, HiddenListsDrawWithTheFrame) {
    panel->SetVisible(false);
    for (const char* kind : {"plain", "virtual"}) {
        Get(kind, 2);
        // Nobody reads the children here, so the drawing must come from the frame, though the
        // panel isn't shown.
        world.player.Wait(0.01f);
        EXPECT_THAT(Drawn(), ElementsAre(0, 1));
    }
}

TEST_F(ListTest, ItemsKeepTheirChoiceWhileOthersComeAndGo) {
    Ref<List> list = Get("plain", 5);
    list->SetSelectedIndex(2);
    Ref<Component> added = list->GetFromPool("ui://Test/Tall");
    list->AddChildAt(added, 0);
    // The choice belongs to the row: one inserted before it moves its index from 2 to 3, and one
    // removed before it moves it back.
    EXPECT_EQ(list->SelectedIndex(), 3);
    list->RemoveChildToPool(list->GetChildAt(1));
    EXPECT_EQ(list->SelectedIndex(), 2);
    // A plain button can be chosen too, and what comes back from the pool isn't.
    world.player.Tap(added.Get());
    EXPECT_EQ(list->SelectedIndex(), 0);
    list->SetSelectedIndex(2);
    list->RemoveChildrenToPool();
    list->SetItemCount(5);
    // The row that was chosen went into the pool and is used again for the new items, but without
    // its choice.
    EXPECT_EQ(list->SelectedIndex(), -1);
}

/// Naming the kind of an item may take the list's items away, or bring others.
TEST_F(ListTest, ChoosingKindsMayChangeTheList) {
    Ref<List> list = Get("virtual", 50);
    // Makes the list build its rows with the usual item first, so the new kinds meet rows that are
    // already there.
    list->GetChildAt(0);
    int asked = 0;
    list->OnKind([&](int) -> std::string {
        // Asking for kinds happens while the list lays itself out. The third question empties the
        // list under its hands and the ninth brings in a child that it didn't make; it has to go
        // on from what is there then.
        if (++asked == 3) list->RemoveChildren();
        if (asked == 9) list->AddChild(new Component());
        return "ui://Test/Tall";
    });
    for (float y : {0.f, 300.f, 0.f}) {
        list->Scroll()->SetPosition({0, y});
        list->RefreshList();
        world.player.Wait(0.05f);
    }
    EXPECT_GT(list->ChildCount(), 0);
}

TEST_F(ListTest, DrawingMayChangeOrEndTheList) {
    for (const char* kind : {"plain", "virtual"}) {
        SCOPED_TRACE(kind);
        Ref<List> list = Get(kind);
        // The handler sees the choice, replaces itself, and finds that there is less to show.
        list->OnDraw([&, list](int index, Component& item) {
            EXPECT_EQ(static_cast<Button&>(item).Selected(), false) << index;
            list->OnDraw([&](int now, Component&) { drawn.push_back(now); });
            list->SetItemCount(2);
        });
        // Nothing is drawn yet; reading ChildCount below starts it. The first item cuts the count
        // from 4 to 2, and the new handler has to draw what is left.
        list->SetItemCount(4);
        EXPECT_EQ(list->ChildCount(), 2);
        EXPECT_FALSE(drawn.empty());
        Drawn();
    }
    for (const char* kind : {"plain", "virtual"}) {
        Ref<List> list = Get(kind);
        // Ends the whole panel from the first item drawn. Three more were due, and none of them
        // may be left as a child.
        list->OnDraw([&](int, Component&) { panel->Dispose(); });
        list->SetItemCount(4);
        EXPECT_EQ(list->ChildCount(), 0);
        // The panel is gone with its lists, so the next kind needs a new one.
        panel = world.Open("Panel");
    }
}

}  // namespace
}  // namespace Orvane

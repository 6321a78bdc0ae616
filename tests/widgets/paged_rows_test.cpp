/*
 * Drives a paged list with hand-made answers and checks which pages it asks for and which rows it
 * then holds. The fixture's ask callback only notes page numbers, and the tests play the server by
 * calling Take, so an answer comes exactly when a test wants it. The callbacks are set before
 * Start, because Start asks for page 1 at once.
 */
#include "widgets/paged_rows.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PagedRowsTest : testing::Test {
    struct Guild {
        int64_t id;
        int members;
    };
    ToolkitWorld world{R"("Panel": {"size": [1280, 720], "children": [
        {"list": "", "name": "rows", "size": [200, 200], "item": "Row", "virtual": true}]},
        "Row": {"kind": "button", "size": [200, 40], "children": [{"text": "", "name": "title"}]})"};
    Ref<Component> panel = world.Open("Panel");
    Ref<List> list = panel->Get<List>("rows");
    PagedRows<Guild> rows;
    std::vector<int> asked;

    PagedRowsTest() {
        rows.ask = [this](int page) { asked.push_back(page); };
        rows.identity = [](const Guild& guild) { return guild.id; };
        rows.ShowIn(*list);
        list->OnDraw([this](int index, Component& row) { row.SetText(std::to_string(rows[index].id)); });
        rows.Start();
    }
    // Empties the note as it hands it over, so each check sees only what was asked since the last
    // one.
    std::vector<int> Asked() { return std::exchange(asked, {}); }
    static std::vector<Guild> Guilds(int from, int to) {
        std::vector<Guild> all;
        for (int id = from; id <= to; ++id) all.push_back({id, id});
        return all;
    }
    std::vector<int64_t> Ids() const {
        std::vector<int64_t> ids;
        for (const Guild& guild : rows.All()) ids.push_back(guild.id);
        return ids;
    }
    void ScrollDown() { world.player.Drag({100, 180}, {100, 20}, 0.2f), world.player.Wait(1); }
};

TEST_F(PagedRowsTest, AListThatDoesNotScrollShowsOnePage) {
    Ref<List> still = MakeRef<List>();
    PagedRows<Guild> page;
    page.identity = rows.identity;
    page.ShowIn(*still);
    page.Start();
    page.Take(1, Guilds(1, 6));
    // A new answer for page 1 replaces the old one: guild 1 is gone and five are left, not six.
    page.Take(1, Guilds(2, 6));
    EXPECT_EQ(page.Count(), 5);
}

TEST_F(PagedRowsTest, AsksWhenTheEndComesNear) {
    EXPECT_THAT(Asked(), ElementsAre(1));
    // Six rows hardly fill the view.
    rows.Take(1, Guilds(1, 6));
    EXPECT_THAT(Asked(), ElementsAre(2));
    ScrollDown();
    EXPECT_THAT(Asked(), IsEmpty()) << "one question is open already";
    rows.Take(2, Guilds(7, 12));
    ScrollDown();
    EXPECT_THAT(Asked(), ElementsAre(3));
    // A page with fewer rows than usual isn't the last one.
    rows.Take(3, Guilds(13, 14));
    // Pages 1 to 3 brought 6, 6 and 2 rows, so 14 come before page 4.
    EXPECT_EQ(rows.Before(4), 14);
    EXPECT_THAT(Asked(), ElementsAre(4));
    // An empty page marks the end, so the next scroll asks again for page 3, the last one with
    // rows.
    rows.Take(4, {});
    EXPECT_THAT(Asked(), IsEmpty());
    ScrollDown();
    EXPECT_THAT(Asked(), ElementsAre(3)) << "the last page may have grown";
    rows.Refused();
    rows.Pause(true);
    ScrollDown();
    EXPECT_THAT(Asked(), IsEmpty());

    // Closed before its answer came, and opened again.
    for (int visit = 0; visit < 2; ++visit) {
        // Start has to drop the open question; otherwise the second visit would wait for an answer
        // that never comes.
        rows.Start();
        EXPECT_THAT(Asked(), ElementsAre(1));
    }
}

/// Between two answers guilds grow, come and go, so the server's pages overlap.
TEST_F(PagedRowsTest, HoldsEachRowOnceAndKeepsThePlace) {
    rows.Take(1, Guilds(1, 6));
    // Guild 6 is in both pages; it keeps its place and takes the newer count of 60.
    rows.Take(2, {{6, 60}, {7, 7}, {8, 8}, {9, 9}, {10, 10}, {11, 11}});
    EXPECT_THAT(Ids(), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11));
    EXPECT_EQ(rows[5].members, 60);

    list->ScrollToView(6, false, true);
    ASSERT_EQ(list->GetChildAt(0)->Text(), "7");
    // Guilds 1 and 3 are gone from page 1, and 12 is new and ends up last. Guild 7 moves from
    // index 6 to 4, so the list has to scroll along to keep it on top.
    rows.Take(1, {{2, 2}, {4, 4}, {5, 5}, {6, 6}, {12, 12}, {7, 7}});
    EXPECT_THAT(Ids(), ElementsAre(2, 4, 5, 6, 7, 8, 9, 10, 11, 12));
    EXPECT_EQ(list->GetChildAt(0)->Text(), "7");
    rows.Take(9, Guilds(90, 95));
    EXPECT_EQ(rows.Count(), 10) << "a page that nobody has asked for";
}

}  // namespace
}  // namespace Orvane

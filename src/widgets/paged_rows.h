#pragma once

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

#include "platform/clock.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"

namespace Orvane {

/// A long column that the server gives page by page. The next page is asked for when the player nears the end; what is in view
/// keeps its place, and nothing stands in the list twice, however the server's order moves meanwhile.
template <class Row>
class PagedRows {
public:
    std::function<void(int page)> ask;            ///< sends the request; pages count from 1
    std::function<int64_t(const Row&)> identity;  ///< what tells two rows apart

    PagedRows() = default;
    PagedRows(const PagedRows&) = delete;
    PagedRows& operator=(const PagedRows&) = delete;
    ~PagedRows() {
        if (list) list->On(UIEvent::ScrollEnd).Remove({this, &PagedRows::AskIfNeeded});
    }

    /// Asks at the ends of this list's scrolls and sets its number of rows. The screen draws them.
    void ShowIn(List& shown) {
        list = &shown;
        shown.On(UIEvent::ScrollEnd).Add({this, &PagedRows::AskIfNeeded});
    }
    /// Forgets all, also what is still on its way, and asks for the first page.
    void Start() {
        rows.clear();
        pages.clear();
        asked = 0;
        ended = false;
        Show();
        AskFor(1);
    }
    /// While something else is shown, such as what a search has found, no more is asked for.
    void Pause(bool value) { paused = value; }

    /// An answer. Known rows are renewed where they stand; what a page has lost goes, and what is new comes last.
    void Take(int page, const std::vector<Row>& answer) {
        if (asked == page) asked = 0;
        if (page < 1 || page > LastPage() + 1) return;
        // Servers may give fewer rows than wanted. The end is where none come.
        bool fresh = page > LastPage();
        ended = fresh && answer.empty();
        if (ended && page > 1) return;
        if (fresh) pages.push_back(0);
        pages[static_cast<size_t>(page - 1)] = static_cast<int>(answer.size());
        int inView = list && !paused ? list->ChildIndexToItemIndex(0) : 0, goneAbove = 0, index = 0;
        std::erase_if(rows, [&](const Entry& entry) {
            bool gone = entry.page == page && !Among(answer, identity(entry.row));
            goneAbove += gone && index < inView;
            ++index;
            return gone;
        });
        for (const Row& row : answer) {
            auto known = std::ranges::find(rows, identity(row), [this](const Entry& entry) { return identity(entry.row); });
            if (known == rows.end()) rows.push_back({row, page});
            else known->row = row;
        }
        if (goneAbove > 0 && list->Scroll()) list->Scroll()->ContentGrewAbove({0, -static_cast<float>(goneAbove) * RowHeight()});
        Show();
        // A page that doesn't fill the view leaves nothing to scroll.
        if (fresh && !ended) AskIfNeeded();
    }
    /// The request has been refused; the next scroll may ask again.
    void Refused() { asked = 0; }

    int Count() const { return static_cast<int>(rows.size()); }
    /// How many rows the pages before this one have brought.
    int Before(int page) const { return std::accumulate(pages.begin(), pages.begin() + std::clamp(page - 1, 0, LastPage()), 0); }
    const Row& operator[](int index) const { return rows[static_cast<size_t>(index)].row; }
    /// The row itself, to change it; none when it isn't there.
    Row* Find(int64_t id) {
        auto found = std::ranges::find(rows, id, [this](const Entry& entry) { return identity(entry.row); });
        return found == rows.end() ? nullptr : &found->row;
    }
    std::vector<Row> All() const {
        std::vector<Row> all;
        for (const Entry& entry : rows) all.push_back(entry.row);
        return all;
    }

    /// The next page; where there was none, the last one again: it may have grown.
    void AskIfNeeded() {
        if (paused || pages.empty() || !list || list->IsDisposed() || !list->Scroll()) return;
        const ScrollPane& pane = *list->Scroll();
        float below = pane.ContentSize().y - pane.Position().y - pane.ViewSize().y;
        if (below > pane.ViewSize().y / 2) return;
        AskFor(ended ? LastPage() : LastPage() + 1);
    }

private:
    struct Entry {
        Row row;
        int page;  ///< that has brought it
    };
    int LastPage() const { return static_cast<int>(pages.size()); }
    bool Among(const std::vector<Row>& answer, int64_t id) const { return std::ranges::find(answer, id, identity) != answer.end(); }
    float RowHeight() const { return list->GetChildAt(0)->Height() + list->LineGap(); }
    void Show() {
        if (list && !paused) list->SetItemCount(Count());
    }
    void AskFor(int page) {
        // One question at a time; an answer that got lost doesn't end the list.
        if (asked == page && Clock::UnscaledNow() - askedAt < 5) return;
        asked = page;
        askedAt = Clock::UnscaledNow();
        if (ask) ask(page);
    }

    Ref<List> list;
    std::vector<Entry> rows;
    std::vector<int> pages;  ///< how many rows each has brought
    int asked = 0;
    double askedAt = 0;
    bool paused = false, ended = false;
};

}  // namespace Orvane

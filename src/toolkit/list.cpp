/*
 * Lays out items in a column, row, flow or pages, reuses them through a pool and keeps track of
 * the chosen ones. Changes mostly go through `Postpone`, which queues the list until
 * `DrawPostponed` calls `DrawPending`. From there a plain list fills up its children and arranges
 * them, while a virtual one holds only the items in view: `ShowVisible` works out the range and
 * `TakeItems` exchanges the children. `arranging` keeps the list's own changes from asking for
 * another round. In a virtual list the choice belongs to indices, otherwise to the items
 * themselves.
 */
#include "toolkit/list.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <ranges>

#include "toolkit/button.h"
#include "toolkit/package.h"
#include "toolkit/reaction.h"

namespace Orvane {

List::List() {
    SetOpaque(true);
}

void List::Setup(const nlohmann::json& node, Package& package) {
    // The layout has to be known before the scroll pane is made, as its direction follows from
    // `Across`.
    for (const char* key : {"layout", "gap", "columns", "select", "fold"})
        if (auto value = node.find(key); value != node.end()) SetProperty(key, *value);
    if (auto url = node.find("item"); url != node.end()) defaultItem = package.Resolve(url->get<std::string>());
    if (auto wanted = node.find("size"); wanted != node.end()) Object::SetProperty("size", *wanted);
    // Lists scroll along their way unless the layout says otherwise.
    if (auto scrolls = node.find("scroll"); scrolls == node.end()) {
        nlohmann::json along = Across() ? "horizontal" : "vertical";
        if (layout == ListLayout::Pages) along = {{"way", along}, {"paged", true}};
        scroll = std::make_unique<ScrollPane>(*this, along);
    } else if (!scrolls->is_boolean()) {
        package.Expect(*scrolls, ScrollPane::keys);
        scroll = std::make_unique<ScrollPane>(*this, *scrolls);
    }
    isVirtual = node.value("virtual", false);
    Component::Setup(node, package);
    if (auto items = node.find("items"); items != node.end())
        for (const auto& item : *items)
            AddItemFromPool(item.contains("component") ? package.Resolve(item["component"]) : "")->Setup(item, package);
}

void List::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "layout") {
        layout = value == "row"      ? ListLayout::Row
                 : value == "flow"   ? ListLayout::FlowHorizontal
                 : value == "flow-y" ? ListLayout::FlowVertical
                 : value == "pages"  ? ListLayout::Pages
                                     : ListLayout::Column;
    } else if (key == "gap") {
        gap = layout::ReadVec2(value);
    } else if (key == "columns") {
        columns = value.get<int>();
    } else if (key == "select") {
        selection = value == "many" ? Selection::Multiple : value == "none" ? Selection::None : Selection::Single;
    } else if (key == "fold") {
        fold = value.get<bool>();
    } else if (key != "item" && key != "items" && key != "scroll" && key != "virtual") {  // `Setup` reads those
        Component::SetProperty(key, value);
    }
}

Ref<Component> List::GetFromPool(const std::string& url) {
    // An item has several addresses, but one pool.
    PackageItem* wanted = Package::FindItem(url.empty() ? defaultItem : url, true);
    if (!wanted) return nullptr;
    // Keyed by the item's own address, which is also what `RemoveChildToPool` files it under.
    auto& waiting = pool[wanted->url];
    while (!waiting.empty()) {
        Ref<Component> item = waiting.back();
        waiting.pop_back();
        if (!item->IsDisposed()) return item;
    }
    // `made` keeps the new object alive until the returned reference holds it. An object that
    // isn't a component gives null.
    Ref<Object> made = Package::CreateObject(wanted->url);
    return dynamic_cast<Component*>(made.Get());
}

Ref<Component> List::AddItemFromPool(const std::string& url) {
    Ref<Component> item = GetFromPool(url);
    // Callers such as `Setup` use the result unchecked, so an empty component stands in where the
    // address leads to no item.
    if (!item) item = MakeRef<Component>();
    AddChild(item);
    return item;
}

void List::RemoveChildToPool(Object* child) {
    Ref<Component> item = dynamic_cast<Component*>(child);
    // An item without a parent is welcome, but one that sits in another parent isn't taken away
    // from it.
    if (!item || item->IsDisposed() || (item->Parent() && item->Parent() != this)) return;
    // One that was taken only to look at it goes back the same way.
    if (item->Parent()) {
        // Clears the choice, so that the item doesn't come back chosen and `chosen` keeps no
        // pointer to it. A virtual list remembers choices by index and must not lose them when a
        // row scrolls away.
        if (!isVirtual) Choose(*item, false);
        RemoveChild(child);
    }
    pool[item->ResourceUrl()].push_back(item);
}

// A negative or too large `to` means the last child. It runs from the back, so that the places
// still to come don't shift.
void List::RemoveChildrenToPool(int from, int to) {
    if (to < 0 || to >= ChildCount()) to = ChildCount() - 1;
    for (; to >= from; --to) RemoveChildToPool(GetChildAt(to));
}

// Gives the row at this place, and keeps the present child if it is of the wanted kind. Otherwise
// that child goes to the pool and another takes its place. The answer is null if the list is
// disposed or no such item can be made.
Ref<Component> List::RowAt(int place, const std::string& url) {
    if (IsDisposed()) return nullptr;
    Ref<Component> item = dynamic_cast<Component*>(GetChildAt(place));
    PackageItem* wanted = Package::FindItem(url.empty() ? defaultItem : url, true);
    if (item && wanted && item->ResourceUrl() == wanted->url) {
        // A row that is used again starts unchosen, just like one that went through the pool.
        Choose(*item, false);
        return item;
    }
    if (item) RemoveChildToPool(item.Get());
    item = GetFromPool(url);
    if (item) AddChildAt(item, place);
    return item;
}

List& List::FromTop() {
    if (scroll) scroll->Rewind();
    Postpone(false);
    return *this;
}

void List::Dispose() {
    if (IsDisposed()) return;
    // The handlers go first, so that nothing calls them while items are being disposed.
    draw = nullptr;
    kind = nullptr;
    pending = false;
    // Waiting items are no longer children, so they are disposed here.
    for (auto& [url, items] : pool)
        for (auto& item : items) item->Dispose();
    pool.clear();
    Component::Dispose();
}

void List::SetDefaultItem(const std::string& url) {
    defaultItem = url;
    // Zero makes `ItemSize` measure the new default item.
    itemSize = {};
}

void List::SetItemCount(int count) {
    if (IsDisposed()) return;
    itemCount = std::max(count, 0);
    // Choices behind the new end go: with a count of 3, the indices from 3 on.
    selected.erase(selected.lower_bound(itemCount), selected.end());
    Postpone(true);
}

void List::RefreshList() {
    // With `drawAll` set, a count from `SetItemCount` may still be waiting and mustn't be replaced
    // by the present number of children.
    if (!isVirtual && !drawAll) itemCount = static_cast<int>(children.size());
    Postpone(true);
}

// Queues the list once, however often it is asked. `all` adds up: one request to draw the items
// again outlasts later ones that only arrange.
void List::Postpone(bool all) {
    if (IsDisposed()) return;
    drawAll |= all;
    if (std::exchange(pending, true)) return;
    postponed.emplace_back(this);
    Redraw();
}

// Takes the whole queue in each round, so that lists postponed meanwhile come in the next one.
// What is left after three rounds stays queued, and lists that are gone by then are skipped.
void List::DrawPostponed() {
    // Drawing one may postpone others.
    for (int round = 0; round < 3 && !postponed.empty(); ++round)
        for (const auto& waiting : std::exchange(postponed, {}))
            if (Ref<List> list = waiting.Get()) list->DrawPending();
}

void List::DrawPending() {
    if (arranging) return;
    // The items' handler may ask for more or fewer of them.
    for (int round = 0; round < 4 && std::exchange(pending, false); ++round) {
        // Taken before any handler runs, so that a request made while drawing counts for the next
        // round.
        bool all = std::exchange(drawAll, false);
        arranging = true;
        if (isVirtual) {
            ShowVisible(all);
        } else {
            if (all) DrawAll();
            Arrange();
        }
        arranging = false;
    }
}

void List::DrawItem(int index, Object& item) {
    // The handler may be replaced, and the list disposed, while it runs.
    Ref<Object> keep = &item;
    if (List::Draw call = draw) Reaction{*this, "Draw", &item, index}.Run([&] { call(index, static_cast<Component&>(item)); });
}

// Brings the number of children to `itemCount`, with spare ones going to the pool from the end,
// then draws each.
void List::DrawAll() {
    while (static_cast<int>(children.size()) > itemCount) RemoveChildToPool(children.back().Get());
    // Stops when no item can be made, or the loop would never end.
    while (static_cast<int>(children.size()) < itemCount)
        if (int next = ChildCount(); !RowAt(next, kind ? kind(next) : "")) break;
    // The size is read anew each time, as a handler may change the children.
    for (size_t i = 0; i < children.size(); ++i) DrawItem(static_cast<int>(i), *children[i]);
}

void List::OnChildLooksChanged() {
    if (!arranging) Postpone(false);
}

void List::Rearrange() {
    if (arranging || isVirtual) return;
    if (!drawAll) itemCount = static_cast<int>(children.size());
    Postpone(false);
}

// The size of a default item, or of the kind at index 0, measured once on an item from the pool
// that goes straight back. If there is none, or it has no width, the answer is 100 by 100.
Vec2 List::ItemSize() const {
    if (itemSize.x > 0) return itemSize;
    auto* self = const_cast<List*>(this);
    if (Ref<Component> measured = self->GetFromPool(kind && itemCount > 0 ? kind(0) : "")) {
        itemSize = measured->Size();
        self->RemoveChildToPool(measured.Get());
    }
    return itemSize.x > 0 ? itemSize : Vec2{100, 100};
}

// The last item needs no space behind it, hence the added space: a room of 320 with items of 100
// and a space of 10 gives 330.5 / 110, so 3. The half forgives rounding, and at least one always
// fits.
int List::Fitting(float room, float size, float space) {
    return std::max(1, static_cast<int>((room + space + 0.5f) / std::max(size + space, 1.f)));
}

// Items side by side in one line; in a vertical flow a line is a column, so the height decides. A
// positive `columns` overrules the measure.
int List::PerLine() const {
    if (layout == ListLayout::Column || layout == ListLayout::Row) return 1;
    if (columns > 0) return columns;
    Vec2 one = isVirtual || children.empty() ? ItemSize() : children.front()->Size();
    return layout == ListLayout::FlowVertical ? Fitting(Height(), one.y, gap.y) : Fitting(Width(), one.x, gap.x);
}

int List::PerPage() const {
    Vec2 one = isVirtual || children.empty() ? ItemSize() : children.front()->Size();
    return PerLine() * Fitting(Height(), one.y, gap.y);
}

// `line` is where the present line begins, `along` the place within it and `thick` its thickest
// item so far, which decides where the next line begins. Columns leave the items' own x alone, and
// rows their y.
void List::Arrange() {
    bool across = layout == ListLayout::Row || layout == ListLayout::FlowVertical;
    int perLine = PerLine(), inLine = 0, perPage = layout == ListLayout::Pages ? PerPage() : 0, onPage = 0;
    float line = 0, along = 0, thick = 0, page = 0;
    Vec2 end;
    for (const auto& child : std::vector(children)) {
        // Hidden items take up no room when folding, nor do they count for lines and pages.
        if (fold && !child->Visible()) continue;
        // With 6 to a page, the seventh item moves on by one width and starts again at the top.
        if (perPage > 0 && onPage++ == perPage) page += Width(), line = along = thick = 0, inLine = 0, onPage = 1;
        if (inLine == perLine) line += thick + (across ? gap.x : gap.y), along = thick = 0, inLine = 0;
        if (layout == ListLayout::Column) {
            child->SetTopLeft(child->TopLeft().x, line);
        } else if (layout == ListLayout::Row) {
            child->SetTopLeft(line, child->TopLeft().y);
        } else if (across) {
            child->SetTopLeft(line, along);
        } else {
            child->SetTopLeft(page + along, line);
        }
        end = {std::max(end.x, child->TopLeft().x + child->Width()), std::max(end.y, child->TopLeft().y + child->Height())};
        along += across ? child->Height() + gap.y : child->Width() + gap.x;
        thick = std::max(thick, across ? child->Width() : child->Height());
        ++inLine;
    }
    // Pages scroll by whole widths, even if the last one isn't full: 9 items at 4 to a page make
    // three widths.
    if (perPage > 0) end = {page + Width(), Height()};
    if (scroll) scroll->SetContentSize(end);
}

// Where an item of a virtual list belongs, worked out from `lines` without needing the item
// itself. So `ShowVisible` must have set up `lines` before.
Rect List::ItemArea(int index) const {
    Vec2 one = ItemSize();
    auto cell = [&](int column, int line) {
        return Vec2{static_cast<float>(column) * (one.x + gap.x), static_cast<float>(line) * (one.y + gap.y)};
    };
    if (layout == ListLayout::Pages) {
        // In pages, `lines` counts pages. With 6 to a page and 3 to a line, index 13 is on page 2
        // at place 1: second column, first line.
        int perPage = PerPage(), place = index % perPage;
        Vec2 at = cell(place % PerLine(), place / PerLine());
        return {lines.Start(index / perPage) + at.x, at.y, one.x, one.y};
    }
    int perLine = PerLine(), line = index / perLine;
    Vec2 at = cell(index % perLine, index % perLine);
    if (Across()) return {lines.Start(line), at.y, lines.Length(line), one.y};
    return {at.x, lines.Start(line), one.x, lines.Length(line)};
}

// Finds the lines in view, takes their items and measures them. If any length differs from what
// was assumed, it goes around again with the new lengths, four times at most.
void List::ShowVisible(bool all) {
    bool pages = layout == ListLayout::Pages;
    int perLine = pages ? PerPage() : PerLine();
    lines.SetUsual(std::max(pages ? Width() : Across() ? ItemSize().x : ItemSize().y, 1.f), pages ? 0 : Across() ? gap.x : gap.y);
    // Rounded up: 10 items at 3 to a line make 4 lines.
    lines.SetCount((itemCount + perLine - 1) / perLine);
    float view = Across() ? Width() : Height();
    // Items may turn out longer when they have been drawn; then there is room for fewer or more of them.
    for (int round = 0; round < 4; ++round) {
        float total = lines.Count() > 0 ? lines.Start(lines.Count() - 1) + lines.Length(lines.Count() - 1) : 0;
        if (scroll) scroll->SetContentSize(Across() ? Vec2{total, Height()} : Vec2{Width(), total});
        float from = scroll ? (Across() ? scroll->Position().x : scroll->Position().y) : 0;
        int first = lines.At(from), last = first;
        while (last < lines.Count() && lines.Start(last) < from + view) ++last;
        // Only the first round draws all items again; later ones draw just those that are new in
        // view.
        TakeItems(first * perLine, std::min(last * perLine, itemCount), std::exchange(all, false));

        bool resized = false;
        float grewAbove = 0;
        for (size_t i = 0; i < children.size(); ++i) {
            int index = firstItem + static_cast<int>(i);
            float length = Across() ? children[i]->Width() : children[i]->Height();
            // Only single items have a line to themselves, so only their lengths may differ from
            // the usual.
            if (perLine == 1 && !pages && std::abs(length - lines.Length(index)) > 0.1f) {
                // Adds up the growth of lines that begin above the view, by which the scroll pane
                // is told to make up for it.
                if (lines.Start(index) < from) grewAbove += length - lines.Length(index);
                lines.SetLength(index, length);
                resized = true;
            }
            // Has to follow `SetLength`, so that each further item starts behind the corrected
            // length of this one.
            Rect area = ItemArea(index);
            bool keepsX = layout == ListLayout::Column, keepsY = layout == ListLayout::Row;
            children[i]->SetTopLeft(keepsX ? children[i]->TopLeft().x : area.x, keepsY ? children[i]->TopLeft().y : area.y);
        }
        if (!resized) break;
        if (scroll) scroll->ContentGrewAbove(Across() ? Vec2{grewAbove, 0} : Vec2{0, grewAbove});
    }
}

// Makes the children those from `begin` up to `end`. Items that stay in range and are of the right
// kind are kept, the others go to the pool, and gaps are filled from there. Going from 3 to 7 to 5
// to 9 keeps 5, 6 and 7, and draws only 8 and 9.
void List::TakeItems(int begin, int end, bool drawAgain) {
    std::vector<Ref<Object>> shown(static_cast<size_t>(std::max(end - begin, 0)));
    auto fits = [&](const Object& item, int index) {
        if (!kind) return true;
        PackageItem* wanted = Package::FindItem(kind(index), true);
        return wanted && item.ResourceUrl() == wanted->url;
    };
    // A copy, since giving items back changes `children`. Until `firstItem` is set below, it still
    // belongs to this old range.
    const std::vector<Ref<Object>> before = children;
    for (size_t i = 0; i < before.size(); ++i) {
        int index = firstItem + static_cast<int>(i);
        if (index >= begin && index < end && fits(*before[i], index)) shown[static_cast<size_t>(index - begin)] = before[i];
    }
    // The last one first, so that a list that fills itself anew has each where it was, under the finger that taps it.
    for (const auto& child : std::views::reverse(before))
        if (std::ranges::find(shown, child) == shown.end()) RemoveChildToPool(child.Get());
    std::vector<int> fresh;
    for (int index = begin; index < end; ++index) {
        auto& item = shown[static_cast<size_t>(index - begin)];
        if (!item) {
            item = GetFromPool(kind ? kind(index) : "");
            if (!item) break;
            AddChild(item);
        } else if (!drawAgain) {
            continue;
        }
        fresh.push_back(index);
    }
    // Whoever names the kinds of items may have changed the list's children.
    std::erase_if(shown, [this](const Ref<Object>& item) { return !item || item->Parent() != this; });
    // Children that came from elsewhere are put at the end, or the assignment below would lose
    // them.
    for (const auto& child : children)
        if (std::ranges::find(shown, child) == shown.end()) shown.push_back(child);
    children = std::move(shown);
    // Must be set before the loop, as `ShowSelection` uses it to find the child.
    firstItem = begin;
    for (int index : fresh) {
        auto place = static_cast<size_t>(index - begin);
        // A handler may have removed children meanwhile.
        if (place >= children.size()) break;
        // First the choice, which the handler may show in its own way.
        ShowSelection(index);
        DrawItem(index, *children[place]);
    }
}

void List::OnSizeChanged() {
    Component::OnSizeChanged();
    Postpone(false);
}

void List::Scrolled() {
    // At once: what is read right after a scroll belongs to the rows now in view.
    if (!isVirtual || arranging) return;
    // Draws directly instead of going through the queue.
    pending = true;
    DrawPending();
}

int List::ItemIndexToChildIndex(int index) const {
    Children();
    if (!isVirtual) return index;
    // With 20 as the first item in view, index 23 is child 3. An item out of view has no child and
    // gives -1.
    int child = index - firstItem;
    return child >= 0 && child < static_cast<int>(children.size()) ? child : -1;
}

int List::ChildIndexToItemIndex(int index) const {
    Children();
    return isVirtual ? firstItem + index : index;
}

namespace {

/// A button that can be chosen keeps that itself.
Button* Chooseable(Object& item) {
    auto* button = dynamic_cast<Button*>(&item);
    return button && button->Mode() != ButtonMode::Plain ? button : nullptr;
}

}  // namespace

// Buttons with a mode are asked themselves; other items count as chosen when they are in `chosen`.
bool List::IsChosen(Object& item) const {
    if (selection == Selection::None) return false;
    Button* button = Chooseable(item);
    return button ? button->Selected() : chosen.contains(&item);
}

void List::Choose(Object& item, bool on) {
    if (Button* button = Chooseable(item)) {
        // Only a real change is passed on to the button.
        if (button->Selected() != on) button->SetSelected(on);
    } else {
        on ? void(chosen.insert(&item)) : void(chosen.erase(&item));
    }
}

std::set<int> List::SelectedItems() const {
    if (isVirtual) return selected;
    std::set<int> all;
    for (int i = 0; i < ChildCount(); ++i)
        if (IsChosen(*children[static_cast<size_t>(i)])) all.insert(i);
    return all;
}

int List::SelectedIndex() const {
    // The set is sorted, so its first entry is the lowest index.
    if (isVirtual) return selected.empty() ? -1 : *selected.begin();
    for (int i = 0; i < ChildCount(); ++i)
        if (IsChosen(*children[static_cast<size_t>(i)])) return i;
    return -1;
}

// Brings the button of a virtual item in line with `selected`. Items out of view are passed over,
// and `TakeItems` calls this when they are drawn again.
void List::ShowSelection(int index) {
    int child = index - firstItem;
    if (selection == Selection::None || child < 0 || child >= static_cast<int>(children.size())) return;
    if (Button* button = Chooseable(*children[static_cast<size_t>(child)])) button->SetSelected(selected.contains(index));
}

void List::SetSelectedIndex(int index) {
    ClearSelection();
    AddSelection(index);
}

void List::AddSelection(int index, bool scrollToView) {
    Children();
    if (selection == Selection::None || index < 0 || index >= ItemCount()) return;
    // The others go first, so that there is never more than one chosen. The item itself is left
    // alone if it was chosen already.
    if (selection == Selection::Single) KeepSelected(index);
    if (isVirtual) {
        selected.insert(index);
        ShowSelection(index);
    } else if (Object* item = GetChildAt(index)) {
        Choose(*item, true);
    }
    if (scrollToView) ScrollToView(index);
}

void List::RemoveSelection(int index) {
    Children();
    if (isVirtual) {
        if (selected.erase(index)) ShowSelection(index);
    } else if (Object* item = GetChildAt(index)) {
        Choose(*item, false);
    }
}

// `SelectedItems` returns a set of its own, so removing from the choice doesn't disturb the loop.
void List::KeepSelected(int only) {
    for (int index : SelectedItems())
        if (index != only) RemoveSelection(index);
}

// Applies the list's way of choosing to a tapped child. The answer is false for what isn't a
// child, and for check buttons in a list that chooses nothing.
bool List::ChooseTapped(Object& child) {
    // Where nothing is chosen, rows stay as they are, and check boxes are on their own.
    if (selection == Selection::None) {
        auto* button = dynamic_cast<Button*>(&child);
        return !button || button->Mode() != ButtonMode::Check;
    }
    int place = ChildIndex(&child);
    if (place < 0) return false;
    int index = ChildIndexToItemIndex(place);
    bool before = isVirtual ? selected.contains(index) : IsChosen(child);
    // Only with multiple choice does a second tap take the choice back; with a single one the item
    // stays chosen.
    selection == Selection::Multiple&& before ? RemoveSelection(index) : AddSelection(index);
    return true;
}

bool List::TakeTap(Object* child) {
    // Buttons have asked already.
    if (child && !dynamic_cast<Button*>(child)) ChooseTapped(*child);
    return false;
}

void List::ItemTapped(Object* child) {
    int place = ChildIndex(child);
    if (place < 0) return;
    // The index is worked out before the event goes out, as its handler may change the list.
    if (scrollToTapped) ScrollToView(ChildIndexToItemIndex(place), true);
    Emit(UIEvent::ClickItem, child, {}, child);
}

void List::ScrollToView(int index, bool animated, bool first) {
    Children();
    if (!scroll || index < 0 || index >= ItemCount()) return;
    if (layout == ListLayout::Pages) {
        // Goes to the start of the page: at 6 to a page, index 13 leads to two widths.
        scroll->SetPosX(static_cast<float>(index / PerPage()) * Width(), animated);
    } else if (isVirtual) {
        scroll->ScrollToView(ItemArea(index), animated, first);
        // It may have turned out longer when it came into view.
        if (!animated) scroll->ScrollToView(ItemArea(index), false, first);
    } else if (Object* child = GetChildAt(index)) {
        scroll->ScrollToView({child->TopLeft().x, child->TopLeft().y, child->Width(), child->Height()}, animated, first);
    }
}

// Makes the list just long enough for its first items, or all if `items` is negative, but never
// shorter than `least`. Only the length along the list's way changes.
void List::ResizeToFit(int items, float least) {
    int count = items < 0 ? ItemCount() : std::min(items, ItemCount());
    float needed = 0;
    if (count > 0) {
        if (isVirtual) {
            Children();
            int last = (count - 1) / PerLine();
            needed = lines.Start(last) + lines.Length(last);
        } else {
            Object* last = GetChildAt(count - 1);
            needed = Across() ? last->TopLeft().x + last->Width() : last->TopLeft().y + last->Height();
        }
    }
    needed = std::max(needed, least);
    Across() ? SetWidth(needed) : SetHeight(needed);
}

}  // namespace Orvane

#include "toolkit/list.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "toolkit/button.h"
#include "toolkit/package.h"

namespace Orvane {

List::List() {
    SetOpaque(true);
}

void List::Setup(const nlohmann::json& node, Package& package) {
    for (const char* key : {"layout", "gap", "columns", "select", "fold"})
        if (auto value = node.find(key); value != node.end()) SetProperty(key, *value);
    if (auto url = node.find("item"); url != node.end()) defaultItem = package.Resolve(url->get<std::string>());
    if (auto wanted = node.find("size"); wanted != node.end()) Object::SetProperty("size", *wanted);
    // Lists scroll along their way unless the layout says otherwise.
    if (auto scrolls = node.find("scroll"); scrolls == node.end()) {
        scroll = std::make_unique<ScrollPane>(*this, nlohmann::json(Across() ? "horizontal" : "vertical"));
    } else if (!scrolls->is_boolean()) {
        scroll = std::make_unique<ScrollPane>(*this, *scrolls);
    }
    isVirtual = node.value("virtual", false);
    Component::Setup(node, package);
    if (auto items = node.find("items"); items != node.end())
        for (const auto& item : *items) {
            Ref<Component> made = AddItemFromPool(item.contains("component") ? package.Resolve(item["component"]) : "");
            if (made) made->Setup(item, package);
        }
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
    } else {
        Component::SetProperty(key, value);
    }
}

Ref<Component> List::GetFromPool(const std::string& url) {
    const std::string& wanted = url.empty() ? defaultItem : url;
    auto& waiting = pool[wanted];
    if (!waiting.empty()) {
        Ref<Component> item = waiting.back();
        waiting.pop_back();
        return item;
    }
    Ref<Object> made = Package::CreateObject(wanted);
    return dynamic_cast<Component*>(made.Get());
}

Ref<Component> List::AddItemFromPool(const std::string& url) {
    Ref<Component> item = GetFromPool(url);
    if (item) AddChild(item);
    return item;
}

void List::RemoveChildToPool(Object* child) {
    Ref<Component> item = dynamic_cast<Component*>(child);
    if (!item || ChildIndex(child) < 0) return;
    RemoveChild(child);
    pool[item->ResourceUrl()].push_back(item);
}

void List::RemoveChildrenToPool(int from, int to) {
    if (to < 0 || to >= ChildCount()) to = ChildCount() - 1;
    for (; to >= from; --to) RemoveChildToPool(GetChildAt(to));
}

void List::Dispose() {
    if (IsDisposed()) return;
    draw = nullptr;
    kind = nullptr;
    pending = false;
    for (auto& [url, items] : pool)
        for (auto& item : items) item->Dispose();
    pool.clear();
    Component::Dispose();
}

void List::SetItemCount(int count) {
    if (IsDisposed()) return;
    count = std::max(count, 0);
    itemCount = count;
    std::erase_if(selected, [&](int index) { return index >= count; });
    std::erase_if(lengths, [&](const auto& line) { return line.first * std::max(PerLine(), 1) >= count; });
    RefreshList();
}

void List::RefreshList() {
    if (IsDisposed()) return;
    if (!isVirtual && !pending) itemCount = std::max(itemCount, 0);
    pending = drawAll = true;
    Redraw();
}

void List::DrawPending() {
    if (!std::exchange(pending, false)) return;
    if (isVirtual) {
        ShowVisible(std::exchange(drawAll, false));
        return;
    }
    if (std::exchange(drawAll, false)) {
        arranging = true;
        while (static_cast<int>(children.size()) > itemCount) RemoveChildToPool(children.back().Get());
        while (static_cast<int>(children.size()) < itemCount)
            if (!AddItemFromPool(kind ? kind(static_cast<int>(children.size())) : "")) break;
        arranging = false;
        for (int i = 0; i < static_cast<int>(children.size()) && draw; ++i) {
            Ref<Object> item = children[static_cast<size_t>(i)];
            draw(i, static_cast<Component&>(*item));
            ShowSelection(i);
        }
    }
    Arrange();
}

void List::OnChildLooksChanged() {
    if (arranging) return;
    pending = true;
    Redraw();
}

void List::Rearrange() {
    if (arranging || isVirtual) return;
    if (!drawAll) itemCount = static_cast<int>(children.size());
    pending = true;
    Redraw();
}

Vec2 List::ItemSize() const {
    if (itemSize.x > 0) return itemSize;
    auto* self = const_cast<List*>(this);
    if (Ref<Component> measured = self->GetFromPool(kind && itemCount > 0 ? kind(0) : "")) {
        itemSize = measured->Size();
        self->pool[measured->ResourceUrl()].push_back(measured);
    }
    return itemSize.x > 0 ? itemSize : Vec2{100, 100};
}

int List::PerLine() const {
    if (layout == ListLayout::Column || layout == ListLayout::Row) return 1;
    if (columns > 0) return columns;
    Vec2 one = children.empty() ? ItemSize() : children.front()->Size();
    bool down = layout == ListLayout::FlowVertical;
    float room = down ? Height() + gap.y : Width() + gap.x, step = down ? one.y + gap.y : one.x + gap.x;
    return std::max(1, static_cast<int>((room + 0.5f) / std::max(step, 1.f)));
}

void List::Arrange() {
    arranging = true;
    bool across = layout == ListLayout::Row || layout == ListLayout::FlowVertical;
    int perLine = PerLine(), inLine = 0;
    float line = 0, along = 0, thick = 0;
    Vec2 end;
    for (const auto& child : std::vector(children)) {
        if (fold && !child->Visible()) continue;
        if (inLine == perLine) line += thick + (across ? gap.x : gap.y), along = thick = 0, inLine = 0;
        if (layout == ListLayout::Column) {
            child->SetTopLeft(child->TopLeft().x, line);
        } else if (layout == ListLayout::Row) {
            child->SetTopLeft(line, child->TopLeft().y);
        } else if (across) {
            child->SetTopLeft(line, along);
        } else {
            child->SetTopLeft(along, line);
        }
        end = {std::max(end.x, child->TopLeft().x + child->Width()), std::max(end.y, child->TopLeft().y + child->Height())};
        along += across ? child->Height() + gap.y : child->Width() + gap.x;
        thick = std::max(thick, across ? child->Width() : child->Height());
        ++inLine;
    }
    arranging = false;
    if (scroll) scroll->SetContentSize(end);
}

float List::LineLength(int line) const {
    auto known = lengths.find(line);
    if (known != lengths.end()) return known->second;
    return Across() ? ItemSize().x : ItemSize().y;
}

float List::LineStart(int line) const {
    float usual = Across() ? ItemSize().x : ItemSize().y, step = usual + (Across() ? gap.x : gap.y);
    float start = static_cast<float>(line) * step;
    for (auto known = lengths.begin(); known != lengths.end() && known->first < line; ++known) start += known->second - usual;
    return start;
}

Rect List::ItemArea(int index) const {
    int perLine = PerLine(), line = index / perLine, place = index % perLine;
    Vec2 one = ItemSize();
    float start = LineStart(line), length = LineLength(line);
    if (Across()) return {start, static_cast<float>(place) * (one.y + gap.y), length, one.y};
    return {static_cast<float>(place) * (one.x + gap.x), start, one.x, length};
}

void List::ShowVisible(bool all) {
    if (arranging) return;
    arranging = true;
    int perLine = PerLine(), lineCount = (itemCount + perLine - 1) / perLine;
    float view = Across() ? Width() : Height();
    // Items may turn out longer when they have been drawn; then there is room for fewer or more of them.
    for (int round = 0; round < 4; ++round) {
        float total = lineCount > 0 ? LineStart(lineCount - 1) + LineLength(lineCount - 1) : 0;
        if (scroll) scroll->SetContentSize(Across() ? Vec2{total, Height()} : Vec2{Width(), total});
        float from = scroll ? (Across() ? scroll->Position().x : scroll->Position().y) : 0;
        // Estimate, then correct by the lines that differ.
        float step = (Across() ? ItemSize().x + gap.x : ItemSize().y + gap.y);
        int first = lengths.empty() ? static_cast<int>(from / std::max(step, 1.f)) : 0;
        if (!lengths.empty()) {
            int low = 0, high = std::max(lineCount - 1, 0);
            while (low < high) {
                int middle = (low + high + 1) / 2;
                LineStart(middle) <= from ? low = middle : high = middle - 1;
            }
            first = low;
        }
        first = std::clamp(first, 0, std::max(lineCount - 1, 0));
        int last = first;
        float at = LineStart(first);
        while (last < lineCount && at < from + view) at += LineLength(last++) + (Across() ? gap.x : gap.y);

        int begin = first * perLine, end = std::min(last * perLine, itemCount);
        std::vector<Ref<Object>> kept(static_cast<size_t>(std::max(end - begin, 0)));
        for (size_t i = 0; i < children.size(); ++i) {
            int index = firstItem + static_cast<int>(i);
            if (index >= begin && index < end && (!kind || children[i]->ResourceUrl() == kind(index)))
                kept[static_cast<size_t>(index - begin)] = children[i];
        }
        for (const auto& child : std::vector(children))
            if (std::ranges::find(kept, child) == kept.end()) RemoveChildToPool(child.Get());
        std::vector<int> fresh;
        for (int index = begin; index < end; ++index) {
            auto& item = kept[static_cast<size_t>(index - begin)];
            if (!item) {
                item = GetFromPool(kind ? kind(index) : "");
                if (!item) break;
                AddChild(item);
                fresh.push_back(index);
            } else if (all) {
                fresh.push_back(index);
            }
        }
        std::erase(kept, nullptr);
        for (size_t i = 0; i < kept.size(); ++i) children[i] = kept[i];
        firstItem = begin;
        all = false;
        for (int index : fresh) {
            auto place = static_cast<size_t>(index - firstItem);
            if (place >= children.size()) break;
            Ref<Object> item = children[place];
            if (draw) draw(index, static_cast<Component&>(*item));
            ShowSelection(index);
        }
        bool resized = false;
        float grewAbove = 0;
        for (size_t i = 0; i < children.size(); ++i) {
            int index = firstItem + static_cast<int>(i);
            float length = Across() ? children[i]->Width() : children[i]->Height();
            if (perLine == 1 && std::abs(length - LineLength(index)) > 0.1f) {
                if (LineStart(index) < from) grewAbove += length - LineLength(index);
                lengths[index] = length;
                resized = true;
            }
            Rect area = ItemArea(index);
            bool keepsX = layout == ListLayout::Column, keepsY = layout == ListLayout::Row;
            children[i]->SetTopLeft(keepsX ? children[i]->TopLeft().x : area.x, keepsY ? children[i]->TopLeft().y : area.y);
        }
        if (!resized) break;
        if (scroll) scroll->ContentGrewAbove(Across() ? Vec2{grewAbove, 0} : Vec2{0, grewAbove});
    }
    arranging = false;
}

void List::OnSizeChanged() {
    Component::OnSizeChanged();
    if (isVirtual) {
        pending = true;
    } else {
        Rearrange();
    }
}

void List::Scrolled() {
    // At once: what is read right after a scroll belongs to the rows now in view.
    if (isVirtual && !pending && !arranging) ShowVisible(false);
}

int List::ItemIndexToChildIndex(int index) const {
    Children();
    if (!isVirtual) return index;
    int child = index - firstItem;
    return child >= 0 && child < static_cast<int>(children.size()) ? child : -1;
}

int List::ChildIndexToItemIndex(int index) const {
    Children();
    return isVirtual ? firstItem + index : index;
}

Component* List::ItemAt(int index) const {
    return static_cast<Component*>(GetChildAt(ItemIndexToChildIndex(index)));
}

int List::SelectedIndex() const {
    return selected.empty() ? -1 : *selected.begin();
}

void List::ShowSelection(int index) {
    int child = isVirtual ? index - firstItem : index;
    if (selection == Selection::None || child < 0 || child >= static_cast<int>(children.size())) return;
    if (auto* button = dynamic_cast<Button*>(children[static_cast<size_t>(child)].Get()))
        if (button->Mode() != ButtonMode::Plain) button->SetSelected(selected.contains(index));
}

void List::SetSelectedIndex(int index) {
    ClearSelection();
    if (index >= 0 && index < ItemCount()) AddSelection(index);
}

void List::AddSelection(int index, bool scrollToView) {
    if (selection == Selection::None || index < 0) return;
    if (selection == Selection::Single) ClearSelection();
    selected.insert(index);
    Children();
    ShowSelection(index);
    if (scrollToView) ScrollToView(index);
}

void List::RemoveSelection(int index) {
    if (selected.erase(index)) ShowSelection(index);
}

void List::ClearSelection() {
    Children();
    for (int index : std::exchange(selected, {})) ShowSelection(index);
}

bool List::TakeTap(Object* child) {
    int place = child ? ChildIndex(child) : -1;
    if (place < 0) return false;
    int index = ChildIndexToItemIndex(place);
    if (selection == Selection::Multiple && selected.contains(index)) {
        RemoveSelection(index);
    } else {
        AddSelection(index);
    }
    return false;
}

void List::ItemTapped(Object* child) {
    int place = ChildIndex(child);
    if (place < 0) return;
    if (scrollToTapped) ScrollToView(ChildIndexToItemIndex(place), true);
    Emit(UIEvent::ClickItem, child, {}, child);
}

void List::ScrollToView(int index, bool animated, bool first) {
    Children();
    if (!scroll || index < 0 || index >= ItemCount()) return;
    if (isVirtual) {
        scroll->ScrollToView(ItemArea(index), animated, first);
        // It may have turned out longer when it came into view.
        if (!animated) scroll->ScrollToView(ItemArea(index), false, first);
    } else if (Object* child = GetChildAt(index)) {
        scroll->ScrollToView({child->TopLeft().x, child->TopLeft().y, child->Width(), child->Height()}, animated, first);
    }
}

void List::ResizeToFit(int items, float least) {
    int count = items < 0 ? ItemCount() : std::min(items, ItemCount());
    float needed = 0;
    if (count > 0) {
        if (isVirtual) {
            int last = (count - 1) / PerLine();
            needed = LineStart(last) + LineLength(last);
        } else {
            DrawPending();
            Object* last = GetChildAt(count - 1);
            needed = Across() ? last->TopLeft().x + last->Width() : last->TopLeft().y + last->Height();
        }
    }
    needed = std::max(needed, least);
    Across() ? SetWidth(needed) : SetHeight(needed);
}

}  // namespace Orvane

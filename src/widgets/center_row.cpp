/*
 * Places list items and loose parts in the middle of a given room. A list gets the width its rows
 * need, is moved to the centre, and then has an unfinished last row shifted, in that order, since
 * the shift counts rows and columns after the width is set. Loose parts are measured first, then
 * set side by side.
 */
#include "widgets/center_row.h"

#include <algorithm>
#include <any>
#include <cmath>
#include <vector>

#include "toolkit/list.h"
#include "toolkit/text_field.h"

namespace Orvane {

namespace {

void CenterLastRow(List& list) {
    if (list.GetLayout() != ListLayout::FlowHorizontal) return;
    // The empty places of the last row: 5 items in 2 rows of 3 leave 1, so with a width of 100 and
    // a gap of 10 the last two move right by floor(1 * 110 / 2) = 55. A full last row gives no
    // remainder and stays.
    int free = list.LineCount() * list.ColumnCount() - list.ChildCount();
    const auto& items = list.Children();  // they stand in their places now
    for (size_t i = items.size() - items.size() % static_cast<size_t>(list.ColumnCount()); i < items.size(); ++i)
        items[i]->SetX(items[i]->X() + std::floor(static_cast<float>(free) * (items[i]->Width() + list.ColumnGap()) / 2));
}

/// All that shows of it, its texts as wide as their words.
struct Line {
    Line(const Component& parent, std::initializer_list<const char*> parts, float room, float space)
        : room(room), needed(-space), space(space) {
        for (const char* name : parts) {
            Ref<Object> part = parent.Get(name);
            auto* text = dynamic_cast<TextField*>(part.Get());
            if (!part->Visible() || (text && text->Text().empty())) continue;
            if (text) {
                text->SetWidth(room);
                text->SetWidth(std::ceil(text->TextSize().x) + 2);
            }
            needed += part->Width() + space;
            shown.push_back(part);
        }
    }

    void Stand(float x) {
        // Words that are too long become smaller by themselves.
        float scale = std::min(room / needed, 1.f);
        for (const Ref<Object>& part : shown) {
            if (dynamic_cast<TextField*>(part.Get())) part->SetWidth(part->Width() * scale);
            part->SetX(x);
            x += part->Width() + space * scale;
        }
    }

    float room, needed, space;
    std::vector<Ref<Object>> shown;
};

}  // namespace

void CenterRow(List& list, float left, float room) {
    float needed = -list.ColumnGap();
    for (const Ref<Object>& item : list.Children()) needed += item->Width() + list.ColumnGap();
    if (needed > room && list.GetLayout() == ListLayout::FlowHorizontal) {
        float one = list.Children().front()->Width() + list.ColumnGap(),
              perRow = std::max(std::floor((room + list.ColumnGap()) / one), 1.f);
        auto count = static_cast<float>(list.ChildCount());
        // Evens out the rows: 5 items of width 100 with a gap of 10 need 540. A room of 450 holds
        // 4 to a row, which makes 2 rows, so ceil(5 / 2) = 3 columns and a width of 320, instead
        // of 4 above 1.
        needed = std::ceil(count / std::ceil(count / perRow)) * one - list.ColumnGap();
    }
    // An empty list needs less than nothing and gets 1. The room must be at least 1 too, or the
    // clamp has no valid range.
    list.SetWidth(std::clamp(needed, 1.f, room));
    list.SetX(left + std::floor((room - list.Width()) / 2));
    CenterLastRow(list);
}

void CenterRow(List& list) {
    // Centring overwrites x and width, so the first call keeps them; otherwise the room would
    // shrink from call to call. The list's data must hold nothing but this Vec2, or the cast
    // throws.
    if (!list.data.has_value()) list.data = Vec2{list.X(), list.Width()};
    auto place = std::any_cast<Vec2>(list.data);
    CenterRow(list, place.x, place.y);
}

void CenterLine(const Component& parent, std::initializer_list<const char*> parts, float left, float room, float space) {
    Line line(parent, parts, room, space);
    line.Stand(left + std::max(std::floor((room - line.needed) / 2), 0.f));
}

void LineUp(const Component& parent, std::initializer_list<const char*> parts, float left, float room, float space) {
    Line(parent, parts, room, space).Stand(left);
}

}  // namespace Orvane

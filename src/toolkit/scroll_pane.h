#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "platform/routine.h"
#include "toolkit/component.h"

namespace Orvane {

/// Lets a component's content be larger than its window. Positions are pixels from the content's start.
class ScrollPane {
public:
    ScrollPane(Component& owner, const nlohmann::json& settings);
    static constexpr std::string_view keys[] = {"way", "touch", "bars", "paged"};

    Vec2 Position() const { return position; }
    void SetPosition(Vec2 wanted, bool animated = false);
    void SetPosX(float x, bool animated = false) { SetPosition({x, position.y}, animated); }
    void SetPosY(float y, bool animated = false) { SetPosition({position.x, y}, animated); }
    /// As a part of the way, 0 to 1.
    float PercX() const;
    float PercY() const;
    void SetPercX(float part, bool animated = false) { SetPosX(part * MaxPosition().x, animated); }
    void SetPercY(float part, bool animated = false) { SetPosY(part * MaxPosition().y, animated); }
    void ScrollTop(bool animated = false) { SetPosY(0, animated); }
    void ScrollBottom(bool animated = false);
    /// To its beginning, for content that is only about to come: nothing of the old one is drawn for it.
    void Rewind();
    /// As little as needed, or so that it stands first.
    void ScrollToView(const Rect& part, bool animated = false, bool first = false);
    void ScrollToView(Object& child, bool animated = false, bool first = false);
    bool IsBottomMost() const { return position.y >= MaxPosition().y - 0.5f; }
    bool IsRightMost() const { return position.x >= MaxPosition().x - 0.5f; }

    Vec2 ViewSize() const { return owner.Size(); }
    /// As far as the visible children reach, unless a list says it.
    Vec2 ContentSize() const;
    void SetContentSize(Vec2 size);
    /// What lies above has grown by so much: the player goes on seeing the same.
    void ContentGrewAbove(Vec2 by) { position = position + by; }
    Rect ViewArea() const { return {0, 0, owner.Width(), owner.Height()}; }
    Vec2 Offset() const { return {-position.x, -position.y}; }
    void ViewChanged();
    /// The player's finger moves it.
    void SetTouchEffect(bool value) { touchEffect = value; }
    bool Horizontal() const { return horizontal; }
    bool Vertical() const { return vertical; }

    /// The stage hands a finger over once it has moved far enough in a way that scrolls.
    bool Wants(Vec2 way) const;
    void DragBegin();
    /// A finger that comes down on moving content holds it, and presses nothing.
    bool Catch();
    void Drag(Vec2 by, double now);
    void DragEnd(double now);
    void Wheel(float amount);

    void DrawBars(Canvas& canvas, const DrawState& state) const;

private:
    Vec2 MaxPosition() const;
    Vec2 Bounded(Vec2 wanted) const;
    /// True when it moved.
    bool MoveTo(Vec2 wanted);
    Routine Glide();
    /// One that has moved nothing tells nobody.
    void End();
    void SettleOn(Vec2 wanted, float seconds);
    Vec2 Snapped(Vec2 wanted) const;

    Component& owner;
    Vec2 position, speed, dragFrom;
    std::optional<Vec2> content;  ///< as a list has said it
    double lastDrag = 0;
    bool horizontal = false, vertical = true, touchEffect = true, bars = true;
    bool paged = false, dragging = false, moved = false;
    Routines routines;
    RoutineHandle gliding;
    Ref<Tween> settling;
};

}  // namespace Orvane

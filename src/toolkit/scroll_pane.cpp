/*
 * Keeps the position of a component's content and moves it by finger, wheel, tween or call. These
 * ways go through MoveTo, which tells the owner and notes in moved that something has happened;
 * End turns that note into one ScrollEnd. A finger goes through DragBegin, Drag and DragEnd, then
 * either SettleOn turns to a page or Glide runs the speed out and leaves the way back from beyond
 * an end to SettleOn. Gliding, settling and dragging share position and speed, so a new movement
 * stops the earlier ones first.
 */
#include "toolkit/scroll_pane.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/clock.h"

namespace Orvane {

ScrollPane::ScrollPane(Component& owner, const nlohmann::json& settings) : owner(owner) {
    // "vertical", "horizontal", "both", or an object with more
    std::string way = settings.is_object() ? settings.value("way", "vertical") : settings.get<std::string>();
    // Each way is ruled out only by the name of the other, so "both" leaves the two on.
    horizontal = way != "vertical";
    vertical = way != "horizontal";
    if (settings.is_object()) {
        touchEffect = settings.value("touch", true);
        bars = settings.value("bars", true);
        paged = settings.value("paged", false);
    }
}

Vec2 ScrollPane::ContentSize() const {
    if (content) return *content;
    Vec2 end;
    for (const auto& child : owner.children) {
        if (!child->Shown()) continue;
        Vec2 corner = child->TopLeft();
        end = {std::max(end.x, corner.x + child->Width()), std::max(end.y, corner.y + child->Height())};
    }
    return end;
}

// Content 500 high in a window of 300 can move by 200; a way that doesn't scroll stays at 0.
Vec2 ScrollPane::MaxPosition() const {
    Vec2 size = ContentSize();
    return {horizontal ? std::max(0.f, size.x - owner.Width()) : 0, vertical ? std::max(0.f, size.y - owner.Height()) : 0};
}

Vec2 ScrollPane::Bounded(Vec2 wanted) const {
    Vec2 most = MaxPosition();
    return {std::clamp(wanted.x, 0.f, most.x), std::clamp(wanted.y, 0.f, most.y)};
}

float ScrollPane::PercX() const {
    return MaxPosition().x > 0 ? position.x / MaxPosition().x : 0;
}

float ScrollPane::PercY() const {
    return MaxPosition().y > 0 ? position.y / MaxPosition().y : 0;
}

// Doesn't limit the position, as Drag and Glide may pass the ends; other callers use Bounded
// first. The position is set before the calls, so handlers already read the new one.
bool ScrollPane::MoveTo(Vec2 wanted) {
    if (wanted == position || owner.IsDisposed()) return false;
    position = wanted;
    moved = true;
    Object::Redraw();
    owner.Scrolled();
    owner.Emit(UIEvent::Scroll);
    return true;
}

void ScrollPane::SetPosition(Vec2 wanted, bool animated) {
    // A glide or tween left running would overwrite the new position in a later frame.
    gliding.Stop();
    if (settling) settling->Kill();
    moved = false;
    wanted = Bounded(wanted);
    if (wanted == position) return;
    if (animated) return SettleOn(wanted, 0.3f);
    MoveTo(wanted);
}

void ScrollPane::ScrollBottom(bool animated) {
    // The loop below ends after 8 more tries, even if the content grows with each of them. An
    // animated way catches up when SettleOn completes.
    SetPosY(MaxPosition().y, animated);
    // Items that come into view may turn out longer than expected, and the way with them.
    for (int more = 0; more < 8 && !animated && !IsBottomMost(); ++more) SetPosY(MaxPosition().y);
}

void ScrollPane::Rewind() {
    gliding.Stop();
    if (settling) settling->Kill();
    moved = false;
    // Unlike MoveTo this leaves out owner.Scrolled().
    if (std::exchange(position, {}) == Vec2()) return;
    Object::Redraw();
    owner.Emit(UIEvent::Scroll);
}

void ScrollPane::SettleOn(Vec2 wanted, float seconds) {
    bool toEnd = wanted == MaxPosition();
    settling = Tweens::FromTo<Vec2>(position, wanted, seconds, [this](Vec2 at) { MoveTo(at); });
    settling->For(&owner).RealTime().OnComplete([this, toEnd] {
        // Handlers of Scroll run before End does, and the owner has to last through both.
        Ref<Object> keep = &owner;
        // The end may have moved on while rows came into view.
        if (toEnd) MoveTo(MaxPosition());
        End();
    });
}

void ScrollPane::End() {
    // Cleared before the event, so an End called from a handler stays silent.
    if (std::exchange(moved, false)) owner.Emit(UIEvent::ScrollEnd);
}

void ScrollPane::ScrollToView(const Rect& part, bool animated, bool first) {
    Vec2 wanted = position;
    auto fit = [&](float& at, float start, float length, float view) {
        // With a view of 100 at 50, a part from 180 to 210 moves it to 110, just far enough. A
        // part longer than the view shows its start.
        if (first || start < at || length > view) {
            at = start;
        } else if (start + length > at + view) {
            at = start + length - view;
        }
    };
    if (horizontal) fit(wanted.x, part.x, part.width, owner.Width());
    if (vertical) fit(wanted.y, part.y, part.height, owner.Height());
    SetPosition(wanted, animated);
}

void ScrollPane::ScrollToView(Object& child, bool animated, bool first) {
    // Taking Offset away adds the position: a corner seen at 20 with the content moved by 100 lies
    // at 120.
    Vec2 corner = owner.FromOther(child, {}) - Offset();
    ScrollToView(Rect{corner.x, corner.y, child.Width(), child.Height()}, animated, first);
}

void ScrollPane::SetContentSize(Vec2 size) {
    if (content == size) return;
    content = size;
    ViewChanged();
}

void ScrollPane::ViewChanged() {
    // A finger, glide or tween under way isn't interrupted by a new size.
    if (!dragging && !gliding.Running() && !(settling && settling->IsPlaying())) MoveTo(Bounded(position));
}

bool ScrollPane::Wants(Vec2 way) const {
    if (!touchEffect) return false;
    // With both ways on, the finger's direction doesn't matter. Otherwise the larger part of its
    // way decides, and a tie counts as vertical.
    if (horizontal && vertical) return MaxPosition() != Vec2();
    bool across = std::abs(way.x) > std::abs(way.y);
    return (across && horizontal && MaxPosition().x > 0) || (!across && vertical && MaxPosition().y > 0);
}

bool ScrollPane::Catch() {
    constexpr float fast = 100;
    if (!touchEffect || !gliding.Running() || std::hypot(speed.x, speed.y) < fast) return false;
    DragBegin();
    // DragBegin has cleared this, but the glide did move the content, so a finger that only holds
    // it still leads to a ScrollEnd.
    moved = true;
    return true;
}

void ScrollPane::DragBegin() {
    moved = false;
    gliding.Stop();
    if (settling) settling->Kill();
    speed = {};
    dragging = true;
    lastDrag = Clock::UnscaledNow();
    dragFrom = position;
}

void ScrollPane::Drag(Vec2 by, double now) {
    // Beyond the ends the content follows only half the way.
    Vec2 most = MaxPosition(), wanted = position - Vec2{horizontal ? by.x : 0, vertical ? by.y : 0};
    // At position 0 a pull of 10 beyond the start gives -5.
    auto soften = [](float at, float from, float end) { return at < 0 || at > end ? from + (at - from) / 2 : at; };
    wanted = {soften(wanted.x, position.x, most.x), soften(wanted.y, position.y, most.y)};
    // Two events at the same time would otherwise divide by zero.
    double passed = std::max(now - lastDrag, 0.001);
    lastDrag = now;
    // Smooths uneven events: from rest, 10 pixels in 0.02 seconds give 300 a second instead of
    // 500. It has to come before MoveTo, which changes position.
    speed = speed * 0.4f + (wanted - position) * static_cast<float>(0.6 / passed);
    MoveTo(wanted);
}

Vec2 ScrollPane::Snapped(Vec2 wanted) const {
    if (!paged) return wanted;
    // With pages of 300, 460 goes to 600; a size of 0 leaves it as it is.
    auto page = [](float at, float size) { return size > 0 ? std::round(at / size) * size : at; };
    return {page(wanted.x, owner.Width()), page(wanted.y, owner.Height())};
}

void ScrollPane::DragEnd(double now) {
    dragging = false;
    // A finger that rested before it was lifted throws nothing.
    if (now - lastDrag > 0.1) speed = {};
    // With pages of 300, a drag from 300 to 420 at speed 2000 aims at 820, which snaps to 900 and
    // is held to 600.
    if (paged) {
        // However quick the finger was, it turns one page.
        Vec2 least = Snapped(dragFrom) - ViewSize(), most = Snapped(dragFrom) + ViewSize(), wanted = Snapped(position + speed * 0.2f);
        return SettleOn(Bounded({std::clamp(wanted.x, least.x, most.x), std::clamp(wanted.y, least.y, most.y)}), 0.3f);
    }
    gliding = routines.Start(Glide());
}

Routine ScrollPane::Glide() {
    while (std::hypot(speed.x, speed.y) > 20 && Bounded(position) == position) {
        Vec2 by = speed * Clock::UnscaledDelta();
        // The power of the frame's time makes the slowing independent of the frame rate: 5% of the
        // speed is left after a second.
        speed = speed * std::pow(0.05f, Clock::UnscaledDelta());
        // A handler may drop this pane. Then the routine ends here.
        MoveTo(position + by);
        co_await NextFrame();
    }
    if (Bounded(position) != position) {
        // Its tween calls End when it completes, so End isn't called here too.
        SettleOn(Bounded(position), 0.25f);
    } else {
        End();
    }
}

void ScrollPane::Wheel(float amount) {
    Vec2 by = vertical ? Vec2{0, amount * 60} : Vec2{amount * 60, 0};
    SetPosition(position - by);
    // SetPosition has cleared moved, so a wheel turned at the end of the way reports nothing.
    End();
}

void ScrollPane::DrawBars(Canvas& canvas, const DrawState& state) const {
    if (!bars) return;
    Color color = Color{255, 255, 255, 90}.WithAlpha(state.alpha);
    Vec2 most = MaxPosition();
    if (vertical && most.y > 0) {
        // A window of 300 over content of 600 gets a bar of 150. The share is limited below
        // because a dragged position may lie beyond the ends.
        float length = std::max(24.f, owner.Height() * owner.Height() / (most.y + owner.Height()));
        canvas.Fill({owner.Width() - 4, std::clamp(PercY(), 0.f, 1.f) * (owner.Height() - length), 3, length}, state.transform, color);
    }
    if (horizontal && most.x > 0) {
        float length = std::max(24.f, owner.Width() * owner.Width() / (most.x + owner.Width()));
        canvas.Fill({std::clamp(PercX(), 0.f, 1.f) * (owner.Width() - length), owner.Height() - 4, length, 3}, state.transform, color);
    }
}

}  // namespace Orvane

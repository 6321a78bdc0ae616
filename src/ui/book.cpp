/*
 * Draws a page turn from one point, the lifted lower corner of the right page; a turn of the left
 * page is computed the same way and mirrored when drawn. While the page is held, OnUpdate brings
 * the corner to the finger; Release or Flip hands it to a tween. Both go through MoveCorner, which
 * keeps it where paper can reach, and DrawSelf derives the fold from it. After a fall the state
 * stays Falling until Close, so whoever hears of flipped or cancelled has to call that.
 */
#include "ui/book.h"

#include <cmath>

#include "platform/clock.h"

namespace Orvane {
namespace {

Vec2 Within(Vec2 point, Vec2 center, float radius) {
    Vec2 away = point - center;
    float length = std::hypot(away.x, away.y);
    return length <= radius ? point : center + away * (radius / length);
}

/// The line along which the page is folded. What lies beyond it has been lifted.
struct Fold {
    Vec2 middle, normal;

    // A signed distance, positive on the lifted side. It is right only while normal has length 1,
    // and Mirror depends on that too.
    float Beyond(Vec2 p) const { return (p.x - middle.x) * normal.x + (p.y - middle.y) * normal.y; }
    Vec2 Mirror(Vec2 p) const { return p - normal * (2 * Beyond(p)); }
    /// The part of an outline on one side.
    std::vector<Vec2> Cut(const std::vector<Vec2>& outline, bool lifted) const {
        std::vector<Vec2> part;
        for (size_t i = 0; i < outline.size(); ++i) {
            Vec2 from = outline[i], to = outline[(i + 1) % outline.size()];
            float a = Beyond(from) * (lifted ? 1.f : -1.f), b = Beyond(to) * (lifted ? 1.f : -1.f);
            if (a >= 0) part.push_back(from);
            // Where the edge crosses the fold: with 30 at one end and -10 at the other, 30 / 40 of
            // the way along.
            if ((a < 0) != (b < 0)) part.push_back(Lerp(from, to, a / (a - b)));
        }
        return part;
    }
};

}  // namespace

Book::Book() {
    name = "Book";
    // Nothing below takes a tap.
    OnTouchBegin([] {});
}

void Book::SetPicture(Page page, Ref<Texture> picture) {
    pictures[page] = std::move(picture);
    Redraw();
}

void Book::Close() {
    Tweens::KillOf(this);
    WantUpdate(false);
    state = State::Flat;
    pictures = {};
    Redraw();
}

void Book::Lift(bool newNext, Vec2 finger) {
    next = newNext;
    state = State::Held;
    corner = Size();
    Follow(finger);
    WantUpdate();
}

void Book::Follow(Vec2 finger) {
    // With a width of 800, a finger at 100 on the left page counts as 700.
    wanted = {next ? finger.x : Width() - finger.x, finger.y};
}

void Book::OnUpdate() {
    // The paper comes up to the finger quickly, but doesn't jump there.
    if (state == State::Held) MoveCorner(Lerp(corner, wanted, std::min(1.f, 12 * Clock::UnscaledDelta())));
}

void Book::MoveCorner(Vec2 to) {
    // Paper doesn't stretch: the corner keeps its distance from both ends of the spine.
    float half = Width() / 2;
    // With a half of 400 and a height of 300 the radii are 400 and 500: a corner pulled to 400,
    // 700 is let through by the first and brought to 400, 500 by the second.
    corner = Within(Within(to, {half, Height()}, half), {half, 0}, std::hypot(half, Height()));
    Redraw();
}

void Book::Release() {
    if (state != State::Held) return;
    bool over = corner.x < Width() / 2;
    Fall(over, flipSeconds / 2, 0);
}

void Book::Flip(bool newNext) {
    next = newNext;
    corner = Size();
    Fall(true, flipSeconds, Height() / 4);
}

void Book::Fall(bool over, float seconds, float height) {
    state = State::Falling;
    WantUpdate(false);
    Vec2 from = corner, to{over ? 0 : Width(), Height()};
    Tweens::Add(seconds, nullptr,
                [=, this](float t) {
                    // The sine is 0 at both ends and 1 halfway, so the corner rises by height in
                    // mid-turn and still lands on its goal.
                    MoveCorner(Lerp(from, to, t) - Vec2{0, height * std::sin(t * 3.14159265f)});
                })
        ->SetEase(Ease::InOutQuad)
        .For(this)
        .OnComplete([=, this] {
            Ref<Book> keep = this;
            if (const auto& ended = over ? flipped : cancelled) ended();
        });
}

void Book::DrawSelf(Canvas& canvas, const DrawState& drawn) {
    const Ref<Texture>& front = pictures[CurPage];
    const Ref<Texture>& target = pictures[next ? NextPage : PrePage];
    if (!front) return;
    float width = Width(), height = Height(), half = width / 2;
    auto side = [&](float x) { return next ? x : width - x; };
    Color tint = Color().WithAlpha(drawn.alpha);

    // The outline on the screen, and which place of the picture each point shows.
    auto paper = [&](const Ref<Texture>& picture, const std::vector<Vec2>& outline, auto place, auto shown, auto light) {
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;
        float across = picture ? static_cast<float>(picture->Width()) / width : 0,
              along = picture ? static_cast<float>(picture->Height()) / height : 0;
        for (Vec2 p : outline) {
            Vec2 at = place(p), seen = shown(p);
            vertices.push_back({{side(at.x), at.y}, {side(seen.x) * across, seen.y * along}, light(p)});
        }
        // A fan around the first point: 0 1 2 and 0 2 3 for four points. It fits because a
        // rectangle cut by a line stays convex.
        for (uint16_t i = 1; size_t(i) + 1 < vertices.size(); ++i) indices.insert(indices.end(), {0, i, static_cast<uint16_t>(i + 1)});
        canvas.Mesh(picture, vertices, indices, drawn.transform, tint, drawn.gray);
    };
    auto same = [](Vec2 p) { return p; };
    auto plain = [](Vec2) { return Color(); };
    auto whole = [&](const Ref<Texture>& picture) {
        Rect source{0, 0, static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
        canvas.Image(picture, source, Area(), drawn.transform, tint, drawn.gray);
    };

    Vec2 lifted = Size() - corner;
    float length = std::hypot(lifted.x, lifted.y);
    if (state == State::Flat || !target || length < 1) return whole(front);
    // The fold lies midway between the corner's resting place and where it is now: for 800 by 600
    // and a corner at 600, 600 it is the line x = 700.
    Fold fold{(Size() + corner) * 0.5f, lifted * (1 / length)};
    const std::vector<Vec2> page{{half, 0}, {width, 0}, {width, height}, {half, height}};

    // The order decides what covers what: the new picture at the bottom, then the shadow, the
    // other page, the part of this page that still lies flat, and the lifted part on top.
    whole(target);
    // A shadow on the new page, along the fold.
    Vec2 along = Vec2{-fold.normal.y, fold.normal.x} * (width + height), deep = fold.normal * std::min(80.f, length / 4);
    paper(nullptr, {fold.middle - along, fold.middle + along, fold.middle + along + deep, fold.middle - along + deep}, same, same,
          [&](Vec2 p) {
              return Color{0, 0, 0, static_cast<uint8_t>(fold.Beyond(p) > 1 ? 0 : 120)};
          });
    paper(front, {{0, 0}, {half, 0}, {half, height}, {0, height}}, same, same, plain);
    paper(front, fold.Cut(page, false), same, same, plain);
    paper(
        target, fold.Cut(page, true), [&](Vec2 p) { return fold.Mirror(p); },
        [&](Vec2 p) {
            // The back shows the new picture's other half: at a width of 800, the page's outer
            // edge shows 0 and the spine 400.
            return Vec2{width - p.x, p.y};
        },
        [&](Vec2 p) {
            // Darker where the paper bends, as long as it does.
            float bent = std::min(1.f, corner.x / half), light = 1 - 0.35f * bent * std::max(0.f, 1 - fold.Beyond(p) / 200);
            auto level = static_cast<uint8_t>(255 * light);
            return Color{level, level, level, 255};
        });
}

}  // namespace Orvane

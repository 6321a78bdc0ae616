/*
 * Plain value types for points, rectangles, colours and flat transforms, without shared state.
 * Rectangles have y growing downwards; their left and top edges belong to them, their right and
 * bottom edges don't. A transform carries points and rectangles from one space into another:
 * products chain from right to left, and the inverse leads back. The blends at the end don't limit
 * t, and only the one for colours clamps its result.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Orvane {

struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    bool operator==(const Vec2&) const = default;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
    bool operator==(const Vec3&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Bottom() const { return y + height; }
    bool Empty() const { return width <= 0 || height <= 0; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Bottom(); }
    // Rectangles that merely share an edge don't touch: 0 to 10 and 10 to 20 fail at 10 < 10.
    bool Touches(const Rect& o) const { return x < o.Right() && o.x < Right() && y < o.Bottom() && o.y < Bottom(); }
    // Without an overlap the size is held at 0 rather than negative: 0 to 10 with 20 to 30 gives
    // left 20, width 0.
    Rect Intersect(const Rect& o) const {
        float left = std::max(x, o.x), top = std::max(y, o.y);
        return {left, top, std::max(0.f, std::min(Right(), o.Right()) - left), std::max(0.f, std::min(Bottom(), o.Bottom()) - top)};
    }
    Rect Union(const Rect& o) const {
        // An empty rectangle adds nothing; otherwise a default one would stretch the result to the
        // point 0, 0.
        if (Empty()) return o;
        if (o.Empty()) return *this;
        float left = std::min(x, o.x), top = std::min(y, o.y);
        return {left, top, std::max(Right(), o.Right()) - left, std::max(Bottom(), o.Bottom()) - top};
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Color operator*(Color o) const {
        // 255 counts as one, so white leaves a colour unchanged; 127 is half the divisor and
        // rounds to the nearest value.
        auto mix = [](int p, int q) { return static_cast<uint8_t>((p * q + 127) / 255); };
        return {mix(r, o.r), mix(g, o.g), mix(b, o.b), mix(a, o.a)};
    }
    // Scales the alpha that is there instead of replacing it: 128 with 0.5 gives 64.
    Color WithAlpha(float alpha) const { return {r, g, b, static_cast<uint8_t>(std::clamp(alpha, 0.f, 1.f) * a + 0.5f)}; }
    bool operator==(const Color&) const = default;
};

/// A flat transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Affine Move(float x, float y) { return {1, 0, 0, 1, x, y}; }
    static Affine Scale(float x, float y) { return {x, 0, 0, y, 0, 0}; }
    static Affine Rotate(float degrees) {
        float radians = degrees * 3.14159265358979f / 180, s = std::sin(radians), k = std::cos(radians);
        // At 90 degrees the point (1, 0) goes to (0, 1), which is clockwise where y points down.
        return {k, s, -s, k, 0, 0};
    }

    /// First the right one, then this one.
    Affine operator*(const Affine& o) const {
        // The order counts: Move(10, 0) * Scale(2, 2) takes x = 3 to 16, the other way round to
        // 26.
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The opposite transform; a collapsed one (scale 0) gives points at 0.
    Affine Inverse() const {
        float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        float k = 1 / det;
        return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
    }
    /// The upright rectangle around the transformed one.
    Rect Bounds(const Rect& r) const {
        // All four corners are needed, since after a turn any of them can be the outermost.
        Vec2 p[4] = {*this * Vec2{r.x, r.y}, *this * Vec2{r.Right(), r.y}, *this * Vec2{r.x, r.Bottom()},
                     *this * Vec2{r.Right(), r.Bottom()}};
        float left = std::min({p[0].x, p[1].x, p[2].x, p[3].x}), right = std::max({p[0].x, p[1].x, p[2].x, p[3].x});
        float top = std::min({p[0].y, p[1].y, p[2].y, p[3].y}), bottom = std::max({p[0].y, p[1].y, p[2].y, p[3].y});
        return {left, top, right - left, bottom - top};
    }
    /// No turn and no mirror: rectangles stay upright rectangles.
    bool IsUpright() const { return b == 0 && c == 0 && a > 0 && d > 0; }
    bool operator==(const Affine&) const = default;
};

inline float Lerp(float from, float to, float t) {
    return from + (to - from) * t;
}
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) {
    return from + (to - from) * t;
}
inline Vec3 Lerp(Vec3 from, Vec3 to, float t) {
    return from + (to - from) * t;
}
inline Color Lerp(Color from, Color to, float t) {
    // The clamp comes before the conversion, because a t outside 0 to 1 can overshoot what a byte
    // holds. Halfway from 0 to 255 gives 128.
    auto mix = [t](uint8_t p, uint8_t q) { return static_cast<uint8_t>(std::clamp(p + (q - p) * t, 0.f, 255.f) + 0.5f); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace Orvane

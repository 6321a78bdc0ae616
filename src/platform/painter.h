#pragma once

#include <span>

#include "platform/canvas.h"

namespace Orvane {

struct PixelRect {
    int left = 0, top = 0, right = 0, bottom = 0;

    bool Empty() const { return left >= right || top >= bottom; }
    PixelRect Intersect(const PixelRect& o) const {
        return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
    PixelRect Union(const PixelRect& o) const {
        return {std::min(left, o.left), std::min(top, o.top), std::max(right, o.right), std::max(bottom, o.bottom)};
    }
    bool Holds(const PixelRect& o) const { return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom; }
    int64_t Area() const { return Empty() ? 0 : int64_t(right - left) * (bottom - top); }
};

/// Draws what was recorded into a picture that it keeps, and shows that in the window. Whoever does it, the processor or
/// the graphics card, players see the same.
class Painter {
public:
    virtual ~Painter() = default;

    /// Begins anew with a black picture of this size. The window stretches it to its own.
    virtual void Resize(int width, int height) = 0;
    /// Draws these areas anew. False when it can't, and another painter has to go on.
    virtual bool Show(const Canvas& canvas, std::span<const PixelRect> areas) = 0;
    /// A copy of what it shows. None when that is lost.
    virtual Ref<Texture> Capture() = 0;
    /// Draws something else into a picture of the same size, and doesn't show it. None when it can't.
    virtual Ref<Texture> Picture(const Canvas& canvas) = 0;
};

// What both painters take for true.

/// The pixels that a rectangle touches.
PixelRect Touched(const Rect& r);
/// The pixels whose centres lie inside.
PixelRect Inside(const Rect& r);
/// The part of a texture that is read for a source: its rim is as the pixel inside it.
PixelRect Readable(const Texture& texture, const Rect& source);
/// The command hides all that lies below it inside the area.
bool Covers(const Canvas::Command& command, const PixelRect& area);
/// So far does a blur reach, in pixels of a picture a quarter as large.
int BlurReach(float radius, int width, int height);

}  // namespace Orvane

#pragma once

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
    int64_t Area() const { return Empty() ? 0 : int64_t(right - left) * (bottom - top); }
};

/// Draws recorded commands into a picture in memory, on the processor.
class Painter {
public:
    Painter(uint32_t* pixels, int width, int height) : pixels(pixels), width(width), height(height) {}

    /// Only inside the area.
    void Draw(const Canvas& canvas, const Canvas::Command& command, const PixelRect& area);
    /// The command hides all that lies below it inside the area.
    static bool Covers(const Canvas::Command& command, const PixelRect& area);

private:
    uint32_t* Row(int y) { return pixels + static_cast<ptrdiff_t>(y) * width; }
    void DrawImage(const Canvas::Command& command, const PixelRect& area);
    void DrawFill(const Canvas::Command& command, const PixelRect& area);
    void DrawMesh(const Canvas& canvas, const Canvas::Command& command, const PixelRect& area);
    void Blur(int radius, const Focus& focus);

    uint32_t* pixels;
    int width, height;
};

/// Draws all that was recorded into a texture, over what it holds.
void Paint(const Canvas& canvas, Texture& target);

}  // namespace Orvane

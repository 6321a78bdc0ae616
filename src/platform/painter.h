#pragma once

#include <optional>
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
    int64_t Area() const { return Empty() ? 0 : int64_t(right - left) * (bottom - top); }
};

class Crew;

/// Draws what was recorded into a picture in memory, on the processor. The cores share the work by bands of the
/// picture; how it's shared, and which areas are drawn together, never shows.
class Painter {
public:
    Painter(Texture& picture, Crew& crew) : picture(picture), crew(crew) {}

    /// Draws only inside the areas: over what they hold, or over a ground of one colour.
    void Draw(const Canvas& canvas, std::span<const PixelRect> areas, std::optional<uint32_t> ground = std::nullopt);

private:
    void DrawRun(const Canvas& canvas, size_t first, size_t end, std::span<const PixelRect> areas, std::optional<uint32_t> ground);
    void Blur(int radius, const Focus& focus);

    Texture& picture;
    Crew& crew;
};

/// Draws all that was recorded into a texture, over what it holds.
void Paint(const Canvas& canvas, Texture& target);

}  // namespace Orvane

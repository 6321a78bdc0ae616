/*
 * Turns rectangles with fractional edges into ranges of whole pixels, whose right and bottom lie
 * one past the last pixel.
 */
#include "platform/painter.h"

#include <cmath>

namespace Orvane {

PixelRect Touched(const Rect& r) {
    return {static_cast<int>(std::floor(r.x)), static_cast<int>(std::floor(r.y)), static_cast<int>(std::ceil(r.Right())),
            static_cast<int>(std::ceil(r.Bottom()))};
}

PixelRect Inside(const Rect& r) {
    // Centres lie at one half: an edge at 2.5 gives 2 and includes that pixel, one at 2.6 gives 3.
    // The small amount absorbs rounding errors.
    auto edge = [](float value) { return static_cast<int>(std::ceil(value - 0.5f - 1e-4f)); };
    return {edge(r.x), edge(r.y), edge(r.Right()), edge(r.Bottom())};
}

PixelRect Readable(const Texture& texture, const Rect& source) {
    PixelRect touched = Touched(source);
    // At least one pixel remains, even for a source outside the texture.
    int left = std::clamp(touched.left, 0, texture.Width() - 1), top = std::clamp(touched.top, 0, texture.Height() - 1);
    return {left, top, std::clamp(touched.right, left + 1, texture.Width()), std::clamp(touched.bottom, top + 1, texture.Height())};
}

bool Covers(const Canvas::Command& command, const PixelRect& area) {
    if (command.tint.a != 255 || command.blend != Blend::Normal || !command.transform.IsUpright()) return false;
    using Kind = Canvas::Command::Kind;
    if (command.kind == Kind::Image ? !command.texture->IsAlive() || !command.texture->IsOpaque() : command.kind != Kind::Fill)
        return false;
    return Inside(command.transform.Bounds(command.target)).Intersect(Touched(command.clip)).Holds(area);
}

int BlurReach(float radius, int width, int height) {
    // For 100 by 80 pixels a radius of 40 is cut to 20, which gives 5.
    return std::max(1, std::clamp(static_cast<int>(radius), 1, std::max(1, std::min(width, height) / 4)) / 4);
}

}  // namespace Orvane

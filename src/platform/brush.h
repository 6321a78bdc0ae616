#pragma once

#include "platform/painter.h"

namespace Orvane {

class Crew;

/// Draws what was recorded into a picture in memory, on the processor. The cores share the work by bands of the
/// picture; how it's shared, and which areas are drawn together, never shows.
class Brush {
public:
    Brush(Texture& picture, Crew& crew) : picture(picture), crew(crew) {}

    /// Draws some of the commands inside the areas: over what they hold, or over another picture of the same size.
    void Draw(const Canvas& canvas, std::span<const PixelRect> areas, size_t first, size_t end, const Texture* ground = nullptr);

private:
    void DrawRun(const Canvas& canvas, size_t first, size_t end, std::span<const PixelRect> areas, const Texture* ground);
    void Blur(float radius, const Focus& focus);

    Texture& picture;
    Crew& crew;
};

/// Draws all that was recorded into a texture, over what it holds.
void Paint(const Canvas& canvas, Texture& target);

}  // namespace Orvane

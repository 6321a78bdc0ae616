#pragma once

#include <optional>
#include <vector>

#include "platform/crew.h"
#include "platform/painter.h"

struct SDL_Window;

namespace Orvane {

/// Draws on the processor, and brings to the window only what changed.
class ProcessorPainter final : public Painter {
public:
    /// Without a window it only draws. `cores` is how many do; 0 means all.
    explicit ProcessorPainter(SDL_Window* window, int cores = 0);

    void Resize(int width, int height) override;
    bool Show(const Canvas& canvas, std::span<const PixelRect> areas) override;
    Ref<Texture> Capture() override;
    Ref<Texture> Picture(const Canvas& canvas) override;

private:
    Crew& Hands() { return crew ? *crew : Crew::All(); }
    void KeepGround(const Canvas& canvas, std::span<const PixelRect> areas);
    void Present(std::span<const PixelRect> areas);

    SDL_Window* window;
    std::optional<Crew> crew;  ///< its own, when it doesn't draw with all cores
    Ref<Texture> picture;

    /// What stands still below all that moves, as a battle's scenery does. It's drawn once, and copied from then on.
    Ref<Texture> ground;
    size_t grounded = 0;         ///< commands that it shows
    std::vector<uint64_t> last;  ///< the last frame's commands
    size_t steady = 0;           ///< so many have been the same for a while
    int64_t drawn = 0;           ///< pixels in that while
};

}  // namespace Orvane

#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/geometry.h"
#include "platform/ref.h"

struct SDL_Surface;

namespace Orvane {

/// A picture in memory, ready to draw. Disposing it frees the pixels; whoever still shows it then draws nothing.
class Texture final : public RefCounted {
public:
    /// None when the bytes are no picture.
    static Ref<Texture> FromFile(std::string_view encoded);
    /// 32-bit pixels, r g b a in this order, not premultiplied.
    static Ref<Texture> FromPixels(int width, int height, const uint8_t* rgba);

    int Width() const { return width; }
    int Height() const { return height; }
    bool IsAlive() const override { return surface != nullptr; }
    void Dispose();

    /// Replaces the pixels of a part, for movies and glyph pages.
    void Update(int x, int y, int partWidth, int partHeight, const uint8_t* rgba);
    /// Grows with each Update, so that the screen notices new pixels.
    uint32_t Version() const { return version; }
    SDL_Surface* Surface() const { return surface; }

private:
    Texture() = default;
    ~Texture() override;

    friend class Screen;
    SDL_Surface* surface = nullptr;
    int width = 0, height = 0;
    uint32_t version = 0;
    struct Device;
    std::shared_ptr<Device> device;  ///< the renderer's own copies (plain, gray), made on first use
};

}  // namespace Orvane

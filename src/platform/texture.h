#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane {

/// A picture in memory, ready to draw. Disposing it frees the pixels; whoever still shows it then draws nothing.
class Texture final : public RefCounted {
public:
    /// A few bytes can stand for a picture that fills the memory: larger ones are none.
    static constexpr int64_t mostPixels = 4096 * 4096;
    /// From a PNG or JPEG file's bytes. None when they are no picture.
    static Ref<Texture> FromFile(std::string_view encoded);
    /// 32-bit pixels, r g b a in this order, not premultiplied.
    static Ref<Texture> FromPixels(int width, int height, const uint8_t* rgba);
    static Ref<Texture> Blank(int width, int height);

    int Width() const { return width; }
    int Height() const { return height; }
    bool IsAlive() const override { return !pixels.empty(); }
    void Dispose();

    /// Replaces the pixels of a part, for movies and captures.
    void Update(int x, int y, int partWidth, int partHeight, const uint8_t* rgba);
    /// Another one after each change, and never that of an earlier texture, so that the screen notices new pixels.
    uint32_t Version() const { return version; }
    bool IsOpaque() const { return opaque; }

    /// Rows of premultiplied pixels, blue in the lowest byte, alpha in the highest.
    const uint32_t* Pixels() const { return pixels.data(); }
    /// For whoever draws into it; tells Changed afterwards.
    uint32_t* Pixels() { return pixels.data(); }
    void Changed() { version = ++lastVersion; }
    void SetOpaque(bool value) { opaque = value; }

private:
    Texture(int width, int height);
    ~Texture() override = default;

    std::vector<uint32_t> pixels;
    int width, height;
    uint32_t version = ++lastVersion;
    static inline uint32_t lastVersion = 0;
    bool opaque = false;
};

inline uint32_t Premultiplied(uint32_t r, uint32_t g, uint32_t b, uint32_t a) {
    auto scale = [a](uint32_t channel) { return (channel * a + 127) / 255; };
    return a << 24 | scale(r) << 16 | scale(g) << 8 | scale(b);
}

}  // namespace Orvane

#include "platform/texture.h"

#include <SDL_image.h>

#include <memory>

namespace Orvane {

Texture::Texture(int width, int height)
    : pixels(static_cast<size_t>(width) * static_cast<size_t>(height)), width(width), height(height) {}

Ref<Texture> Texture::Blank(int width, int height) {
    return width > 0 && height > 0 ? Ref<Texture>(new Texture(width, height)) : nullptr;
}

Ref<Texture> Texture::FromPixels(int width, int height, const uint8_t* rgba) {
    Ref<Texture> texture = Blank(width, height);
    if (texture) texture->Update(0, 0, width, height, rgba);
    return texture;
}

Ref<Texture> Texture::FromFile(std::string_view encoded) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    SDL_RWops* source = SDL_RWFromConstMem(encoded.data(), static_cast<int>(encoded.size()));
    Surface loaded(source ? IMG_Load_RW(source, 1) : nullptr, SDL_FreeSurface);
    if (!loaded) return nullptr;
    Surface plain(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!plain || plain->pitch != plain->w * 4) return nullptr;
    return FromPixels(plain->w, plain->h, static_cast<const uint8_t*>(plain->pixels));
}

void Texture::Dispose() {
    pixels = {};
    Changed();
}

void Texture::Update(int x, int y, int partWidth, int partHeight, const uint8_t* rgba) {
    if (!IsAlive() || x < 0 || y < 0 || x + partWidth > width || y + partHeight > height) return;
    bool solid = true;
    for (int row = 0; row < partHeight; ++row) {
        uint32_t* to = &pixels[static_cast<size_t>(y + row) * static_cast<size_t>(width) + static_cast<size_t>(x)];
        for (int i = 0; i < partWidth; ++i, rgba += 4) {
            to[i] = rgba[3] == 255 ? 0xff000000u | uint32_t(rgba[0]) << 16 | uint32_t(rgba[1]) << 8 | rgba[2]
                                   : Premultiplied(rgba[0], rgba[1], rgba[2], rgba[3]);
            solid &= rgba[3] == 255;
        }
    }
    opaque = solid && partWidth == width && partHeight == height;
    Changed();
}

}  // namespace Orvane

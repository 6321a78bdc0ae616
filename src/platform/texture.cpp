#include "platform/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>

namespace Orvane {
namespace {

int64_t Number(std::string_view file, size_t at, int bytes) {
    int64_t value = 0;
    for (int i = 0; i < bytes; ++i) value = value << 8 | static_cast<uint8_t>(file[at + static_cast<size_t>(i)]);
    return value;
}

/// The picture library waits forever for what a file that is cut off doesn't have.
bool IsWholePng(std::string_view file) {
    constexpr size_t frame = 12;  // a part's length, kind and checksum
    for (size_t at = 8, next = 0; at + frame <= file.size(); at = next) {
        next = at + frame + static_cast<size_t>(Number(file, at, 4));
        if (file.substr(at + 4, 4) == "IEND") return next <= file.size();
    }
    return false;
}

/// As the file's head says; 0 when it is neither PNG nor JPEG, or says something else first.
int64_t PixelsOf(std::string_view file) {
    auto number = [&](size_t at, int bytes) { return Number(file, at, bytes); };
    auto side = [&](size_t at) { return std::min<int64_t>(number(at, 4), int64_t(1) << 30); };
    if (file.starts_with("\x89PNG")) return file.size() >= 24 && file.substr(12, 4) == "IHDR" && IsWholePng(file) ? side(16) * side(20) : 0;
    if (!file.starts_with("\xff\xd8")) return 0;
    for (size_t at = 2; at + 9 <= file.size() && file[at] == '\xff';) {
        int64_t mark = number(at + 1, 1);
        if (mark == 0) return 0;  // no marker: decoders look for the next one, wherever that is
        bool fills = mark == 0xff, bare = mark == 0x01 || (mark >= 0xd0 && mark <= 0xd7);
        if (fills || bare) {
            at += fills ? 1 : 2;
            continue;
        }
        bool size = mark >= 0xc0 && mark <= 0xcf && mark != 0xc4 && mark != 0xc8 && mark != 0xcc;
        if (size) return number(at + 5, 2) * number(at + 7, 2);
        at += 2 + static_cast<size_t>(number(at + 2, 2));
    }
    return 0;
}

/// Of pixels with three bytes each.
Ref<Texture> Solid(const SDL_Surface& picture) {
    Ref<Texture> texture = Texture::Blank(picture.w, picture.h);
    if (!texture) return nullptr;
    uint32_t* to = texture->Pixels();
    for (int y = 0; y < picture.h; ++y) {
        const uint8_t* from = static_cast<const uint8_t*>(picture.pixels) + ptrdiff_t(y) * picture.pitch;
        for (int x = 0; x < picture.w; ++x, from += 3) *to++ = 0xff000000u | uint32_t(from[0]) << 16 | uint32_t(from[1]) << 8 | from[2];
    }
    texture->SetOpaque(true);
    return texture;
}

}  // namespace

Texture::Texture(int width, int height) : pixels(static_cast<size_t>(width) * static_cast<size_t>(height)), width(width), height(height) {}

Ref<Texture> Texture::Blank(int width, int height) {
    return width > 0 && height > 0 ? Ref<Texture>(new Texture(width, height)) : nullptr;
}

Ref<Texture> Texture::FromPixels(int width, int height, const uint8_t* rgba) {
    Ref<Texture> texture = Blank(width, height);
    if (texture) texture->Update(0, 0, width, height, rgba);
    return texture;
}

Ref<Texture> Texture::FromFile(std::string_view encoded) {
    if (int64_t pixels = PixelsOf(encoded); pixels <= 0 || pixels > mostPixels) return nullptr;
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    SDL_RWops* source = SDL_RWFromConstMem(encoded.data(), static_cast<int>(encoded.size()));
    // By the head that told the size; the library's own guess might take the file for something else, of any size.
    Surface loaded(!source ? nullptr : encoded[0] == '\x89' ? IMG_LoadPNG_RW(source) : IMG_LoadJPG_RW(source), SDL_FreeSurface);
    if (source) SDL_RWclose(source);
    if (!loaded) return nullptr;
    // Most have these pixels, or those of pictures without transparency. Large ones would take long to copy.
    if (loaded->format->format == SDL_PIXELFORMAT_RGB24 && !SDL_HasColorKey(loaded.get())) return Solid(*loaded);
    bool isPlain = loaded->format->format == SDL_PIXELFORMAT_RGBA32;
    Surface plain(isPlain ? loaded.release() : SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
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

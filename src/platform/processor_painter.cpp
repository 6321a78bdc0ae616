/*
 * Draws a canvas into a picture in memory and copies the changed areas to the window. Show first
 * brings `ground` up to date, then draws the remaining commands over it and presents the result.
 * `ground` must show exactly the first `grounded` commands of the canvas, which is why KeepGround
 * runs before the Brush. Resize creates both textures, so it has to come before any drawing.
 */
#include "platform/processor_painter.h"

#include <SDL.h>

#include <numeric>
#include <vector>

#include "platform/brush.h"

namespace Orvane {
namespace {

void Blacken(Texture& picture) {
    std::fill_n(picture.Pixels(), static_cast<size_t>(picture.Width()) * static_cast<size_t>(picture.Height()), 0xff000000);
}

/// Brings a part of the picture to a window of another size. Its edges are so chosen that they fall on whole pixels of
/// both where they can.
SDL_Rect Stretch(SDL_Surface* from, PixelRect area, SDL_Surface* to) {
    auto widen = [](int& low, int& high, int size, int target) {
        int step = size / std::gcd(size, target);
        // `step` is the shortest length that comes out whole on both sides: 1280 and 1920 share
        // 640, so it is 2. An area from 101 to 201 widens to 98 to 204 and lands on 147 to 306.
        // The spare margin covers neighbours that linear filtering mixes in. Above 64 the whole
        // length is taken.
        if (step > 64) step = size;
        low = std::max(0, (low / step - 1) * step);
        high = std::min(size, (high / step + 2) * step);
    };
    widen(area.left, area.right, from->w, to->w);
    widen(area.top, area.bottom, from->h, to->h);
    SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top};
    int left = area.left * to->w / from->w, top = area.top * to->h / from->h;
    SDL_Rect place{left, top, area.right * to->w / from->w - left, area.bottom * to->h / from->h - top};
    if (SDL_SoftStretchLinear(from, &part, to, &place) != 0) SDL_BlitScaled(from, &part, to, &place);
    return place;
}

}  // namespace

ProcessorPainter::ProcessorPainter(SDL_Window* window, int cores) : window(window) {
    if (cores > 0) crew.emplace(cores);
}

void ProcessorPainter::Resize(int width, int height) {
    picture = Texture::Blank(width, height);
    ground = Texture::Blank(width, height);
    Blacken(*ground);
    last.clear();
    grounded = steady = 0;
}

bool ProcessorPainter::Show(const Canvas& canvas, std::span<const PixelRect> areas) {
    KeepGround(canvas, areas);
    Brush(*picture, Hands()).Draw(canvas, areas, grounded, canvas.Commands().size(), ground.Get());
    Present(areas);
    return true;
}

void ProcessorPainter::KeepGround(const Canvas& canvas, std::span<const PixelRect> areas) {
    auto commands = canvas.Commands();
    // How many commands at the beginning equal the last frame's, by hash. What follows the first
    // difference counts as changed, since it is drawn on top of it.
    auto same = static_cast<size_t>(std::ranges::mismatch(commands, last, {}, &Canvas::Command::hash).in1 - commands.begin());
    last.clear();
    for (const auto& command : commands) last.push_back(command.hash);
    steady = std::min(steady, same);
    int64_t whole = int64_t(picture->Width()) * picture->Height();
    if (same < grounded) {
        Blacken(*ground);
        grounded = 0;
    }
    // It costs a frame, so it has to spare more than that.
    constexpr int frames = 8;
    for (const PixelRect& area : areas) drawn += area.Area();
    // At 1000 by 500 this waits for 4,000,000 pixels: eight full frames, or ten that change
    // 400,000 each. Only commands that stayed the same throughout are then added to `ground`, on
    // top of those it shows.
    if (drawn < frames * whole) return;
    if (steady > grounded) {
        PixelRect all{0, 0, picture->Width(), picture->Height()};
        Brush(*ground, Hands()).Draw(canvas, {&all, 1}, grounded, steady);
        grounded = steady;
    }
    drawn = 0;
    // Begins as high as it can; the coming frames lower it to what they share.
    steady = commands.size();
}

Ref<Texture> ProcessorPainter::Capture() {
    Ref<Texture> copy = Texture::Blank(picture->Width(), picture->Height());
    std::copy_n(picture->Pixels(), static_cast<size_t>(picture->Width()) * static_cast<size_t>(picture->Height()), copy->Pixels());
    copy->SetOpaque(true);
    return copy;
}

Ref<Texture> ProcessorPainter::Picture(const Canvas& canvas) {
    Ref<Texture> other = Texture::Blank(picture->Width(), picture->Height());
    Blacken(*other);
    PixelRect all{0, 0, other->Width(), other->Height()};
    // Starts from the first command and without `ground`, which belongs to the canvas last shown.
    Brush(*other, Hands()).Draw(canvas, {&all, 1}, 0, canvas.Commands().size());
    other->SetOpaque(true);
    return other;
}

void ProcessorPainter::Present(std::span<const PixelRect> areas) {
    SDL_Surface* surface = window ? SDL_GetWindowSurface(window) : nullptr;
    if (!surface) return;
    // Borrows the pixels without copying them, so `picture` must outlive it. The format ignores
    // alpha, so the blit copies and doesn't blend.
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> whole(
        SDL_CreateRGBSurfaceWithFormatFrom(picture->Pixels(), picture->Width(), picture->Height(), 32, picture->Width() * 4,
                                           SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    bool stretched = surface->w != picture->Width() || surface->h != picture->Height();
    std::vector<SDL_Rect> rects;
    for (const PixelRect& area : areas) {
        if (area.Empty()) continue;
        SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top}, to = part;
        if (stretched) {
            to = Stretch(whole.get(), area, surface);
        } else {
            SDL_BlitSurface(whole.get(), &part, surface, &to);
        }
        rects.push_back(to);
    }
    SDL_UpdateWindowSurfaceRects(window, rects.data(), static_cast<int>(rects.size()));
}

}  // namespace Orvane

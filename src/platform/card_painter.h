#pragma once

#include <memory>

#include "platform/painter.h"

struct SDL_Window;

namespace Orvane {

/// Draws on the graphics card, through OpenGL ES 2.
class CardPainter final : public Painter {
public:
    /// What a window needs to be drawn by a card: said before it's made, its flags.
    static uint32_t PrepareWindow();
    /// None when there is no card, or when the processor only plays one and nobody asked for that: its own painter is quicker.
    static std::unique_ptr<CardPainter> For(SDL_Window* window, bool evenPlayed);
    ~CardPainter() override;

    void Resize(int width, int height) override;
    bool Show(const Canvas& canvas, std::span<const PixelRect> areas) override;
    Ref<Texture> Capture() override;
    Ref<Texture> Picture(const Canvas& canvas) override;

private:
    class Card;

    explicit CardPainter(SDL_Window* window);
    /// Cards lose all they hold, when a telephone wakes up for instance. Then this gets another one.
    bool Find();
    bool Draw(const Canvas& canvas, std::span<const PixelRect> areas);

    SDL_Window* window;
    int width = 1, height = 1;
    std::unique_ptr<Card> card;
    bool whole = false;  ///< the card holds the last frame
};

}  // namespace Orvane

/*
 * Records drawings on one canvas, shows it through a screen drawn by the processor and one drawn
 * by the card, and compares the captured pictures. The later tests limit or watch the card through
 * SmallCard, to see how it makes room and how many calls a frame takes. The last one reads the
 * window itself, to check the stretching and how few pixels are drawn again.
 */
#include "platform/painter.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <array>
#include <functional>

#include "platform/font.h"
#include "support/log_capture.h"
#include "support/same_picture.h"
#include "support/small_card.h"

namespace Orvane {
namespace {

constexpr int width = 600, height = 400;

Ref<Texture> Picture(int wide, int high, bool solid) {
    Ref<Texture> picture = Texture::Blank(wide, high);
    for (int y = 0; y < high; ++y)
        for (int x = 0; x < wide; ++x) {
            // Spreads a position over the colour range: 60 of 120 gives 127.
            auto part = [](int value, int of) { return static_cast<uint32_t>(value * 255 / of); };
            // A soft picture is cut into blocks of 9 by 7; one in four along each row and column
            // of blocks is clear, and the others grow denser from left to right.
            uint32_t alpha = solid ? 255 : (x / 9 + y / 7) % 4 ? part(x, wide) : 0;
            picture->Pixels()[y * wide + x] = Premultiplied(part(x, wide), part(y, high), (x / 6 + y / 6) % 2 ? 220 : 40, alpha);
        }
    // The mark has to agree with the pixels, and it does: with solid set, each alpha above is 255.
    picture->SetOpaque(solid);
    return picture;
}

Rect All(const Ref<Texture>& t) {
    return {0, 0, static_cast<float>(t->Width()), static_cast<float>(t->Height())};
}

struct PainterTest : testing::Test {
    // A skip in SetUp keeps the test body from running, so no screen is created for the card.
    void SetUp() override {
#if __has_feature(thread_sanitizer)
        GTEST_SKIP() << "The card's driver knows nothing of this sanitizer.";
#endif
    }
};

struct Painters {
    Screen processor{{.width = width, .height = height, .hidden = true, .drawnBy = DrawnBy::Processor}};
    Screen card{{.width = width, .height = height, .hidden = true, .drawnBy = DrawnBy::Card}};
    Canvas canvas;

    Painters() { canvas.SetSize(width, height); }
    // Shows the same recording on both screens before either is captured, so a difference can only
    // come from the painters.
    void Compare(const std::string& name) {
        processor.Show(canvas);
        card.Show(canvas);
        EXPECT_TRUE(ShowTheSame(*card.Capture(), *processor.Capture(), name));
    }
};

/// Whatever a canvas can hold: both painters show the same.
TEST_F(PainterTest, TheCardDrawsWhatTheProcessorDraws) {
    Painters painters;
    Canvas& canvas = painters.canvas;
    Ref<Texture> solid = Picture(120, 90, true), soft = Picture(100, 80, false), large = Picture(1500, 700, false);
    Font::Register("SimHei", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2);

    struct Way {
        const char* name;
        Affine transform;
    };
    const Way ways[] = {{"as it is", Affine::Move(40, 30)},
                        {"between pixels", Affine::Move(40.4f, 30.7f)},
                        {"stretched", Affine::Move(20.3f, 10) * Affine::Scale(3.1f, 2.3f)},
                        {"shrunk", Affine::Move(90, 70) * Affine::Scale(0.31f, 0.4f)},
                        {"mirrored", Affine::Move(180, 40) * Affine::Scale(-1.5f, 1)},
                        {"turned", Affine::Move(80, 30) * Affine::Rotate(33) * Affine::Scale(1.3f, 0.8f)},
                        {"turned out of the picture", Affine::Move(150, 90) * Affine::Rotate(200) * Affine::Scale(4, 4)}};
    struct Look {
        Color tint;
        bool gray;
        Blend blend;
    };
    const Look looks[] = {{{}, false, Blend::Normal},
                          {{200, 90, 255, 170}, false, Blend::Normal},
                          {{}, true, Blend::Normal},
                          {{255, 200, 90, 200}, true, Blend::Normal},
                          {{255, 220, 200, 180}, false, Blend::Add},
                          {{90, 255, 120, 200}, false, Blend::Shape}};
    const Vertex corners[] = {{{0, 0}, {0, 0}, {}},
                              {{130, 20}, {100, 9}, {255, 0, 0, 255}},
                              {{110, 90}, {90, 80}, {0, 255, 90, 60}},
                              {{20, 100}, {5, 70}, {255, 255, 0, 255}}};
    // Two triangles that share the diagonal from corner 0 to corner 2.
    const uint16_t order[] = {0, 1, 2, 0, 2, 3};

    struct Thing {
        std::string name;
        std::function<void(const Affine&, const Look&)> draw;
    };
    auto image = [&](const Ref<Texture>& texture, Rect part) {
        // Texture and part are copied into the inner function, because it is called long after
        // these parameters have ended. The canvas outlives it and stays a reference.
        return [&, texture, part](const Affine& at, const Look& look) {
            canvas.Image(texture, part, {0, 0, 120, 90}, at, look.tint, look.gray, look.blend);
        };
    };
    const Thing things[] = {
        {"a picture", image(solid, All(solid))},
        {"a soft picture", image(soft, All(soft))},
        {"a part of a picture", image(soft, {10.5f, 8, 40, 33})},
        {"a large picture", image(large, {300, 200, 240, 180})},
        {"a colour",
         [&](const Affine& at, const Look& look) {
             // A fill takes the tint alone, so looks that differ in gray or blend draw the same
             // here.
             canvas.Fill({3, 5, 90, 60}, at, look.tint);
         }},
        {"triangles", [&](const Affine& at, const Look& look) { canvas.Mesh(soft, corners, order, at, look.tint, look.gray, look.blend); }},
        {"plain triangles",
         [&](const Affine& at, const Look& look) { canvas.Mesh(nullptr, corners, order, at, look.tint, look.gray, look.blend); }},
        {"letters", [&](const Affine& at, const Look& look) {
             float x = 0;
             for (char32_t letter : std::u32string_view(U"Ag英웅")) {
                 const Glyph& glyph = Font::Named("SimHei")->Get(letter, 40, 2);
                 // Each glyph is cut from its page and drawn at its own size; its offset moves it
                 // vertically, while x carries the sum of the advances before it.
                 canvas.Image(glyph.page, glyph.source, {x, glyph.offset.y, glyph.source.width, glyph.source.height}, at, look.tint,
                              look.gray, look.blend);
                 x += glyph.advance;
             }
         }}};
    // Eight things in seven ways, with and without a clip, make 112 comparisons, each of which
    // holds six looks.
    for (const Thing& thing : things)
        for (const Way& way : ways)
            for (bool clipped : {false, true}) {
                canvas.Clear();
                // A coloured ground with a picture on part of it gives the blends something to mix
                // with; on an empty canvas many mistakes would not show.
                canvas.Fill({0, 0, width, height}, {}, {60, 90, 120, 255});
                canvas.Image(solid, All(solid), {0, 0, 300, 200}, Affine::Move(90, 60));
                for (size_t i = 0; i < std::size(looks); ++i) {
                    // The looks stand in cells of 200 by 200, three to a row: look 4 begins at
                    // (200, 200). Two rows fill the canvas of 600 by 400.
                    float x = 200 * static_cast<float>(i % 3), y = 200 * static_cast<float>(i / 3);
                    // The clip has edges between pixels, for example from 30.5 to 150.5 in the
                    // first cell, so both painters must agree on edges that cut through a pixel.
                    if (clipped) canvas.PushClip({x + 30.5f, y + 20, 120, 120.3f});
                    thing.draw(Affine::Move(x, y) * way.transform, looks[i]);
                    if (clipped) canvas.PopClip();
                }
                painters.Compare(thing.name + ", " + way.name + (clipped ? ", clipped" : ""));
            }
    for (Focus focus : {Focus{}, Focus{{200, 100}, 80}})
        for (float radius : {3.f, 12.f, 70.f}) {
            canvas.Clear();
            canvas.Image(solid, All(solid), {0, 0, width, height}, {});
            canvas.Image(soft, All(soft), {0, 0, 300, 200}, Affine::Move(90, 60));
            canvas.Blur(radius, focus);
            // Recorded after the blur, so that drawing on top of a blurred picture is compared
            // too.
            canvas.Image(soft, All(soft), All(soft), Affine::Move(300, 100));
            painters.Compare("blurred by " + std::to_string(radius));
        }
}

/// Where not all fits, what isn't shown leaves. Where not even one frame does, the processor goes on.
TEST_F(PainterTest, TheCardMakesRoom) {
    Painters painters;
    LogCapture log;
    std::vector<Ref<Texture>> many;
    // The heights run from 400 to 488, so no two pictures have the same size; those with an odd
    // index are solid.
    for (int i = 0; i < 12; ++i) many.push_back(Picture(600, 400 + i * 8, i % 2));
    painters.Compare("before");
    SmallCard card;
    // That is 900000, while the largest picture has 600 * 488 = 292800 pixels. Two pictures fit
    // together, but the twelve, with nearly 3.2 million pixels, do not.
    card.memory = 3 * 600 * 500;
    auto show = [&](size_t first, size_t count) {
        painters.canvas.Clear();
        for (size_t i = 0; i < count; ++i)
            painters.canvas.Image(many[first + i], All(many[first + i]), {0, 0, 150, 150}, Affine::Move(90 * static_cast<float>(i), 100));
        painters.Compare("pictures from " + std::to_string(first));
    };
    // The last 0 asks again for pictures shown at the start, which may have had to leave in
    // between and then have to be brought back.
    for (size_t first : {0, 2, 4, 6, 8, 10, 0}) show(first, 2);
    EXPECT_TRUE(log.lines.empty());
    // Twelve pictures in one frame leave nothing unused to throw out. The comparison inside show
    // must still succeed, though the card reports its failure.
    show(0, 12);
    EXPECT_TRUE(log.Has("the graphics card fails"));
}

/// Pictures that came with others gather on a sheet of their own when they are shown together.
TEST_F(PainterTest, TheCardNeedsFewCalls) {
    Painters painters;
    painters.canvas.Fill({0, 0, width, height}, {}, {});
    painters.Compare("before");
    SmallCard card;
    std::vector<Ref<Texture>> many;
    for (int i = 0; i < 48; ++i) many.push_back(Picture(500, 480, i % 2));  // a sheet has room for sixteen
    // Shows each step-th picture from first on, in twelve rounds, and returns the calls this took.
    // The count is reset right before Show, so nothing from earlier frames is in it. A changing x
    // makes each frame differ from the one before.
    auto show = [&](size_t step, float x, size_t first = 0) {
        painters.canvas.Clear();
        for (int round = 0; round < 12; ++round)
            for (size_t i = first; i < many.size(); i += step)
                painters.canvas.Image(many[i], All(many[i]), {0, 0, 50, 40},
                                      Affine::Move(x + static_cast<float>(i) * 9, 30.f * static_cast<float>(round)));
        card.calls = 0;
        painters.card.Show(painters.canvas);
        return card.calls;
    };
    show(1, 0);
    // A step of 16 picks pictures 0, 16 and 32, so 36 images are drawn. As long as neighbours in
    // the drawing order lie on different sheets, hardly any can share a call.
    EXPECT_GT(show(16, 1), 30);
    for (int frame = 0; frame < 70; ++frame) show(16, static_cast<float>(frame % 9));
    // After seventy frames together the three lie on one sheet, and one call is enough. The new
    // place 10 did not occur in the loop, so there is something to draw.
    EXPECT_EQ(show(16, 10), 1);
    painters.Compare("gathered");
    show(1, 0);
    painters.Compare("all of them");

    // Sheets on which little was gathered don't stay when others are shown.
    for (size_t first = 1; first < 9; ++first)
        for (int frame = 0; frame < 70; ++frame) show(16, static_cast<float>(frame % 9), first);
    // Sixteen pictures of 500 by 480 fit into 2048 by 2048, so the 48 need three such sheets. Nine
    // groups of three have been shown by now; a sheet kept for each would bring the total to
    // twelve.
    EXPECT_LT(card.Used(), 6 * 2048 * 2048);
}

/// The card stretches the picture to the window, and brings only what changed into it.
TEST_F(PainterTest, TheCardFillsItsWindow) {
    Screen screen({.width = 800, .height = 400, .hidden = true, .drawnBy = DrawnBy::Card});
    // The picture is half as wide and high as the window, so one of its pixels covers two by two
    // of the window.
    screen.Resize(400, 200);
    Canvas canvas;
    canvas.SetSize(400, 200);
    auto at = [](int x, int y) {  // of the window, which begins at the bottom
        std::array<uint8_t, 4> pixel{};
        // Framebuffer 0 is the window, not a picture the painter may have bound.
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(x, 399 - y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    };
    for (float place : {10.f, 300.f}) {
        canvas.Clear();
        canvas.Fill({0, 0, 400, 100}, {}, {10, 20, 30, 255});
        canvas.Fill({place, 10, 50, 50}, {}, {255, 128, 0, 255});
        screen.Show(canvas);
        // For place 10 this reads (70, 60) in the window, which is (35, 30) in the picture and
        // inside the square from 10 to 60.
        EXPECT_EQ(at(static_cast<int>(place) * 2 + 50, 60), 0xff8000);
        EXPECT_EQ(at(400, 100), 0x0a141e);
        // Row 300 is row 150 of the picture, below the bar of 100 rows, where nothing was drawn.
        EXPECT_EQ(at(400, 300), 0);
    }
    // The square stood here in the first round; the ground must have come back when it moved.
    EXPECT_EQ(at(70, 60), 0x0a141e);
    // The place it left and the place it took, each 50 by 50 with one more pixel on every side.
    EXPECT_EQ(screen.DrawnPixels(), 2 * 52 * 52);
    screen.Show(canvas);
    EXPECT_EQ(screen.DrawnPixels(), 0);

    // Telephones forget what stood in a window that was behind others.
    screen.TakeInput();
    screen.Show(canvas);
    // The canvas has not changed and no event has come, so no new frame is asked for.
    EXPECT_FALSE(screen.WantsFrame());
    SDL_Event back{};
    back.type = SDL_WINDOWEVENT;
    back.window.event = SDL_WINDOWEVENT_RESTORED;
    SDL_PushEvent(&back);
    // The event is only noticed when the input is taken.
    screen.TakeInput();
    EXPECT_TRUE(screen.WantsFrame());
    screen.Show(canvas);
    // The whole picture is drawn although the recording is the same as before.
    EXPECT_EQ(screen.DrawnPixels(), 400 * 200);
}

}  // namespace
}  // namespace Orvane

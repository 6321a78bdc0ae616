/*
 * Draws on hidden screens and checks the resulting pixels. A Canvas gathers fills, images, meshes,
 * clips and blurs, Show turns it into a picture, Capture hands that back as a texture, and
 * DrawnPixels tells how much the last Show had to draw. Some tests compare single colours with
 * values worked out by hand; others hold partial redraws, and work shared among cores, against a
 * new screen that has to draw everything. The last two tests check the chosen drawing size and the
 * letters of a font.
 */
#include "platform/screen.h"

#include <gtest/gtest.h>

#include <random>

#include "platform/font.h"

namespace Orvane {
namespace {

// The colour goes in as r, g, b, a bytes, not yet multiplied by alpha: were it taken as
// multiplied, half would leave a blue of 255 on green instead of 128.
Ref<Texture> Square(int size, Color color) {
    std::vector<uint8_t> pixels;
    for (int i = 0; i < size * size; ++i) pixels.insert(pixels.end(), {color.r, color.g, color.b, color.a});
    return Texture::FromPixels(size, size, pixels.data());
}

// Masks out the alpha byte, which leaves red on top: pure red reads 0xff0000. Nothing checks the
// range, so x and y must lie inside the picture.
uint32_t At(const Ref<Texture>& picture, int x, int y) {
    return picture->Pixels()[y * picture->Width() + x] & 0xffffff;
}

struct ScreenTest : testing::Test {
    Screen screen{{.width = 200, .height = 100, .hidden = true}};
    Canvas canvas;
    Ref<Texture> red = Square(20, {255, 0, 0, 255}), half = Square(20, {0, 0, 255, 128});

    ScreenTest() { canvas.SetSize(200, 100); }
    Rect All(const Ref<Texture>& t) { return {0, 0, static_cast<float>(t->Width()), static_cast<float>(t->Height())}; }
    // The same rectangle serves as source and target, so the texture keeps its own size and the
    // transform alone places it.
    void Image(const Ref<Texture>& texture, Affine transform, Color tint = {}, bool gray = false) {
        canvas.Image(texture, All(texture), All(texture), transform, tint, gray);
    }
};

TEST_F(ScreenTest, DrawsCopiesBlendsAndTurns) {
    canvas.Fill({0, 0, 200, 100}, {}, {0, 255, 0, 255});
    Image(red, Affine::Move(10, 10));
    Image(half, Affine::Move(50, 10));
    // The rightmost step applies first: the centre moves to the origin, the square turns about it,
    // and then it goes to (100, 50).
    Image(red, Affine::Move(100, 50) * Affine::Rotate(45) * Affine::Move(-10, -10));
    Image(red, Affine::Move(150, 10), {128, 255, 255, 255});
    // The mirror image extends to the left of x = 150, covering 130 to 150, which is why the grey
    // pixel is looked for at x = 140.
    Image(red, Affine::Move(150, 60) * Affine::Scale(-1, 1), {}, true);
    // The clip leaves rows 90 to 99 of columns 0 to 4. The image covers rows from 85 on, so row 88
    // stays green and row 92 turns red.
    canvas.PushClip({0, 90, 5, 10});
    Image(red, Affine::Move(0, 85));
    canvas.PopClip();
    screen.Show(canvas);
    auto picture = screen.Capture();
    EXPECT_EQ(At(picture, 10, 10), 0xff0000u);
    // The square covers 10 up to but not including 30, so 29 is its last pixel and 30 is
    // background again.
    EXPECT_EQ(At(picture, 29, 29), 0xff0000u);
    EXPECT_EQ(At(picture, 30, 30), 0x00ff00u);
    // Alpha 128 keeps 127/255 of the green, 0x7f, and adds 128 of blue, 0x80.
    EXPECT_EQ(At(picture, 55, 15), 0x007f80u);
    EXPECT_EQ(At(picture, 100, 50), 0xff0000u);
    EXPECT_EQ(At(picture, 100, 39), 0xff0000u) << "the turned square is wider across its corners";
    // This lies 9 left and 9 up from the centre, about 12.7 along the diagonal, while the turned
    // side is only 10 away.
    EXPECT_EQ(At(picture, 91, 41), 0x00ff00u);
    EXPECT_EQ(At(picture, 155, 15), 0x800000u);
    // Red 255 weighted by 0.299 gives 76, which is 0x4c in each channel.
    EXPECT_EQ(At(picture, 140, 65), 0x4c4c4cu);
    EXPECT_EQ(At(picture, 2, 88), 0x00ff00u);
    EXPECT_EQ(At(picture, 2, 92), 0xff0000u);
}

TEST_F(ScreenTest, FillsShapes) {
    canvas.Fill({0, 0, 200, 100}, {}, {0, 255, 0, 255});
    for (int i = 0; i < 2; ++i)
        canvas.Image(i ? half : red, All(red), All(red), Affine::Move(50.f * static_cast<float>(i), 0), {255, 0, 255, 255}, false,
                     Blend::Shape);
    screen.Show(canvas);
    EXPECT_EQ(At(screen.Capture(), 5, 5), 0xff00ffu);
    // Shape takes only the alpha from the texture and the colour from the tint: magenta at alpha
    // 128 over green gives 128, 127, 128, with none of the texture's blue.
    EXPECT_EQ(At(screen.Capture(), 55, 5), 0x807f80u);
}

TEST_F(ScreenTest, DrawsOnlyWhatChanged) {
    auto frame = [&](float x, bool extra) {
        canvas.Clear();
        canvas.Fill({0, 0, 200, 100}, {}, {0, 0, 0, 255});
        if (extra) Image(red, Affine::Move(150, 70));
        Image(red, Affine::Move(x, 10));
        Image(half, Affine::Move(x + 5, 15));
        screen.Show(canvas);
        return screen.DrawnPixels();
    };
    // The first frame has nothing to build on and draws all; the same frame again draws nothing.
    EXPECT_EQ(frame(10, false), 200 * 100);
    EXPECT_EQ(frame(10, false), 0);
    // The two squares span 25 x 25 pixels, and moving them by 2 touches about 27 x 25 = 675. The
    // extra square below is 20 x 20 = 400, whether it comes or goes.
    EXPECT_LT(frame(12, false), 2000);
    EXPECT_LT(frame(12, true), 700);
    Ref<Texture> partly = screen.Capture();
    EXPECT_LT(frame(12, false), 700);
    // Puts the canvas back to what it held when partly was captured, so that the new screen below
    // draws the same picture.
    frame(12, true);

    Screen whole({.width = 200, .height = 100, .hidden = true});
    whole.Show(canvas);
    Ref<Texture> full = whole.Capture();
    EXPECT_TRUE(std::equal(full->Pixels(), full->Pixels() + 200 * 100, partly->Pixels()));
}

/// Whatever is drawn in whatever way, on however many cores, and however little of it: the picture is the same.
TEST(Screen, SharesItsWorkUnseen) {
    constexpr int width = 400, height = 300;
    Screen one({.width = width, .height = height, .hidden = true, .cores = 1}),
        many({.width = width, .height = height, .hidden = true, .cores = 5});
    Canvas canvas;
    canvas.SetSize(width, height);
    // The fixed seed makes a failing frame come again on the next run.
    std::mt19937 chance(7);
    auto any = [&](float low, float high) { return std::uniform_real_distribution<float>(low, high)(chance); };
    Ref<Texture> soft = Texture::Blank(90, 70), solid = Texture::Blank(130, 110);
    // The last argument is 0 at every seventh pixel and otherwise grows by one each 24 pixels, so
    // the blends meet clear, faint and full pixels.
    for (int i = 0; i < 90 * 70; ++i)
        soft->Pixels()[i] = Premultiplied(uint32_t(i) & 255, uint32_t(i / 90) * 3, 99, i % 7 ? uint32_t(i / 24) & 255 : 0);
    // The product is shifted before the OR, so noise fills the lower 24 bits and alpha stays 255,
    // as SetOpaque below claims.
    for (int i = 0; i < 130 * 110; ++i) solid->Pixels()[i] = 0xff000000u | static_cast<uint32_t>(i) * 2654435761u >> 8;
    solid->SetOpaque(true);
    struct Piece {
        // 0 fills, 1 draws a mesh, 2 an image from a part of the texture, 3 a grey one, 4 adds, 5
        // draws a shape, and 6 is a plain image.
        int kind;
        bool solid;
        Affine at;
        Color tint;
    };
    std::vector<Piece> pieces;
    auto make = [&] {
        bool turned = any(0, 1) < 0.5f, own = any(0, 1) < 0.2f;
        // Starting at -80 lets pieces hang over the left and upper edges. x is whole while y keeps
        // its fraction.
        float x = std::floor(any(-80, width)), y = any(-80, height), angle = turned ? any(0, 360) : 0;
        Affine at = Affine::Move(x, y) * Affine::Rotate(angle);
        // A negative width mirrors the piece; the height stays positive.
        float wider = any(-2.5f, 4), higher = any(0.2f, 4);
        if (!own) at = at * Affine::Scale(wider, higher);
        return Piece{static_cast<int>(any(0, 7)), any(0, 1) < 0.5f, at, any(0, 1) < 0.5f ? Color{} : Color{200, 90, 255, 170}};
    };
    for (int i = 0; i < 40; ++i) pieces.push_back(make());
    for (int frame = 0; frame < 60; ++frame) {
        // Only one of the 40 pieces changes in a frame, so one and many have parts of their last
        // picture to keep.
        pieces[static_cast<size_t>(any(0, 40))] = make();
        canvas.Clear();
        for (const Piece& piece : pieces) {
            const Ref<Texture>& texture = piece.solid ? solid : soft;
            Rect all{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())}, part{10.5f, 8, 40, 33};
            if (piece.kind == 0) {
                canvas.Fill(part, piece.at, piece.tint);
            } else if (piece.kind == 1) {
                Vertex corners[] = {{{0, 0}, {0, 0}, {}}, {{90, 10}, {80, 9}, {255, 0, 0, 255}}, {{40, 70}, {30, 60}, {}}};
                uint16_t order[] = {0, 1, 2};
                canvas.Mesh(texture, corners, order, piece.at, piece.tint);
            } else {
                canvas.Image(texture, piece.kind == 2 ? part : all, all, piece.at, piece.tint, piece.kind == 3,
                             piece.kind == 4   ? Blend::Add
                             : piece.kind == 5 ? Blend::Shape
                                               : Blend::Normal);
            }
        }
        // Frames 14, 29, 44 and 59 are blurred, so the lasting screens must also find their way
        // back from a blurred picture.
        if (frame % 15 == 14) canvas.Blur(9, {{200, 100}, 80});
        // Made anew for each frame, it has no earlier picture to reuse and serves as the measure
        // for the other two.
        Screen fresh({.width = width, .height = height, .hidden = true, .cores = 1});
        for (Screen* screen : {&one, &many, &fresh}) screen->Show(canvas);
        Ref<Texture> expected = fresh.Capture();
        for (Screen* screen : {&one, &many}) {
            Ref<Texture> shown = screen->Capture();
            auto [here, there] = std::mismatch(shown->Pixels(), shown->Pixels() + width * height, expected->Pixels());
            // Index of the first differing pixel, or width * height if there is none. Index 401
            // would be x = 1, y = 1.
            auto place = here - shown->Pixels();
            ASSERT_EQ(place, width * height) << "frame " << frame << " differs at " << place % width << ", " << place / width;
        }
    }
}

TEST_F(ScreenTest, ADisposedTextureShowsNothing) {
    Ref<Texture> gone = Square(20, {255, 255, 255, 255});
    canvas.Fill({0, 0, 200, 100}, {}, {1, 2, 3, 255});
    Image(gone, Affine::Move(10, 10));
    // Disposed after it was put on the canvas but before Show, so drawing meets a texture that is
    // already gone.
    gone->Dispose();
    screen.Show(canvas);
    EXPECT_EQ(At(screen.Capture(), 15, 15), 0x010203u);
}

TEST(Screen, DrawsNoMoreThanTheDesignSize) {
    using Size = std::pair<int, int>;
    // The expected sizes shrink until either the width reaches 1280 or the height 720, and never
    // grow: 2436 x 1125 times 720/1125 gives 1559 x 720, 2560 x 1600 is halved, and 1024 x 768
    // stays.
    for (auto [screen, drawn] : std::vector<std::pair<Size, Size>>{{{2160, 1080}, {1440, 720}},
                                                                   {{2436, 1125}, {1559, 720}},
                                                                   {{2560, 1600}, {1280, 800}},
                                                                   {{1920, 1080}, {1280, 720}},
                                                                   {{1280, 720}, {1280, 720}},
                                                                   {{1024, 768}, {1024, 768}}})
        EXPECT_EQ(DesignResolution(screen.first, screen.second), drawn) << screen.first;
}

TEST(Font, DrawsLettersOfTheWorld) {
    Font::Register("SimHei", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2);
    Ref<Font> font = Font::Named("no such font");
    for (char32_t letter : U"Ag英웅") {
        // The array behind a string literal ends with a zero, which the loop would otherwise take
        // for a letter.
        if (!letter) break;
        const Glyph& glyph = font->Get(letter, 24);
        EXPECT_GT(glyph.advance, 5);
        EXPECT_TRUE(glyph.page);
        EXPECT_GT(font->Get(letter, 24, 2).source.width, glyph.source.width);
    }
    // A space has nothing to draw and so no page.
    EXPECT_FALSE(font->Get(' ', 24).page);
}

}  // namespace
}  // namespace Orvane

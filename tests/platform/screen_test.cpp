#include "platform/screen.h"

#include <gtest/gtest.h>

#include "platform/font.h"

namespace Orvane {
namespace {

Ref<Texture> Square(int size, Color color) {
    std::vector<uint8_t> pixels;
    for (int i = 0; i < size * size; ++i) pixels.insert(pixels.end(), {color.r, color.g, color.b, color.a});
    return Texture::FromPixels(size, size, pixels.data());
}

uint32_t At(const Ref<Texture>& picture, int x, int y) {
    return picture->Pixels()[y * picture->Width() + x] & 0xffffff;
}

struct ScreenTest : testing::Test {
    Screen screen{{.width = 200, .height = 100, .hidden = true}};
    Canvas canvas;
    Ref<Texture> red = Square(20, {255, 0, 0, 255}), half = Square(20, {0, 0, 255, 128});

    ScreenTest() { canvas.SetSize(200, 100); }
    Rect All(const Ref<Texture>& t) { return {0, 0, static_cast<float>(t->Width()), static_cast<float>(t->Height())}; }
    void Image(const Ref<Texture>& texture, Affine transform, Color tint = {}, bool gray = false) {
        canvas.Image(texture, All(texture), All(texture), transform, tint, gray);
    }
};

TEST_F(ScreenTest, DrawsCopiesBlendsAndTurns) {
    canvas.Fill({0, 0, 200, 100}, {}, {0, 255, 0, 255});
    Image(red, Affine::Move(10, 10));
    Image(half, Affine::Move(50, 10));
    Image(red, Affine::Move(100, 50) * Affine::Rotate(45) * Affine::Move(-10, -10));
    Image(red, Affine::Move(150, 10), {128, 255, 255, 255});
    Image(red, Affine::Move(150, 60) * Affine::Scale(-1, 1), {}, true);
    canvas.PushClip({0, 90, 5, 10});
    Image(red, Affine::Move(0, 85));
    canvas.PopClip();
    screen.Show(canvas);
    auto picture = screen.Capture();
    EXPECT_EQ(At(picture, 10, 10), 0xff0000u);
    EXPECT_EQ(At(picture, 29, 29), 0xff0000u);
    EXPECT_EQ(At(picture, 30, 30), 0x00ff00u);
    EXPECT_EQ(At(picture, 55, 15), 0x007f80u);
    EXPECT_EQ(At(picture, 100, 50), 0xff0000u);
    EXPECT_EQ(At(picture, 100, 39), 0xff0000u) << "the turned square is wider across its corners";
    EXPECT_EQ(At(picture, 91, 41), 0x00ff00u);
    EXPECT_EQ(At(picture, 155, 15), 0x800000u);
    EXPECT_EQ(At(picture, 140, 65), 0x4c4c4cu);
    EXPECT_EQ(At(picture, 2, 88), 0x00ff00u);
    EXPECT_EQ(At(picture, 2, 92), 0xff0000u);
}

TEST_F(ScreenTest, FillsShapes) {
    canvas.Fill({0, 0, 200, 100}, {}, {0, 255, 0, 255});
    for (int i = 0; i < 2; ++i)
        canvas.Image(i ? half : red, All(red), All(red), Affine::Move(50.f * static_cast<float>(i), 0), {255, 0, 255, 255}, false, Blend::Shape);
    screen.Show(canvas);
    EXPECT_EQ(At(screen.Capture(), 5, 5), 0xff00ffu);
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
    EXPECT_EQ(frame(10, false), 200 * 100);
    EXPECT_EQ(frame(10, false), 0);
    EXPECT_LT(frame(12, false), 2000);
    EXPECT_LT(frame(12, true), 700);
    Ref<Texture> partly = screen.Capture();
    EXPECT_LT(frame(12, false), 700);
    frame(12, true);

    Screen whole({.width = 200, .height = 100, .hidden = true});
    whole.Show(canvas);
    Ref<Texture> full = whole.Capture();
    EXPECT_TRUE(std::equal(full->Pixels(), full->Pixels() + 200 * 100, partly->Pixels()));
}

TEST_F(ScreenTest, ADisposedTextureShowsNothing) {
    Ref<Texture> gone = Square(20, {255, 255, 255, 255});
    canvas.Fill({0, 0, 200, 100}, {}, {1, 2, 3, 255});
    Image(gone, Affine::Move(10, 10));
    gone->Dispose();
    screen.Show(canvas);
    EXPECT_EQ(At(screen.Capture(), 15, 15), 0x010203u);
}

TEST(Screen, DrawsNoMoreThanTheDesignSize) {
    using Size = std::pair<int, int>;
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
        if (!letter) break;
        const Glyph& glyph = font->Get(letter, 24);
        EXPECT_GT(glyph.advance, 5);
        EXPECT_TRUE(glyph.page);
        EXPECT_GT(font->Get(letter, 24, 2).source.width, glyph.source.width);
    }
    EXPECT_FALSE(font->Get(' ', 24).page);
}

}  // namespace
}  // namespace Orvane

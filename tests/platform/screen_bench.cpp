/*
 * Measures how long it takes to record and show a frame, from pictures that scroll or stand still
 * to scenes with animated figures and a moving camera. Stage holds a hidden screen and a canvas,
 * and its Show clears, records and draws one frame. The battle scenes also run the frame loop
 * before each drawing, so their times include the animation.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "platform/camera.h"
#include "platform/figure.h"
#include "platform/frame_loop.h"
#include "platform/scene.h"
#include "platform/screen.h"
#include "platform/sprite.h"

namespace Orvane {
namespace {

/// A picture with soft and clear parts, or a solid one.
Ref<Texture> Picture(int width, int height, bool solid) {
    Ref<Texture> texture = Texture::Blank(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // The sum runs from -2 to 2 before it is scaled and cut: below 0 is clear, from 1 on
            // is full, and between lie soft edges. At (0, 0) it is 0 + 1, which gives 255.
            uint32_t alpha = solid ? 255 : static_cast<uint32_t>(std::clamp((std::sin(x * 0.02f) + std::cos(y * 0.03f)) * 255, 0.f, 255.f));
            texture->Pixels()[y * width + x] = Premultiplied(uint32_t(x) & 255, uint32_t(y) & 255, 128, alpha);
        }
    texture->SetOpaque(solid);
    // The pixels were written directly, so the texture is told once they are complete.
    texture->Changed();
    return texture;
}

struct Stage {
    // Only the height is chosen; the width is the screen's own default, which is why Size asks the
    // screen.
    explicit Stage(int height = 720) : screen({.height = height, .hidden = true}) {}

    Screen screen;
    Canvas canvas;
    Vec2 Size() const { return {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())}; }
    void Show(const std::function<void()>& record) {
        canvas.Clear();
        // The size follows the screen and is set before record runs, so that the drawing meets the
        // right canvas.
        canvas.SetSize(Size().x, Size().y);
        record();
        screen.Show(canvas);
    }
    void Put(const Ref<Texture>& texture, Affine at, Color tint = {}) {
        Rect all{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
        canvas.Image(texture, all, all, at, tint);
    }
};

/// A town that scrolls under its windows: everything changes in each frame.
void ScrollingTown(benchmark::State& state) {
    Stage stage;
    Ref<Texture> sky = Picture(1600, 720, true), town = Picture(2000, 720, false), button = Picture(96, 60, false);
    float x = 0;
    for (auto _ : state) {
        // x stays below 300, so the town, 2000 wide, still covers a view of 1280 at its farthest
        // shift.
        x = std::fmod(x + 1.3f, 300.f);
        stage.Show([&] {
            // The sky moves at a fifth of the town's speed, which looks like distance and gives
            // the two layers different fractions of a pixel.
            stage.Put(sky, Affine::Move(-x / 5, 0));
            stage.Put(town, Affine::Move(-x, 0));
            // Twelve to a row in five rows; they stand still while the ground moves beneath them.
            for (int i = 0; i < 60; ++i)
                stage.Put(button, Affine::Move(static_cast<float>(i % 12 * 106), static_cast<float>(i / 12 * 130)));
        });
    }
}
BENCHMARK(ScrollingTown)->Unit(benchmark::kMillisecond);

/// A still picture with one small thing that moves.
void OneSpark(benchmark::State& state) {
    Stage stage;
    Ref<Texture> sky = Picture(1280, 720, true), spark = Picture(48, 48, false);
    float x = 0;
    for (auto _ : state) {
        x = std::fmod(x + 1, 1000.f);
        stage.Show([&] {
            stage.Put(sky, {});
            // These hundred overlap and never move, so between frames only the spark below them in
            // the code changes.
            for (int i = 0; i < 100; ++i) stage.Put(spark, Affine::Move(static_cast<float>(i * 12), 600));
            stage.Put(spark, Affine::Move(x, 100));
        });
    }
}
BENCHMARK(OneSpark)->Unit(benchmark::kMicrosecond);

void Nothing(benchmark::State& state) {
    Stage stage;
    Ref<Texture> sky = Picture(1280, 720, true), spark = Picture(48, 48, false);
    for (auto _ : state)
        stage.Show([&] {
            // The same recording each time: after the first frame, what is measured is the
            // recording itself and finding out that nothing changed.
            stage.Put(sky, {});
            for (int i = 0; i < 300; ++i) stage.Put(spark, Affine::Move(static_cast<float>(i * 4), 600));
        });
}
BENCHMARK(Nothing)->Unit(benchmark::kMicrosecond);

/// Ten figures fight before a ground of so many layers; twelve moving parts each.
void SetUpBattle(int layers) {
    Camera::Create();
    for (int i = 0; i < layers; ++i) {
        Ref<SceneObject> layer = SceneObject::Create();
        // The first layer is the farthest. With five layers the depths are 360, 270, 180, 90 and
        // 0.
        layer->SetPosition({640, 360, static_cast<float>(layers - 1 - i) * 90});
        auto* sprite = layer->Add<Sprite>();
        // Only the farthest layer is solid; the others let it show through and have to be blended.
        sprite->SetTexture(Picture(1600, 1100, i == 0));
        // Five layers get the orders -5 to -1, all below the figures with their 1.
        sprite->SetSortingOrder(i - layers);
    }
    // Loaded once and shared by the ten figures.
    Ref<FigureData> data = FigureData::Load("Spine/mira/Anim0/skeleton_SkeletonData");
    for (int i = 0; i < 10; ++i) {
        Ref<SceneObject> unit = SceneObject::Create();
        // Five stand on the left at 100 to 380 and five on the right at 1180 to 900. They share
        // one order, so the falling depth decides who covers whom, the later one being nearer.
        unit->SetPosition({i < 5 ? 100.f + i * 70 : 1180.f - (i - 5) * 70, 100.f + i % 5 * 40, -1 - static_cast<float>(i)});
        // The negative scale mirrors the right group, so that it faces the left one.
        unit->SetScale({i < 5 ? 1.f : -1.f, 1, 1});
        auto* figure = unit->Add<Figure>();
        figure->SetData(data);
        figure->SetSortingOrder(1);
        figure->Play("skill01", true);
    }
}

void Battle(benchmark::State& state) {
    Stage stage;
    Scene scene;
    SetUpBattle(1);
    for (auto _ : state) {
        FrameLoop::Run(1 / 60.f);
        stage.Show([&] { Scene::Draw(stage.canvas, stage.Size()); });
    }
    // Taken after the loop, so it tells the pixels of the last frame, not a sum.
    state.counters["pixels"] = static_cast<double>(stage.screen.DrawnPixels());
}
BENCHMARK(Battle)->Unit(benchmark::kMillisecond);

/// Five full layers, ten figures and a window above them, while the camera moves, or moves and zooms.
void CameraRide(benchmark::State& state) {
    Stage stage(static_cast<int>(state.range(0)));
    bool zooms = state.range(1) != 0;
    Scene scene;
    SetUpBattle(5);
    Ref<Texture> panel = Picture(700, 420, true), button = Picture(96, 60, false);
    float time = 0;
    for (auto _ : state) {
        time += 1 / 60.f;
        SceneObject& eye = Camera::Main()->Owner();
        // The depth is read back and kept, so the ride moves the camera sideways and up, never
        // closer.
        eye.SetPosition({640 + std::sin(time) * 60, 360 + std::cos(time * 0.7f) * 20, eye.Position().z});
        // Swings between 20.5 and 25.5, so the size of everything the camera shows changes from
        // frame to frame.
        if (zooms) Camera::Main()->fieldOfView = 23 + std::sin(time * 1.3f) * 2.5f;
        FrameLoop::Run(1 / 60.f);
        stage.Show([&] {
            Scene::Draw(stage.canvas, stage.Size());
            // Drawn straight onto the canvas after the scene, so the window neither moves nor
            // zooms with the camera.
            stage.Put(panel, Affine::Move(290, 150));
            for (int i = 0; i < 24; ++i)
                stage.Put(button, Affine::Move(static_cast<float>(320 + i % 6 * 106), static_cast<float>(190 + i / 6 * 90)));
        });
    }
}
// Two heights, each with and without zoom, give four runs. Real time is used because the default
// counts the processor time of the main thread alone and would miss work done on others.
BENCHMARK(CameraRide)->ArgNames({"height", "zoom"})->ArgsProduct({{720, 960}, {0, 1}})->Unit(benchmark::kMillisecond)->UseRealTime();

void BlurredPicture(benchmark::State& state) {
    Stage stage;
    Ref<Texture> sky = Picture(1280, 720, true);
    float x = 0;
    for (auto _ : state)
        stage.Show([&] {
            stage.Put(sky, Affine::Move(++x, 0));
            // Comes after the picture, because a blur works on what has been recorded before it.
            stage.canvas.Blur(16);
        });
}
BENCHMARK(BlurredPicture)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane

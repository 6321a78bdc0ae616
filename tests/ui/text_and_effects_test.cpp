/*
 * Tests small helpers around the toolkit: marks in text that become pictures, a filter that fades
 * the sides of an object, and scene effects shown inside the interface. The filter is judged by
 * pixels of a hidden screen, the effects by a behaviour that counts its starts and frames. Each
 * test builds the stage or scene it needs itself.
 */
#include <gtest/gtest.h>

#include "platform/scene.h"
#include "support/memory_content.h"
#include "support/player.h"
#include "toolkit/package.h"
#include "ui/emoji_parser.h"
#include "ui/go_wrapper_plugin.h"
#include "ui/gradient_fillter.h"

namespace Orvane {
namespace {

TEST(EmojiParser, PutsPicturesInThePlaceOfMarks) {
    MemoryContent content(MemoryContent::Files{{"UIRes/Emoji/package.json", R"({"pictures": {"cool": {}, "88": {}}})"}});
    Package::Add("UIRes/Emoji");
    // A mark with a known name becomes an image tag; an unknown name and a mark that is never
    // closed stay as they were written.
    for (auto [text, parsed] : std::vector<std::pair<std::string, std::string>>{
             {"see you [:88]", "see you <img src='" + Package::ItemUrl("Emoji", "88") + "'/>"},
             {"[:cool][:nobody] [:", "<img src='" + Package::ItemUrl("Emoji", "cool") + "'/>[:nobody] [:"},
             {"", ""}})
        EXPECT_EQ(EmojiParser::Parse(text), parsed);
    Package::RemoveAll();
}

TEST(GradientFillter, FadesTheEdgesOfItsTarget) {
    Screen screen({.width = 1280, .height = 720, .hidden = true});
    Stage stage(screen);
    Ref<Graph> white = new Graph();
    white->DrawRectangle({});
    white->SetSize(200, 100);
    Stage::Root()->AddChild(white);
    GradientFillter filter;
    filter.SetBorderX(40);
    filter.SetTarget(white.Get());
    // Draws anew on each call, since a change to the filter reaches the screen only with the next
    // drawing. One channel is enough for a white object.
    auto at = [&](int x, int y) {
        stage.Draw();
        return screen.Capture()->Pixels()[y * 1280 + x] & 255;
    };
    // Brightness rises evenly over the border of 40. Pixel 2 has its centre at 2.5, and 2.5 / 40 *
    // 255 is about 16; pixel 20 gives about 131, near the half; pixel 197 lies as far from the
    // right edge as pixel 2 from the left.
    EXPECT_LT(at(2, 50), 20u);
    EXPECT_NEAR(at(20, 50), 128, 8);
    EXPECT_EQ(at(100, 2), 255u) << "only to the sides";
    EXPECT_LT(at(197, 50), 20u);
    filter.Dispose();
    EXPECT_EQ(at(2, 50), 255u);
}

/// What nobody sees rests, and begins anew when it is seen again.
TEST(MaterialGoWrapper, FollowsItsHolder) {
    Scene scene;
    Screen screen({.width = 1280, .height = 720, .hidden = true});
    Stage stage(screen);
    stage.JoinFrameLoop();
    Ref<Component> window = new Component();
    Ref<Graph> holder = new Graph();
    window->AddChild(holder);
    Ref<SceneObject> effect = SceneObject::Create("effect");
    struct Counter final : Behaviour {
        int started = 0, frames = 0;
        void OnEnabled() override { ++started; }
        void OnUpdate() override { ++frames; }
    };
    auto* counter = effect->Add<Counter>();
    holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(effect));
    // The first run lets a change of visibility take effect; only frames counted in the second say
    // whether the effect is running.
    auto seen = [&] {
        FrameLoop::Run(0.1f);
        int before = counter->frames;
        FrameLoop::Run(0.1f);
        return counter->frames > before;
    };
    EXPECT_FALSE(seen()) << "not on the stage yet";
    Stage::Root()->AddChild(window);
    EXPECT_TRUE(seen());
    int starts = counter->started;
    holder->SetVisible(false);
    EXPECT_FALSE(seen());
    // Clearing the scene must not take an effect that a hidden holder still owns.
    Scene::Clear();  // a battle begins
    holder->SetVisible(true);
    EXPECT_TRUE(seen());
    // Exactly one new start: the effect begins anew once, not with every frame.
    EXPECT_EQ(counter->started, starts + 1);
    effect->SetActive(false);  // whoever made it has a switch of his own
    EXPECT_FALSE(seen());
    // The holder goes with its window, and the effect must go with the holder by the next frame.
    window->Dispose();
    FrameLoop::Run(0.1f);
    EXPECT_FALSE(effect->IsAlive());
}

TEST(GoWrapperPlugin, EachCallMakesParticlesSmallerAgain) {
    Scene scene;
    Ref<SceneObject> effect = SceneObject::Create("effect"), sparks = SceneObject::Create("sparks", effect.Get());
    sparks->Add<Particles>();
    MaterialGoWrapper wrapper(effect);
    GoWrapperPlugin::SetParticleScale(wrapper, 0.75f);
    GoWrapperPlugin::SetParticleScale(wrapper, 0.75f);
    // The factors multiply, 0.75 * 0.75 = 0.5625, and they land on the child that carries the
    // particles.
    EXPECT_FLOAT_EQ(sparks->Scale().x, 0.5625f);
}

}  // namespace
}  // namespace Orvane

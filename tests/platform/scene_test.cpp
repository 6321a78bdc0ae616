/*
 * Builds small scenes, runs frames and checks the order of calls, lifetimes, template copies,
 * places and drawing. Teller writes each call it gets into a shared list, which the fixture
 * empties before each test and each time Calls reads it. The drawing tests go the whole way from
 * Scene::Draw through a canvas to a hidden screen and look at single pixels.
 */
#include "platform/scene.h"

#include <gtest/gtest.h>

#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/field_reader.h"
#include "platform/object_template.h"
#include "platform/screen.h"
#include "platform/sprite.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

std::vector<std::string> heard;

class Teller final : public Behaviour {
public:
    // Stays "?" until someone sets it. Add calls OnCreated and OnEnabled before it returns, so
    // those two calls are always heard with this default there.
    std::string says = "?";
    Ref<SceneObject> friendly;
    std::vector<Vec2> places;
    // Makes these members readable from a template, where they appear under the same names.
    FIELDS(says, friendly, places)

    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnStarted() override { Say("started"); }
    void OnUpdate() override { Say("update"); }
    void OnLateUpdate() override { Say("late"); }
    void OnDisabled() override { Say("disabled"); }
    void OnDestroyed() override { Say("destroyed"); }

private:
    void Say(const std::string& what) { heard.push_back(says + " " + what); }
};

struct SceneTest : testing::Test {
    Scene scene;
    // The list outlives a fixture, so calls left by an earlier test have to go first.
    SceneTest() { heard.clear(); }
    // Hands over the list and leaves it empty, so each check sees just the calls since the last
    // one.
    std::vector<std::string> Calls() { return std::exchange(heard, {}); }
    using Texts = std::vector<std::string>;
};

TEST_F(SceneTest, CallsBehavioursInOrder) {
    Ref<SceneObject> object = SceneObject::Create("a");
    Teller* teller = object->Add<Teller>();
    teller->says = "a";
    EXPECT_EQ(Calls(), (Texts{"? created", "? enabled"}));
    FrameLoop::Run(0.1f);
    // OnStarted waits for the first frame, by which time says has been set.
    EXPECT_EQ(Calls(), (Texts{"a started", "a update", "a late"}));
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls(), (Texts{"a update", "a late"}));

    Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->SetActive(false);
    object->SetParent(parent.Get());
    EXPECT_FALSE(object->Active());
    // The object itself was never switched off; an inactive parent is enough, and the call comes
    // inside SetParent.
    EXPECT_EQ(Calls(), (Texts{"a disabled"}));
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls(), Texts{});
    parent->SetActive(true);
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls(), (Texts{"a enabled", "a update", "a late"})) << "started comes only once";

    // Destroy lets the frame finish: the child is still updated once, and is disabled and
    // destroyed after that.
    parent->Destroy();
    EXPECT_TRUE(object->IsAlive());
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls(), (Texts{"a update", "a late", "a disabled", "a destroyed"}));
    EXPECT_FALSE(object->IsAlive());
    // The Ref still points to the dead object, so these calls can be made and must do nothing.
    object->SetActive(true);
    object->DestroyNow();
    object->Add<Teller>();
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls(), Texts{}) << "a destroyed object ignores calls";
}

struct Last final : Behaviour {
    static constexpr int lateOrder = 10;
    void OnLateUpdate() override { heard.push_back("last"); }
};

TEST_F(SceneTest, SomeComeLate) {
    // The camera comes first in order of creation, so only lateOrder can put its call behind that
    // of the unit.
    Ref<SceneObject> camera = SceneObject::Create("camera"), unit = SceneObject::Create("unit");
    camera->Add<Last>();
    unit->Add<Teller>()->says = "unit";
    FrameLoop::Run(0.1f);
    EXPECT_EQ(Calls().back(), "last");
}

TEST_F(SceneTest, CopiesTemplates) {
    Behaviour::Register<Teller>("Teller");
    LogCapture log;
    auto made = ObjectTemplate::FromText("Effect/fire", R"({
        "at": [5, 6, 7], "does": [{"kind": "Teller", "says": "root", "friendly": "inner/hand", "places": [[1, 2], [3, 4]]},
                                  {"kind": "Nobody"}],
        "children": [{"name": "inner", "scale": 2, "children": [{"name": "hand", "at": [1, 1]}]},
                     {"name": "off", "active": false, "does": [{"kind": "Teller", "says": 5}]}]})");
    Ref<SceneObject> parent = SceneObject::Create("parent");
    Ref<SceneObject> copy = made->Copy(parent.Get());
    // Unlike after Add, says is filled in before OnCreated. The second Teller is heard as "?"
    // because 5 is no text for it, and it is not enabled since its object is inactive.
    EXPECT_EQ(Calls(), (Texts{"root created", "? created", "root enabled"}));
    EXPECT_EQ(copy->name, "fire");
    auto* teller = copy->Get<Teller>();
    ASSERT_TRUE(teller);
    // The path "inner/hand" is looked up from the root of the copy, so each copy refers to its own
    // child.
    EXPECT_EQ(teller->friendly, copy->Find("inner/hand"));
    EXPECT_EQ(teller->places, (std::vector<Vec2>{{1, 2}, {3, 4}}));
    // The hand lies at (1, 1) under a parent of scale 2, which adds (2, 2, 0) to (5, 6, 7).
    EXPECT_EQ(teller->friendly->WorldPosition(), (Vec3{7, 8, 7}));
    EXPECT_EQ(copy->GetAll<Teller>().size(), 2u);
    // With false, the Teller on the inactive child is left out.
    EXPECT_EQ(copy->GetAll<Teller>(false).size(), 1u);
    EXPECT_EQ(teller->friendly->GetUpward<Teller>(), teller);
    // An unknown kind or a wrong value is logged, and the rest of the copy is still made.
    EXPECT_TRUE(log.Has("Nobody"));
    EXPECT_TRUE(log.Has("Effect/fire: says can not be 5"));
    EXPECT_FALSE(ObjectTemplate::FromText("x", "{"));
}

TEST_F(SceneTest, FindsAndClears) {
    Ref<SceneObject> kept = SceneObject::Create("kept"), gone = SceneObject::Create("TargetTest");
    kept->survivesSceneChange = true;
    gone->SetActive(false);
    EXPECT_FALSE(SceneObject::FindActive("TargetTest"));
    gone->SetActive(true);
    EXPECT_EQ(SceneObject::FindActive("TargetTest"), gone.Get());
    gone->Destroy(0.25f);
    // 0.2 is short of the 0.25 asked for; the next frame reaches 0.3.
    FrameLoop::Run(0.2f);
    EXPECT_TRUE(gone->IsAlive());
    FrameLoop::Run(0.1f);
    EXPECT_FALSE(gone->IsAlive());
    Ref<SceneObject> other = SceneObject::Create("other");
    Scene::Clear();
    EXPECT_FALSE(other->IsAlive());
    EXPECT_TRUE(kept->IsAlive());
}

TEST_F(SceneTest, KeepsItsPlaceUnderANewParent) {
    Ref<SceneObject> parent = SceneObject::Create("p"), child = SceneObject::Create("c");
    parent->SetPosition({100, 50, 10});
    parent->SetScale({2, 2, 1});
    parent->SetRotation({0, 180, 0});
    child->SetPosition({80, 70, 30});
    child->SetParent(parent.Get(), true);
    // The half turn about y flips x and the scale halves it: (80 - 100) / -2 = 10.
    EXPECT_NEAR(child->Position().x, 10, 1e-4);
    EXPECT_NEAR(child->WorldPosition().x, 80, 1e-3);
    EXPECT_NEAR(child->WorldPosition().z, 30, 1e-3);
}

Ref<Texture> Square(Color color) {
    std::vector<uint8_t> pixels;
    for (int i = 0; i < 400; ++i) pixels.insert(pixels.end(), {color.r, color.g, color.b, color.a});
    return Texture::FromPixels(20, 20, pixels.data());
}

Ref<SceneObject> Picture(Color color, Vec3 at, int order) {
    Ref<SceneObject> object = SceneObject::Create();
    object->SetPosition(at);
    auto* sprite = object->Add<Sprite>();
    sprite->SetTexture(Square(color));
    sprite->SetSortingOrder(order);
    return object;
}

TEST_F(SceneTest, DrawsByOrderThenDepthThroughTheCamera) {
    Canvas canvas;
    canvas.SetSize(1280, 720);
    Screen screen({.hidden = true});
    // Draws the scene afresh and reads one pixel without its alpha. Here y counts from the top,
    // while in the scene it counts upward.
    auto at = [&](int x, int y) {
        canvas.Clear();
        Scene::Draw(canvas, {1280, 720});
        screen.Show(canvas);
        return screen.Capture()->Pixels()[y * 1280 + x] & 0xffffff;
    };
    // Both have the same order and place, so depth decides: green at -50 is nearer than red at 0.
    Ref<SceneObject> red = Picture({255, 0, 0, 255}, {640, 360, 0}, 0), green = Picture({0, 255, 0, 255}, {640, 360, -50}, 0);
    canvas.Fill({0, 0, 10, 10}, {}, {});
    EXPECT_EQ(at(640, 360), 0u) << "no camera, no picture";
    Ref<SceneObject> camera = Camera::Create();
    EXPECT_EQ(at(640, 360), 0x00ff00u) << "the nearer one";
    red->Get<Sprite>()->SetSortingOrder(1);
    // The order counts before depth, so red now covers the nearer green.
    EXPECT_EQ(at(640, 360), 0xff0000u);
    red->SetPosition({100, 700, 0});
    EXPECT_EQ(at(100, 20), 0xff0000u) << "up is up, and one unit is one pixel at depth 0";
    // The square reaches ten pixels from its centre in row 20, so row 31 lies outside.
    EXPECT_EQ(at(100, 31), 0u);
    red->SetPosition({100, 700, Camera::standardDistance});
    // From the middle of the view, x shrinks from -540 to -270 and y from 340 to 170, which gives
    // pixel (370, 190).
    EXPECT_EQ(at(640 - 270, 360 - 170), 0xff0000u) << "twice as far is half as large";
    // The way back: the same pixel and depth must lead to the place of the red square.
    Vec3 point = Camera::Main()->ToWorld({370, 190}, Camera::standardDistance, {1280, 720});
    EXPECT_NEAR(point.x, 100, 1);
    EXPECT_NEAR(point.y, 700, 1);
    green->drawnElsewhere = true;
    EXPECT_EQ(at(640, 360), 0u);
}

TEST_F(SceneTest, TheCameraFollowsInsideItsBounds) {
    Ref<SceneObject> object = Camera::Create(), target = SceneObject::Create("target");
    Camera& camera = *Camera::Main();
    camera.followed = target;
    target->SetPosition({1500, 600, 0});
    struct Case {
        std::string name;
        std::optional<Rect> bounds;
        Vec2 at;
    };
    // The view is 1280 by 720, so its middle stays 640 from the right edge: 2000 - 640 = 1360. If
    // the bounds are smaller than the view, it rests against their lower left corner at (640,
    // 360), not in their middle.
    for (const auto& [name, bounds, at] : std::vector<Case>{{"no bounds", std::nullopt, {1500, 600}},
                                                            {"to the right edge", Rect{0, 0, 2000, 720}, {1360, 360}},
                                                            {"a scene smaller than the view", Rect{0, 0, 1024, 576}, {640, 360}}}) {
        SCOPED_TRACE(name);
        camera.bounds = bounds;
        // Two seconds in small steps, enough to arrive even if the camera glides instead of
        // jumping.
        for (int i = 0; i < 60; ++i) FrameLoop::Run(1 / 30.f);
        EXPECT_NEAR(object->Position().x, at.x, 0.1f);
        EXPECT_NEAR(object->Position().y, at.y, 0.1f);
    }
}

}  // namespace
}  // namespace Orvane

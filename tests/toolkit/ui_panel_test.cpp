/*
 * Shows layouts on objects of a scene and checks that taps find them there, by sorting order,
 * behind what lies on the root, and no longer once their object is inactive or destroyed. Both
 * panels start at the same place, so the order alone decides who is tapped first.
 */
#include "toolkit/ui_panel.h"

#include <gtest/gtest.h>

#include "platform/camera.h"
#include "platform/scene.h"
#include "support/toolkit_world.h"

namespace Orvane {
namespace {

TEST(UIPanel, TakesTapsWhereItStandsInTheScene) {
    Scene scene;
    ToolkitWorld world(R"("Bar": {"size": [200, 50], "children": [{"graph": "#ff0000", "name": "body", "size": [100, 50]}]},
        "Window": {"size": [1280, 720], "children": [{"graph": "#0000ff", "name": "cover", "size": [300, 720]}]})",
                       2400, 1080);
    Ref<SceneObject> camera = Camera::Create();
    std::vector<std::string> tapped;
    auto add = [&](const char* name, Vec3 at, int order) {
        Ref<SceneObject> unit = SceneObject::Create(name);
        unit->SetPosition(at);
        auto* panel = unit->Add<UIPanel>();
        panel->Show("Test", "Bar");
        panel->SetSortingOrder(order);
        panel->UI()->GetChild("body")->OnClick([&tapped, name] { tapped.push_back(name); });
        return panel;
    };
    UIPanel* low = add("low", {640, 360, 0}, 0);
    UIPanel* high = add("high", {640, 360, 0}, 5);
    world.player.Wait(0.1f);

    // In the middle of the design, which is the middle of every screen.
    Object& body = *high->UI()->GetChild("body");
    // 1080 / 720 = 1.5, so the root is 2400 / 1.5 = 1600 wide and its middle is at 800.
    EXPECT_NEAR(body.LocalToRoot(Vec2{}).x, 800, 0.5);
    EXPECT_NEAR(body.LocalToRoot(Vec2{}).y, 360, 0.5);
    world.player.Tap(&body);
    high->Owner().SetPosition({100, 100, 0});
    world.player.Tap(low->UI()->GetChild("body"));
    world.player.Tap(&body);
    EXPECT_EQ(tapped, (std::vector<std::string>{"high", "low", "high"}));

    // What stands on the root lies over the scene.
    world.Open("Window")->GetChild("cover")->SetX(-200);
    world.player.Tap(&body);
    EXPECT_EQ(tapped.size(), 4u);
    // The cover now spans 400 - 200 = 200 to 500, over the body at 260 to 360, and takes the tap.
    Stage::Root()->GetChildAt(0)->SetX(400);
    world.player.Tap(&body);
    EXPECT_EQ(tapped.size(), 4u);

    low->Owner().SetActive(false);
    world.player.Tap(low->UI()->GetChild("body"));
    EXPECT_EQ(tapped.size(), 4u);
    // This reference keeps the component alive to be asked after its panel is destroyed.
    Ref<Component> ui = high->UI();
    high->Owner().DestroyNow();
    EXPECT_TRUE(ui->IsDisposed());
    world.player.Wait(0.1f);
}

}  // namespace
}  // namespace Orvane

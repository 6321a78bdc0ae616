/*
 * Shows animated figures and a movie on a hidden screen of 1280 by 720 and judges them by their
 * state and their pixels. The first test places figures in the scene and, through wrappers, inside
 * a clipped part of a dialog whose layout comes from memory. The second plays a video into the
 * texture of a loader. Both create screen, scene and stage in this order and join the frame loop
 * before the player lets time pass.
 */
#include <gtest/gtest.h>

#include "media/movie_player_tool.h"
#include "platform/camera.h"
#include "platform/common_clips.h"
#include "platform/director.h"
#include "platform/scene.h"
#include "platform/sprite.h"
#include "support/memory_content.h"
#include "support/player.h"
#include "toolkit/component.h"
#include "toolkit/loader.h"
#include "toolkit/material_go_wrapper.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

// The mask stands at (850, 110) and measures 360 by 240, so it covers x 850 to 1209 and y 110 to
// 349; the pixel count at the end of the first test repeats these numbers. The place "figure" lies
// at y 300, which is 60 below the mask's lower edge, so there is something to clip.
constexpr const char* holder = R"({"components": {"Holder": {"size": [1280, 720], "children": [
    {"component": "ui://Common/Dialog", "at": [820, 40], "size": [420, 340], "title": "A figure in a window"},
    {"component": "Mask", "name": "mask", "at": [850, 110]}]},
  "Mask": {"size": [360, 240], "clip": true, "children": [
    {"graph": "#27337a", "size": [360, 240]}, {"graph": "place", "name": "figure", "at": [120, 300]}, {"graph": "place", "name": "other", "at": [250, 235]}]}}})";

// The name and kind form the path of the skeleton: "mira" and "Anim0" load
// "Spine/mira/Anim0/skeleton_SkeletonData". The figure comes back already looping "stand".
Ref<SceneObject> Hero(const std::string& name, const char* kind, Vec3 at) {
    Ref<SceneObject> object = SceneObject::Create(name);
    object->SetPosition(at);
    auto* figure = object->Add<Figure>();
    figure->SetData(FigureData::Load("Spine/" + name + "/" + kind + "/skeleton_SkeletonData"));
    figure->Play("stand", true);
    return object;
}

TEST(Journey, FiguresOnTheFieldAndInAWindow) {
    MemoryContent content(MemoryContent::Files{{"UIRes/Holder/package.json", holder}}, true);
    UseGameFonts();
    RegisterSceneKinds();
    Screen screen({.hidden = true});
    Scene scene;
    Stage stage(screen);
    stage.JoinFrameLoop();
    Player player(screen);
    ASSERT_TRUE(Package::Add("UIRes/Common") && Package::Add("UIRes/Holder"));

    Camera::Create();
    Camera::Main()->background = {46, 74, 120, 255};
    Ref<SceneObject> mira = Hero("mira", "Anim0", {200, 60, 0}), toren = Hero("toren", "Anim0", {560, 60, 0}),
                     far = Hero("kael", "Anim0", {400, 200, 500});
    toren->SetScale({-1, 1, 1});
    auto* director = mira->Add<Director>();
    director->SetSequence(
        Sequence::FromText("skill", R"({"tracks": [{"clips": [{"kind": "PlaySpineAnim", "animName": "skill01", "duration": 1}]}]})"));

    Ref<Component> pane = dynamic_cast<Component*>(Package::CreateObject("Holder", "Holder").Get());
    ASSERT_TRUE(pane);
    Stage::Root()->AddChild(pane);
    Component& mask = *pane->Get<Component>("mask");
    Ref<SceneObject> shown = Hero("sylva", "BattleUISpine", {});
    shown->SetScale({100, 100, 1});
    // This variable is a second owner beside the graph, and the lifetime check below depends on
    // it. The wrapper of the smaller figure is handed to its graph without such a second owner.
    auto wrapper = std::make_shared<MaterialGoWrapper>(shown);
    mask.Get<Graph>("figure")->SetNativeObject(wrapper);
    Ref<SceneObject> small = Hero("kael", "BattleUISpine", {});
    small->SetScale({60, 60, 1});
    small->SetRotation({0, 180, 0});
    mask.Get<Graph>("other")->SetNativeObject(std::make_shared<MaterialGoWrapper>(small));
    player.Wait(0.2f);
    player.Picture("figures-standing");

    mira->Get<Figure>()->StopPlaying();
    director->Play();
    toren->Get<Figure>()->Play("atked", false);
    player.Wait(0.45f);
    player.Picture("figures-acting");
    toren->Get<Figure>()->Play("dead", false);
    player.Wait(1.2f);
    // At least 0.45 + 1.2 = 1.65 seconds have passed since Play, and the sequence's one clip lasts
    // 1 second, so the director must have stopped by itself.
    EXPECT_FALSE(director->IsPlaying());
    player.Picture("figures-fallen");

    // Above and below the mask there is only the dialog.
    auto picture = screen.Capture();
    // This takes away the graph's share of the wrapper. The figure must live on until the local
    // share is dropped too, and then be gone although "shown" still refers to it.
    mask.Get<Graph>("figure")->SetNativeObject(nullptr);
    player.Wait(0.1f);
    EXPECT_TRUE(shown->IsAlive()) << "somebody still holds the wrapper";
    wrapper = nullptr;
    player.Wait(0.1f);
    EXPECT_FALSE(shown->IsAlive());
    auto without = screen.Capture();
    int inside = 0, outside = 0;
    // Compares the dialog's columns over the whole height. The pixel (850, 110) counts as inside
    // and (1210, 110) as outside. Zero outside has to hold for the smaller figure too, which keeps
    // playing between the two pictures.
    for (int y = 0; y < 720; ++y)
        for (int x = 820; x < 1240; ++x)
            if (picture->Pixels()[y * 1280 + x] != without->Pixels()[y * 1280 + x])
                ++(x >= 850 && x < 1210 && y >= 110 && y < 350 ? inside : outside);
    EXPECT_GT(inside, 5000);
    EXPECT_EQ(outside, 0);
    pane->Dispose();
    Package::RemoveAll();
}

TEST(Journey, TheOpeningMovie) {
    Screen screen({.hidden = true});
    Scene scene;
    Stage stage(screen);
    stage.JoinFrameLoop();
    Player player(screen);
    Ref<Loader> loader = new Loader();
    loader->SetFit(Loader::Fit::Cover);
    loader->MakeFullScreen();
    Stage::Root()->AddChild(loader);
    int ends = 0;
    MoviePlayerTool& tool = MoviePlayerTool::Instance();
    // The callback writes to a local counter by reference, so the movie has to be ended before the
    // test returns.
    loader->SetTexture(tool.PlayVideo("opening", [&] { ++ends; }, {.autoRelease = true}));
    player.Wait(4);
    EXPECT_GT(tool.Progress(), 3);
    player.Picture("movie");
    auto first = screen.Capture();
    player.Wait(1);
    auto later = screen.Capture();
    // One different pixel among the 1280 * 720 = 921600 is enough.
    EXPECT_FALSE(std::equal(first->Pixels(), first->Pixels() + 1280 * 720, later->Pixels())) << "it moves";
    tool.End();
    // No frame passes between End and this check, so End itself must have made the call, and
    // exactly once.
    EXPECT_EQ(ends, 1);
    player.Wait(0.1f);
}

}  // namespace
}  // namespace Orvane

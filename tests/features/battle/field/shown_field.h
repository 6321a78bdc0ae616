/*
 * Sets up a battlefield on a hidden screen, for tests that draw it and look at the picture. The
 * constructor readies fonts, packages and text lookup before it builds the world. PutAll then
 * fills the field and lets time run, and Look draws the stage and hands back what the screen
 * shows.
 */
#pragma once

#include <utility>
#include <vector>

#include "data/localized_data_tool.h"
#include "field_world.h"
#include "support/player.h"
#include "toolkit/package.h"

namespace Orvane {

/// The field as players see it.
struct ShownField {
    Screen screen;
    Stage stage{screen};
    Player player{screen};
    std::unique_ptr<FieldWorld> world;
    FrameLoop::Seat updates;

    /// Where only some moments matter, frames aren't drawn until somebody looks.
    explicit ShownField(int background = 1, const BattleField::Rules& rules = {}, int width = 1280, int height = 720,
                        bool drawsFrames = true)
        : screen({.width = width, .height = height, .hidden = true}) {
        UseGameFonts();
        if (drawsFrames) stage.JoinFrameLoop();
        // Without drawing, the stage's objects are still updated late in the frame; the seat is
        // declared after the stage, so it is destroyed first.
        if (!drawsFrames) updates = FrameLoop::Join(FramePhase::Late, 0, [this] { stage.UpdateObjects(); });
        Package::Add("UIRes/Common");
        Package::Add("UIRes/BattleUI");
        Package::localize = [](const std::string& key) { return LocalizedDataTool::GetString(key); };
        world = std::make_unique<FieldWorld>(rules, background);
    }
    ~ShownField() {
        // The world has to go before the packages do; left to member order it would outlive this
        // body.
        world = nullptr;
        Package::RemoveAll();
    }
    Ref<Texture> Look() {
        stage.Draw();
        return screen.Capture();
    }
    void Resize(int width, int height) {
        screen.Resize(width, height);
        stage.Draw();
        CameraZ::Main()->ResetView();
    }
    void PutAll(const std::vector<std::pair<int, int>>& units) {
        google::protobuf::RepeatedPtrField<BattleHeroInfo> heroes;
        // The third value differs by position: 1000 - 1 * 23 = 977 for position 1, and 632 for
        // position 16.
        for (auto [pos, id] : units) *heroes.Add() = FieldWorld::Hero(id, pos, 1000 - pos * 23);
        world->field->InitAvatarPos(heroes);
        world->field->AddAvatars(heroes);
        world->Run(1.6f);
    }
};

/// Two full teams: positions and heroes.
inline const std::vector<std::pair<int, int>> bothTeams = {{1, 1010},  {2, 2010},  {3, 3010},  {4, 5010},  {5, 6010},  {6, 4010},
                                                           {11, 1020}, {12, 2020}, {13, 9010}, {14, 9020}, {15, 6020}, {16, 9030}};

}  // namespace Orvane

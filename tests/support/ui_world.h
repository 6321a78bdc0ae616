/*
 * Builds what windows need in the order in which the parts rest on each other: folders and
 * content, events and scripts, screen and stage, then data, and the window manager last. From then
 * on, each frame of the loop updates the events and then the windows, so a test only has to let
 * frames pass through `player`.
 */
#pragma once

#include <memory>

#include "data/data_manager.h"
#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/script/script_host.h"
#include "support/memory_content.h"
#include "support/player.h"
#include "support/temporary_folder.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

/// The window manager with all that it stands on, but no game and no server.
struct UIWorld {
    TemporaryFolder folder;
    MemoryContent content;
    GameEventSystem events;
    std::unique_ptr<ScriptHost> scripts = std::make_unique<ScriptHost>();
    Screen screen;
    Stage stage{screen};
    Player player{screen};
    DataManager data;
    ServerDataManager hub;
    std::unique_ptr<UIManager> ui;
    FrameLoop::Seat seat;

    explicit UIWorld(MemoryContent::Files files = {}, int width = 1280, int height = 720)
        : content(std::move(files), true), screen({.width = width, .height = height, .hidden = true}) {
        UseGameFonts();
        events.Init();
        stage.JoinFrameLoop();
        data.Init();
        data.LoadAsset();
        Package::localize = [](const std::string& key) { return LocalizedDataTool::GetString(key); };
        UIManager::InitConfig();
        ui = std::make_unique<UIManager>();
        ui->Init();
        seat = FrameLoop::Join(FramePhase::Regular, -1000, [this] {
            events.Update();
            ui->Update();
        });
    }
    ~UIWorld() {
        // The windows go first, while packages, scripts and events are still there. The login
        // state is static and would otherwise reach into the next test.
        ui = nullptr;
        UIPackages::Clear();
        scripts = nullptr;
        LoginManager::SetState(LoginState::PreLogin);
        events.Release();
    }
};

}  // namespace Orvane

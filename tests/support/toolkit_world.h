#pragma once

#include <string>

#include "support/log_capture.h"
#include "support/memory_content.h"
#include "support/player.h"
#include "toolkit/package.h"

namespace Orvane {

/// A stage with a package that a test makes up: "ui://Test/...". The game's own packages can be added to it.
struct ToolkitWorld {
    LogCapture log;
    MemoryContent content;
    Screen screen;
    Stage stage{screen};
    Player player{screen};

    /// `components` is what stands between the braces of the package's "components".
    explicit ToolkitWorld(const std::string& components = "", int width = 1280, int height = 720)
        : content({{"UIRes/Test/package.json", "{\"components\": {" + components + "}}"}}, true),
          screen({.width = width, .height = height, .hidden = true}) {
        UseGameFonts();
        stage.JoinFrameLoop();
        Package::Add("UIRes/Test");
    }
    ~ToolkitWorld() {
        Package::RemoveAll();
        Package::ClearBindings();
    }

    /// Puts a component of the package on the root.
    template <class T = Component>
    Ref<T> Open(const std::string& component) {
        Ref<T> made = dynamic_cast<T*>(Package::CreateObject("Test", component).Get());
        if (made) Stage::Root()->AddChild(made);
        return made;
    }
};

}  // namespace Orvane

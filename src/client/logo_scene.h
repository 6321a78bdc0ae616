#pragma once

#include <functional>

#include "client/client.h"
#include "engine/system_config.h"
#include "platform/routine.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/text_field.h"

namespace Orvane {

/// The first thing on the screen: two pictures, one after the other, then the game. It is all that runs before the
/// engine. Where the game's settings can't be read, even with the right to the device's storage, it stays and says so.
class LogoScene {
public:
    /// The right to read the device's storage. A desktop has it.
    struct StoragePermission {
        std::function<bool()> held = [] { return true; };
        std::function<void()> ask = [] {};
    };

    explicit LogoScene(Client& client) : client(client) {}
    ~LogoScene();

    /// The client starts when the pictures have been shown.
    void Play();
    float duration = 1;  ///< how long each stays
    StoragePermission permission;

private:
    struct Warning {
        const char *traditional, *english;
    };
    Routine Begin();
    Routine Show();
    void Warn(const Warning& warning);

    Client& client;
    std::optional<SystemConfig> config;
    Ref<Graph> ground;
    Ref<Loader> picture;
    Ref<TextField> warningTxt;
    Routines routines;
};

}  // namespace Orvane

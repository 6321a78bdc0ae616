#pragma once

#include "client/client.h"
#include "platform/routine.h"
#include "toolkit/loader.h"

namespace Orvane {

/// The first thing on the screen: two pictures, one after the other, then the game. It is all that runs before the engine.
class LogoScene {
public:
    explicit LogoScene(Client& client) : client(client) {}
    ~LogoScene();

    /// The client starts when the pictures have been shown.
    void Play();
    float duration = 1;  ///< how long each stays

private:
    Routine Show();
    Client& client;
    Ref<Loader> picture;
    Routines routines;
};

}  // namespace Orvane

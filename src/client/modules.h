#pragma once

#include "engine/engine.h"
#include "platform/routine.h"
#include "toolkit/window.h"

namespace Orvane {

/// The first module of every run: brings the game's files up to date, then lets the engine make its managers.
class ModResourceUpdate final : public IMod {
public:
    void Init(EventArgs*) override;
    void Release() override;

private:
    void OnLogoFinish();
    void OnUpdateFinish();

    Ref<Window> win;
};

/// Between the login and the city: the client asks for all that it must know of the player.
class ModFetchData final : public IMod {
public:
    void Init(EventArgs*) override;

private:
    void OnFetchDataFinish();
};

}  // namespace Orvane

#pragma once

#include <functional>

#include "engine/engine.h"
#include "ui/fight_end.h"

namespace Orvane {

/// The client outside battles: the city and all that is reached from it.
class ModMainCity final : public IMod {
public:
    void Init(EventArgs* args) override;
    void Release() override;
    void Tick() override;

    static void PlayMainCityMusic();

private:
    void LoadUI(EventArgs* args);
    void OnReconnect();
    bool NoviceOver() const;

    int initial_novice_end = 0;
    bool leaving = false;  ///< another module has been asked for
};

}  // namespace Orvane

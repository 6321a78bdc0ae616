#pragma once

#include <functional>

#include "engine/engine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Back from a battle to a page or a pop-up.
struct FightEndToSystemArgs final : EventArgs {
    FightEndParam end = FightEndParam::AGAIN;
    WindowPage windowPage = WindowPage::Null;
    EnforceWindowPage enforceWindowPage = EnforceWindowPage::Null;
    int levelId = 0;
};
struct StoryFightEndArgs final : EventArgs {
    FightEndParam end = FightEndParam::WIN;
    WindowPage windowPage = WindowPage::Null;
    EnforceWindowPage enforceWindowPage = EnforceWindowPage::Null;
};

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
};

}  // namespace Orvane

#pragma once

#include "devtools/att_test_window.h"
#include "devtools/console.h"
#include "devtools/console_panel.h"
#include "devtools/gm_commands.h"
#include "devtools/test_info_manager.h"
#include "platform/frame_loop.h"

namespace Orvane {

struct HeroMainTableData;

/// What developers have over the game, if its settings say so: a console behind the button at the edge, the memory, a unit's
/// values after a right click on it, and keys: Home for the teams, Q for the test battle.
class DevTools {
public:
    DevTools();
    ~DevTools();
    DevTools(const DevTools&) = delete;
    DevTools& operator=(const DevTools&) = delete;

    /// Shows a unit of the battle.
    void Inspect(const HeroMainTableData* hero, const GameBattleMsg::BattleHeroInfo& unit, int beforeTimeLine);

private:
    void Update();
    void BindTeams();

    Console console;
    GMCommands commands{console};
    Ref<Component> panes;
    std::unique_ptr<ConsolePanel> consolePanel;
    std::unique_ptr<AttTestWindow> attTestWindow;
    double figuresAt = 0;  ///< when the memory was looked at
    FrameLoop::Seat seat;
};

}  // namespace Orvane

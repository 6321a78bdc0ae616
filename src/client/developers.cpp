/*
 * Makes the developers' tools when the settings want the debug console, and sets the hooks by
 * which they end a battle, send it orders and look at its units. Hooks that need the battle or the
 * field look up the current one at each call, so they work for later battles as well.
 */
#include "client/developers.h"

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "engine/game_engine.h"
#include "protocol/battle.pb.h"

namespace Orvane {

std::unique_ptr<DevTools> CreateDevTools() {
    // Cleared before the check, so that a run without the console doesn't keep a hook from an
    // earlier one.
    AvatarBar::inspect = nullptr;
    if (!GameEngine::Config().debugConsole) return nullptr;
    auto tools = std::make_unique<DevTools>();
    GMCommands::endBattle = [] {
        if (ModBattle* battle = ModBattle::Current()) battle->turn->ForceEndBattle(true);
    };
    GMCommands::orderBattle = [](const std::string& command, int number) {
        ModBattle* battle = ModBattle::Current();
        if (!battle) return;
        GameBattleMsg::GameBattle_GMBattle order;
        order.set_command(command);
        order.add_param(std::to_string(number));
        battle->side->SendMsgToBattle(order);
    };
    TestInfoManager::heroOfUnit = [](int guid) {
        BattleField* field = BattleField::Current();
        Avatar* unit = field ? field->GetAvatarByGuid(guid) : nullptr;
        return unit ? unit->BattleHeroInfo().id() : 0;
    };
    // The hook holds a bare pointer: the caller owns the tools.
    AvatarBar::inspect = [tools = tools.get()](Avatar& unit) {
        tools->Inspect(unit.tableData, unit.BattleHeroInfo(), unit.beforeTimeLine);
    };
    return tools;
}

}  // namespace Orvane

/*
 * Plays a match between two clients of one server, twice: mira through the full client, toren
 * through a bare connection that only sends messages. A server script makes the room, both enter
 * it, the player chooses a target, and then one of them leaves. In the first round toren goes and
 * the player must have won; in the second the player quits through the buttons and must have lost.
 * Either round has to end on the page it began from, with nothing loading, so the second starts
 * like the first.
 */
#include <gtest/gtest.h>

#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_side.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "protocol/battle.pb.h"
#include "protocol/pvp.pb.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// A match against somebody who is there at the same time. The player stands on the left, though he has the second team; whoever
/// gives up has lost, and both are back where they came from.
TEST(Journey, Versus) {
    World world("veteran('mira')");
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren");
    // A client that was started anew in the middle of a match. The one before had heard who meets whom.
    GameMessage::PVPBattleInfo side;
    side.add_battleplayers()->set_guid(std::stoll(world.server.Run("return roleOf('toren').guid")));
    side.mutable_battleplayers(0)->set_playername("toren");
    ServerData<ServerPVPData>().TakePlayers(std::vector{side});
    ServerData<ServerPVPData>().ClearData();
    for (bool wins : {true, false}) {
        SCOPED_TRACE(wins ? "toren gives up" : "mira gives up");
        // The check at the end of the round looks for this page again, so it has to be open before
        // the match starts.
        UIManager::Instance()->GoToPage(WindowPage::HeroDevelopWindow);
        // Toren comes first in both lists, which makes mira's the second team. The script's room
        // is a global, as the finished callback reads it only once the match is over. Success is
        // sent as 0, and "victory and 0 or 1" works because 0 counts as true in Lua.
        int64_t room = std::stoll(world.server.Run(R"(
            local mira, toren = roleOf('mira'), roleOf('toren')
            room = startRoom { players = { toren, mira }, teams = { fightingTeam(toren), fightingTeam(mira) }, finished = function(role, victory)
                role.player:send('GameMessage_GCPVPFightResultRET', { result = 0, succeed = victory and 0 or 1, rewards = { normal = {} }, roomGuid = room, roomServerId = 1 })
            end }
            return room)"));
        toren.Send("GameMessage_CREnterRoom", "roomguid: " + std::to_string(room));
        toren.Send("GameMessage_CRLoadComplete", "dummy: 1");
        toren.Settle();
        EnterBattle(room, 1);
        ASSERT_TRUE(world.WaitFor(Chooses, 60));
        const ModBattle& battle = *ModBattle::Current();
        EXPECT_TRUE(battle.mode.IsPVP());
        EXPECT_EQ(battle.TeamId(), 2);
        for (const auto& unit : battle.field->Avatars()) {
            if (unit->IsWeather()) continue;
            // Both sides of the comparison must agree: an own hero at x 300 gives true and true,
            // one of toren's at 900 gives false and false.
            EXPECT_EQ(unit->BattleHeroInfo().owner() == SelfGuid(), unit->Place().x < 640) << unit->pos.Number();
        }
        world.player.Wait(0.5f);
        world.player.Picture(wins ? "versus-1-choice" : "versus-3-again");
        ASSERT_TRUE(Marked());
        ModBattle::Current()->turn->SelectTarget(Marked()->pos);
        ASSERT_TRUE(world.WaitFor(InTurn, 10));
        if (wins) {
            toren.Send("GameMessage_CRLeaveRoom", "isActiveQuit: true");
        } else {
            ASSERT_TRUE(world.Tap("QuitButton") && world.Tap("OKButton2"));
        }
        ASSERT_TRUE(world.WaitFor([&] { return battle.IsRoomEnd(); }, 20));
        EXPECT_EQ(battle.IsWin(), wins);
        world.player.Wait(0.5f);
        if (wins) world.player.Picture("versus-2-won");
        ASSERT_TRUE(world.WaitForObject("PVPBattleEndWindow/textMyName", 20));
        world.player.Wait(0.5f);
        world.player.Picture("versus-2-names");
        EXPECT_EQ(world.TextOf("PVPBattleEndWindow/textMyName") + " " + world.TextOf("PVPBattleEndWindow/textOthersName"), "Mira toren");
        EXPECT_TRUE(LeaveMatch(world));
        EXPECT_TRUE(world.WaitFor(
            [] { return GameEngine::Instance()->IsInMainCity() && Player::Find("HeroDevelopWindow") && !Player::Find("LoadingWindow"); },
            20));
    }
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

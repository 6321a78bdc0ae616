#include <gtest/gtest.h>

#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "protocol/battle.pb.h"
#include "protocol/room.pb.h"
#include "support/battle_steps.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// A battle that the server computes, and counts its results.
constexpr const char* roomBattle = R"(
    local role = roleOf('mira')
    startRoom { type = 1, level = tables.LevelData.levelInfoList[101], players = { role }, teams = { fightingTeam(role) }, finished = function(_, victory)
        role.results = (role.results or 0) + 1
        role.player:send('GameMessage_GCInfiniteTowerFightResultRET', { result = 0, succeed = victory and 0 or 1, rewards = { normal = {} }, heroattrinfo = {} })
    end })";

/// The player finds a battle that waits for him, loses the connection in the middle of it and again at the last blow, and still
/// wins it once.
TEST(Journey, Reconnect) {
    World world("veteran('mira')");
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    world.server.Run(roomBattle);
    GameEngine::Send(GameMessage::GameMessage_CGReqRoomInfo(), Reply::None);  // as the city does when it opens
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("AutoButton") != nullptr; }, 30) && world.Tap("AutoButton"));
    ASSERT_TRUE(world.WaitFor(InTurn, 30));
    const ModBattle* before = ModBattle::Current();
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(world.WaitFor([&] { return InTurn() && ModBattle::Current() != before; }, 30));

    // The rules know the winner before anybody has seen the blow.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('mira').room.battle:Winner() or 0") != "0"; }, 120));
    ASSERT_FALSE(ModBattle::Current()->IsRoomEnd());
    before = ModBattle::Current();
    world.server.DropAll();
    world.server.Run("for _ = 1, 20 do advanceRooms(1) end");
    ASSERT_EQ(world.server.Run("return tostring(roleOf('mira').room.battle.over)"), "true");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(
        world.WaitFor([&] { return ModBattle::Current() && ModBattle::Current() != before && ModBattle::Current()->IsRoomEnd(); }, 30));
    EXPECT_TRUE(ModBattle::Current()->IsWin());
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.InCity());
    EXPECT_EQ(world.server.Run("return roleOf('mira').results"), "1");
}

/// A client that came back into a trial hasn't seen where it was entered. The player may fight it again all the same, and again; a page
/// that he has left that way doesn't come after later battles.
TEST(Journey, AgainAfterTheReturn) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    world.server.Run(R"(
        local role, level = roleOf('mira'), nil
        for _, row in ipairs(tables.LevelData.levelInfoList.rows) do
            if row.groupId == tables.ChallengeInstanceData.ChallengeInstanceList[31].levelgroup then level = level or row end
        end
        startRoom { type = 3, level = level, players = { role }, teams = { fightingTeam(role) }, finished = function()
            push(role, function()
                local scene, result = bookBattle(role, { level = level.id, team = fightingTeam(role), costs = entry(level) }, false, {})
                tellAfter('GameMessage_GCInstanceFightResultRET', { result = 0, sceneinfo = scene, scenerewardinfo = result })
            end)
        end })");
    GameEngine::Send(GameMessage::GameMessage_CGReqRoomInfo(), Reply::None);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    auto loseAndTryAgain = [&] {
        if (!world.WaitFor(Chooses, 30)) return false;
        world.server.Run(
            "local role = roleOf('mira') role.room.battle:Message(role.guid, BattleMsgDefine.GameBattle_ForceEndBattle, "
            "NewRecord('GameBattle_ForceEndBattle', { isWin = false }))");
        auto asks = [&] { return Player::Find("BattleEndNewWindow/TryAgain") || (world.player.Tap("BattleEndNewWindow/continue"), false); };
        return world.WaitFor(asks, 60) && world.Tap("BattleEndNewWindow/TryAgain") && world.WaitForObject("NormalPVETeamWindow/start", 30);
    };
    ASSERT_TRUE(loseAndTryAgain());
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("LoadingWindow"); }, 20));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(loseAndTryAgain());
    EXPECT_FALSE(UIManager::Instance()->RecoverBackupPage(FightEndParam::WIN));
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitForObject("ChallengeInstanceWindow"));
}

/// Whoever gives up is gone: what the battle still brings is booked, and no window follows him.
TEST(Journey, NoResultFollowsWhoHasGivenUp) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    world.server.Run(roomBattle);
    GameEngine::Send(GameMessage::GameMessage_CGReqRoomInfo(), Reply::None);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 20));
    ASSERT_TRUE(world.InCity());
    world.player.Wait(1);
    EXPECT_EQ(world.server.Run("return roleOf('mira').results"), "1");
    EXPECT_FALSE(Player::Find("BattleEndNewWindow"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The server books a victory, and its answer is lost with the connection. The player has what the server says.
TEST(Journey, AVictoryCountsOnce) {
    constexpr int material = 42000011;
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    EnterLevel(101);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    world.server.Run(R"(
        local book = on.GameMessage_CGLeaveScene
        on.GameMessage_CGLeaveScene = function(player, request)
            on.GameMessage_CGLeaveScene = book
            book({ account = player.account, open = true, send = function() end }, request)
            local role = roleOf('mira')
            role.player = player
            gain(role, 42000011, 3, role.lastResult.scenerewardinfo.rewards.normal)
            booked = true
        end)");
    ModBattle::Current()->turn->ForceEndBattle(true);
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(booked)") == "true"; }, 20));
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.InCity());
    std::string truth = world.server.Run("return roleOf('mira').items[" + std::to_string(material) + "]");
    EXPECT_TRUE(world.WaitFor([&] { return std::to_string(ServerData<ServerBagData>().GetItemCount(material)) == truth; }, 2))
        << ServerData<ServerBagData>().GetItemCount(material) << " for " << truth;
}

/// Whoever gives up a demonstration is back at the page, the tab and the hero where he started it.
TEST(Journey, DemonstrationEndsWhereItBegan) {
    World world("veteran('mira') sylva = newHero(roleOf('mira'), 5010, 3, 5)");
    ASSERT_TRUE(EnterCity(world));
    auto about = std::make_shared<TestStagegMsg>();
    about->heroGuid = std::stoll(world.server.Run("return sylva.guid"));
    UIManager::Instance()->GoToPage(WindowPage::HeroDevelopWindow, about);
    for (const char* button : {"DevelopButton", "quickOpen", "CommentButton", "cmptRecommend/btnPlay"})
        ASSERT_TRUE(world.Tap(button)) << button;
    ASSERT_TRUE(world.WaitFor([] { return InTurn() || Chooses(); }, 30));
    ASSERT_TRUE(world.Tap("QuitButton") && world.Tap("OKButton2"));
    ASSERT_TRUE(world.WaitForObject("HeroCommentWindow", 20));
    EXPECT_EQ(world.TextOf("HeroCommentWindow/heroName"), "Sylva");
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitForObject("HeroDevelopWindow/UpgradeButton"));
    EXPECT_EQ(world.TextOf("HeroDevelopWindow/HeroName"), "Sylva");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The opening's battle lets nobody hang: whoever leaves it reads on.
TEST(Journey, TheStoryGoesOnAfterTheFirstBattle) {
    World world("settings.checkpoint = 200");
    ASSERT_TRUE(world.LogIn("nora") && world.Tap("beginButton"));
    ASSERT_TRUE(world.Tap("btnRandom") && world.Tap("CreateWindow/btnOk"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    EXPECT_TRUE(ModBattle::Current()->InitMsg().isintrobattle());
    ModBattle::Current()->Quit();
    EXPECT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity() && Player::Find("MainCityWindow"); }, 30));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

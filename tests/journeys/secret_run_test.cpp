#include <gtest/gtest.h>

#include <set>

#include "data/hero/server_hero_data.h"
#include "data/room/room_requests.h"
#include "data/room/server_pre_room_list.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "protocol/secret_area.pb.h"
#include "support/islander.h"
#include "support/second_player.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// `enter` leads the player's team on, straight into the way's next room of a kind.
constexpr const char* islands = R"(
    function enter(name, kind)
        local run = roleOf(name).secretRun
        for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do
            if row.mapid == run.map and row.roomtype == kind then run.phase, run.next, run.farewell, run.left = 'road', row.id, 0, 60 end
        end
    end
    function wounds(name)
        local list, role = {}, roleOf(name)
        for _, guid in ipairs(role.secretRun and role.secretRun.members[1].team.heroes or {}) do
            if role.heroes[guid] then list[#list + 1] = role.heroes[guid].secretHp or 0 end
        end
        return table.concat(list, ' ')
    end
    veteran('mira') )";

std::string Ask(PracticeServer& server, const std::string& expression, const std::string& name = "mira") {
    return server.Run("local me = roleOf('" + name + "') return " + expression);
}

void NoComplaints(const LogCapture& log) {
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

/// Gives a hero's turn for the first thing in his bag that helps anybody now.
bool UseThing(World& world) {
    auto* things = dynamic_cast<Component*>(Player::Find("battleItemList"));
    for (int slot = 0; things && slot < things->ChildCount(); ++slot) {
        Object* thing = things->GetChildAt(slot);
        if (!thing->Touchable()) continue;
        world.player.Tap(thing);
        if (dynamic_cast<Button*>(thing)->Selected() && Marked()) {
            world.player.Picture("secret-run-thing");
            return Aim(world);
        }
    }
    return false;
}

/// Alone through every room, up to the lord of the islands.
TEST(Journey, DISABLED_SecretRun) {
    World world(std::string(islands) + enemiesFallAtOnce);
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::SecretAreaEntranceWindow);
    ASSERT_TRUE(world.WaitForObject("levelList"));
    int entries = std::stoi(Ask(world.server, "me.secretareatimes")), stamina = std::stoi(Ask(world.server, "me.stamina"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("SecretAreaEntranceWindow/StartButton") &&
                world.WaitForObject("SecretAreaSingleTeamSelectionWindow/startbutton"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("SecretAreaSingleTeamSelectionWindow/startbutton"));
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
    EXPECT_EQ(Ask(world.server, "me.secretareatimes"), std::to_string(entries - 1));
    EXPECT_EQ(Ask(world.server, "me.stamina"), std::to_string(stamina - 10));

    Islander mira(world);
    if (const char* kind = std::getenv("KIND")) world.server.Run(std::string("enter('mira', ") + kind + ")");
    std::set<std::string> seen;
    bool used = false;
    auto here = [&] { return Ask(world.server, "me.secretRun and me.secretRun.room.positionid or 0"); };
    auto hasWon = [&] {
        // A picture of each room, and of each window in it.
        std::string window;
        for (const auto& child : Stage::Root()->Children())
            if (child->Shown() && child->name != "BarWindow" && child->name != "LoadingWindow") window = child->name;
        if (seen.insert(here() + "-" + window).second) {
            world.player.Wait(0.5f);
            world.player.Picture("secret-run-" + here() + "-" + window);
        }
        if (!used && Chooses() && UseThing(world)) used = true;
        else mira.Act();
        return Player::Find("BattleEndNewWindow") != nullptr;
    };
    bool won = world.WaitFor(hasWon, std::getenv("LEFT") ? atoi(std::getenv("LEFT")) : 25);
    if (!won) {
        world.player.Picture("secret-run-stuck");
        NoComplaints(world.log);
        std::string all;
        for (const auto& child : Stage::Root()->Children())
            if (child->Shown()) all += child->name + " ";
        ADD_FAILURE() << all << Ask(world.server, "me.secretRun.phase .. tostring(me.secretRun.left)");
    }
    ASSERT_TRUE(won) << "in room " << here();
    EXPECT_TRUE(used);
    for (int place = 1; place <= 12; ++place)
        EXPECT_TRUE(std::ranges::any_of(seen, [&](const std::string& one) { return one.starts_with(std::to_string(place) + "-"); }))
            << place;
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitForObject("SecretAreaEntranceWindow/levelList", 60));
    EXPECT_EQ(Ask(world.server, "me.secret.difficulty"), "1");
    EXPECT_EQ(Ask(world.server, "me.secretRun == nil and me.room == nil and wounds('mira')"), "");
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerSecretData>().difficulty == 1; }));
    world.player.Wait(1);
    auto* levels = dynamic_cast<List*>(Player::Find("levelList"));
    world.player.Tap(levels->GetChildAt(1));
    EXPECT_EQ(levels->SelectedIndex(), 1) << "the next level is open";
    world.player.Picture("secret-run-home");
    NoComplaints(world.log);
}

}  // namespace
}  // namespace Orvane

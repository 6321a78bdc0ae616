/*
 * Takes a player through the secret islands on a practice server: choosing a level, buying an
 * entry, wearing halidoms, choosing a team alone or with a partner, and leaving from the landing.
 * A script sets up the role on the server, and small helpers look into the lists and controllers
 * on the screen. The first two journeys compare what a window shows, what the client's ServerData
 * holds and what the server's own tables say. The last one opens the windows directly with
 * hand-made arguments and takes pictures at three screen shapes.
 */
#include <gtest/gtest.h>

#include "data/item/server_bag_data.h"
#include "data/own_guid.h"
#include "data/secret_area/secret_area_args.h"
#include "data/server_data_manager.h"
#include "protocol/battle.pb.h"
#include "secret_area/halidom_widgets.h"
#include "secret_area/halidom_windows.h"
#include "support/world.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

/// A player who has been to the secret islands, and brought some halidoms home.
struct Islands : World {
    // The caller's settings are appended to the script, so they run when Mira exists and may use
    // her. Halidom 2 is gained three times but takes one item in the cabinet: the items begin 1,
    // 2, 3, 5, which is why index 3 means halidom 5 in the landing journey.
    explicit Islands(const std::string& settings = "")
        : World(
              "veteran('mira') for _, id in ipairs({ 1, 2, 2, 2, 3, 5, 7, 8 }) do gainHalidom(roleOf('mira'), id) end "
              "secretOf(roleOf('mira')).difficulty = 7 " +
              settings) {}
    // Runs even when an ASSERT has ended the test early. ADD_FAILURE doesn't stop, so all captured
    // lines are reported. The log belongs to the base, which is destroyed after this body, so it
    // can still be read here.
    ~Islands() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
    // The expression may use `me`, and the answer is always text: numbers go through std::stoi or
    // are compared as strings.
    std::string Value(const std::string& expression) { return server.Run("local me = roleOf('mira') return " + expression); }
    /// Through the gate on the map of adventures.
    bool Land() {
        UIManager::Instance()->GoToPage(WindowPage::MainMapWindow);
        player.Wait(1.6f);
        player.Drag({900, 650}, {700, 650});
        // The map has to come to rest after the drag before the entrance is tapped. Waiting for
        // difficulty 7, the number that the constructor's script sets, holds the caller until the
        // server's data has reached the client.
        player.Wait(0.6f);
        return Tap("MainMapWindow/SecretAreaEntranceWindow") && WaitForObject("levelList") &&
               WaitFor([] { return ServerData<ServerSecretData>().difficulty == 7; });
    }
    // Gives null when the list isn't on the screen, when the index lies past its end, or when the
    // child is no Component. The index must not be negative, as that isn't checked.
    static Component* Item(const std::string& list, int index) {
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        return items && index < items->ChildCount() ? dynamic_cast<Component*>(items->GetChildAt(index)) : nullptr;
    }
    // A missing component gives an empty string, so a test for "not this page" also holds when the
    // window is gone. The controller itself must exist on a component that was found.
    static std::string Page(const std::string& path, const char* controller) {
        auto* component = dynamic_cast<Component*>(Player::Find(path));
        return component ? component->GetController(controller)->Page() : "";
    }
};

/// The room in which a way begins, for one player or two.
std::shared_ptr<SecretAreaRoomData> Landing(int players, int place = 1) {
    // Stands in for what a server would send, so that the landing can be shown without a way
    // having begun. The place is added to 100: Landing(1, 4) makes room 104 both the origin and
    // the current room.
    auto start = std::make_shared<GameMessage_RCStartSecretAreaRoomRET>();
    start->set_mapid(1);
    start->set_originsecretroomid(100 + place);
    start->set_secretroomid(100 + place);
    start->set_roomguid(77);
    start->set_room_server_id(1);
    start->set_leaderplayerguid(OwnGuid());
    for (int i = 0; i < players; ++i) {
        // The player comes last: with two players, i = 0 gets guid 7 and i = 1 the own guid; with
        // one, i = 0 is already the last.
        int64_t guid = i == players - 1 ? OwnGuid() : 7;  // the partner's box may come first
        start->add_battleplayers()->set_guid(guid);
        auto& box = *start->add_playerhalidombox();
        box.set_playerguid(guid);
        for (int slot = 0; slot < 6; ++slot) {
            auto& halidom = *box.add_halidombox();
            // Both boxes have halidom 3 in slot 2. The player's has halidom 1 in slot 0 besides,
            // the partner's halidom 5 in slot 4, so mixed-up boxes would show in the picture. The
            // other slots keep id 0.
            if (slot == 2 || slot == (guid == OwnGuid() ? 0 : 4)) halidom.set_id(slot + 1);
            halidom.set_level(slot);
        }
    }
    auto room = std::make_shared<SecretAreaRoomData>();
    room->msgStartRoom = start;
    room->msg_StartSecretAreaLogic = std::make_shared<GameMessage_RCStartSecretAreaLogicRET>();
    room->msg_StartSecretAreaLogic->set_countdown(60);
    return room;
}

/// A level that is still closed stays so; another entry is bought once; one halidom is put on, one taken off; a team sets sail.
TEST(Journey, SecretEntrance) {
    Islands world;
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.Land());
    player.Wait(0.5f);
    player.Picture("islands-1-entrance");
    auto* levels = dynamic_cast<List*>(Player::Find("levelList"));
    ASSERT_TRUE(levels && levels->ChildCount() == 12);
    EXPECT_EQ(levels->SelectedIndex(), 0);
    // The list counts from 0, so child 6 is level 7, the difficulty that the script gave the role.
    // It can be chosen; child 9, tapped below, is level 10 and brings a warning while the
    // selection stays at 6.
    player.Tap(levels->GetChildAt(6));
    player.Wait(0.7f);
    player.Picture("islands-2-level-7");
    EXPECT_EQ(levels->SelectedIndex(), 6);
    EXPECT_EQ(Islands::Page("center", "curses"), "some");
    // A tap goes to a place on the screen, so the item is scrolled into view and given time to
    // arrive first.
    levels->ScrollToView(9);
    player.Wait(0.2f);
    player.Tap(levels->GetChildAt(9));
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "level 10 follows level 9";
    EXPECT_EQ(levels->SelectedIndex(), 6);

    // Another entry.
    int entries = std::stoi(world.Value("me.secretareatimes")), stones = std::stoi(world.Value("me.currency_1"));
    ASSERT_TRUE(world.Tap("openTimes/add") && world.WaitForObject("BuySecretAreaTimeWindow/btnOk"));
    player.Wait(0.5f);
    player.Picture("islands-3-entry");
    world.Tap("btnOk");
    // The purchase is answered later, so the label is waited for. After that the server's own
    // numbers are compared: one entry more, and 60 less of currency_1.
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("openTimes/num") == std::to_string(entries + 1); }));
    EXPECT_EQ(world.Value("me.secretareatimes"), std::to_string(entries + 1));
    EXPECT_EQ(world.Value("me.currency_1"), std::to_string(stones - 60));
    world.Tap("BuySecretAreaTimeWindow/close");

    // What is chosen counts when it is confirmed.
    ASSERT_TRUE(world.Tap("adjustButton") && world.WaitForObject("HalidomBagWindow/halidomList"));
    player.Wait(0.4f);
    player.Tap(Islands::Item("HalidomBagWindow/halidomList", 1));
    player.Wait(0.3f);
    // A chosen item turns the places into targets. Item 1, halidom 2, then goes to place 2, and
    // item 0, halidom 1, to place 1.
    EXPECT_EQ(Islands::Page("Btn_Num2", "show"), "replace");
    player.Picture("islands-4-cabinet");
    world.Tap("Btn_Num2");
    player.Tap(Islands::Item("HalidomBagWindow/halidomList", 0));
    world.Tap("Btn_Num1");
    // The server's table has six places, 0 for an empty one. It is still all zeros here, as the
    // two choices exist in the window alone; after the confirmation it reads 1 2 0 0 0 0.
    EXPECT_EQ(world.Value("table.concat(me.secret.worn, ' ')"), "0 0 0 0 0 0");
    ASSERT_TRUE(world.Tap("cirfirmButton"));
    // Both the window and the client's data must have followed. The size is checked before index 1
    // is read, since the list may be shorter until the answer has come.
    ASSERT_TRUE(world.WaitFor([] {
        return Islands::Page("HalidomBagWindow/HalidomCabinet", "state") != "changed" &&
               ServerData<ServerSecretData>().equipedHalidomList.size() == 6 && ServerData<ServerSecretData>().equipedHalidomList[1];
    }));
    EXPECT_EQ(world.Value("table.concat(me.secret.worn, ' ')"), "1 2 0 0 0 0");
    player.Wait(0.3f);
    // Taking off is a pending change like putting on: it needs the same confirmation, and empties
    // place 1 without moving halidom 2 out of place 2.
    ASSERT_TRUE(world.Tap("Btn_Num1/unloadButton"));
    player.Wait(0.2f);
    player.Picture("islands-5-changed");
    ASSERT_TRUE(world.Tap("cirfirmButton"));
    ASSERT_TRUE(world.WaitFor([] { return !ServerData<ServerSecretData>().equipedHalidomList[0]; }));
    EXPECT_EQ(world.Value("table.concat(me.secret.worn, ' ')"), "0 2 0 0 0 0");
    world.Tap("HalidomBagWindow/closeButton");

    // A finger that stays asks what it does.
    ASSERT_TRUE(world.WaitForObject("SecretAreaEntranceWindow/halidomList"));
    player.Wait(0.3f);
    auto* worn = Islands::Item("SecretAreaEntranceWindow/halidomList/halidomList", 1);
    ASSERT_TRUE(worn);
    // The checks in the lambda run while the finger is still down. When Hold has returned the
    // finger is up, and the tip must be gone.
    player.Hold(worn, 0.6f, [&] {
        EXPECT_TRUE(Player::Find("HalidomTipWindow/tipsComponent"));
        player.Picture("islands-6-tip");
    });
    EXPECT_FALSE(Player::Find("HalidomTipWindow")) << "it goes with the finger";

    // Somebody else comes along. The player's own teams stay as they are.
    std::string teams = world.Value("table.concat(me.teams[1].heroes, ' ')");
    ASSERT_TRUE(world.Tap("StartButton") && world.WaitForObject("SecretAreaSingleTeamSelectionWindow/board"));
    player.Wait(0.6f);
    world.Tap("SecretAreaSingleTeamSelectionWindow/board/heroHead1");
    player.Wait(0.3f);
    player.Picture("islands-7-team");
    auto* heroes = dynamic_cast<List*>(Player::Find("cmptHero/listHero"));
    ASSERT_TRUE(heroes);
    player.Tap(heroes->GetChildAt(3));
    player.Wait(0.3f);
    ASSERT_TRUE(world.Tap("SecretAreaSingleTeamSelectionWindow/startbutton"));
    // Either field will do, since it depends on how far the server has come whether the team is
    // still waiting in nextTeam or already belongs to a run.
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.nextTeam or me.secretRun") != "nil"; }));
    EXPECT_EQ(world.Value("table.concat(me.teams[1].heroes, ' ')"), teams);
}

/// Two choose their team; the one who leads sets sail when the other is ready. On the landing he changes his halidoms once more.
TEST(Journey, SecretLanding) {
    // Toren has no client here. `says` gives him an open player whose send drops everything, and
    // calls the server's handler directly, as if his message had arrived. It is global, so that
    // later scripts can call it too.
    Islands world(R"(
        veteran('toren')
        function says(message, fields)  -- Toren, whose client only listens
            local toren = roleOf('toren')
            toren.player = { open = true, account = accounts.toren, send = function() end }
            on['GameMessage_' .. message](toren.player, fields)
        end)");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world) && world.Land());
    std::string teams = world.Value("table.concat(me.teams[1].heroes, ' ')");
    player.Tap(Islands::Item("levelList", 0));
    ASSERT_TRUE(world.Tap("teamStartButton") && world.WaitForObject("PreRoomPlatformWindow/createButton"));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("PreRoomPlatformWindow/createButton") && world.WaitForObject("CreatePreRoomWindow/confirm"));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("CreatePreRoomWindow/confirm") && world.WaitForObject("PreRoomWindow/emptyMember2"));
    // Toren finds the room through Mira's role. He has to enter before he can say that he is
    // ready.
    world.server.Run(
        "local room = roleOf('mira').preRoom says('CGPreRoomEnter', { preroomid = room.guid }) says('CGPreRoomReady', { ready = true })");
    ASSERT_TRUE(world.WaitForObject("PreRoomWindow/member2"));
    player.Wait(0.5f);
    player.Picture("islands-together-0-room");
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    ASSERT_TRUE(world.WaitForObject("SecretAreaMultiTeamSelectionWindow/board"));
    // The text stays empty until the countdown has begun, so this also waits for the server's part
    // of the choice.
    ASSERT_TRUE(world.WaitFor([&] { return !world.TextOf("SecretAreaMultiTeamSelectionWindow/countDown").empty(); }));
    player.Wait(0.5f);
    world.Tap("board/heroHead1");
    player.Wait(0.3f);
    player.Tap(dynamic_cast<List*>(Player::Find("cmptHero/listHero"))->GetChildAt(2));
    player.Wait(0.5f);
    player.Picture("islands-together-1-team");
    // Gives what the server has noted as Mira's picks, or an empty string while there is no
    // choice.
    auto picks = [&] { return world.Value("me.choice and table.concat(me.choice.picks[me.guid], ' ') or ''"); };
    world.Tap("board/heroHead3");
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "this place is the partner's";
    world.Tap("SecretAreaMultiTeamSelectionWindow/startbutton");
    player.Wait(0.5f);
    EXPECT_TRUE(Player::Find("SecretAreaMultiTeamSelectionWindow")) << "the other isn't ready";
    // Kept now, to be compared with the team that the run carries once the way has begun.
    std::string mine = picks();
    // Sets the flag in the server's table instead of sending a message. The client notices by
    // itself, and its button loses the grey.
    world.server.Run("local toren = roleOf('toren') toren.choice.ready[toren.guid] = true");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("SecretAreaMultiTeamSelectionWindow/startbutton")->Grayed(); }));
    ASSERT_TRUE(world.Tap("SecretAreaMultiTeamSelectionWindow/startbutton"));

    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow/ajustButton", 60));
    EXPECT_EQ(world.Value("table.concat(me.secretRun.members[1].team.heroes, ' ')"), mine);
    EXPECT_EQ(world.Value("table.concat(me.teams[1].heroes, ' ')"), teams) << "the player's own teams stay as they are";
    // Toren is the second member, so index 1 of the list has to turn to the prepared state.
    world.server.Run("says('CRSecretAreaLogicReady', {})");
    EXPECT_TRUE(world.WaitFor([] {
        Component* toren = Islands::Item("TeamMemberWindow/teamMemberList", 1);
        return toren && toren->GetController("state")->Page() == "prepared";
    }));
    player.Wait(0.5f);
    player.Picture("islands-together-2-landing");
    // The landing must survive this key: the next step taps a button on it.
    player.Press(Key::Escape);
    ASSERT_TRUE(world.Tap("ajustButton") && world.WaitForObject("HalidomBagWindow/halidomList"));
    player.Wait(0.4f);
    // Index 3 is halidom 5, and it goes to place 5. Lua counts places from 1 and the lists here
    // from 0, so the same place is worn[5] on the server and item 4 on the landing.
    player.Tap(Islands::Item("HalidomBagWindow/halidomList", 3));
    world.Tap("Btn_Num5");
    ASSERT_TRUE(world.Tap("cirfirmButton"));
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.secret.worn[5]") == "5"; }));
    world.Tap("HalidomBagWindow/closeButton");
    auto worn = [] {
        auto* column = dynamic_cast<HalidomColumn*>(Islands::Item("SecretAreaPrepareRoomWindow/halidomList/halidomList", 4));
        return column && column->Halidom() && column->Halidom()->halidom.rawData->id == 5;
    };
    EXPECT_TRUE(world.WaitFor(worn)) << "the landing shows it, too";
    ASSERT_TRUE(world.Tap("SecretAreaPrepareRoomWindow/fanhui") && world.WaitForObject("BattleWarningWindow/OKButton2"));
    player.Wait(0.4f);
    player.Picture("islands-together-3-leave");
    world.Tap("BattleWarningWindow/OKButton2");
    // Leaving is confirmed in a warning first. The player counts as home when the city is there
    // and no loading window lies over it; the server must have dropped the run by then.
    ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity() && !Player::Find("LoadingWindow"); }, 60));
    EXPECT_EQ(world.Value("me.secretRun == nil"), "true");
}

/// Every screen before a way and around it, on screens of all shapes.
TEST(Journey, SecretScreens) {
    Islands world;
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    // This journey doesn't pass through Land, so it asks for the data itself and waits for the
    // script's difficulty in the same way.
    ServerSecretData::RequireData();
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerSecretData>().difficulty == 7; }));
    ServerDataManager::Instance()->userClientData.secretAreaLevel = 6;
    // ASSERT_TRUE leaves the lambda, not the test, so a window that doesn't open costs its own
    // picture and the others are still taken. Closing it again keeps it out of the next picture.
    auto show = [&](EnforceWindowPage page, const EventArgsPtr& args, const std::string& name) {
        EnforceWindow* window = ui.OpenEnforceWindow(page, args);
        ASSERT_TRUE(window) << name;
        player.Wait(0.9f);
        player.Picture("islands-screen-" + name);
        ui.CloseEnforceWindow(window);
        player.Wait(0.1f);
    };
    // The sizes give the shapes: 1280 by 720 is 16:9, 960 by 720 is 4:3, and 2000 by 900 is 20:9.
    for (auto [name, width, height] : {std::tuple("16-9", 1280, 720), std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        world.screen.Resize(width, height);
        player.Wait(0.2f);
        std::string shape = std::string("-") + name;
        ASSERT_TRUE(ui.GoToPage(WindowPage::SecretAreaEntranceWindow));
        player.Wait(0.6f);
        player.Picture("islands-screen-entrance" + shape);
        show(EnforceWindowPage::HalidomBagWindow, std::make_shared<HalidomBagWindowArgs>(1, 40.f), "cabinet" + shape);
        show(EnforceWindowPage::SecretAreaPrepareRoomWindow, Landing(1), "landing" + shape);
        show(EnforceWindowPage::SecretAreaPrepareRoomWindow, Landing(2), "landing-two" + shape);
        // The map is shown from room 104, with 101 and 102 as the steps taken and 105 and 106
        // handed over as arguments.
        auto room = Landing(1, 4);
        room->msgStartRoom->add_secretroomsteps(101);
        room->msgStartRoom->add_secretroomsteps(102);
        show(EnforceWindowPage::SecretAreaMapWindow,
             std::make_shared<SecretAreaMapWindowArgs>(room->msgStartRoom, false, std::vector{105, 106}, 20.f), "map" + shape);
        show(EnforceWindowPage::SecretAreaSingleTeamSelectionWindow, nullptr, "team" + shape);
        GameMessage_GCEnterMultiSecretAreaRET together;
        // The player comes first in this message, and last in what Landing makes, so the pictures
        // cover both orders.
        together.add_battleplayers()->set_guid(OwnGuid());
        together.add_battleplayers()->set_guid(7);
        show(EnforceWindowPage::SecretAreaMultiTeamSelectionWindow,
             std::make_shared<ReplyArgs<GameMessage_GCEnterMultiSecretAreaRET>>(together), "together" + shape);
        show(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow, Landing(2), "fire" + shape);
        // Leaves the entrance, so that the next shape opens the page anew at its own size.
        ui.OpenBackWindowPage();
    }
}

}  // namespace
}  // namespace Orvane

/*
 * Plays whole runs through the secret area against a practice server: alone, across a lost
 * connection, with a second player, and with random cuts of the line. The Lua text given to the
 * server adds helpers that skip ahead or hold a request back. The tests then work the windows as a
 * player would. Ask reads the state on the server, and the checks compare it with what the
 * windows, the field or the client's own data show. The helpers must be loaded before any step
 * that calls them.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "battle/flow/secret_area_room.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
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
    veteran('mira')
    roleOf('mira').token_5 = 0 )";

// Binds `me` to the role and puts `return` in front of the expression, so "me.stamina" runs as
// "local me = roleOf('mira') return me.stamina". Statements don't fit there; a caller that needs
// them wraps them in a function called on the spot. The answer is text, which is why numbers are
// compared as strings.
std::string Ask(PracticeServer& server, const std::string& expression, const std::string& name = "mira") {
    return server.Run("local me = roleOf('" + name + "') return " + expression);
}

// Adds a failure for each line without stopping, so that one run shows the whole log. It belongs
// behind the last step, since lines logged later go unnoticed.
void NoComplaints(const LogCapture& log) {
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

/// In a fight, and before anybody has acted.
bool HasThings() {
    ModBattle* battle = ModBattle::Current();
    // The order matters: Over() is asked only once a battle, its secret room and a current round
    // are known to exist.
    if (!battle || !battle->secretRoom || !battle->GetCurRoundInfo() || Over()) return false;
    // This question has a side effect: automatic play is switched off, so that the turn is left
    // for UseThing.
    if (battle->IsAuto()) battle->turn->SetAuto(false);
    return std::ranges::any_of(battle->secretRoom->Items(), [](int item) { return item > 0; });
}

/// Gives a hero's turn for the first thing in his bag that helps anybody now.
bool UseThing(World& world) {
    // The cast of a missing list gives null, which ends the loop before its first pass and so
    // returns false.
    auto* things = dynamic_cast<Component*>(Player::Find("battleItemList"));
    for (int slot = 0; things && slot < things->ChildCount(); ++slot) {
        Object* thing = things->GetChildAt(slot);
        if (!thing->Touchable()) continue;
        world.player.Tap(thing);
        // A tap alone proves nothing. Only a thing that stays selected and marks somebody is worth
        // aiming; otherwise the next slot is tried.
        if (dynamic_cast<Button*>(thing)->Selected() && Marked()) {
            // At a height of 720 the widths give the three shapes: 960 is 4:3, 1600 is 20:9 and
            // 1280 is 16:9. The last one stays for the rest of the run.
            for (auto [shape, width] : {std::pair("4-3", 960), {"20-9", 1600}, {"16-9", 1280}}) {
                world.screen.Resize(width, 720);
                world.player.Wait(0.2f);
                world.player.Picture(std::string("secret-run-thing-") + shape);
            }
            return Aim(world);
        }
    }
    return false;
}

/// Alone through every room, up to the lord of the islands.
TEST(Journey, SecretRun) {
    // Rooms that offer items are cut down to a single known one, while rooms with an empty list
    // keep it. This makes sure that UseThing can find something in the bag.
    World world(std::string(islands) + enemiesFallAtOnce +
                " for _, room in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do if #room.itemlist > 0 then room.itemlist = { "
                "102 } end end");
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::SecretAreaEntranceWindow);
    ASSERT_TRUE(world.WaitForObject("levelList"));
    // Both are read before the start, because the cost is checked as a difference: one entry and
    // 12 stamina. From 100 stamina, 88 must be left.
    int entries = std::stoi(Ask(world.server, "me.secretareatimes")), stamina = std::stoi(Ask(world.server, "me.stamina"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("SecretAreaEntranceWindow/StartButton") &&
                world.WaitForObject("SecretAreaSingleTeamSelectionWindow/startbutton"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("SecretAreaSingleTeamSelectionWindow/startbutton"));
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
    EXPECT_EQ(Ask(world.server, "me.secretareatimes"), std::to_string(entries - 1));
    EXPECT_EQ(Ask(world.server, "me.stamina"), std::to_string(stamina - 12));

    Islander mira(world);
    // Keys join place and window, as in "3-DialogRoomWindow". They keep a picture from being taken
    // twice and prove at the end that each place was visited.
    std::set<std::string> seen;
    bool used = false;
    // It is read while the chest's window is shown. The checks after the run use it as a key into
    // the server's equips and as a number for the client's bag, so the way must have led past a
    // chest.
    std::string kept;  // what was in the chest
    // Without a run the Lua expression falls through to 0, so this can still be asked once the run
    // is over.
    auto here = [&] { return Ask(world.server, "me.secretRun and me.secretRun.room.positionid or 0"); };
    // WaitFor calls this again and again, and each call makes at most one move. It is therefore
    // both the player's hand and the test for the end.
    auto hasWon = [&] {
        // A picture of each room, and of each window in it.
        std::string window;
        // The loop doesn't stop at the first match, so the last shown child gives the name. The
        // bar and the loading screen are left out because they would hide which window matters.
        for (const auto& child : Stage::Root()->Children())
            if (child->Shown() && child->name != "BarWindow" && child->name != "LoadingWindow") window = child->name;
        if (seen.insert(here() + "-" + window).second) {
            world.player.Wait(0.5f);
            world.player.Picture("secret-run-" + here() + "-" + window);
        }
        if (Player::Find("EquipTipWindow")) kept = Ask(world.server, "me.secretRun.members[1].found");
        // Until a thing has really been used, a fight that offers one gets no Act, which might
        // spend the turn otherwise. If it isn't time to choose, or nothing fits, `used` stays
        // false and the next call tries again.
        if (!used && HasThings()) used = Chooses() && UseThing(world);
        else mira.Act();
        return Player::Find("BattleEndNewWindow") != nullptr;
    };
    ASSERT_TRUE(world.WaitFor(hasWon, 600)) << "in room " << here();
    EXPECT_TRUE(used);
    // The dash in the prefix keeps place 1 from being found in "10-", "11-" or "12-".
    for (int place = 1; place <= 12; ++place)
        EXPECT_TRUE(std::ranges::any_of(seen, [&](const std::string& one) { return one.starts_with(std::to_string(place) + "-"); }))
            << place;
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitForObject("SecretAreaEntranceWindow/levelList", 60));
    EXPECT_EQ(Ask(world.server, "me.secret.difficulty"), "1");
    // If the run or the room were still there, the expression would give "false". With both gone,
    // wounds finds no members and walks an empty table.
    EXPECT_EQ(Ask(world.server, "me.secretRun == nil and me.room == nil and wounds('mira')"), "");
    EXPECT_EQ(Ask(world.server, "me.equips[" + kept + "] ~= nil"), "true") << "what was in the chest stays his";
    // The server's value was checked above. The client learns of it by message, so its copy has to
    // be waited for.
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerSecretData>().difficulty == 1; }));
    EXPECT_TRUE(ServerData<ServerBagData>().GetEquip(std::stoll(kept)));
    world.player.Wait(1);
    auto* levels = dynamic_cast<List*>(Player::Find("levelList"));
    // Children count from 0, so this is the second level. The tap selects it only if the finished
    // run has opened it.
    world.player.Tap(levels->GetChildAt(1));
    EXPECT_EQ(levels->SelectedIndex(), 1) << "the next level is open";
    world.player.Picture("secret-run-home");
    NoComplaints(world.log);
}

/// What stands on the field, with what is left of it.
std::string Standing(int team = 1) {
    // Each unit of the team gives "place:hero:hp ", such as "5:1201:10 ", and god beasts are
    // passed over. The colon and the closing space let a search for ":10 " miss 210 and 100. A
    // battle must be running, as Current() is used unchecked.
    std::string all;
    for (const auto& unit : ModBattle::Current()->field->Avatars())
        if (unit->TeamId() == team && !unit->pos.IsGodBeast())
            all += std::to_string(unit->pos.Number()) + ":" + std::to_string(unit->BattleHeroInfo().id()) + ":" +
                   std::to_string(unit->Hp()) + " ";
    return all;
}

bool TalkTo(World& world, const std::string& window) {
    // SpeechSign serves as the condition here and as the target below. It is asked anew after the
    // pause, so that the tap gets the sign as it is then.
    if (!world.WaitFor(SpeechSign, 60)) return false;
    world.player.Wait(0.3f);
    return world.player.Tap(SpeechSign()) && world.WaitForObject(window);
}

/// The device dies in the middle of a talk. Afterwards the talk goes on, and the wounds are the same; whoever gives up is home, and well.
TEST(Journey, SecretReturn) {
    // The server stands apart from the two Worlds and outlives the first, so the second logs in to
    // the same run.
    PracticeServer server;
    // Chance gives the lowest value: random(2, 6) returns 2, and random(6) or random() returns 1.
    // The talk can then not take another turn after the return.
    server.Run(std::string(islands) + "math.random = function(from, to) return to and from or 1 end");
    auto there = [&](SystemConfig& config) { config.LoginPort = server.LoginPort(); };
    // Stamina is divided by five and rounded down, so a small gain within the same five doesn't
    // show: 101 and 104 both give 20.
    auto paid = [&] { return Ask(server, "me.secretareatimes .. ' ' .. me.stamina // 5 .. ' ' .. me.token_5"); };
    // These are kept outside the block, because the first World is gone when they are compared.
    std::string question, team, costs;
    {
        World world("", there);
        ASSERT_TRUE(EnterCity(world));
        SendMsgEnterSecterScene(1);
        ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
        // Slot 1 gets 10, slot 2 gets 20 and so on, so that a mix-up among the heroes would show;
        // slots without an own hero are skipped. The wounds are set before enter, so that the next
        // room already opens with them.
        server.Run(
            "local me = roleOf('mira') for i, guid in ipairs(me.secretRun.members[1].team.heroes) do if me.heroes[guid] then "
            "me.heroes[guid].secretHp = 10 * i end end enter('mira', 5)");
        ASSERT_TRUE(TalkTo(world, "DialogRoomWindow"));
        std::string first = world.TextOf("DialogRoomWindow/dialogText");
        world.player.Wait(0.3f);
        world.player.Tap(dynamic_cast<Component*>(Player::Find("DialogRoomWindow/selectList"))->GetChildAt(0));
        // The first answer must have changed the text before it is noted down. Otherwise the
        // opening words would be kept, and a talk begun anew would look like one that went on.
        ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("DialogRoomWindow/dialogText") != first; }));
        question = world.TextOf("DialogRoomWindow/dialogText");
        team = Standing();
        costs = paid();
        // The log is checked before the line is cut, so that nothing the cut itself may log counts
        // as a complaint.
        NoComplaints(world.log);
        server.DropAll();
    }
    World world("", there);
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2", 30));
    world.player.Wait(0.5f);
    world.player.Picture("secret-return-1-question");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(TalkTo(world, "DialogRoomWindow"));
    world.player.Wait(0.5f);
    world.player.Picture("secret-return-2-back");
    EXPECT_EQ(world.TextOf("DialogRoomWindow/dialogText"), question);
    // Places, heroes and hit points must all match the text noted before the cut, so a changed
    // wound fails as surely as a missing hero.
    EXPECT_EQ(Standing(), team);
    ASSERT_TRUE(world.Tap("BarWindow/returnButton") && world.WaitForObject("BattleWarningWindow/OKButton2"));
    world.player.Wait(0.5f);
    world.player.Picture("secret-return-3-leave");
    ASSERT_TRUE(world.Tap("BattleWarningWindow/OKButton2"));
    ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 60) && world.InCity());
    EXPECT_EQ(Ask(server, "me.secretRun == nil and me.room == nil"), "true");
    // Giving up neither costs anything more nor pays anything back.
    EXPECT_EQ(paid(), costs);
    // The function returns the first wound it finds, so that a failure shows the number left
    // behind.
    EXPECT_EQ(
        Ask(server, "(function() for _, hero in pairs(me.heroes) do if (hero.secretHp or 0) ~= 0 then return hero.secretHp end end end)()"),
        "nil");
    // The server has healed the heroes in the line above; here the client's own copy must agree.
    for (const auto& hero : ServerData<ServerHeroData>().GetNormalHeroList()) EXPECT_EQ(hero->GetSecretAreaHeroBlood(), 0);
    NoComplaints(world.log);
}

// --- Two

/// Toren leads. At the fire he goes on with somebody else.
void PlayLeader(const SecondPlayer::Task& task) {
    // The second player's half of SecretGuest. It starts no script of its own but joins the server
    // whose port comes with the task, so what happens there is steered by the other half.
    World world("", [&task](SystemConfig& config) { config.LoginPort = task.loginPort; });
    ASSERT_TRUE(EnterCity(world, "toren"));
    SendMsgPreRoomCreate(20101, 1, 20, 1);
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    // The task's words carry Mira's guid, which the other half read from the server before it
    // started this one.
    SendMsgPreRoomInvitePlayer(std::stoll(task.words));
    ASSERT_TRUE(world.WaitFor(
        [] {
            auto* mira = dynamic_cast<Component*>(Player::Find("PreRoomWindow/member2"));
            return mira && mira->GetController("ready")->Page() == "yes";
        },
        180));
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    // The button exists before it may be pressed, so its gray state is watched as well as its
    // presence.
    auto ready = [] {
        Object* start = Player::Find("SecretAreaMultiTeamSelectionWindow/startbutton");
        return start && !start->Grayed();
    };
    ASSERT_TRUE(world.WaitFor(ready, 180));
    world.player.Wait(1);
    ASSERT_TRUE(world.Tap("SecretAreaMultiTeamSelectionWindow/startbutton"));
    Islander toren(world);
    ASSERT_TRUE(world.WaitFor(
        [&] {
            // This is tried on each call while the fire's answers are shown and the team board
            // isn't. Once the board is open, the branch is passed over and Act goes on from there.
            if (auto* answers = dynamic_cast<Component*>(Player::Find("RestRoomWindow/selectList"));
                answers && !Player::Find("SecretAreaRestRoomiTeamSelectionWindow")) {
                world.player.Wait(0.3f);
                // The second answer opens the board. There the first hero's head is tapped and
                // then the fourth in the list, which puts another hero in his place.
                world.player.Tap(answers->GetChildAt(1));
                if (!world.WaitForObject("SecretAreaRestRoomiTeamSelectionWindow/board")) return false;
                world.player.Wait(0.5f);
                world.Tap("board/heroHead1");
                world.player.Wait(0.3f);
                world.player.Tap(dynamic_cast<Component*>(Player::Find("cmptHero/listHero"))->GetChildAt(3));
                world.player.Wait(0.3f);
                world.player.Picture("secret-guest-3-others");
            }
            toren.Act();
            return Player::Find("BattleEndNewWindow") != nullptr;
        },
        300));
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitFor([] { return !ModBattle::Current(); }, 60));
    NoComplaints(world.log);
}

/// A guest on somebody else's way: he chooses the roads and his own heroes, she heals hers, and both are paid.
TEST(Journey, SecretGuest) {
    // Both players run this same test. The branch must come first, or the second one would set up
    // a server and a World of her own.
    if (auto task = SecondPlayer::Here()) return PlayLeader(*task);
    // `hold` wraps a server handler. The first request is noted in `asked` and kept inside a new
    // global function letThemGo; calling that frees the handler and passes the request on, and
    // later ones go straight through. Both messages share the one global, so the first hold must
    // be released before the second is reached.
    World world(std::string(islands) + enemiesFallAtOnce + R"(
        veteran('toren') roleOf('toren').token_5 = 0
        asked = {}
        function hold(message)  -- the first one waits until Mira has seen how things stand before it
            local take, free = on['GameMessage_' .. message]
            on['GameMessage_' .. message] = function(player, request)
                table.insert(asked, roleAt(player).charname)
                if free then return take(player, request) end
                function letThemGo() free, letThemGo = true, nil take(player, request) end
            end
        end
        hold 'CRSelectRoad' hold 'CRSecretAreaChangeHero')");
    // True from the moment a request is held until letThemGo clears itself.
    auto somebodyWaits = [&] { return world.server.Run("return letThemGo ~= nil") == "true"; };
    // Mira's value comes first, then Toren's, with a space between, so one comparison covers both.
    auto both = [&](const std::string& what) { return Ask(world.server, what) + " " + Ask(world.server, what, "toren"); };
    ASSERT_TRUE(EnterCity(world));
    // Noted before the run, because the change of heroes at the fire must not reach the teams kept
    // at home.
    std::string teams = both("table.concat(me.teams[1].heroes, ' ')");
    SecondPlayer toren("Journey.SecretGuest", world.server.LoginPort(), Ask(world.server, "me.guid"));
    ASSERT_TRUE(world.WaitForObject("ReceivePreRoomInvitationWindow/agreeButton", 180));
    ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton"));
    ASSERT_TRUE(world.WaitForObject("PreRoomWindow/readyButton", 60) && world.Tap("PreRoomWindow/readyButton"));
    ASSERT_TRUE(world.WaitForObject("SecretAreaMultiTeamSelectionWindow/n73", 60));
    world.player.Wait(1);
    world.player.Picture("secret-guest-1-team");
    ASSERT_TRUE(world.Tap("SecretAreaMultiTeamSelectionWindow/n73"));
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow/startbutton", 180) &&
                world.Tap("SecretAreaPrepareRoomWindow/startbutton"));

    ASSERT_TRUE(world.WaitForObject("SecretAreaMapWindow/place2", 180));
    ASSERT_TRUE(world.WaitFor(somebodyWaits, 60));
    world.player.Wait(0.5f);
    world.player.Picture("secret-guest-2-roads");
    // Mira taps two roads while Toren's request is held. Had either tap sent a request, her name
    // would stand in `asked` too.
    for (const char* place : {"SecretAreaMapWindow/place3", "SecretAreaMapWindow/place2"}) world.player.Tap(place);
    world.player.Wait(0.5f);
    EXPECT_EQ(world.server.Run("return table.concat(asked, ' ')"), "Toren") << "the leader chooses";
    world.server.Run("letThemGo()");
    ASSERT_TRUE(world.WaitFor([&] { return Ask(world.server, "me.secretRun.room.positionid") == "2"; }, 60));

    // Each role wounds only the heroes it owns, though the loop goes through the teams of all
    // members. All get 10, so that ":10 " marks a wounded hero in Standing.
    world.server.Run(
        "for _, name in ipairs { 'mira', 'toren' } do local me = roleOf(name) for _, member in ipairs(me.secretRun.members) do "
        "for _, guid in ipairs(member.team.heroes) do if me.heroes[guid] then me.heroes[guid].secretHp = 10 end end end end enter('mira', "
        "9)");
    ASSERT_TRUE(world.WaitFor(SpeechSign, 60));
    // Toren's change is held at this point, so the field can be noted before it. Without the hold
    // the new hero might already stand there, and the wait for a difference would run out.
    ASSERT_TRUE(world.WaitFor(somebodyWaits, 180)) << "toren changes his heroes";
    std::string before = Standing();
    world.server.Run("letThemGo()");
    ASSERT_TRUE(world.WaitFor([&] { return Standing() != before; }, 60));
    ASSERT_TRUE(TalkTo(world, "RestRoomWindow"));
    world.player.Wait(0.5f);
    world.player.Picture("secret-guest-4-fire");
    std::string hurt = Standing();
    // The first and the last ":10 " differ only if there are at least two. With none, both
    // searches give npos and the check fails as well.
    EXPECT_NE(hurt.find(":10 "), hurt.rfind(":10 ")) << hurt;
    world.player.Tap(dynamic_cast<Component*>(Player::Find("RestRoomWindow/selectList"))->GetChildAt(0));
    ASSERT_TRUE(world.WaitFor([&] { return Standing() != hurt; }, 60));
    // A failed find gives npos, which is never below the size, so the first half means that "5:"
    // is there. The second half holds when at most one ":10 " is left.
    EXPECT_TRUE(Standing().find("5:") < Standing().size() && Standing().find(":10 ") == Standing().rfind(":10 ")) << Standing();

    // The sum is worked out before the last room: with 40 and 0 shells this gives "140 100", which
    // must be the plain count of both after the run.
    std::string shells = both("me.token_5 + 100");
    world.server.Run("enter('mira', 4)");
    // Mira plays by herself only from here on; before this, her moves had to wait for the held
    // requests.
    Islander mira(world);
    ASSERT_TRUE(world.WaitFor(
        [&] {
            mira.Act();
            return Player::Find("BattleEndNewWindow") != nullptr;
        },
        180));
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitFor([] { return !ModBattle::Current(); }, 60));
    world.player.Wait(1);
    world.player.Picture("secret-guest-5-home");
    EXPECT_EQ(both("me.token_5"), shells);
    EXPECT_EQ(both("table.concat(me.teams[1].heroes, ' ')"), teams);
    EXPECT_TRUE(toren.IsGlad());
    NoComplaints(world.log);
}

// --- Chance

/// What the player believes to have.
std::string Believed() {
    // The map sorts by guid, so the order of the client's list doesn't matter. The text must match
    // that of `truth` letter for letter, as in "120 shells, 2 halidoms 35:1 0:0".
    std::map<int64_t, std::string> heroes;
    for (const auto& hero : ServerData<ServerHeroData>().GetNormalHeroList())
        heroes[hero->GetGUID()] =
            fmt::format("{}:{}", hero->GetSecretAreaHeroBlood(), static_cast<int>(hero->GetSecretAreaHeroIsExplore()));
    const auto& secret = ServerData<ServerSecretData>();
    std::string all = fmt::format("{} shells, {} halidoms", ServerData<ServerBagData>().GetItemCount(CommonEnum::SecretAreaCurrency),
                                  secret.halidomBag.size());
    for (const auto& [guid, state] : heroes) all += " " + state;
    return all;
}

// The server's side of Believed, with the same words in the same order. A wound is rounded down,
// so 34.7 reads as 34, and a value not set counts as 0.
constexpr const char* truth = R"(
    function truth(me)
        local all = me.token_5 .. ' shells, ' .. #inOrder(me.secret.halidoms) .. ' halidoms'
        for _, guid in ipairs(inOrder(me.heroes)) do
            local hero = me.heroes[guid]
            all = all .. ' ' .. math.floor(hero.secretHp or 0) .. ':' .. (hero.exploring or 0)
        end
        return all
    end )";

/// What keeps the player, for those who read of a failure.
std::string Whereabouts(PracticeServer& server) {
    // Without a run it stops at 'no way', since the fields below would not exist. The parts of a
    // fight may be nil, which %s prints as a word.
    std::string all = Ask(server, R"((function()
        local run = me.secretRun
        if not run then return 'no way' end
        local self, fight = run.members[1], run.fight and run.fight.players[me.guid]
        return ('room %d (kind %d), %s, %s s left, here %s, loaded %s, done %s, fight %s, its player away %s, loaded %s'):format(run.room.id,
            run.real.roomtype, run.phase, run.left, self.here, self.loaded, self.done, run.fight and (run.fight.over and 'over' or 'on'),
            fight and fight.away, fight and fight.loaded)
    end)())");
    all += NetworkSystem::Instance()->IsAsyncConnected() ? "; connected;" : "; no connection;";
    for (const auto& window : Stage::Root()->Children())
        if (window->Shown()) all += " " + window->name;
    return all;
}

/// However long somebody stays, and wherever the line breaks: after each room he has what the server says.
TEST(Secret, ChancePlays) {
    using Trouble = PracticeServer::Trouble;
    // Two chains run side by side: isHome plays and breaks the line, and after each new room
    // Believed is held against truth.
    World world(std::string(islands) + enemiesFallAtOnce + truth);
    TimeByFrames time(world.server);
    world.screen.Resize(640, 360);
    ASSERT_TRUE(EnterCity(world));
    int rooms = 0, cuts = 0;
    for (unsigned seed : {1, 3, 6}) {  // in the last the line breaks just as he leaves
        SCOPED_TRACE(fmt::format("seed {}", seed));
        // The same seed feeds this generator, the server's math.random and the Islander, so that a
        // failing seed can be played again.
        std::mt19937 random(seed);
        // There is just one entry for each seed. The check for 0 at the end also shows that a
        // repeated message didn't take a second one.
        world.server.Run(fmt::format("math.randomseed({}) roleOf('mira').secretareatimes, roleOf('mira').stamina = 1, 100", seed));
        Islander mira(world, seed);
        // He stays for one to four rooms: a remainder of 0 gives 1, and 3 gives 4.
        int left = static_cast<int>(1 + random() % 4);
        std::string room;
        SendMsgEnterSecterScene(1);
        auto isHome = [&] {
            // About one call in sixty picks a message and has the line break at it. `cuts` counts
            // these orders, not the breaks, because the message may not come again.
            if (random() % 60 == 0) {
                const char* messages[] = {"CRSelectRoad",
                                          "CRSecretAreaLogicReady",
                                          "CREnterRoom",
                                          "CRLoadComplete",
                                          "CRSecretEvent",
                                          "CRSecretAreaExpedition",
                                          "CRSecretAreaHeal",
                                          "CRSecretAreaSelectItem",
                                          "CRSecretAreaOpenBox",
                                          "CRSecretAreaConfirmEquip",
                                          "CRSecretAreaBuyHalidom",
                                          "CRSecretAreaChangeHero"};
                std::string message = std::string("GameMessage_") + messages[random() % std::size(messages)];
                world.server.SetTrouble(message, random() % 2 ? Trouble::Drop : Trouble::DropInFrame);
                ++cuts;
            }
            // The room is read only while the map is shown; at other times the old value stays, so
            // that nothing is compared in the middle of a room.
            std::string now = Player::Find("SecretAreaMapWindow") ? Ask(world.server, "me.secretRun and me.secretRun.room.id or 0") : room;
            if (now != room) {
                room = now;
                ++rooms;
                std::string wanted;
                // News may still be on its way, so both sides are read afresh on each try.
                // `wanted` keeps the last answer for the failure text.
                EXPECT_TRUE(world.WaitFor([&] { return Believed() == (wanted = Ask(world.server, "truth(me)")); }, 3))
                    << "room " << room << "\n"
                    << Believed() << "\n"
                    << wanted;
                --left;
            }
            // The result is closed first. While rooms are left, or a warning asks for an answer,
            // the Islander acts; only afterwards is the battle quit, and on each call until it is
            // gone.
            if (Player::Find("BattleEndNewWindow")) LeaveResult(world);
            else if (left > 0 || Player::Find("WarningWindow")) mira.Act();
            else if (ModBattle::Current() && Player::Find("BarWindow"))
                ModBattle::Current()->Quit();  // again, if it was lost with the line
            // Before the first room he is in the city without a run as well, which would pass for
            // being home; the noted room rules that out. A failure ends the wait at once.
            return HasFailure() || (!room.empty() && GameEngine::Instance()->IsInMainCity() && Ask(world.server, "me.secretRun") == "nil");
        };
        ASSERT_TRUE(world.WaitFor(isHome, 90)) << "stuck after room " << room << ": " << Whereabouts(world.server);
        world.player.Wait(1);
        EXPECT_EQ(Believed(), Ask(world.server, "truth(me)"));
        EXPECT_EQ(Ask(world.server, "me.secretareatimes"), "0");
        if (HasFailure()) return;
    }
    // The counts go into the test report, where they show how much the seeds really covered.
    RecordProperty("rooms", rooms);
    RecordProperty("cuts", cuts);
}

}  // namespace
}  // namespace Orvane

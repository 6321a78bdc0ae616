/*
 * Plays the secret area through the client's own windows, by taps and keys, while Lua snippets
 * arrange and read the state of the scripted server behind it. After EnterCity, a room test calls
 * Sail to start a run and Go to send that run to a room of a chosen kind. Most rooms are then
 * opened by TalkTo and count as finished when RoadsOpen sees the map again. Checks compare what
 * the windows show, what the client's data holds and what the server's role holds. The order
 * matters, because Go edits the run that Sail began.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "protocol/secret_area.pb.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// The Lua expressions below spell the same id out as a literal, so both have to change together.
constexpr int goldenKey = 30000013;

// The settings text follows veteran('mira') in one script, so it can already use roleOf('mira').
// The role's run lives on the server, and the helpers reach it by name through Lua.
struct Islands : World {
    explicit Islands(const std::string& settings = "") : World("veteran('mira') " + settings) {}
    // Lines still in the log fail the test, even when an ASSERT has returned early. A test that
    // expects a line has to clear it before its end, as SecretChest does.
    ~Islands() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
    // The text lands after a return, so it must be one expression. Anything with a loop is wrapped
    // in a function that is called on the spot. The answer comes back as text, and a missing value
    // reads "nil".
    std::string Value(const std::string& expression) { return server.Run("local me = roleOf('mira') return " + expression); }
    // std::stoi throws on text that doesn't start with a number, such as "nil", so the role must
    // have the token.
    int Shells() { return std::stoi(Value("me.token_5")); }

    /// From the city onto the way, and into its next room of a kind.
    bool Sail() {
        SendMsgEnterSecterScene(1);
        return WaitForObject("SecretAreaPrepareRoomWindow", 60);
    }
    // Rewrites the server's run so that its next room is one of this kind on the run's own map.
    // The loop doesn't stop at a match, so the last fitting row wins, and with no fitting row the
    // run stays as it was. Nothing is awaited here: the caller's next wait covers the way there.
    void Go(GameMessage::SecretAreaRoomType kind) {
        server.Run(
            "local run = roleOf('mira').secretRun for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do if row.mapid "
            "== "
            "run.map and row.roomtype == " +
            std::to_string(kind) + " then run.phase, run.next, run.farewell = 'road', row.id, 0 end end");
    }
    /// To whoever stands there.
    bool TalkTo(const std::string& window) {
        // Filled in by the condition below, which runs again and again until the room has loaded
        // and somebody in it shows a sign.
        Object* sign = nullptr;
        auto waits = [&] {
            // There may be no room yet, or a room without its field. Both cases give an empty
            // list, and the wait goes on.
            ModBattle* room = ModBattle::Current();
            for (const auto& unit : room && room->field ? room->field->Avatars() : std::vector<Ref<Avatar>>())
                if (unit->avatarBarContr && !sign) sign = Player::Find("dialogButton", &unit->avatarBarContr->UI());
            return sign != nullptr;
        };
        if (!WaitFor(waits, 60)) return false;
        player.Wait(0.5f);
        // The pointer found by the wait is used again here, so the sign has to stay on the stage
        // through the pause.
        return player.Tap(sign) && WaitForObject(window);
    }
    // The map window stands for a finished room. It also counts if it was open already, so a test
    // that opens the map by hand closes it before going on.
    bool RoadsOpen() { return WaitForObject("SecretAreaMapWindow", 30); }
    /// On screens of three shapes.
    void Pictures(const std::string& name) {
        player.Wait(0.6f);
        player.Picture(name);
        // At a height of 720, a width of 960 gives 4:3 and 1600 gives 20:9. The first pair settles
        // the element type, which lets the second be bare braces.
        for (auto [shape, width] : {std::pair("4-3", 960), {"20-9", 1600}}) {
            screen.Resize(width, 720);
            player.Wait(0.3f);
            player.Picture(name + "-" + shape);
        }
        // Later taps at fixed points, such as {100, 690}, count on this size, so it is put back
        // before returning.
        screen.Resize(1280, 720);
        player.Wait(0.3f);
    }
    /// Or what is in it: fingers go to faces first.
    static Object* Item(const std::string& list, int index, const std::string& part = "") {
        // A list that isn't on the stage gives null here, and so does an index past its end. The
        // caller then gets null instead of an item.
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        Object* item = items && index < items->ChildCount() ? items->GetChildAt(index) : nullptr;
        return item && !part.empty() ? Player::Find(part, dynamic_cast<Component*>(item)) : item;
    }
};

/// A wheel is refused and is free again; the next turn wins a halidom, which the player puts on.
TEST(Journey, SecretWheel) {
    Islands world;
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::SecretAreaEntranceWindow);
    ASSERT_TRUE(world.WaitForObject("btnLuckShop"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("btnLuckShop") && world.WaitForObject("LuckyStoreWindow/btnTurntableStart"));
    world.player.Wait(0.5f);
    world.Tap("btnTurntableSelect3");
    world.player.Picture("wheel-1-store");
    // The count is kept as text, because it is compared with a label first and turned into a
    // number only after the paid turn.
    std::string keys = world.Value("me.items[30000013]"), shown = "btnTurntableSelect3/cmptResources";
    EXPECT_EQ(world.TextOf(shown), keys);

    // Names the one reply that the server is to refuse. It stays in force until it is set to nil.
    world.server.Run("settings.failing = 'GameMessage_GCRandomHalidomRET'");
    world.Tap("btnTurntableStart");
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow"));
    // The label is waited for, since the client puts the count right only once the refusal has
    // arrived. The server's own count is checked after it.
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf(shown) == keys; })) << "the keys are back";
    EXPECT_EQ(world.Value("me.items[30000013]"), keys);

    // The second sector is one halidom.
    world.server.Run("settings.failing = nil settings.sector = 2");
    ASSERT_TRUE(world.Tap("btnTurntableStart"));
    // More than 400 degrees is past one full turn, so the picture and the Escape below surely fall
    // into the spin.
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("cmptTurntable")->Rotation() > 400; }));
    world.player.Picture("wheel-2-turns");
    world.player.Press(Key::Escape);
    EXPECT_TRUE(Player::Find("LuckyStoreWindow")) << "it can't be left while it turns";
    ASSERT_TRUE(world.WaitForObject("HalidomRewardWindow", 30));
    // Whole turns are taken off before the angle is judged: a wheel that stops at 2070 rests at
    // 2070 - 5 * 360 = 270, inside the allowed 240 to 300.
    double rest = std::fmod(Player::Find("cmptTurntable")->Rotation(), 360);
    EXPECT_TRUE(rest > 240 && rest < 300) << "the sector lies under the pointer: " << rest;
    world.player.Wait(1);
    world.player.Picture("wheel-3-won");
    // Start was pressed twice but just one key is gone, because the refused turn cost nothing. The
    // client's bag must agree with the server.
    EXPECT_EQ(std::stoi(world.Value("me.items[30000013]")), std::stoi(keys) - 1);
    EXPECT_EQ(ServerData<ServerBagData>().GetItemCount(goldenKey), std::stoi(keys) - 1);
    // Held by reference, so the wait for the worn halidom further down sees what later replies
    // write.
    const auto& secret = ServerData<ServerSecretData>();
    // An ASSERT, because front() below must not be called on an empty bag.
    ASSERT_EQ(secret.halidomBag.size(), 1u);
    world.player.TapAt({100, 690});  // beside what was won
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("HalidomRewardWindow"); }));
    ASSERT_TRUE(world.Tap("LuckyStoreWindow/btnClose") && world.WaitFor([] { return !Player::Find("LuckyStoreWindow"); }));

    const auto* row = secret.halidomBag.front().rawData;
    ASSERT_TRUE(world.Tap("adjustButton") && world.WaitForObject("HalidomBagWindow/halidomList"));
    world.player.Wait(0.5f);
    auto* bag = dynamic_cast<Component*>(Player::Find("HalidomBagWindow/halidomList"));
    ASSERT_TRUE(bag && bag->ChildCount() == 1);
    world.player.Tap(bag->GetChildAt(0));
    // Places count from 1 in the button names and in Lua, but from 0 in the client's list.
    // Position 3 means Btn_Num3, worn[3] and equipedHalidomList[2].
    world.Tap("Btn_Num" + std::to_string(row->position));
    ASSERT_TRUE(world.Tap("cirfirmButton"));
    ASSERT_TRUE(world.WaitFor([&] { return secret.equipedHalidomList[static_cast<size_t>(row->position) - 1].has_value(); }));
    world.player.Wait(0.3f);
    world.player.Picture("wheel-4-worn");
    // The length is checked along with the entry, as wearing one halidom must not shorten the list
    // of six. Row 12 in its place would read "6 12".
    EXPECT_EQ(world.Value("#me.secret.worn .. ' ' .. me.secret.worn[" + std::to_string(row->position) + "]"),
              "6 " + std::to_string(row->id));
    EXPECT_EQ(secret.equipedHalidomList.size(), 6u);
}

/// Each room does what it says: a question that leads to the next, a favour, a shop, a fire. Whoever has won gets a thing and a blessing.
TEST(Journey, SecretRooms) {
    // Chance always takes the first.
    Islands world(
        "roleOf('mira').secretareatimes = 2 roleOf('mira').token_5 = 1000 math.random = function(from, to) return to and from or 1 end");
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.Sail());

    world.Go(GameMessage::SECRETAREA_TYPE_EVENT);
    ASSERT_TRUE(world.TalkTo("DialogRoomWindow"));
    world.Pictures("secret-room-1-question");
    int shells = world.Shells();
    std::string first = world.TextOf("DialogRoomWindow/dialogText");
    world.player.Tap(Islands::Item("DialogRoomWindow/selectList", 0));
    // The window stays open and just its text changes, so the new text is the sign that the next
    // question has come.
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("DialogRoomWindow/dialogText") != first; })) << "the answer leads on";
    EXPECT_EQ(world.Shells(), shells);
    world.player.Wait(0.3f);
    world.player.Tap(Islands::Item("DialogRoomWindow/selectList", 0));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("DialogRoomWindow"); }));
    // The count was taken before the first answer, which gave nothing. All 60 shells come from the
    // second.
    EXPECT_EQ(world.Shells(), shells + 60);
    ASSERT_TRUE(world.RoadsOpen());

    world.Go(GameMessage::SECRETAREA_TYPE_EXPEDITION);
    ASSERT_TRUE(world.TalkTo("ExploreDialogRoomWindow"));
    world.Pictures("secret-room-2-favour");
    // The same button opens the map and then shuts it, and the talk underneath must survive both.
    for (bool opens : {true, false}) {
        ASSERT_TRUE(world.Tap("BarWindow/mapButton"));
        ASSERT_TRUE(world.WaitFor([opens] { return (Player::Find("SecretAreaMapWindow") != nullptr) == opens; }));
        world.player.Wait(0.3f);
    }
    std::string left = world.TextOf("BarWindow/countDownLabel");
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("BarWindow/countDownLabel") != left; })) << "his time goes on";
    world.player.Tap(Islands::Item("ExploreDialogRoomWindow/selectList", 1));
    ASSERT_TRUE(world.WaitForObject("ExploreRoomWindow"));
    world.Pictures("secret-room-3-who-goes");
    world.player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("ExploreDialogRoomWindow")) << "the back key leads back to him";
    world.player.Wait(0.3f);
    world.player.Tap(Islands::Item("ExploreDialogRoomWindow/selectList", 1));
    ASSERT_TRUE(world.WaitForObject("ExploreRoomWindow"));
    world.player.Wait(0.3f);
    shells = world.Shells();
    // Confirming with no hero chosen must leave the window open, so the choice can still be made.
    world.Tap("corfirmButton");
    EXPECT_TRUE(Player::Find("ExploreRoomWindow")) << "nobody was chosen";
    world.player.Tap(Islands::Item("ExploreRoomWindow/heroList", 0, "heroHead"));
    world.Tap("corfirmButton");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("ExploreRoomWindow"); }));
    EXPECT_EQ(world.Shells(), shells + 20);
    // Adds up the marks over all heroes, taking a missing one as 0. A total of 1 means that one
    // hero was sent and no other was marked.
    EXPECT_EQ(world.Value("(function() local n = 0 for _, hero in pairs(me.heroes) do n = n + (hero.exploring or 0) end return n end)()"),
              "1");
    ASSERT_TRUE(world.RoadsOpen());

    // Four things fill her bag. That is what makes the purchase below ask which one to give up.
    world.server.Run("roleOf('mira').secretRun.members[1].items = { 104, 102, 103, 104 }");
    world.Go(GameMessage::SECRETAREA_TYPE_SHOP);
    // The shop opens by itself on arrival, so there is nobody to talk to first.
    ASSERT_TRUE(world.WaitForObject("SecretAreaShopWindow/goodsList", 60));
    world.Pictures("secret-room-4-shop");
    shells = world.Shells();
    int goods = dynamic_cast<List*>(Player::Find("SecretAreaShopWindow/goodsList"))->ItemCount();
    world.Tap("buyButton");
    ASSERT_TRUE(world.WaitForObject("HalidomRewardWindow"));
    EXPECT_EQ(dynamic_cast<List*>(Player::Find("SecretAreaShopWindow/goodsList"))->ItemCount(), goods - 1);
    world.player.TapAt({100, 690});  // beside what was won
    world.player.Wait(0.3f);
    world.player.Tap(Islands::Item("itemGoodsList", 0, "icon"));
    world.player.Wait(0.3f);
    world.player.Picture("secret-room-5-item");
    world.Tap("buyButton");
    ASSERT_TRUE(world.WaitForObject("cmptbattleitemChange/battleItemList")) << "there is no room for it";
    world.player.Wait(0.3f);
    world.player.Picture("secret-room-5-full");
    // The picture is taken while the finger is still down. Letting go after a long press must not
    // count as choosing the item, which the next check proves.
    world.player.Hold(Islands::Item("cmptbattleitemChange/battleItemList", 2), 0.6f, [&] { world.player.Picture("secret-room-5-read"); });
    world.player.Wait(0.5f);
    EXPECT_EQ(world.Value("table.concat(me.secretRun.members[1].items, ' ')"), "104 102 103 104") << "she has only read what it does";
    // Index 1 is the second thing, so 102 makes way for the bought 101 and the others keep their
    // places.
    world.player.Tap(Islands::Item("cmptbattleitemChange/battleItemList", 1));
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("table.concat(me.secretRun.members[1].items, ' ')") == "104 101 103 104"; }));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("cmptbattleitemChange"); }));
    // The halidom and the item cost 100 together: 1080 shells would leave 980, and the refresh
    // below brings that to 970.
    EXPECT_EQ(world.Shells(), shells - 60 - 40);
    EXPECT_EQ(world.Value("me.secret.halidoms[1].level"), "0");
    world.Tap("shopRefresh");
    // One of three refreshes is used up. The label is awaited first, so that the shells are read
    // after the server has answered.
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("remainder") == "2/3"; }));
    EXPECT_EQ(world.Shells(), shells - 60 - 40 - 10);
    world.player.Press(Key::Escape);
    EXPECT_TRUE(Player::Find("SecretAreaShopWindow")) << "nothing would open it again";
    world.Tap("SecretAreaShopWindow/closeButton");
    ASSERT_TRUE(world.RoadsOpen());

    // A team can have empty places, so an entry that is no hero of hers is skipped.
    world.server.Run(
        "local me = roleOf('mira') for _, guid in ipairs(me.teams[1].heroes) do if me.heroes[guid] then me.heroes[guid].secretHp = 10 end "
        "end");
    world.Go(GameMessage::SECRETAREA_TYPE_REST);
    ASSERT_TRUE(world.TalkTo("RestRoomWindow"));
    world.Pictures("secret-room-6-fire");
    world.player.Tap(Islands::Item("RestRoomWindow/selectList", 0));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("RestRoomWindow"); }));
    // A hero without the field counts as 0, so healing may either clear it or set it to 0. Six
    // heroes left at 10 would add up to 60.
    EXPECT_EQ(world.Value("(function() local n = 0 for _, hero in pairs(me.heroes) do n = n + (hero.secretHp or 0) end return n end)()"),
              "0");
    world.player.Wait(0.5f);
    world.player.Picture("secret-room-7-healed");
    ASSERT_TRUE(world.RoadsOpen());

    // With just one thing in the bag, whatever the fight yields fits in without the question the
    // shop asked.
    world.server.Run("roleOf('mira').secretRun.members[1].items = { 104 }");
    world.Go(GameMessage::SECRETAREA_TYPE_ENEMY_NORMAL);
    // The battle is ended by message below, so it must have reached a round first. A room that is
    // merely loading has no round info.
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
    world.server.Run(
        "local role = roleOf('mira') role.room.battle:Message(role.guid, BattleMsgDefine.GameBattle_ForceEndBattle, "
        "NewRecord('GameBattle_ForceEndBattle', { isWin = true }))");
    ASSERT_TRUE(world.WaitForObject("DrawBattleItemWindow", 60));
    world.player.Wait(0.3f);
    world.player.Picture("secret-room-8-found");
    // No tap comes between the two windows: the found item has to give way to the blessing by
    // itself.
    ASSERT_TRUE(world.WaitForObject("BlessWindow", 30));
    world.Pictures("secret-room-9-blessing");
    world.player.Tap(Islands::Item("listBlessSelect", 0, "heroHead"));
    world.player.Wait(0.3f);
    world.Tap("btnConfirm");
    // next() gives nil for an empty table, so "1" means that the server has stored at least one
    // blessing.
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("next(me.secretRun.members[1].blessings) and 1 or 0") == "1"; }));
    world.player.Wait(0.5f);
    world.player.Picture("secret-room-10-blessed");
    ASSERT_TRUE(world.RoadsOpen()) << "the player is ready by himself";
}

/// A chest that the server refuses can be tried again. Whoever gets nothing then goes on without it, and doesn't wait for the room's time.
TEST(Journey, SecretChest) {
    Islands world;
    ASSERT_TRUE(EnterCity(world) && world.Sail());
    // In the first pass the refusal is lifted and the second try opens the chest. In the other it
    // stays, the second try fails too, and the roads must open all the same.
    for (bool givesIn : {true, false}) {
        SCOPED_TRACE(givesIn);
        world.server.Run("settings.failing = 'GameMessage_RCSecretAreaOpenBoxRET'");
        world.Go(GameMessage::SECRETAREA_TYPE_ITEMBOX);
        ASSERT_TRUE(world.TalkTo("PopWarningWindow"));
        if (givesIn) world.server.Run("settings.failing = nil");
        // The sign coming back shows that the chest can be tapped once more.
        ASSERT_TRUE(world.WaitFor(SpeechSign, 5)) << "it is shut again";
        world.player.Wait(0.5f);
        world.player.Picture("secret-room-15-shut");
        world.player.Tap(Player::Find("Body", SpeechSign()->Parent()));  // the chest itself
        if (givesIn) {
            ASSERT_TRUE(world.WaitForObject("EquipTipWindow/get"));
            world.player.Wait(0.5f);
            world.player.Picture("secret-room-15-open");
            world.Tap("EquipTipWindow/get");
        }
        ASSERT_TRUE(world.RoadsOpen());
    }

    // Nobody is sent, but the server wants to hear it again.
    world.server.Run("settings.failing = 'GameMessage_RCSecretAreaExpeditionRET'");
    world.Go(GameMessage::SECRETAREA_TYPE_EXPEDITION);
    ASSERT_TRUE(world.TalkTo("ExploreDialogRoomWindow"));
    for (bool refused : {true, false}) {
        world.player.Wait(0.5f);
        // Looked up afresh in each pass, since the window has come back after the refusal.
        auto* answers = dynamic_cast<Component*>(Player::Find("ExploreDialogRoomWindow/selectList"));
        ASSERT_TRUE(answers);
        // The last answer is the one that sends nobody. Counting from the end finds it however
        // many answers there are.
        world.player.Tap(answers->GetChildAt(answers->ChildCount() - 1));
        if (!refused) break;
        ASSERT_TRUE(world.WaitForObject("PopWarningWindow"));
        ASSERT_TRUE(world.WaitForObject("ExploreDialogRoomWindow"));
        world.server.Run("settings.failing = nil");
    }
    ASSERT_TRUE(world.RoadsOpen());

    // The tables know nobody who could ask this.
    world.server.Run(
        "for _, content in ipairs(tables.SecretareaData.SecretareaRoomContentList.rows) do content.content_params_1, "
        "content.content_params_2 = 999, 999 end");
    world.Go(GameMessage::SECRETAREA_TYPE_EVENT);
    ASSERT_TRUE(world.WaitForObject("BarWindow/mapButton", 60));
    EXPECT_TRUE(world.RoadsOpen());
    // Exactly one line is expected for the unknown asker. It is cleared so that the destructor
    // doesn't report it as a failure.
    EXPECT_EQ(world.log.lines.size(), 1u);
    world.log.lines.clear();
}

/// By a fire somebody fresh takes the place of one who has fallen. The player's own teams stay as they are.
TEST(Journey, SecretFire) {
    // All six places are filled beforehand, so the bar by the fire has a fourth halidom to hold a
    // finger on.
    Islands world("for id = 1, 6 do gainHalidom(roleOf('mira'), id) end secretOf(roleOf('mira')).worn = { 1, 2, 3, 4, 5, 6 }");
    ASSERT_TRUE(EnterCity(world) && world.Sail());
    std::string teams = world.Value("table.concat(me.teams[1].heroes, ' ')");
    // The third hero is hurt and the sixth has fallen, which is written as -1. This lives in the
    // run's own team, not in her saved ones.
    world.server.Run(
        "local me = roleOf('mira') local heroes = me.secretRun.members[1].team.heroes me.heroes[heroes[3]].secretHp = 30 "
        "me.heroes[heroes[6]].secretHp = -1");
    world.Go(GameMessage::SECRETAREA_TYPE_REST);
    ASSERT_TRUE(world.WaitForObject("BarWindow/mapButton", 60));
    world.player.Wait(0.5f);
    world.player.Hold(Islands::Item("BarWindow/halidomShowList", 3), 0.6f, [&] {
        world.player.Picture("secret-room-10-tip");
        // A later child of the stage is drawn over an earlier one, so the tip needs the higher
        // index. It is checked inside the hold, while the finger is down.
        auto place = [](const char* window) { return Stage::Root()->ChildIndex(Player::Find(window)); };
        EXPECT_GT(place("HalidomTipWindow"), place("BarWindow")) << "the bar doesn't cover what it tells";
    });
    ASSERT_TRUE(world.Tap("BarWindow/mapButton") && world.WaitForObject("SecretAreaMapWindow"));
    world.Pictures("secret-room-10-map");
    ASSERT_TRUE(world.Tap("BarWindow/mapButton"));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("SecretAreaMapWindow"); }));
    ASSERT_TRUE(world.TalkTo("RestRoomWindow"));
    world.player.Wait(0.4f);
    world.player.Tap(Islands::Item("RestRoomWindow/selectList", 1));
    ASSERT_TRUE(world.WaitForObject("SecretAreaRestRoomiTeamSelectionWindow/startbutton"));
    world.Pictures("secret-room-11-others");
    std::string before = world.Value("table.concat(me.secretRun.members[1].team.heroes, ' ')");
    world.Tap("board/heroHead4");
    world.player.Wait(0.3f);
    world.player.Tap(Islands::Item("cmptHero/listHero", 0));
    world.player.Wait(0.5f);
    world.player.Picture("secret-room-12-chosen");
    world.Tap("SecretAreaRestRoomiTeamSelectionWindow/startbutton");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("SecretAreaRestRoomiTeamSelectionWindow"); }));
    world.player.Wait(1);
    world.player.Picture("secret-room-13-changed");
    std::string after = world.Value("table.concat(me.secretRun.members[1].team.heroes, ' ')");
    // Cutting at the last space drops the sixth hero: "11 12 13 14 15 16" becomes "11 12 13 14
    // 15". The first five must match, and the whole must differ.
    EXPECT_EQ(after.substr(0, after.rfind(' ')), before.substr(0, before.rfind(' ')));
    EXPECT_NE(after, before);
    EXPECT_EQ(world.Value("table.concat(me.teams[1].heroes, ' ')"), teams);
    ASSERT_TRUE(world.RoadsOpen());
}

/// Toren leads, and his heroes stand in their places by the fire, as they are by then. When he gives up, the other player leads on.
TEST(Journey, SecretPartner) {
    Islands world("veteran('toren')");
    ASSERT_TRUE(EnterCity(world) && world.Sail());
    // Makes a run for two out of hers. Both roles share one run table, and 0 marks a place that
    // belongs to the other player. Her team is cut down to places 5 and 6 before the insert,
    // because afterwards members[1] is Toren, who leads by standing first.
    world.server.Run(R"(
        local me, toren = roleOf('mira'), roleOf('toren')
        local run, mine, his = me.secretRun, me.secretRun.members[1].team.heroes, toren.teams[1].heroes
        run.members[1].team = { tag = 0, name = '', heroes = { 0, 0, 0, 0, mine[5], mine[6] } }
        toren.secretRun = run
        table.insert(run.members, 1, { role = toren, team = { tag = 0, name = '', heroes = { his[1], his[2], his[3], his[4], 0, 0 } }, items = {},
            blessings = { [his[3]] = 9810101, [his[4]] = 9810101 } }))");
    world.Go(GameMessage::SECRETAREA_TYPE_REST);
    // She must be in the room already, so that the change below reaches her as news and isn't
    // simply there on arrival.
    ASSERT_TRUE(world.WaitFor(SpeechSign, 60));
    // Plays Toren's side without a second client: his player is a stub whose send does nothing,
    // and the handler is called directly. The heroes are copied first, so the old team isn't
    // altered before the handler runs.
    world.server.Run(R"(
        local toren = roleOf('toren')
        local heroes = { table.unpack(toren.secretRun.members[1].team.heroes) }
        for guid, hero in pairs(toren.heroes) do
            if hero.config_id == 5020 then heroes[3] = guid end
        end
        toren.nextTeam = { tag = 0, name = '', heroes = heroes }
        toren.player = { open = true, account = accounts.toren, send = function() end }
        on.GameMessage_CRSecretAreaChangeHero(toren.player, {}))");
    world.player.Wait(1);
    ASSERT_TRUE(world.TalkTo("RestRoomWindow"));
    world.player.Wait(0.4f);
    world.player.Tap(Islands::Item("RestRoomWindow/selectList", 1));
    ASSERT_TRUE(world.WaitForObject("SecretAreaRestRoomiTeamSelectionWindow/board"));
    world.player.Wait(0.5f);
    world.player.Picture("secret-room-14-partner");
    std::string names;
    for (const char* place : {"1", "2", "3", "4"}) names += world.TextOf("board/heroHead" + std::string(place) + "/name") + " ";
    EXPECT_EQ(names, "Faye Nessa Ivo Brom ");
    auto blessed = [](const char* frame) { return dynamic_cast<Component*>(Player::Find(frame))->GetController("blessControl")->Page(); };
    // Blessings are kept by hero, not by place. The hero put in third has no entry, while the
    // fourth is still there with his, hence one frame without and one with.
    EXPECT_EQ(blessed("bless1") + " " + blessed("bless2"), "normal bless") << "Faye has none of her own";
    ASSERT_TRUE(world.Tap("SecretAreaRestRoomiTeamSelectionWindow/closeButton"));
    world.player.Wait(0.4f);
    world.player.Tap(Islands::Item("RestRoomWindow/selectList", 2));

    ASSERT_TRUE(world.RoadsOpen());
    world.player.Wait(0.5f);
    // She isn't the leader, so the tap must bring a warning and leave the run's next room unset.
    world.Tap("SecretAreaMapWindow/place10");
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "and is told so";
    world.player.Wait(0.5f);
    world.player.Picture("secret-room-14-watches");
    EXPECT_EQ(world.Value("me.secretRun.next"), "nil") << "she only watches";
    world.server.Run("leaveRun(roleOf('toren'), { roomguid = 0, isActiveQuit = true })");
    // The condition itself taps, again on each try, because the client may not yet know that she
    // leads. It ends when the server has her in the room at place 10.
    EXPECT_TRUE(world.WaitFor(
        [&] {
            world.player.Wait(0.3f);
            world.Tap("SecretAreaMapWindow/place10/way");  // the arrow above it
            return world.Value("me.secretRun.room.positionid") == "10";
        },
        60));
}

}  // namespace
}  // namespace Orvane

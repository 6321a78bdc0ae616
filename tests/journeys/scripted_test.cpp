/*
 * Plays journeys of a veteran through windows and calls that are reached by running Lua in the
 * client. A test sets up the server's Lua state, enters the city, opens something through Script,
 * goes on with taps and keys, and then compares what the client shows or holds with what the
 * server answers to an expression. Requests travel between the two, so results are mostly waited
 * for and not read at once. ChangeTeam and Fighters serve the tests about teams, and NoComplaints
 * at the end turns whatever was logged on the way into failures.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "battle/field/background_manager.h"
#include "battle/mini_game/mod_mini_game.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "engine/script/script_host.h"
#include "platform/scene.h"
#include "protocol/battle.pb.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_packages.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

/// A veteran in the city, and scripts that open what nobody else does.
struct ScriptedWorld : World {
    // `role` is a global of the server's Lua, set before `more` runs in the same chunk, so `more`
    // and later expressions can use it.
    explicit ScriptedWorld(const std::string& more = "", std::function<void(SystemConfig&)> config = nullptr)
        : World("veteran('mira') role = roleOf('mira') " + more, std::move(config)) {}
    /// Stands for a tap, and so waits for answers as taps do.
    bool Script(const std::string& code) {
        // The result is not looked at: if the waiting window stays too long, the code runs all the
        // same.
        WaitFor([] { return !Player::Find("TurningWaitWindow"); });
        bool ran = ScriptHost::Instance()->Run(code, "journey");
        player.Wait(0.7f);
        // Run tells just that it failed; the reason is taken from the last line of the log.
        if (!ran && !log.lines.empty()) ADD_FAILURE() << log.lines.back();
        return ran;
    }
    // tostring lets numbers, booleans and nil come back as text, so a missing value is compared
    // with "nil".
    std::string Server(const std::string& expression) { return server.Run("return tostring(" + expression + ")"); }
    void NoComplaints() {
        // No test here clears the log, so a line from any moment since the world began counts,
        // also from entering the city.
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
};

// Gives the player's heroes as the server numbers them, not the units of the battle. Units without
// an owning hero have 0 there and are left out, as is whoever stands on another team. There must
// be a battlefield already, so callers wait for a round first.
std::set<int64_t> Fighters() {
    std::set<int64_t> units;
    for (const auto& unit : BattleField::Current()->Avatars())
        if (int64_t own = unit->BattleHeroInfo().ownerheroguid(); own && unit->TeamId() == 1) units.insert(own);
    return units;
}

/// One rests, and somebody comes who is in none of his teams. Gives both.
std::pair<int64_t, int64_t> ChangeTeam(ScriptedWorld& world, const std::string& window) {
    // Without the list both numbers are 0, which callers take for a failure.
    auto* list = dynamic_cast<List*>(Player::Find(window + "/heroSelection/heroList"));
    if (!list) return {};
    // Asks the server about all teams of the role, not just the one on the board: a hero from
    // another team would not show that the choice itself came through.
    auto inTeams = [&](int64_t hero) {
        return world.server.Run("for _, team in pairs(role.teams) do for _, one in ipairs(team.heroes) do if one == " +
                                std::to_string(hero) + " then return 'yes' end end end return 'no'") == "yes";
    };
    // Taken before the tap, from the server. The head tapped on the board is expected to be the
    // sixth of the main team; if the two no longer belonged together, the wrong hero would be
    // reported as resting.
    int64_t before = std::stoll(world.Server("role.teams[role.mainteam].heroes[6]"));
    world.player.Tap(window + "/board/heroHead4");
    for (int i = 0; i < list->ItemCount(); ++i) {
        // A negative index means that the list has no child for this item at the moment. Scrolling
        // to the item makes one, and the index is then asked for again.
        if (list->ItemIndexToChildIndex(i) < 0) list->ScrollToView(i);
        auto* head = dynamic_cast<HeroHead*>(list->GetChildAt(list->ItemIndexToChildIndex(i)));
        // The server is asked last, so empty heads cost no question.
        if (!head || !head->Hero() || inTeams(head->Hero()->GetGUID())) continue;
        int64_t chosen = head->Hero()->GetGUID();
        // Scrolling can give the item another child, so the child is looked up once more for the
        // tap. The number was read before and stays valid.
        list->ScrollToView(i);
        world.player.Tap(list->GetChildAt(list->ItemIndexToChildIndex(i)));
        return {before, chosen};
    }
    // Nobody is free: the 0 makes the caller's assertion fail.
    return {before, 0};
}

/// Whoever is chosen in a window that a script opened fights, once; the player's own teams stay as they are.
TEST(Journey, ScriptedTeams) {
    // The first line calls pass(3600) if the clock, moved on by eight hours, stands in hour 4:
    // now() = 73800 gives 102600 % 86400 = 16200, and 16200 // 3600 = 4. teams() writes the main
    // team's number and each team's name and heroes into one text, in a fixed order, so that two
    // moments can be compared as strings.
    ScriptedWorld world(R"(
        if (now() + 8 * 3600) % 86400 // 3600 == 4 then pass(3600) end
        gain(role, 30000004, 5) gain(role, 30000006, 5)
        rival = standIn(5, 90)
        arenaOf(role).series = { win = 0, lose = 0, rivals = { { role = rival } }, others = 0, boxes = {} }
        map = tables.SearchGodsData.SearchGodsMainList.rows[1]
        stop = tables.SearchGodsData.SearchGodsLevelList[map.firstlevel]
        role.search = { map = map.id, level = -1, passed = -1, resting = {} }
        function teams()
            local list = { role.mainteam }
            for _, team in ipairs(inOrder(role.teams, true)) do list[#list + 1] = team.name .. ' ' .. table.concat(team.heroes, ' ') end
            return table.concat(list, '\n')
        end
    )");
    ASSERT_TRUE(EnterCity(world));
    world.player.Wait(0.5f);
    // Taken once, before the first window. A change that one occasion leaves behind therefore
    // fails there and in the occasions after it.
    const std::string teams = world.server.Run("return teams()");
    const std::string rival = "{ guid = " + world.Server("rival.guid") + ", name = 'Aldis', level = 5, duan = 1, team_detail = {} }";
    // The first text is both the key in EnforceWindowPage and the name of the object on the
    // screen. The second is called on the window that OpenEnforceWindow returns. Numbers that
    // depend on the tables are fetched from the server.
    const std::pair<const char*, std::string> occasions[] = {
        {"TeamSelectionWindow", "InitShow(102, 1, 0, 1, false)"},
        {"SearchGodsTeamWindow", "InitShow(" + world.Server("stop.levelid1") + ", 1, 0, 5, false)"},
        {"ActivityInstanceTeamWindow", "InitShow(35101, 1, 51, 6, false)"},
        {"TeamMatchSelectionWindow", "InitShow(" + world.Server("tables.PVCTrainData.PVCTrainList.rows[1].id") + ", nil, {})"},
        {"TeamPvcSelectionWindow", "InitShow(nil, " + rival + ", false, 0)"},
    };
    for (const auto& [window, call] : occasions) {
        std::string name = window;
        ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage." + name + "):" + call)) << name;
        ASSERT_TRUE(world.WaitForObject(name)) << name;
        auto [rests, comes] = ChangeTeam(world, name);
        ASSERT_TRUE(rests && comes) << name;
        world.player.Wait(0.3f);
        world.player.Picture("scripted-" + name);
        ASSERT_TRUE(world.Tap(name + "/startbutton")) << name;
        // A battle exists before it has a round. Fighters needs the units on the field, so the
        // round is waited for too.
        ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60)) << name;
        std::set<int64_t> fighters = Fighters();
        EXPECT_TRUE(fighters.contains(comes)) << name;
        EXPECT_FALSE(fighters.contains(rests)) << name;
        // The choice was for one fight: the stored teams are the same as at the start, and nothing
        // is left over for the next fight.
        EXPECT_EQ(world.server.Run("return teams()"), teams) << name;
        EXPECT_EQ(world.Server("role.nextTeam"), "nil") << name;
        ModBattle::Current()->Quit();
        ASSERT_TRUE(world.WaitFor(
            [&] {
                // The comma expression taps, lets time pass and then counts as false, so WaitFor
                // comes back until the battle is gone. The taps carry the player past whatever is
                // shown after quitting.
                return !ModBattle::Current() || (world.player.TapAt({640, 690}), world.player.Wait(0.3f), false);
            },
            60))
            << name;
        // The main city can already be current while the loading window still covers it.
        ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity() && !Player::Find("LoadingWindow"); }, 30)) << name;
        world.player.Wait(0.5f);
        // The next occasion has to start from the bare city, without windows left from this one.
        UIManager::Instance()->CloseAllEnforceWindow();
        UIManager::Instance()->BackMainCity();
        ASSERT_TRUE(world.InCity()) << name;
    }
    world.NoComplaints();
}

/// What the client's own code never uses this way has to be there for scripts.
TEST(Journey, ScriptedReach) {
    // Puts a handler of its own into the server's table; the global `beat` then keeps the number
    // that came with the message.
    ScriptedWorld world("function on.GameMessage_CRHeartBeat(player, request) beat = request.dummy end");
    ASSERT_TRUE(EnterCity(world));
    // `heard` is a global of the client's Lua, because later Script calls are chunks of their own
    // and could not see a local. The countdown's function must run within RemoveCountDown(7)
    // itself: the assertion follows in the same chunk, and no frame passes between. Removing nil
    // must not raise an error, or the rest would not run.
    ASSERT_TRUE(world.Script(R"(
        heard = {}
        GameEngine.AddCountDown(7, 60, true, function() heard.ended = true end)
        GameEngine.RemoveCountDown(7)
        GameEngine.RemoveCountDown(nil)
        assert(heard.ended)
        GameEngine.SendRoom(GameMessageDefine.GameMessage_CRHeartBeat, { dummy = 5 }, 0, false)
        GameEngine.StarUpdataMemoryStatus()
        GameEngine.StopUpdataMemoryStatus()

        assert(not UserClientData.GetTipsFlag('nothing'))
        ServerPVPData.ClearData()

        local help = Tables.Get('HelpConfigData').HelpConfigList.rows[1].id
        assert(HelpItemArgs(help).tableData == help and CreatePreRoomArgs(nil, nil, 1).state == 1)
        assert(MarqueeArgs({ content = 'Lamps' }).data.content == 'Lamps')
        EventSystem.RegisterEvent(MessageDefine.OnRevcChat, { method = function(_, args) heard.line = args.data.content end })
        EventSystem.PostEvent(MessageDefine.OnRevcChat, ChatArgs({ content = 'Hello', sender = { name = 'Brom' } }))
        local page = UIManager.GetCurPageWindow()
        page:LuaRegNotice(function(_, node) heard.mark = node.type end, NoticeEnum.LDotNewMail, {})
        page:LuaSetUpdateNotice()
    )"));
    // The message has to reach the server first; until then the expression gives "nil".
    EXPECT_TRUE(world.WaitFor([&] { return world.Server("beat") == "5"; }));
    // A second chunk, after some frames, reads what the event and the notice have left in `heard`.
    ASSERT_TRUE(world.Script("assert(heard.line == 'Hello' and heard.mark == NoticeEnum.LDotNewMail)"));
    ASSERT_TRUE(world.Script("GameEngine.EnterTestBattle()"));
    EXPECT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
    world.NoComplaints();
}

/// Selling, strengthening by luck and combining: what the screen says is what the server has.
TEST(Journey, ScriptedWindows) {
    // The old handler is kept in a local, which the new function goes on holding after the chunk
    // has ended. Each request is counted and then handled as before.
    ScriptedWorld world(R"(
        settings.luck, tries = false, 0
        local levelUp = on.GameMessage_CGLevelUpEquip
        function on.GameMessage_CGLevelUpEquip(player, request) tries = tries + 1 levelUp(player, request) end
    )");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    const auto& bag = ServerData<ServerBagData>();
    // Compares gold and the number of pieces on both sides. The server's pieces are counted with
    // pairs, since they are keyed by their numbers and # would not count them.
    auto agree = [&] {
        return world.Server("role.gold") == std::to_string(bag.GetItemCount(15000000)) &&
               world.server.Run("local n = 0 for _ in pairs(role.equips) do n = n + 1 end return n") == std::to_string(bag.EquipCount());
    };

    ASSERT_TRUE(world.Script("UIManager.GoToPage(WindowPage.EquipmentWindow, EquipmentWindowArgs())"));
    ASSERT_TRUE(world.WaitForObject("EquipmentWindow"));
    player.Wait(0.7f);
    player.Picture("scripted-EquipmentWindow");
    const size_t pieces = bag.EquipCount();
    ASSERT_TRUE(world.Tap("SellButton"));
    player.Wait(0.4f);
    auto* sale = dynamic_cast<List*>(Player::Find("sellBag/equipList"));
    ASSERT_TRUE(sale);
    for (int place : {0, 1}) player.Tap(sale->GetChildAt(place));
    player.Wait(0.3f);
    player.Picture("scripted-EquipmentWindow-sale");
    ASSERT_TRUE(world.Tap("confirmButton"));
    player.Wait(0.4f);
    // A question may come before the sale or not, so this tap is made only if the window is there.
    if (Player::Find("WarningWindow")) world.Tap("WarningWindow/OKButton2");
    // Two pieces were tapped, at places 0 and 1, so exactly two must be missing.
    ASSERT_TRUE(world.WaitFor([&] { return bag.EquipCount() == pieces - 2; }));
    EXPECT_TRUE(world.WaitFor(agree));
    player.Wait(1.5f);
    UIManager::Instance()->BackMainCity();
    ASSERT_TRUE(world.InCity());

    // After the loop `anvil` is the last piece in order. It refers to the server's own table, so
    // anvil.level later gives the level of that moment. This runs after the sale, so the piece is
    // one that was kept.
    world.server.Run("for _, guid in ipairs(inOrder(role.equips)) do anvil = role.equips[guid] end");
    // Ten attempts, and the window closes after some: no further one is made.
    ASSERT_TRUE(
        world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.EquipLevelupWindow, EquipLevelupWindowArgs(ServerBagData.GetEquip(" +
                     world.Server("anvil.guid") + ")))"));
    ASSERT_TRUE(world.WaitForObject("EquipLevelupWindow"));
    player.Picture("scripted-EquipLevelupWindow");
    ASSERT_TRUE(world.Tap("EquipLevelupWindow/upgrade10"));
    // Three of the ten attempts show that the run is under way and has some left to stop.
    ASSERT_TRUE(world.WaitFor([&] { return std::stoi(world.Server("tries")) >= 3; }, 20));
    player.Picture("scripted-EquipLevelupWindow-runs");
    // Between two attempts: while one is on its way, taps wait.
    ASSERT_TRUE(world.WaitFor([&] { return !player.Tap("EquipLevelupWindow/close"); }));
    // Read once the window is gone. If the run went on without it, the wait would let the count
    // rise.
    std::string tries = world.Server("tries");
    player.Wait(4);
    EXPECT_EQ(world.Server("tries"), tries);
    EXPECT_TRUE(world.WaitFor(agree));
    world.server.Run("settings.luck = true");
    std::string level = world.Server("anvil.level");
    // Opened without arguments this time, so the window has to remember the piece from before.
    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.EquipLevelupWindow)"));
    ASSERT_TRUE(world.Tap("EquipLevelupWindow/upgrade")) << "it still knows the piece";
    ASSERT_TRUE(world.WaitFor([&] { return world.Server("anvil.level") != level; }));
    // The server's level changes first and the client's copy follows with the answer, hence a
    // second wait.
    ASSERT_TRUE(world.WaitFor(
        [&] { return std::to_string(bag.GetEquip(std::stoll(world.Server("anvil.guid")))->level) == world.Server("anvil.level"); }));
    player.Wait(2);
    ASSERT_TRUE(world.Tap("EquipLevelupWindow/close"));
    player.Wait(0.5f);

    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.SpiritSynthesisWindow)"));
    ASSERT_TRUE(world.WaitForObject("SpiritSynthesisWindow"));
    player.Picture("scripted-SpiritSynthesisWindow");
    // A piece of Lua text, put before the names of the fields wherever the server is asked about
    // this recipe.
    const std::string recipe = "tables.GodbeastData.GodbeastMaterialList[1]";
    int made = std::stoi(world.Server(recipe + ".targetMaterial"));
    int64_t before = bag.GetItemCount(made);
    // One tap on addButton brings the amount to two, which the factor 2 below relies on. With 3 in
    // the bag and a targetMaterialNum of 1, the bag must then hold 3 + 2 * 1 = 5.
    ASSERT_TRUE(world.Tap("SpiritSynthesisWindow/MiddleMaterialsSynthesis/addButton"));
    ASSERT_TRUE(world.Tap("SpiritSynthesisWindow/MiddleMaterialsSynthesis/SynthesisButton"));
    // Any increase ends the wait; the exact number is checked afterwards, so a wrong amount is
    // reported with both values.
    ASSERT_TRUE(world.WaitFor([&] { return bag.GetItemCount(made) > before; }));
    EXPECT_EQ(bag.GetItemCount(made), before + 2 * std::stoi(world.Server(recipe + ".targetMaterialNum")));
    EXPECT_EQ(world.Server("count(role, " + std::to_string(made) + ")"), std::to_string(bag.GetItemCount(made)));
    EXPECT_TRUE(world.WaitFor(agree));
    player.Wait(0.5f);
    player.Picture("scripted-SpiritSynthesisWindow-made");
    world.NoComplaints();
}

/// The hero lent to friends, and who defends in the arena.
TEST(Journey, ScriptedChoices) {
    // `sent` counts the requests that reach the server. A confirmation that the client itself
    // turns down leaves it as it is, and the checks below build on that.
    ScriptedWorld world(R"(
        sent = 0
        local change = on.GameMessage_CGPVCChangeDefenseTeam
        function on.GameMessage_CGPVCChangeDefenseTeam(player, request) sent = sent + 1 change(player, request) end
    )");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.SelectAssistWindow)"));
    auto* heroes = dynamic_cast<List*>(Player::Find("SelectAssistWindow/heroList"));
    ASSERT_TRUE(heroes);
    // Looks for the head inside the list's child, not on the whole screen. An empty place gives
    // "", which is no hero's number, so the wait for the server would fail.
    auto guidAt = [&](int place) {
        auto* head = dynamic_cast<HeroHead*>(Player::Find("HeroHead", dynamic_cast<Component*>(heroes->GetChildAt(place))));
        return head && head->Hero() ? std::to_string(head->Hero()->GetGUID()) : "";
    };
    for (int place : {5, 2}) {  // the one who is lent moves to the front, and the others on
        // Read before the tap, because the list is put in a new order afterwards. Of A B C D E F,
        // place 5 is F; the list becomes F A B C D E, and place 2 is then B.
        std::string tapped = guidAt(place);
        player.Tap(heroes->GetChildAt(place));
        ASSERT_TRUE(world.Tap("SelectAssistWindow/btnOK"));
        ASSERT_TRUE(world.WaitFor([&] { return world.Server("role.assist_hero") == tapped; }));
        EXPECT_TRUE(world.WaitFor([&] { return guidAt(0) == tapped; }));
    }
    player.Picture("scripted-SelectAssistWindow");
    UIManager::Instance()->CloseAllEnforceWindow();

    // Opens the window, exchanges a hero if asked to, and confirms. Gives the hero who comes, or 0
    // without a change. It uses EXPECT because ASSERT cannot stand in a function that returns a
    // value.
    auto defend = [&](bool changed) {
        EXPECT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.DefenceSelectionWindow)"));
        int64_t comes = changed ? ChangeTeam(world, "DefenceSelectionWindow").second : 0;
        player.Wait(0.3f);
        player.Picture("scripted-DefenceSelectionWindow");
        EXPECT_TRUE(world.Tap("DefenceSelectionWindow/confirmButton"));
        return comes;
    };
    // Nobody has been chosen as a defender yet, so even the unchanged team is sent. The second
    // time the same team is refused with a text.
    defend(false);
    ASSERT_TRUE(world.WaitFor([&] { return world.Server("sent") == "1" && !Player::Find("DefenceSelectionWindow"); }));
    player.Wait(0.5f);
    defend(false);
    EXPECT_EQ(world.TextOf("WarningText"), "This team already defends you.");
    UIManager::Instance()->CloseAllEnforceWindow();
    int64_t comes = defend(true);
    // Exactly 2 after three confirmations: the refused one never came to the server.
    ASSERT_TRUE(world.WaitFor([&] { return world.Server("sent") == "2"; }));
    // The fifth team is the one that defends. If ChangeTeam found nobody, `comes` is 0, no hero
    // matches, and the answer is 'rests'.
    EXPECT_EQ(world.server.Run("for _, one in ipairs(role.teams[5].heroes) do if one == " + std::to_string(comes) +
                               " then return 'defends' end end return 'rests'"),
              "defends");
    world.NoComplaints();
}

/// Whom friends may borrow, who defends, a choice that is shared, a result without a battle, and the board for dice.
TEST(Journey, ScriptedOccasions) {
    ScriptedWorld world("settings.choosing = 900");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    auto city = [&] {
        UIManager::Instance()->CloseAllEnforceWindow();
        UIManager::Instance()->BackMainCity();
        return world.InCity();
    };
    // Gives the row, to be tapped, and the head in it, to be read. Either is null if it is not
    // there, and so callers check both.
    auto headAt = [](const std::string& list, int place) {
        auto* all = dynamic_cast<List*>(Player::Find(list));
        auto* row = all ? dynamic_cast<Component*>(all->GetChildAt(place)) : nullptr;
        return std::pair(row, row ? dynamic_cast<HeroHead*>(row->GetChild("HeroHead")) : nullptr);
    };

    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.SelectAssistWindow)"));
    auto [row, head] = headAt("SelectAssistWindow/heroList", 3);
    ASSERT_TRUE(row && head && head->Hero());
    const int64_t lent = head->Hero()->GetGUID();
    player.Tap(row);
    ASSERT_TRUE(world.Tap("SelectAssistWindow/btnOK"));
    ASSERT_TRUE(world.WaitFor([&] { return world.Server("role.assist_hero") == std::to_string(lent); }));
    // The head is looked up anew at each try, since the list is rearranged after the server's
    // answer.
    ASSERT_TRUE(world.WaitFor([&] {
        HeroHead* first = headAt("SelectAssistWindow/heroList", 0).second;
        return first && first->Hero() && first->Hero()->GetGUID() == lent;
    }));
    player.Wait(0.5f);
    player.Picture("scripted-SelectAssistWindow");
    ASSERT_TRUE(world.Tap("SelectAssistWindow/closeButton"));

    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.DefenceSelectionWindow)"));
    auto [rests, comes] = ChangeTeam(world, "DefenceSelectionWindow");
    ASSERT_TRUE(rests && comes);
    player.Wait(0.3f);
    player.Picture("scripted-DefenceSelectionWindow");
    // Read after the exchange in the window but before it is confirmed, so the comparison below
    // shows whether confirming touches the main team.
    const std::string main = world.Server("table.concat(role.teams[role.mainteam].heroes, ' ')");
    ASSERT_TRUE(world.Tap("DefenceSelectionWindow/confirmButton"));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("DefenceSelectionWindow"); }));
    // The `and` keeps the expression from indexing nil while there is no fifth team. The capture
    // makes a copy of the structured binding under the same name.
    EXPECT_TRUE(
        world.WaitFor([&, comes = comes] { return world.Server("role.teams[5] and role.teams[5].heroes[6]") == std::to_string(comes); }));
    EXPECT_EQ(world.Server("table.concat(role.teams[role.mainteam].heroes, ' ')"), main);
    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.DefenceSelectionWindow)"));
    ASSERT_TRUE(world.Tap("DefenceSelectionWindow/confirmButton"));
    player.Wait(0.3f);
    EXPECT_TRUE(Player::Find("DefenceSelectionWindow")) << "nothing has changed";
    ASSERT_TRUE(city());

    // A result made by hand. The hero's level and experience are the same before and after, and
    // the only gain is the 30 gold, so the window should show one hero and later one item.
    ASSERT_TRUE(world.Script(R"(
        local result = BattleEndArg()
        result.isWin, result.addTowerGold = true, 30
        result.endRwards = { exp = { { heroguid = )" +
                             std::to_string(lent) + R"(, lvold = 1, lvnew = 1, expold = 5, expnew = 5 } } }
        UIManager.GoToPage(WindowPage.BattleEndWindow, result))"));
    ASSERT_TRUE(world.Tap("BattleEndWindow/skip"));
    world.player.Wait(0.1f);
    EXPECT_TRUE(Player::Find("BattleEndWindow/GList/HeroList")) << "who has seen enough goes on";
    EXPECT_EQ(dynamic_cast<List*>(Player::Find("BattleEndWindow/GList/HeroList"))->ChildCount(), 1) << "also who has learned nothing";
    player.Wait(0.7f);
    player.Picture("scripted-BattleEndWindow");
    // How many taps it takes is not fixed: it goes on until the item is there. Taps that find
    // nothing are not counted as failures.
    ASSERT_TRUE(world.WaitFor([&] {
        if (auto* box = dynamic_cast<List*>(Player::Find("BattleEndWindow/endAddItem/ActiveItemList"))) return box->ChildCount() == 1;
        player.Tap("BattleEndWindow/continue");
        player.Wait(0.3f);
        return false;
    }));
    ASSERT_TRUE(world.WaitFor([&] {
        if (Player::Find("BattleEndWindow/Return/BackMainCity")) return true;
        player.Tap("BattleEndWindow/continue");
        player.Wait(0.3f);
        return false;
    }));
    player.Wait(0.5f);
    player.Picture("scripted-BattleEndWindow-ways");
    ASSERT_TRUE(world.Tap("BattleEndWindow/Return/BackMainCity"));
    ASSERT_TRUE(world.InCity());

    ASSERT_TRUE(world.Script("UIManager.GoToPage(WindowPage.MonopolyWindow) ServerMonopolyData.RequireData()"));
    // RequireData has asked the server; the window is closed only after the answer.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("TurningWaitWindow"); }));
    ASSERT_TRUE(world.Tap("MonopolyWindow/closeButton"));
    ASSERT_TRUE(world.InCity());

    // Opens the choice on the server and returns two values joined by a comma, so that the text
    // fills two arguments of InitShow below. `finished` does nothing, as nobody waits for the end
    // of this battle.
    std::string room = world.server.Run(R"(
        local guid, server = chooseHeroes { type = 3, players = { role }, battle = { level = tables.LevelData.levelInfoList[102], finished = function() end } }
        return guid .. ', ' .. server)");
    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.MultiTeamSelectionWindow):InitShow(71, 102, {" +
                             world.Server("role.guid") + "}, " + room + ", 1, true)"));
    // Finds the button anew at each call; it is null until the window is there.
    auto start = [] { return Player::Find("MultiTeamSelectionWindow/start"); };
    ASSERT_TRUE(world.WaitFor([&] { return start() && !start()->Grayed(); }));
    ASSERT_TRUE(world.WaitFor([&] { return !world.TextOf("MultiTeamSelectionWindow/countDown").empty(); })) << "the room speaks to him";
    player.Wait(0.5f);
    player.Picture("scripted-MultiTeamSelectionWindow");
    ASSERT_TRUE(player.Tap(start()));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
    EXPECT_FALSE(Player::Find("MultiTeamSelectionWindow"));
    world.NoComplaints();
}

/// A developer's orders, the archer's game that only scripts open, and a player who tries the same orders.
TEST(Journey, Console) {
    // The account's level is 1 here and 0 near the end: the same kind of order is first obeyed and
    // then refused.
    ScriptedWorld world("accounts.mira.level = 1 asked = 0", [](SystemConfig& config) { config.debugConsole = true; });
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    // The finished guides are emptied so that the order has something to fill. `asked` goes up
    // after the old handler has run, so a higher count means that an order has been dealt with,
    // not just received.
    world.server.Run(
        "role.newbiecomplete = {} local obey = on.GameMessage_CGgmCmd "
        "function on.GameMessage_CGgmCmd(player, request) obey(player, request) asked = asked + 1 end");
    auto order = [&](const std::string& line) {
        player.Type("DevTools/console/line", line);
        player.Press(Key::Enter);
    };
    ASSERT_TRUE(player.Tap("DevTools/opener"));
    player.Type("DevTools/console/line", "super");
    player.Wait(0.3f);
    player.Picture("console-1-proposals");
    // The line has the focus, so the key must go into the text and not act as a shortcut.
    player.Press(Key::Q);
    EXPECT_FALSE(Player::Find("DebugEnforceWindow")) << "a letter of the text";
    // The proposal's text and the letter are taken out, or the next order would be typed behind
    // them.
    Player::Find("DevTools/console/line")->SetText("");
    order("Varo");
    // Says 'yes' once each guide with an id above 0 is among the finished ones; rows with other
    // ids do not count.
    const std::string all =
        "local done = {} for _, id in ipairs(role.newbiecomplete) do done[id] = true end "
        "for _, row in ipairs(tables.GuideData.guideList.rows) do if row.id > 0 and not done[row.id] then return 'no' end end return 'yes'";
    EXPECT_TRUE(world.WaitFor([&] { return world.server.Run(all) == "yes"; }));
    // The answer above would also be 'yes' for a table without such guides, so the list must not
    // be empty.
    EXPECT_NE(world.Server("#role.newbiecomplete"), "0");
    player.Wait(0.5f);
    player.Picture("console-2-varo");

    ASSERT_TRUE(player.Tap("DevTools/opener"));

    // Into the game, a few shots, and out by the back key; then out again while it still loads.
    auto enter = [] {
        EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MiniGame));
    };
    // Null while another mode is running, which the second entry below uses to tell when the game
    // has begun.
    auto game = [] { return dynamic_cast<ModMiniGame*>(GameEngine::Instance()->GetMod()); };
    BackGroundManager::Instance();  // it and what the camera looks at stay for the whole run
    auto things = [] { return std::ranges::count_if(Scene::Roots(), [](const auto& root) { return root->name != "CameraTarget"; }); };
    // Counted before the game is entered; the same number at the end shows that two visits have
    // left nothing in the scene.
    const auto before = things();
    enter();
    ASSERT_TRUE(world.WaitFor([&] { return Player::Find("MiniGameScore") && !Player::Find("LoadingWindow"); }, 30));
    player.TapAt({200, 60});
    EXPECT_EQ(game()->MainAvatar()->CurIndex(), 1);
    // From 1, two presses lead to 2 and not to 3: the index stops there.
    player.Press(Key::W);
    player.Press(Key::W);
    EXPECT_EQ(game()->MainAvatar()->CurIndex(), 2);
    player.Press(Key::S);
    EXPECT_EQ(game()->MainAvatar()->CurIndex(), 1);
    ASSERT_TRUE(world.WaitFor([&] { return game()->TotalScore() > 0; }, 90));
    player.Wait(0.5f);
    player.Picture("console-3-mini-game");
    EXPECT_EQ(world.TextOf("MiniGameScore/Canvas/Score"), std::to_string(game()->TotalScore()));
    player.Press(Key::Escape);
    ASSERT_TRUE(world.InCity());
    enter();
    // Waits for the mode alone and not for the end of loading, so that leaving falls into the
    // loading.
    ASSERT_TRUE(world.WaitFor([&] { return game() != nullptr; }));
    GameEngine::BattleFinish();
    ASSERT_TRUE(world.InCity()) << "the city's own requests are answered";
    EXPECT_FALSE(Player::Find("MiniGameScore"));
    // The game's package must be released after both visits, also after the one that was broken
    // off.
    EXPECT_EQ(UIPackages::Count("UIRes/MiniGame"), 0);
    EXPECT_EQ(things(), before);

    // A unit's values after a right click; stronger heroes; a battle that ends when it is told to.
    EnterLevel(102);
    ASSERT_TRUE(world.WaitFor(Chooses, 60));
    // Whoever is to act in this round. The reference is used up to the order below, so the fight
    // must not be left before that.
    Avatar& hero = *BattleField::Current()->GetAvatarByPos(ModBattle::Current()->GetCurRoundInfo()->hero().pos());
    Object* body = Player::Find("Body", &hero.avatarBarContr->UI());
    ASSERT_TRUE(body);
    InputEvent rightClick;
    rightClick.kind = InputKind::TouchEnd;
    rightClick.secondary = true;
    // The middle of the body, taken from its own coordinates to the root's and then to the
    // screen's by the zoom. A body of 100 by 200 gives (50, 100); if that is (300, 200) on the
    // root, a zoom of 1.5 makes it (450, 300).
    rightClick.position = body->LocalToRoot(Vec2{body->Width() / 2, body->Height() / 2}) * Stage::Instance()->Zoom();
    world.screen.Feed(rightClick);
    ASSERT_TRUE(world.WaitForObject("DevTools/attributes"));
    int attack = hero.BattleHeroInfo().attr().attack();
    EXPECT_NE(world.TextOf("DevTools/attributes/current").find("攻击:\t" + std::to_string(attack)), std::string::npos);
    player.Picture("console-4-unit");
    ASSERT_TRUE(player.Tap("DevTools/attributes/close"));
    ASSERT_TRUE(player.Tap("DevTools/opener"));
    order("AddAtk 5000");
    ASSERT_TRUE(player.Tap("DevTools/opener"));
    // The comma expression keeps the fight going at each try. Over() is asked before the hero's
    // values, so they are not read once the fight has ended. An attack of 300 has to become at
    // least 5300.
    ASSERT_TRUE(world.WaitFor([&] { return LetThemFight(), Over() || hero.BattleHeroInfo().attr().attack() >= attack + 5000; }, 60));
    // The fight may have ended by itself during the wait, and then there is nothing left to order.
    if (!Over()) {
        ASSERT_TRUE(player.Tap("DevTools/opener"));
        order("End");
        ASSERT_TRUE(player.Tap("DevTools/opener"));
    }
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity() && !Player::Find("LoadingWindow"); }, 30));
    UIManager::Instance()->BackMainCity();
    ASSERT_TRUE(world.InCity());

    // Another of his teams, where teams are shown.
    player.Press(Key::Home);
    ASSERT_TRUE(world.Script("UIManager.OpenEnforceWindow(EnforceWindowPage.TeamSelectionWindow):InitShow(102, 1, 0, 1, false)"));
    player.Picture("console-5-teams");
    ASSERT_TRUE(player.Tap("DevTools/teams/team2"));
    EXPECT_TRUE(world.WaitFor([&] { return world.Server("role.mainteam") == "2"; }));
    // The same key that showed the teams hides them again.
    player.Press(Key::Home);
    EXPECT_FALSE(Player::Find("DevTools/teams"));
    UIManager::Instance()->CloseAllEnforceWindow();

    world.server.Run("accounts.mira.level = 0");
    // Both are read before the order. When the count has gone up, the server has dealt with it, so
    // unchanged gold means a refusal and not a late answer.
    int asked = std::stoi(world.Server("asked"));
    std::string gold = world.Server("role.gold");
    ASSERT_TRUE(player.Tap("DevTools/opener"));
    order("AddGold 500");
    ASSERT_TRUE(world.WaitFor([&] { return std::stoi(world.Server("asked")) > asked; }));
    player.Wait(0.3f);
    EXPECT_EQ(world.Server("role.gold"), gold);
    EXPECT_EQ(std::to_string(ServerData<ServerBagData>().GetItemCount(15000000)), gold);
    world.NoComplaints();
}

}  // namespace
}  // namespace Orvane

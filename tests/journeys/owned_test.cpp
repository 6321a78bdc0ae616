/*
 * Plays a player against a practice server and checks that the client's copy of heroes, equipment
 * and other belongings agrees with what the server holds. The tests build a World from a Lua
 * script, enter the city and then mostly send requests directly, without going through a page.
 * Answers change the ServerData stores, which are written out as text and compared with a script
 * run on the server, or with the text after the server has sent its data again. Sending and
 * hearing the answer are separate steps, so a check first waits for a sign in the data or for an
 * event.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <random>

#include "arena/arena_data.h"
#include "data/hero/awake_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/instances/awake_schedule.h"
#include "data/instances/expedition_data.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/watch_seats.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/leader/leader_tables.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "support/belongings.h"
#include "support/world.h"
#include "ui/ui_manager.h"
#include "widgets/bag_check.h"

namespace Orvane {
namespace {

/// All heroes and pieces of equipment, one a line, as the server has them.
constexpr const char* serverSide = R"(
    local role, lines = roleOf('mira'), {}
    for _, hero in ipairs(inOrder(role.heroes, true)) do
        local worn = {}
        for _, guid in pairs(hero.worn) do worn[#worn + 1] = guid end
        table.sort(worn)
        lines[#lines + 1] = table.concat({ 'hero', hero.guid, hero.config_id, hero.star_level, hero.level, hero.awakeTimes, table.concat(worn, ',') }, ' ')
    end
    for _, piece in ipairs(inOrder(role.equips, true)) do
        lines[#lines + 1] = table.concat({ 'piece', piece.guid, piece.id, piece.level, piece.equip_hero_guid }, ' ')
    end
    return table.concat(lines, '\n'))";

// Writes the client's heroes and equipment in exactly the form the script above returns. The two
// texts are compared as whole strings, so a field added, moved or formatted differently on one
// side has to be changed on the other too.
std::string ClientSide() {
    std::string text;
    // The line break goes before a line unless it is the first, so the text ends without one, as
    // table.concat leaves it.
    auto add = [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; };
    auto heroes = ServerData<ServerHeroData>().GetNormalHeroList();
    std::ranges::sort(heroes, {}, [](const auto& hero) { return hero->GetGUID(); });
    for (const auto& hero : heroes) {
        // The script walks hero.worn with pairs, which has no fixed order, so both sides sort the
        // guids. Which slot holds a piece is therefore not compared.
        std::vector<int64_t> worn;
        for (const auto& piece : hero->Equips()) worn.push_back(piece->guid);
        std::ranges::sort(worn);
        std::string guids;
        for (int64_t guid : worn) guids += (guids.empty() ? "" : ",") + std::to_string(guid);
        std::string line = "hero";
        // Same order as in the script: guid, kind, stars, level, awakenings. Hero 7 of kind 5010
        // with 3 stars, level 5, no awakening and pieces 12 and 15 gives "hero 7 5010 3 5 0
        // 12,15".
        for (int64_t part : {hero->GetGUID(), int64_t{hero->GetConfigId()}, int64_t{hero->GetStar()}, int64_t{hero->GetLevel()},
                             int64_t{hero->AwakeTimes()}})
            line += " " + std::to_string(part);
        // The space stands there even when the hero wears nothing, because table.concat also puts
        // its separator before an empty last part.
        add(line + " " + guids);
    }
    auto pieces = ServerData<ServerBagData>().GetAllEquip();
    std::ranges::sort(pieces, {}, [](const auto& piece) { return piece->guid; });
    for (const auto& piece : pieces)
        add("piece " + std::to_string(piece->guid) + " " + std::to_string(piece->id) + " " + std::to_string(piece->level) + " " +
            std::to_string(piece->equippedHero));
    return text;
}

/// Whoever leaves before the answer, loses the connection and comes back has what the server says, hero by hero.
TEST(Journey, WhatThePlayerOwnsStaysTrue) {
    World world("veteran('mira')");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    const auto& roster = ServerData<ServerHeroData>();
    const auto& bag = ServerData<ServerBagData>();
    // Gives the guid of the first hero of this kind, or 0 when the player has none, which the
    // ASSERT below turns into a failure.
    auto of = [&](int kind) -> int64_t {
        for (const auto& hero : roster.GetNormalHeroList())
            if (hero->GetConfigId() == kind) return hero->GetGUID();
        return 0;
    };
    int64_t trained = of(3010), food = of(4010), sylva = of(5010), piece = 0;
    // There is no break, so the last piece of type 1 in the bag is the one used.
    for (const auto& one : bag.GetAllEquip())
        if (one->type == 1) piece = one->guid;
    ASSERT_TRUE(trained && food && sylva && piece);
    // Both texts are made anew each time the condition is tried, so the client may lag behind for
    // a while as long as it catches up before the wait ends.
    auto agree = [&] { return world.WaitFor([&] { return ClientSide() == world.server.Run(serverSide); }); };
    // The two sides must agree before anything is done; otherwise a later difference could not be
    // blamed on the requests.
    ASSERT_TRUE(agree());

    world.Tap("HeroButton");
    ASSERT_TRUE(world.WaitForObject("HeroDevelopWindow"));
    player.Wait(1);
    // The hero about to be eaten first puts something on, so that feeding him also has to free a
    // piece of equipment. The client must know of it before the next request goes out.
    SendMsgEquipEquip(piece, food, OptEquipType::Equip);
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHero(food)->HasEquip(); }));
    SendMsgHeroLvUp(trained, std::array{food}, OptEquipType::Unequip);
    // Leaves the page with no wait after the request, so that the answer finds it gone. The stores
    // have to change all the same.
    UIManager::Instance()->OpenBackWindowPage();
    ASSERT_TRUE(world.WaitFor([&] { return !roster.GetNormalHero(food); }));
    EXPECT_EQ(bag.GetEquip(piece)->equippedHero, 0);
    EXPECT_TRUE(agree());

    // The server has done it, but nobody hears of it.
    world.server.SetTrouble("GameMessage_CGHeroAwake", PracticeServer::Trouble::DropInFrame);
    SendMsgHeroAwake(sylva);
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    // The awakening has happened on the server, yet the client still counts 0 because the answer
    // was dropped.
    EXPECT_EQ(roster.GetNormalHero(sylva)->AwakeTimes(), 0);
    world.Tap("WarningWindow/OKButton2");
    // The test doesn't ask for the awakening again, so the 1 has to come with what the server says
    // after the connection is back. The first half of the condition guards against a moment in
    // which the roster lacks her.
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHero(sylva) && roster.GetNormalHero(sylva)->AwakeTimes() == 1; }));
    EXPECT_TRUE(agree()) << ClientSide() << "\n--- and the server:\n" << world.server.Run(serverSide);
}

/// Something else frees the screen before the answer comes, and the player taps again: he pays once, and claims once.
TEST(Journey, ASecondTapRaisesNothingTwice) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Puts a counter in place of each handler with _CG in its name, except the heartbeat. From
    // here on such requests are counted and never answered, so the city has to be entered before
    // this.
    world.server.Run(R"(
        asked = {}
        for name in pairs(on) do
            if name:find('_CG') and not name:find('HeartBeat') then on[name] = function() asked[name] = (asked[name] or 0) + 1 end end
        end)");
    const int64_t hero = ServerData<ServerHeroData>().GetNormalHeroList().front()->GetGUID();
    const int64_t beast = ServerData<ServerHeroData>().GetGodBeastList().front()->GetGUID();
    // Each entry has to send one request, under a message name that no other entry uses: the check
    // at the end compares the number of different names with the length of this list.
    const std::vector<std::function<void()>> taps{
        [&] { SendMsgHeroAwake(hero); },
        [] { SendMsgHeroAwakeMaterialSynthesis(Tables::Get<HeroAwakeDataSet>().heroAwakeMaterialList.begin()->id, 1); },
        [] { SendMsgHeroPieceCombine(Tables::Get<HeroDataSet>().heroPiecelist.begin()->id); },
        [] { SendMsgMaterialCombine(1, 1); },
        [&] { SendMsgGodBeastLevelUp(1, beast); },
        [&] { SendMsgSelfGodBeastLevelUp(beast); },
        [&] { SendMsgOneKeyGodBeastLevelUp(beast); },
        [] {
            SendMsgLevelUpEquip(1, {}, std::array{FeedMaterial{CommonEnum::PrimaryEquipMater, 3}});
        },
        [] { SendMsgRequestLeaderPropertyAdd(std::array{1}, std::array{1}); },
        [] { SendMsgRequestLeaderResetProperty(); },
        [] { SendMsgRequestLeaderFaBaoKaiGuang(100); },
        [] { ExpeditionData::Reset(); },
        [] { AwakeSchedule::Buy(1); },
        [] { WatchSeats::Open(1); },
        [] { SearchGodsData::RequireCtrlGods(SearchGodsData::Start); },
        [] { ArenaDataManage::ChangeEnemies(); },
        [] { SendMsgRequireReward(1, {}); },
        [] { SendMsgRequireCommitMission(1, {}); },
    };
    // The first round sends the requests. The gift of one gold then frees the screen while they
    // are still unanswered, and the second round must send nothing more.
    for (int tap = 0; tap < 2; ++tap) {
        for (const auto& ask : taps) ask();
        world.server.Run("give('mira', 15000000, 1)");
        world.player.Wait(0.3f);
    }
    // Returns the number of different requests followed by the names that came more than once.
    // With 18 entries the right answer is "18"; an entry that sends nothing makes it "17", and a
    // repeated request adds its name after the number.
    EXPECT_EQ(world.server.Run(R"(
        local kinds, twice = 0, ''
        for name, times in pairs(asked) do
            kinds = kinds + 1
            if times > 1 then twice = twice .. ' ' .. name end
        end
        return kinds .. twice)"),
              std::to_string(taps.size()));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// After a lost line, or when a day begins, the client asks for everything again. A server that is too busy to tell takes nothing away.
TEST(Journey, ABusyServerTakesNothingAway) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Owned() is widened by the number of islands and the first team, so that the comparison
    // covers these stores too.
    auto all = [] {
        return Owned() + std::to_string(ServerData<ServerSecretData>().mapList.size()) + " islands, team " +
               ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::One)->Info().ShortDebugString();
    };
    // Has to be taken before the server begins to fail, as it is the state that must survive.
    const std::string before = all();
    world.server.Run("settings.failing = 'all'");
    ServerDataManager::Instance()->StartLoadData();
    // Loading has to be reported as finished although the requests fail.
    ASSERT_TRUE(world.WaitFor([] { return ServerDataManager::Instance()->LoadFinish(); }));
    EXPECT_EQ(all(), before);
}

/// Chance does whatever the pages offer. What the answers made of the client's copies is what the server sends when asked for all.
TEST(Journey, EveryAnswerIsApplied) {
    // Chance has two sources, this seed for the player and math.randomseed(5) for the server. Both
    // are fixed so that a failing step can be played again.
    constexpr unsigned seed = 20;
    World world("math.randomseed(5) veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    const auto& roster = ServerData<ServerHeroData>();
    const auto& bag = ServerData<ServerBagData>();
    std::mt19937 chance(seed);
    // Gives a number from 0 to below - 1, and 0 for an empty range, where the remainder would
    // divide by zero. Whoever uses it as an index still needs a list that isn't empty.
    auto any = [&](size_t below) { return below ? chance() % below : 0; };
    auto hero = [&] { return roster.GetNormalHeroList()[any(roster.GetNormalHeroList().size())]; };
    auto beast = [&] { return roster.GetGodBeastList()[any(roster.GetGodBeastList().size())]->GetGUID(); };
    // Sorted by guid, so that the choice hangs on the number drawn and not on the order in which
    // the bag lists its pieces.
    auto piece = [&] {
        auto all = bag.GetAllEquip();
        std::ranges::sort(all, {}, [](const auto& one) { return one->guid; });
        return all[any(all.size())];
    };
    auto row = [&](const auto& rows) { return rows[any(rows.size())]; };
    auto option = [&] { return static_cast<OptEquipType>(any(3)); };
    auto whatTheyWore = [&] { return any(2) ? OptEquipType::Destroy : OptEquipType::Unequip; };
    // The names are also the keys under which successes are counted, so they must differ. Putting
    // on stands here twice and is thus drawn twice as often, but must succeed under both names.
    const std::vector<std::pair<const char*, std::function<void()>>> deeds = {
        {"puts on", [&] { SendMsgEquipEquip(piece()->guid, hero()->GetGUID(), option()); }},
        {"puts on again", [&] { SendMsgEquipEquip(piece()->guid, hero()->GetGUID(), option()); }},
        {"takes off",
         [&] {
             // Drawn once and kept, so that the guid and the wearer belong to the same piece. For
             // a piece nobody wears the hero sent is 0.
             auto one = piece();
             SendMsgUnEquipEquip(one->guid, one->equippedHero);
         }},
        {"strengthens",
         [&] {
             // Three separate draws, which may hit the same piece more than once or feed a piece
             // to itself.
             SendMsgLevelUpEquip(piece()->guid, std::array{piece()->guid, piece()->guid}, {});
         }},
        {"strengthens with stones",
         [&] {
             SendMsgLevelUpEquip(piece()->guid, {}, std::array{FeedMaterial{CommonEnum::PrimaryEquipMater, 3}});
         }},
        {"sells", [&] { SendMsgSellEquip(std::array{piece()->guid}); }},
        {"feeds", [&] { SendMsgHeroLvUp(hero()->GetGUID(), std::array{hero()->GetGUID()}, whatTheyWore()); }},
        {"adds a star",
         [&] {
             // Chance would seldom find a hero at the limit of its stars, so the server makes a
             // pair of one kind: one with one star at that star's lvLimit, and one at level 1 to
             // be eaten.
             int most = Tables::Get<HeroDataSet>().heroStarlist.Find(1)->lvLimit;
             auto make = [&](int level) {
                 return std::stoll(world.server.Run("return hero('mira', 4010, 1, " + std::to_string(level) + ")"));
             };
             int64_t trained = make(most), food = make(1);
             SendMsgHeroStarUp(trained, std::array{food}, whatTheyWore());
         }},
        {"awakens", [&] { SendMsgHeroAwake(hero()->GetGUID()); }},
        {"mixes", [&] { SendMsgHeroAwakeMaterialSynthesis(row(Tables::Get<HeroAwakeDataSet>().heroAwakeMaterialList).id, 1); }},
        {"joins pieces", [&] { SendMsgHeroPieceCombine(row(Tables::Get<HeroDataSet>().heroPiecelist).id); }},
        {"protects", [&] { SendMsgSetLockHero(hero()->GetGUID(), any(2) != 0); }},
        {"feeds a beast", [&] { SendMsgSelfGodBeastLevelUp(beast()); }},
        {"raises a beast's part", [&] { SendMsgGodBeastLevelUp(static_cast<int>(any(3)) + 1, beast()); }},
        {"raises all parts", [&] { SendMsgOneKeyGodBeastLevelUp(beast()); }},
        {"chooses a core", [&] { SendMsgSelectCore(static_cast<int>(any(3)), beast()); }},
        {"splits stones", [&] { SendMsgMaterialCombine(static_cast<int>(any(4)) + 1, 1); }},
        {"leads with another",
         [&] { SendMsgRequestChangeLeaderHero(roster.GetLeaderHeroList()[any(roster.GetLeaderHeroList().size())]->GetGUID()); }},
        {"gives points", [&] { SendMsgRequestLeaderPropertyAdd(std::array{static_cast<int>(any(6)) + 1}, std::array{1}); }},
        {"takes points back", [&] { SendMsgRequestLeaderResetProperty(); }},
        {"lights a talent",
         [&] {
             // The request carries the id times 100, so the talent with id 3 goes out as 300.
             const auto& node = row(Tables::Get<LeaderMainDataSet>().LeaderFabaoTalentList);
             SendMsgRequestLeaderFaBaoKaiGuang(node.id * 100);
         }},
        {"melts a piece", [&] { SendMsgRequestLeaderSacrifice(std::array{piece()->guid}); }},
        {"forgets a skill", [&] { SendMsgRequestChangeLeaderHeroSkill(roster.GetMainLeader()->GetSkillIdByIndex(1), 0); }},
    };
    EventScope events;
    int answered = 0, told = 0;
    events.On(MessageDefine::OnUpdateBuffUp, [&](EventArgs*) { ++answered; });
    events.On(MessageDefine::Synchronization_UI, [&](EventArgs*) { ++told; });
    std::map<std::string, int> worked;
    for (int step = 0; step < 400; ++step) {
        // The deeds use up heroes and materials. At steps 0, 20, 40 and so on the server hands out
        // six more heroes and six of each item.
        if (step % 20 == 0)
            world.server.Run("for i = 1, 6 do hero('mira', 3010, 2, 5) give('mira', 50002154, 1) give('mira', 50001133, 1) end");
        const auto& [what, deed] = deeds[any(deeds.size())];
        SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(step) + ": " + what);
        std::string before = Owned();
        // A refused deed may change nothing that could be waited for. The buff list asked for next
        // serves as the marker: once it is there, the deed has been dealt with.
        deed();
        GameEngine::Send(GameMessage::GameMessage_CGGetBuffList());  // comes after the answer
        // Exactly one more is expected. With 7 answers so far the wait is for 8, and the number
        // must be taken before waiting, while nothing has come in yet.
        int next = answered + 1;
        ASSERT_TRUE(world.WaitFor([&] { return answered == next; }));
        std::string applied = Owned();
        // Adds 1 if the deed changed what is owned and 0 if not.
        worked[what] += applied != before;
        // Taken before the server sends again, so that the event can't slip by unnoticed. Here
        // more than one is allowed.
        next = told + 1;
        world.server.Run("resend('mira')");
        ASSERT_TRUE(world.WaitFor([&] { return told >= next; }));
        // Stops at the first difference, since the following steps would build on a wrong copy.
        // The trace above names the seed, the step and the deed.
        ASSERT_EQ(Difference(applied, Owned()), "");
    }
    // A deed that never changed anything has tested nothing. Another seed, another number of deeds
    // or other supplies shift the draws after them and can leave a deed without a success.
    for (const auto& [what, deed] : deeds) EXPECT_GT(worked[what], 0) << what;
}

/// The city tells what makes finds better, for as long as it does.
TEST(Journey, BetterFinds) {
    World world("newcomer('mira', { level = 8, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    // Without such a buff there is no button, so finding it later is due to the two items.
    EXPECT_FALSE(Player::Find("buffSwitch"));
    world.server.Run("push(roleOf('mira'), function() gain(roleOf('mira'), 70000002, 1) gain(roleOf('mira'), 70000003, 1) end)");
    GameEngine::Send(GameMessage::GameMessage_CGGetBuffList());
    ASSERT_TRUE(world.Tap("buffSwitch"));
    player.Wait(0.3f);
    EXPECT_TRUE(Player::Find("cmptUpList/buffList"));
    player.Picture("owned-better-finds");
    // A tap beside the list has to close it.
    player.TapAt({900, 400});
    EXPECT_FALSE(Player::Find("cmptUpList/buffList"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

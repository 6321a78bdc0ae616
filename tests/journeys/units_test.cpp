/*
 * Plays whole evenings on the beast and leader pages: a script gives the server a role called
 * mira, taps drive the client, and waits poll until an answer has changed the client's data or
 * opened a window. A World is made for each journey, and stages inside one journey build on the
 * stock, levels and open windows that earlier ones left, so their order matters. Costs are checked
 * by noting what is held before an action and comparing it afterwards. Some results are also asked
 * of the server, to show that both sides agree. The longer journeys end by failing for whatever
 * the log has kept.
 */
#include "data/hero/units.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "media/audio_manager.h"
#include "platform/figure.h"
#include "protocol/shared.pb.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/controller.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/material_go_wrapper.h"
#include "ui/ui_manager.h"
#include "widgets/leader_skill_tip.h"

namespace Orvane {
namespace {

// Item ids, used as keys for Held and for the price maps. The scripts spell the same numbers out,
// so a change here has to be made there too.
constexpr int gold = 15000000, food = 23000000, light = 16000000, gems = 13000000;

// Gives null both when nothing has this path and when the object there is no List. Callers use the
// result at once, so the page must be open by then.
List* ListAt(const char* path) {
    return dynamic_cast<List*>(Player::Find(path));
}
// Reads the client's bag, not the server's role, so a change shows only after the answer has come.
// Wait for the answer before comparing.
int64_t Held(int item) {
    return ServerData<ServerBagData>().GetItemCount(item);
}
std::string PageOf(const char* path, const char* controller) {
    return dynamic_cast<Component*>(Player::Find(path))->GetController(controller)->Page();
}

// False when the city isn't reached, the button can't be tapped or the page doesn't come. Callers
// assert on it, since every later path depends on the page.
bool EnterPage(World& world, const char* button, const char* page) {
    if (!EnterCity(world)) return false;
    world.player.Wait(1);
    return world.Tap(button) && world.WaitForObject(page);
}

/// What it costs to raise a beast's parts by these levels.
std::map<int, int64_t> PriceOf(const GodBeast& beast, const std::vector<int>& from, const std::vector<int>& to) {
    std::map<int, int64_t> price;
    // A row holds the price of reaching its level, so the starting level isn't charged: from 1 to
    // 4 adds up the rows for 2, 3 and 4. A part that hasn't risen adds nothing.
    for (size_t part = 0; part < to.size(); ++part)
        for (int level = from[part] + 1; level <= to[part]; ++level) {
            // The parts are numbered from 0 in the lists of levels but are read from index 1 in
            // godbeastEquip, hence the shift by one.
            const GodbeastExpData& row =
                *Tables::Get<GodbeastDataSet>().GetGodbeastExpData(beast.godBeastMain->godbeastEquip[part + 1], level);
            // This makes an entry for gold even when the row asks for none, so once a part has
            // risen gold is compared as well.
            price[gold] += row.goldNum;
            // An item id of 0 marks an empty place and is skipped. An item that stands in several
            // places or rows is added up under one key.
            for (auto [item, count] : {std::pair{row.upMaterial_1, row.upMaterialNum_1},
                                       {row.upMaterial_2, row.upMaterialNum_2},
                                       {row.upMaterial_3, row.upMaterialNum_3}})
                if (item) price[item] += count;
        }
    return price;
}

// Returns a copy, so levels taken before an upgrade stay as they were while Info() moves on.
std::vector<int> PartsOf(const GodBeast& beast) {
    return {beast.Info().equip_levels().begin(), beast.Info().equip_levels().end()};
}

TEST(Journey, Beast) {
    // The wolf gets 1600 in advance, which is what the drake eats below in three steps: 160 + 480
    // + 960. That is why the wolf has a second core to choose later.
    World world(
        "veteran('mira') for _, beast in pairs(roleOf('mira').beasts) do if beast.config_id == 2020 then feedBeast(beast, 1600) end end");
    Player& player = world.player;
    ASSERT_TRUE(EnterPage(world, "GodBeastButton", "SpiritAnimalMainWindow"));
    player.Wait(1.2f);
    player.Picture("beast-1");
    // Both are fetched once and polled through the whole journey, which relies on answers updating
    // these same objects rather than replacing them.
    Ref<GodBeast> drake = ServerData<ServerHeroData>().GetGodBeastById(2010), wolf = ServerData<ServerHeroData>().GetGodBeastById(2020);
    ASSERT_TRUE(drake && wolf);

    // The drake eats until its second core opens; that costs food alone.
    world.Tap("PropertiesInfo");
    player.Wait(0.6f);
    player.Picture("beast-2-level");
    std::map<int, int64_t> before{{food, Held(food)}, {gold, Held(gold)}};
    while (drake->GetLevel() < 4) {
        int level = drake->GetLevel();
        player.Tap("SpiritAnimalUpgrade/UpgradeButton");
        // One tap, one answer: without this wait the loop would tap again while the old level
        // still stands.
        ASSERT_TRUE(world.WaitFor([&] { return drake->GetLevel() > level; }));
        player.Wait(0.1f);
    }
    ASSERT_TRUE(world.WaitForObject("CoreUnlock"));
    player.Wait(1);
    player.Picture("beast-3-core");
    EXPECT_EQ(world.TextOf("CoreUnlock/Name"), "Feather of ash");
    EXPECT_EQ(before[food] - Held(food), 160 + 480 + 960);
    EXPECT_EQ(Held(gold), before[gold]);
    // The tap closes the notice, which is checked before the parts are used.
    player.TapAt({640, 640});
    EXPECT_FALSE(Player::Find("CoreUnlock"));

    // A part comes closer, then all of them rise as far as the beast has.
    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsInfo"));
    player.Wait(0.8f);
    player.Picture("beast-4-part");
    // The levels before the upgrade serve twice: to notice the answer and to work out the price.
    std::vector<int> parts = PartsOf(*drake);
    // Every item the price can name has to be noted here. For one left out, before[item] would be
    // a fresh 0 and the difference would come out wrong.
    for (int item : {gold, 46001001, 46001002, 46001003}) before[item] = Held(item);
    EXPECT_TRUE(
        dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsInfo/dropdownButton/redDot")->Visible());
    world.Tap("onekey");
    // Ends at the first change in any part. The check for {4, 4, 4} then expects that one answer
    // has raised all three.
    ASSERT_TRUE(world.WaitFor([&] { return PartsOf(*drake) != parts; }));
    player.Wait(0.3f);
    player.Picture("beast-5-all");
    EXPECT_EQ(PartsOf(*drake), (std::vector{4, 4, 4}));
    // The expected amounts come from the tables and the levels actually reached, so new prices in
    // the tables don't break this check.
    for (auto [item, count] : PriceOf(*drake, parts, PartsOf(*drake))) EXPECT_EQ(before[item] - Held(item), count) << item;
    EXPECT_FALSE(
        dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsInfo/dropdownButton/redDot")->Visible());
    // The script joins the server's own counts in the same order as the client's bag on the other
    // side, so one comparison covers gold and two materials.
    EXPECT_EQ(
        world.server.Run(
            "local role = roleOf('mira') return count(role, 15000000) .. ' ' .. count(role, 46001001) .. ' ' .. count(role, 46001002)"),
        std::to_string(Held(gold)) + " " + std::to_string(Held(46001001)) + " " + std::to_string(Held(46001002)));
    player.Wait(2);
    // All parts stand at their limit after the upgrade, so this tap must bring a warning and no
    // request for another level.
    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsUpgrade/UpgradeButton"));
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow/WarningText")) << "the grey button says why it is grey";
    player.Wait(2);

    // The wolf takes its second core to battle.
    player.Tap(ListAt("SpiritAnimalSelectionList/FixList")->GetChildAt(1));
    player.Wait(1.2f);
    player.Tap(ListAt("CoreIconList/FixList")->GetChildAt(0));
    player.Wait(0.8f);
    // Children count from 0 and select_core from 1: child 1 is the second core, and the wait below
    // looks for 2.
    player.Tap(ListAt("coreWindow/activeList")->GetChildAt(1));
    player.Picture("beast-6-cores");
    world.Tap("CoreButton");
    ASSERT_TRUE(world.WaitFor([&] { return wolf->Info().select_core() == 2; }));
    player.Wait(0.2f);
    EXPECT_TRUE(dynamic_cast<Component*>(ListAt("coreWindow/activeList")->GetChildAt(1))->GetChild("Inuse")->Visible());
    // A passive core can be looked at but not chosen, so the button for choosing has to go.
    player.Tap(ListAt("coreWindow/passiveList")->GetChildAt(0));
    player.Picture("beast-7-passive");
    EXPECT_FALSE(Player::Find("CoreButton"));
    player.Press(Key::Escape);
    player.Wait(0.6f);
    EXPECT_TRUE(Player::Find("PartsList")) << "back from the cores, not from the page";

    // Three flames of fifteen drops.
    for (int item : {gold, 46001001, 46001002}) before[item] = Held(item);
    world.Tap("SynthesisEntranceButton");
    ASSERT_TRUE(world.WaitForObject("MiddleMaterialsSynthesis"));
    player.Wait(0.3f);
    // The count starts at 1, so two taps ask for 3. At 5 drops and 200 gold for each flame that
    // makes the 15 drops and 600 gold checked below.
    for (int more = 0; more < 2; ++more) player.Tap("MiddleMaterialsSynthesis/addButton");
    player.Picture("beast-8-materials");
    world.Tap("SynthesisButton");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    EXPECT_EQ(Held(46001002) - before[46001002], 3);
    EXPECT_EQ(before[46001001] - Held(46001001), 15);
    EXPECT_EQ(before[gold] - Held(gold), 600);
    // After the making the count goes back to 1, which may come a little later than the reward and
    // so is waited for.
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("MiddleMaterialsSynthesis/synthesisNum") == "1"; }));
    // The reward lies over the window that makes materials, so it takes two presses to get back to
    // the page, with time between them for the first to close.
    player.Press(Key::Escape);
    player.Wait(0.3f);
    player.Press(Key::Escape);
    player.Wait(0.3f);

    // Other servers let a part raise a core, which is told too.
    world.server.Run(R"(answer('CGGodBeastLevelUp', function(role, request)
        local beast = role.beasts[request.godbeastguid]
        beast.core_levels[2] = 2
        return { info = beastRecord(role, beast), corelvlupslot = 2 }
    end))");
    // The wolf is still the chosen beast, and its parts haven't been raised like the drake's, so
    // the upgrade does send a request. The answer set above leaves the part alone and reports the
    // second core at level 2, which is the value the notice has to show.
    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsInfo"));
    player.Wait(0.6f);
    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(0))->GetChild("PartsUpgrade/UpgradeButton"));
    ASSERT_TRUE(world.WaitForObject("CoreUpgrading"));
    player.Wait(0.8f);
    player.Picture("beast-9-core-grown");
    EXPECT_EQ(world.TextOf("CoreUpgrading/Name"), "Echo of a howl");
    EXPECT_EQ(world.TextOf("CoreUpgrading/UpValue"), "2");
    player.TapAt({640, 640});
    EXPECT_TRUE(Player::Find("CoreIconList")) << "the way to the cores stays open beside a part";

    // There is one of each, however many cards come.
    const char* owned = "local number = 0 for _ in pairs(roleOf('mira').beasts) do number = number + 1 end return number";
    // Counted by the server before and after, and compared as the text the script returns.
    std::string number = world.server.Run(owned);
    world.server.Run("give('mira', 45002010, 1)");
    EXPECT_EQ(world.server.Run(owned), number);
    // Stands last so that it covers the whole journey: each line kept in the log becomes a failure
    // of its own, with its text.
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Scripts open the older page: there a beast grows by materials, and the page itself makes them.
TEST(Journey, OlderBeastPage) {
    // Every beast starts at level 3 with some experience, so a single upgrade is enough to reach
    // level 4 and its core.
    World world("veteran('mira') for _, beast in pairs(roleOf('mira').beasts) do beast.level, beast.exp = 3, 5 end");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.Run("UIManager.GoToPage(WindowPage.SpiritAnimalOldMainWindow)"));
    ASSERT_TRUE(world.WaitForObject("SpiritAnimalOldMainWindow/PropertiesInfo"));
    player.Wait(1.2f);
    player.Picture("beast-old-1");
    Ref<GodBeast> drake = ServerData<ServerHeroData>().GetGodBeastById(2010);
    ASSERT_TRUE(drake);

    // The fourth level opens a core.
    constexpr int drop = 46001001, flame = 46001002;
    std::map<int, int64_t> before;
    // Overwrites the earlier amounts. Call it right before the step whose cost is measured, or the
    // costs of steps in between are counted too.
    auto remember = [&] {
        for (int item : {gold, food, drop, flame}) before[item] = Held(item);
    };
    remember();
    world.Tap("PropertiesInfo");
    player.Wait(0.6f);
    player.Picture("beast-old-2-level");
    // While the level is shown the parts are hidden. A second tap on the same button, further
    // down, brings them back.
    EXPECT_FALSE(Player::Find("PartsList"));
    player.Tap("SpiritAnimalUpgrade/UpgradeButton");
    ASSERT_TRUE(world.WaitForObject("CoreUnlock"));
    player.Wait(0.8f);
    player.Picture("beast-old-3-core");
    EXPECT_EQ(world.TextOf("CoreUnlock/Name"), "Feather of ash");
    EXPECT_EQ(drake->GetLevel(), 4);
    EXPECT_EQ(world.TextOf("SpiritAnimalUpgrade/Value2"), "4");
    EXPECT_EQ(before[drop] - Held(drop), 16);
    // Food and gold must stay untouched: here the level is paid in drops, 16 of them for this
    // step.
    EXPECT_EQ(Held(food), before[food]);
    EXPECT_EQ(Held(gold), before[gold]);
    player.TapAt({640, 640});
    world.Tap("PropertiesInfo");
    player.Wait(0.6f);

    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(1))->GetChild("PartsInfo"));
    player.Wait(0.8f);
    player.Picture("beast-old-4-part");
    std::vector<int> parts = PartsOf(*drake);
    player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(1))->GetChild("PartsUpgrade/UpgradeButton"));
    // Compares all three parts, so it also shows that the neighbours stayed: from {1, 1, 1} only
    // {1, 2, 1} would do.
    ASSERT_TRUE(world.WaitFor([&] { return PartsOf(*drake) == std::vector{parts[0], parts[1] + 1, parts[2]}; }));
    player.Wait(2);

    player.Tap(ListAt("CoreIconList/FixList")->GetChildAt(0));
    player.Wait(0.8f);
    player.Tap(ListAt("coreWindow/activeList")->GetChildAt(1));
    player.Picture("beast-old-5-cores");
    world.Tap("CoreButton");
    ASSERT_TRUE(world.WaitFor([&] { return drake->Info().select_core() == 2; }));
    player.Press(Key::Escape);
    player.Wait(0.6f);

    // Two flames of ten drops. The way back closes what makes them, then the page.
    remember();
    world.Tap("SynthesisEntranceButton");
    // A single tap raises the count from 1 to 2, so ten drops go at five for each flame.
    ASSERT_TRUE(world.Tap("MiddleMaterialsSynthesis/addButton"));
    player.Picture("beast-old-6-materials");
    world.Tap("MiddleMaterialsSynthesis/SynthesisButton");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    EXPECT_EQ(Held(flame) - before[flame], 2);
    EXPECT_EQ(before[drop] - Held(drop), 10);
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("MiddleMaterialsSynthesis/synthesisNum") == "1"; }));
    player.Press(Key::Escape);
    player.Wait(0.3f);
    player.Press(Key::Escape);
    EXPECT_FALSE(Player::Find("MiddleMaterialsSynthesis"));

    // Without materials the grey button says so.
    world.server.Run("push(roleOf('mira'), function() payAside(roleOf('mira'), { { 46001001, count(roleOf('mira'), 46001001) } }) end)");
    // The client must have heard of the empty stock before the button is tapped, or it would still
    // offer the upgrade. The lambda can use drop without capturing it, as a constexpr int passed
    // by value.
    ASSERT_TRUE(world.WaitFor([] { return Held(drop) == 0; }));
    // The second beast still stands at level 3, as nothing in this journey has raised it.
    player.Tap(ListAt("SpiritAnimalSelectionList/FixList")->GetChildAt(1));
    player.Wait(0.6f);
    world.Tap("PropertiesInfo");
    player.Wait(0.6f);
    player.Tap("SpiritAnimalUpgrade/UpgradeButton");
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow/WarningText"));
    EXPECT_FALSE(Player::Find("SpiritAnimalOldMainWindow/upgradeButton/redDot"));
    player.Press(Key::Escape);
    EXPECT_TRUE(world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The answer tells whose core has opened, not what is looked at by then.
TEST(Journey, OlderBeastPageAnsweredLate) {
    // All beasts stand one step before their core, so the notice would fit either of the two and
    // only its name tells whose it is.
    World world("veteran('mira') for _, beast in pairs(roleOf('mira').beasts) do beast.level = 3 end");
    ASSERT_TRUE(EnterCity(world));
    world.Run("UIManager.GoToPage(WindowPage.SpiritAnimalOldMainWindow)");
    ASSERT_TRUE(world.Tap("SpiritAnimalOldMainWindow/PropertiesInfo"));
    world.player.Wait(0.6f);
    // Keeps the answer back until letGo, which leaves a gap between request and answer. The choice
    // of the other beast has to fall into that gap.
    world.server.Run("holdBack('GameMessage_GCGodBeastLevelUpRET')");
    world.player.Tap("SpiritAnimalUpgrade/UpgradeButton");
    // From here the page shows the second beast, while the answer on its way belongs to the first.
    // The name expected below is that of the drake's core.
    ListAt("SpiritAnimalSelectionList/FixList")->GetChildAt(1)->Click();
    world.server.Run("letGo('GameMessage_GCGodBeastLevelUpRET')");
    ASSERT_TRUE(world.WaitForObject("CoreUnlock"));
    EXPECT_EQ(world.TextOf("CoreUnlock/Name"), "Feather of ash");
}

/// Who hasn't come yet is listed too, and says what he waits for.
TEST(Journey, BeastToCome) {
    // Setting the entry to nil inside the loop is fine in Lua: a traversal with pairs allows
    // existing fields to be cleared.
    World world(
        "veteran('mira') local own = roleOf('mira').beasts for guid, beast in pairs(own) do if beast.config_id == 2030 then own[guid] = "
        "nil end end");
    ASSERT_TRUE(EnterPage(world, "GodBeastButton", "SpiritAnimalMainWindow"));
    world.player.Wait(1);
    world.player.Picture("beast-to-come");
    auto* last = dynamic_cast<Component*>(ListAt("SpiritAnimalSelectionList/FixList")->GetChildAt(2));
    ASSERT_TRUE(last);
    EXPECT_EQ(last->GetController("state")->Page(), "lock");
    // Kept to show that a tap on the locked beast only explains, and leaves the page with the
    // beast it had.
    std::string shown = world.TextOf("PropertiesInfo/Name");
    world.player.Tap(last);
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow/WarningText"));
    EXPECT_EQ(world.TextOf("PropertiesInfo/Name"), shown);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

// Takes one leader through joining, skills, points, weapon and talents, then restarts the client
// to see what the server has kept. The amounts run on from stage to stage: 5 free points, one
// piece of equipment to give away, and the light it yields to pay for the talents.
TEST(Journey, Leader) {
    // The loop stops at the first row with five stars and quality 4, so exactly one such piece is
    // added. It is the one sacrificed for the weapon.
    World world(R"(
        newcomer('mira', { level = 7, checkpoint = 1000, token_1 = 200 })
        for _, row in ipairs(tables.EquipData.equipCardList.rows) do
            if row.star == 5 and row.quality == 4 then newPiece(roleOf('mira'), row.id) break end
        end)");
    Player& player = world.player;
    ASSERT_TRUE(EnterPage(world, "LeaderButton", "LeaderDevelopWindow"));
    player.Wait(1);
    player.Picture("leader-1");

    // With level 8 Orin joins, and goes first.
    world.server.Run("setLevel('mira', 8)");
    const auto& roster = ServerData<ServerHeroData>();
    // The server sends the new leader on its own, so he is looked up only once the roster has him.
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetLeaderHeroById(1030) != nullptr; }));
    Ref<LeaderHero> orin = roster.GetLeaderHeroById(1030);
    world.Tap("ChangeButton");
    player.Wait(0.3f);
    player.Picture("leader-2-choice");
    List* cards = ListAt("LeaderCardList");
    // The card is found by its name, so the order of the list doesn't matter.
    for (int card = 0; card < cards->ChildCount(); ++card)
        if (dynamic_cast<Component*>(cards->GetChildAt(card))->GetChild("Name")->Text() == "Orin") player.Tap(cards->GetChildAt(card));
    ASSERT_TRUE(world.WaitFor([&] { return orin->IsMain(); }));
    player.Wait(1);
    player.Picture("leader-3-orin");

    // His third skill makes place for the fourth.
    world.Tap("WeaponButton");
    player.Wait(0.2f);
    // skilllist holds the skills he knows and skills those he has equipped. Index 2 is the third
    // place, which the last known skill is to take.
    int third = orin->GetSkillIdByIndex(2), last = orin->Info().skilllist(orin->Info().skilllist_size() - 1);
    // Each cell carries its skill id in data, which must hold an int, or any_cast throws. Cells
    // are looked up anew on each call, so this still works after the list has changed.
    auto cellOf = [](int skill) {
        for (const Ref<Object>& cell : ListAt("SkillComponent/SkillList")->Children())
            if (std::any_cast<int>(cell->data) == skill) return cell.Get();
        // The cast gives both returns the type Object*, as a lambda without a declared return type
        // needs.
        return static_cast<Object*>(nullptr);
    };
    // If the skill is equipped already, it is taken off first. That way the step below always
    // starts from a skill without a place.
    if (std::ranges::find(orin->Info().skills(), last) != orin->Info().skills().end()) {
        player.Tap(cellOf(last));
        world.Tap("uninstall");
        ASSERT_TRUE(world.WaitFor([&] { return std::ranges::find(orin->Info().skills(), last) == orin->Info().skills().end(); }));
        player.Wait(0.2f);
    }
    player.Tap(cellOf(last));
    player.Wait(0.3f);
    player.Picture("leader-4-skill");
    // Child 2 is the third place, the same one that GetSkillIdByIndex(2) reads.
    player.Tap(ListAt("SkillComponent/n4")->GetChildAt(2));
    ASSERT_TRUE(world.WaitFor([&] { return orin->GetSkillIdByIndex(2) == last; }));
    EXPECT_NE(third, last);

    // A point for health was a mistake. Then two for attack, one for speed.
    world.Tap("RoleButton");
    world.Tap("AdjustButton");
    player.Wait(0.2f);
    player.Tap("HPLabel/add");
    world.Tap("PropertyAdjust/Confirm");
    // attrivutes counts the points still free: one of five is spent here, the reset gives it back,
    // and three spent later leave 2.
    ASSERT_TRUE(world.WaitFor([&] { return orin->Info().attrivutes() == 4; }));
    const int64_t owned = Held(gems);
    world.Tap("PropertyAdjust/Reset");
    ASSERT_TRUE(world.WaitForObject("PropsConfirmationWindow"));
    player.Wait(0.4f);
    player.Picture("leader-5-back");
    world.Tap("PropsConfirmationWindow/OKButton2");
    ASSERT_TRUE(world.WaitFor([&] { return orin->Info().attrivutes() == 5; }));
    // Points and gems are waited for separately, since the two changes needn't arrive together.
    // Taking the points back costs 50.
    EXPECT_TRUE(world.WaitFor([&] { return Held(gems) == owned - 50; }));
    player.Wait(2);
    for (const char* add : {"ATKLabel/add", "ATKLabel/add", "AccelerateLabel/add"}) player.Tap(add);
    player.Picture("leader-5-points");
    // Shows 5 - 3 = 2 before anything is confirmed: the taps change only what the window displays,
    // and Confirm sends it.
    EXPECT_EQ(world.TextOf("ResidualPoint"), "2");
    world.Tap("PropertyAdjust/Confirm");
    ASSERT_TRUE(world.WaitFor([&] { return orin->Info().attrivutes() == 2; }));

    // A rare piece for the weapon, which asks first.
    world.Tap("SkillButton");
    player.Wait(0.3f);
    player.Picture("leader-6-weapon");
    world.Tap("StrengthenButton");
    player.Wait(0.4f);
    player.Tap(ListAt("equipList")->GetChildAt(0));
    player.Wait(0.2f);
    player.Picture("leader-7-sacrifice");
    player.Tap("Sacrifice/touch");
    // Has to be read before the sacrifice, since the check expects one piece less afterwards.
    size_t pieces = ServerData<ServerBagData>().EquipCount();
    world.Tap("sacrificeButton");
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.4f);
    player.Tap("WarningWindow/OKButton2");
    ASSERT_TRUE(world.WaitForObject("GradePromotion"));
    player.Wait(1.2f);
    player.Picture("leader-8-grown");
    EXPECT_EQ(ServerData<ServerBagData>().EquipCount(), pieces - 1);
    EXPECT_EQ(orin->Info().fabao_level(), 2);
    // These 260 pay for both talents below, 35 and then 52, which leaves 173.
    EXPECT_EQ(Held(light), 260);
    player.TapAt({200, 640});

    // The first talent opens the second.
    world.Tap("btnPageOpenlight");
    player.Wait(0.3f);
    EXPECT_EQ(PageOf("openlight/talent2", "lock"), "lock");
    world.Tap("lightButton");
    ASSERT_TRUE(world.WaitFor([&] { return orin->Info().talents_size() == 1; }));
    player.Wait(0.2f);
    EXPECT_EQ(PageOf("openlight/talent2", "lock"), "unlock");
    // The second talent has to be picked before the button lights it, whereas the first was
    // already chosen when the page opened.
    world.Tap("openlight/talent2");
    world.Tap("lightButton");
    ASSERT_TRUE(world.WaitFor([&] { return orin->Info().talents_size() == 2; }));
    player.Wait(1);
    player.Picture("leader-9-talents");
    EXPECT_EQ(Held(light), 260 - 35 - 52);

    // It has brought a skill, which is marked until somebody has read of it.
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("WeaponButton/redDot"));
    EXPECT_TRUE(Player::Find("ChangeButton/redDot"));
    world.Tap("WeaponButton");
    player.Wait(0.2f);
    player.Picture("leader-9-new-skill");
    // The list of known skills has grown by the talent's gift, so its end is read again: this is
    // another skill than the one kept in last.
    int hush = orin->Info().skilllist(orin->Info().skilllist_size() - 1);
    EXPECT_TRUE(dynamic_cast<Component*>(cellOf(hush))->GetChild("redDot")->Visible());
    player.Tap(cellOf(hush));
    // Looking at the skill clears the mark on the button as well as the one on its cell.
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("WeaponButton/redDot"); }));
    EXPECT_FALSE(dynamic_cast<Component*>(cellOf(hush))->GetChild("redDot")->Visible());

    // Lua counts from 1, so skills[3] is the client's index 2. The two levels are joined without a
    // space: two points for attack and one for speed read as 21.
    EXPECT_EQ(world.server.Run("local one = mainLeader(roleOf('mira')) return one.config_id .. ' ' .. one.fabao_level .. ' ' .. "
                               "one.attrivutes_levels[3] .. one.attrivutes_levels[4] .. ' ' .. one.skills[3]"),
              "1030 2 21 " + std::to_string(last));

    // The next evening all of it is still there.
    GameEngine::Instance()->RestartLater();
    // The restart doesn't happen within the call. Without waiting for the old page to go, the next
    // step could find it and take it for the new one.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("LeaderDevelopWindow"); }));
    ASSERT_TRUE(EnterPage(world, "LeaderButton", "LeaderDevelopWindow"));
    // Fetched anew, so that the checks read what the server sent after the restart and not the
    // leader held from before it.
    Ref<LeaderHero> again = ServerData<ServerHeroData>().GetMainLeader();
    ASSERT_TRUE(again);
    EXPECT_EQ(again->GetConfigId(), 1030);
    EXPECT_EQ(again->GetSkillIdByIndex(2), last);
    EXPECT_EQ(again->Info().attrivutes(), 2);
    EXPECT_EQ(again->Info().fabao_level(), 2);
    EXPECT_EQ(again->Info().talents_size(), 2);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Whoever joins brings his own costumes, wherever he stands in the list; and the game may end while his skills are read.
TEST(Journey, ALeaderJoinsBeforeOthers) {
    // Leaves 1010 alone, clears the costumes and adds 1030, so that 1020 joins as the one between
    // two leaders already there.
    World world(R"(
        newcomer('mira', { level = 7, checkpoint = 1000 })
        local role = roleOf('mira')
        for guid, leader in pairs(role.leaders) do if leader.config_id ~= 1010 then role.leaders[guid] = nil end end
        role.fashions = {}
        newLeader(role, 1030))");
    ASSERT_TRUE(EnterCity(world));
    const auto& roster = ServerData<ServerHeroData>();
    const auto& costumes = ServerData<ServerHeroSkinData>();
    ASSERT_FALSE(roster.GetLeaderHeroById(1020));
    world.server.Run("push(roleOf('mira'), function() newLeader(roleOf('mira'), 1020) end)");
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetLeaderHeroById(1020) != nullptr; }));
    Ref<LeaderHero> joined = roster.GetLeaderHeroById(1020);
    // The costumes are looked up by the leader's group and may arrive after he does, hence a wait
    // of their own.
    EXPECT_TRUE(world.WaitFor([&] { return !costumes.GetHeroSkinByGroupId(joined->heroMain->idgroup).empty(); }));
    Ref<LeaderSkillInfoUI> tip = LeaderSkillInfoUI::Create();
    ASSERT_TRUE(tip);
    // The tip stays open on purpose: the client is stopped underneath it, and the test passes if
    // that ends in good order.
    tip->ShowOver(*UIManager::Instance()->GetCurPageWindow());
    world.client.Stop();
}

TEST(Journey, LeaderWardrobe) {
    // The same id as in the script below, which gives the costume away.
    constexpr int gala = 43001012;
    World world("newcomer('mira', { level = 8, checkpoint = 1000 }) give('mira', 43001012, 1)");
    Player& player = world.player;
    ASSERT_TRUE(EnterPage(world, "LeaderButton", "LeaderDevelopWindow"));
    player.Wait(0.5f);
    world.Tap("btnFashion");
    ASSERT_TRUE(world.WaitForObject("HeroFashionWindow/cmptSkin"));
    player.Wait(0.8f);
    world.Tap("arror1");
    player.Wait(0.8f);
    player.Picture("leader-wardrobe-1");
    // Looking at a costume doesn't wear it. Only this tap asks the server, whose answer changes
    // the fashion id.
    ASSERT_TRUE(world.Tap("cmptSkin/notWear"));
    const auto& roster = ServerData<ServerHeroData>();
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetMainLeader()->GetFashionId() == gala; }));
    player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("PopWarningWindow")) << "nobody else leads";
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("HeroFashionWindow"); }));
    player.Wait(0.5f);
    player.Picture("leader-wardrobe-2");
    EXPECT_EQ(world.server.Run("return mainLeader(roleOf('mira')).fashion_id"), std::to_string(gala));

    // A costume that was only looked at goes when something else takes the player away. Back there, the leader greets again.
    auto figure = [] {
        // Goes from the graph to the object it wraps and on to the figure's data. A missing step
        // on the way gives null instead of a crash.
        auto* place = dynamic_cast<Graph*>(Player::Find("Spine/LeaderSpine"));
        auto held = place ? std::dynamic_pointer_cast<MaterialGoWrapper>(place->GetNativeObject()) : nullptr;
        return held && held->Target() ? held->Target()->Get<Figure>()->GetData().Get() : nullptr;
    };
    // Addresses are compared, not contents, so the same costume has to come back as the very same
    // data object.
    const FigureData* worn = figure();
    world.Tap("btnFashion");
    ASSERT_TRUE(world.WaitForObject("HeroFashionWindow/cmptSkin"));
    player.Wait(0.8f);
    world.Tap("arror2");
    player.Wait(0.8f);
    EXPECT_NE(figure(), worn);
    // Leaves the wardrobe without its own way back, so the costume being looked at gets no Escape
    // to take it off.
    UIManager::Instance()->OpenWindow(WindowPage::MainCityWindow);
    UIManager::Instance()->CloseAllEnforceWindow();
    // Silences what may still be playing. The voice found after coming back can then only be the
    // new greeting.
    AudioManager::Instance()->StopVoice();
    player.Wait(0.5f);
    world.Tap("LeaderButton");
    ASSERT_TRUE(world.WaitForObject("LeaderDevelopWindow"));
    EXPECT_GT(AudioManager::Instance()->CurVoiceLength(), 0);
    player.Wait(0.5f);
    EXPECT_EQ(figure(), worn);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The same pages on a tablet and on a long phone.
TEST(Journey, BeastsAndLeadersOnOtherScreens) {
    // Each screen gets a World of its own, so nothing left open or spent on the first shows on the
    // second.
    for (auto [name, width, height] : {std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        World world("veteran('mira')");
        world.screen.Resize(width, height);
        Player& player = world.player;
        // Waits before it takes the picture, and adds the screen to the name, as in
        // beast-screen-1-page-4-3, so that the two rounds don't overwrite each other.
        auto picture = [&](const std::string& what, float wait = 0.8f) {
            player.Wait(wait);
            player.Picture(what + "-" + name);
        };
        ASSERT_TRUE(EnterPage(world, "GodBeastButton", "SpiritAnimalMainWindow")) << name;
        picture("beast-screen-1-page", 1.5f);
        world.Tap("PropertiesInfo");
        picture("beast-screen-2-level");
        for (int part : {0, 1, 2}) {
            player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(part))->GetChild("PartsInfo"));
            picture("beast-screen-3-part-" + std::to_string(part));
        }
        player.Tap(dynamic_cast<Component*>(ListAt("PartsList/FixList")->GetChildAt(2))->GetChild("PartsInfo"));
        player.Wait(0.6f);
        player.Tap(ListAt("CoreIconList/FixList")->GetChildAt(0));
        picture("beast-screen-4-cores");
        player.Press(Key::Escape);
        world.Tap("SynthesisEntranceButton");
        picture("beast-screen-5-materials");
        player.Press(Key::Escape);
        player.Wait(0.3f);
        world.Tap("helpBtn");
        picture("beast-screen-6-help");
        player.Press(Key::Escape);
        player.Wait(0.3f);
        player.Press(Key::Escape);
        ASSERT_TRUE(world.InCity()) << name;

        world.Run("UIManager.GoToPage(WindowPage.SpiritAnimalOldMainWindow)");
        world.Tap("PropertiesInfo");
        picture("beast-screen-7-old-level", 1.5f);
        world.Tap("SynthesisEntranceButton");
        picture("beast-screen-8-old-materials");
        // The first press closes the window that makes materials, the second the page. The check
        // for the city stops the round here if one of them went astray.
        player.Press(Key::Escape);
        player.Press(Key::Escape);
        ASSERT_TRUE(world.InCity()) << name;

        ASSERT_TRUE(world.Tap("LeaderButton") && world.WaitForObject("LeaderDevelopWindow")) << name;
        picture("leader-screen-1-page", 1.5f);
        world.Tap("helpBtn");
        picture("leader-screen-1-help");
        player.Press(Key::Escape);
        player.Wait(0.3f);
        world.Tap("ChangeButton");
        picture("leader-screen-2-choice");
        player.Press(Key::Escape);
        world.Tap("WeaponButton");
        player.Tap(ListAt("SkillComponent/SkillList")->GetChildAt(1));
        picture("leader-screen-3-skill");
        world.Tap("RoleButton");
        world.Tap("AdjustButton");
        picture("leader-screen-4-points");
        world.Tap("SkillButton");
        picture("leader-screen-5-weapon");
        world.Tap("StrengthenButton");
        player.Wait(0.4f);
        player.Tap(ListAt("equipList")->GetChildAt(0));
        picture("leader-screen-6-sacrifice");
        player.Tap("Sacrifice/touch");
        world.Tap("btnPageOpenlight");
        picture("leader-screen-7-talents");
        player.Press(Key::Escape);
        world.Tap("btnFashion");
        picture("leader-screen-8-wardrobe");
        // Stands inside the loop because the log goes with its World at the end of each round.
        for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
    }
}

}  // namespace
}  // namespace Orvane

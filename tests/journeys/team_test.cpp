#include <gtest/gtest.h>

#include <set>

#include "battle/flow/mod_battle.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "support/world.h"

namespace Orvane {
namespace {

ServerTeamData& Teams() { return ServerData<ServerTeamData>(); }

/// The first team is changed and left as it was; the third gets four heroes, who then fight.
TEST(Journey, Team) {
    World world("newcomer('mira', { level = 8, checkpoint = 1007, levels = { [101] = { config_id = 101, scene_state = 2, finish_mod = 1, star = 3, box_state = 0 } } })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    // What his level has opened is told first.
    ASSERT_TRUE(world.WaitFor([&] { return Player::Find("StoryMainWindow") || (world.player.Tap("StoryButton") && false); }));
    ASSERT_TRUE(world.Tap("storyComponent/start"));
    ASSERT_TRUE(world.WaitForObject("NormalPVETeamWindow"));
    player.Wait(0.8f);
    const Team first = *Teams().GetTeamInfoByTag(TeamTag::One);
    ASSERT_EQ(first.HeroCount(), 4);

    // Out with one of them, and then better not.
    world.Tap("btnEditTeam");
    player.Wait(0.3f);
    auto* heroes = dynamic_cast<Component*>(Player::Find("picker/list"));
    ASSERT_TRUE(heroes);
    player.Tap(heroes->GetChildAt(0));
    player.Wait(0.3f);
    player.Picture("team-1-changed");
    Component* names = dynamic_cast<Component*>(Player::Find("listName"));
    ASSERT_TRUE(names);
    player.Tap(names->GetChildAt(2));
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.5f);
    player.Picture("team-2-question");
    world.Tap("WarningWindow/CancelButton");
    ASSERT_TRUE(world.WaitFor([] { return Teams().curTeamTag == TeamTag::Three; }));
    EXPECT_EQ(*Teams().GetTeamInfoByTag(TeamTag::One), first);

    // The third has a leader and a beast so far.
    for (int place = 1; place <= 4; ++place) {
        player.Wait(0.3f);
        world.Tap("board/heroHead" + std::to_string(place));
        player.Wait(0.3f);
        auto* list = dynamic_cast<Component*>(Player::Find("picker/list"));
        ASSERT_TRUE(list);
        player.Tap(list->GetChildAt(place - 1));
    }
    player.Wait(0.5f);
    player.Picture("team-3-filled");
    world.Tap("picker/btnSave");
    ASSERT_TRUE(world.WaitFor([] {
        const Team* known = Teams().GetServerTeamInfoByTag(TeamTag::Three);
        return known && known->HeroCount() == 4;
    }));
    player.Wait(0.5f);
    player.Picture("team-4-saved");
    std::set<int> chosen;
    for (int64_t guid : Teams().GetTeamInfoByTag(TeamTag::Three)->heroes)
        if (auto unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(guid)) chosen.insert(unit->GetConfigId());
    world.Tap("NormalPVETeamWindow/start");
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    player.Wait(1);
    player.Picture("team-5-fight");
    EXPECT_EQ(world.server.Run("return roleOf('mira').mainteam"), "3");
    EXPECT_EQ(world.server.Run("local n = 0 for i = 3, 6 do if roleOf('mira').teams[1].heroes[i] ~= 0 then n = n + 1 end end return n"), "4");
    EXPECT_EQ(world.server.Run("return #roleOf('mira').teams[3].heroes"), "6");
    std::string fighting = world.server.Run("local role, ids = roleOf('mira'), {} for _, guid in ipairs(role.battle.team.heroes) do if role.heroes[guid] then ids[#ids + 1] = role.heroes[guid].config_id end end table.sort(ids) return table.concat(ids, ' ')");
    std::string expected;
    for (int id : chosen)
        if (id >= 3000) expected += (expected.empty() ? "" : " ") + std::to_string(id);
    EXPECT_EQ(fighting, expected);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

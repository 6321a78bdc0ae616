/*
 * Plays through choosing and changing a team by tapping in the windows, and checks the outcome in
 * the client's team data, in the server's role tables read through Lua, and in the battle that
 * starts. TeamWorld brings server and player together: Enter opens the team page for a level, and
 * Edit opens the editor from there, so a team page has to be in front first. Data, windows and
 * events are reached through shared accessors and singletons. The pauses between taps let one
 * window settle before the next step depends on it.
 */
#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "data/hero/server_hero_data.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/team_args.h"
#include "protocol/battle.pb.h"
#include "protocol/shared.pb.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

ServerTeamData& Teams() {
    return ServerData<ServerTeamData>();
}

// Gives null when the list isn't there, isn't a Component or has too few children. The index
// counts from zero, so 2 is the third team in listName.
Object* Item(const std::string& list, int index) {
    auto* items = dynamic_cast<Component*>(Player::Find(list));
    return items && index < items->ChildCount() ? items->GetChildAt(index) : nullptr;
}

/// Beside a level's team, or in the editor above it.
struct TeamWorld : World {
    explicit TeamWorld(const std::string& role) : World(role) {}
    bool Enter(int level) {
        if (!EnterCity(*this)) return false;
        return UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(level)) &&
               WaitForObject("NormalPVETeamWindow");
    }
    bool Edit() {
        player.Wait(0.3f);
        if (!Tap("btnEditTeam") || !WaitForObject("TeamEditWindow")) return false;
        player.Wait(0.5f);
        return true;
    }
    // Turns every line the log has collected into a failure of its own. ADD_FAILURE doesn't end
    // the test, so one run lists them all. Call it last, as later lines would go unseen.
    void NoComplaints() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
};

/// The first team is changed and left as it was; the third gets four heroes, who then fight.
TEST(Journey, Team) {
    TeamWorld world(
        "newcomer('mira', { level = 8, checkpoint = 1007 }) roleOf('mira').levels[101] = { config_id = 101, scene_state = 2, finish_mod = "
        "1, star = 3, box_state = 0 }");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    // The condition below taps StoryButton again for as long as StoryMainWindow isn't there. Its
    // "&& false" throws away the tap's own result, so that the window alone can end the wait.
    player.Wait(0.5f);
    // What his level has opened is told first.
    ASSERT_TRUE(world.WaitFor([&] { return Player::Find("StoryMainWindow") || (world.player.Tap("StoryButton") && false); }));
    ASSERT_TRUE(world.Tap("storyComponent/start"));
    ASSERT_TRUE(world.WaitForObject("NormalPVETeamWindow"));
    player.Wait(0.8f);
    player.Picture("team-0-page");
    // A copy, not a reference: it has to keep the team as it was before the editor is opened, for
    // the comparison after the change has been dropped.
    const Team first = *Teams().GetTeamInfoByTag(TeamTag::One);
    ASSERT_EQ(first.HeroCount(), 4);

    // Out with one of them, and then better not.
    ASSERT_TRUE(world.Edit());
    world.Tap("TeamEditWindow/board/heroHead1");
    player.Wait(0.3f);
    player.Picture("team-1-changed");
    // Index 2 is the third team. Going there with an unsaved change raises the question.
    // CancelButton lets the change go, after which the third team is current and the first must
    // equal its copy.
    player.Tap(Item("TeamEditWindow/listName", 2));
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.5f);
    player.Picture("team-2-question");
    world.Tap("WarningWindow/CancelButton");
    ASSERT_TRUE(world.WaitFor([] { return Teams().curTeamTag == TeamTag::Three; }));
    EXPECT_EQ(*Teams().GetTeamInfoByTag(TeamTag::One), first);

    // The third has a leader and a beast so far.
    for (int place = 1; place <= 4; ++place) {
        // A hero is picked in the list and then set down on the board. In the third round item 2
        // of listHero goes to heroHead3, since items count from zero and places from one.
        player.Wait(0.3f);
        player.Tap(Item("TeamEditWindow/listHero", place - 1));
        if (place == 2) player.Picture("team-3-picked");
        player.Wait(0.2f);
        world.Tap("TeamEditWindow/board/heroHead" + std::to_string(place));
    }
    player.Wait(0.5f);
    player.Picture("team-3-filled");
    // And a name of its own, though the usual one isn't a name that anybody could write.
    world.Tap("btnChangeName");
    ASSERT_TRUE(world.WaitForObject("EditNameWindow/teamName"));
    // The field is emptied directly, then two pieces are typed. The second must leave no trace:
    // the list of teams and the server are both expected to have "Dawn" alone.
    Player::Find("EditNameWindow/teamName")->SetText("");
    player.Type("EditNameWindow/teamName", "Dawn");
    player.Type("EditNameWindow/teamName", " of men");
    world.Tap("EditNameWindow/OKButton2");
    ASSERT_TRUE(world.WaitFor([] { return Item("TeamEditWindow/listName", 2)->Text() == "Dawn"; }));
    player.Wait(0.3f);
    world.Tap("TeamEditWindow/btnOK");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("TeamEditWindow") && Player::Find("NormalPVETeamWindow"); }));
    ASSERT_EQ(Teams().GetServerTeamInfoByTag(TeamTag::Three)->HeroCount(), 4);
    EXPECT_EQ(world.server.Run("return roleOf('mira').teams[3].name"), "Dawn");
    player.Wait(0.5f);
    player.Picture("team-4-saved");
    // The set keeps the config ids in ascending order, which the string comparison further down
    // relies on. Places whose guid leads to no unit are passed over.
    std::set<int> chosen;
    for (int64_t guid : Teams().GetTeamInfoByTag(TeamTag::Three)->heroes)
        if (auto unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(guid)) chosen.insert(unit->GetConfigId());
    world.Tap("NormalPVETeamWindow/start");
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    player.Wait(1);
    player.Picture("team-5-fight");
    EXPECT_EQ(world.server.Run("return roleOf('mira').mainteam"), "3");
    // Lua counts from one, so slots 3 to 6 hold the first team's four heroes. Four filled slots
    // mean that the dropped change hasn't reached the server either.
    EXPECT_EQ(world.server.Run("local n = 0 for i = 3, 6 do if roleOf('mira').teams[1].heroes[i] ~= 0 then n = n + 1 end end return n"),
              "4");
    EXPECT_EQ(world.server.Run("return #roleOf('mira').teams[3].heroes"), "6");
    std::string fighting = world.server.Run(
        "local role, ids = roleOf('mira'), {} for _, guid in ipairs(role.battle.team.heroes) do if role.heroes[guid] then ids[#ids + 1] = "
        "role.heroes[guid].config_id end end table.sort(ids) return table.concat(ids, ' ')");
    // Built in the form of the server's answer, which is sorted and joined with spaces. If 1001,
    // 3002 and 5010 were chosen, 1001 is left out and "3002 5010" is expected.
    std::string expected;
    for (int id : chosen)
        if (id >= 3000) expected += (expected.empty() ? "" : " ") + std::to_string(id);
    EXPECT_EQ(fighting, expected);
    world.NoComplaints();
}

/// What the server refuses is shown as it was; in the editor it waits for another try.
TEST(Journey, TeamRefused) {
    TeamWorld world("newcomer('mira', { level = 8, checkpoint = 1003 })");
    ASSERT_TRUE(world.Enter(101));
    world.player.Wait(0.5f);
    ASSERT_EQ(Teams().curTeamTag, TeamTag::One);
    // Looks the head up anew at each call, so it tells what is on the screen at that moment: "yes"
    // when the first team is the fighting one again, "no" once its hero has been taken out in the
    // editor.
    auto shown = [] { return dynamic_cast<Component*>(Player::Find("board/heroHead1"))->GetController("goToBattle")->Page(); };
    world.server.Run("settings.failing = 'GameMessage_CGSetMainTeamTagRET'");
    world.player.Tap(Item("listName", 1));
    ASSERT_TRUE(world.WaitFor([&] { return Teams().NextMainTeam() == TeamTag::One && shown() == "yes"; })) << "the first team fights";

    const Team saved = *Teams().GetTeamInfoByTag(TeamTag::One);
    ASSERT_TRUE(world.Edit());
    world.Tap("TeamEditWindow/board/heroHead1");
    world.server.Run("settings.failing = 'GameMessage_GCSubmitTeamRet'");
    // Both refusals show a PopWarningWindow. If the first were still open, the wait after btnOK
    // would be met by it and would say nothing about the second.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PopWarningWindow"); })) << "the first refusal has been read";
    world.Tap("TeamEditWindow/btnOK");
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow"));
    // The refused change must not have reached the client's saved team, while the editor stays
    // open with the hero still out. That is why a second tap on btnOK can submit the same change.
    EXPECT_EQ(*Teams().GetTeamInfoByTag(TeamTag::One), saved);
    ASSERT_TRUE(Player::Find("TeamEditWindow"));
    EXPECT_EQ(shown(), "no");
    world.server.Run("settings.failing = nil");
    world.Tap("TeamEditWindow/btnOK");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("TeamEditWindow") && Player::Find("NormalPVETeamWindow"); }));
    EXPECT_EQ(Teams().GetServerTeamInfoByTag(TeamTag::One)->HeroCount(), saved.HeroCount() - 1);
}

/// The level's own hero keeps his place, and a friend's hero leaves out whoever stood there.
TEST(Journey, TeamWithGuests) {
    TeamWorld world("veteran('mira')");
    int level = 0;
    ASSERT_TRUE(world.Enter(101));
    for (const LevelInfoData& row : Tables::Get<LevelDataSet>().levelInfoList)
        if (row.storyhero > 0 && !level) level = row.id;
    ASSERT_GT(level, 0);
    const LevelInfoData& row = *Tables::Get<LevelDataSet>().GetLevelInfo(level);
    UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(level));
    world.player.Wait(0.5f);
    // The level's positions count from one, as those in the battle do, so the first normal place
    // is NORMAL_HERO_POS + 1 and leads to heroHead1.
    std::string place = "board/heroHead" + std::to_string(row.storyheroposition - Team::NORMAL_HERO_POS);
    world.Tap(place);
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "he stays";
    EXPECT_FALSE(Player::Find("TeamEditWindow"));

    std::istringstream friendly(
        world.server.Run("newcomer('nia', { level = 10 }) local nia = roleOf('nia') nia.assist_hero = next(nia.heroes) "
                         "befriend(roleOf('mira'), nia) return nia.guid .. ' ' .. nia.assist_hero"));
    int64_t friendGuid = 0, lent = 0;
    friendly >> friendGuid >> lent;
    GameMessage::FriendInfo lender;
    auto& roster = ServerData<ServerHeroData>();
    const Team& team = *Teams().GetTeamInfoByTag(Teams().curTeamTag);
    *lender.mutable_assisthero() = roster.GetNormalHeroList().back()->Info();
    // The hook hands out a pointer to the local lender, so it may be called only while lender
    // lives, and it is cleared once the battle has been looked at. The lent hero's data is copied
    // from one of the player's own, while both guids come from the server.
    assistingFriend = [&](int64_t, int64_t) { return &lender; };
    TeamGuest guest{.kind = TeamGuest::Kind::Friend,
                    .hero = lender.assisthero().config_id(),
                    .level = 20,
                    .star = 3,
                    .friendGuid = friendGuid,
                    .heroGuid = lent};
    auto change = std::make_shared<TeamEditorChangeHeroArgs>();
    change->openType = OpenType::AssistHero;
    // An index into Team::heroes, counted from zero. The same place is NORMAL_HERO_POS + 1 in the
    // battle's message, where the guest is looked for below.
    change->pos = Team::NORMAL_HERO_POS;
    change->guest = std::make_shared<TeamGuest>(guest);
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
    world.player.Wait(0.5f);
    world.player.Picture("team-6-guests");
    world.Tap("NormalPVETeamWindow/start");
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    std::map<int, const GameBattleMsg::BattleHeroInfo*> units;
    // emplace refuses a position that is already taken, so two units on one place fail here
    // instead of one hiding the other.
    for (const auto& unit : ModBattle::Current()->InitMsg().heros())
        EXPECT_TRUE(units.emplace(unit.pos(), &unit).second) << "two at " << unit.pos();
    EXPECT_TRUE(units.at(Team::NORMAL_HERO_POS + 1)->isassist());
    EXPECT_EQ(units.at(row.storyheroposition)->id(), row.storyhero);
    EXPECT_NE(team.heroes[Team::NORMAL_HERO_POS], 0) << "the own hero stays in the team";
    assistingFriend = nullptr;
    world.NoComplaints();
}

/// Other kinds of fights ask in their own way, and the device remembers who went.
TEST(Journey, TeamForOtherFights) {
    TeamWorld world("veteran('mira')");
    ASSERT_TRUE(world.Enter(101));
    // Replaces the server's handlers for four requests. Each notes the request's name, the one
    // field that matters and whether a team came with it, for instance "EnterChallengeInstance
    // 10102 true", and then refuses with result 7. No fight begins, so the next case can start
    // from the page.
    world.server.Run(
        "for name, field in pairs({ EnterChallengeInstance = 'levelInfoId', FightSearchGods = 'levelid', EnterActivityInstance = "
        "'levelInfoId', FightInfiniteTower = 'difficulty' }) do "
        "on['GameMessage_CG' .. name] = function(player, request) asked = name .. ' ' .. request[field] .. ' ' .. "
        "tostring(request.teamherodata ~= nil) player:send('GameMessage_GC' .. name .. 'RET', { result = 7 }) end end");
    struct Case {
        SceneTypeEnum type;
        std::string asked, team;
    };
    const Case cases[] = {{SceneTypeEnum::Challenge, "EnterChallengeInstance 10102 true", "5"},
                          {SceneTypeEnum::SearchGods, "FightSearchGods 10102 false", "900"},
                          {SceneTypeEnum::ActivityGold, "EnterActivityInstance 10102 false", "5"},
                          {SceneTypeEnum::InfiniteTower, "FightInfiniteTower 2 true", ""}};
    auto& remembered = ServerDataManager::Instance()->userClientData.localTeam;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.asked);
        remembered.clear();
        auto args = std::make_shared<TeamPageArgs>(10102);
        args->sceneType = c.type;
        args->instanceId = 5;
        args->difficulty = 2;
        bool search = c.type == SceneTypeEnum::SearchGods;
        // One of the first team has to rest, so the page must stop the start by itself: a warning,
        // and no request at the server. Afterwards the list is emptied and the page opened again
        // with the same args.
        if (search) args->resting = {Teams().GetTeamInfoByTag(TeamTag::One)->heroes[5]};
        UIManager::Instance()->GoToPage(search ? WindowPage::SearchGodsPVETeamWindow : WindowPage::NormalPVETeamWindow, args);
        world.player.Wait(0.5f);
        world.server.Run("asked = nil");
        if (search) {
            world.Tap("start");
            ASSERT_TRUE(world.WaitForObject("PopWarningWindow")) << "one of them has to rest";
            world.player.Picture("team-7-rests");
            EXPECT_EQ(world.server.Run("return tostring(asked)"), "nil");
            args->resting.clear();
            UIManager::Instance()->GoToPage(WindowPage::SearchGodsPVETeamWindow, args);
            world.player.Wait(0.5f);
        }
        world.Tap("start");
        EXPECT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(asked)") == c.asked; }))
            << world.server.Run("return tostring(asked)");
        EXPECT_EQ(remembered.size(), c.team.empty() ? 0u : 1u);
        EXPECT_EQ(ServerTeamData::GetLocalTeam(c.team).heroes,
                  c.team.empty() ? Team().heroes : Teams().GetTeamInfoByTag(TeamTag::One)->heroes);
        // The warning has to come and go before the next case, which might otherwise take it for
        // its own.
        ASSERT_TRUE(world.WaitForObject("PopWarningWindow")) << "the refusal, after which he may ask again";
        ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PopWarningWindow"); }));
    }
}

/// The same on a tablet and on a long phone.
TEST(Journey, TeamOnOtherScreens) {
    for (auto [name, width, height] : {std::tuple("16-9", 1280, 720), std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        TeamWorld world("veteran('mira')");
        // The size is set before the page opens, so that its windows are laid out for this screen
        // from the start.
        world.screen.Resize(width, height);
        ASSERT_TRUE(world.Enter(10102)) << name;
        auto picture = [&](const std::string& what) {
            world.player.Wait(0.8f);
            world.player.Picture("team-" + std::string(name) + "-" + what);
        };
        picture("page");
        ASSERT_TRUE(world.Edit());
        picture("editor");
        world.Tap("TeamEditWindow/leaderHead");
        picture("leaders");
        world.Tap("TeamEditWindow/godbeastHead");
        picture("beasts");
        world.Tap("btnHeroes");
        world.Tap("btnChangeName");
        picture("name");
        world.Tap("EditNameWindow/CancelButton");
        // The arena opens the editor by itself.
        UIManager::Instance()->CloseAllEnforceWindow();
        auto defence = std::make_shared<TeamToEditorMsgArgs>();
        defence->tag = TeamTag::PvcDefense;
        defence->openType = OpenType::PVCHero;
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::TeamEditWindow, defence);
        picture("defence");
        world.NoComplaints();
    }
}

}  // namespace
}  // namespace Orvane

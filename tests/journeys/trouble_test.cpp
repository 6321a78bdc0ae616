/*
 * Plays the way from login to the city against a practice server that misbehaves on purpose, and
 * checks what the player gets to see. A test builds its World from a script of accounts, sets a
 * trouble on a message by its name, then taps and waits through the world's player. A trouble has
 * to be set before its message is sent, so it comes before the login. The outcome is read from the
 * stage, where open warning windows are counted, and at the end from the client's own data or the
 * server's connections.
 */
#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "support/world.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;

constexpr int goldenKey = 30000013;

// Only direct children of the stage root are looked at, and a window that is attached but hidden
// counts for nothing. Each comparison adds 0 or 1, so two windows stacked on each other give 2.
int OpenQuestions() {
    int count = 0;
    for (const auto& window : Stage::Root()->Children()) count += window->name == "WarningWindow" && window->Visible();
    return count;
}

/// All the questions on the way from the first screen to the city.
constexpr const char* questions[] = {
    "GameMessage_CLAnnouncement",       "GameMessage_CLLogin",    "GameMessage_CLServerList", "GameMessage_CGLogin",
    "GameMessage_CGFetchHeroInventory", "GameMessage_FetchScene", "GameMessage_CGFetchBag",   "GameMessage_CGGetAccumulateRechargeInfo",
};

struct Case {
    const char* name;
    Trouble trouble;
};
// gtest finds this by the namespace of Case; without it a failing parameter would be printed as
// raw bytes.
void PrintTo(const Case& one, std::ostream* out) {
    *out << one.name;
}
// The int is an index into questions. The test needs the place and not just the name, since it
// also decides which button answers.
class Interrupted : public testing::TestWithParam<std::tuple<int, Case>> {};

TEST_P(Interrupted, EndsInAQuestionOrInTheCity) {
    auto [step, kind] = GetParam();
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={1}, level=0,"
        " role={guid=8, charname='Mira', level=3, checkpoint=1000, stamina=10}}");
    // The first question is on its way already.
    if (step > 0) world.server.SetTrouble(questions[step], kind.trouble);
    auto arrived = [&] { return Player::Find("MainCityWindow/PlayerInformation") != nullptr; };
    ASSERT_TRUE(world.SendLogin("mira", "lantern"));
    // The trouble may strike before the begin button shows or only after it was tapped, so both
    // waits accept a question as an end.
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("beginButton") || OpenQuestions() > 0; }, 20)) << questions[step];
    if (OpenQuestions() == 0) {
        world.Tap("beginButton");
        ASSERT_TRUE(world.WaitFor([&] { return arrived() || OpenQuestions() > 0; }, 20)) << questions[step];
    }
    if (!arrived()) {
        ASSERT_TRUE(world.WaitFor([] { return OpenQuestions() > 0; }, 20)) << questions[step];
        // A second window would need a moment to appear; without this pause the count of 1 would
        // prove little.
        world.player.Wait(1);
        // The answer tapped below depends on the window and the step. Without an OKButton1 it is
        // OKButton2; otherwise step 2 taps OKButton1 and step 3 taps btnClose.
        EXPECT_EQ(OpenQuestions(), 1);
        // The answer leads to a new start, and from there into the city.
        // The red cross is an answer too, as nothing else leads on.
        world.player.Tap(!Player::Find("OKButton1") ? "OKButton2" : step % 2 ? "btnClose" : "OKButton1");
        ASSERT_TRUE(world.LogIn()) << questions[step];
        world.Tap("beginButton");
    }
    EXPECT_TRUE(world.InCity()) << questions[step];
    EXPECT_EQ(world.TextOf("playerID"), "Mira");
    EXPECT_EQ(OpenQuestions(), 0);
}

// Eight messages times six troubles make 48 tests. The range is taken from the table, so a message
// added there is tested too.
INSTANTIATE_TEST_SUITE_P(Journey, Interrupted,
                         testing::Combine(testing::Range(0, static_cast<int>(std::size(questions))),
                                          testing::Values(Case{"Silence", Trouble::Silence}, Case{"Drop", Trouble::Drop},
                                                          Case{"DropInFrame", Trouble::DropInFrame}, Case{"Damaged", Trouble::Damaged},
                                                          Case{"Twice", Trouble::Twice}, Case{"Bytewise", Trouble::Bytewise})),
                         [](const auto& info) {
                             // "GameMessage_" has 12 characters, so "GameMessage_CLLogin" with
                             // Drop becomes "CLLogin_Drop". A name in the table shorter than that
                             // would make substr throw.
                             return std::string(questions[std::get<0>(info.param)]).substr(12) + "_" + std::get<1>(info.param).name;
                         });

/// A server that can't tell now who the player's heroes are, or what is in his bag, is asked again; nobody enters the city without them.
TEST(Journey, NobodyEntersWithoutHisThings) {
    // Two refusals have to be overcome without the player answering anything. 99 stand for a
    // server that goes on refusing, and there the question must come up.
    for (const char* question : {"GameMessage_CGFetchHeroInventory", "GameMessage_CGFetchBag"})
        for (int times : {2, 99}) {
            SCOPED_TRACE(std::string(question) + " refused " + std::to_string(times));
            World world("veteran('mira')");
            world.server.SetTrouble(question, Trouble::Refused, times);
            ASSERT_TRUE(world.LogIn() && world.Tap("beginButton"));
            if (times > 2) {
                ASSERT_TRUE(world.WaitFor([] { return OpenQuestions() > 0; }, 30));
                world.player.Wait(0.5f);
                world.player.Picture("trouble-no-heroes");
                // A count of 0 ends the refusals, so that the login after the answer can get
                // through.
                world.server.SetTrouble(question, Trouble::Refused, 0);
                ASSERT_TRUE(world.Tap("OKButton1") && world.LogIn() && world.Tap("beginButton"));
            }
            ASSERT_TRUE(world.InCity());
            // These are the client's own copies: the city window alone wouldn't show that the
            // answers had come in.
            EXPECT_FALSE(ServerData<ServerHeroData>().GetNormalHeroList().empty());
            EXPECT_GT(ServerData<ServerBagData>().GetItemCount(goldenKey), 0);
        }
}

// One world is carried through all the parts, and each begins on the screen the last one left, so
// their order matters.
TEST(Journey, Refusals) {
    World world("accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0}");
    world.SendLogin("mira", "wrong");
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    EXPECT_EQ(world.TextOf("WarningText"), "The name or the password is wrong.");
    world.player.Wait(0.2f);
    EXPECT_EQ(world.TextOf("PassWordInput"), "");
    world.player.Wait(2);
    world.player.Type("PassWordInput", "lantern");
    world.player.Tap("neginButton");
    ASSERT_TRUE(world.WaitForObject("beginButton"));

    // A closed realm.
    world.Tap("btnDistrict");
    world.Tap("BtnAll");
    world.player.Wait(0.3f);
    // The row is found by the text it shows, not by its place. If none matches, nothing is tapped
    // and the wait for the refusal fails.
    for (const auto& row : dynamic_cast<Component*>(Player::Find("listServerChoose"))->Children())
        if (dynamic_cast<Component*>(row.Get())->Get<Object>("serverName")->Text() == "Winter Keep") {
            world.player.Tap(row.Get());
            break;
        }
    world.player.Wait(0.2f);
    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    EXPECT_EQ(world.TextOf("WarningText"), "This realm is closed at the moment.");
    // A text still on show from before would satisfy a later wait for WarningText, so it gets time
    // to go.
    world.player.Wait(2);

    // A full one, with its queue.
    world.server.Run(
        "settings.full = true; settings.queueSeconds = 3; accounts.mira.role = {guid=8, charname='Mira', level=3, checkpoint=1000}");
    world.Tap("btnDistrict");
    world.Tap("BtnAll");
    world.player.Wait(0.3f);
    world.player.TapAt({560, 190});
    world.player.Wait(0.2f);
    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("LineWindow"));
    world.player.Wait(0.5f);
    world.player.Picture("trouble-queue");
    // Nothing is tapped after the queue window appears: the wait of 3 seconds has to lead into the
    // city by itself.
    EXPECT_TRUE(world.InCity());

    // A notice that the servers are being looked after ends in a new start.
    world.server.Run("everybody('GameMessage_GCMaintenanceRET', {result=0})");
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    world.player.Wait(0.4f);
    world.player.Picture("trouble-maintenance");
    world.Tap("OKButton1");
    EXPECT_TRUE(world.LogIn());
}

// Unlike a new start, this way back has no login in it: after OKButton2 the player must still be
// in the city.
TEST(Journey, LosesAndFindsTheServer) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(EnterCity(world));
    world.server.DropAll();
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    world.player.Wait(0.4f);
    world.player.Picture("trouble-lost");
    EXPECT_EQ(OpenQuestions(), 1);
    world.Tap("OKButton2");
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    EXPECT_EQ(world.TextOf("WarningText"), "Welcome back!");
    world.player.Wait(2);
    EXPECT_EQ(OpenQuestions(), 0);
    // Exactly one: the lost connection is gone, and taking it up again hasn't opened two.
    EXPECT_EQ(world.server.ConnectionCount(), 1);
    EXPECT_TRUE(Player::Find("MainCityWindow/PlayerInformation"));
}

}  // namespace
}  // namespace Orvane

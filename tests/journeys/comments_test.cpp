/*
 * Follows a player's comments through every place they appear here: a hero's page, a running movie
 * and the battles. Two helpers read the rows that the list currently holds, and a third opens the
 * page; the test then goes through all of it in one World, so each part relies on the windows,
 * server state and log that the part before left. Mira works through the interface, while Brom
 * first writes over a bare connection and later logs in on the same client. The server is both
 * steered and questioned with Lua snippets.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/flow/battle_starts.h"
#include "media/movie_player_tool.h"
#include "story/story_windows.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/danmu.h"
#include "widgets/hero_comment.h"

namespace Orvane {
namespace {

using testing::HasSubstr;

constexpr int hero = 5010, movie = 1009;

// Gives null while the list is missing, the row does not exist yet or the row is no component, so
// it can be polled during loading. The row counts the children now in the list. It is looked up
// afresh at each call, so no pointer outlives a redrawn list.
Button* LikeOf(int row) {
    auto* list = dynamic_cast<List*>(Player::Find("contentList"));
    auto* shown = list && row < list->ChildCount() ? dynamic_cast<Component*>(list->GetChildAt(row)) : nullptr;
    return shown ? shown->Get<Button>("n6").Get() : nullptr;
}

// Matches part of a comment and looks just at rows that exist as children now. A comment further
// down may have to be scrolled into view before it is found.
bool Written(const std::string& words) {
    auto* list = dynamic_cast<List*>(Player::Find("contentList"));
    for (int i = 0; list && i < list->ChildCount(); ++i)
        if (dynamic_cast<Component*>(list->GetChildAt(i))->Get("content")->Text().find(words) != std::string::npos) return true;
    return false;
}

// The steps are chained with &&, so the first that fails ends the attempt. Success means that the
// first row already has its like button, which is why callers may use LikeOf(0) without a null
// check.
bool OpenComments(World& world) {
    GetHeroComment(hero);
    return world.WaitForObject("pageComment") && (world.player.Wait(0.5f), world.Tap("pageComment")) &&
           world.WaitFor([] { return LikeOf(0) != nullptr; });
}

TEST(Journey, Comments) {
    World world("veteran('mira') veteran('brom')");
    BareClient brom(world.server, "brom");
    // Others may write what they like: it reads as it stands.
    brom.Ask("GameMessage_CGAddHeroComment",
             "heroId: 5010 content: '[size=300]<img src=x> {0} \\\\ \"quoted\" \xF0\x9F\x98\x80 [: " + std::string(55, 'W') + "'");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;

    // A hero's.
    ASSERT_TRUE(OpenComments(world));
    player.Wait(0.3f);
    player.Picture("comments-1-hero");
    EXPECT_FALSE(LikeOf(0)->Selected());
    player.Tap(LikeOf(0));
    ASSERT_TRUE(world.WaitFor([] { return LikeOf(0)->Selected(); }));
    // The selected button is the client's view; the server's own record must hold exactly one like
    // as well.
    EXPECT_EQ(world.server.Run("return #inOrder(roleOf('mira').liked)"), "1");
    player.Type("InputBoxComponent/n3", "She sings when nobody listens.");
    world.Tap("comment/sendButton");
    ASSERT_TRUE(world.WaitFor([] { return Written("sings"); }));
    player.Wait(0.5f);
    player.Picture("comments-2-written");
    world.Tap("comment/new");
    player.Wait(0.3f);
    dynamic_cast<List*>(Player::Find("contentList"))->ScrollToView(4);
    player.Wait(0.2f);
    player.Picture("comments-3-latest");
    // The message above carries four backslashes in the C++ source. The compiler makes two of them
    // and the quoted field in the message one, so a single backslash is expected here, next to
    // markup and a {0} that were left as they are.
    EXPECT_TRUE(Written("[size=300]<img src=x> {0} \\ \"quoted\""));
    EXPECT_THAT(world.server.Run("return commentFeed('/comment/501')"), HasSubstr("sings when nobody"));
    UIManager::Instance()->CloseAllEnforceWindow();

    // In a movie: it waits while the player writes, and goes on however he ends that.
    UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(movie, true));
    // It runs in real time, however slow the frames are: only while it waits there is time for pictures.
    auto runsPast = [&](double second) { return world.WaitFor([=] { return MoviePlayerTool::Instance().Progress() > second; }); };
    ASSERT_TRUE(runsPast(1));
    world.Tap("danmuButton");
    ASSERT_TRUE(world.WaitForObject("danmuSendOutWindow"));
    double at = MoviePlayerTool::Instance().Progress();
    player.Type("danmuSendOutWindow/InputBoxComponent/n1", "I was there!");
    player.Wait(0.5f);
    player.Picture("comments-4-writing");
    // The movie may differ by a tenth of a second from where it stood when the window had opened:
    // with at = 1.4, anything from 1.3 to 1.5 passes.
    EXPECT_NEAR(MoviePlayerTool::Instance().Progress(), at, 0.1);
    world.Tap("danmuSendOutWindow/sendButton");
    ASSERT_TRUE(runsPast(at + 0.3));
    world.Tap("danmuButton");
    player.Picture("comments-5-sent");
    EXPECT_THAT(world.server.Run("return commentFeed('/danmu/1009')"), HasSubstr("I was there!"));
    // The writing window is open again, so the position is measured anew. Escape must close that
    // window alone: the story window stays, and the movie has to go on from here.
    at = MoviePlayerTool::Instance().Progress();
    player.Press(Key::Escape);
    EXPECT_FALSE(Player::Find("danmuSendOutWindow"));
    EXPECT_TRUE(Player::Find("StoryDialogWindow"));
    EXPECT_TRUE(runsPast(at + 0.3));

    // And over the story's battles.
    UIManager::Instance()->BackMainCity();
    // Lua evaluates the right side first, so usualFeed keeps the old function while commentFeed
    // becomes one that returns nothing. The feed can then be put back later in the same battle.
    world.server.Run("usualFeed, commentFeed = commentFeed, function() end");
    EnterLevel(102);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    auto passing = [] {
        auto* lines = dynamic_cast<Component*>(Player::Find("danmuShowWindow"));
        return lines && std::ranges::any_of(lines->Children(), [](const auto& line) { return line->Shown(); });
    };
    player.Wait(1);
    EXPECT_FALSE(passing());
    // The failed fetch must have left a line about it. That line is expected, so the log is
    // emptied afterwards; otherwise the loop at the end of the test would report it as a failure.
    EXPECT_TRUE(world.log.Has("danmu"));
    world.log.lines.clear();
    world.server.Run("commentFeed = usualFeed");
    DanmuManager::SetEnabled(true);
    ASSERT_TRUE(world.WaitFor(passing, 30)) << "they couldn't be fetched, and are asked for again";
    player.Wait(4);
    player.Picture("comments-6-battle");
    ASSERT_TRUE(world.Tap("danmuButton"));
    player.Wait(0.3f);
    player.Type("danmuSendOutWindow/InputBoxComponent/n1", "Watch the little one!");
    player.Picture("comments-7-battle-writing");
    player.Press(Key::Escape);
    EXPECT_FALSE(Player::Find("danmuSendOutWindow"));
    EXPECT_TRUE(ModBattle::Current()) << "the back key has ended the writing, not the battle";
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.InCity());
    EXPECT_FALSE(Player::Find("danmuShowWindow"));

    ASSERT_TRUE(EnterIntroBattle());
    ASSERT_TRUE(world.WaitFor(passing, 30)) << "the opening battle has its own";
    player.Wait(3);
    player.Picture("comments-8-opening");
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.InCity());

    // Somebody else on the same device likes what he likes.
    world.client.Stop();
    world.client.Start();
    ASSERT_TRUE(EnterCity(world, "brom"));
    ASSERT_TRUE(OpenComments(world));
    // Mira's like is not taken back in this test. A mark kept for the device instead of the
    // account could therefore show up here for Brom.
    EXPECT_FALSE(LikeOf(0)->Selected());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "media/movie_player_tool.h"
#include "story/story_windows.h"
#include "support/bare_client.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_comment.h"

namespace Orvane {
namespace {

using testing::HasSubstr;

constexpr int hero = 5010, movie = 1009;

Button* LikeOf(int row) {
    auto* list = dynamic_cast<List*>(Player::Find("contentList"));
    auto* shown = list && row < list->ChildCount() ? dynamic_cast<Component*>(list->GetChildAt(row)) : nullptr;
    return shown ? shown->Get<Button>("n6").Get() : nullptr;
}

bool Written(const std::string& words) {
    auto* list = dynamic_cast<List*>(Player::Find("contentList"));
    for (int i = 0; list && i < list->ChildCount(); ++i)
        if (dynamic_cast<Component*>(list->GetChildAt(i))->Get("content")->Text().find(words) != std::string::npos) return true;
    return false;
}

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
    EXPECT_TRUE(Written("[size=300]<img src=x> {0} \\ \"quoted\""));
    EXPECT_THAT(world.server.Run("return commentFeed('/comment/501')"), HasSubstr("sings when nobody"));
    UIManager::Instance()->CloseAllEnforceWindow();

    // In a movie: it waits while the player writes, and goes on however he ends that.
    auto watch = [&] {
        UIManager::Instance()->GoToPage(WindowPage::MainCityWindow);
        UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(movie, true));
        return world.WaitFor([] { return MoviePlayerTool::Instance().Progress() > 2; });
    };
    ASSERT_TRUE(watch());
    player.Picture("comments-4-movie");
    world.Tap("danmuButton");
    ASSERT_TRUE(world.WaitForObject("danmuSendOutWindow"));
    double at = MoviePlayerTool::Instance().Progress();
    player.Type("danmuSendOutWindow/InputBoxComponent/n1", "I was there!");
    player.Wait(0.5f);
    player.Picture("comments-5-writing");
    EXPECT_NEAR(MoviePlayerTool::Instance().Progress(), at, 0.1);
    world.Tap("danmuSendOutWindow/sendButton");
    player.Wait(2);
    player.Picture("comments-6-sent");
    EXPECT_GT(MoviePlayerTool::Instance().Progress(), at + 1);
    EXPECT_THAT(world.server.Run("return commentFeed('/danmu/1009')"), HasSubstr("I was there!"));
    ASSERT_TRUE(watch());  // anew: on a slow machine the first showing is nearly over
    world.Tap("danmuButton");
    player.Wait(0.3f);
    at = MoviePlayerTool::Instance().Progress();
    player.Press(Key::Escape);
    player.Wait(1);
    EXPECT_FALSE(Player::Find("danmuSendOutWindow"));
    EXPECT_TRUE(Player::Find("StoryDialogWindow"));
    EXPECT_GT(MoviePlayerTool::Instance().Progress(), at + 0.5);

    // Somebody else on the same device likes what he likes.
    world.client.Stop();
    world.client.Start();
    ASSERT_TRUE(EnterCity(world, "brom"));
    ASSERT_TRUE(OpenComments(world));
    EXPECT_FALSE(LikeOf(0)->Selected());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

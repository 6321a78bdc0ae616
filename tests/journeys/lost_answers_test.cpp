#include <gtest/gtest.h>

#include "data/shop/shop_window_args.h"
#include "engine/question.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;

template <class Id>
void Open(Id page) {
    if constexpr (std::is_same_v<Id, WindowPage>) UIManager::Instance()->GoToPage(page);
    else UIManager::Instance()->OpenEnforceWindow(page);
}

/// What a page is to show gets lost, and other messages keep the line alive: it comes all the same. If it never does, the player is asked.
TEST(Journey, PagesFillThoughAnAnswerGetsLost) {
    World world("veteran('mira') mail('mira', { title = 'Old' })");
    ASSERT_TRUE(EnterCity(world));
    const double usual = std::exchange(Question::longestWait, 1.5);
    struct Case {
        const char *question, *shown;
        void (*open)();
    };
    const Case cases[]{
        {"GameMessage_CGGuildList", "ListGuild/guildName", [] { Open(WindowPage::SocialWindow); }},
        {"GameMessage_CGShopInfo", "goodsList/name", [] { Open(WindowPage::ShopWindow); }},
        {"GameMessage_CGRequireMailBox", "MailWindow/mailList/title", [] { Open(EnforceWindowPage::MailWindow); }},
        {"GameMessage_CGRequireRank", "PVPRankList/name", [] { Open(EnforceWindowPage::RankingListWindow); }},
    };
    auto comes = [&](const char* path) {
        return world.WaitFor([&] {
            world.server.Run("push(roleOf('mira'), function() changed.attr.gold = true end)");
            return Player::Find(path) != nullptr;
        });
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.question);
        world.server.SetTrouble(one.question, Trouble::Silence);
        one.open();
        EXPECT_TRUE(comes(one.shown));
        EXPECT_FALSE(Player::Find("WarningWindow"));
        UIManager::Instance()->CloseAllEnforceWindow();
        UIManager::Instance()->BackMainCity();
    }
    world.server.SetTrouble("GameMessage_CGRequireRank", Trouble::Silence, 9);
    Open(EnforceWindowPage::RankingListWindow);
    EXPECT_TRUE(comes("WarningWindow/OKButton2"));
    Question::longestWait = usual;
}

}  // namespace
}  // namespace Orvane

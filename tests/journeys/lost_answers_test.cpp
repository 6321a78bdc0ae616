#include <gtest/gtest.h>

#include "data/hero/hero_requests.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/shop/gacha_tables.h"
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

/// A server may say twice what was bought: the player has it once, and has paid once.
TEST(Journey, AnAnswerSaidTwiceCountsOnce) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    const GachaPoolManager& pool = Tables::Get<GachaDataSet>().GachaPoolManagerList[0];
    const auto& bag = ServerData<ServerBagData>();
    const int64_t before = bag.GetItemCount(pool.oncecostid);
    EventScope events;
    int results = 0;
    events.On(MessageDefine::OnGachaRet, [&](EventArgs*) { ++results; });
    world.server.SetTrouble("GameMessage_GCRequestGachaRET", Trouble::Twice);
    SendMsgRequestGacha(pool.id, GachaNum::One);
    ASSERT_TRUE(world.WaitFor([&] { return results > 0; }));
    world.player.Wait(0.5f);
    EXPECT_EQ(results, 1);
    EXPECT_EQ(bag.GetItemCount(pool.oncecostid), before - pool.oncecostnum);
}

}  // namespace
}  // namespace Orvane

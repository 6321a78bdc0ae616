#include <gtest/gtest.h>

#include "data/item/server_bag_data.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr int goldenKey = 30000013;

struct Islands : World {
    explicit Islands(const std::string& settings = "") : World("veteran('mira') " + settings) {}
    ~Islands() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
    std::string Value(const std::string& expression) { return server.Run("local me = roleOf('mira') return " + expression); }
};

/// A wheel is refused and is free again; the next turn wins a halidom, which the player puts on.
TEST(Journey, DISABLED_SecretWheel) {
    Islands world;
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::SecretAreaEntranceWindow);
    ASSERT_TRUE(world.WaitForObject("btnLuckShop"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("btnLuckShop") && world.WaitForObject("LuckyStoreWindow/btnTurntableStart"));
    world.player.Wait(0.5f);
    world.Tap("btnTurntableSelect3");
    world.player.Picture("wheel-1-store");
    std::string keys = world.Value("me.items[30000013]"), shown = "btnTurntableSelect3/cmptResources";
    EXPECT_EQ(world.TextOf(shown), keys);

    world.server.Run("settings.failing = 'GameMessage_GCRandomHalidomRET'");
    world.Tap("btnTurntableStart");
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow"));
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf(shown) == keys; })) << "the keys are back";
    EXPECT_EQ(world.Value("me.items[30000013]"), keys);

    // The second sector is one halidom.
    world.server.Run("settings.failing = nil settings.sector = 2");
    ASSERT_TRUE(world.Tap("btnTurntableStart"));
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("cmptTurntable")->Rotation() > 400; }));
    world.player.Picture("wheel-2-turns");
    world.player.Press(Key::Escape);
    EXPECT_TRUE(Player::Find("LuckyStoreWindow")) << "it can't be left while it turns";
    ASSERT_TRUE(world.WaitForObject("HalidomRewardWindow", 30));
    double rest = std::fmod(Player::Find("cmptTurntable")->Rotation(), 360);
    EXPECT_TRUE(rest > 240 && rest < 300) << "the sector lies under the pointer: " << rest;
    world.player.Wait(1);
    world.player.Picture("wheel-3-won");
    EXPECT_EQ(std::stoi(world.Value("me.items[30000013]")), std::stoi(keys) - 1);
    EXPECT_EQ(ServerData<ServerBagData>().GetItemCount(goldenKey), std::stoi(keys) - 1);
    const auto& secret = ServerData<ServerSecretData>();
    ASSERT_EQ(secret.halidomBag.size(), 1u);
    world.Tap("HalidomRewardWindow/black");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("HalidomRewardWindow"); }));
    ASSERT_TRUE(world.Tap("LuckyStoreWindow/btnClose") && world.WaitFor([] { return !Player::Find("LuckyStoreWindow"); }));

    const auto* row = secret.halidomBag.front().rawData;
    ASSERT_TRUE(world.Tap("adjustButton") && world.WaitForObject("HalidomBagWindow/halidomList"));
    world.player.Wait(0.5f);
    auto* bag = dynamic_cast<Component*>(Player::Find("HalidomBagWindow/halidomList"));
    ASSERT_TRUE(bag && bag->ChildCount() == 1);
    world.player.Tap(bag->GetChildAt(0));
    world.Tap("Btn_Num" + std::to_string(row->position));
    ASSERT_TRUE(world.Tap("cirfirmButton"));
    ASSERT_TRUE(world.WaitFor([&] { return secret.equipedHalidomList[static_cast<size_t>(row->position) - 1].has_value(); }));
    world.player.Wait(0.3f);
    world.player.Picture("wheel-4-worn");
    EXPECT_EQ(world.Value("#me.secret.worn .. ' ' .. me.secret.worn[" + std::to_string(row->position) + "]"),
              "6 " + std::to_string(row->id));
    EXPECT_EQ(secret.equipedHalidomList.size(), 6u);
}

}  // namespace
}  // namespace Orvane

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "data/hero/hero_requests.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "protocol/pve.pb.h"
#include "support/world.h"
#include "ui/ui_manager.h"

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

std::string ClientSide() {
    std::string text;
    auto add = [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; };
    auto heroes = ServerData<ServerHeroData>().GetNormalHeroList();
    std::ranges::sort(heroes, {}, [](const auto& hero) { return hero->GetGUID(); });
    for (const auto& hero : heroes) {
        std::vector<int64_t> worn;
        for (const auto& piece : hero->Equips()) worn.push_back(piece->guid);
        std::ranges::sort(worn);
        std::string guids;
        for (int64_t guid : worn) guids += (guids.empty() ? "" : ",") + std::to_string(guid);
        std::string line = "hero";
        for (int64_t part : {hero->GetGUID(), int64_t{hero->GetConfigId()}, int64_t{hero->GetStar()}, int64_t{hero->GetLevel()}, int64_t{hero->AwakeTimes()}}) line += " " + std::to_string(part);
        add(line + " " + guids);
    }
    auto pieces = ServerData<ServerBagData>().GetAllEquip();
    std::ranges::sort(pieces, {}, [](const auto& piece) { return piece->guid; });
    for (const auto& piece : pieces)
        add("piece " + std::to_string(piece->guid) + " " + std::to_string(piece->id) + " " + std::to_string(piece->level) + " " + std::to_string(piece->equippedHero));
    return text;
}

/// Whoever leaves before the answer, loses the connection and comes back has what the server says, hero by hero.
TEST(Journey, WhatThePlayerOwnsStaysTrue) {
    World world("veteran('mira')");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    const auto& roster = ServerData<ServerHeroData>();
    const auto& bag = ServerData<ServerBagData>();
    auto of = [&](int kind) -> int64_t {
        for (const auto& hero : roster.GetNormalHeroList())
            if (hero->GetConfigId() == kind) return hero->GetGUID();
        return 0;
    };
    int64_t trained = of(3010), food = of(4010), sylva = of(5010), piece = 0;
    for (const auto& one : bag.GetAllEquip())
        if (one->type == 1) piece = one->guid;
    ASSERT_TRUE(trained && food && sylva && piece);
    auto agree = [&] { return world.WaitFor([&] { return ClientSide() == world.server.Run(serverSide); }); };
    ASSERT_TRUE(agree());

    world.Tap("HeroButton");
    ASSERT_TRUE(world.WaitForObject("HeroDevelopWindow"));
    player.Wait(1);
    SendMsgEquipEquip(piece, food, OptEquipType::Equip);
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHero(food)->HasEquip(); }));
    SendMsgHeroLvUp(trained, std::array{food}, OptEquipType::Unequip);
    UIManager::Instance()->OpenBackWindowPage();
    ASSERT_TRUE(world.WaitFor([&] { return !roster.GetNormalHero(food); }));
    EXPECT_EQ(bag.GetEquip(piece)->equippedHero, 0);
    EXPECT_TRUE(agree());

    // The server has done it, but nobody hears of it.
    world.server.SetTrouble("GameMessage_CGHeroAwake", PracticeServer::Trouble::DropInFrame);
    SendMsgHeroAwake(sylva);
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    EXPECT_EQ(roster.GetNormalHero(sylva)->AwakeTimes(), 0);
    world.Tap("WarningWindow/OKButton2");
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHero(sylva) && roster.GetNormalHero(sylva)->AwakeTimes() == 1; }));
    EXPECT_TRUE(agree()) << ClientSide() << "\n--- and the server:\n" << world.server.Run(serverSide);
}

/// The city tells what makes finds better, for as long as it does.
TEST(Journey, BetterFinds) {
    World world("newcomer('mira', { level = 8, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    EXPECT_FALSE(Player::Find("buffSwitch"));
    world.server.Run("push(roleOf('mira'), function() gain(roleOf('mira'), 70000002, 1) gain(roleOf('mira'), 70000003, 1) end)");
    GameEngine::Send(GameMessage::GameMessage_CGGetBuffList());
    ASSERT_TRUE(world.Tap("buffSwitch"));
    player.Wait(0.3f);
    EXPECT_TRUE(Player::Find("cmptUpList/buffList"));
    player.Picture("owned-better-finds");
    player.TapAt({900, 400});
    EXPECT_FALSE(Player::Find("cmptUpList/buffList"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

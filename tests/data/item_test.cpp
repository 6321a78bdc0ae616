/*
 * Checks items, rewards, attributes, heroes, equipment, shops and schedules, mostly against the
 * game's own tables, which the fixture loads anew for each test. Where a rule needs rows of a
 * special shape, a test reads a small set of its own and finishes it before asking. Functions that
 * depend on time are given the moment as an argument, so the results do not hang on the clock.
 * Expected ids and numbers belong to the loaded tables, and a change of those tables can call for
 * a change here.
 */
#include <gtest/gtest.h>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/equip/equip_tables.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/item/client_item_data.h"
#include "data/item/drop_tables.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/shop/bag_extend_table.h"
#include "data/shop/gacha_tables.h"
#include "data/shop/shop_tables.h"
#include "data/table_binding.h"
#include "data/unlock/entrance_tables.h"
#include "protocol/battle_unit.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/shared.pb.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using namespace std::chrono_literals;

// Loading happens in the constructor, so Tables::Get already answers when a test body starts.
struct ItemTest : testing::Test {
    DataManager data;
    ItemTest() {
        data.Init();
        data.LoadAsset();
    }
};

TEST_F(ItemTest, AnIdSaysWhatItIs) {
    struct Case {
        int id, type;
        const char* name;
        int quality;
    };
    // The type is the id divided by 1000000: 40005010 gives 40. A null name means that the name is
    // not compared.
    for (const Case& c : {
             Case{15000000, 15, "Gold", 1},
             Case{20000001, 20, "Summoning ticket", 3},
             Case{40005010, 40, "Sylva", HQ_SR},
             Case{41005010, 41, "Memory of Sylva", 4},
             Case{43005011, 43, "First Tree", 5},
             Case{45002010, 45, nullptr, HQ_SSR},
             Case{50001132, 50, nullptr, 2},
             Case{60000003, 60, "A lord's purse", 3},
             Case{63000001, 63, "Wrapped equipment", 3},
             Case{64001010, 64, "Mira's portrait", 2},
             Case{65000006, 65, "Crown", 6},
             Case{70000001, 70, "Golden evening", 0},
         }) {
        EXPECT_EQ(ItemSetMsgCtrl::GetItemType(c.id), c.type) << c.id;
        auto item = ClientRewardListTool::ShowItem(c.id, 3);
        ASSERT_TRUE(item->GetItem()) << c.id;
        EXPECT_EQ(item->GetItemId(), c.id);
        EXPECT_EQ(item->GetQuality(), c.quality) << c.id;
        EXPECT_EQ(item->GetCount(), 3);
        EXPECT_NE(item->GetIcon(), "") << c.id;
        EXPECT_TRUE(!c.name || LocalizedDataTool::GetString(item->GetName()) == c.name) << c.id;
    }
    // 15999999 has the prefix of a known type but no row, so the prefix alone is not enough. The
    // wrapper still comes back and answers with -1 and an empty icon, so callers can use it
    // without a null check.
    for (int unknown : {0, 5, 999999999, 15999999}) {
        auto item = ClientRewardListTool::ShowItem(unknown);
        EXPECT_EQ(item->GetItem(), nullptr);
        EXPECT_EQ(item->GetItemId(), -1);
        EXPECT_EQ(item->GetIcon(), "");
    }
}

TEST_F(ItemTest, RewardsShowWhatTheServerSent) {
    HeroInfo hero;
    // 5011 is the awakened form of 5010, which shows in the icon and the awaken flag. Level 14 is
    // the highest at star 3.
    hero.set_config_id(5011);
    hero.set_star_level(3);
    hero.set_level(14);
    auto owned = ClientRewardListTool::ShowItem(hero);
    EXPECT_EQ(owned->GetItemType(), ITEM_TYPE_HERO_CARD);
    EXPECT_EQ(owned->GetIcon(), "sylva_1");
    EXPECT_EQ(owned->GetIsAwaken(), 1);
    EXPECT_TRUE(owned->GetIsLevelMax());

    GodBeastInfo beast;
    beast.set_config_id(2020);
    beast.set_level(7);
    EXPECT_EQ(ClientRewardListTool::ShowItem(beast)->GetItemType(), ITEM_TYPE_GODBEAST_CARD);
    EXPECT_EQ(ClientRewardListTool::ShowItem(beast)->GetLevel(), 7);

    std::vector<itemInfo> items(2);
    items[0].set_id(50001132);
    // The id inside the equipment differs from the outer one on purpose: the inner one is shown,
    // together with the star, quality and level sent there.
    items[0].mutable_equip()->set_id(50001234);
    items[0].mutable_equip()->set_star(3);
    items[0].mutable_equip()->set_quality(4);
    items[0].mutable_equip()->set_level(9);
    items[1].set_id(15000000);
    items[1].set_nums(500);
    auto shown = ClientRewardListTool::GetShowItemList(items);
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0]->GetItemId(), 50001234);
    EXPECT_EQ(shown[0]->GetStarLevel(), 3);
    EXPECT_EQ(shown[0]->GetQuality(), 4);
    EXPECT_EQ(shown[0]->GetLevel(), 9);
    EXPECT_EQ(shown[1]->GetCount(), 500);

    // After a battle, gold, stamina, the second currency and the beasts' experience show in any case.
    auto fixed = ItemSetMsgCtrl::GetFixItemList(items, 300);
    // Gold was among the items with 500, and that amount wins over the 300 passed in; with an
    // empty list the 300 is used. Kinds that were not dropped still get an entry, such as 23000000
    // at the end.
    ASSERT_EQ(fixed.size(), 4u);
    EXPECT_EQ(fixed[0].nums(), 500);
    EXPECT_EQ(fixed[3].id(), 23000000);
    EXPECT_EQ(ItemSetMsgCtrl::GetFixItemList({}, 300)[0].nums(), 300);
    auto active = ItemSetMsgCtrl::GetActiveItemList(items, CommonEnum::ActiveItemTypeList);
    // Gold is not an active type, so only the equipment passes the filter.
    ASSERT_EQ(active.size(), 1u);
    EXPECT_EQ(active[0].id(), 50001132);
}

TEST_F(ItemTest, BoxesShowTheirItemsUpToTheFirstGap) {
    DropDataSet drops;
    drops.Read(R"({"dropBoxlist": [{"id": 1, "showItem1": 5, "showNum1": 2, "showItem2": 6, "showItem4": 8}, {"id": 2}]})", "test");
    drops.Finish();
    // showItem3 is missing, so the list ends at two and showItem4 is not read.
    ASSERT_EQ(drops.dropBoxlist[0].showList.size(), 2u);
    EXPECT_EQ(drops.dropBoxlist[0].showList[0].showNum, 2);
    EXPECT_TRUE(drops.dropBoxlist[1].showList.empty());
    EXPECT_EQ(Tables::Get<DropDataSet>().dropBoxlist.Find(60000006)->showList.size(), 10u);
}

TEST_F(ItemTest, AttributesReadAsScreensListThem) {
    // A place on the screen is not the attribute's number: place 3 is Defence, while attribute 3
    // below is speed.
    EXPECT_EQ(PropertyManageCtrl::GetName(PropertyManageCtrl::AttributeAt(3)), "Defence");
    EXPECT_EQ(PropertyManageCtrl::GetName(9), "");
    HeroAttr attr;
    attr.mutable_maxhp()->set_baseval(1000);
    attr.mutable_speed()->set_baseval(100);
    attr.mutable_speed()->set_equipval(20);
    attr.mutable_crirate()->set_baseval(12.5f);
    attr.mutable_crirate()->set_equipval(3);
    attr.mutable_cridamage()->set_baseval(150);
    attr.mutable_cridamage()->set_equipval(20);
    // Most values show base and equipment apart, and the equipment part is left out when it is
    // zero. Critical damage is added up instead, 150 + 20 = 170%. An unset percentage reads 0%,
    // and an unknown attribute reads 0 without a sign.
    for (auto [attribute, text] : {std::pair{1, "1000"}, {3, "100 + 20"}, {5, "12.5% +3%"}, {6, "170%"}, {7, "0%"}, {9, "0"}})
        EXPECT_EQ(PropertyManageCtrl::GetHeroAttrValue(attribute, &attr), text);
    // The text is cut at the plus sign, and the spaces around it stay with the halves.
    EXPECT_EQ(PropertyManageCtrl::SplitHeroPropertyValue("100 + 20"), (std::pair<std::string, std::string>{"100 ", " 20"}));
    const auto& beasts = Tables::Get<GodbeastDataSet>();
    const GodbeastExpData *now = beasts.GetGodbeastExpData(20103, 1), *next = beasts.GetGodbeastExpData(20103, 2);
    EXPECT_TRUE(PropertyManageCtrl::Grows(4, *now, *next));
    EXPECT_FALSE(PropertyManageCtrl::Grows(3, *now, *next));
}

TEST_F(ItemTest, TablesAnswerByTheirArithmetic) {
    const auto& heroes = Tables::Get<HeroDataSet>();
    // The property id is built from hero, star and level in three digits: 5010, 3 and 014 make
    // 50103014.
    EXPECT_EQ(heroes.GetHeroPropertyData(5010, 3, 14)->id, 50103014);
    EXPECT_EQ(heroes.GetHeroDataByGroupId(501)->id, 5010);  // the first form, not the awakened one
    // The card id is the hero id added to 40000000.
    EXPECT_EQ(heroes.GetHeroCardDataByHeroId(5010)->id, 40005010);
    // The order is compared too, and it is not ascending: 9210 stands before 9120.
    EXPECT_EQ(heroes.GetAllSummonedHeroId(), (std::vector{9031, 9110, 9210, 9120, 10000}));
    EXPECT_EQ(heroes.GetPropertyGrade(1, 2600), 1);
    EXPECT_EQ(heroes.GetPropertyGrade(9, 2600), -1);

    const auto& equipment = Tables::Get<EquipDataSet>();
    EXPECT_GT(equipment.GetEquipAttrLevelUp(1, 2, 15, 6), equipment.GetEquipAttrLevelUp(1, 2, 14, 6));
    // Level 15 and star 6 still give a value above, so 16 and 7 are the first ones past the end.
    // Outside the range the gain is 0, while the cost lookup below answers -1.
    for (auto [level, star] : {std::pair{16, 1}, {1, 0}, {1, 7}, {1, -1}}) EXPECT_EQ(equipment.GetEquipAttrLevelUp(1, 2, level, star), 0);
    EXPECT_EQ(equipment.GetLevelUpCostByLvStar(1, 7), -1);
    // The arguments are written side by side, the last two with two digits each: 1, 3, 05 and 10
    // make 130510.
    EXPECT_EQ(equipment.GetLevelUpCost(1, 3, 5, 10)->id, 130510);
    EXPECT_EQ(equipment.GetLevelUpCostById(52000002)->exp, 800);
    ASSERT_EQ(equipment.equipSuitList.Find(2)->attrList.size(), 1u);
    // The suit's only attribute takes effect at four pieces.
    EXPECT_EQ(equipment.equipSuitList.Find(2)->attrList[0].num, 4);

    const auto& beasts = Tables::Get<GodbeastDataSet>();
    // Choice 3 picks core 20107; 0 means no choice, and 4 is none of the beast's cores, so both
    // fall back to 20105.
    for (auto [chosen, core] : {std::pair{0, 20105}, {3, 20107}, {4, 20105}}) {
        GameBattleMsg::BattleGodBeastInfo info;
        beasts.GetBattleGodbeastData(2010, info, chosen);
        EXPECT_EQ(info.godbeastcore(), core);
        EXPECT_EQ(info.sprecover_size(), 3);
    }
    const auto& leaders = Tables::Get<LeaderMainDataSet>();
    EXPECT_EQ(leaders.GetLeaderFabaoPropertyData(101, 10)->level, 10);
    EXPECT_EQ(leaders.GetLeaderFaBaoList(1020).size(), 6u);
    // Compared with the constant table instead of a fixed number, so the two tables have to agree.
    EXPECT_EQ(leaders.GetLeaderMaxLevel(), ConstantDataTool::GetIntVal("max_player_level"));

    const auto& shops = Tables::Get<ShopDataSet>();
    // A count below the first band gets the first, and one far beyond the bands gets the last.
    for (auto [count, band] : {std::pair{-1, 1}, {1, 1}, {2, 2}, {500, 3}}) EXPECT_EQ(shops.GetRandomShopRefresh(count)->id, band);
}

TEST_F(ItemTest, BagsGrowWithTheirExtensions) {
    const auto& bags = Tables::Get<BagExtendDataSet>();
    // Each hero extension adds ten to the first 40. Three can be bought, so 9 is treated like 3
    // and stays at 70.
    for (auto [bought, capacity] : {std::pair{0, 40}, {1, 50}, {3, 70}, {9, 70}})
        EXPECT_EQ(bags.GetCapacity(BagKind::Hero, bought), capacity);
    EXPECT_EQ(bags.GetCapacity(BagKind::Equip, 2), 100);
    // The argument is the number already bought, so 2 asks for the third extension, and after 3
    // there is no next one.
    EXPECT_EQ(bags.GetNextExtension(BagKind::Hero, 2)->bag_extend, 70);
    EXPECT_EQ(bags.GetNextExtension(BagKind::Hero, 3), nullptr);
    EXPECT_EQ(bags.GetMaxExtensions(BagKind::Equip), 3);
}

TEST_F(ItemTest, SchedulesOpenAndClose) {
    EntranceUnlockDataSet doors;
    // Type 2 lists weekdays with Monday as 1, and type 3 lists days of the month. Type 1 goes by
    // the hours alone, so system 4, which has none, stays shut. Rows with type 0 or no type are
    // open at all times.
    doors.Read(R"({"DailySystemControlList": [
        {"id": 1, "opentype": 0},
        {"id": 2, "opentype": 2, "openparam": [6, 7]},
        {"id": 3, "opentype": 2, "openparam": [4], "openstarttime1": "08:00:00", "openendtime1": "09:00:00", "openstarttime2": "20:00:00", "openendtime2": "22:00:00"},
        {"id": 4, "opentype": 1},
        {"id": 5, "opentype": 3, "openparam": [24]},
        {"id": 6, "closetype1": 2, "closeparam1": [1], "closestarttime1": "04:00:00", "closeendtime1": "05:00:00", "closetype2": 1, "closestarttime2": "23:00:00", "closeendtime2": "23:30:00"}]})",
               "test");
    doors.Finish();
    auto at = [](const char* text) { return TimeDataTool::TransfromStr(text); };
    struct Case {
        const char* now;  // the 24th is a Thursday
        std::vector<int> open, closed;
    };
    // Both ends of a span belong to it: system 3 is open at 20:00:00 and at 22:00:00, and shut one
    // second later. On Saturday at 04:30 system 6 is not closed, as its first closing is for
    // Mondays; the second comes every day at 23:00.
    for (const Case& c : {
             Case{"2026-12-24 20:00:00", {1, 3, 5, 6}, {}},
             Case{"2026-12-24 22:00:00", {1, 3, 5, 6}, {}},
             Case{"2026-12-24 22:00:01", {1, 5, 6}, {}},
             Case{"2026-12-26 04:30:00", {1, 2, 6}, {}},
             Case{"2026-12-28 04:30:00", {1, 6}, {6}},
             Case{"2026-12-29 23:10:00", {1, 6}, {6}},
         }) {
        std::vector<int> open, closed;
        // 0 and 7 have no row and must turn up in neither list. Open and closed are separate
        // questions, so system 6 can be in both.
        for (int system = 0; system < 8; ++system) {
            if (doors.IsInOpenTime(system, at(c.now))) open.push_back(system);
            if (doors.IsInCloseTime(system, at(c.now))) closed.push_back(system);
        }
        EXPECT_EQ(open, c.open) << c.now;
        EXPECT_EQ(closed, c.closed) << c.now;
    }
    EXPECT_EQ(Tables::Get<EntranceUnlockDataSet>().GetEntranceUnlockData("ExpeditionWindow")->unlocklv, 8);
    EXPECT_EQ(Tables::Get<EntranceUnlockDataSet>().GetEntranceUnlockData("NoWindow"), nullptr);
}

TEST_F(ItemTest, PoolsOpenInTheirTime) {
    GachaPoolManager pool;
    auto at = [](const char* text) { return TimeDataTool::TransfromStr(text); };
    auto christmas = at("2026-12-24 12:00:00"), before = at("2026-12-01 12:00:00");
    // A pool without times is open at any moment but does not count as new.
    EXPECT_TRUE(pool.IsOpenAt(christmas));
    EXPECT_FALSE(pool.IsNewAt(christmas, before));
    pool.starttime = "2026-12-24 00:00:00";
    pool.endtime = "2026-12-27 00:00:00";
    EXPECT_TRUE(pool.IsOpenAt(christmas) && pool.IsNewAt(christmas, before));
    // The second argument is the time of the last look. A look after the start makes the pool no
    // longer new, even while it is open.
    EXPECT_FALSE(pool.IsNewAt(christmas, christmas));
    EXPECT_FALSE(pool.IsOpenAt(before));
    GachaPoolManager endless = pool;
    endless.endtime.clear();
    // Without an end time the pool stays new until it has been looked at.
    EXPECT_TRUE(endless.IsNewAt(christmas, before));
    EXPECT_FALSE(pool.IsNewAt(at("2026-12-28 12:00:00"), before));
    // The weekdays narrow the span further: Thursday the 24th is inside it but shut, Saturday the
    // 26th is open.
    pool.weekopen = {6, 7};
    EXPECT_FALSE(pool.IsOpenAt(christmas));
    EXPECT_TRUE(pool.IsOpenAt(at("2026-12-26 12:00:00")));

    GachaDataSet gacha;
    gacha.Read(R"({"GachaMusicList": [{"id": 1, "musicpool": 1}, {"id": 2, "musicpool": 1, "musicweight": 5}, {"id": 3, "musicpool": 2}]})",
               "test");
    gacha.Finish();
    // Row 1 has no weight and is not drawn, so each of the twenty draws must give 2. Pool 2 has
    // only a row without weight and gives null.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(gacha.GetRandomMusic(1)->id, 2);
    EXPECT_EQ(gacha.GetRandomMusic(2), nullptr);
    EXPECT_EQ(gacha.GetRandomComment(1), "");
    EXPECT_NE(Tables::Get<GachaDataSet>().GetRandomComment(), "");
}

}  // namespace
}  // namespace Orvane

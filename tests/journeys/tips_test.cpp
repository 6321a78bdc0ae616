/*
 * Opens the windows that explain items, costumes, heroes, beasts and rewards, and checks what they
 * show and what lies beneath once they close. The first test gets its rewards through a mail on
 * the server and carries a helmet from bag to hero to sale; the others feed the widgets directly
 * with messages and events. Windows are stacked, so the order of closing matters: one step back
 * takes away the top one. Item counts are stored before anything is given, and later checks build
 * on them.
 */
#include "widgets/tips.h"

#include <gtest/gtest.h>

#include <set>

#include "data/hero/server_hero_data.h"
#include "data/item/drop_tables.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "protocol/pve.pb.h"
#include "protocol/social.pb.h"
#include "support/world.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/count_down_component.h"
#include "widgets/drop_buffs.h"
#include "widgets/equip_tips.h"
#include "widgets/hero_tips.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

constexpr const char* mira = "newcomer('mira', { level = 8, checkpoint = 1000 })";

/// A mail brings something of every kind; each tells what it is.
TEST(Journey, Tips) {
    World world(mira);
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    auto& bag = ServerData<ServerBagData>();
    auto& roster = ServerData<ServerHeroData>();
    // The player owns this costume before the mail brings it again, which is what makes a fifth
    // icon out of four rewards. The gift's own windows are closed before the mail's are looked at.
    world.server.Run("give('mira', 43005012, 1)");
    player.Wait(0.5f);
    ui.CloseAllEnforceWindow();
    size_t heroes = roster.GetNormalHeroList().size(), beasts = roster.GetGodBeastList().size(), pieces = bag.EquipCount();

    GameMessage::GameMessage_CGRequireReward claim;
    claim.set_mailguid(
        std::stoll(world.server.Run("return mail('mira', { title = 'Thanks', context = 'For your help', rewards = { { 50001133, 1 }, { "
                                    "43005012, 1 }, { 40005010, 1 }, { 45002030, 1 } } })")));
    GameEngine::Send(claim);
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    player.Wait(0.6f);
    player.Picture("tips-1-rewards");
    EXPECT_EQ(roster.GetNormalHeroList().size(), heroes + 1);
    EXPECT_EQ(roster.GetGodBeastList().size(), beasts + 1);
    EXPECT_EQ(bag.EquipCount(), pieces + 1);

    // Two of the five icons open the same kind of tip. A set counts kinds and not openings, so it
    // has to end with four entries.
    std::set<EnforceWindowPage> seen;
    auto* icons = dynamic_cast<List*>(Player::Find("itemListVertical"));
    ASSERT_TRUE(icons);
    ASSERT_EQ(icons->ChildCount(), 5) << "four things, and what came instead of the second costume";
    for (int i = 0; i < 5; ++i) {
        player.Tap(icons->GetChildAt(i));
        player.Wait(0.5f);
        for (auto tip : {EnforceWindowPage::TipItemWindow, EnforceWindowPage::TipFashionWindow, EnforceWindowPage::TipHeroCardWindow,
                         EnforceWindowPage::TipGodBeastWindow})
            if (ui.IsEnforceWindowOpen(tip)) seen.insert(tip);
        player.Picture("tips-2-item-" + std::to_string(i));
        // A step back must close the tip alone. If it took the reward window too, the next icon
        // couldn't be tapped, and the check after the loop would fail.
        ui.OnClickMachineBack();
        player.Wait(0.1f);
    }
    EXPECT_EQ(seen.size(), 4u);
    EXPECT_TRUE(ui.IsEnforceWindowOpen(EnforceWindowPage::RewardWarningWindow));
    ui.OnClickMachineBack();
    player.Wait(0.1f);
    // The costume was there already: its window says what came instead.
    EXPECT_TRUE(ui.IsEnforceWindowOpen(EnforceWindowPage::SkinGetWindow));
    EXPECT_TRUE(Player::Find("resBar"));
    player.Picture("tips-3-costume");
    world.Tap("Confirm");
    player.Wait(0.1f);

    // Put a piece on, replace it, sell the old one.
    world.server.Run("give('mira', 50002154, 1) give('mira', 15000000, 5000)");
    ASSERT_TRUE(world.WaitFor([&] { return bag.EquipCount() == pieces + 2; }));
    // Gives the guid of the first piece with this id, or 0 when the bag has none. Actions on a
    // piece go by guid, because an id names a kind.
    auto find = [&](int id) -> int64_t {
        for (const auto& piece : bag.GetAllEquip())
            if (piece->id == id) return piece->guid;
        return 0;
    };
    int64_t oldHelmet = find(50001133), newHelmet = find(50002154), wearer = roster.GetNormalHeroList().back()->GetGUID();
    auto open = [&](int64_t guid) {
        ui.OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                             std::make_shared<EquipTipWindowArgs>(bag.GetEquip(guid), roster.GetNormalHero(wearer), EquipMenu::Actions));
        player.Wait(0.5f);
    };
    // Waits for two things: the piece sits in armour place 1, which may be empty and give null,
    // and the tip has closed. Without the second, the next open could meet a window that is still
    // going away.
    auto worn = [&](int64_t guid) {
        return world.WaitFor([&] {
            auto piece = roster.GetNormalHero(wearer)->GetArmor(1);
            return piece && piece->guid == guid && !ui.IsEnforceWindowOpen(EnforceWindowPage::EquipTipWindow);
        });
    };
    open(oldHelmet);
    world.Tap("puton");
    ASSERT_TRUE(worn(oldHelmet));
    open(newHelmet);
    player.Picture("tips-4-side-by-side");
    world.Tap("change");
    ASSERT_TRUE(worn(newHelmet));
    // The old helmet can be sold now because the new one has taken its place on the hero. The sale
    // is over when the bag gives null for its guid.
    open(oldHelmet);
    world.Tap("sellButton");
    player.Wait(0.5f);
    player.Picture("tips-5-sell");
    world.Tap("OKButton2");
    ASSERT_TRUE(world.WaitFor([&] { return !bag.GetEquip(oldHelmet); }));
    EXPECT_FALSE(ui.IsEnforceWindowOpen(EnforceWindowPage::EquipTipWindow));
    HeroInfoUI::Show(*roster.GetNormalHero(wearer), *ui.GetCurPageWindow());
    player.Wait(0.3f);
    player.Picture("tips-6-hero");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

TEST(Journey, TipsInEveryLanguage) {
    for (int language : {1, 2}) {
        // The language is set in the configuration while the world is being built, so each
        // language needs a world of its own.
        World world(mira, [&](SystemConfig& config) { config.languageType = language; });
        ASSERT_TRUE(EnterCity(world));
        UIManager& ui = *UIManager::Instance();
        auto look = [&](const std::string& name) {
            world.player.Wait(0.5f);
            world.player.Picture("tips-language-" + std::to_string(language) + "-" + name);
            // A small tip is closed by Tips. When that reports that there was none, what was
            // looked at is an enforced window, and those are closed together.
            if (!Tips::Close()) ui.CloseAllEnforceWindow();
        };
        Tips::ShowItem(42000011);
        look("item");
        HeroInfoUI::Show(*ServerData<ServerHeroData>().GetNormalHeroList().front(), *ui.GetCurPageWindow());
        look("hero");
        GameMessage::rewardsInfo rewards;
        rewards.add_items()->set_id(15000000);
        Rewards::Show(rewards);
        look("rewards");
    }
}

TEST(Journey, WhatCountsOnTheScreen) {
    World world(mira);
    ASSERT_TRUE(EnterCity(world));
    Ref<CountDownComponent> count = CountDownComponent::Create(*Stage::Root(), {540, 120});
    ASSERT_TRUE(count);
    // Has to come before the event is sent, as nobody would be listening otherwise.
    count->RegisterEvent();
    std::vector<int64_t> told;
    // Counting from 3, the callback hears 2, 1 and 0, one a second, and not the 3 itself. After
    // 1.2 seconds the label says 2. Hiding takes away the label but not the count, so another 3
    // seconds bring the rest and nothing beyond 0.
    EventSystem::Instance()->InvokeEvent(MessageDefine::UpdateCountDown,
                                         std::make_shared<CountDownArgs>(3, [&](int64_t left) { told.push_back(left); }));
    world.player.Wait(1.2f);
    EXPECT_EQ(count->Get("countDownLabel")->Text(), "2");
    EventSystem::Instance()->InvokeEvent(MessageDefine::HideCountDown);
    EXPECT_FALSE(count->Get("countDownLabel")->Visible());
    world.player.Wait(3.f);
    EXPECT_EQ(told, (std::vector<int64_t>{2, 1, 0}));

    // Three things that bring better finds: for a while, for less than a minute, and for some battles.
    GameMessage::GameMessage_CGGetBuffListRET reply;
    const auto& kinds = Tables::Get<DropBuffDataSet>().DropBuffConfigList;
    // Time left in seconds. 7300 and 30 run by the clock and get type 2; 0 gets type 3 and is
    // counted by its 4 remaining battles.
    for (int64_t left : {7300, 30, 0}) {
        auto* buff = reply.add_bufflist();
        // The new entry is already counted, hence the minus one. The remainder starts over when
        // the table has fewer than three kinds: with two, the picks are 0, 1, 0.
        buff->set_id(kinds[static_cast<size_t>(reply.bufflist_size() - 1) % kinds.size()].id);
        buff->set_dislodgetype(left ? 2 : 3);
        buff->set_invalid_time(TimeDataTool::GetCurrentTimeAsLong() + left);
        buff->set_remain_times(4);
    }
    ServerDataManager::Instance()->serverBuffData.InitBuffFromServer(reply);
    Ref<BuffItemList> buffs = dynamic_cast<BuffItemList*>(Package::CreateObject("CommonTools", "CmptUpList").Get());
    ASSERT_TRUE(buffs);
    Stage::Root()->AddChild(buffs);
    buffs->SetPosition(420, 180);
    buffs->InitBuffList();
    world.player.Wait(1.2f);
    world.player.Picture("tips-7-better-finds");
    Ref<List> list = buffs->Get<List>("buffList");
    ASSERT_EQ(list->ChildCount(), 3);
    EXPECT_EQ(dynamic_cast<Component*>(list->GetChildAt(1))->Get("buffTime")->Text(), "Almost over");
    EXPECT_EQ(dynamic_cast<Component*>(list->GetChildAt(2))->GetController("state")->Index(), 1)
        << "what is counted rests beside what runs by time";
    LevelInfoData level;
    level.gameplayType = 1;
    level.difficultyType = 1;
    // For a single level the entries move to timeList and buffList is emptied. The one counted by
    // battles must not appear there with its "4 more battles".
    buffs->InitTimeList(level);
    for (const Ref<Object>& child : buffs->Get<List>("timeList")->Children())
        EXPECT_NE(dynamic_cast<Component*>(child.Get())->Get("buffTime")->Text(), "4 more battles");
    EXPECT_EQ(list->ChildCount(), 0);
    buffs->Dispose();
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

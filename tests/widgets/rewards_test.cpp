/*
 * Opens reward windows, hero warnings and experience bars in a full UI world and checks what their
 * callers hear of the end. The world's constructor registers the widget kinds and its destructor
 * empties the pools of server data and resources, so that the next world starts afresh. The
 * world's player lets time pass, taps and takes pictures. Callbacks add to a counter or a string,
 * so the result shows which of them ran and how often. One test instead limits the memory that
 * huge numbers may use.
 */
#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "data/battle_setup.h"
#include "data/equip/server_equip_data.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/drop_tables.h"
#include "data/item/player_head_table.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "media/media_clips.h"
#include "platform/common_clips.h"
#include "platform/scene.h"
#include "protocol/battle.pb.h"
#include "support/log_capture.h"
#include "support/memory_use.h"
#include "support/ui_world.h"
#include "toolkit/list.h"
#include "toolkit/text_field.h"
#include "units.h"
#include "widgets/experience_bar.h"
#include "widgets/hero_warnings.h"
#include "widgets/reward_windows.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

// A base and not a member, since bases are built in order: the scene is there before UIWorld is
// built and goes after it.
struct WithScene {
    Scene scene;
};

struct RewardWorld : WithScene, UIWorld {
    explicit RewardWorld(int width = 1280, int height = 720) : UIWorld({}, width, height) {
        RegisterSceneKinds();
        RegisterMediaKinds();
        RegisterWidgets(*ui);
    }
    // The order matters: windows close while ui is still set, a short wait lets their effects end,
    // and only then go the UI, the server data and at last the resources.
    ~RewardWorld() {
        ui->ClearAllUI();
        player.Wait(0.1f);  // effects go with the end of the frame
        ui = nullptr;
        ServerDataPool::Clear();
        ResourceLoader::ClearAll();
    }
};

GameMessage::rewardsInfo SomeRewards() {
    GameMessage::rewardsInfo rewards;
    for (int id : {15000000, 42000011, 41005010, 43005012}) {
        auto* item = rewards.add_items();
        item->set_id(id);
        item->set_nums(12);
    }
    auto* piece = rewards.add_items();
    piece->set_id(50001133);
    piece->set_type(50);
    piece->set_nums(1);
    *piece->mutable_equip() = Piece(50001133, 5, 3);
    *rewards.add_heroes() = Hero(5010, 6);
    *rewards.add_godbeasts() = Beast(2010, 7);
    return rewards;
}

TEST(Rewards, EndIsToldOnceWhateverClosesThem) {
    RewardWorld world;
    int ended = 0;
    // Where closes is false, the way only covers the window, and its end is due at the later
    // CloseAllEnforceWindow.
    struct Way {
        const char* name;
        std::function<void()> close;
        bool closes = true;
    };
    for (const auto& [name, close, closes] : std::vector<Way>{
             {"a tap",
              [&] {
                  world.player.TapAt({60, 60});
              }},
             {"a tap among the things",
              [&] {
                  const Object* list = Player::Find("itemListVertical");
                  world.player.TapAt(list->LocalToRoot(Vec2{list->Width() / 2, list->Height() - 5}));
              }},
             {"the back key", [&] { world.ui->OnClickMachineBack(); }},
             {"the manager", [&] { world.ui->CloseAllEnforceWindow(); }},
             {"others come on top", [&] { Rewards::Show(SomeRewards()); }, false},
         }) {
        SCOPED_TRACE(name);
        ended = 0;
        // The end is told only after the window has gone, so a caller can open the next one from
        // here.
        Rewards::Show(SomeRewards(), [&] {
            ++ended;
            EXPECT_FALSE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::RewardWarningWindow)) << "told before it was gone";
        });
        world.player.Wait(0.5f);
        EXPECT_EQ(ended, 0);
        close();
        world.player.Wait(0.2f);
        EXPECT_EQ(ended, closes);
        // For a closed window this checks that the end isn't told a second time; for a covered one
        // it brings the end.
        world.ui->CloseAllEnforceWindow();
        world.player.Wait(0.2f);
        EXPECT_EQ(ended, 1);
    }
    // Covered for a while, they are no less there.
    Rewards::Show(SomeRewards(), [&] { ended = 100; });
    // Hiding isn't closing: ended stays 1 from the loop, the list has items when shown again, and
    // only the real close sets 100.
    world.ui->FindEnforce(EnforceWindowPage::RewardWarningWindow)->HideImmediately();
    world.player.Wait(0.2f);
    EXPECT_EQ(ended, 1);
    world.ui->FindEnforce(EnforceWindowPage::RewardWarningWindow)->ShowAgain();
    EXPECT_GT(dynamic_cast<List*>(Player::Find("itemListVertical"))->ChildCount(), 0);
    world.ui->CloseAllEnforceWindow();
    world.player.Wait(0.2f);
    EXPECT_EQ(ended, 100);
    // The next reward in the queue, from the end of the one before.
    std::string order;
    Rewards::Show(SomeRewards(), [&] {
        order += "1";
        Rewards::Show(SomeRewards(), [&] { order += "2"; });
    });
    // The first tap closes the first window, whose end opens the second; the second tap closes
    // that one. The wait gives each window time to open before the tap.
    for (int i = 0; i < 2; ++i) {
        world.player.Wait(0.5f);
        world.player.TapAt({60, 60});
    }
    world.player.Wait(0.2f);
    EXPECT_EQ(order, "12");
}

TEST(Rewards, EveryWindowOnEveryScreen) {
    struct Size {
        const char* name;
        int width, height;
    };
    for (const Size& size : {Size{"16-9", 1280, 720}, {"4-3", 1280, 960}, {"20-9", 1600, 720}}) {
        LogCapture log;
        RewardWorld world(size.width, size.height);
        // Waits for the window to come in, takes its picture and closes everything, so that each
        // window starts on an empty screen.
        auto look = [&](const std::string& name) {
            world.player.Wait(0.6f);
            world.player.Picture("reward-" + std::string(size.name) + "-" + name);
            world.ui->CloseAllEnforceWindow();
            world.player.Wait(0.1f);
        };
        Rewards::Show(SomeRewards());
        look("won");
        Rewards::ShowBox(Tables::Get<DropDataSet>().dropBoxlist.front().id);
        look("box");
        world.ui->OpenEnforceWindow(EnforceWindowPage::DropExplainWindow,
                                    std::make_shared<DropExplainWindowArgs>(Tables::Get<LevelDataSet>().chapterList.front().id));
        look("drops");
        const HeroFashionMainTableData& costume = *Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(43005012);
        ServerHeroSkinData::ShowSkinGetWindow(costume, false);
        look("costume");
        ServerHeroSkinData::ShowSkinGetWindow(costume, true);
        EXPECT_TRUE(Player::Find("resBar"));
        look("costume-again");
        ServerBagData::showOwnedPicture(Tables::Get<PlayerHeadDataSet>().playerHeadList.front());
        look("portrait-again");

        auto& bag = ServerData<ServerBagData>();
        bag.UpdateEquip(Piece(50001133, 1, 6, 501));
        GameMessage::HeroInfo info = Hero(5010, 501);
        // The hero wears armour 1, the number given second to the piece in the bag above, and so
        // counts as equipped; the other hero below has nothing on.
        info.add_equip_armor(1);
        ServerData<ServerHeroData>().Update(info);
        HeroWarnings::Heroes heroes{ServerData<ServerHeroData>().GetNormalHero(501), new NormalHero(Hero(3010, 502))};
        std::string answer;
        auto say = [&answer](const char* word) { return [&answer, word] { answer += word; }; };
        HeroWarnings::ShowHeroEquiReplaceWarning(heroes, say("destroy "), say("keep "), say("none "));
        EXPECT_FALSE(Player::Find("uninstall")->Enabled()) << "nobody can pay with an empty purse";
        look("hero-equipped");
        // Without an equipped hero there is nothing to ask, so "none" is told at once; the next
        // call likewise goes straight to "common". Only the third call waits for an answer, and
        // the tap gives it "destroy".
        HeroWarnings::ShowHeroEquiReplaceWarning({heroes[1]}, say("destroy "), say("keep "), say("none "));
        HeroWarnings::ShowHeroRareWarning(heroes, say("confirm "), nullptr, say("common "));
        HeroWarnings::ShowHeroEquiReplaceWarning(heroes, say("destroy "), say("keep "), say("none "));
        world.player.Wait(0.5f);
        world.player.Tap("destroy");
        EXPECT_EQ(answer, "none common destroy ");
        HeroWarnings::ShowHeroEquiBagExtendWarning(HeroWarnings::BagType::Heroes, say(""), nullptr);
        look("bag-full");
        for (const std::string& line : log.lines) ADD_FAILURE() << size.name << ": " << line;
    }
}

/// One number in a message fills no memory.
TEST(ExperienceBar, NumbersBeyondAllTablesCostNothing) {
    // Still fits an int, which ends at 2,147,483,647, but the run from -huge to huge spans
    // 4,000,000,000 levels, more than an int can hold. Storing even one byte for each would go far
    // past the 50 megabytes allowed.
    constexpr int huge = 2'000'000'000;
    RewardWorld world;
    Ref<ProgressBar> bar = dynamic_cast<ProgressBar*>(Package::CreateObject("ui://Common/ProgressGreen").Get());
    Stage::Root()->AddChild(bar);
    const HeroMainTableData& sylva = *Tables::Get<HeroDataSet>().heroMainlist.Find(5010);
    GameMessage::HeroInfo hero = Hero(5010, 6);
    auto& suit = *hero.add_suit_info();
    suit.set_skillid(1);
    suit.set_skillnum(huge);
    GameBattleMsg::BattleHeroInfo unit;
    for (const auto& read : std::vector<std::function<void()>>{
             [&] { ProcessBarCtrl::SetProcesBarParams(*bar, 0, 0, 1, huge, 3, 1, sylva, nullptr); },
             [&] { ProcessBarCtrl::SetProcesBarParams(*bar, 0, 0, -huge, huge, 3, 1, sylva, nullptr); },
             [&] { ProcessBarCtrl::CommonProcesssBarRun(*bar, 1, huge, 0, 0); },
             [&] { InitBattleNormalHeroFromData(unit, hero); },
         })
        EXPECT_LT(MegabytesAtMost(read), 50);
}

TEST(ExperienceBar, RunsThroughLevelsFasterAndFaster) {
    RewardWorld world;
    Ref<ProgressBar> bar = dynamic_cast<ProgressBar*>(Package::CreateObject("ui://Common/ProgressGreen").Get());
    Ref<TextField> level = new TextField();
    Stage::Root()->AddChild(bar);
    const HeroMainTableData& sylva = *Tables::Get<HeroDataSet>().heroMainlist.Find(5010);
    // Goes from 30 points at level 10 to 20 points at level 12. Level 11 is reached within 1.1
    // seconds, 12 within the next 0.5 and the end within another 0.4. The bar's maximum has to
    // follow the level shown.
    ProcessBarCtrl::SetProcesBarParams(*bar, 30, 20, 10, 12, 3, 1, sylva, level);
    EXPECT_EQ(level->Text(), "10");
    EXPECT_EQ(bar->Max(), static_cast<double>(ProcessBarCtrl::ExpToPass(sylva, 3, 10)));
    world.player.Wait(1.1f);
    EXPECT_EQ(level->Text(), "11");
    world.player.Wait(0.5f);
    EXPECT_EQ(level->Text(), "12");
    world.player.Wait(0.4f);
    EXPECT_EQ(bar->Value(), 20);
    EXPECT_EQ(bar->Max(), static_cast<double>(ProcessBarCtrl::ExpToPass(sylva, 3, 12)));

    // Whoever waits for the end hears of it, also when the bar is needed for something else or goes.
    int ended = 0;
    // The steps 1, 10 and 100 tell the callbacks apart: 11 means the run cut short and the one
    // that replaced it were each told once, and 111 adds the one whose bar was disposed.
    ProcessBarCtrl::CommonProcesssBarRun(*bar, 1, 2, 0, 50, nullptr, [&] { ++ended; });
    world.player.Wait(0.3f);
    ProcessBarCtrl::CommonProcesssBarRun(*bar, 0.2f, 0, 0, 50, nullptr, [&] { ended += 10; });
    world.player.Wait(0.4f);
    EXPECT_EQ(ended, 11);
    ProcessBarCtrl::CommonProcesssBarRun(*bar, 1, 2, 0, 50, nullptr, [&] { ended += 100; });
    world.player.Wait(0.1f);
    bar->Dispose();
    bar = nullptr;
    world.player.Wait(0.1f);
    EXPECT_EQ(ended, 111);
}

}  // namespace
}  // namespace Orvane

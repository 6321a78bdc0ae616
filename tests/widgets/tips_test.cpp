/*
 * Tests the tips that pop up over the game's windows and the equipment bag by driving a simulated
 * screen: open something, let frames pass, tap or press back, then look at what is left on the
 * stage. TipsWorld supplies the shared state, a hero with worn pieces plus one spare piece, kept
 * in the global server data and emptied when the world goes. Tips are opened through Tips, through
 * a widget's own Show methods, as enforce windows or from a script. Waits between steps matter,
 * since some windows settle or close only as frames run.
 */
#include "widgets/tips.h"

#include <gtest/gtest.h>

#include "data/equip/equip_tables.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/leader/leader_tables.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "data/time_data_tool.h"
#include "support/log_capture.h"
#include "support/ui_world.h"
#include "units.h"
#include "widgets/beast_heads.h"
#include "widgets/equip_bag.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_tips.h"
#include "widgets/item_tips.h"
#include "widgets/leader_heads.h"
#include "widgets/monster_heads.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

// A world with icons, widgets and a small inventory. Pieces 1 to 4 are level 6 armour, 6 is an
// accessory, and hero 501 wears them all; piece 7 is the one nobody wears. Exact lists and orders
// below rest on these guids, stars, qualities and levels, so changing a piece here changes what
// several tests expect.
struct TipsWorld : UIWorld {
    explicit TipsWorld(int width = 1280, int height = 720) : UIWorld({}, width, height) {
        for (const char* package :
             {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/SkillIcon", "UIRes/leaderCard", "UIRes/GodBeastIcon"})
            UIPackages::Add(package);
        RegisterWidgets(*ui);
        auto& bag = ServerData<ServerBagData>();
        // The hundreds digit of the id moves with the guid, giving 50001133 for guid 1 up to
        // 50001433 for guid 4, so the four pieces fill four different places.
        for (int part = 0; part < 4; ++part) bag.UpdateEquip(Piece(50001133 + 100 * part, 1 + part, 6, 501));
        bag.UpdateEquip(Piece(50000254, 6, 12, 501));
        // Shares its hundreds digit, 1, with piece 1, so it competes for a place that the hero has
        // already filled.
        bag.UpdateEquip(Piece(50002154, 7));
        GameMessage::HeroInfo info = Hero(5010, 501);
        // Wearing is recorded on both sides: the pieces name their wearer and the hero lists their
        // guids. The two must agree.
        for (int64_t guid : {1, 2, 3, 4}) info.add_equip_armor(guid);
        info.add_equip_accessory(6);
        ServerData<ServerHeroData>().Update(info);
        sylva = ServerData<ServerHeroData>().GetNormalHero(501);
    }
    // The server data outlives any one world, so without this the pieces and heroes would still be
    // there for the next test.
    ~TipsWorld() { ServerDataPool::Clear(); }

    template <class T>
    Ref<T> Put(const char* component) {
        // The cast gives null when the component is missing or is built as another class, which
        // happens if RegisterWidgets has not run before.
        Ref<T> made = dynamic_cast<T*>(Package::CreateObject("CommonTools", component).Get());
        // EXPECT rather than ASSERT, because gtest's ASSERT macros return without a value and
        // cannot stand in a function that returns one.
        EXPECT_TRUE(made) << component;
        Stage::Root()->AddChild(made);
        return made;
    }
    Ref<NormalHero> sylva;
};

/// Opens each tip, leaves its picture, and closes it by a tap beside it.
TEST(Tips, EveryTipOnEveryScreen) {
    struct Size {
        const char* name;
        int width, height;
    };
    for (const Size& size : {Size{"16-9", 1280, 720}, {"4-3", 1280, 960}, {"20-9", 1600, 720}}) {
        // Made before the world, so that what is logged while the world is being built is caught
        // too.
        LogCapture log;
        TipsWorld world(size.width, size.height);
        auto close = [&](const std::string& tip) {
            world.player.Wait(0.5f);
            world.player.Picture("tip-" + std::string(size.name) + "-" + tip);
            // Counted afresh for every tip, because widgets made by Put stay on the stage and
            // raise the number as the test goes on. A tip has to be exactly one child of the root
            // for the difference to be 1.
            int before = Stage::Root()->ChildCount();
            // A point near the lower left corner, measured from the stage's own height so that it
            // stays in the corner on all three screens.
            world.player.TapAt({20, Stage::Root()->Height() - 20});
            world.player.Wait(0.1f);
            EXPECT_EQ(Stage::Root()->ChildCount(), before - 1) << tip << " did not close";
        };
        for (auto [name, item] : {std::pair{"material", 42000011},
                                  {"currency", 15000000},
                                  {"pieces", 41005010},
                                  {"equipment", 50001133},
                                  {"accessory", 50000254},
                                  {"beast-card", 45002010},
                                  {"fashion-shop", 43005012},
                                  {"fashion-other", 43003012},
                                  {"hero-card", 40005010}}) {
            Tips::ShowItem(item);
            close(name);
        }
        // These overloads take a full record instead of an item id, so the tip has a level, stars
        // and attributes to show.
        Tips::Show(ClientRewardListTool::ShowItem(Hero(5010, 9)));
        close("hero-owned");
        Tips::Show(ClientRewardListTool::ShowItem(Beast(2010, 9)));
        close("beast-owned");

        Ref<HeroHead> head = world.Put<HeroHead>("HeroHead");
        head->Init(world.sylva);
        head->ShowHeroTip();
        close("hero");
        auto skill = world.Put<SkillIcon>("SkillIcon");
        skill->Init(FindSkill(5010103), 3);
        skill->ShowSkillTip();
        close("skill");
        skill->ShowSkillMsgTip(true);
        close("skill-levels");
        skill->ShowSkillContrast(FindSkill(5010101), FindSkill(5010103));
        close("skill-contrast");
        auto beast = world.Put<GodbeastHead>("GodbeastHead");
        beast->Init(new GodBeast(Beast(2010, 5)));
        beast->ShowGodBeastMsgTip();
        close("beast");
        // Leader, skill and talents all come from the same table row, so they belong together
        // whatever the table holds.
        const LeaderSkillUnlock& unlock = Tables::Get<LeaderMainDataSet>().LeaderSkillUnlockList.front();
        GameMessage::LeaderInfo info = Leader(unlock.leaderid, 4);
        info.add_skills(unlock.skillid);
        // Turns a talent group into a talent id: group 12 would give 1202.
        for (int group : unlock.enhancedtalent) info.add_talents(group * 100 + 2);
        Ref<LeaderHero> mira = new LeaderHero(info);
        auto leader = world.Put<LeaderHead>("LeaderHead");
        leader->Init(mira);
        leader->ShowSLeaderTip();
        close("leader");
        // The same icon is used again, and the new Init replaces the skill it showed before.
        skill->Init(FindSkill(unlock.skillid), 1);
        skill->ShowLeaderSkillMsgTip(mira);
        close("leader-skill");
        auto enemy = world.Put<MonsterHead>("MonsterHead");
        enemy->Init(Tables::Get<HeroDataSet>().heroMainlist.Find(7010), &Tables::Get<LevelDataSet>().enemyPropertyList.front());
        enemy->ShowMonsterMsgInfo();
        close("enemy");

        auto& bag = ServerData<ServerBagData>();
        // Piece 7 is opened for a hero who wears piece 1 in that place, which brings up the
        // comparison.
        world.ui->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                                    std::make_shared<EquipTipWindowArgs>(bag.GetEquip(7), world.sylva, EquipMenu::Actions));
        close("equip-compared");
        world.ui->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                                    std::make_shared<EquipTipWindowArgs>(bag.GetEquip(6), world.sylva, EquipMenu::Actions));
        close("equip-worn");
        world.ui->OpenEnforceWindow(EnforceWindowPage::TipCommonWindow,
                                    std::make_shared<TipCommonArg>(300.f, 200.f, 0.f, 10.f, "A few words about this."));
        close("words");
        // This window is only pictured, not closed by a tap; it stays open until the world is
        // destroyed.
        world.ui->OpenEnforceWindow(EnforceWindowPage::SuitDetailWindow);
        world.player.Wait(0.5f);
        world.player.Picture("tip-" + std::string(size.name) + "-suits");
        // Any line logged during the round fails the test, so a tip that opens and closes properly
        // but complains on the way is still noticed.
        for (const std::string& line : log.lines) ADD_FAILURE() << size.name << ": " << line;
    }
}

TEST(Tips, BackKeyClosesTipsBeforeWindows) {
    TipsWorld world;
    Tips::ShowItem(42000011);
    world.player.Wait(0.4f);
    // Made without Put, because the head has to sit inside the item tip's window and not directly
    // on the stage. The last part of the test depends on that parent.
    Ref<HeroHead> head = dynamic_cast<HeroHead*>(Package::CreateObject("CommonTools", "HeroHead").Get());
    world.ui->FindEnforce(EnforceWindowPage::TipItemWindow)->ContentPane()->AddChild(head);
    head->Init(world.sylva);
    head->ShowHeroTip();
    ASSERT_TRUE(HeroInfoUI::IsShow());
    ASSERT_TRUE(world.player.Tap(dynamic_cast<Component*>(Player::Find("sklillList"))->GetChildAt(0)));
    EXPECT_TRUE(SkillInfoUI::IsShow());
    // One press takes away both the hero tip and the skill tip opened from it, while the window
    // beneath stays.
    world.ui->OnClickMachineBack();
    EXPECT_FALSE(HeroInfoUI::IsShow() || SkillInfoUI::IsShow());
    EXPECT_TRUE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::TipItemWindow));

    // What was opened from a tip closes before it.
    head->ShowHeroTip();
    ASSERT_TRUE(world.player.Tap("equipmentColumn0"));
    world.player.Wait(0.4f);
    ASSERT_TRUE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::EquipTipWindow));
    world.ui->OnClickMachineBack();
    EXPECT_FALSE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::EquipTipWindow));
    EXPECT_TRUE(HeroInfoUI::IsShow());
    world.ui->OnClickMachineBack();
    EXPECT_FALSE(HeroInfoUI::IsShow());

    // A tip that its window leaves behind goes, too.
    head->ShowHeroTip();
    world.ui->CloseEnforceWindow(EnforceWindowPage::TipItemWindow);
    world.player.Wait(0.1f);
    EXPECT_FALSE(HeroInfoUI::IsShow());
}

/// A god beast among the rewards, then one of its skills.
TEST(Tips, ASkillsTipLiesOverThePopUpThatShowsIt) {
    TipsWorld world;
    Tips::Show(ClientRewardListTool::ShowItem(Beast(2010, 9)));
    world.player.Wait(0.5f);
    auto* skills = dynamic_cast<List*>(Player::Find("TipGodBeastWindow/sklillList"));
    ASSERT_TRUE(skills);
    ASSERT_TRUE(world.player.Tap(skills->GetChildAt(0)));
    ASSERT_TRUE(SkillTipTpye1::IsShow());
    // The root's last child is drawn on top, so being last means that the skill tip lies over the
    // god beast's window.
    EXPECT_TRUE(dynamic_cast<SkillTipTpye1*>(Stage::Root()->Children().back().Get())) << "nothing covers it";
    world.player.Picture("tip-16-9-beast-skill");
    world.ui->CloseEnforceWindow(EnforceWindowPage::TipGodBeastWindow);
    world.player.Wait(0.1f);
    EXPECT_FALSE(SkillTipTpye1::IsShow());
}

TEST(Tips, WordsStandAtTheirPlaceAtOnce) {
    TipsWorld world(1600, 720);
    world.ui->OpenEnforceWindow(EnforceWindowPage::TipCommonWindow, std::make_shared<TipCommonArg>(300.f, 200.f, 20.f, 10.f, "Here."));
    // Checked before any time has passed and again after half a second, so the words may neither
    // start elsewhere nor drift. The place is the point plus the offset: 300 + 20 and 200 + 10.
    for (float wait : {0.f, 0.5f}) {
        world.player.Wait(wait);
        EXPECT_EQ(Player::Find("tipRoot")->LocalToRoot(Vec2{}), (Vec2{320, 210})) << wait;
    }
}

TEST(Tips, ScriptsShowAPieceOfEquipment) {
    TipsWorld world;
    ASSERT_TRUE(world.scripts->Run(R"(
        local piece = NewRecord('itemInfo', {id = 50001133, equip = {id = 50001133, level = 7, star = 3, quality = 4}})
        UIManager.ShowEquipTip(ClientRewardListTool.ShowItem(piece)))",
                                   "tip"));
    world.player.Wait(0.5f);
    EXPECT_EQ(Player::Find("TipEquipWindow/equipItem/level")->Text(), "+7");
    EXPECT_FALSE(Player::Find("TipEquipWindow/name")->Text().empty());
}

TEST(Tips, EquipmentBesideWhatItReplaces) {
    TipsWorld world;
    auto& bag = ServerData<ServerBagData>();
    auto open = [&](int64_t guid, EquipMenu menu = EquipMenu::Actions) {
        world.ui->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                                    std::make_shared<EquipTipWindowArgs>(bag.GetEquip(guid), world.sylva, menu));
        world.player.Wait(0.4f);
    };
    open(7);
    // The hero already wears piece 1 here, so the button offers a change instead of putting the
    // piece on.
    EXPECT_TRUE(Player::Find("EquipTipWindow/change"));
    EXPECT_FALSE(Player::Find("EquipTipWindow/puton"));
    EXPECT_TRUE(Player::Find("EquipTipWindow/sellButton"));
    world.ui->CloseEnforceWindow(EnforceWindowPage::EquipTipWindow);
    // The next one finds the window as new.
    open(6);
    // Piece 6 is worn by this very hero, so it can be taken off and there is nothing to change it
    // for.
    EXPECT_TRUE(Player::Find("EquipTipWindow/uninst"));
    EXPECT_FALSE(Player::Find("EquipTipWindow/change"));
    EXPECT_EQ(Player::Find("EquipTipWindow/curEquip")->X(), 440);
}

TEST(EquipBag, ListsByPlaceBySuitAndAccessories) {
    TipsWorld world;
    UIPackages::Add("UIRes/EquipmentWindow");
    Ref<EquipBag> bag = dynamic_cast<EquipBag*>(Package::CreateObject("EquipmentWindow", "EquipBag").Get());
    ASSERT_TRUE(bag);
    Stage::Root()->AddChild(bag);
    bag->SetPosition(40, 60);
    // A value that no check expects, so the later comparison with 1 holds only if the callback has
    // run.
    int part = -5;
    Ref<ServerEquipData> chosen;
    bag->onSelectPart = [&](int now) { part = now; };
    bag->onSelectEquip = [&](const Ref<ServerEquipData>& piece) { chosen = piece; };
    auto guids = [&] {
        std::vector<int64_t> all;
        for (const auto& piece : bag->Pieces()) all.push_back(piece->guid);
        return all;
    };
    bag->Init();
    world.player.Wait(0.1f);
    world.player.Picture("equip-bag-suits");
    EXPECT_TRUE(guids().empty());
    bag->SetSelectPart(0);
    EXPECT_TRUE(guids().empty()) << "only armour is listed by place";

    ASSERT_TRUE(world.player.Tap("armourTab"));
    EXPECT_EQ(guids(), (std::vector<int64_t>{7})) << "the others are worn";
    bag->SetContainEquipped(true);
    // Piece 6 and 7 both have 5 stars and quality 4, so level 12 goes before level 0. The other
    // four tie at 3 stars, quality 3 and level 6, and their places decide.
    EXPECT_EQ(guids(), (std::vector<int64_t>{6, 7, 1, 2, 3, 4})) << "by stars, quality and level, then by place";
    world.player.Tap(bag->Get<List>("partTagList")->GetChildAt(2));
    // The third tag, child 2, reports part 1, so parts run one behind the children. Piece 2 was
    // made with part 1 in TipsWorld.
    EXPECT_EQ(part, 1);
    EXPECT_EQ(guids(), (std::vector<int64_t>{2}));
    world.player.Tap(bag->Get<List>("equipList")->GetChildAt(0));
    EXPECT_TRUE(chosen && chosen->guid == 2);
    world.player.Picture("equip-bag-part");
    ASSERT_TRUE(world.player.Tap("accessoriesTab"));
    EXPECT_EQ(guids(), (std::vector<int64_t>{6}));
    ASSERT_TRUE(world.player.Tap("suitsTab"));
    world.player.Tap(bag->Get<List>("suitList")->GetChildAt(0));
    // Worn pieces are still included from the earlier SetContainEquipped call; without it this
    // suit would list nothing.
    EXPECT_EQ(guids(), (std::vector<int64_t>{1, 2, 3, 4}));
    world.player.Wait(0.1f);
    world.player.Picture("equip-bag-suit");
    world.player.Tap("closeButton");
    EXPECT_TRUE(guids().empty());
}

TEST(Tips, StaminaTellsWhenItIsBack) {
    TipsWorld world;
    GameMessage::summonerInfo mira;
    mira.set_guid(1);
    mira.set_level(1);
    mira.set_stamina(5);
    // Recovery starts counting from now, so the time to the next point is nearly whole when the
    // tip reads it.
    mira.set_laststaminarecover(TimeDataTool::GetCurrentTimeAsLong());
    world.hub.playerData.InitDataFromServer(mira);
    world.ui->OpenEnforceWindow(EnforceWindowPage::TipStrengthTimeWindow, std::make_shared<TipStrenghArg>(Vec2{1270, 60}));
    world.player.Wait(0.1f);
    Object* tip = Player::Find("StrengthTip");
    ASSERT_TRUE(tip);
    // The tip is asked for at x 1270 but has to end with its right edge at the screen's, 1280,
    // give or take 1.
    EXPECT_NEAR(tip->LocalToRoot(Vec2{tip->Width(), 0}).x, 1280, 1);
    // Compares the start alone, because the later digits run down while the test waits.
    EXPECT_EQ(Player::Find("NextTimeNum")->Text().substr(0, 4), "00:0");
    // This compares text, not numbers; it follows the order of the times as long as both are
    // padded to the same width.
    EXPECT_GT(Player::Find("AllTimeNum")->Text(), Player::Find("NextTimeNum")->Text());
    world.player.Picture("tip-16-9-stamina");
    world.player.TapAt({300, 500});
    EXPECT_FALSE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::TipStrengthTimeWindow));
}

}  // namespace
}  // namespace Orvane

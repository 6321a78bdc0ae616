/*
 * Lays out widgets in rows on the stage, fills them with sample units, items and equipment, and
 * takes two pictures per screen shape. Each test passes a name and a size to one shared function,
 * which opens a world, loads the icon packages and registers the widgets before it creates the
 * first one. The stage is emptied between the two pictures. A few texts and values are checked
 * directly; beyond that, a widget of the wrong class or a captured log line fails the test.
 */
#include <gtest/gtest.h>

#include "data/equip/server_equip_data.h"
#include "data/hero/hero_tables.h"
#include "data/item/drop_tables.h"
#include "data/item/player_head_table.h"
#include "data/level/level_table.h"
#include "data/skill/skill_table.h"
#include "protocol/shared.pb.h"
#include "support/log_capture.h"
#include "support/ui_world.h"
#include "units.h"
#include "widgets/carried_heads.h"
#include "widgets/equip_item.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/player_head.h"
#include "widgets/property_item.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

/// Puts widgets side by side, for people to look at.
struct Shelf {
    // Only x moves on when a widget is added; y stays, so each row needs a Shelf of its own.
    Vec2 next{20, 20};
    float gap;
    explicit Shelf(float y, float gap = 14) : next{20, y}, gap(gap) {}
    template <class T>
    Ref<T> Add(const char* component) {
        Ref<T> made = dynamic_cast<T*>(Package::CreateObject("CommonTools", component).Get());
        EXPECT_TRUE(made) << component;
        // A missing component or one of another class has already failed the test; an empty widget
        // off the stage lets the caller's chained Init go on without a null reference.
        if (!made) return MakeRef<T>();
        Stage::Root()->AddChild(made);
        made->SetPosition(next);
        next.x += made->Width() + gap;
        return made;
    }
};

void ShowEveryState(const std::string& name, int width, int height) {
    LogCapture log;
    UIWorld world({}, width, height);
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture", "UIRes/SkillIcon",
                                "UIRes/PlayerHeadIcon", "UIRes/leaderCard"})
        UIPackages::Add(package);
    RegisterWidgets(*world.ui);
    Shelf items(20);
    for (int item : {15000000, 42000011, 20000001, 41003010, 41005010, 45002010, 43005012, 50001111}) {
        // The class of the icon follows from the item's type, so this goes around Shelf::Add, and
        // the row has to be moved on by hand, 112 for each icon.
        Ref<IconBase> icon = IconBase::Create(ItemSetMsgCtrl::GetItemType(item));
        ASSERT_TRUE(icon) << item;
        Stage::Root()->AddChild(icon);
        icon->SetPosition(items.next);
        items.next.x += 112;
        icon->Init(item, 12, true, true);
    }
    Shelf progress(140);
    // Against a need of 5 this covers too few (3 and 4) and exactly enough (5).
    for (auto [item, have] : {std::pair{42000011, 3}, {42000012, 3}, {42000012, 5}, {41005010, 4}})
        progress.Add<ItemIcon>("ItemIcon")->Init(item, have, 5, true);
    progress.Add<ItemIcon>("ItemIcon")->Init(42000011, 7);

    Shelf heads(280);
    const auto& heroes = Tables::Get<HeroDataSet>();
    // Six heroes get stars 1 to 6, with the second argument at three times the star: 3 and 1 for
    // the first, up to 18 and 6 for the last.
    for (int star = 1; int hero : {3010, 4010, 5010, 5011, 6010, 7010}) {
        heads.Add<HeroHead>("HeroHead")->Init(heroes.heroMainlist.Find(hero), star * 3, star);
        ++star;
    }
    GameMessage::HeroInfo info;
    info.set_guid(1);
    info.set_config_id(5010);
    info.set_level(10);
    info.set_star_level(1);
    Ref<NormalHero> sylva = new NormalHero(info);
    auto develop = heads.Add<HeroDevelopHead>("HeroDevelopHead");
    develop->Init(sylva, true);
    develop->SetHeadSelec(true);
    heads.Add<HeroHead>("HeroHead")->Init(nullptr);
    heads.Add<HeroIcon>("HeroIcon")->Init(sylva);

    Shelf equipment(400);
    // Integer division gives level 0 star 1 and quality 1, level 9 star 4 and quality 2, level 15
    // star 6 and quality 4. The guid is level + 1, which keeps it distinct and above 0.
    for (int level : {0, 9, 15}) {
        GameMessage::equipInfo piece;
        piece.set_id(50001111);
        piece.set_guid(level + 1);
        piece.set_level(level);
        piece.set_star(level / 3 + 1);
        piece.set_quality(level / 5 + 1);
        equipment.Add<EquipItem>("EquipItem")->Init(new ServerEquipData(piece));
    }
    equipment.Add<EquipItem>("EquipItem")->Init(ServerEquipData::Material(52000000));
    equipment.Add<EquipItem>("EquipItem")->Init(nullptr);
    for (int skill : {5010101, 5010203, 5010401}) equipment.Add<SkillIcon>("SkillIcon")->Init(FindSkill(skill), skill % 100);

    Shelf bars(520);
    auto bar = bars.Add<ResourceBar>("ResourceBar");
    for (int item : {12000000, 15000000, 13000000}) bar->Add(item);
    bars.Add<ResourcesComponent>("ResourcesComponent")->Init(15000000, 1200, true);
    world.player.Wait(0.1f);
    world.player.Picture("widgets-" + name + "-1");
    // The second page starts at the top again, so the first has to leave the stage; its picture is
    // already taken.
    Stage::Root()->RemoveChildren(0, -1, true);

    // Heads of all units, with what is left of their hit points.
    Shelf units(20);
    const HeroMainTableData* kael = heroes.heroMainlist.Find(7010);
    // A copy, since enemyType is changed below and the table's own record is used unchanged for
    // the next head.
    EnemyPropertyData boss = Tables::Get<LevelDataSet>().enemyPropertyList.front();
    boss.enemyType = 1;
    units.Add<MonsterHead>("MonsterHead")->Init(kael, &boss);
    units.Add<MonsterHead>("MonsterHead")->Init(kael, &Tables::Get<LevelDataSet>().enemyPropertyList.front(), 0, 25);
    Ref<GodBeast> ash = new GodBeast(Beast(2010, 3));
    Ref<LeaderHero> mira = new LeaderHero(Leader(1010, 4));
    units.Add<GodbeastHead>("GodbeastHead")->Init(ash);
    units.Add<GodbeastHead>("GodbeastHead")->Init(*ash->heroMain);
    units.Add<LeaderHead>("LeaderHead")->Init(mira);
    units.Add<GodbeastHead>("GodbeastBigHead")->Init(ash, HeadPicture::Big);
    units.Add<LeaderHead>("LeaderHeadBigHead")->Init(mira, HeadPicture::Card);
    GameMessage::GodBeastInfo tired = Beast(2010, 3);
    tired.mutable_attr()->set_inithp(-1);
    units.Add<GodbeastHead>("GodbeastBigHead")->InitNoRecovery(new GodBeast(tired), CarriedHp::Expedition, HeadPicture::Big);
    Shelf wounded(250);
    // The saved hit points decide what the head shows: 0 counts as unhurt and gives 155, 60 is
    // shown as it is, and -1 means dead with an empty bar.
    for (int hp : {0, 60, -1}) {
        GameMessage::HeroInfo wound = Hero(5010, 9);
        wound.mutable_attr()->set_inithp(hp);
        // Differs from each expedition value, so a head that read the wrong field would show 30.
        wound.mutable_attr()->set_inithp_secretarea(30);
        Ref<NormalHero> hero = new NormalHero(wound);
        auto head = wounded.Add<HeroHead_Expedition>("HeroHead_Expedition");
        head->Init(hero, CarriedHp::Expedition);
        EXPECT_EQ(head->HeroIsDead(), hp < 0);
        EXPECT_EQ(head->Get<ProgressBar>("hpProgress")->Value(), hp < 0 ? 0 : hp ? hp : 155);
        // Another one elsewhere changes nothing here.
        wounded.Add<HeroHead_Expedition>("HeroHead_Expedition")->Init(hero, CarriedHp::SecretArea);
    }
    wounded.Add<MonsterHead_Expedition>("MonsterHead_Expedition")->Init(kael, &boss, -1, -1, -1);
    wounded.Add<GodbeastHead_Expedition>("GodbeastHead_Expedition")->Init(ash, CarriedHp::Expedition);
    wounded.Add<LeaderHead_Expedition>("LeaderHead_Expedition")->Init(mira, CarriedHp::Expedition);
    Shelf others(390);
    others.Add<IconPlayerHead>("PlayerHeadIcon")
        ->Init(Tables::Get<PlayerHeadDataSet>().playerHeadList.front().id, 12, Tables::Get<PlayerHeadDataSet>().playerFrameList.front().id);
    for (int item : {42000011, 40005010, 41005010}) others.Add<CommonIcon>("CommonIcon")->Init(item, 3, true, true);
    auto buff = others.Add<IconBuff>("BuffIcon");
    buff->Init(Tables::Get<DropBuffDataSet>().DropBuffConfigList.front().id, 1, false, true);
    auto skill = others.Add<SkillIconWithLv>("SkillIcon_Lv");
    skill->Init(FindSkill(5010101), "∞");
    auto line = others.Add<PropertyItem>("PropertyItem");
    // Two calls on the same widget, so the second also checks that a new Init replaces the old
    // text: first a percentage with a plus sign, then a plain number.
    line->Init(1, 1, 5);
    EXPECT_EQ(line->Get("value")->Text(), "+5%");
    line->Init(1, 2, 120, false);
    EXPECT_EQ(line->Get("value")->Text(), "120");
    world.player.Wait(0.1f);
    world.player.Picture("widgets-" + name + "-2");
    // Read at the end, so that what either page logged, from loading to drawing, fails the test.
    for (const std::string& problem : log.lines) ADD_FAILURE() << problem;
}

TEST(Widgets, ShowEveryState) {
    ShowEveryState("16-9", 1280, 720);
}
TEST(Widgets, ShowEveryStateOnNarrowScreens) {
    ShowEveryState("4-3", 1280, 960);
}
TEST(Widgets, ShowEveryStateOnWideScreens) {
    ShowEveryState("20-9", 1600, 720);
}

}  // namespace
}  // namespace Orvane

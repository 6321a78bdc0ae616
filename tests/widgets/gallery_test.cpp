#include <gtest/gtest.h>

#include "data/equip/server_equip_data.h"
#include "data/hero/hero_tables.h"
#include "data/skill/skill_table.h"
#include "protocol/shared.pb.h"
#include "support/log_capture.h"
#include "support/ui_world.h"
#include "widgets/equip_item.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"
#include "widgets/tips.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

/// Puts widgets side by side, for people to look at.
struct Shelf {
    Vec2 next{20, 20};
    float gap;
    explicit Shelf(float y, float gap = 14) : next{20, y}, gap(gap) {}
    template <class T>
    Ref<T> Add(const char* component) {
        Ref<T> made = dynamic_cast<T*>(Package::CreateObject("CommonTools", component).Get());
        EXPECT_TRUE(made) << component;
        if (!made) return MakeRef<T>();
        Stage::Root()->AddChild(made);
        made->SetPosition(next);
        next.x += made->Width() + gap;
        return made;
    }
};

TEST(Widgets, ShowEveryState) {
    LogCapture log;
    UIWorld world;
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture", "UIRes/SkillIcon"}) UIPackages::Add(package);
    RegisterWidgets();
    Shelf items(20);
    for (int item : {15000000, 42000011, 20000001, 41003010, 41005010, 45002010, 43005012, 50001111}) {
        Ref<IconBase> icon = IconBase::Create(ItemSetMsgCtrl::GetItemType(item));
        ASSERT_TRUE(icon) << item;
        Stage::Root()->AddChild(icon);
        icon->SetPosition(items.next);
        items.next.x += 112;
        icon->Init(item, 12, true, true);
    }
    Shelf progress(140);
    for (auto [item, have] : {std::pair{42000011, 3}, {42000012, 3}, {42000012, 5}, {41005010, 4}}) progress.Add<ItemIcon>("ItemIcon")->Init(item, have, 5, true);
    progress.Add<ItemIcon>("ItemIcon")->Init(42000011, 7);

    Shelf heads(280);
    const auto& heroes = Tables::Get<HeroDataSet>();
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
    world.player.Picture("widgets-1");
    Tips::ShowItem(42000011);
    world.player.Wait(0.1f);
    world.player.Picture("widgets-2-tip");
    EXPECT_TRUE(Tips::Close());
    EXPECT_FALSE(Tips::Close());
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

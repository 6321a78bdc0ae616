#include "widgets/widgets.h"

#include "toolkit/package.h"
#include "widgets/equip_item.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {

void RegisterWidgets() {
    Package::Bind<IconItem>("ui://CommonTools/ItemIcon2");
    Package::Bind<IconHeroCard>("ui://CommonTools/HeroCardIcon");
    Package::Bind<IconHeroPieceBeast>("ui://CommonTools/PieceIcon");
    Package::Bind<IconFashion>("ui://CommonTools/FashionIcon");
    Package::Bind<IconEquipCard>("ui://CommonTools/EquipCardIcon");
    Package::Bind<ItemIcon>("ui://CommonTools/ItemIcon");
    Package::Bind<CommonItemList>("ui://CommonTools/CommonItemList");
    Package::Bind<HeroHead>("ui://CommonTools/HeroHead");
    Package::Bind<HeroDevelopHead>("ui://CommonTools/HeroDevelopHead");
    Package::Bind<HeroIcon>("ui://CommonTools/HeroIcon");
    Package::Bind<SkillIcon>("ui://CommonTools/SkillIcon");
    Package::Bind<EquipItem>("ui://CommonTools/EquipItem");
    Package::Bind<ResourceBar>("ui://CommonTools/ResourceBar");
    Package::Bind<ResAddComponent>("ui://CommonTools/ResAddComponent");
    Package::Bind<ResourcesComponent>("ui://CommonTools/ResourcesComponent");
}

}  // namespace Orvane

/*
 * Ties the components of the UI packages to the C++ classes that drive them, and registers the
 * windows that belong to the shared widgets. Nearly all of it is one list of bindings, each made
 * from a class, component names and a package. A binding counts for one package only, so a
 * component that exists in several packages has a line or a loop pass for each of them.
 */
#include "widgets/widgets.h"

#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/battle_item_box.h"
#include "widgets/beast_heads.h"
#include "widgets/carried_heads.h"
#include "widgets/chat_strip.h"
#include "widgets/count_down_component.h"
#include "widgets/danmu.h"
#include "widgets/drop_buffs.h"
#include "widgets/equip_bag.h"
#include "widgets/equip_item.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/equip_tips.h"
#include "widgets/guide_bubble.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_tips.h"
#include "widgets/hero_warnings.h"
#include "widgets/item_icons.h"
#include "widgets/leader_heads.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/lineup.h"
#include "widgets/monster_heads.h"
#include "widgets/player_head.h"
#include "widgets/property_item.h"
#include "widgets/resource_bar.h"
#include "widgets/reward_windows.h"
#include "widgets/room_players.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/suits.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

template <class T>
void Bind(std::initializer_list<const char*> components, const std::string& package = "CommonTools") {
    for (const char* component : components) Package::Bind<T>("ui://" + package + "/" + component);
}

}  // namespace

void RegisterWidgets(UIManager& ui) {
    // A window is registered under its page and not under a component address, so it goes to the
    // UI manager instead of through Bind.
    ui.Register<GuideBubbleWindow>(EnforceWindowPage::GuideBubbleWindow);
    Bind<IconItem>({"ItemIcon2"});
    Bind<IconHeroCard>({"HeroCardIcon"});
    Bind<IconHeroPieceBeast>({"PieceIcon"});
    Bind<IconFashion>({"FashionIcon"});
    Bind<IconEquipCard>({"EquipCardIcon"});
    Bind<IconBuff>({"BuffIcon"});
    Bind<ItemIcon>({"ItemIcon"});
    Bind<CommonIcon>({"CommonIcon"});
    Bind<CommonItemList>({"CommonItemList"});
    Bind<HeroHead>({"HeroHead"});
    // The same class is bound twice because the component exists in two packages; the default
    // package covers only the first of them.
    Bind<HeroDevelopHead>({"HeroDevelopHead"});
    Bind<HeroDevelopHead>({"HeroDevelopHead"}, "HeroDevelopWindow");
    Bind<HeroIcon>({"HeroIcon"});
    Bind<HeroIcon>({"HeroIcon"}, "EquipmentWindow");
    Bind<HeroInfoUI>({"HerorInfo"});
    Bind<HeroSuitProperty>({"SuitProperty"});
    // Both sizes share one class, so its code has to cope with the children of either component.
    Bind<GodbeastHead>({"GodbeastHead", "GodbeastBigHead"});
    Bind<GodbeastHead>({"GodbeastBigHead"}, "BattleUI");
    Bind<GodbeastIconUI>({"GodbeastIcon"});
    Bind<GodbeastInfoUI>({"GodbeastInfo"});
    Bind<LeaderHead>({"LeaderHead", "LeaderHeadBigHead"});
    Bind<LeaderIcon>({"LeaderIcon"});
    Bind<LeaderInfoUI>({"LeaderInfo"});
    Bind<MonsterHead>({"MonsterHead"});
    Bind<MonsterInfoUI>({"MonsterInfo"});
    Bind<SkillIcon>({"SkillIcon"});
    Bind<SkillIconWithLv>({"SkillIcon_Lv"});
    Bind<SkillTipTpye1>({"SkillTipTpye1"});
    Bind<SkillInfoUI>({"SkillInfo"});
    Bind<SkillInfoContrastUI>({"SkillInfoContrast"});
    Bind<LeaderSkillInfoUI>({"LeaderSkillInfo"});
    Bind<EquipItem>({"EquipItem"});
    // Naming a package replaces the default one. The equipment components from here on are
    // therefore bound only in the windows named, and not in CommonTools.
    Bind<EquipBag>({"EquipBag"}, "EquipmentWindow");
    Bind<EquipBag>({"EquipBag"}, "HeroDevelopWindow");
    Bind<EquipSellBag>({"SellBag"}, "EquipmentWindow");
    Bind<EquipSellBag>({"SellBag"}, "HeroDevelopWindow");
    Bind<PropertyItemLevel>({"PropertyItemLevel"}, "EquipmentWindow");
    Bind<EquipTip>({"EquipTip"}, "EquipmentWindow");
    Bind<EquipSuitItem>({"SuitItem"}, "EquipmentWindow");
    Bind<EquipSuitItem>({"SuitItem"}, "HeroDevelopWindow");
    Bind<EquipSuitProperty>({"EquipSuitProperty"}, "EquipmentWindow");
    Bind<SuitDetail>({"SuitDetail"}, "EquipmentWindow");
    // Five components run on one class; a change to it reaches all of them.
    Bind<PropertyItem>({"PropertyItem", "PropertyItem2", "PropertyItem3", "PropertyItem4", "PropertyComponent"});
    // Three packages with four heads each make twelve bindings. A further package with these heads
    // needs only its name in this list.
    for (const char* package : {"CommonTools", "ExpeditionWindow", "SecretAreaWindow"}) {
        Bind<HeroHead_Expedition>({"HeroHead_Expedition"}, package);
        Bind<GodbeastHead_Expedition>({"GodbeastHead_Expedition"}, package);
        Bind<LeaderHead_Expedition>({"LeaderHead_Expedition"}, package);
        Bind<MonsterHead_Expedition>({"MonsterHead_Expedition"}, package);
    }
    for (const char* package : {"BattleUI", "SecretAreaWindow"}) Bind<BattleItemBox>({"BattleItemBox"}, package);
    Bind<BuffItemList>({"CmptUpList"});
    Bind<BuffUpInfo>({"CmptUpInfo", "CmptTime"});
    Bind<CountDownComponent>({"CountDownComponent"});
    Bind<IconPlayerHead>({"PlayerHeadIcon"});
    Bind<DefenceHeroList>({"DefenseList", "DefenseBlock"});
    // The default package is listed too, since passing a package leaves no room for the default.
    for (const char* package : {"PreRoom", "CommonTools", "MultiTeamSelectionWindow", "SecretAreaWindow", "TeamMemberWindow"})
        Bind<PreRoomPlayerIcon>({"PreRoomPlayerIcon"}, package);
    Bind<ResourceBar>({"ResourceBar"});
    Bind<ChatCityComponent>({"ChatCityComponent"}, "ChatWindow");
    Bind<ResAddComponent>({"ResAddComponent"});
    Bind<ResourcesComponent>({"ResourcesComponent"});
    // These three register what is theirs with the same manager, so their windows don't appear in
    // this list.
    Tips::Register(ui);
    Rewards::Register(ui);
    HeroWarnings::Register(ui);
    ui.Register<DanmuWindow>(EnforceWindowPage::DanmuWindow);
}

}  // namespace Orvane

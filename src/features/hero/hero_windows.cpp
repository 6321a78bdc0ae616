/*
 * Ties eight window classes for raising heroes to the ids by which the UI manager knows them, and
 * a list head to its element in the develop window's package. Three ids are of WindowPage and five
 * of EnforceWindowPage, the family that SynthesisWindow also returns from SelfPage, so both places
 * must agree.
 */
#include "hero/hero_windows.h"

#include "hero/awake_windows.h"
#include "hero/equip_levelup_window.h"
#include "hero/equip_strengthen_window.h"
#include "hero/equipment_window.h"
#include "hero/hero_develop_window.h"
#include "hero/synthesis_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"

namespace Orvane {

void RegisterHeroWindows(UIManager& ui) {
    Package::Bind<HeroDevelopHead>("ui://HeroDevelopWindow/ListHead");
    ui.Register<HeroDevelopWindow>(WindowPage::HeroDevelopWindow);
    ui.Register<EquipmentStrengthenWindow>(WindowPage::EquipmentStrengthenWindow);
    ui.Register<EquipmentWindow>(WindowPage::EquipmentWindow);
    ui.Register<EquipLevelupWindow>(EnforceWindowPage::EquipLevelupWindow);
    ui.Register<SynthesisWindow>(EnforceWindowPage::SynthesisWindow);
    ui.Register<AwakeShowWindow>(EnforceWindowPage::AwakeShowWindow);
    ui.Register<AwakeFashionShowWindow>(EnforceWindowPage::AwakeFashionShowWindow);
    ui.Register<AwakePromptShowWindow>(EnforceWindowPage::AwakePromptShowWindow);
}

}  // namespace Orvane

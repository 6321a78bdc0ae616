/*
 * Fills the two cards that show a blessing: ItemBless with its picture and level, and
 * CmptBlessSelect with a hero, the text and an ItemBless inside. Both take the level from the last
 * two digits of the skill id and compare it with the highest level in the skill catalog.
 */
#include "secret_area/bless_cards.h"

#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"
#include "widgets/hero_heads.h"
#include "widgets/words.h"

namespace Orvane {

bool IsHighestBlessing(int skill) {
    const SkillCatalogTableData* row = Tables::Get<SkillDataSet>().skillCatalogList.Find(SkillGroup(skill));
    // For skill 120305 the level is 5, which is the highest if the catalog row has maxLevel 5. A
    // skill without a row never counts as highest.
    return row && BlessingLevel(skill) == row->maxLevel;
}

Ref<ItemBless> ItemBless::Create() {
    // The cast gives null unless the class was bound to this package item, as
    // RegisterChamberWindows does.
    return dynamic_cast<ItemBless*>(Package::CreateObject("CommonTools", "ItemBless").Get());
}

void ItemBless::Init(int id) {
    const ISkill* skill = FindSkill(id);
    if (!skill) return;
    Get("iconBless")->SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
    Get("textLevel")->SetText(" + " + std::to_string(BlessingLevel(id)));
    GetController("state")->SetPage(IsHighestBlessing(id) ? "max" : "normal");
}

Ref<CmptBlessSelect> CmptBlessSelect::Create() {
    return dynamic_cast<CmptBlessSelect*>(Package::CreateObject("SecretAreaWindow", "CmptBlessSelect").Get());
}

void CmptBlessSelect::Init(int skill, int64_t newHero) {
    hero = newHero;
    isLimitLV = IsHighestBlessing(skill);
    SetEnabled(hero >= 1);
    // The hero is tested first: hero 0 gives "nohero" whatever the skill, hero 5 with skill 0
    // gives "notHave". IsHave reads this page back, so renaming "have" breaks it.
    GetController("state")->SetPage(hero < 1 ? "nohero" : skill < 1 ? "notHave" : "have");
    if (hero < 1) return;
    if (Ref<NormalHero> unit = ServerData<ServerHeroData>().GetNormalHero(hero)) Get<HeroHead>("heroHead")->Init(unit);
    const ISkill* blessing = FindSkill(skill);
    if (!blessing) return;
    Get("textBlessDes")->SetText(Describe(blessing->GetDes()));
    Get<ItemBless>("itemBless")->Init(skill);
}

void CmptBlessSelect::ShowEffect() {
    if (auto light = FindTransition("equip")) light->Play();
}

}  // namespace Orvane

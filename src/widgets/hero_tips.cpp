#include "widgets/hero_tips.h"

#include "data/equip/equip_tables.h"
#include "data/equip/server_equip_data.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/item/client_item_data.h"
#include "data/skill/skill_table.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/item_tips.h"
#include "widgets/property_item.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/suits.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

void AddSkill(List& list, const ISkill* skill, int level, bool withLevels) {
    auto* icon = skill ? dynamic_cast<SkillIcon*>(list.AddItemFromPool().Get()) : nullptr;
    if (!icon) return;
    icon->Init(skill, level);
    icon->SetClick([icon, withLevels](EventContext&) {
        if (withLevels) icon->ShowSkillMsgTip();
        else icon->ShowSkillTip();
    });
}

}  // namespace

void HeroInfoUI::Show(const NormalHero& hero, Object& from, bool isSimple) {
    if (Ref<HeroInfoUI> tip = hero.heroMain ? Create() : nullptr) {
        tip->Init(hero, isSimple);
        tip->ShowOver(from);
    }
}

void HeroInfoUI::Init(const NormalHero& hero, bool isSimple) {
    if (!hero.heroMain) return;
    Get<HeroHead>("heroHead")->Init(const_cast<NormalHero*>(&hero));
    ShowQuality(*this, *hero.heroMain);
    Get("name")->SetText(Describe(hero.heroMain->name));
    GetController("tips")->SetIndex(isSimple);
    ShowAttributes(*Get<List>("basicPropertyList"), *Get<List>("otherPropertyList"), hero.Attr());
    ShowSkills(hero);
    ShowEquipment(hero);
    ShowSuits(hero, isSimple);
}

void HeroInfoUI::ShowSkills(const NormalHero& hero) {
    Ref<List> list = Get<List>("sklillList");
    list->RemoveChildrenToPool();
    for (int skill : hero.GetSkillIdList()) AddSkill(*list, FindSkill(skill), skill % 100, true);
}

void HeroInfoUI::ShowEquipment(const NormalHero& hero) {
    // Six pieces of armour, then the accessory.
    for (int slot = 0; slot < 7; ++slot) {
        Ref<EquipItem> item = Get<EquipItem>("equipmentColumn" + std::to_string(slot));
        Ref<ServerEquipData> piece = hero.GetEquip(slot / 6 + 1, slot % 6 + 1);
        item->Init(piece);
        item->On(UIEvent::Click).Clear();
        if (piece)
            item->SetClick([button = item.Get(), piece](EventContext&) {
                UIManager::Instance()->OpenEnforceWindow(
                    EnforceWindowPage::EquipTipWindow,
                    std::make_shared<EquipTipWindowArgs>(piece, nullptr, EquipMenu::Information, button));
            });
    }
    Ref<ServerEquipData> accessory = hero.GetAccessory(1);
    const EquipMainData* main = accessory ? accessory->mainData : nullptr;
    Get("heroname")->SetText(main ? Describe(main->accessory_heroname) : "");
    Get("effect")->SetText(main ? Describe(main->accessory_talentDes) : "");
}

void HeroInfoUI::ShowSuits(const NormalHero& hero, bool isSimple) {
    Ref<List> list = Get<List>("suitPropertyList");
    list->RemoveChildrenToPool();
    auto add = [&](int suit, int times) {
        const EquipSuitData* row = Tables::Get<EquipDataSet>().equipSuitList.Find(suit);
        for (; row && times > 0; --times)
            if (auto* line = dynamic_cast<HeroSuitProperty*>(list->AddItemFromPool().Get())) line->Init(*row);
    };
    if (isSimple) {
        for (const auto& suit : hero.Info().suit_info()) add(suit.id(), 1);
    } else {
        for (auto [suit, times] : hero.GetAllSuitEffect()) add(suit, times);
    }
}

void HeroInfoUI::OnClose() {
    SkillTipTpye1::OnHideTip();
    SkillInfoUI::OnHideTip();
}

void TipHeroAndCardWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    AddPackage("UIRes/SkillIcon");
    BuildTip("UIRes/CommonTools", "HeroCardInfo");
}

void TipHeroAndCardWindow::SetData(EventArgs* args) {
    auto* given = As<ItemTipArgs>(args);
    if (!given || !given->itemData) return;
    const ClientItemData& item = *given->itemData;
    Get<IconHeroCard>("monsterHead")->Init(given->itemData, true, false);
    const auto& tables = Tables::Get<HeroDataSet>();
    auto* owned = dynamic_cast<const HeroItemData*>(&item);
    const HeroCardTableData* card = owned ? nullptr : tables.heroCardlist.Find(item.GetItemId());
    int id = owned ? owned->heroInfo->config_id() : card ? card->heroID : 0;
    const HeroMainTableData* hero = tables.heroMainlist.Find(id);
    Get("name")->SetText(hero ? Describe(hero->name) : "");

    Ref<List> attributes = Get<List>("basicPropertyList"), skills = Get<List>("skillList");
    attributes->RemoveChildrenToPool();
    skills->RemoveChildrenToPool();
    if (const HeroPropertyTableData* row = tables.GetHeroPropertyData(id, item.GetStarLevel(), item.GetLevel()))
        for (int place = 1; place <= 5; ++place) {
            int attribute = PropertyManageCtrl::AttributeAt(place);
            std::string value = std::to_string(row->AttrList()[static_cast<size_t>(attribute)]);
            AddProperty(*attributes, PropertyManageCtrl::GetName(attribute), attribute == GameMessage::ATE_CRIRATE ? value + "%" : value);
        }
    if (!hero) return;
    for (int group : hero->Skills()) AddSkill(*skills, FindSkill(SkillId(group, 1)), 0, false);
}

}  // namespace Orvane

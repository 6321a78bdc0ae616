/*
 * Fills two tips about heroes. HeroInfoUI reads an existing unit and shows its attributes, skills,
 * worn equipment and suits, while TipHeroAndCardWindow works out which hero an item stands for and
 * takes the numbers from tables. Both use ShowSkills, once with levels and once without.
 * HeroInfoUI::Show fills the tip before it places it, and OnClose also hides the skill tips that
 * its icons can open.
 */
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

// With levels, the last two digits of the id go to the icon as the level: 1203 gives 3. Without
// them the icon gets 0, and a click opens the other kind of skill tip.
void ShowSkills(List& list, const std::vector<int>& skills, bool withLevels) {
    list.Fill(skills, [withLevels](SkillIcon& icon, int id) {
        const ISkill* skill = FindSkill(id);
        if (!skill) return false;
        icon.Init(skill, withLevels ? id % 100 : 0);
        icon.SetClick([&icon, withLevels](EventContext&) { withLevels ? icon.ShowSkillMsgTip() : icon.ShowSkillTip(); });
        return true;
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
    // The head takes a Ref to a non-const hero and keeps it; the cast only serves that signature.
    Get<HeroHead>("heroHead")->Init(const_cast<NormalHero*>(&hero));
    ShowQuality(*this, *hero.heroMain);
    Get("name")->SetText(Describe(hero.heroMain->name));
    GetController("tips")->SetIndex(isSimple);
    ShowAttributes(*Get<List>("basicPropertyList"), *Get<List>("otherPropertyList"), hero.Attr());
    ShowSkills(*Get<List>("sklillList"), hero.GetSkillIdList(), true);
    ShowEquipment(hero);
    ShowSuits(hero, isSimple);
}

void HeroInfoUI::ShowEquipment(const NormalHero& hero) {
    // Six pieces of armour, then the accessory.
    for (int slot = 0; slot < 7; ++slot) {
        Ref<EquipItem> item = Get<EquipItem>("equipmentColumn" + std::to_string(slot));
        // Turns the running slot into a type and a part, both counted from 1: slots 0 to 5 ask for
        // (1, 1) to (1, 6), and slot 6 asks for (2, 1).
        Ref<ServerEquipData> piece = hero.GetEquip(slot / 6 + 1, slot % 6 + 1);
        item->Init(piece);
        // Handlers from an earlier filling must go first, or a slot that is empty now would still
        // open the former piece.
        item->On(UIEvent::Click).Clear();
        if (piece)
            item->SetClick([button = item.Get(), piece](EventContext&) {
                // The handler holds its own Ref to the piece, so the window gets the one that was
                // shown even if the hero has changed equipment since.
                UIManager::Instance()->OpenEnforceWindow(
                    EnforceWindowPage::EquipTipWindow,
                    std::make_shared<EquipTipWindowArgs>(piece, nullptr, EquipMenu::Information, button));
            });
    }
    // The two texts belong to the accessory alone and are emptied when there is none or its table
    // row is missing.
    Ref<ServerEquipData> accessory = hero.GetAccessory(1);
    const EquipMainData* main = accessory ? accessory->mainData : nullptr;
    Get("heroname")->SetText(main ? Describe(main->accessory_heroname) : "");
    Get("effect")->SetText(main ? Describe(main->accessory_talentDes) : "");
}

void HeroInfoUI::ShowSuits(const NormalHero& hero, bool isSimple) {
    std::vector<int> suits;
    // The simple view takes the suits listed in the unit's record. The full view asks the unit for
    // its effects and repeats a suit as often as it counts: suit 3 with 2 times gives two lines.
    if (isSimple) {
        for (const auto& suit : hero.Info().suit_info()) suits.push_back(suit.id());
    } else {
        for (auto [suit, times] : hero.GetAllSuitEffect()) suits.insert(suits.end(), static_cast<size_t>(times), suit);
    }
    Get<List>("suitPropertyList")->Fill(suits, [](HeroSuitProperty& line, int suit) {
        const EquipSuitData* row = Tables::Get<EquipDataSet>().equipSuitList.Find(suit);
        if (row) line.Init(*row);
        return row != nullptr;
    });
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
    // An item that carries a hero record names the hero itself. Any other is looked up as a hero
    // card by its item id, and if that fails the id stays 0.
    auto* owned = dynamic_cast<const HeroItemData*>(&item);
    const HeroCardTableData* card = owned ? nullptr : tables.heroCardlist.Find(item.GetItemId());
    int id = owned ? owned->heroInfo->config_id() : card ? card->heroID : 0;
    const HeroMainTableData* hero = tables.heroMainlist.Find(id);
    Get("name")->SetText(hero ? Describe(hero->name) : "");

    std::vector<std::pair<std::string, std::string>> properties;
    // The row must match hero, star and level together; without one the attribute list is simply
    // empty.
    if (const HeroPropertyTableData* row = tables.GetHeroPropertyData(id, item.GetStarLevel(), item.GetLevel()))
        for (int place = 1; place <= 5; ++place) {
            // AttributeAt gives the attribute for each of the five places, and that same number is
            // the index into the row's values.
            int attribute = PropertyManageCtrl::AttributeAt(place);
            std::string value = std::to_string(row->AttrList()[static_cast<size_t>(attribute)]);
            // Only this attribute is written as a percentage: 15 becomes "15%".
            properties.emplace_back(PropertyManageCtrl::GetName(attribute), attribute == GameMessage::ATE_CRIRATE ? value + "%" : value);
        }
    ShowProperties(*Get<List>("basicPropertyList"), properties);
    std::vector<int> skills;
    // The table names skill groups, so the id is built for level 1 of each. Without a hero row the
    // loop runs over an empty container of the same type.
    for (int group : hero ? hero->Skills() : decltype(hero->Skills()){}) skills.push_back(SkillId(group, 1));
    ShowSkills(*Get<List>("skillList"), skills, false);
}

}  // namespace Orvane

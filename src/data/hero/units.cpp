/*
 * Answers for owned heroes, god beasts and leaders from a private copy of the server's last
 * record, joined with rows of the static tables. SetInfo swaps that copy as a whole and looks the
 * rows up again where needed, so a reference got from Attr() or Info() must not be kept across it.
 * The other setters change just the copy, and the next record overwrites what they wrote.
 * Questions about a hero's equipment go through Equips(), which builds its list anew on each call.
 */
#include "data/hero/units.h"

#include <algorithm>

#include "data/equip/equip_tables.h"
#include "data/equip/server_equip_data.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"

namespace Orvane {

const HeroMainTableData* HeroBase::Row(int id) {
    // A missing row is logged and handed on as null, so heroMain has to be checked before use.
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(id);
    if (!row) LogSystem::Error("cant not get herodata id= {0}", id);
    return row;
}

int64_t HeroBase::GetAnabasisInstanceHeroBlood() const {
    return Attr().inithp();
}
void HeroBase::SetAnabasisInstanceHeroBlood(int blood) {
    // The non-const Attr() is virtual and leads into the record of the actual unit, so one setter
    // serves heroes, beasts and leaders.
    Attr().set_inithp(blood);
}
int HeroBase::GetSecretAreaHeroBlood() const {
    return Attr().inithp_secretarea();
}
void HeroBase::SetSecretAreaHeroBlood(int blood) {
    Attr().set_inithp_secretarea(blood);
}

NormalHero::NormalHero(const GameMessage::HeroInfo& info, Whose whose) : whose(whose) {
    SetInfo(info);
}
// Defined here because the header only forward-declares the record, and unique_ptr needs the
// complete type to delete it.
NormalHero::~NormalHero() = default;

void NormalHero::SetInfo(const GameMessage::HeroInfo& newInfo) {
    // Has to be worked out before the record is replaced, or the ids would always match. On the
    // constructor's call there is no record yet, which counts as another hero. A mere level-up
    // keeps the row and skips the lookup.
    bool other = !info || info->config_id() != newInfo.config_id();
    info = std::make_unique<GameMessage::HeroInfo>(newInfo);
    if (other) heroMain = Row(info->config_id());
}

const HeroPropertyTableData* NormalHero::Property() const {
    // Looked up at each call, so the result follows a level that SetExpAndLv has just changed.
    return Tables::Get<HeroDataSet>().GetHeroPropertyData(info->config_id(), info->star_level(), info->level());
}
int NormalHero::GetBaseAttr(int attribute) const {
    const HeroPropertyTableData* row = Property();
    // Attributes run from 0 to 8; another number, or a missing row, gives 0.
    return row && attribute >= 0 && attribute <= 8 ? row->AttrList()[static_cast<size_t>(attribute)] : 0;
}

int NormalHero::GetConfigId() const {
    return info->config_id();
}
int64_t NormalHero::GetGUID() const {
    return info->guid();
}
int NormalHero::GetLevel() const {
    return info->level();
}
int NormalHero::GetStar() const {
    return info->star_level();
}
int64_t NormalHero::GetExp() const {
    return info->exp();
}
void NormalHero::SetExpAndLv(int lv, int64_t exp) {
    info->set_exp(exp);
    info->set_level(lv);
}
int NormalHero::GetFashionId() const {
    return info->fashion_id();
}
void NormalHero::SetFashionId(int fashionID) {
    info->set_fashion_id(fashionID);
}
const GameMessage::HeroAttr& NormalHero::Attr() const {
    return info->attr();
}
GameMessage::HeroAttr& NormalHero::Attr() {
    return *info->mutable_attr();
}
bool NormalHero::GetSecretAreaHeroIsExplore() const {
    return info->secretareaexpedition() == 1;
}

int NormalHero::SkillLevel(int slot) const {
    // The record may list fewer levels than there are slots. A slot past its end gives 0, which
    // SkillId turns into "no skill".
    return slot >= 0 && slot < info->skill_levels_size() ? info->skill_levels(slot) : 0;
}
int NormalHero::GetSkillIdByIndex(int index) const {
    // The table gives the group and the record the level: group 1203 at level 4 is skill 120304,
    // at level 0 it is 0.
    return heroMain && index >= 0 && index < 4 ? SkillId(heroMain->Skills()[static_cast<size_t>(index)], SkillLevel(index)) : 0;
}
std::vector<int> NormalHero::GetSkillIdList() const {
    std::vector<int> skills;
    // Slots without a skill are left out, so a place in this list isn't a slot. With levels 1, 0,
    // 2, 0 the skill of slot 2 stands at place 1; GetSkillIdByIndex(2) still finds it by slot.
    for (int slot = 0; slot < 4; ++slot)
        if (int skill = GetSkillIdByIndex(slot)) skills.push_back(skill);
    return skills;
}

bool NormalHero::IsAwake() const {
    return heroMain && heroMain->IsAwakened();
}
int NormalHero::AwakeTimes() const {
    return info->awaketimes();
}
bool NormalHero::IsLocked() const {
    return info->islock() == 1;
}
bool NormalHero::IsAssistHero() const {
    auto* hub = ServerDataManager::Instance();
    // Without the test for 0, a hero without a guid would match an assist hero of 0.
    return hub && GetGUID() != 0 && hub->playerData.AssistHero() == GetGUID();
}

std::vector<Ref<ServerEquipData>> NormalHero::Equips() const {
    std::vector<Ref<ServerEquipData>> worn;
    // Another player's pieces aren't looked for in the bag. They are made from the record on each
    // call, so two calls give different objects for the same piece.
    if (whose == Whose::Other) {
        for (const auto& piece : info->equiplist()) worn.push_back(new ServerEquipData(piece));
        return worn;
    }
    const auto& bag = ServerData<ServerBagData>();
    // Armour comes first, then accessories. A guid for which the bag returns nothing is skipped,
    // so the list may be shorter than the guids.
    for (const auto* guids : {&info->equip_armor(), &info->equip_accessory()})
        for (int64_t guid : *guids)
            if (Ref<ServerEquipData> piece = bag.GetEquip(guid)) worn.push_back(std::move(piece));
    return worn;
}

Ref<ServerEquipData> NormalHero::GetEquip(int type, int part) const {
    // The first match wins. The returned Ref keeps the piece alive after the temporary list is
    // gone.
    for (const Ref<ServerEquipData>& piece : Equips())
        if (piece->type == type && piece->part == part) return piece;
    return nullptr;
}

Ref<ServerEquipData> NormalHero::GetArmor(int part) const {
    return GetEquip(1, part);
}
Ref<ServerEquipData> NormalHero::GetAccessory(int part) const {
    return GetEquip(2, part);
}

bool NormalHero::HasEquip() const {
    return !Equips().empty();
}

bool NormalHero::ContainRareEquip() const {
    return std::ranges::any_of(Equips(), [](const Ref<ServerEquipData>& piece) { return piece->IsRare(); });
}

int NormalHero::GetSuitPartCount(int suitId) const {
    return static_cast<int>(
        std::ranges::count_if(Equips(), [&](const Ref<ServerEquipData>& piece) { return piece->type == 1 && piece->suitId == suitId; }));
}

std::map<int, int> NormalHero::GetAllSuitEffect() const {
    std::map<int, int> suits;
    // Counts armour by suit; accessories and pieces of suit 0 don't take part.
    for (const Ref<ServerEquipData>& piece : Equips())
        if (piece->type == 1 && piece->suitId) ++suits[piece->suitId];
    std::map<int, int> complete;
    for (auto [suit, pieces] : suits) {
        const EquipSuitData* row = Tables::Get<EquipDataSet>().equipSuitList.Find(suit);
        // Whole division counts complete sets: with suitnum1 at 2, five pieces give 2, and a
        // single piece gives no entry. The test for above 0 also keeps the division from failing.
        if (row && row->suitnum1 > 0 && pieces >= row->suitnum1) complete[suit] = pieces / row->suitnum1;
    }
    return complete;
}

int NormalHero::OrderAsc(const NormalHero& a, const NormalHero& b) {
    // A later key counts only when the earlier ones are equal: 5 stars at level 1 against 4 stars
    // at level 90 gives 1, so a comes after b.
    if (int stars = a.GetStar() - b.GetStar()) return stars;
    if (int levels = a.GetLevel() - b.GetLevel()) return levels;
    auto quality = [](const NormalHero& hero) { return hero.heroMain ? hero.heroMain->colorQuality : 0; };
    if (int difference = quality(a) - quality(b)) return difference;
    // Guids have 64 bits and their difference might not fit an int, so they are compared instead
    // of subtracted. Equal guids give 0.
    return a.GetGUID() < b.GetGUID() ? -1 : a.GetGUID() > b.GetGUID();
}

GodBeast::GodBeast(const GameMessage::GodBeastInfo& info) {
    SetInfo(info);
}
GodBeast::~GodBeast() = default;

void GodBeast::SetInfo(const GameMessage::GodBeastInfo& newInfo) {
    info = std::make_unique<GameMessage::GodBeastInfo>(newInfo);
    heroMain = Row(info->config_id());
    // Both rows are fetched for every record, and either can be missing without the other.
    godBeastMain = Tables::Get<GodbeastDataSet>().godbeastList.Find(info->config_id());
}
int GodBeast::GetConfigId() const {
    return info->config_id();
}
int64_t GodBeast::GetGUID() const {
    return info->guid();
}
int GodBeast::GetLevel() const {
    return info->level();
}
int GodBeast::GetFashionId() const {
    return info->fashion_id();
}
void GodBeast::SetFashionId(int fashionID) {
    info->set_fashion_id(fashionID);
}
const GameMessage::HeroAttr& GodBeast::Attr() const {
    return info->attr();
}
GameMessage::HeroAttr& GodBeast::Attr() {
    return *info->mutable_attr();
}
std::vector<int> GodBeast::GetSkillIdList() const {
    std::vector<int> skills;
    if (heroMain)
        for (int group : heroMain->Skills())
            if (int skill = SkillId(group, 1)) skills.push_back(skill);
    return skills;
}

// Doesn't go through SetInfo, which compares with an existing record. So the skills of the first
// record aren't taken for new ones.
LeaderHero::LeaderHero(const GameMessage::LeaderInfo& first) : info(std::make_unique<GameMessage::LeaderInfo>(first)) {
    heroMain = Row(info->config_id());
}
LeaderHero::~LeaderHero() = default;

void LeaderHero::SetInfo(const GameMessage::LeaderInfo& newInfo) {
    // Runs while the old record is still there to compare with. If 11 and 12 were known and 11,
    // 12, 13 arrive, 13 is added, unless it is waiting already. A list that hasn't grown adds
    // nothing.
    if (newInfo.skilllist_size() > info->skilllist_size())
        for (int skill : newInfo.skilllist())
            if (std::ranges::find(info->skilllist(), skill) == info->skilllist().end() &&
                std::ranges::find(changSkillList, skill) == changSkillList.end())
                changSkillList.push_back(skill);
    info = std::make_unique<GameMessage::LeaderInfo>(newInfo);
    heroMain = Row(info->config_id());
}
bool LeaderHero::IsMain() const {
    return info->ismain() == 1;
}
int LeaderHero::GetConfigId() const {
    return info->config_id();
}
int64_t LeaderHero::GetGUID() const {
    return info->guid();
}
int LeaderHero::GetLevel() const {
    return info->level();
}
int64_t LeaderHero::GetExp() const {
    return info->exp();
}
void LeaderHero::SetExpAndLv(int lv, int64_t exp) {
    info->set_exp(exp);
    info->set_level(lv);
}
int LeaderHero::GetFashionId() const {
    return info->fashion_id();
}
void LeaderHero::SetFashionId(int fashionID) {
    info->set_fashion_id(fashionID);
}
const GameMessage::HeroAttr& LeaderHero::Attr() const {
    return info->attr();
}
GameMessage::HeroAttr& LeaderHero::Attr() {
    return *info->mutable_attr();
}
std::vector<int> LeaderHero::GetSkillIdList() const {
    // Empty slots stay in as 0, unlike in a hero's list, so here a place in the list is the slot.
    return {info->skills().begin(), info->skills().end()};
}
int LeaderHero::GetSkillIdByIndex(int index) const {
    return index >= 0 && index < info->skills_size() ? info->skills(index) : 0;
}

}  // namespace Orvane

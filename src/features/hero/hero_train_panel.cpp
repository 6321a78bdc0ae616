#include "hero/hero_train_panel.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "data/team/server_team_data.h"
#include "hero/hero_develop_window.h"
#include "hero/hero_list_panel.h"
#include "hero/limits.h"
#include "protocol/shared.pb.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_warnings.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr int skillHelper = 2, expHelper = 3, bigExpHelper = 4;  // what heroes of a special kind are for
constexpr const char *wrongFood = "HERO_RIGHT_MATERIAL", *tooLittleFood = "INSUFFICIENT_MATERIAL";

const HeroDataSet& Data() {
    return Tables::Get<HeroDataSet>();
}
int Special(const NormalHero& hero) {
    return hero.heroMain ? hero.heroMain->specialHerotype : 0;
}
void Warn(const std::string& key) {
    UIManager::Instance()->ShowPopWarningByIndex(key);
}
int64_t Gold() {
    return ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId);
}
std::string FoodForStar(const NormalHero& hero) {
    int star = hero.GetStar();  // how many, of which star, and for whom
    return LocalizedDataTool::GetStringWithFormat("HERO_EVOLUTION_PROMPT", star, star, star);
}
std::string Slot(const char* name, size_t place) {
    return name + std::to_string(place + 1);
}

}  // namespace

HeroTrainPanel::HeroTrainPanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> promotion, Ref<Component> skillUp)
    : DevelopPanel(frame, std::move(pane)), results(std::move(promotion), std::move(skillUp), frame.EffectPlace()) {
    OnTap(Get("HeroHead"), "OnClickHeadHero", [this] { SetHead(nullptr); });
    for (size_t place = 0; place < places; ++place)
        OnTap(Get(Slot("material", place)), "OnClickDevelopeHero", [this, place] { OnPlace(place); });
    OnTap(Get("btnUpgradePage"), "SlectQuickUp", [this] { OnPage(Page::Upgrade); });
    OnTap(Get("btnEvolutionPage"), "SelectQuickStar", [this] { OnPage(Page::Evolution); });
    OnTap(Get("btnSkillPage"), "SelectQuickSkill", [this] { OnPage(Page::Skill); });
    OnTap(Get("heroLvUpButton"), "OnClickHeroLvUpButton", [this] { OnTrain(); });
    OnTap(Get("heroStarUpButton"), "OnClickHeroStarUpButton", [this] { OnStarUp(); });
}

void HeroTrainPanel::Open() {
    Ref<NormalHero> hero = frame.Hero();
    head = hero && Special(*hero) != skillHelper ? hero->GetGUID() : 0;
    Choose(BestPage());
    frame.Heroes().ScrollTo(head);
}

void HeroTrainPanel::Close() {
    results.Drop();
    asked = {};
    head = 0;
    materials = {};
    frame.Heroes().Offer(nullptr);
}

Ref<NormalHero> HeroTrainPanel::Head() const {
    return ServerData<ServerHeroData>().GetNormalHero(head);
}

HeroTrainPanel::Heroes HeroTrainPanel::Materials() const {
    Heroes chosen;
    for (int64_t guid : materials)
        if (Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(guid)) chosen.push_back(hero);
    return chosen;
}

bool HeroTrainPanel::IsMaterial(const NormalHero& hero) const {
    return std::ranges::find(materials, hero.GetGUID()) != materials.end();
}

std::string HeroTrainPanel::WhyNot(const NormalHero& hero) const {
    if (!head || IsHead(hero)) return {};
    if (hero.IsAssistHero()) return "ASSIST_HERO_NOT_DESTRUCTION";
    const Team* defence = ServerData<ServerTeamData>().GetTeamInfoByTag(Orvane::TeamTag::PvcDefense);
    if (defence && std::ranges::find(defence->heroes, hero.GetGUID()) != defence->heroes.end()) return "PVC_HERO_NOT_DESTRUCTION";
    return hero.IsLocked() ? "HERO_LOCK" : "";
}

void HeroTrainPanel::SetHead(const Ref<NormalHero>& hero) {
    head = hero ? hero->GetGUID() : 0;
    Choose(BestPage());
    if (hero) frame.ShowHero(head);
}

void HeroTrainPanel::Place(const Ref<NormalHero>& hero) {
    int64_t guid = hero->GetGUID();
    if (guid == head) return SetHead(nullptr);
    if (!Head()) return Special(*hero) == skillHelper ? Warn("HERO_UNABLE_DEVELOP") : SetHead(hero);
    if (IsMaterial(*hero)) {
        std::ranges::replace(materials, guid, int64_t{0});
    } else {
        if (std::string why = WhyNot(*hero); !why.empty()) return Warn(why);
        auto free = std::ranges::find(materials, int64_t{0});
        if (free == materials.end()) return Warn("MATERIAL_IS_FULL");
        *free = guid;
    }
    frame.Redraw();
}

void HeroTrainPanel::OnPlace(size_t place) {
    if (!std::exchange(materials[place], 0)) return;
    frame.Redraw();
}

// --- What the list offers.

HeroTrainPanel::Page HeroTrainPanel::BestPage() const {
    Ref<NormalHero> hero = Head();
    if (!hero) return Page::None;
    if (CanStarUp(*hero)) return Page::Evolution;
    return AtLimit(*hero) && hero->GetStar() >= highestStar ? Page::Skill : Page::Upgrade;
}

void HeroTrainPanel::Choose(Page wanted) {
    page = wanted;
    materials = {};
    pane->GetController("page")->SetIndex(static_cast<int>(page));
    Ref<NormalHero> hero = Head();
    if (page == Page::Evolution && hero) {
        frame.Heroes().OfferStar(hero->GetStar());
    } else if (page == Page::Skill && hero) {
        frame.Heroes().Offer([this](const NormalHero& other) { return IsHead(other) || RaisesSkill(other); });
    } else {
        frame.Heroes().Offer(nullptr);
    }
    frame.Redraw();
}

void HeroTrainPanel::OnPage(Page wanted) {
    Ref<NormalHero> hero = Head();
    std::string why = !hero                            ? "ADD_HERO"
                      : wanted != Page::Evolution      ? ""
                      : hero->GetStar() >= highestStar ? "MAX_STAR"
                      : !AtLimit(*hero)                ? "NO_CONDITION_STAR"
                                                       : "";
    if (why.empty()) return Choose(wanted);
    pane->GetController("page")->SetIndex(static_cast<int>(page));
    Warn(why);
}

// --- What there is to gain.

bool HeroTrainPanel::AtLimit(const NormalHero& hero) const {
    const HeroStarTableData* star = Data().heroStarlist.Find(hero.GetStar());
    return star && hero.GetLevel() >= star->lvLimit;
}

bool HeroTrainPanel::CanStarUp(const NormalHero& hero) const {
    return AtLimit(hero) && hero.GetStar() < highestStar && Special(hero) < skillHelper;
}

int HeroTrainPanel::SkillLevelsLeft(const NormalHero& hero) {
    int left = 0;
    for (int slot = 0; hero.heroMain && slot < 4; ++slot) {
        const auto* skill = hero.SkillLevel(slot) > 0
                                ? Tables::Get<SkillDataSet>().skillCatalogList.Find(hero.heroMain->Skills()[static_cast<size_t>(slot)])
                                : nullptr;
        if (skill) left += std::max(0, skill->maxLevel - hero.SkillLevel(slot));
    }
    return left;
}

bool HeroTrainPanel::RaisesSkill(const NormalHero& material) const {
    Ref<NormalHero> hero = Head();
    if (!hero || !hero->heroMain || !material.heroMain || material.GetGUID() == head) return false;
    bool teaches = Special(material) == skillHelper || material.heroMain->idgroup == hero->heroMain->idgroup;
    return teaches && SkillLevelsLeft(*hero) > 0;
}

HeroTrainPanel::Gain HeroTrainPanel::Preview(const NormalHero& hero) const {
    Gain gain;
    for (const Ref<NormalHero>& material : Materials()) {
        if (const HeroExpTableData* row = Data().GetHeroExpData(material->GetStar(), material->GetLevel())) {
            int special = Special(*material);
            gain.exp += special == expHelper      ? row->specialMaterialExp
                        : special == bigExpHelper ? row->specialMaterialExpplus
                                                  : row->MaterialExp;
        }
        if (const HeroStarTableData* star = Data().heroStarlist.Find(material->GetStar())) gain.gold += star->strengthenSpend;
    }
    const HeroStarTableData* star = Data().heroStarlist.Find(hero.GetStar());
    int64_t exp = hero.GetExp() + gain.exp;
    for (gain.level = hero.GetLevel(); !star || gain.level < star->lvLimit; ++gain.level) {
        const HeroExpTableData* level = Data().GetHeroExpData(hero.GetStar(), gain.level);
        if (!level || level->exp <= 0) break;
        if (exp < level->exp) {
            gain.rest = static_cast<double>(exp) / level->exp;
            return gain;
        }
        exp -= level->exp;
    }
    gain.full = true;
    gain.lost = exp;
    return gain;
}

void HeroTrainPanel::Show(const Ref<NormalHero>&) {
    Ref<NormalHero> hero = Head();
    if (!hero) head = 0;
    Get<HeroHead>("HeroHead")->Init(hero);
    for (size_t place = 0; place < places; ++place) {
        Ref<NormalHero> material = ServerData<ServerHeroData>().GetNormalHero(materials[place]);
        if (!material) materials[place] = 0;
        Get<HeroHead>(Slot("material", place))->Init(material);
        Get<HeroHead>(Slot("material", place))->SetGrayed(page == Page::Evolution && hero && static_cast<int>(place) >= hero->GetStar());
        Get(Slot("skillUp", place))->SetVisible(material && RaisesSkill(*material));
    }
    bool stars = hero && CanStarUp(*hero), full = hero && !stars && AtLimit(*hero);
    pane->GetController("state")->SetPage(!hero ? "empty" : stars ? "star" : full ? "max" : "level");
    Get("heroStarUpButton")->SetGrayed(!stars);
    auto hint = Get<Graph>("effectpos");
    if (!stars) hint->SetNativeObject(nullptr);
    else if (hint->IsEmpty()) UITool::CreatEffect(*hint, "ui_juesejinhua");
    Get("starCost")->SetVisible(stars);
    Get("max")->SetVisible(false);
    Get("hint")->SetText("");
    Gain gain = hero ? Preview(*hero) : Gain{};
    Get<ResourcesComponent>("levelCost")->Init(CommonEnum::GoldId, gain.gold, true);
    if (!hero) return;
    Get("CurrentValue")->SetText(std::to_string(hero->GetLevel()));
    Get("UpValue")->SetText(std::to_string(gain.level));
    bool rises = gain.level > hero->GetLevel();
    for (const char* part : {"arrow", "UpValue"}) Get(part)->SetVisible(rises);
    const HeroStarTableData* star = Data().heroStarlist.Find(hero->GetStar());
    const HeroStarTableData* next = Data().heroStarlist.Find(hero->GetStar() + 1);
    Get("max")->SetVisible(!stars && star && gain.level >= star->lvLimit);
    auto bar = Get<ProgressBar>("ExpProgressBar2");
    bar->SetMax(1);
    bar->SetValue(rises || gain.full ? 1 : gain.rest);  // as the number says: more than a level's worth fills it
    bar->Get("title")->SetText(std::to_string((gain.level - hero->GetLevel()) * 100 + static_cast<int>(gain.rest * 100)) + "%");
    Get("hint")->SetText(page == Page::Evolution
                             ? FoodForStar(*hero)
                             : LocalizedDataTool::GetString(page == Page::Skill ? "TRAIN_HINT_SKILL" : "TRAIN_HINT_LEVEL"));
    Get("MaxValue")
        ->SetText(stars && star && next ? LocalizedDataTool::GetStringWithFormat("TRAIN_LIMIT", star->lvLimit, next->lvLimit)
                                        : LocalizedDataTool::GetString("TRAIN_FULL"));
    if (!stars || !star) return;
    HeroDevelopWindow::ShowStars(*Get<Component>("Star"), hero->GetStar() + 1, hero->IsAwake(),
                                 Get("MaxValue")->X() + 14.f * static_cast<float>(hero->GetStar() + 1));
    Get<ResourcesComponent>("starCost")->Init(CommonEnum::GoldId, star->volvedSpend, true);
}

// --- Feeding.

std::string HeroTrainPanel::Doubt(const NormalHero& hero, const Heroes& chosen) const {
    if (AtLimit(hero)) {
        int left = SkillLevelsLeft(hero);
        if (left == 0) return "CANNOT_UPGRADE";
        bool allTeach = std::ranges::all_of(chosen, [&](const auto& material) { return RaisesSkill(*material); });
        return allTeach && static_cast<int>(chosen.size()) <= left ? "ONLY_UPGRADE_SKILL" : "TRAIN_USELESS";
    }
    auto isRare = [](const auto& material) {
        return Special(*material) == skillHelper || (material->heroMain && material->heroMain->colorQuality > 5);
    };
    if (std::ranges::none_of(chosen, isRare) &&
        std::ranges::any_of(chosen, [](const auto& material) { return material->ContainRareEquip(); }))
        return "HERO_EQUIP_RARE";
    return Preview(hero).lost > 0 ? "MAX_LEVEL" : "";
}

std::string HeroTrainPanel::WhyNoLevel(const NormalHero& hero, const Heroes& chosen) const {
    if (chosen.empty()) return "TRAIN_NOBODY";
    return Gold() < Preview(hero).gold ? "SHORTAGE_OF_GOLD" : "";
}

std::string HeroTrainPanel::WhyNoStar(const NormalHero& hero, const Heroes& chosen) const {
    if (Special(hero) >= expHelper) return "HERO_CANNOT_EVOLVE";
    if (hero.GetStar() >= highestStar) return "MAX_STAR";
    if (!AtLimit(hero)) return "NO_CONDITION_STAR";
    auto fits = [&](const Ref<NormalHero>& material) { return material->GetStar() == hero.GetStar(); };
    auto count = static_cast<int>(chosen.size());
    if (!std::ranges::all_of(chosen, fits) || count > hero.GetStar()) return wrongFood;
    if (count < hero.GetStar()) return tooLittleFood;
    const HeroStarTableData* star = Data().heroStarlist.Find(hero.GetStar());
    return star && Gold() < star->volvedSpend ? "SHORTAGE_OF_GOLD" : "";
}

void HeroTrainPanel::OnTrain() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    Heroes chosen = Materials();
    if (std::string why = WhyNoLevel(*hero, chosen); !why.empty()) return Warn(why);
    std::string doubt = Doubt(*hero, chosen);
    if (doubt.empty()) return Ask(false);
    if (doubt == "CANNOT_UPGRADE" || doubt == "TRAIN_USELESS") return Warn(doubt);  // nobody is eaten for nothing
    UIManager::Instance()->ShowWarningBySelect(
        doubt, "CONTINUE_CONFIRM", [this, keep = Ref<Object>(&frame)] { Ask(false); }, [] { Warn("SURE_CONSUME_HERO"); }, nullptr, false,
        true);
}

void HeroTrainPanel::OnStarUp() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    Heroes chosen = Materials();
    std::string why = WhyNoStar(*hero, chosen);
    if (why == wrongFood || why == tooLittleFood)
        return UIManager::Instance()->ShowPopWarning(FoodForStar(*hero) + "\n" + LocalizedDataTool::GetString(why));
    if (!why.empty()) return Warn(why);
    if (std::ranges::none_of(chosen, [](const auto& material) { return material->ContainRareEquip(); })) return Ask(true);
    UIManager::Instance()->ShowWarningByIndex("HERO_EQUIP_RARE", [this, keep = Ref<Object>(&frame)] { Ask(true); });
}

/// Rare heroes, and equipment that would go with them, are asked about one after the other. What the player has agreed to is
/// what is sent.
void HeroTrainPanel::Ask(bool starUp) {
    Ref<NormalHero> hero = Head();
    if (!hero) return;
    Heroes chosen = Materials();
    // Everything may have changed while the question was open.
    if (!(starUp ? WhyNoStar(*hero, chosen) : WhyNoLevel(*hero, chosen)).empty()) return;
    std::vector<int64_t> food;
    for (const Ref<NormalHero>& material : chosen) food.push_back(material->GetGUID());
    const HeroStarTableData* star = Data().heroStarlist.Find(hero->GetStar());
    int64_t gold = starUp ? (star ? star->volvedSpend : 0) : Preview(*hero).gold;
    auto send = [this, keep = Ref<Object>(&frame), starUp, guid = head, food](int equipment) {
        return [=, this] { Send(starUp, equipment, guid, food); };
    };
    auto equipment = [=] { HeroWarnings::ShowHeroEquiReplaceWarning(chosen, send(1), send(2), send(0), gold); };
    HeroWarnings::ShowHeroRareWarning(chosen, equipment, nullptr, equipment);
}

void HeroTrainPanel::Send(bool starUp, int equipment, int64_t guid, const std::vector<int64_t>& food) {
    const auto& roster = ServerData<ServerHeroData>();
    Ref<NormalHero> hero = roster.GetNormalHero(guid);
    if (!hero || !std::ranges::all_of(food, [&](int64_t one) { return roster.GetNormalHero(one) != nullptr; })) return;
    auto option = static_cast<Orvane::OptEquipType>(equipment);
    // Until its answer has come, the result to show is that of the one before.
    if (!(starUp ? SendMsgHeroStarUp : SendMsgHeroLvUp)(guid, food, option)) return;
    trained = guid;
    asked = HeroState::Of(*hero);
    for (size_t place = 0; place < places; ++place) fed[place] = materials[place] != 0;
}

void HeroTrainPanel::OnRaised() {
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(trained);
    HeroState before = std::exchange(asked, {});
    if (!frame.Training() || !hero || !before.lv) return frame.Redraw();
    head = trained;  // the player may have chosen another one meanwhile
    Choose(BestPage());
    frame.Heroes().ScrollTo(head);
    frame.ContentPane()->GetTransition("heroUpgrade")->Play();
    results.Show(hero, before, fed);
}

}  // namespace Orvane

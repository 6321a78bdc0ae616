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
#include "protocol/shared.pb.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_warnings.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

constexpr int skillHelper = 2, expHelper = 3, bigExpHelper = 4;  // what heroes of a special kind are for
constexpr int highestStar = 6;

const HeroDataSet& Heroes() { return Tables::Get<HeroDataSet>(); }
int Special(const NormalHero& hero) { return hero.heroMain ? hero.heroMain->specialHerotype : 0; }
void Warn(const std::string& key) { UIManager::Instance()->ShowPopWarningByIndex(key); }

}  // namespace

HeroTrainPanel::HeroTrainPanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> result) : HeroPanel(frame, std::move(pane)), result(std::move(result)) {
    Get("head")->SetClick([this](EventContext&) {
        Clear();
        this->frame.Redraw();
    });
    for (size_t place = 0; place < places; ++place) Get("material" + std::to_string(place + 1))->SetClick([this, place](EventContext&) { OnPlace(place); });
    Get("btnLevel")->SetClick([this](EventContext&) { OnTrain(); });
    Get("btnStar")->SetClick([this](EventContext&) { OnStarUp(); });
    Get("btnFind")->SetClick([this](EventContext&) {
        Ref<NormalHero> hero = Head();
        if (!hero) return Warn("ADD_HERO");
        bool stars = AtLimit(*hero) && hero->GetStar() < highestStar;
        this->frame.Heroes().Offer([this, guid = head, star = hero->GetStar(), stars](const NormalHero& other) {
            return other.GetGUID() == guid || (stars ? other.GetStar() == star : RaisesSkill(other));
        });
    });
    this->result->SetVisible(false);
    this->result->SetClick([this](EventContext&) { ShowNextSkill(); });
}

void HeroTrainPanel::Open() {
    Clear();
    if (Ref<NormalHero> hero = frame.Hero(); hero && Special(*hero) != skillHelper) head = hero->GetGUID();
}

bool HeroTrainPanel::Close() {
    result->SetVisible(false);
    raisedSkills.clear();
    Clear();
    frame.Heroes().Offer(nullptr);
    return true;
}

void HeroTrainPanel::Clear() {
    head = 0;
    materials = {};
}

Ref<NormalHero> HeroTrainPanel::Head() const {
    return ServerData<ServerHeroData>().GetNormalHero(head);
}

std::vector<Ref<NormalHero>> HeroTrainPanel::Materials() const {
    std::vector<Ref<NormalHero>> chosen;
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

void HeroTrainPanel::Place(const Ref<NormalHero>& hero) {
    int64_t guid = hero->GetGUID();
    if (guid == head) {
        Clear();
    } else if (!Head()) {
        if (Special(*hero) == skillHelper) return Warn("HERO_UNABLE_DEVELOP");
        head = guid;
        frame.ShowHero(guid);
        return;
    } else if (IsMaterial(*hero)) {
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
    if (!materials[place]) return;
    materials[place] = 0;
    frame.Redraw();
}

bool HeroTrainPanel::AtLimit(const NormalHero& hero) const {
    const HeroStarTableData* star = Heroes().heroStarlist.Find(hero.GetStar());
    return star && hero.GetLevel() >= star->lvLimit;
}

bool HeroTrainPanel::RaisesSkill(const NormalHero& material) const {
    Ref<NormalHero> hero = Head();
    if (!hero || !hero->heroMain || !material.heroMain || material.GetGUID() == head) return false;
    if (Special(material) != skillHelper && material.heroMain->idgroup != hero->heroMain->idgroup) return false;
    const auto& catalog = Tables::Get<SkillDataSet>().skillCatalogList;
    for (int slot = 0; slot < 4; ++slot) {
        const SkillCatalogTableData* skill = hero->SkillLevel(slot) > 0 ? catalog.Find(hero->heroMain->Skills()[static_cast<size_t>(slot)]) : nullptr;
        if (skill && hero->SkillLevel(slot) < skill->maxLevel) return true;
    }
    return false;
}

HeroTrainPanel::Gain HeroTrainPanel::Preview(const NormalHero& hero) const {
    Gain gain;
    for (const Ref<NormalHero>& material : Materials()) {
        if (const HeroExpTableData* row = Heroes().GetHeroExpData(material->GetStar(), material->GetLevel())) {
            int special = Special(*material);
            gain.exp += special == expHelper ? row->specialMaterialExp : special == bigExpHelper ? row->specialMaterialExpplus : row->MaterialExp;
        }
        if (const HeroStarTableData* star = Heroes().heroStarlist.Find(material->GetStar())) gain.gold += star->strengthenSpend;
    }
    const HeroStarTableData* star = Heroes().heroStarlist.Find(hero.GetStar());
    int64_t exp = hero.GetExp() + gain.exp;
    for (gain.level = hero.GetLevel(); !star || gain.level < star->lvLimit; ++gain.level) {
        const HeroExpTableData* level = Heroes().GetHeroExpData(hero.GetStar(), gain.level);
        if (!level || level->exp <= 0) break;
        gain.rest = static_cast<double>(exp) / level->exp;
        if (exp < level->exp) return gain;
        exp -= level->exp;
    }
    gain.rest = 1;
    return gain;
}

void HeroTrainPanel::Show(const Ref<NormalHero>&) {
    Ref<NormalHero> hero = Head();
    if (!hero) Clear();
    Get<HeroHead>("head")->Init(hero);
    auto chosen = Materials();
    for (size_t place = 0; place < places; ++place) {
        Ref<NormalHero> material = ServerData<ServerHeroData>().GetNormalHero(materials[place]);
        if (!material) materials[place] = 0;
        auto slot = Get<HeroHead>("material" + std::to_string(place + 1));
        slot->Init(material);
        Get("up" + std::to_string(place + 1))->SetVisible(material && RaisesSkill(*material));
    }
    bool stars = hero && AtLimit(*hero) && hero->GetStar() < highestStar;
    pane->GetController("state")->SetPage(!hero ? "empty" : stars ? "star" : "level");
    if (!hero) return;
    Gain gain = Preview(*hero);
    const HeroStarTableData* star = Heroes().heroStarlist.Find(hero->GetStar());
    Get("levelNow")->SetText(std::to_string(hero->GetLevel()));
    Get("levelThen")->SetText(std::to_string(gain.level));
    Get("max")->SetVisible(star && gain.level >= star->lvLimit);
    auto bar = Get<ProgressBar>("exp");
    bar->SetMax(1);
    bar->SetValue(gain.rest);
    Get<ResourcesComponent>("cost")->Init(CommonEnum::GoldId, stars && star ? star->volvedSpend : gain.gold, true);
    Get("need")->SetText(stars ? LocalizedDataTool::GetStringWithFormat("HERO_EVOLUTION_PROMPT", hero->GetStar()) : "");
}

void HeroTrainPanel::OnTrain() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    auto chosen = Materials();
    if (chosen.empty()) return Warn("INSUFFICIENT_MATERIAL");
    if (ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId) < Preview(*hero).gold) return Warn("SHORTAGE_OF_GOLD");
    if (!AtLimit(*hero)) return Ask(false);
    // Its level can't rise any more: only heroes that raise a skill are worth it.
    if (std::ranges::none_of(chosen, [&](const auto& material) { return RaisesSkill(*material); })) return Warn("CANNOT_UPGRADE");
    UIManager::Instance()->ShowWarningByIndex("ONLY_UPGRADE_SKILL", [this] { Ask(false); });
}

void HeroTrainPanel::OnStarUp() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    if (Special(*hero) >= expHelper) return Warn("HERO_CANNOT_EVOLVE");
    if (hero->GetStar() >= highestStar) return Warn("MAX_STAR");
    if (!AtLimit(*hero)) return Warn("NO_CONDITION_STAR");
    auto chosen = Materials();
    auto fits = [&](const Ref<NormalHero>& material) { return material->GetStar() == hero->GetStar(); };
    std::string prompt = LocalizedDataTool::GetStringWithFormat("HERO_EVOLUTION_PROMPT", hero->GetStar()) + "\n";
    if (std::ranges::count_if(chosen, fits) < hero->GetStar()) return UIManager::Instance()->ShowPopWarning(prompt + LocalizedDataTool::GetString("INSUFFICIENT_MATERIAL"));
    if (!std::ranges::all_of(chosen, fits) || static_cast<int>(chosen.size()) > hero->GetStar())
        return UIManager::Instance()->ShowPopWarning(prompt + LocalizedDataTool::GetString("HERO_RIGHT_MATERIAL"));
    const HeroStarTableData* star = Heroes().heroStarlist.Find(hero->GetStar());
    if (star && ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId) < star->volvedSpend) return Warn("SHORTAGE_OF_GOLD");
    Ask(true);
}

/// Rare heroes, and equipment that would go with them, are asked about one after the other.
void HeroTrainPanel::Ask(bool starUp) {
    auto chosen = Materials();
    auto equipment = [this, chosen, starUp] {
        HeroWarnings::ShowHeroEquiReplaceWarning(chosen, [this, starUp] { Send(starUp, 1); }, [this, starUp] { Send(starUp, 2); }, [this, starUp] { Send(starUp, 0); });
    };
    HeroWarnings::ShowHeroRareWarning(chosen, equipment, nullptr, equipment);
}

void HeroTrainPanel::Send(bool starUp, int equipment) {
    Ref<NormalHero> hero = Head();
    if (!hero) return;
    before = Take(*hero);
    std::vector<int64_t> food;
    for (const Ref<NormalHero>& material : Materials()) food.push_back(material->GetGUID());
    auto option = static_cast<Orvane::OptEquipType>(equipment);
    if (starUp) SendMsgHeroStarUp(head, food, option);
    else SendMsgHeroLvUp(head, food, option);
}

HeroTrainPanel::Before HeroTrainPanel::Take(const NormalHero& hero) {
    const auto& attr = hero.Attr();
    return {attr.maxhp().baseval(), attr.attack().baseval(), attr.defence().baseval(), hero.GetExp(), hero.GetLevel(), hero.GetStar(),
            {hero.Info().skill_levels().begin(), hero.Info().skill_levels().end()}};
}

void HeroTrainPanel::OnRaised() {
    materials = {};
    frame.Redraw();
    Ref<NormalHero> hero = Head();
    if (!hero || !before.lv) return;
    raisedSkills.clear();
    for (int slot = 0; slot < hero->Info().skill_levels_size(); ++slot) {
        int old = slot < static_cast<int>(before.skills.size()) ? before.skills[static_cast<size_t>(slot)] : 0;
        if (hero->SkillLevel(slot) > old) raisedSkills.push_back(slot);
    }
    frame.Celebrate(hero->GetStar() > before.star ? "ui_jueseshengxing" : "ui_jueseshengji");
    ShowResult();
}

void HeroTrainPanel::ShowResult() {
    Ref<NormalHero> hero = Head();
    Before now = Take(*hero);
    result->SetVisible(true);
    result->GetController("type")->SetPage(now.star > before.star ? "star" : "level");
    result->Get<HeroHead>("head")->Init(hero);
    auto change = [&](const char* row, int64_t from, int64_t to) {
        auto line = result->Get<Component>(row);
        line->Get("old")->SetText(std::to_string(from));
        line->Get("new")->SetText(std::to_string(to));
        line->Get("new")->SetColor(to > from ? Color{150, 240, 140, 255} : Color{});
    };
    change("level", before.lv, now.lv);
    change("hp", before.hp, now.hp);
    change("atk", before.atk, now.atk);
    change("def", before.def, now.def);
}

void HeroTrainPanel::ShowNextSkill() {
    Ref<NormalHero> hero = Head();
    if (raisedSkills.empty() || !hero) return result->SetVisible(false);
    int slot = raisedSkills.front();
    raisedSkills.erase(raisedSkills.begin());
    const ISkill* skill = FindSkill(hero->GetSkillIdByIndex(slot));
    if (!skill) return ShowNextSkill();
    result->GetController("type")->SetPage("skill");
    result->Get<SkillIcon>("skill")->Init(skill, hero->SkillLevel(slot));
    result->Get("skillName")->SetText(LocalizedDataTool::GetString(skill->GetName()));
    int old = slot < static_cast<int>(before.skills.size()) ? before.skills[static_cast<size_t>(slot)] : 0;
    result->Get("skillLevels")->SetText(std::to_string(old) + "  →  " + std::to_string(hero->SkillLevel(slot)));
}

}  // namespace Orvane

/*
 * Lets one hero, the head, be fed with up to five others, to gain levels, a star or skills. Head
 * and materials are kept as guids and looked up in the roster when needed, so a hero who has gone
 * simply drops out. Choices go through Choose or the window's redraw to Show, which previews the
 * gain. A request runs from OnTrain or OnStarUp through Ask to Send, which notes the hero's state
 * just before sending. OnRaised compares that state with the new one and starts the sequence of
 * beams, promotion pane and one page for each raised skill.
 */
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
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/experience_bar.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_warnings.h"
#include "widgets/resource_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

// The order of these numbers matters: CanStarUp takes types below skillHelper, and OnStarUp
// refuses those from expHelper upwards. A new type has to be placed with both comparisons in mind.
constexpr int skillHelper = 2, expHelper = 3, bigExpHelper = 4;  // what heroes of a special kind are for
constexpr int highestStar = 6;

const HeroDataSet& Data() { return Tables::Get<HeroDataSet>(); }
// A hero without a table row counts as type 0, an ordinary one.
int Special(const NormalHero& hero) { return hero.heroMain ? hero.heroMain->specialHerotype : 0; }
void Warn(const std::string& key) { UIManager::Instance()->ShowPopWarningByIndex(key); }
int64_t Gold() { return ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId); }
// Places count from 0 in the code and from 1 in the names of the components, so place 0 of
// "material" is "material1".
std::string Slot(const char* name, size_t place) { return name + std::to_string(place + 1); }

}  // namespace

// figurePlace is read through the member promotion, as the parameter has been moved from by then.
// Members are initialised in the order of their declaration, so promotion must be declared before
// figurePlace.
HeroTrainPanel::HeroTrainPanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> promotionPane, Ref<Component> skillPane)
    : HeroPanel(frame, std::move(pane)), promotion(std::move(promotionPane)), skillUp(std::move(skillPane)), figurePlace(promotion->Get("spine")->Position()) {
    Get("HeroHead")->SetClick([this](EventContext&) { SetHead(nullptr); });
    for (size_t place = 0; place < places; ++place) Get(Slot("material", place))->SetClick([this, place](EventContext&) { OnPlace(place); });
    Get("btnUpgradePage")->SetClick([this](EventContext&) { OnPage(Page::Upgrade); });
    Get("btnEvolutionPage")->SetClick([this](EventContext&) { OnPage(Page::Evolution); });
    Get("btnSkillPage")->SetClick([this](EventContext&) { OnPage(Page::Skill); });
    Get("heroLvUpButton")->SetClick([this](EventContext&) { OnTrain(); });
    Get("heroStarUpButton")->SetClick([this](EventContext&) { OnStarUp(); });
    promotion->SetClick([this](EventContext&) { ClosePromotion(); });
    skillUp->SetClick([this](EventContext&) { ShowNextSkill(); });
}

// The hero shown in the window becomes the head, except a skill helper, who can only be fed.
// Scrolling comes last because Choose may put another filter on the list.
void HeroTrainPanel::Open() {
    Ref<NormalHero> hero = frame.Hero();
    head = hero && Special(*hero) != skillHelper ? hero->GetGUID() : 0;
    Choose(BestPage());
    frame.Heroes().ScrollTo(head);
}

void HeroTrainPanel::Close() {
    // A running timer would otherwise open the promotion pane after the page has been left.
    if (light) light->Kill();
    promotion->SetVisible(false);
    skillUp->SetVisible(false);
    raisedSkills.clear();
    // With the snapshot emptied, a result that arrives later only causes a redraw in OnRaised.
    asked = {};
    head = 0;
    materials = {};
    frame.Heroes().Offer(nullptr);
}

// Closes one layer at a time. Closing the promotion may open a skill page, so it can take several
// calls before this returns false and leaves the step back to the caller.
bool HeroTrainPanel::Back() {
    if (promotion->Visible()) ClosePromotion();
    else if (skillUp->Visible()) ShowNextSkill();
    else return false;
    return true;
}

Ref<NormalHero> HeroTrainPanel::Head() const {
    return ServerData<ServerHeroData>().GetNormalHero(head);
}

// Empty places and heroes who have left the roster are skipped, so the result can be shorter than
// the number of filled places. The order of the places is kept.
HeroTrainPanel::Heroes HeroTrainPanel::Materials() const {
    Heroes chosen;
    for (int64_t guid : materials)
        if (Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(guid)) chosen.push_back(hero);
    return chosen;
}

bool HeroTrainPanel::IsMaterial(const NormalHero& hero) const {
    return std::ranges::find(materials, hero.GetGUID()) != materials.end();
}

// Without a head nobody is about to be fed, so there is no objection. When several reasons apply,
// the first one checked is told: lent, then defending, then locked.
std::string HeroTrainPanel::WhyNot(const NormalHero& hero) const {
    if (!head || IsHead(hero)) return {};
    if (hero.IsAssistHero()) return "ASSIST_HERO_NOT_DESTRUCTION";
    const Team* defence = ServerData<ServerTeamData>().GetTeamInfoByTag(Orvane::TeamTag::PvcDefense);
    if (defence && std::ranges::find(defence->heroes, hero.GetGUID()) != defence->heroes.end()) return "PVC_HERO_NOT_DESTRUCTION";
    return hero.IsLocked() ? "HERO_LOCK" : "";
}

// Null takes the head out. Either way Choose empties the material places, and the window's shown
// hero changes only when there is a new head.
void HeroTrainPanel::SetHead(const Ref<NormalHero>& hero) {
    head = hero ? hero->GetGUID() : 0;
    Choose(BestPage());
    if (hero) frame.ShowHero(head);
}

// The cases depend on their order: the head goes out again, the first hero tapped becomes the
// head, a material is taken back, and anyone else has to pass WhyNot and find a free place.
void HeroTrainPanel::Place(const Ref<NormalHero>& hero) {
    int64_t guid = hero->GetGUID();
    if (guid == head) return SetHead(nullptr);
    // Asks the roster and not just the guid, so a head who no longer exists leaves the position
    // open for the next tap.
    if (!Head()) return Special(*hero) == skillHelper ? Warn("HERO_UNABLE_DEVELOP") : SetHead(hero);
    if (IsMaterial(*hero)) {
        // The other materials don't move up. From {7, 8, 9, 0, 0} a tap on 8 leaves {7, 0, 9, 0,
        // 0}, and the next hero fills the gap.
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
    // A tap on an empty place changes nothing and needs no redraw.
    if (!std::exchange(materials[place], 0)) return;
    frame.Redraw();
}

// --- What the list offers.

HeroTrainPanel::Page HeroTrainPanel::BestPage() const {
    // A possible star comes first. The skill page is the default only at the level limit with the
    // highest star; a helper stopped at the limit below that gets the upgrade page.
    Ref<NormalHero> hero = Head();
    if (!hero) return Page::None;
    if (CanStarUp(*hero)) return Page::Evolution;
    return AtLimit(*hero) && hero->GetStar() >= highestStar ? Page::Skill : Page::Upgrade;
}

void HeroTrainPanel::Choose(Page wanted) {
    page = wanted;
    // Materials picked for one page may not suit the filter of the next, so each change of page
    // starts with empty places.
    materials = {};
    pane->GetController("page")->SetIndex(static_cast<int>(page));
    Ref<NormalHero> hero = Head();
    if (page == Page::Evolution && hero) {
        // Guid and star are copied, so the filter keeps the star of the moment it was made; after
        // a star is gained it takes another Choose to renew it. The head passes its own filter and
        // stays in the list, where a tap takes it out.
        frame.Heroes().Offer([guid = head, star = hero->GetStar()](const NormalHero& other) { return other.GetGUID() == guid || other.GetStar() == star; }, true);
    } else if (page == Page::Skill && hero) {
        // This filter asks the panel each time and so follows the current head. Close takes it off
        // the list.
        frame.Heroes().Offer([this](const NormalHero& other) { return IsHead(other) || RaisesSkill(other); });
    } else {
        frame.Heroes().Offer(nullptr);
    }
    frame.Redraw();
}

void HeroTrainPanel::OnPage(Page wanted) {
    Ref<NormalHero> hero = Head();
    // Only the evolution page has conditions beyond having a head: with the highest star there is
    // nothing to gain, and below the level limit it is too early.
    std::string why = !hero ? "ADD_HERO" : wanted != Page::Evolution ? "" : hero->GetStar() >= highestStar ? "MAX_STAR" : !AtLimit(*hero) ? "NO_CONDITION_STAR" : "";
    if (why.empty()) return Choose(wanted);
    // Puts the controller back on the page still in force, as the tap was refused.
    pane->GetController("page")->SetIndex(static_cast<int>(page));
    Warn(why);
}

// --- What there is to gain.

bool HeroTrainPanel::AtLimit(const NormalHero& hero) const {
    // A star without a table row has no known limit, so the hero counts as not being there yet.
    const HeroStarTableData* star = Data().heroStarlist.Find(hero.GetStar());
    return star && hero.GetLevel() >= star->lvLimit;
}

bool HeroTrainPanel::CanStarUp(const NormalHero& hero) const {
    // Says only that the hero is ready. Gold and materials are checked in OnStarUp.
    return AtLimit(hero) && hero.GetStar() < highestStar && Special(hero) < skillHelper;
}

// True when the material is a skill helper or of the head's own group, and the head has at least
// one learnt skill below its maximum. Which slot will rise isn't decided here.
bool HeroTrainPanel::RaisesSkill(const NormalHero& material) const {
    Ref<NormalHero> hero = Head();
    if (!hero || !hero->heroMain || !material.heroMain || material.GetGUID() == head) return false;
    if (Special(material) != skillHelper && material.heroMain->idgroup != hero->heroMain->idgroup) return false;
    const auto& catalog = Tables::Get<SkillDataSet>().skillCatalogList;
    for (int slot = 0; slot < 4; ++slot) {
        // A slot at level 0 isn't learnt, so it can't be what the material raises.
        const SkillCatalogTableData* skill = hero->SkillLevel(slot) > 0 ? catalog.Find(hero->heroMain->Skills()[static_cast<size_t>(slot)]) : nullptr;
        if (skill && hero->SkillLevel(slot) < skill->maxLevel) return true;
    }
    return false;
}

// Adds up what the chosen materials give and cost, then climbs level by level as far as that
// experience reaches. Nothing on the hero is changed.
HeroTrainPanel::Gain HeroTrainPanel::Preview(const NormalHero& hero) const {
    Gain gain;
    for (const Ref<NormalHero>& material : Materials()) {
        // What a material is worth depends on its own star and level, and its type decides which
        // column counts. The gold depends on its star alone.
        if (const HeroExpTableData* row = Data().GetHeroExpData(material->GetStar(), material->GetLevel())) {
            int special = Special(*material);
            gain.exp += special == expHelper ? row->specialMaterialExp : special == bigExpHelper ? row->specialMaterialExpplus : row->MaterialExp;
        }
        if (const HeroStarTableData* star = Data().heroStarlist.Find(material->GetStar())) gain.gold += star->strengthenSpend;
    }
    const HeroStarTableData* star = Data().heroStarlist.Find(hero.GetStar());
    int64_t exp = hero.GetExp() + gain.exp;
    // With 150 exp in all, level 3 costing 100 and level 4 costing 80, the first round leaves 50
    // and the second returns level 4 with rest 50 / 80 = 0.625. Without a star row the climb ends
    // where the experience table does.
    for (gain.level = hero.GetLevel(); !star || gain.level < star->lvLimit; ++gain.level) {
        const HeroExpTableData* level = Data().GetHeroExpData(hero.GetStar(), gain.level);
        // This also keeps a cost of zero out of the division below.
        if (!level || level->exp <= 0) break;
        gain.rest = static_cast<double>(exp) / level->exp;
        if (exp < level->exp) return gain;
        exp -= level->exp;
    }
    // Reached only when no further level can be bought. With a limit of 30, a hero at 29 who has
    // 260 exp and needs 200 gets to 30, and the remaining 60 are reported as lost, which Doubt
    // asks about.
    gain.rest = 1;
    gain.lost = exp;
    return gain;
}

// The hero passed in is ignored: this page shows its own head, which may be another than the
// window's.
void HeroTrainPanel::Show(const Ref<NormalHero>&) {
    Ref<NormalHero> hero = Head();
    // Forgets a head who has left the roster, so that the checks on the bare guid agree with Head
    // again.
    if (!hero) head = 0;
    Get<HeroHead>("HeroHead")->Init(hero);
    for (size_t place = 0; place < places; ++place) {
        Ref<NormalHero> material = ServerData<ServerHeroData>().GetNormalHero(materials[place]);
        // Frees the place of a hero who is gone; otherwise Place would take it for filled.
        if (!material) materials[place] = 0;
        Get<HeroHead>(Slot("material", place))->Init(material);
        // A star takes as many materials as the hero has stars, so for a hero of 3 the last two of
        // the five places are grayed.
        Get<HeroHead>(Slot("material", place))->SetGrayed(page == Page::Evolution && hero && static_cast<int>(place) >= hero->GetStar());
        Get(Slot("skillUp", place))->SetVisible(material && RaisesSkill(*material));
    }
    // The two exclude each other: full is a hero at the limit who can't get another star.
    bool stars = hero && CanStarUp(*hero), full = hero && !stars && AtLimit(*hero);
    pane->GetController("state")->SetPage(!hero ? "empty" : stars ? "star" : full ? "max" : "level");
    Get("heroStarUpButton")->SetGrayed(!stars);
    auto hint = Get<Graph>("effectpos");
    // Show runs at each redraw, so the effect is created only if its holder is empty and doesn't
    // restart while the state lasts.
    if (!stars) hint->SetNativeObject(nullptr);
    else if (hint->IsEmpty()) UITool::CreatEffect(*hint, "ui_juesejinhua");
    // These are reset before the return for a missing head, or the values of the last hero would
    // stay on screen.
    Get("starCost")->SetVisible(stars);
    Get("max")->SetVisible(false);
    Get("hint")->SetText("");
    Gain gain = hero ? Preview(*hero) : Gain{};
    Get<ResourcesComponent>("levelCost")->Init(CommonEnum::GoldId, gain.gold, true);
    if (!hero) return;
    Get("CurrentValue")->SetText(std::to_string(hero->GetLevel()));
    Get("UpValue")->SetText(std::to_string(gain.level));
    const HeroStarTableData* star = Data().heroStarlist.Find(hero->GetStar());
    const HeroStarTableData* next = Data().heroStarlist.Find(hero->GetStar() + 1);
    Get("max")->SetVisible(!stars && star && gain.level >= star->lvLimit);
    auto bar = Get<ProgressBar>("ExpProgressBar2");
    bar->SetMax(1);
    bar->SetValue(gain.rest);
    // Each whole level counts as 100%. From level 10 to 12 with rest 0.25 this gives 2 * 100 + 25
    // = 225%, while the bar itself shows only the last quarter.
    bar->Get("title")->SetText(std::to_string((gain.level - hero->GetLevel()) * 100 + static_cast<int>(gain.rest * 100)) + "%");
    Get("hint")->SetText(page == Page::Evolution ? LocalizedDataTool::GetStringWithFormat("HERO_EVOLUTION_PROMPT", hero->GetStar())
                                                 : LocalizedDataTool::GetString(page == Page::Skill ? "TRAIN_HINT_SKILL" : "TRAIN_HINT_LEVEL"));
    Get("MaxValue")->SetText(stars && star && next ? LocalizedDataTool::GetStringWithFormat("TRAIN_LIMIT", star->lvLimit, next->lvLimit) : LocalizedDataTool::GetString("TRAIN_FULL"));
    if (!stars || !star) return;
    // Shows the stars the hero would have, moved right by 14 for each: a hero of 4 gets 5 stars at
    // an offset of 70.
    HeroDevelopWindow::ShowStars(*Get<Component>("Star"), hero->GetStar() + 1, hero->IsAwake(), Get("MaxValue")->X() + 14.f * static_cast<float>(hero->GetStar() + 1));
    Get<ResourcesComponent>("starCost")->Init(CommonEnum::GoldId, star->volvedSpend, true);
}

// --- Feeding.

std::string HeroTrainPanel::Doubt(const NormalHero& hero, const Heroes& chosen) const {
    // At the limit experience has no use, so feeding makes sense only if one of the materials
    // raises a skill. CANNOT_UPGRADE is the one answer that OnTrain treats as a refusal; the
    // others become a question.
    if (AtLimit(hero)) return std::ranges::any_of(chosen, [&](const auto& material) { return RaisesSkill(*material); }) ? "ONLY_UPGRADE_SKILL" : "CANNOT_UPGRADE";
    auto isRare = [](const auto& material) { return Special(*material) == skillHelper || (material->heroMain && material->heroMain->colorQuality > 5); };
    // Only one doubt is returned, so the order ranks them. Rare equipment is mentioned here only
    // if none of the chosen heroes is rare; Ask goes through the warning about rare heroes in
    // either case.
    if (std::ranges::none_of(chosen, isRare) && std::ranges::any_of(chosen, [](const auto& material) { return material->ContainRareEquip(); })) return "HERO_EQUIP_RARE";
    return Preview(hero).lost > 0 ? "MAX_LEVEL" : "";
}

void HeroTrainPanel::OnTrain() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    Heroes chosen = Materials();
    if (chosen.empty()) return Warn("INSUFFICIENT_MATERIAL");
    // The cost is worked out afresh from the materials as they are now, not taken from what Show
    // displayed.
    if (Gold() < Preview(*hero).gold) return Warn("SHORTAGE_OF_GOLD");
    std::string doubt = Doubt(*hero, chosen);
    if (doubt.empty()) return Ask(false);
    if (doubt == "CANNOT_UPGRADE") return Warn(doubt);  // nobody is eaten for nothing
    // Agreeing leads into Ask, which has questions of its own before anything is sent.
    UIManager::Instance()->ShowWarningBySelect(doubt, "CONTINUE_CONFIRM", [this, keep = Ref<Object>(&frame)] { Ask(false); }, [] { Warn("SURE_CONSUME_HERO"); }, nullptr, false, true);
}

// The checks run from what concerns the hero to what the player can still mend, and the first that
// fails is the one told.
void HeroTrainPanel::OnStarUp() {
    Ref<NormalHero> hero = Head();
    if (!hero) return Warn("ADD_HERO");
    if (Special(*hero) >= expHelper) return Warn("HERO_CANNOT_EVOLVE");
    if (hero->GetStar() >= highestStar) return Warn("MAX_STAR");
    if (!AtLimit(*hero)) return Warn("NO_CONDITION_STAR");
    Heroes chosen = Materials();
    auto fits = [&](const Ref<NormalHero>& material) { return material->GetStar() == hero->GetStar(); };
    // The number has to match exactly. A hero of 3 stars needs three others of 3 stars: two are
    // too few, while four, or one of 2 stars among them, are wrong. Since a hero of 6 is refused
    // above, five places are enough.
    bool wrong = !std::ranges::all_of(chosen, fits) || static_cast<int>(chosen.size()) > hero->GetStar();
    if (wrong || static_cast<int>(chosen.size()) < hero->GetStar())
        return UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("HERO_EVOLUTION_PROMPT", hero->GetStar()) + "\n" +
                                                     LocalizedDataTool::GetString(wrong ? "HERO_RIGHT_MATERIAL" : "INSUFFICIENT_MATERIAL"));
    const HeroStarTableData* star = Data().heroStarlist.Find(hero->GetStar());
    if (star && Gold() < star->volvedSpend) return Warn("SHORTAGE_OF_GOLD");
    if (std::ranges::none_of(chosen, [](const auto& material) { return material->ContainRareEquip(); })) return Ask(true);
    UIManager::Instance()->ShowWarningByIndex("HERO_EQUIP_RARE", [this, keep = Ref<Object>(&frame)] { Ask(true); });
}

/// Rare heroes, and equipment that would go with them, are asked about one after the other. What the player has agreed to is
/// what is sent.
void HeroTrainPanel::Ask(bool starUp) {
    Ref<NormalHero> hero = Head();
    if (!hero) return;
    // Heroes and guids are collected once and copied into the callbacks, so taps made while a
    // question is open don't change the request.
    Heroes chosen = Materials();
    std::vector<int64_t> food;
    for (const Ref<NormalHero>& material : chosen) food.push_back(material->GetGUID());
    const HeroStarTableData* star = Data().heroStarlist.Find(hero->GetStar());
    int64_t gold = starUp ? (star ? star->volvedSpend : 0) : Preview(*hero).gold;
    // Builds one callback for each way of dealing with the equipment; Send turns the number into
    // the OptEquipType of the message.
    auto send = [this, keep = Ref<Object>(&frame), starUp, guid = head, food](int equipment) { return [=, this] { Send(starUp, equipment, guid, food); }; };
    auto equipment = [=] { HeroWarnings::ShowHeroEquiReplaceWarning(chosen, send(1), send(2), send(0), gold); };
    HeroWarnings::ShowHeroRareWarning(chosen, equipment, nullptr, equipment);
}

// Works with the guid it is given instead of head, which may have changed since the question was
// asked. If that hero is gone, nothing is sent.
void HeroTrainPanel::Send(bool starUp, int equipment, int64_t guid, const std::vector<int64_t>& food) {
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(guid);
    if (!hero) return;
    // Must be taken before the request goes out, because OnRaised needs the old values to compare
    // with.
    asked = Take(*hero);
    // Remembers which places were filled for the beams: Choose empties materials before ShowLight
    // gets to draw them.
    for (size_t place = 0; place < places; ++place) fed[place] = materials[place] != 0;
    auto option = static_cast<Orvane::OptEquipType>(equipment);
    if (starUp) SendMsgHeroStarUp(guid, food, option);
    else SendMsgHeroLvUp(guid, food, option);
}

// Copies the values, the skill levels included, so that a later update of the hero can't alter the
// snapshot. The list has to follow the order of the fields in State.
HeroTrainPanel::State HeroTrainPanel::Take(const NormalHero& hero) {
    const auto& attr = hero.Attr();
    return {attr.maxhp().baseval(), attr.attack().baseval(), attr.defence().baseval(), hero.GetExp(), hero.GetLevel(), hero.GetStar(),
            {hero.Info().skill_levels().begin(), hero.Info().skill_levels().end()}};
}

// --- Results.

void HeroTrainPanel::OnRaised() {
    Ref<NormalHero> hero = Head();
    // Emptied at once, so one snapshot serves one result. A level of 0 means that no request was
    // noted, and then there is nothing to compare.
    State old = std::exchange(asked, {});
    if (!frame.Training() || !hero || !old.lv) return frame.Redraw();
    bool waits = light && light->IsPlaying();  // the result before hasn't been seen yet, so this one goes on from it
    // If 10 to 12 is still waiting to be shown when 12 to 13 arrives, before stays at 10 and the
    // pane tells of 10 to 13.
    if (!waits) before = old;
    now = Take(*hero);
    raised = head;
    raisedSkills.clear();
    // A slot that the old state didn't have counts as level 0, so a newly learnt skill is reported
    // as well.
    for (size_t slot = 0; slot < now.skills.size(); ++slot)
        if (now.skills[slot] > (slot < before.skills.size() ? before.skills[slot] : 0)) raisedSkills.push_back(static_cast<int>(slot));
    // The gain may have changed what is possible next, so page and filter are chosen anew.
    Choose(BestPage());
    frame.Heroes().ScrollTo(head);
    // A new star goes straight to the pane; other gains show the beams first.
    if (now.star > before.star) return ShowPromotion();
    ShowLight();
}

/// A beam for each hero who gave his experience.
void HeroTrainPanel::ShowLight() {
    constexpr float shines = 2.5f;
    auto effect = UITool::CreatEffect(*frame.EffectPlace(), "ui_jueseshengji", shines);
    // Without the effect no beam is set, but the timer below still runs and the result still
    // appears.
    for (size_t place = 0; effect && place < places; ++place) {
        std::string number = std::to_string(place + 1);
        if (SceneObject* beam = effect->Target()->Find("text_ui_jueseshengji/" + number + "/ui_jueseshengji_" + number)) beam->SetActive(fed[place]);
    }
    // Ends the timer of an earlier result, so that two of them don't open the pane one after the
    // other.
    if (light) light->Kill();
    light = Tweens::After(shines, [this] { ShowPromotion(); });
    light->For(pane.Get());
}

// Draws from the two snapshots and the guid in raised, not from the head, which the player may
// have changed while the beams were shining.
void HeroTrainPanel::ShowPromotion() {
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(raised);
    if (!hero || !hero->heroMain) return;
    // The greatest change names the result: a star before a level, a level before mere experience.
    bool star = now.star > before.star, level = now.lv > before.lv;
    promotion->SetVisible(true);
    promotion->GetController("type")->SetPage(star ? "star" : level ? "level" : "exp");
    HeroDevelopWindow::ShowFigure(*promotion->Get<Graph>("spine"), figurePlace, *hero->heroMain, hero->GetFashionId(), 120);
    HeroDevelopWindow::ShowStars(*promotion->Get<Component>("Star"), now.star, hero->IsAwake(), 790);
    auto change = [&](const char* row, int64_t from, int64_t to) {
        auto line = promotion->Get<Component>(row);
        line->Get("CurrentValue")->SetText(std::to_string(from));
        line->Get("NewValue")->SetText(std::to_string(to));
        // The colour is set in both cases because the lines are used again, and green from the
        // last result would remain.
        line->Get("NewValue")->SetColor(to > from ? Color{150, 240, 140, 255} : Color{});
    };
    auto limit = [](int ofStar) {
        const HeroStarTableData* row = Data().heroStarlist.Find(ofStar);
        // A star without a row shows 99 as its limit.
        return row ? row->lvLimit : 99;
    };
    change("level", before.lv, now.lv);
    change("maxLevel", limit(before.star), limit(now.star));
    change("HpChange", before.hp, now.hp);
    change("ATKChange", before.atk, now.atk);
    change("DEFChange", before.def, now.def);
    promotion->GetTransition("animation1")->Play();
    UITool::CreatEffect(*promotion->Get<Graph>("Effect001"), "ui_jiesuanjiemian_texiao");
    auto glow = promotion->Get<Graph>("Effect002");
    // The holder is emptied first, since only a new star fills it again. Without one, the
    // experience bar runs from the old state to the new.
    glow->SetNativeObject(nullptr);
    if (star) UITool::CreatEffect(*glow, "ui_jueseshengxing", 1.8f, [glow] { UITool::CreatEffect(*glow, "ui_jueseshengxingloop"); });
    else ProcessBarCtrl::SetProcesBarParams(*promotion->Get<ProgressBar>("ExpProgressBar2"), before.exp, now.exp, before.lv, now.lv, now.star, 1, *hero->heroMain, promotion->Get("level/NewValue"));
    auto sign = promotion->Get<Graph>("FlowerSpine");
    sign->SetNativeObject(nullptr);
    Ref<SceneObject> words = UITool::CreateLocalizationSpine("UiHeroLevelUp", star ? "a1" : level ? "a" : "a3");
    // The lettering is the last step, so if it is missing the rest of the pane is already
    // complete.
    if (!words) return;
    auto* figure = words->Get<Figure>();
    figure->Play(star ? "a1" : level ? "a" : "a3", false);
    figure->Queue(star ? "b1" : level ? "b" : "b3", true);
    words->SetScale({55, 55, 1});
    sign->SetNativeObject(std::make_shared<MaterialGoWrapper>(words));
}

void HeroTrainPanel::ClosePromotion() {
    promotion->SetVisible(false);
    // Empties the holders as well as hiding the pane, so that figure and effects don't go on
    // behind it.
    for (const char* holder : {"spine", "Effect001", "Effect002", "FlowerSpine"}) promotion->Get<Graph>(holder)->SetNativeObject(nullptr);
    ShowNextSkill();
}

// Opens, advances and closes the skill pane: each call takes the next raised slot, and when none
// is left the pane is hidden.
void HeroTrainPanel::ShowNextSkill() {
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(raised);
    const ISkill* skill = nullptr;
    int slot = 0;
    while (hero && !skill && !raisedSkills.empty()) {
        slot = raisedSkills.front();
        // Removed before the skill is looked up, so a slot without a known skill is passed over
        // and can't hold up the loop.
        raisedSkills.erase(raisedSkills.begin());
        skill = FindSkill(hero->GetSkillIdByIndex(slot));
    }
    skillUp->SetVisible(skill != nullptr);
    if (!skill) return;
    auto place = static_cast<size_t>(slot);
    // The index is valid because OnRaised collected the slots by walking through now.skills; the
    // old list may be shorter and is checked below.
    skillUp->Get<SkillIcon>("icon")->Init(skill, now.skills[place]);
    skillUp->Get("Name")->SetText(LocalizedDataTool::GetString(skill->GetName()));
    skillUp->Get("CurrentValue")->SetText(std::to_string(place < before.skills.size() ? before.skills[place] : 0));
    skillUp->Get("UpValue")->SetText(std::to_string(now.skills[place]));
    skillUp->GetTransition("SkillA01")->Play();
}

}  // namespace Orvane

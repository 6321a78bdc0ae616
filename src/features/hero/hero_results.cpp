#include "hero/hero_results.h"

#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "hero/hero_develop_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"
#include "widgets/experience_bar.h"
#include "widgets/skill_icon.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr int highestLevelWord = 111;

int HighestLevel(int star) {
    const HeroStarTableData* row = Tables::Get<HeroDataSet>().heroStarlist.Find(star);
    return row ? row->lvLimit : 99;
}

}  // namespace

HeroState HeroState::Of(const NormalHero& hero) {
    const auto& attr = hero.Attr();
    return {attr.maxhp().baseval(),
            attr.attack().baseval(),
            attr.defence().baseval(),
            hero.GetExp(),
            hero.GetLevel(),
            hero.GetStar(),
            {hero.Info().skill_levels().begin(), hero.Info().skill_levels().end()}};
}

HeroResults::HeroResults(Ref<Component> promotionPane, Ref<Component> skillPane, Ref<Graph> place)
    : promotion(std::move(promotionPane)), skillUp(std::move(skillPane)), lightPlace(std::move(place)),
      figurePlace(promotion->Get("spine")->Position()) {
    for (const auto& pane : {promotion, skillUp}) pane->SetClick([this](EventContext&) { Next(); });
}

void HeroResults::Show(const Ref<NormalHero>& trained, const HeroState& old, std::span<const bool> fed) {
    bool waits = hero == trained && light && light->IsPlaying();  // the result before hasn't been seen yet, so this one goes on from it
    hero = trained;
    if (!waits) before = old;
    now = HeroState::Of(*hero);
    before.skills.resize(now.skills.size());
    raised.clear();
    for (size_t slot = 0; slot < now.skills.size(); ++slot)
        if (now.skills[slot] > before.skills[slot]) raised.push_back(slot);
    if (light) light->Kill();
    if (now.star > before.star) ShowPromotion();
    else ShowLight(fed);
}

bool HeroResults::Next() {
    if (!promotion->Visible() && !skillUp->Visible()) return false;
    if (promotion->Visible()) {
        promotion->SetVisible(false);
        for (const char* holder : {"spine", "Effect001", "Effect002", "FlowerSpine"})
            promotion->Get<Graph>(holder)->SetNativeObject(nullptr);
    }
    ShowNextSkill();
    return true;
}

void HeroResults::Drop() {
    if (light) light->Kill();
    raised.clear();
    Next();
    hero = nullptr;
}

/// A beam for each hero who gave his experience.
void HeroResults::ShowLight(std::span<const bool> fed) {
    constexpr float shines = 2.5f;
    auto effect = UITool::CreatEffect(*lightPlace, "ui_jueseshengji", shines);
    for (size_t place = 0; effect && place < fed.size(); ++place) {
        std::string number = std::to_string(place + 1);
        if (SceneObject* beam = effect->Target()->Find("text_ui_jueseshengji/" + number + "/ui_jueseshengji_" + number))
            beam->SetActive(fed[place]);
    }
    light = Tweens::After(shines, [this] { ShowPromotion(); });
    light->For(promotion.Get());
}

void HeroResults::ShowPromotion() {
    if (!hero->heroMain) return;
    bool star = now.star > before.star, level = now.lv > before.lv;
    promotion->SetVisible(true);
    promotion->GetController("type")->SetPage(star ? "star" : level ? "level" : "exp");
    HeroDevelopWindow::ShowFigure(*promotion->Get<Graph>("spine"), figurePlace, *hero->heroMain, hero->GetFashionId(), 120);
    Ref<Component> firstLine = promotion->Get<Component>("level");
    HeroDevelopWindow::ShowStars(*promotion->Get<Component>("Star"), now.star, hero->IsAwake(), firstLine->X() + firstLine->Width() / 2);
    auto change = [&](const char* row, int64_t from, int64_t to) {
        auto line = promotion->Get<Component>(row);
        line->Get("CurrentValue")->SetText(std::to_string(from));
        line->Get("NewValue")->SetText(std::to_string(to));
        line->Get("NewValue")->SetColor(to > from ? Color{150, 240, 140, 255} : Color{});
        line->GetController("change")->SetPage(to == from ? "no" : "yes");
    };
    change("level", before.lv, now.lv);
    change("maxLevel", HighestLevel(before.star), HighestLevel(now.star));
    change("HpChange", before.hp, now.hp);
    change("ATKChange", before.atk, now.atk);
    change("DEFChange", before.def, now.def);
    promotion->GetTransition("animation1")->Play();
    UITool::CreatEffect(*promotion->Get<Graph>("Effect001"), "ui_jiesuanjiemian_texiao");
    if (star) {
        auto glow = promotion->Get<Graph>("Effect002");
        UITool::CreatEffect(*glow, "ui_jueseshengxing", 1.8f, [this, glow] {
            if (promotion->Visible()) UITool::CreatEffect(*glow, "ui_jueseshengxingloop");
        });
        ShowSign("a1", "b1");
    } else {
        bool highest = now.lv >= HighestLevel(now.star);
        ProcessBarCtrl::SetProcesBarParams(*promotion->Get<ProgressBar>("ExpProgressBar2"), before.exp, now.exp, before.lv, now.lv,
                                           now.star, 1, *hero->heroMain, promotion->Get("level/NewValue"), highest);
        promotion->Get("highest")->SetText(highest ? Describe(highestLevelWord) : "");
        ShowSign(level ? "a" : "a3", level ? "b" : "b3");
    }
}

void HeroResults::ShowSign(const char* first, const char* then) {
    UITool::ShowSign(*promotion->Get<Graph>("FlowerSpine"), "UiHeroLevelUp", first, then, 55);
}

void HeroResults::ShowNextSkill() {
    const ISkill* skill = nullptr;
    size_t slot = 0;
    while (!skill && !raised.empty()) {
        slot = raised.front();
        raised.erase(raised.begin());
        skill = FindSkill(hero->GetSkillIdByIndex(static_cast<int>(slot)));
    }
    skillUp->SetVisible(skill != nullptr);
    if (!skill) return;
    skillUp->Get<SkillIcon>("icon")->Init(skill, now.skills[slot]);
    skillUp->Get("Name")->SetText(LocalizedDataTool::GetString(skill->GetName()));
    skillUp->Get("CurrentValue")->SetText(std::to_string(before.skills[slot]));
    skillUp->Get("UpValue")->SetText(std::to_string(now.skills[slot]));
    skillUp->GetTransition("SkillA01")->Play();
}

}  // namespace Orvane

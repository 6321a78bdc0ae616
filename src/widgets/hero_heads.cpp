/*
 * Fills hero portraits from three kinds of knowledge: a live unit, a table row with numbers, or
 * bare looks. The first two end in ShowRow, which writes picture, quality, stars, level and marks
 * together; the third sets them itself. The unit version stores its hero, which ShowHeroTip needs
 * before it opens anything. HeroDevelopHead passes the work to the head inside it and adds marks
 * of its own.
 */
#include "widgets/hero_heads.h"

#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "toolkit/package.h"
#include "ui/ui_tool.h"
#include "widgets/hero_tips.h"

namespace Orvane {
namespace {

// A limit of 0 or less counts as no limit. If the table gives 60 for a star, level 60 is at the
// limit and 59 is not.
bool AtLimit(int level, int star) {
    int limit = Tables::Get<ConstantDataSet>().GetConststar_limit(star);
    return limit > 0 && level >= limit;
}

// The costume's icon wins when its row exists and names one; otherwise the hero's own icon is
// used.
std::string Portrait(const HeroMainTableData& row, int fashionId) {
    const HeroFashionMainTableData* fashion = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashionId);
    return UITool::GetHeroIcon(fashion && !fashion->icon.empty() ? fashion->icon : row.Icon);
}

}  // namespace

Ref<HeroHead> HeroHead::Create() {
    return dynamic_cast<HeroHead*>(Package::CreateObject("ui://CommonTools/HeroHead").Get());
}

void HeroHead::Init(const Ref<NormalHero>& newHero, bool usefashion) {
    hero = newHero;
    // A unit without its table row or with GUID 0 is treated like no unit. The early return below
    // then keeps ShowRow from dereferencing a missing row.
    bool known = hero && hero->heroMain && hero->GetGUID();
    for (const char* part : {"icon", "level", "levelBar"}) Get(part)->SetVisible(known);
    GetController("selection")->SetIndex(0);
    if (!known) {
        GetController("colorQuality")->SetIndex(0);
        GetController("star")->SetIndex(0);
        Get("max")->SetVisible(false);
        return;
    }
    const HeroFashionMainTableData* fashion =
        usefashion ? Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(hero->GetFashionId()) : nullptr;
    ShowRow(*hero->heroMain, hero->GetLevel(), hero->GetStar(),
            fashion ? UITool::GetFashionPic(fashion->picname) : Portrait(*hero->heroMain, hero->GetFashionId()));
    // Not every layout has this child. Without a costume row the text is emptied, so a head that
    // is filled again keeps no old name.
    if (Object* name = GetChild("heroName")) name->SetText(fashion ? LocalizedDataTool::GetString(hero->heroMain->name) : "");
}

void HeroHead::Init(const HeroMainTableData* row, int level, int star, int fashionId) {
    // Forgets an earlier unit, so that Hero() and ShowHeroTip do not answer for somebody who is no
    // longer shown.
    hero = nullptr;
    Get("icon")->SetVisible(row != nullptr);
    if (row) ShowRow(*row, level, star, Portrait(*row, fashionId));
    else GetController("colorQuality")->SetIndex(0);
}

void HeroHead::ShowRow(const HeroMainTableData& row, int level, int star, const std::string& picture) {
    Get("icon")->SetIcon(picture);
    GetController("colorQuality")->SetIndex(row.colorQuality);
    GetController("star")->SetIndex(star);
    GetController("awake")->SetPage(row.IsAwakened() ? "yes" : "no");
    Get("level")->SetVisible(true);
    // Level 0 means that there is none to show: the text stays blank and the bar below is hidden.
    Get("level")->SetText(level ? std::to_string(level) : "");
    Get("levelBar")->SetVisible(level != 0);
    Get("max")->SetVisible(AtLimit(level, star));
}

void HeroHead::Init(const std::string& heroIcon, int stars, int colorQuality, bool isAwake) {
    Get("icon")->SetVisible(true);
    Get("icon")->SetIcon(UITool::GetHeroIcon(heroIcon));
    GetController("colorQuality")->SetIndex(colorQuality);
    GetController("star")->SetIndex(stars);
    GetController("awake")->SetPage(isAwake ? "yes" : "no");
    for (const char* part : {"level", "levelBar", "max"}) Get(part)->SetVisible(false);
}

void HeroHead::ShowHeroTip(bool isSimple) {
    if (hero) HeroInfoUI::Show(*hero, *this, isSimple);
}

void HeroHead::SetMultSelect(bool chosen) {
    Get("multSelect")->SetVisible(chosen);
}
void HeroHead::SetSelected2(bool chosen) {
    Get("Selected2")->SetVisible(chosen);
}

void HeroDevelopHead::Init(const Ref<NormalHero>& hero, bool isNew) {
    Head()->Init(hero);
    Get("MainSelect")->SetVisible(false);
    SetNew(isNew);
    Get("assist")->SetVisible(hero && hero->IsAssistHero());
}

void HeroDevelopHead::SetNew(bool isNew) {
    Get("new")->SetVisible(isNew);
}

void HeroDevelopHead::SetHeadSelec(bool selected) {
    // The outer button's state and the inner head's mark have to change together.
    SetSelected(selected);
    Head()->SetSelected2(selected);
}

void HeroIcon::Init(const Ref<NormalHero>& hero) {
    if (!hero || !hero->heroMain) return;
    SetIcon(UITool::GetHeroIcon(hero->heroMain->Icon));
    Get("level")->SetText(std::to_string(hero->GetLevel()));
    GetController("star")->SetIndex(hero->GetStar());
    GetController("colorQuality")->SetIndex(hero->heroMain->colorQuality);
    GetController("max")->SetIndex(AtLimit(hero->GetLevel(), hero->GetStar()));
}

}  // namespace Orvane

#pragma once

#include "data/hero/units.h"
#include "toolkit/button.h"

namespace Orvane {

/// One hero as lists show it: portrait, quality, stars, level and marks.
class HeroHead : public Button {
public:
    static Ref<HeroHead> Create();
    /// None shows an empty place. With `usefashion` it wears its costume's picture.
    void Init(const Ref<NormalHero>& hero, bool usefashion = false);
    /// A hero of whom only this is known.
    void Init(const HeroMainTableData* heroMain, int level, int star, int fashionId = 0);
    const Ref<NormalHero>& Hero() const { return hero; }
    /// Somebody of whom only the looks are known.
    void Init(const std::string& heroIcon, int stars, int colorQuality, bool isAwake);
    void SetMultSelect(bool chosen);
    void SetSelected2(bool chosen);
    /// The list's own mark.
    void OpenSelection() { GetController("selection")->SetIndex(1); }
    /// All about the hero, or with `isSimple` what another player may know.
    void ShowHeroTip(bool isSimple = false);

private:
    void ShowRow(const HeroMainTableData& row, int level, int star, const std::string& picture);

    Ref<NormalHero> hero;
};

/// The same in the player's own list: new, lent, the chosen one, or material.
class HeroDevelopHead final : public Button {
public:
    void Init(const Ref<NormalHero>& hero, bool isNew);
    Ref<NormalHero> Hero() const { return Head()->Hero(); }
    void SetHeadSelec(bool selected);
    void SetNew(bool isNew);
    Ref<HeroHead> Head() const { return Get<HeroHead>("heroHead"); }
    void ShowHeroTip() { Head()->ShowHeroTip(); }
};

/// The small one beside equipment.
class HeroIcon final : public Button {
public:
    void Init(const Ref<NormalHero>& hero);
};

}  // namespace Orvane

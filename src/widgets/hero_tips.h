#pragma once

#include "data/hero/units.h"
#include "widgets/tip_panel.h"
#include "widgets/tip_window.h"

namespace Orvane {

/// A hero: attributes, skills, equipment and its suits.
class HeroInfoUI final : public SharedTip<HeroInfoUI> {
public:
    static constexpr const char* component = "HerorInfo";
    /// With `isSimple` only what another player may know.
    void Init(const NormalHero& hero, bool isSimple = false);
    static void Show(const NormalHero& hero, Object& from, bool isSimple = false);

protected:
    void OnClose() override;

private:
    void ShowEquipment(const NormalHero& hero);
    void ShowSuits(const NormalHero& hero, bool isSimple);
};

/// What a hero card gives, or somebody's hero: attributes at its star and level, and skills.
class TipHeroAndCardWindow final : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipHeroCardWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
};

}  // namespace Orvane

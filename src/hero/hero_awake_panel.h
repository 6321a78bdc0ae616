#pragma once

#include "hero/hero_panel.h"

namespace Orvane {

struct HeroAwakeDataTable;
struct HeroAwakeContentDataTable;

/// Six stages turn a hero into its awakened form, each for materials and gold.
class HeroAwakePanel final : public HeroPanel {
public:
    HeroAwakePanel(HeroDevelopWindow& frame, Ref<Component> pane);

    /// Tells the player why not, if there is nothing to awaken.
    bool CanShow(const Ref<NormalHero>& hero) const;
    void Show(const Ref<NormalHero>& hero) override;
    void OnAwakened();

private:
    static constexpr int stages = 6;
    static const HeroAwakeDataTable* Row(const NormalHero& hero);
    const HeroAwakeContentDataTable* Stage(const NormalHero& hero) const;
    void OnMaterial(EventContext& context);
    void OnAwake();

};

}  // namespace Orvane

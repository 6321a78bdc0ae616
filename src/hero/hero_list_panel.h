#pragma once

#include <vector>

#include "hero/hero_panel.h"

namespace Orvane {

/// The player's heroes, the best first, all or those of one star or one quality.
class HeroListPanel final : public HeroPanel {
public:
    HeroListPanel(HeroDevelopWindow& frame, Ref<Component> pane);

    /// Takes the roster as it is now.
    void Reload();
    void Show(const Ref<NormalHero>&) override { Reload(); }
    int Count() const { return static_cast<int>(heroes.size()); }
    int64_t First() const { return heroes.empty() ? 0 : heroes.front()->GetGUID(); }
    int64_t At(int place) const;
    int PlaceOf(int64_t guid) const;
    /// Only heroes that fit, until another filter is chosen: for the training's pages.
    void Offer(std::function<bool(const NormalHero&)> fits);

private:
    void Draw(int index, Component& item);
    void OnClick(EventContext& context);
    void OnFilter();
    void OnExtend();

    std::vector<Ref<NormalHero>> heroes;
    std::function<bool(const NormalHero&)> offered;
};

}  // namespace Orvane

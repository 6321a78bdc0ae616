#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "hero/hero_panel.h"

namespace Orvane {

/// The player's heroes, the best first, all or those of one star or one quality.
class HeroListPanel final : public DevelopPanel {
public:
    HeroListPanel(HeroDevelopWindow& frame, Ref<Component> pane);

    /// Takes the roster as it is now.
    void Reload();
    void Show(const Ref<NormalHero>&) override { Reload(); }
    int Count() const { return static_cast<int>(heroes.size()); }
    int64_t First() const { return heroes.empty() ? 0 : heroes.front()->GetGUID(); }
    int64_t At(int place) const;
    int PlaceOf(int64_t guid) const;
    void ScrollTo(int64_t guid);

    /// Without any filter.
    void ShowAll();
    /// Only heroes that fit, for the training's pages. None offers again what the player had chosen before.
    void Offer(std::function<bool(const NormalHero&)> fits);
    /// Heroes of this star, those of the lowest level first; the bar says so.
    void OfferStar(int star);
    /// The player has bought room for more.
    void OnExtended();

private:
    void Draw(int index, Component& item);
    void OnClick(EventContext& context);
    void ShowBar();
    void SetBar(int kind, int tag);
    /// Before the training sets the bar.
    void KeepOwn();
    /// The star or the quality that the bar asks for; 0 for all.
    int Wanted() const;

    std::vector<Ref<NormalHero>> heroes;
    std::function<bool(const NormalHero&)> offered;
    bool lowFirst = false;
    struct Bar {
        int kind = 0, tag = 0;
    };
    std::optional<Bar> own;  ///< what the player had chosen, while the training has set the bar
};

}  // namespace Orvane

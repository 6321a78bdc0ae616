#pragma once

#include <span>
#include <vector>

#include "data/hero/units.h"
#include "platform/tween.h"
#include "toolkit/component.h"

namespace Orvane {

class Graph;

/// How a hero is at some time, to tell later what it has gained.
struct HeroState {
    int64_t hp = 0, atk = 0, def = 0, exp = 0;
    int lv = 0, star = 0;
    std::vector<int> skills;

    static HeroState Of(const NormalHero& hero);
};

/// Celebrates what the training has brought: first a light on the hero, then the new values, then each skill that has grown. It
/// keeps all that it shows, whatever the player chooses meanwhile.
class HeroResults {
public:
    /// `lightPlace` is where the hero stands.
    HeroResults(Ref<Component> promotion, Ref<Component> skillUp, Ref<Graph> lightPlace);

    /// `fed` are the places from which others gave their experience.
    void Show(const Ref<NormalHero>& hero, const HeroState& before, std::span<const bool> fed);
    /// What comes after what is shown. False when nothing was.
    bool Next();
    /// The player has left; what he hasn't seen is over.
    void Drop();

private:
    void ShowLight(std::span<const bool> fed);
    void ShowPromotion();
    void ShowSign(const char* first, const char* then);
    void ShowNextSkill();

    const Ref<Component> promotion, skillUp;
    const Ref<Graph> lightPlace;
    const Vec2 figurePlace;
    Ref<NormalHero> hero;
    HeroState before, now;
    std::vector<size_t> raised;  ///< skill slots that the player hasn't seen yet
    Ref<Tween> light;
};

}  // namespace Orvane

#pragma once

#include <array>
#include <string>
#include <vector>

#include "hero/hero_panel.h"
#include "hero/hero_results.h"

namespace Orvane {

/// One hero grows by up to five others: in level, and at the limit of its stars by another star. Whoever is fed is chosen in
/// the list; nobody goes who is lent, locked or defends.
class HeroTrainPanel final : public DevelopPanel {
public:
    HeroTrainPanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> promotion, Ref<Component> skillUp);

    void Open() override;
    void Close() override;
    bool Back() override { return results.Next(); }
    void Show(const Ref<NormalHero>& hero) override;

    /// A tap in the list: into the first free place, or out again.
    void Place(const Ref<NormalHero>& hero);
    bool IsHead(const NormalHero& hero) const { return hero.GetGUID() == head; }
    bool IsMaterial(const NormalHero& hero) const;
    void Empty() { materials = {}; }
    /// The text key of what protects a hero from being fed; empty for one that may be.
    std::string WhyNot(const NormalHero& hero) const;
    /// The server has done it: shows what was gained.
    void OnRaised();

private:
    static constexpr size_t places = 5;
    /// What the list offers: everybody, heroes for the next star, or those that raise a skill.
    enum class Page { None, Upgrade, Evolution, Skill };
    using Heroes = std::vector<Ref<NormalHero>>;
    struct Gain {
        int64_t exp = 0, gold = 0;
        int64_t lost = 0;   ///< experience beyond the highest level
        int level = 0;      ///< that it would reach
        double rest = 0;    ///< how much of that level, below 1
        bool full = false;  ///< that is the highest
    };

    Ref<NormalHero> Head() const;
    Heroes Materials() const;
    void SetHead(const Ref<NormalHero>& hero);
    bool AtLimit(const NormalHero& hero) const;
    bool CanStarUp(const NormalHero& hero) const;
    static int SkillLevelsLeft(const NormalHero& hero);
    /// A skill of the trained hero would rise.
    bool RaisesSkill(const NormalHero& material) const;
    Gain Preview(const NormalHero& hero) const;
    Page BestPage() const;
    void Choose(Page wanted);
    void OnPage(Page wanted);
    void OnPlace(size_t place);
    void OnTrain();
    void OnStarUp();
    /// The text key of what is missing; empty when it can be done.
    std::string WhyNoLevel(const NormalHero& hero, const Heroes& chosen) const;
    std::string WhyNoStar(const NormalHero& hero, const Heroes& chosen) const;
    /// The text key of what the player may not have thought of.
    std::string Doubt(const NormalHero& hero, const Heroes& chosen) const;
    void Ask(bool starUp);
    void Send(bool starUp, int equipment, int64_t hero, const std::vector<int64_t>& food);

    HeroResults results;
    Page page = Page::None;
    int64_t head = 0;
    std::array<int64_t, places> materials{};

    int64_t trained = 0;             ///< for whom the last request went out
    HeroState asked;                 ///< as the hero was when the request went out
    std::array<bool, places> fed{};  ///< the places that were filled then
};

}  // namespace Orvane

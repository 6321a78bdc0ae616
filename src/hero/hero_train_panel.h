#pragma once

#include <array>
#include <string>
#include <vector>

#include "hero/hero_panel.h"

namespace Orvane {

/// One hero grows by up to five others: in level, and at the limit of its stars by another star. Whoever is fed is chosen in
/// the list; nobody goes who is lent, locked or defends.
class HeroTrainPanel final : public HeroPanel {
public:
    HeroTrainPanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> result);

    void Open() override;
    bool Close() override;
    void Show(const Ref<NormalHero>& hero) override;

    /// A tap in the list: into the first free place, or out again.
    void Place(const Ref<NormalHero>& hero);
    bool IsHead(const NormalHero& hero) const { return hero.GetGUID() == head; }
    bool IsMaterial(const NormalHero& hero) const;
    /// The text key of what protects a hero from being fed; empty for one that may be.
    std::string WhyNot(const NormalHero& hero) const;
    /// The server has done it: shows what was gained.
    void OnRaised();

private:
    static constexpr size_t places = 5;
    /// How the trained hero was, to tell what it gained.
    struct Before {
        int64_t hp = 0, atk = 0, def = 0, exp = 0;
        int lv = 0, star = 0;
        std::vector<int> skills;
    };
    struct Gain {
        int64_t exp = 0, gold = 0;
        int level = 0;       ///< that it would reach
        double rest = 0;     ///< how much of that level, up to 1
    };

    Ref<NormalHero> Head() const;
    std::vector<Ref<NormalHero>> Materials() const;
    void Clear();
    bool AtLimit(const NormalHero& hero) const;
    /// A skill of the trained hero would rise.
    bool RaisesSkill(const NormalHero& material) const;
    Gain Preview(const NormalHero& hero) const;
    void OnPlace(size_t place);
    void OnTrain();
    void OnStarUp();
    void Ask(bool starUp);
    void Send(bool starUp, int equipment);
    void ShowResult();
    void ShowNextSkill();
    static Before Take(const NormalHero& hero);

    const Ref<Component> result;
    int64_t head = 0;
    std::array<int64_t, places> materials{};
    Before before;
    std::vector<int> raisedSkills;  ///< slots that the player hasn't seen yet
};

}  // namespace Orvane

#pragma once

#include "hero/hero_panel.h"
#include "toolkit/button.h"

namespace Orvane {

struct HeroAwakeDataTable;
struct HeroAwakeContentDataTable;

/// Six stages turn a hero into its awakened form, each for materials and gold.
class HeroAwakePanel final : public DevelopPanel {
public:
    HeroAwakePanel(HeroDevelopWindow& frame, Ref<Component> pane);

    /// The player has the level for it.
    static bool IsOpen();
    /// Tells the player why not, if there is nothing to awaken.
    bool CanShow(const Ref<NormalHero>& hero) const;
    void Open() override { looked = -1; }
    void Show(const Ref<NormalHero>& hero) override;
    void OnAwakened();
    /// The player has seen what the stage brought.
    void OnResultClosed();

private:
    static constexpr int stages = 6;
    static const HeroAwakeDataTable* Row(const NormalHero& hero);
    static const HeroAwakeContentDataTable* Stage(const NormalHero& hero, int stage);
    static int Done(const NormalHero& hero);
    Ref<Button> Dot(int stage) const;
    void ShowSkill(const NormalHero& hero, const HeroAwakeDataTable& row);
    void ShowStage(const NormalHero& hero, int stage);
    void OnDot(int stage);
    void OnSkill();
    void OnMaterial(EventContext& context);
    void OnAwake();

    int looked = -1;       ///< the stage that the player looks at; -1 for the next one
    int64_t shown = 0;     ///< whose stages these are
    int awakening = -1;    ///< the stage that was asked for
    int64_t awakened = 0;  ///< and for whom
};

}  // namespace Orvane

#pragma once

#include <vector>

#include "engine/event_system.h"
#include "hero/hero_panel.h"

namespace Orvane {

struct HeroPieceTableData;

/// Pieces of heroes; enough of one kind combine.
class HeroPiecePanel final : public DevelopPanel {
public:
    HeroPiecePanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> info, Ref<Component> result);
    static bool HasPieces();
    bool Back() override;
    void Show(const Ref<NormalHero>&) override;
    /// Whom the chosen pieces make, and the stars it begins with.
    const HeroMainTableData* Promised(int& star) const;
    /// Not enough pieces yet.
    bool Lacks() const;
    /// Whoever was combined has been seen enough, and the list shows all pieces again.
    void Drop();
    /// The new hero is there.
    void OnCombined(EventArgs* args);

private:
    void Draw(int index, Component& item);
    void OnCombine();
    void CloseResult();

    const Ref<Component> info, result;
    const Vec2 figurePlace;
    std::vector<const HeroPieceTableData*> pieces;
    int chosen = 0;          ///< the item; it stays chosen when the list changes
    bool combining = false;  ///< once for one tap
    int64_t made = 0;        ///< who was combined last
};

}  // namespace Orvane

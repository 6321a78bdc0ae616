#pragma once

#include <vector>

#include "engine/event_system.h"
#include "hero/hero_panel.h"

namespace Orvane {

struct HeroPieceTableData;

/// Pieces of heroes; enough of one kind combine.
class HeroPiecePanel final : public HeroPanel {
public:
    HeroPiecePanel(HeroDevelopWindow& frame, Ref<Component> pane);
    static bool HasPieces();
    void Show(const Ref<NormalHero>&) override;
    /// The new hero is there.
    void OnCombined(EventArgs* args);

private:
    void Draw(int index, Component& item);
    void Combine();

    std::vector<const HeroPieceTableData*> pieces;
    int chosen = 0;       ///< the item; it stays chosen when the list changes
    bool asked = false;  ///< once for one tap
};

}  // namespace Orvane

#pragma once

#include "data/hero/units.h"
#include "toolkit/list.h"

namespace Orvane {

class SpiritAnimalNewMainWindow;

/// The parts of the god beast on show. One can be open: it shows what its next level brings and costs, and the others make
/// place for it.
class BeastParts {
public:
    BeastParts(SpiritAnimalNewMainWindow& page, Ref<Component> pane);
    void Show(const GodBeast& beast);
    /// -1 closes them all.
    void Open(int part);
    void SetRedDot(int part, bool visible);
    /// Whether any part can be raised now.
    static bool CanRaiseAny(const GodBeast& beast);
    /// What the next level of the body (0) or of a part brings and costs.
    static void ShowNextLevel(const GodBeast& beast, int slot, Component& panel);
    /// The panel's button: raises what it shows, or says why not.
    static void Raise(const GodBeast& beast, int slot, const Component& panel);

private:
    Ref<Component> Entry(int part) const { return dynamic_cast<Component*>(list->GetChildAt(part)); }
    void Fill(const GodBeast& beast, int part, Component& entry);

    SpiritAnimalNewMainWindow& page;
    Ref<List> list;
    int open = -1;
    float closedHeight = 0;
    Ref<Tween> stretching;
};

}  // namespace Orvane

#pragma once

#include <functional>

#include "toolkit/component.h"

namespace Orvane {

class EquipSellBag;
class EquipTip;
class ServerEquipData;

/// Sells any number of pieces at once. What was tapped last tells about itself beside the list.
class EquipSalePanel final {
public:
    /// `tipPlace` is what the tip covers; `window` has this panel.
    EquipSalePanel(Object& window, Ref<Component> pane, Ref<Object> tipPlace, std::function<void()> leave);
    ~EquipSalePanel();

    void Open();
    void Close();
    /// The bag is another one. Nothing is chosen any more.
    void Refresh();
    void OnSold();

private:
    Ref<EquipSellBag> Bag() const;
    void ShowTip(const Ref<ServerEquipData>& piece);
    void UpdatePrice();
    void OnSell();
    void Sell() const;

    Object& window;
    const Ref<Component> pane;
    const Ref<Object> tipPlace;
    Ref<EquipTip> tip;
};

}  // namespace Orvane

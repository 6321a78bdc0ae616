/*
 * Presses a page's remembered buttons again, and works out what a lost battle gives back.
 */
#include "ui/fight_end.h"

#include "data/item/items.h"
#include "toolkit/button.h"

namespace Orvane {

void TestStagegMsg::SetOfUIProcess(PageWindow& page) const {
    Ref<PageWindow> keep = &page;
    for (const std::string& name : btnsCall)
        if (auto pane = page.curOpContentPane)
            if (Ref<Button> button = pane->Find<Button>(name)) button->Click();
}

std::vector<std::pair<int, int>> InBattleCost::Refund() const {
    std::vector<std::pair<int, int>> items;
    // One point stays spent: 6 gives back 5, and 1 gives nothing.
    if (phy > 1) items.emplace_back(CommonEnum::StaminaId, phy - 1);
    if (itemId > 0) items.emplace_back(itemId, 1);
    return items;
}

}  // namespace Orvane

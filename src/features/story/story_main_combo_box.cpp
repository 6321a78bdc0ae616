/*
 * Marks the rows of the opened drop-down, once the base class has drawn them, as open or locked
 * and with a red dot.
 */
#include "story/story_main_combo_box.h"

#include "toolkit/controller.h"
#include "toolkit/list.h"

namespace Orvane {

void StoryMainComboBox::RenderDropDownList() {
    ComboBox::RenderDropDownList();
    Ref<List> list = DropDownList();
    for (size_t i = 0; list && i < tiers.size(); ++i) {
        // Row i shows tier i, so both must keep one order.
        auto* item = dynamic_cast<Component*>(list->GetChildAt(static_cast<int>(i)));
        if (!item) continue;
        item->GetController("state")->SetPage(tiers[i].unlock ? "open" : "locked");
        item->Get("redDot")->SetVisible(tiers[i].redDot);
    }
}

}  // namespace Orvane

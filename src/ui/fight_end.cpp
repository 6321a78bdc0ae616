#include "ui/fight_end.h"

#include "toolkit/button.h"

namespace Orvane {

void TestStagegMsg::SetOfUIProcess(PageWindow& page) const {
    Ref<PageWindow> keep = &page;
    for (const std::string& name : btnsCall)
        if (auto* pane = page.curOpContentPane)
            if (Ref<Button> button = pane->Find<Button>(name)) button->Click();
}

}  // namespace Orvane

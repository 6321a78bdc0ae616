/*
 * Builds a pop-up and closes it on a tap, unless the climb from the tapped object to the window
 * meets a Button.
 */
#include "widgets/tip_window.h"

#include "toolkit/button.h"

namespace Orvane {

void TipWindow::BuildTip(const std::string& packagePath, const std::string& component) {
    Build(packagePath, component);
    SetClick(Named(&TipWindow::OnClickBackButton, "OnClickBackButton"));
}

void TipWindow::OnClickBackButton(EventContext& context) {
    for (Object* at = context.initiator.Get(); at && at != this; at = at->Parent())
        if (dynamic_cast<Button*>(at)) return;
    CloseSelf();
}

}  // namespace Orvane

/*
 * Shows the name of an entrance, plays the start transition and closes when that ends. The
 * callback given in SetData is kept until the window hides and is then run once.
 */
#include "city/entrance_unlock_window.h"

#include "data/localized_data_tool.h"
#include "data/unlock/entrance_unlock_args.h"
#include "engine/script/class.h"
#include "platform/tween.h"
#include "toolkit/transition.h"

namespace Orvane {

void EntranceUnlockWindow::OnInit() {
    Build("UIRes/GuideWindow", "SysUnlockWindow");
}

void EntranceUnlockWindow::SetData(EventArgs* args) {
    if (auto* given = As<EntranceUnlockWindowArgs>(args)) {
        Get("title")->SetText(LocalizedDataTool::GetString(given->entrance));
        ended = given->ended;
    }
    // Played even when the arguments are of another type, since its end is what closes the window.
    if (ContentPane()) ContentPane()->GetTransition("start")->Play([this] { CloseSelf(); });
}

void EntranceUnlockWindow::OnHide() {
    EnforceWindow::OnHide();
    // After the window manager has finished with this window: what follows may open it again.
    if (auto next = std::exchange(ended, nullptr)) Tweens::After(0, next);
}

SCRIPT_ARGS(EntranceUnlockWindowArgs, entrance, ended)

}  // namespace Orvane

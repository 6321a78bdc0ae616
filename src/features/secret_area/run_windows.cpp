/*
 * Ties BarWindow to its page in the UI manager it is given.
 */
#include "secret_area/bar_window.h"
#include "secret_area/windows.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterRunWindows(UIManager& ui) {
    ui.Register<BarWindow>(EnforceWindowPage::BarWindow);
}

}  // namespace Orvane

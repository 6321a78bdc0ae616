#include "secret_area/windows.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterRunWindows(UIManager&) {}

}  // namespace Orvane

#include "secret_area/windows.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterEntranceWindows(UIManager&) {}

}  // namespace Orvane

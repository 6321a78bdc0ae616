/*
 * Gathers the three groups of window registrations behind one call on the same UI manager.
 */
#include "secret_area/secret_area.h"

#include "secret_area/windows.h"

namespace Orvane {

void RegisterSecretAreaWindows(UIManager& ui) {
    RegisterEntranceWindows(ui);
    RegisterChamberWindows(ui);
    RegisterRunWindows(ui);
}

}  // namespace Orvane

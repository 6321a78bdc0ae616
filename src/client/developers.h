#pragma once

#include "devtools/dev_tools.h"

namespace Orvane {

/// The developers' tools, with the battle in their reach. None unless the settings ask for them.
std::unique_ptr<DevTools> CreateDevTools();

}  // namespace Orvane

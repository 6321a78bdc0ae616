#pragma once

namespace Orvane {

/// Makes the toolkit's objects, the window manager and the shared arguments known to scripts.
bool BindToolkit();

}  // namespace Orvane

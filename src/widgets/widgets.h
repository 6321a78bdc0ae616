#pragma once

namespace Orvane {

/// Gives the shared components of "CommonTools" their classes.
void RegisterWidgets();

}  // namespace Orvane

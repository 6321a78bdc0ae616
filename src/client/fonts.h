#pragma once

#include "data/localization_path.h"

namespace Orvane {

/// Windows name two fonts, for titles and for texts; the language decides what stands behind them. The content may bring its
/// own ("Fonts/KR_IBM.ttf"); else they are the system's, with the letter shapes of the language.
void UseFonts(LocationType location);

}  // namespace Orvane

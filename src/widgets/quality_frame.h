#pragma once

#include <string>

namespace Orvane {

/// The picture around an item, by its quality; also for something that is sold like one.
std::string QualityFrame(int quality);

}  // namespace Orvane

#pragma once

#include <string>

namespace Orvane {

/// The picture around an item, by its quality.
std::string ItemFrame(int quality);

}  // namespace Orvane

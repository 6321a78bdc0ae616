#pragma once

#include <cstdint>
#include <string>

namespace Orvane {

/// With separators: 1250000 as "1,250,000".
std::string Grouped(int64_t number);

}  // namespace Orvane

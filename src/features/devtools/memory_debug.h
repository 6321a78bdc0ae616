#pragma once

#include <string>

namespace Orvane {

/// The memory that the program holds now, a line for each figure.
std::string MemoryFigures();

}  // namespace Orvane

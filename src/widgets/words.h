#pragma once

#include <string>
#include <vector>

namespace Orvane {

/// A text by its number; empty when there is none.
std::string Describe(int id);
/// One below the other.
std::string Describe(const std::vector<int>& ids);
/// The name of something that can be owned; empty when there is no such thing.
std::string GoodsName(int item);

}  // namespace Orvane

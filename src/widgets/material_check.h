#pragma once

#include <cstdint>

namespace Orvane {

/// Whether the player has so many of an item. With `tip` he is led to more of it when he hasn't.
bool CheckMaterialIsFull(int itemId, int64_t needNum, bool tip);

}  // namespace Orvane

#pragma once

#include "data/shop/bag_extend_table.h"

namespace Orvane {

/// Leads to more room for heroes or equipment, while there is more to be had.
void ExtendBag(BagKind bag);

}  // namespace Orvane

#pragma once

namespace Orvane {

/// Real money, in which the prices of recharging are shown.
enum class MoneyType { None = 0, RMB = 1, HKD = 2, TWD = 3, USD = 4, KRW = 5 };

}  // namespace Orvane

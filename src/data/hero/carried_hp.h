#pragma once

namespace Orvane {

/// Where wounds last from one fight to the next. Each keeps its own.
enum class CarriedHp { None, Expedition, SecretArea };

}  // namespace Orvane

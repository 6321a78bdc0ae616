#pragma once

#include <cstdint>

#include "data/hero/carried_hp.h"

namespace Orvane {

class Component;
class HeroBase;
class ProgressBar;

/// What a unit has left of its hit points. True when that is nothing.
bool ShowCarriedHp(ProgressBar& bar, const HeroBase& unit, CarriedHp where);
bool ShowCarriedHp(ProgressBar& bar, int64_t current, int64_t max);
/// The same in a head that can do without: its bar appears, and its mark when the unit is dead.
void ShowNoRecovery(Component& head, const HeroBase& unit, CarriedHp where);

}  // namespace Orvane

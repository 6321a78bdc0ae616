#pragma once

#include <string>

#include "data/hero/units.h"

namespace Orvane {

/// How to play a hero, and what players say about it. `heroBase` is the player's own unit, if he looks at one; `from` names the
/// pop-up that asks.
void GetHeroComment(int heroId, const Ref<HeroBase>& heroBase = nullptr, const std::string& from = "");

}  // namespace Orvane

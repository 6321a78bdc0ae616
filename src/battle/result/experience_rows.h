#pragma once

namespace Orvane {

class List;
struct BattleEndArg;

/// One row for each unit that fought, and for those who watched: what it has learned, and how its bar fills. What came on top stands
/// beside it. False when nobody learned anything.
bool ShowExperience(List& list, const BattleEndArg& result);

}  // namespace Orvane

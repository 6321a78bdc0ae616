#pragma once

namespace Orvane {

class List;
namespace GameMessage {
class rewardsInfo;
}

/// One row for each unit that fought: what it has learned, and how its bar fills. False when nobody learned anything.
bool ShowExperience(List& list, const GameMessage::rewardsInfo& rewards);

}  // namespace Orvane

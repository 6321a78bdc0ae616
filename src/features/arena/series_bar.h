#pragma once

#include "toolkit/component.h"

namespace Orvane {

class ArenaDataManage;

/// How a series goes: wins on a bar with boxes, defeats beside it, and the grade that is at stake.
class RewardShowComponent final : public Component {
public:
    void Init(const ArenaDataManage& arena);
    /// Posts OnPVCGetCheckPointAllBox when the series is over and nothing is left to open.
    void RefreshPVCAllBox(const ArenaDataManage& arena);
};

}  // namespace Orvane

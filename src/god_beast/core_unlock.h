#pragma once

#include "toolkit/component.h"

namespace Orvane {

struct GodbeastCoreTableData;

/// Tells that a core of a god beast has opened, until the player taps.
class CoreUnlock final : public Component {
public:
    /// None when the package lacks it.
    static Ref<CoreUnlock> Create();
    void Init(const GodbeastCoreTableData& core);
    void OnConstruct() override;
};

}  // namespace Orvane

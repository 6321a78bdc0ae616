#pragma once

#include "toolkit/component.h"

namespace Orvane {

struct GodbeastCoreTableData;

/// Something has become of a god beast's core. It is told until the player taps.
class CoreNews : public Component {
public:
    void OnConstruct() override;

protected:
    void Show(const GodbeastCoreTableData& core);
};

/// It has opened.
class CoreUnlock final : public CoreNews {
public:
    /// None when the package lacks it.
    static Ref<CoreUnlock> Create();
    void Init(const GodbeastCoreTableData& core);
};

/// It has reached a level.
class CoreUpgrading final : public CoreNews {
public:
    static Ref<CoreUpgrading> Create();
    void Init(const GodbeastCoreTableData& core, int level);
};

}  // namespace Orvane

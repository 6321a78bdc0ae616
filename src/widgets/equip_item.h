#pragma once

#include "data/equip/server_equip_data.h"
#include "toolkit/button.h"

namespace Orvane {

/// A piece of equipment, or one unit of what pieces are fed with.
class EquipItem final : public Button {
public:
    static Ref<EquipItem> Create();
    /// None shows an empty place.
    void Init(const Ref<ServerEquipData>& equip, bool showHero = false);
    const Ref<ServerEquipData>& Equip() const { return equip; }
    void SetMultSelect(bool chosen);
    void SetNew(bool isNew);

private:
    Ref<ServerEquipData> equip;
};

}  // namespace Orvane

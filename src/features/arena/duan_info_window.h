#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

struct PVCClassTableData;

/// All grades of the arena, and what they bring.
class ArenaDuanInfoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ArenaDuanInfoWindow; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void RenderListItem(int index, Component& item);
};

class DuanDetailItem final : public Component {
public:
    void SetInfo(const PVCClassTableData& data, bool islast);
};

}  // namespace Orvane

#pragma once

#include "data/shop/bag_extend_table.h"
#include "engine/question.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Makes a bag larger, step by step. Opened with an IntArg: 1 for heroes, 2 for equipment.
class BagextensionWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BagextensionWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void InitBagMsg();
    void OnOK();
    void OnBuyBagExternRET() { Extended(MessageDefine::OnBuyBagExternRefreshUI); }
    void OnBuyEquipBagExternRET() { Extended(MessageDefine::OnBuyEquipBagExternRefreshUI); }
    void Extended(MessageDefine refresh);

    BagKind bag = BagKind::Hero;
    const BagExtendTableData* next = nullptr;  ///< none when the bag can't grow any more
    Question extending;
};

}  // namespace Orvane

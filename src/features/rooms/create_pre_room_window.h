#pragma once

#include <vector>

#include "toolkit/combo_box.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct TeamIndexTableData;
struct TeamRoomTableData;

/// Several things, some of which can't be chosen yet.
class PreRoomComboBox final : public ComboBox {
public:
    std::vector<bool> unlock;  ///< by their places; what it doesn't name is open

protected:
    void RenderDropDownList() override;
};

/// What a new room is for, or other rules for the player's own.
class CreatePreRoomWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::CreatePreRoomWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void InitDiffCombo();
    void OnCreated();
    void OnOK();
    void OnClose() { CloseSelf(); }

    std::vector<const TeamIndexTableData*> indexList;
    std::vector<const TeamRoomTableData*> diffList;
    bool changes = false;
};

}  // namespace Orvane

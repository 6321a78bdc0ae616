#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

struct HeroAwakeMaterialDataTable;

/// Makes awakening materials of lower ones, or takes higher ones apart. It opens on the recipe for the item that is missing.
class SynthesisWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SynthesisWindow; }
    void OnInit() override;
    void OnShown() override;
    void SetData(EventArgs* args) override;

private:
    void Choose(const HeroAwakeMaterialDataTable* row);
    void Redraw();
    void OnMore();
    void OnLess();
    void OnMake();

    const HeroAwakeMaterialDataTable* recipe = nullptr;
    int count = 1;
};

}  // namespace Orvane

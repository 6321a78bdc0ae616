#pragma once

#include "data/hero/combine_table.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Which heroes lead to the rarest ones, and through whom. Nothing is done here.
class HeroComposeWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::HeroComposeWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnHero(EventContext& context);
    void OnBack();
    void ShowTree(const HeroCombineTableData& top);

    std::vector<const HeroCombineTableData*> tops;
};

}  // namespace Orvane

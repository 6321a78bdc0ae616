#pragma once

#include <memory>

#include "data/common_args.h"
#include "hero/hero_panel.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class HeroEquipPanel;

/// Whose equipment the page shows.
struct EquipmentWindowArgs final : WinPageArgs {
    Ref<NormalHero> hero;
    explicit EquipmentWindowArgs(Ref<NormalHero> hero = nullptr) : hero(std::move(hero)) {}
};

/// What one hero wears, beside the bag. The heroes' own page has the same as one of its tabs; scripts open this one.
class EquipmentWindow final : public PageWindow, public HeroPage {
public:
    EquipmentWindow();
    ~EquipmentWindow() override;
    WindowPage SelfPage() const override { return WindowPage::EquipmentWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override { Redraw(); }

    Ref<NormalHero> Hero() const override;
    void Redraw() override;
    void React(const std::vector<std::string>& animations) override;
    Object& Self() override { return *this; }
    void RunPanelStep(std::string_view step, const std::function<void()>& body) override { RunStep(step, body); }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnBack();
    void OnSynchronised();

    int64_t shown = 0;
    std::string figure;  ///< who stands there, and in which dress
    std::unique_ptr<HeroEquipPanel> gear;
};

}  // namespace Orvane

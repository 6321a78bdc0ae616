#pragma once

#include "data/hero/units.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The god beasts: their levels, three parts each, and the core whose power they bring to battle.
class SpiritAnimalMainWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::SpiritAnimalMainWindow; }
    void OnInit() override;
    void OnShown() override;
    void Refresh() override;

private:
    static constexpr int parts = 4;  ///< the body, and three parts

    Ref<GodBeast> Beast() const;
    void ShowParts(const GodBeast& beast);
    void ShowCores(const GodBeast& beast);
    void OnBeast(EventContext& context);
    void OnPart(int part);
    void OnCore(int core);
    void OnOneKey();
    void OnBack();
    void OnGrown();

    int shown = 0;  ///< the beast's id
    int figure = 0;
    Vec2 figurePlace;
};

}  // namespace Orvane

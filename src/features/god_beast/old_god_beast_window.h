#pragma once

#include "god_beast/god_beast_window.h"

namespace Orvane {

/// The god beasts as they were at first: a beast grows by materials instead of food, and the page itself makes them of others.
/// Scripts open it.
class SpiritAnimalOldMainWindow final : public SpiritAnimalNewMainWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::SpiritAnimalOldMainWindow; }
    void OnInit() override;
    void InitData(EventArgs* args) override;

private:
    void Redraw() override;
    void OnBack() override;
    void OnCoreUnlock(EventArgs* args) override;
};

}  // namespace Orvane

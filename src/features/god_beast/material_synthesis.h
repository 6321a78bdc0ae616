#pragma once

#include <functional>

#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct GodbeastMaterialData;

/// Makes materials by a recipe, or takes them apart: how many times, what goes in, what comes out, and what it costs.
class SynthesisCom final : public Component {
public:
    void OnConstruct() override;
    /// Once, until the player wants more.
    void Init(const GodbeastMaterialData& recipe);
    /// The same recipe, after the bag has changed.
    void RefreshSynthesis();
    /// What comes before the server is asked; false when the player has been led elsewhere.
    std::function<bool(int64_t gold)> mayMake;

private:
    void Show();
    /// What gold and materials are enough for.
    int64_t Most() const;
    void OnAdd();
    void OnSub();

    const GodbeastMaterialData* recipe = nullptr;
    int num = 1;
};

/// Both steps from the lowest material to the highest, each in its part of the pane.
void ShowBothSteps(const Component& pane);

/// The recipes for the god beasts' materials.
class SpiritAnimalSynthesisWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SpiritAnimalSynthesisWindow; }
    void OnInit() override;
    void OnShown() override;
    void SetData(EventArgs* args) override;

private:
    void OnCombined();
};

/// Both steps side by side. Scripts open it.
class SpiritSynthesisWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SpiritSynthesisWindow; }
    void OnInit() override;
    void OnShown() override;
    void SetData(EventArgs* args) override;

private:
    void OnCombined();
};

}  // namespace Orvane

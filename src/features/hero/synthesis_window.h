#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

struct HeroAwakeMaterialDataTable;

/// Makes awakening materials of lower ones, or takes higher ones apart. Each group of materials has three tiers, and so two steps
/// in each direction. With "item|missing" it opens on what makes that item, as often as it is needed and possible.
class SynthesisWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SynthesisWindow; }
    void OnInit() override;
    void OnShown() override;
    void SetData(EventArgs* args) override;

private:
    static constexpr int tiers = 3;
    void DrawGroup(int place, Component& item) const;
    void ShowGroups();
    void Choose(int newGroup, bool isSenior);
    void Redraw();
    void SetCount(int newCount);
    void OnChanged();
    void OnMore() { SetCount(count + 1); }
    void OnLess() { SetCount(count - 1); }
    void OnMake();
    void OnMade();

    std::vector<int> groups;
    int group = 0;  ///< its place among them
    int count = 1;
    bool split = false;  ///< of the last request
    const HeroAwakeMaterialDataTable* recipe = nullptr;
};

}  // namespace Orvane

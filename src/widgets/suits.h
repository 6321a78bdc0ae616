#pragma once

#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct EquipSuitData;

/// A suit among others, with how many of its pieces there are.
class EquipSuitItem final : public Button {
public:
    void Init(const EquipSuitData& suit, int count);
    void SetNew(bool isNew) { Get("new")->SetVisible(isNew); }
};

/// What a suit gives, reached or not.
class EquipSuitProperty final : public Label {
public:
    void Init(const EquipSuitData& suit, bool unlock);
};

/// A suit that a hero wears.
class HeroSuitProperty final : public Label {
public:
    void Init(const EquipSuitData& suit);
};

/// All that a suit gives.
class SuitDetail final : public Label {
public:
    void Init(const EquipSuitData& suit);
};

/// All suits.
class SuitDetailWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SuitDetailWindow; }

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

}  // namespace Orvane

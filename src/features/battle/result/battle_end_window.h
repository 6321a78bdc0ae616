#pragma once

#include <memory>

#include "ui/smart_res_window.h"

namespace Orvane {

class BattleEnding;

/// How a battle ended, above its field.
class BattleEndNewWindow final : public EnforceWindow {
public:
    BattleEndNewWindow();
    ~BattleEndNewWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BattleEndNewWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    std::unique_ptr<BattleEnding> ending;
};

/// The same as a page, which scripts open. It knows one kind of reward, and no stars.
class BattleEndWindow final : public PageWindow {
public:
    BattleEndWindow();
    ~BattleEndWindow() override;
    WindowPage SelfPage() const override { return WindowPage::BattleEndWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    std::unique_ptr<BattleEnding> ending;
};

}  // namespace Orvane

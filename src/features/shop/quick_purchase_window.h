#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

class IItem;
struct StaminaBuy;

/// Buys a fixed amount of something, opened with an IntArg of the item. The price grows with the purchases.
class QuickPurchaseWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::QuickPurchaseWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowOffer();
    void ShowPrice();
    void OnOK();
    void OnBuyStaminaRET(EventArgs* args);

    const IItem* item = nullptr;
    const StaminaBuy* price = nullptr;  ///< none when nobody sells it
    int bought = 0;
};

/// Tells that a currency is short, opened with an IntArg of it.
class QuickGoToShopWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::QuickGoToShopWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

}  // namespace Orvane

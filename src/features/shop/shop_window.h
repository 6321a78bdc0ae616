#pragma once

#include <cstdint>
#include <vector>

#include "data/day_turn.h"
#include "shop/goods_shelf.h"
#include "shop/recharge_shelf.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct ShopData;

/// The shops, by tabs and tabs below them. Opened with ShopWindowArgs it begins with one of them, or with a good in it.
class ShopWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ShopWindow; }
    /// Also comes while the page is open: its own plus signs lead here.
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    Component& Panel() const { return *curOpContentPane; }
    void ShowNames(int shopId);
    void ShowShops(int shopId);
    void OnName(EventContext& context);
    void OnShop(EventContext& context);
    void Open(const ShopData& wanted);
    /// "Now" and short purses lead to the first page of recharging.
    void OpenRecharge();
    void ShowCountdown();
    void OnRefresh();
    void OnBack();

    // What the server's answers are about may have been left meanwhile.
    bool Sells() const;
    bool IsGifts() const;
    void OnGoods();
    void OnGiftPacks();
    void OnPaid();

    GoodsShelf goods;
    RechargeShelf recharge;
    std::vector<int> names;              ///< of the first tabs
    std::vector<const ShopData*> shops;  ///< of the chosen one
    const ShopData* shop = nullptr;      ///< the one that is shown
    int64_t renewed = 0;                 ///< the end of the countdown after which the goods were asked for
    float shelfHeight = 0;               ///< as it was drawn
    int frames = 0;
    DayTurn newDay;
};

}  // namespace Orvane

#pragma once

#include <cstdint>
#include <vector>

#include "data/item/reward_item.h"
#include "data/shop/server_shop_data.h"
#include "shop/server_gift_shop.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Shows what is sold, lets the player choose how many, and buys it.
class BuyWindow : public EnforceWindow {
protected:
    /// What one costs now, and what it would cost without a discount.
    struct Price {
        int money = 0, now = 0, usual = 0;
    };

    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    void Update() override;

    virtual Price GetPrice() const = 0;
    /// -1 without a limit.
    virtual int GetLeft() const = 0;
    virtual bool CanBuy() const = 0;
    /// The sale has just ended, as the player learns when he buys.
    virtual bool IsOver() const { return false; }
    /// All that comes into the bags.
    virtual std::vector<RewardItem> GetYield() const = 0;
    virtual void Send(int number) = 0;
    virtual void SayMoneyIsShort() = 0;
    /// Several times a second: how long something still takes.
    virtual void ShowTime() = 0;

    void Choose(int number);
    void ShowCost();
    /// What is in the parcel, and what comes by mail.
    void ShowContents(const std::vector<RewardItem>& common, const std::vector<RewardItem>& mail, bool quantity);
    int Number() const { return num; }

private:
    int64_t Owned() const;
    /// How many the player may buy and can pay; 0 when he can't pay one.
    int GetMaximum() const;
    void OnReduce();
    void OnAdd() { Raise(num + 1); }
    void OnMax();
    /// To this many, or says why not.
    void Raise(int to);
    void OnBuy();

    int num = 1, frames = 0;
};

struct ShopItemBuyWindowArgs final : EventArgs {
    Ref<ServerShopItemData> shopItem;
    ShopItemBuyWindowArgs() = default;
    explicit ShopItemBuyWindowArgs(Ref<ServerShopItemData> good) : shopItem(std::move(good)) {}
};

/// Buys a good of a shop.
class ShopItemBuyWindow final : public BuyWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ShopItemBuyWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnShown() override;
    Price GetPrice() const override;
    int GetLeft() const override;
    bool CanBuy() const override;
    std::vector<RewardItem> GetYield() const override;
    void Send(int number) override;
    void SayMoneyIsShort() override;
    void ShowTime() override;

private:
    void Show();
    /// The answer may belong to what the player looked at before.
    void OnShopBuyRET(EventArgs* args);
    /// The shop has other goods, or the same at another price.
    void OnShopInfoRET();

    Ref<ServerShopItemData> good;
};

struct ShopGiftItemBuyWindowArgs final : EventArgs {
    Ref<ServerGiftItemData> shopItem;
    ShopGiftItemBuyWindowArgs() = default;
    explicit ShopGiftItemBuyWindowArgs(Ref<ServerGiftItemData> pack) : shopItem(std::move(pack)) {}
};

/// Buys a parcel, or tells when that will be possible.
class ShopGiftItemBuyWindow final : public BuyWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ShopGiftItemBuyWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnShown() override;
    Price GetPrice() const override;
    int GetLeft() const override;
    bool CanBuy() const override;
    bool IsOver() const override;
    std::vector<RewardItem> GetYield() const override;
    void Send(int number) override;
    void SayMoneyIsShort() override;
    void ShowTime() override;

private:
    void Show();
    void OnGiftPackShop();

    Ref<ServerGiftItemData> pack;
    int purchases = 0;  ///< as of the opening
};

}  // namespace Orvane

#pragma once

#include "data/secret_area/secret_area_args.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Something for battles that the way's shop sells.
class BattleShopItem final : public Button {
public:
    void Init(const SecretareaItemTableData& item, bool owned);
    void SetOwned(bool owned) { GetController("state")->SetIndex(owned ? 1 : 0); }
};

/// A shop on the way: halidoms, and things for battles. It stays until the player goes on, so the back key leaves it open.
class SecretAreaShopWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaShopWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    /// With `SecretAreaShopWindowArgs`.
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    /// Which of the two lists the player chooses from.
    enum Chosen { Halidom, Item, Nothing };

    void Redraw();
    void ShowGoodsList();
    void ShowItemList();
    void ShowRes();
    bool CheckItemListHasSpace() const;
    void ShowItemReplaceCom();
    /// The row's id behind what is chosen; 0 when nothing is.
    int ChosenIn(const char* list) const;

    void OnSelectHalidom();
    void OnSelectItem();
    void OnSelectReplace(EventContext& context);
    void OnCloseReplace();
    void OnRefresh();
    void OnBuy();
    void BuyItem(std::optional<int> replaces);
    void OnLeave();
    void OnAdjust();
    void OnSecretAreaRefreshShopRET(EventArgs* args);
    void OnSecretAreaBuyHalidomRET(EventArgs* args);

    SecretAreaShopWindowArgs shop;
    double end = 0;  ///< of the room's time
};

}  // namespace Orvane

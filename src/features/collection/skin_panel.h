#pragma once

#include <vector>

#include "data/hero/collection_args.h"
#include "data/hero/fashion_tables.h"
#include "data/shop/server_shop_data.h"
#include "toolkit/button.h"

namespace Orvane {

class List;

/// The costumes of one hero on a rail, and what can be done with the one in the middle: wear it, buy it, or read how it is got.
class CmptSkinPanel final : public Component {
public:
    void OnConstruct() override;
    /// Everything anew, with the wanted costume in the middle, else with the one that is worn.
    void Init(const HeroFashionArgs& args);
    /// What is known of the costumes has changed; the player goes on looking at the same one.
    void Reload();
    int Shown() const { return row ? row->id : 0; }

private:
    enum class State { Wear, Normal, Have, Lock };
    State StateOf(const HeroFashionMainTableData& costume) const;
    int Group() const;
    bool InShop() const { return from == FormSysEnum::Shop; }
    Ref<List> Rail() const;
    void Center(int index, bool animated);
    /// Cards grow towards the middle.
    void OnScroll();
    /// The nearest one wins.
    void OnScrollEnd();
    int Nearest() const;
    void Select(int index);
    void ShowTexts();
    void ShowActions();
    void ShowGood();

    void OnWear();
    void OnBuy(int moneyIndex);
    void OnShop();

    FormSysEnum from = FormSysEnum::HeroDevelop;
    Ref<HeroBase> heroBase;
    int heroGroup = 0;
    std::vector<const HeroFashionMainTableData*> costumes;
    const HeroFashionMainTableData* row = nullptr;  ///< in the middle
    Ref<ServerShopItemData> good;                   ///< that sells it
};

}  // namespace Orvane

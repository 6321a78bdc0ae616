#pragma once

#include <vector>

#include "shop/server_gift_shop.h"
#include "toolkit/component.h"

namespace Orvane {

class List;
class ServerShopItemData;

/// Marks the first item of each row, whose picture is the board under all of them.
void ShowBoard(const List& list, int index, Component& item);

/// The part of the shop's page where goods, costumes and parcels stand.
class GoodsShelf {
public:
    void Init(Ref<Component> page);

    void Clear();
    /// What the open shop sells. The good that the player came for is opened.
    void ShowGoods();
    void ShowGiftPacks();
    /// The answer for the open shop has come.
    bool IsFilled() const { return view != View::Nothing; }
    /// To open once it is there: a good's number, or a costume's own; 0 for none.
    int showGoodId = 0;

private:
    enum class View { Nothing, Goods, Costumes, Packs };

    Ref<List> Grid() const;
    void Show(View newView, size_t count);
    void Draw(int index, Component& item);
    void ShowWhetherMore();
    void Open(int index);

    Ref<Component> page;
    View view = View::Nothing;
    std::vector<Ref<ServerShopItemData>> goods;
    ServerGiftShop::Items packs;
};

}  // namespace Orvane

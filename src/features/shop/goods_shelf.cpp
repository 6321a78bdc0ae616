/*
 * Fills the shop page with goods, costumes or parcels, using one list for costumes and another for
 * the rest. The view decides which list is meant, how a cell is drawn and what a tap opens, so it
 * is set before the list is touched. ShowGoods and ShowGiftPacks store their items first and then
 * pass the count to Show, because drawing and opening look the items up by index.
 */
#include "shop/goods_shelf.h"

#include <algorithm>

#include "data/hero/collection_args.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/server_data.h"
#include "data/shop/server_shop_data.h"
#include "shop/buy_window.h"
#include "shop/shop_items.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {

void ShowBoard(const List& list, int index, Component& item) {
    // The last row's first index: 10 items in 4 columns give 9 / 4 * 4 = 8. At least one column is
    // assumed, to keep the division from failing.
    const int columns = std::max(1, list.ColumnCount()), last = (list.ItemCount() - 1) / columns * columns;
    // A single row counts as the top, since index 0 is tested before the last row.
    item.GetController("back")->SetPage(index % columns ? "no" : index == 0 ? "top" : index == last ? "bottom" : "middle");
}

void GoodsShelf::Init(Ref<Component> newPage) {
    page = std::move(newPage);
    for (const char* name : {"goodsList", "goodsListSkin"}) {
        auto list = page->Get<List>(name);
        list->SetVirtual();
        list->OnDraw([this](int index, Component& item) { Draw(index, item); });
        list->OnClickItem([this](EventContext& context) {
            Ref<List> grid = Grid();
            // A virtual list has children only for the cells in sight, so a child's place must be
            // turned into the item's index.
            Open(grid->ChildIndexToItemIndex(grid->ChildIndex(context.item.Get())));
        });
        list->On(UIEvent::Scroll).Add(EventCallback([this](EventContext&) { ShowWhetherMore(); }));
    }
}

Ref<List> GoodsShelf::Grid() const {
    return page->Get<List>(view == View::Costumes ? "goodsListSkin" : "goodsList");
}

void GoodsShelf::Clear() {
    Show(View::Nothing, 0);
}

// Scrolls to the top only when the view changes; a refresh of the same view leaves the player
// where he was.
void GoodsShelf::Show(View newView, size_t count) {
    const bool same = view == newView;
    view = newView;
    page->GetController("tpye")->SetPage(view == View::Costumes ? "skin" : "normal");
    // Grid reads view, so this must follow the assignment above.
    Ref<List> grid = Grid();
    grid->SetItemCount(static_cast<int>(count));
    if (!same && grid->Scroll()) grid->Scroll()->ScrollTop();
    ShowWhetherMore();
}

void GoodsShelf::ShowWhetherMore() {
    const ScrollPane* scroll = Grid()->Scroll();
    page->Get("downWarn")->SetVisible(view != View::Nothing && scroll && !scroll->IsBottomMost());
}

void GoodsShelf::ShowGoods() {
    const auto& shop = ServerData<ServerShopData>();
    const bool costumes = shop.Shop() && shop.Shop()->shopclienttype == static_cast<int>(ShopClientType::Fashion);
    goods = costumes ? shop.GetFashionItem() : shop.ItemList();
    // HaveFashion serves as the sort key: false goes before true, and the stable sort keeps the
    // shop's order within both halves.
    const auto& wardrobe = ServerData<ServerHeroSkinData>();
    // What the player hasn't got comes first.
    if (costumes) std::ranges::stable_sort(goods, {}, [&](const auto& good) { return wardrobe.HaveFashion(good->goodsData->materialid); });
    Show(costumes ? View::Costumes : View::Goods, goods.size());
    // The wish is cleared as it is read, so it is tried once, found or not. The search comes after
    // the sorting, as the index has to match the list on the page.
    if (int wanted = std::exchange(showGoodId, 0)) {
        auto found = std::ranges::find_if(goods, [wanted, costumes](const auto& good) {
            return good->id == wanted || (costumes && good->goodsData->materialid == wanted);
        });
        if (found == goods.end()) return;
        const int index = static_cast<int>(found - goods.begin());
        Grid()->ScrollToView(index);
        Open(index);
    }
}

void GoodsShelf::ShowGiftPacks() {
    packs = ServerData<ServerGiftShop>().GetItemList();
    Show(View::Packs, packs.size());
}

void GoodsShelf::Draw(int index, Component& item) {
    // A negative index becomes a huge number here and fails the bounds checks below.
    const auto place = static_cast<size_t>(index);
    ShowBoard(*Grid(), index, item);
    if (auto* costume = dynamic_cast<FashionShopItem*>(&item); costume && place < goods.size()) {
        const GoodsData* row = goods[place]->goodsData;
        costume->Init(*goods[place], row && ServerData<ServerHeroSkinData>().HaveFashion(row->materialid));
    }
    auto* good = dynamic_cast<ShopItem*>(&item);
    if (good && view == View::Packs && place < packs.size()) good->Init(*packs[place]);
    if (good && view == View::Goods && place < goods.size()) good->Init(*goods[place]);
}

void GoodsShelf::Open(int index) {
    const auto place = static_cast<size_t>(index);
    UIManager& ui = *UIManager::Instance();
    if (view == View::Packs && place < packs.size()) {
        // A parcel that is sold out opens nothing, unless it is waiting for its sale, whose start
        // the window can tell.
        if (packs[place]->SellOut() && !packs[place]->IsWaiting()) return;
        ui.OpenEnforceWindow(EnforceWindowPage::ShopGiftItemBuyWindow, std::make_shared<ShopGiftItemBuyWindowArgs>(packs[place]));
    }
    if (view == View::Goods && place < goods.size())
        ui.OpenEnforceWindow(EnforceWindowPage::ShopItemBuyWindow, std::make_shared<ShopItemBuyWindowArgs>(goods[place]));
    // Only costumes go on from here. They open the costume's own window instead of a purchase.
    if (view != View::Costumes || place >= goods.size() || !goods[place]->goodsData) return;
    const HeroFashionMainTableData* costume =
        Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(goods[place]->goodsData->materialid);
    if (!costume) return;
    auto args = std::make_shared<HeroFashionArgs>();
    args->from = FormSysEnum::Shop;
    args->fasionId = costume->id;
    args->heroGroup = costume->herogroupid;
    ui.OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, args);
}

}  // namespace Orvane

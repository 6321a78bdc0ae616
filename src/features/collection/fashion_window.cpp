/*
 * Runs the wardrobe window, both over a hero's page and in the shop. SetData copies the arguments
 * and hands them to the skin panel; events then bring the large figure, reload the panel after
 * dressing or new goods, or lead on to the shop. The flags open and toShop carry the state to
 * UnRegisterEvent, which tells the page behind how the window ended.
 */
#include "collection/fashion_window.h"

#include "collection/skin_panel.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/server_data.h"
#include "data/shop/server_shop_data.h"
#include "data/unlock/unlock_rules.h"
#include "engine/script/class.h"
#include "platform/tween.h"
#include "toolkit/graph.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {

void HeroFashionWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/FashionPicture"}) AddPackage(package);
    Build("UIRes/HeroFashionWindow", "FashionWindow");
    curOpContentPane = ContentPane()->Get<Component>("fashionWindow");
    OnTap("fashionWindow/btnClose", &HeroFashionWindow::CloseSelf, "OnExitFashinoWin");
    OnTap("fashionWindow/touchPrevious", &HeroFashionWindow::OnPrevious, "OnBeforeHeroFashino");
    OnTap("fashionWindow/touchNext", &HeroFashionWindow::OnNext, "OnNextHeroFashino");
    curOpContentPane->Get<ResourceBar>("resourceBar001")->Add(CommonEnum::Currency2Id);
    curOpContentPane->Get<ResourceBar>("resourceBar002")->Add(CommonEnum::FashionPoint);
}

Ref<CmptSkinPanel> HeroFashionWindow::Skins() const {
    return curOpContentPane->Get<CmptSkinPanel>("cmptSkin");
}

void HeroFashionWindow::OnShown() {
    events.On(MessageDefine::On_Change_HeroFashion, this, &HeroFashionWindow::OnLooked, "HeroFashionWindow.RefreshHeroSpin");
    events.On(MessageDefine::Refresh_Hero_Equip_Fashion, this, &HeroFashionWindow::OnWorn, "HeroFashionWindow.RefreshHeroEquipFashion");
    events.On(MessageDefine::On_Goto_HeroFashionCurrent, this, &HeroFashionWindow::OnLeave, "HeroFashionWindow.OnGotoFashionCurrentShop");
    events.On(MessageDefine::OnShopInfoRET, this, &HeroFashionWindow::OnGoods, "HeroFashionWindow.OnGoods");
}

void HeroFashionWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStackByBtn(curOpContentPane->Get("btnClose").Get());
    auto* wanted = As<HeroFashionArgs>(args);
    // Needs either a hero group from 1 up or a hero with his table row; OnLooked finds the figure
    // through one of them.
    if (!wanted || (wanted->heroGroup < 1 && !(wanted->heroBase && wanted->heroBase->heroMain))) return CloseSelf();
    // Must come before InShop, which reads the copy.
    given = *wanted;
    toShop = 0;
    // From here on the page behind is owed a notice of the end; the early return above leaves the
    // flag alone.
    open = true;
    const char* type = InShop() ? "shop" : "normal";
    Pages("tpye")->SetPage(type);
    curOpContentPane->GetController("tpye")->SetPage(type);
    curOpContentPane->Get("touchPrevious")->SetVisible(given.previous);
    curOpContentPane->Get("touchNext")->SetVisible(given.next);
    // The figure of the hero before goes first, so one that arrives during Init isn't wiped.
    curOpContentPane->Get<Graph>("point")->SetNativeObject(nullptr);
    Skins()->Init(given);
    curOpContentPane->GetTransition("show")->Play();
    // Whoever didn't come through the shop hasn't got its prices yet.
    if (!InShop() || ServerData<ServerShopData>().GetGoods(given.fasionId)) return;
    // Asks for the first unlocked fashion shop and stops there. The answer comes as OnShopInfoRET,
    // and OnGoods reloads the panel.
    for (const ShopData& shop : Tables::Get<ShopDataSet>().shopList)
        if (shop.shopclienttype == static_cast<int>(ShopClientType::Fashion) && !UnlockRules::ShopIsLock(shop))
            return ServerData<ServerShopData>().SendMsgShopInfo(shop.id);
}

void HeroFashionWindow::OnLooked(EventArgs* args) {
    auto* costume = As<IntArg>(args);
    // Without a hero of the player's own, the group's row is used: group 12 gives hero 120.
    const HeroMainTableData* hero =
        given.heroBase ? given.heroBase->heroMain : Tables::Get<HeroDataSet>().heroMainlist.Find(given.heroGroup * 10);
    if (!costume || !hero) return;
    const HeroFashionMainTableData* row = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(costume->intValue);
    auto holder = curOpContentPane->Get<Graph>("point");
    // A costume without a row falls back to spine 0. If no figure can be made, the holder is
    // emptied below.
    Ref<SceneObject> figure = UIManager::Instance()->CreateHeroUISpine(hero->animID, row ? row->spineSort : 0);
    constexpr float size = 40;
    if (figure) figure->SetScale({size, size, 1});
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
}

void HeroFashionWindow::OnWorn() {
    Skins()->Reload();
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_LeaderHero_Change);
}

void HeroFashionWindow::OnGoods() {
    Skins()->Reload();
}

void HeroFashionWindow::OnLeave(EventArgs* args) {
    auto* costume = As<IntArg>(args);
    // Set before CloseSelf, because UnRegisterEvent sends it along as the reason for closing.
    toShop = costume ? costume->intValue : 0;
    // A copy of its own: closing resets toShop, and the delayed call must not depend on the
    // window.
    const int item = toShop;
    CloseSelf();
    // After this event: the shop may be this very window, which would hear it again.
    if (item) Tweens::After(0, [item] { ResAddComponent::Buy(item); });
}

/// Whichever way it closes, the page behind gets its figure back.
void HeroFashionWindow::UnRegisterEvent() {
    EventSystem* bus = EventSystem::Instance();
    // The exchange lowers the flag before the bus is tested, so a second call sends nothing.
    if (!std::exchange(open, false) || !bus) return;
    // At once: on the way to the shop the page stops listening.
    bus->InvokeEvent(MessageDefine::On_Exit_HeroFashionWin, toShop ? std::make_shared<IntArg>(std::exchange(toShop, 0)) : nullptr);
}

void HeroFashionWindow::Turn(bool next) {
    // Only passes the direction on; the hero shown here stays until new arguments come in.
    EventSystem::Instance()->PostEvent(MessageDefine::On_Change_HeroInFashionWin, std::make_shared<BoolArg>(next));
}

SCRIPT_ARGS(HeroFashionArgs, heroType, from, heroBase, fasionId, heroGroup)

}  // namespace Orvane

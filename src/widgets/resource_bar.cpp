/*
 * Shows how much of a resource the player owns. The bar asks its entries for their value on every
 * update, and an entry rewrites its text only when the count or the limit differs from what it
 * last wrote. Entries come from the list's pool, so Init has to reset what an earlier item left
 * behind. The price label compares once, in Init, and doesn't follow the bag afterwards.
 */
#include "widgets/resource_bar.h"

#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/item_tips.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

// The resource picture is tried first, the item picture only when that comes back empty. An item
// without a table row gives an empty string.
std::string Picture(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    if (!row) return "";
    std::string currency = UITool::GetResourceIcon(row->GetIcon());
    return currency.empty() ? UITool::GetItemIcon(row->GetIcon()) : currency;
}

}  // namespace

void ResAddComponent::Init(int item, int64_t most) {
    itemId = item;
    limit = most;
    SetIcon(Picture(item));
    // Set both ways, since an entry from the pool may have served an item that could be bought.
    Get("buyButton")->SetVisible(Tables::Get<MaterialDataSet>().materialBuyList.Find(item) != nullptr);
    Get("buyButton")->SetClick([this](EventContext&) {
        EventSystem::Instance()->PostEvent(MessageDefine::Out_GodBeastUI);
        Buy(itemId);
    });
    Get("icon")->SetClick([this](EventContext&) { Tips::ShowItem(itemId); });
    Get("touch")->SetClick([this](EventContext&) { ShowStaminaTimes(); });
    // A pooled entry may still hold the former item's count; -1 makes UpdateValue see a change and
    // write the text.
    shown = -1;
    UpdateValue();
}

void ResAddComponent::UpdateValue() {
    auto* hub = ServerDataManager::Instance();
    // Stamina's limit is read anew each time, so it replaces the one given to Init.
    if (itemId == CommonEnum::StaminaId && hub) limit = hub->playerData.MaxStamina();
    int64_t count = ServerData<ServerBagData>().GetItemCount(itemId);
    if (count == shown && limit == shownLimit) return;
    shown = count;
    shownLimit = limit;
    // A limit of 0 means none: 20 owned shows as 20, and as 20/50 with a limit of 50.
    SetText(limit ? Grouped(count) + "/" + Grouped(limit) : Grouped(count));
}

void ResAddComponent::ShowStaminaTimes() {
    if (itemId != CommonEnum::StaminaId) return;
    Ref<Object> touched = Get("touch");
    UIManager::Instance()->OpenEnforceWindow(
        EnforceWindowPage::TipStrengthTimeWindow,
        std::make_shared<TipStrenghArg>(touched->LocalToRoot(Vec2{touched->Width() / 2, touched->Height()})));
}

void ResourceBar::OnConstruct() {
    Clear();
    WantUpdate();  // items come and go by many ways, and not all tell
}

void ResourceBar::Add(int itemId, int64_t limit) {
    if (auto* entry = dynamic_cast<ResAddComponent*>(Get<List>("resourceComponentList")->AddItemFromPool().Get()))
        entry->Init(itemId, limit);
}

void ResourceBar::Remove(int itemId) {
    auto list = Get<List>("resourceComponentList");
    for (const Ref<Object>& child : list->Children()) {
        auto* entry = dynamic_cast<ResAddComponent*>(child.Get());
        // Only the first match goes, and the loop ends with it, because the removal changes the
        // children it walks.
        if (entry && entry->ItemId() == itemId) return list->RemoveChildToPool(entry);
    }
}

void ResourceBar::Clear() {
    Get<List>("resourceComponentList")->RemoveChildrenToPool();
}

void ResourceBar::ClearExceptStamina() {
    auto list = Get<List>("resourceComponentList");
    // Walks a copy, since removals change the list's own children.
    for (const Ref<Object>& child : std::vector(list->Children())) {
        auto* entry = dynamic_cast<ResAddComponent*>(child.Get());
        if (entry && entry->ItemId() != CommonEnum::StaminaId) list->RemoveChildToPool(entry);
    }
}

void ResourceBar::Refresh() {
    for (const Ref<Object>& child : Get<List>("resourceComponentList")->Children())
        if (auto* entry = dynamic_cast<ResAddComponent*>(child.Get())) entry->UpdateValue();
}

Ref<ResourcesComponent> ResourcesComponent::Create() {
    return dynamic_cast<ResourcesComponent*>(Package::CreateObject("CommonTools", "ResourcesComponent").Get());
}

void ResourcesComponent::Init(int itemId, int64_t showNum, bool needComp) {
    SetIcon(Picture(itemId));
    SetText(Grouped(showNum));
    enough = ServerData<ServerBagData>().GetItemCount(itemId) >= showNum;
    // The bool is the index: owning 30 of 50 gives 0, the colour for too little, and 50 of 50
    // gives 1.
    if (needComp) SetColor(colors[enough]);
}

}  // namespace Orvane

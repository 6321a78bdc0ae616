#include "widgets/resource_bar.h"

#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "ui/ui_tool.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

std::string Picture(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    return row ? UITool::GetResourceIcon(row->GetIcon()) : "";
}

}  // namespace

void ResAddComponent::Init(int item, int64_t most) {
    itemId = item;
    limit = most;
    SetIcon(Picture(item));
    Get("buyButton")->SetVisible(Tables::Get<MaterialDataSet>().materialBuyList.Find(item) != nullptr);
    Get("buyButton")->SetClick([this](EventContext&) {
        EventSystem::Instance()->PostEvent(MessageDefine::Out_GodBeastUI);
        if (GotoBuyEntrance) GotoBuyEntrance(itemId);
    });
    Get("touch")->SetClick([this](EventContext&) { Tips::ShowItem(itemId); });
    UpdateValue();
}

void ResAddComponent::UpdateValue() {
    auto* hub = ServerDataManager::Instance();
    if (itemId == CommonEnum::StaminaId && hub) limit = hub->playerData.MaxStamina();
    std::string text = std::to_string(ServerData<ServerBagData>().GetItemCount(itemId));
    SetText(limit ? text + "/" + std::to_string(limit) : text);
}

void ResourceBar::OnConstruct() {
    Get<List>("resourceComponentList")->RemoveChildrenToPool();
    for (auto event : {MessageDefine::OnAttrRefresh, MessageDefine::StaminaRecover, MessageDefine::OnBuyStaminaRET})
        events.On(event, this, &ResourceBar::Refresh, "ResourceBar.Refresh");
}

void ResourceBar::Add(int itemId, int64_t limit) {
    if (auto* entry = dynamic_cast<ResAddComponent*>(Get<List>("resourceComponentList")->AddItemFromPool().Get())) entry->Init(itemId, limit);
}

void ResourceBar::Remove(int itemId) {
    auto list = Get<List>("resourceComponentList");
    for (const Ref<Object>& child : list->Children()) {
        auto* entry = dynamic_cast<ResAddComponent*>(child.Get());
        if (entry && entry->ItemId() == itemId) return list->RemoveChildToPool(entry);
    }
}

void ResourceBar::Clear() {
    Get<List>("resourceComponentList")->RemoveChildrenToPool();
}

void ResourceBar::Refresh() {
    for (const Ref<Object>& child : Get<List>("resourceComponentList")->Children())
        if (auto* entry = dynamic_cast<ResAddComponent*>(child.Get())) entry->UpdateValue();
}

void ResourcesComponent::Init(int itemId, int64_t showNum, bool needComp) {
    SetIcon(Picture(itemId));
    SetText(std::to_string(showNum));
    enough = ServerData<ServerBagData>().GetItemCount(itemId) >= showNum;
    if (needComp) SetColor(enough ? Color{} : Color{255, 90, 80, 255});
}

}  // namespace Orvane

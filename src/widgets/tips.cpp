#include "widgets/tips.h"

#include "data/item/client_item_data.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

Ref<Component>& Open() {
    static Ref<Component> tip;
    return tip;
}

}  // namespace

bool Tips::Close() {
    Ref<Component> tip = std::exchange(Open(), nullptr);
    if (!tip || !tip->IsAlive()) return false;
    tip->Dispose();
    return true;
}

void Tips::ShowItem(int item) {
    Show(ClientRewardListTool::ShowItem(item));
}

void Tips::Show(const Ref<ClientItemData>& item) {
    Close();
    Ref<Component> tip = dynamic_cast<Component*>(Package::CreateObject("ui://CommonTools/MaterialTip").Get());
    if (!item || !tip) return;
    Open() = tip;
    int64_t owned = ServerData<ServerBagData>().GetItemCount(item->GetItemId());
    tip->Get("name")->SetText(LocalizedDataTool::GetString(item->GetName()));
    tip->Get("description")->SetText(LocalizedDataTool::GetString(item->GetDes()));
    tip->Get("num")->SetText(std::to_string(owned));
    if (auto* icon = dynamic_cast<IconBase*>(tip->GetChild("ItemIcon"))) icon->Init(item, false, false);
    tip->SetSortingOrder(3050);
    Stage::Root()->AddChild(tip);
    tip->MakeFullScreen();
    tip->On(UIEvent::Click).Add(EventCallback([](EventContext&) { Close(); }));
}

}  // namespace Orvane

/*
 * Sorts the servers an account may see into lists and lets the player pick one from a window. The
 * constructor filters by access level once, and afterwards the window only reads the lists.
 * InitData chooses the opening tab, Show points the virtual list at one of the vectors, and
 * DrawServer and OnClickServer both index that same vector. InitData has to run before a tap can
 * report a choice, since it supplies the callback.
 */
#include "account/server_list.h"

#include <algorithm>
#include <map>

#include "data/table_binding.h"
#include "engine/script/class.h"
#include "toolkit/list.h"

namespace Orvane {

TABLE_FIELDS(ChannelAddressTableData, id, name, address, channelgroup)
TABLE_SET(ChannelAddressDataSet)

ServerListDataAgs::ServerListDataAgs(std::vector<ServerInfo> all, const LoginInfo& login) {
    std::map<int64_t, ServerInfo> byId;
    for (ServerInfo& server : all) {
        // A server above the account's level enters none of the lists, so an old visit to it
        // cannot bring it back under recents.
        if (server.displaylevel > login.accessLevel) continue;
        if (server.isrecommend) recommends.push_back(server);
        // Both copies must be taken before the move below empties the server. If an id occurs
        // twice, the later entry wins here, while servers keeps both.
        byId[server.id] = server;
        servers.push_back(std::move(server));
    }
    // Recents follow the order of the login's ids, and ids without a visible server are skipped.
    for (int id : login.last_Serverids)
        if (auto known = byId.find(id); known != byId.end()) recents.push_back(known->second);
    // Descending by the pair: new and recommended, then only new, then only recommended, then the
    // rest. Ties stay in the order they came.
    std::ranges::stable_sort(servers, std::greater(), [](const ServerInfo& server) { return std::pair(server.isnew, server.isrecommend); });
}

const ServerInfo* ServerListDataAgs::Default() const {
    // The first list with an entry decides. The pointer leads into this object, so it must not
    // outlive it or a change to its lists.
    for (const auto* list : {&recents, &recommends, &servers})
        if (!list->empty()) return &list->front();
    return nullptr;
}

void BtnServerName::Init(const ServerInfo& server) {
    Get<Object>("serverName")->SetText(server.name);
    GetController("status")->SetIndex(server.status);
    GetController("new")->SetIndex(server.isnew ? 1 : 0);
}

void ServerChooseWindow::OnInit() {
    Build("UIRes/LoginWindow", "ServerChooseWindow");
    OnTap("btnClose", &ServerChooseWindow::CloseSelf, "CloseSelf");
    OnTap("BtnRecent", &ServerChooseWindow::ShowRecent, "ShowRecent");
    OnTap("BtnRecommend", &ServerChooseWindow::ShowRecommend, "ShowRecommend");
    OnTap("BtnAll", &ServerChooseWindow::ShowAll, "ShowAll");
    Ref<List> list = Get<List>("listServerChoose");
    list->SetVirtual();
    list->OnDraw(Named(&ServerChooseWindow::DrawServer, "DrawServer"));
    list->On(UIEvent::ClickItem).Set(Named(&ServerChooseWindow::OnClickServer, "OnClickServer"));
}

void ServerChooseWindow::DrawServer(int index, Component& item) {
    // Relies on the item count that Show set from the same vector; the index is not checked again
    // here.
    if (auto* row = dynamic_cast<BtnServerName*>(&item)) row->Init((*mCurrent)[static_cast<size_t>(index)]);
}

void ServerChooseWindow::InitData(std::shared_ptr<ServerListDataAgs> data, Chosen callback) {
    mData = std::move(data);
    mCallback = std::move(callback);
    // With no recents and three recommended servers this gives tab 1; with both empty it gives 2,
    // even when servers is empty too.
    int tab = !mData->recents.empty() ? 0 : !mData->recommends.empty() ? 1 : 2;
    Pages("ServeTypeChoose")->SetIndex(tab);
    Show(tab == 0 ? mData->recents : tab == 1 ? mData->recommends : mData->servers);
}

void ServerChooseWindow::Show(const std::vector<ServerInfo>& list) {
    // Set before the item count, because drawing a row reads through this pointer.
    mCurrent = &list;
    Get<List>("listServerChoose")->FromTop().SetItemCount(static_cast<int>(list.size()));
    Get<List>("listServerChoose")->RefreshList();
}

void ServerChooseWindow::OnClickServer(EventContext& context) {
    Ref<List> list = Get<List>("listServerChoose");
    // A virtual list reuses its row objects, so the child's place must be turned into an item
    // index. A negative result becomes a huge size_t and fails the bounds check below.
    auto index = static_cast<size_t>(list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get())));
    list->ClearSelection();
    if (!mCurrent || index >= mCurrent->size()) return;
    // Copied, so the choice stays valid whatever closing or the callback does to the lists.
    ServerInfo chosen = (*mCurrent)[index];
    CloseSelf();
    if (mCallback) mCallback(chosen);
}

SCRIPT_VALUE(ServerInfo, id, name, url, ip, port, status, isnew, isrecommend, displaylevel)
SCRIPT_ARGS(ServerListDataAgs, servers, recents, recommends)

}  // namespace Orvane

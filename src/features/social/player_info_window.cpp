#include "social/player_info_window.h"

#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "data/unlock/unlock_rules.h"
#include "protocol/social.pb.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/plain_words.h"
#include "ui/ui_manager.h"

namespace Orvane {

void PlayerInfoWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/CommonTools", "PlayerInfo");
    Get<List>("groupMenu/listOption")->OnClickItem(Named(&PlayerInfoWindow::OnEntry, "OnClickMenu"));
    OnTap("touch", &PlayerInfoWindow::CloseSelf, "OnClickBackButton");
}

void PlayerInfoWindow::SetData(EventArgs* args) {
    auto* given = As<PlayerInfoWindowArgs>(args);
    if (!given) return;
    player = given->player;
    Ref<Component> menu = Get<Component>("groupMenu");
    menu->Get<IconPlayerHead>("playerHead")->Init(player.portrait, player.level, player.portraitFrame);
    menu->Get("playerName")->SetText(player.name);
    menu->GetController("online")->SetIndex(player.status == -1 ? 2 : player.status == GameMessage::PLAYER_OFFLINE);

    entries.clear();
    if (ServerData<ServerFriendList>().IsFriend(player.guid)) {
        entries.push_back({"DELETE_FRIEND_BUTTON", [](PlayerInfoWindow& card) { card.OnDelete(); }});
    } else {
        entries.push_back({"ADD_FRIEND", [](PlayerInfoWindow& card) {
                               SendMsgApplyFriend(card.player.guid);
                               card.CloseSelf();
                           }});
    }
    entries.push_back({"SEND_MESSAGE", [](PlayerInfoWindow& card) { card.OnChat(); }});
    bool mayJoin = !ServerChatData::IsInGuild() && player.status == GameMessage::PLAYER_ONLINE &&
                   !UnlockRules::WindowIsLock(NameOf(WindowPage::GuildWindow), false);
    if (mayJoin) entries.push_back({"GUILD_APPLICATION", [](PlayerInfoWindow& card) { SendMsgAskApplyGuild(0, card.player.guid, false); }});
    ShowEntries();
    Place(*given);
}

void PlayerInfoWindow::AddEntries(const std::vector<Entry>& more) {
    entries.insert(entries.end(), more.begin(), more.end());
    ShowEntries();
}

void PlayerInfoWindow::ShowEntries() {
    Ref<List> list = Get<List>("groupMenu/listOption");
    list->RemoveChildrenToPool();
    for (const Entry& entry : entries)
        if (Ref<Component> button = list->AddItemFromPool()) button->SetText(LocalizedDataTool::GetString(entry.key));
}

/// Beside what was tapped, on the first side where it fits.
void PlayerInfoWindow::Place(const PlayerInfoWindowArgs& args) {
    Ref<Component> menu = Get<Component>("groupMenu");
    Vec2 middle = ContentPane()->RootToLocal(args.pos);
    float side = args.right ? 1.f : -1.f;
    for (Vec2 way : {Vec2{side, 1}, Vec2{side, -1}, Vec2{-side, 1}, Vec2{-side, -1}}) {
        Vec2 near{middle.x + args.size.x * way.x / 2, middle.y + args.size.y * way.y / 2};
        Vec2 far{near.x + menu->Width() * way.x, near.y + menu->Height() * way.y};
        if (!UIManager::InScreen(ContentPane()->LocalToRoot(near)) || !UIManager::InScreen(ContentPane()->LocalToRoot(far))) continue;
        return menu->SetPosition(std::min(near.x, far.x), std::min(near.y, far.y));
    }
}

void PlayerInfoWindow::OnEntry(EventContext& context) {
    int index = Get<List>("groupMenu/listOption")->ChildIndex(context.item.Get());
    if (index < 0 || index >= static_cast<int>(entries.size())) return;
    Ref<PlayerInfoWindow> keep = this;
    auto run = entries[static_cast<size_t>(index)].run;
    run(*this);
}

void PlayerInfoWindow::OnDelete() {
    UIManager::Instance()->ShowWarning(LocalizedDataTool::GetStringWithFormat("DELETE_FRIEND", PlainWords(player.name)),
                                       [self = Ref(this), guid = player.guid] {
                                           SendMsgDelFriend(guid);
                                           self->CloseSelf();
                                       });
}

void PlayerInfoWindow::OnChat() {
    UIManager& ui = *UIManager::Instance();
    if (player.guid == OwnGuid()) return ui.ShowPopWarningByIndex("CHAT_CANT_SEND_MYSELF");
    ServerData<ServerChatData>().SetChatPlayerData(player);
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, player.guid), true);
    CloseSelf();
}

}  // namespace Orvane

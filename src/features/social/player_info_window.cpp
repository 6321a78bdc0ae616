/*
 * Opens a small menu beside a tapped player, with actions such as befriending, chatting or
 * inviting to a guild. SetData builds the actions from the player's data, and a second kind of
 * argument adds further ones. An action without choices runs at once; one with choices leads to a
 * second list, from which OnBack returns. Both lists pass through ShowActions, which fits the
 * menu's height to the list and then places it.
 */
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
    Get<List>("groupMenu/listOption")->OnClickItem(Named(&PlayerInfoWindow::OnAction, "OnClickMenu"));
    Get<List>("groupMenu/guildMangeList")->OnClickItem(Named(&PlayerInfoWindow::OnChoice, "OnClickGuildManage"));
    OnTap("touch", &PlayerInfoWindow::OnBack, "OnClickBackButton");
}

void PlayerInfoWindow::SetData(EventArgs* args) {
    if (auto* more = As<PlayerActionsArgs>(args)) {
        // These are added to what is there, so they must come after the player's own arguments,
        // which clear the list.
        actions.insert(actions.end(), more->actions.begin(), more->actions.end());
        return ShowActions("groupMenu/listOption", actions);
    }
    auto* given = As<PlayerInfoWindowArgs>(args);
    if (!given) return;
    player = given->player;
    tapped = given->pos;
    tappedSize = given->size;
    right = given->right;
    Ref<Component> menu = Get<Component>("groupMenu");
    menu->Get<IconPlayerHead>("playerHead")->Init(player.portrait, player.level, player.portraitFrame);
    menu->Get("playerName")->SetText(player.name);
    // A status of -1 gives page 2, offline gives 1, and anything else 0.
    menu->GetController("online")->SetIndex(player.status == -1 ? 2 : player.status == GameMessage::PLAYER_OFFLINE);

    actions.clear();
    auto add = [this](const char* key, std::function<void()> run) {
        // The last member, the choices, is left empty, so a tap runs the action directly.
        actions.push_back({LocalizedDataTool::GetString(key), std::move(run), {}});
    };
    if (ServerData<ServerFriendList>().IsFriend(player.guid)) {
        add("DELETE_FRIEND_BUTTON", [this] { OnDelete(); });
    } else {
        add("ADD_FRIEND", [this] {
            SendMsgApplyFriend(player.guid);
            CloseSelf();
        });
    }
    add("SEND_MESSAGE", [this] { OnChat(); });
    // Offered while the own player is in no guild, the other is online and the guild window is
    // unlocked.
    bool mayJoin = !ServerChatData::IsInGuild() && player.status == GameMessage::PLAYER_ONLINE &&
                   !UnlockRules::WindowIsLock(NameOf(WindowPage::GuildWindow), false);
    if (mayJoin) add("GUILD_APPLICATION", [this] { SendMsgAskApplyGuild(0, player.guid, false); });
    // An earlier use may have left the menu on the choices, so it goes back to the actions.
    menu->GetController("guildManage")->SetIndex(0);
    ShowActions("groupMenu/listOption", actions);
}

void PlayerInfoWindow::ShowActions(const char* name, const std::vector<PlayerAction>& shown) {
    Ref<List> list = Get<List>(name);
    list->FromTop().Fill(shown, [](Component& button, const PlayerAction& action) { button.SetText(action.title); });
    constexpr int mostRows = 5;
    constexpr float margin = 14;
    list->ResizeToFit(mostRows);
    // A list at 120 with a height of 200 makes the menu 334 high. The height has to be set before
    // Place, which measures with it.
    Get("groupMenu")->SetHeight(list->Y() + list->Height() + margin);
    Place();
}

/// Beside what was tapped, on the first side where it fits.
void PlayerInfoWindow::Place() {
    Ref<Component> menu = Get<Component>("groupMenu");
    Vec2 middle = ContentPane()->RootToLocal(tapped);
    float side = right ? 1.f : -1.f;
    // The wanted side is tried first, below and then above, then the other side in the same order.
    // If none fits, the menu stays where it was.
    for (Vec2 way : {Vec2{side, 1}, Vec2{side, -1}, Vec2{-side, 1}, Vec2{-side, -1}}) {
        // The near point is a corner of the tapped thing, the far one the menu's opposite corner.
        // For a middle of 100, 100, a size of 40 by 20 and a menu of 200 by 300, the way 1, 1
        // gives 120, 110 and 320, 410. Both must be on the screen.
        Vec2 near{middle.x + tappedSize.x * way.x / 2, middle.y + tappedSize.y * way.y / 2};
        Vec2 far{near.x + menu->Width() * way.x, near.y + menu->Height() * way.y};
        if (!UIManager::InScreen(ContentPane()->LocalToRoot(near)) || !UIManager::InScreen(ContentPane()->LocalToRoot(far))) continue;
        return menu->SetPosition(std::min(near.x, far.x), std::min(near.y, far.y));
    }
}

void PlayerInfoWindow::OnAction(EventContext& context) {
    // A negative index becomes a huge one in the cast, so the one check below covers it too.
    auto index = static_cast<size_t>(Get<List>("groupMenu/listOption")->ChildIndex(context.item.Get()));
    if (index >= actions.size()) return;
    choices = actions[index].choices;
    // Runs a copy, because the action may close the window or change the list that holds it.
    if (choices.empty()) return std::function(actions[index].run)();
    ShowActions("groupMenu/guildMangeList", choices);
    Get<Component>("groupMenu")->GetController("guildManage")->SetIndex(1);
}

void PlayerInfoWindow::OnChoice(EventContext& context) {
    auto index = static_cast<size_t>(Get<List>("groupMenu/guildMangeList")->ChildIndex(context.item.Get()));
    if (index >= choices.size()) return;
    auto run = choices[index].run;
    // The window is closed before the choice runs, so the function was copied out of the vector
    // first.
    CloseSelf();
    run();
}

/// From choices to the actions, from there out.
void PlayerInfoWindow::OnBack() {
    Ref<Controller> page = Get<Component>("groupMenu")->GetController("guildManage");
    if (page->Index() == 0) return CloseSelf();
    page->SetIndex(0);
    // Filled again and not just switched back, since the menu's height was last set for the
    // choices.
    ShowActions("groupMenu/listOption", actions);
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
    // The whole player is stored first, since the chat window's arguments carry just the guid.
    ServerData<ServerChatData>().SetChatPlayerData(player);
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, player.guid), true);
    CloseSelf();
}

}  // namespace Orvane

/*
 * Fills the rows that FriendPanel lists and turns taps on them into requests. Handlers are set
 * once in OnConstruct and read Guid() at the moment of the tap, so one row can serve different
 * players in turn. Init must therefore overwrite whatever the player before left behind.
 */
#include "social/friend_rows.h"

#include "data/hero/units.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "protocol/social.pb.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"
#include "widgets/player_head.h"

namespace Orvane {

void PersonRow::Init(const FriendPtr& newPlayer) {
    player = newPlayer;
    const GameMessage::FriendInfo& info = player->Info();
    PlayerBrief brief = player->Brief();
    // Other statuses serve directly as page numbers, so a new status value needs a page of its
    // own.
    GetController("onlinestate")->SetIndex(info.status() == GameMessage::PLAYER_IN_ROOM ? 3 : info.status());
    Get<IconPlayerHead>("icon")->Init(brief);
    Get("name")->SetText(brief.name);
    Get("offlineTime")->SetText(info.status() == GameMessage::PLAYER_OFFLINE ? TimeDataTool::GetOfflineTimeShow(info.lastlogin()) : "");
    Ref<HeroHead> hero = Get<HeroHead>("assistHero");
    hero->SetVisible(info.has_assisthero());
    // A hidden head keeps its former hero and handler, which the next Init with a hero replaces.
    if (!info.has_assisthero()) return;
    hero->Init(player->AssistHero());
    hero->SetClick([head = hero.Get()] { head->ShowHeroTip(true); });
}

void FriendItem::OnConstruct() {
    Get("talkButton")->SetClick([this] { OnChat(); });
    Get("FriendshitSend")->SetClick([this] { SendMsgSendFriendPoint(Guid()); });
    Get("FriendshitTake")->SetClick([this] { SendMsgRequireFriendPoint(Guid()); });
    Get("all")->SetClick([] { UIManager::Instance()->ShowPopWarningByIndex("TODAY_FRIENDSHIP_DONE"); });
    Get("friendPKButton")->SetClick([this] { OnDuel(); });
}

void FriendItem::Init(const FriendPtr& newPlayer) {
    // Must come first: Init is not virtual, and the lines below read the player that it stores.
    PersonRow::Init(newPlayer);
    Get("friendPKButton")->SetGrayed(player->Info().status() != GameMessage::PLAYER_ONLINE);
    ShowPoints();
}

void FriendItem::ShowPoints() {
    // The guard covers a row not yet filled. The controller's pages must keep the order of the
    // PointState values.
    if (player) GetController("Friendshit")->SetIndex(static_cast<int>(player->PointState()));
}

void FriendItem::OnChat() {
    // The window's arguments carry just the guid, so name and head are handed to the chat data
    // beforehand.
    ServerData<ServerChatData>().SetChatPlayerData(player->Brief());
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow,
                                             std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, Guid()), true);
}

void FriendItem::OnDuel() {
    // The status is read anew at the tap, as it may differ from the one that greyed the button.
    if (ServerPVPData::IsCouldBeInvitedPK(player->Info().status(), true))
        ServerData<ServerPVPData>().SendFriendPVPInvite(Guid(), FListType::Friend);
}

void FriendApplyItem::OnConstruct() {
    Get("agreeButton")->SetClick([this] { SendMsgAgreeApplyFriend(Guid()); });
    Get("refuseButton")->SetClick([this] { SendMsgRefuseApplyFriend(Guid()); });
}

void FriendSearchItem::OnConstruct() {
    Get("addButton")->SetClick([this] { SendMsgApplyFriend(Guid()); });
}

void FriendSearchItem::Init(const FriendPtr& newPlayer) {
    PersonRow::Init(newPlayer);
    // Undoes SetSend, which may have greyed this row for another player.
    Get("addButton")->SetGrayed(false);
}

}  // namespace Orvane

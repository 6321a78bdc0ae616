/*
 * Shows an invitation into another player's room with a countdown, and a small menu for dealing
 * with a player in the room. SetData keeps the invitation and the time left, and Update counts it
 * down and closes the window at zero without sending an answer. A refusal is sent and closes at
 * once, while consent waits for the reply event to find the player in a room. The menu keeps the
 * guid of its player and sends a request according to the row tapped.
 */
#include "rooms/invitation_windows.h"

#include <cmath>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/room/room_requests.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/social/social_requests.h"
#include "platform/clock.h"
#include "rooms/room_args.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/player_head.h"

namespace Orvane {

void ReceivePreRoomInvitationWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/PreRoom", "ReceivePreRoomInvitationWindow");
    OnTap("agreeButton", &ReceivePreRoomInvitationWindow::OnAgree, "OnAgree");
    OnTap("refuseButton", &ReceivePreRoomInvitationWindow::OnRefuse, "OnRefuse");
}

void ReceivePreRoomInvitationWindow::OnShown() {
    events.On(MessageDefine::OnPreRoomReplyInviteRET, this, &ReceivePreRoomInvitationWindow::OnAnswered,
              "ReceivePreRoomInvitationWindow.OnPreRoomReplyInviteRET");
    OpenAnim();
}

/// Whoever has joined a room needs no other one.
void ReceivePreRoomInvitationWindow::OnAnswered() {
    if (ServerData<ServerPreRoomList>().myRoom) CloseSelf();
}

void ReceivePreRoomInvitationWindow::SetData(EventArgs* args) {
    auto* given = As<ReceivePreRoomInvitationWindowArgs>(args);
    // Without arguments an empty message stands in, so the fields below read as their defaults.
    invitation = given ? given->msg : GameMessage::GameMessage_GCPreRoomBeInvitedRET();
    left = ConstantDataTool::GetFloatVal("team_invite_wait_time");
    Get<IconPlayerHead>("player")->Init(invitation.portrait(), invitation.playerlevel(), invitation.portraitframe());
    Get("player")->SetTouchable(false);
    Get("playerName")->SetText(invitation.playername());
    const auto& tables = Tables::Get<TeamDataSet>();
    // The room row leads on to its index row by instanceid. If the first isn't found, both texts
    // stay empty.
    const TeamRoomTableData* row = tables.GetTeamRoomData(invitation.preroomdataid());
    const TeamIndexTableData* index = row ? tables.GetTeamIndexData(row->instanceid) : nullptr;
    Get("playName")->SetText(index ? LocalizedDataTool::GetString(index->instance_des) : "");
    Get("playDifficulty")->SetText(row ? LocalizedDataTool::GetString(row->difficulty_des) : "");
    Get<Button>("checkButton")->SetSelected(false);
    // Clears the number of the last invitation; Update writes the first new one.
    Get("countdown")->SetText("");
}

/// Whoever asks again is heard again.
void ReceivePreRoomInvitationWindow::OnHide() {
    EnforceWindow::OnHide();
    ServerData<ServerPreRoomList>().RemoveInviteList(invitation.playerguid());
}

void ReceivePreRoomInvitationWindow::Update() {
    left -= Clock::Delta();
    if (left <= 0) return CloseSelf();
    // Rounded up, so 2.3 seconds left read as 3. A 0 is never shown, as the window closes before
    // that.
    std::string text = std::to_string(static_cast<int>(std::ceil(left)));
    // The text is touched only when the whole second changes, not in each frame.
    if (Get("countdown")->Text() != text) Get("countdown")->SetText(text);
}

/// The window closes with the server's consent; a refusal leaves time for another try.
void ReceivePreRoomInvitationWindow::OnAgree() {
    SendMsgPreRoomReplyInvite(invitation.preroomid(), InviteReply::Agree, invitation.playerguid(), invitation.preroomdataid());
}

/// Only this one: others may still be interesting.
void ReceivePreRoomInvitationWindow::OnRefuse() {
    // The tick counts only together with a refusal; whoever agrees with it set puts nobody on the
    // refuse list.
    if (Get<Button>("checkButton")->Selected()) ServerData<ServerPreRoomList>().AddRefuseList(invitation.playerguid());
    SendMsgPreRoomReplyInvite(invitation.preroomid(), InviteReply::Reject, invitation.playerguid(), invitation.preroomdataid());
    CloseSelf();
}

void PreRoomPlayerMenuWindow::OnInit() {
    Build("UIRes/PreRoom", "PreRoomHeadMenu");
    OnTap("touch", &PreRoomPlayerMenuWindow::OnClose, "OnClose");
    Get<List>("headMenu/menuList")->OnClickItem(Named(&PreRoomPlayerMenuWindow::OnChoose, "OnChoose"));
}

void PreRoomPlayerMenuWindow::SetData(EventArgs* args) {
    auto* given = As<PreRoomPlayerMenuWindowArgs>(args);
    player = given ? given->guid : 0;
}

// The place of the tapped row decides, so the menu in the UI package must keep these two rows
// first and in this order. A tap on another row sends nothing, but closes the menu all the same.
void PreRoomPlayerMenuWindow::OnChoose(EventContext& context) {
    constexpr int befriend = 0, handOver = 1;
    int choice = Get<List>("headMenu/menuList")->ChildIndex(context.item.Get());
    if (choice == befriend) SendMsgApplyFriend(player);
    if (choice == handOver) SendMsgPreRoomChangeMaster(player);
    CloseSelf();
}

}  // namespace Orvane

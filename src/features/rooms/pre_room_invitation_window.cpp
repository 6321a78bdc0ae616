/*
 * Lists friends, guild members or recent fellow players to be asked into the room, and shows how
 * the invitations stand. RefreshCur asks the server for the people of the current page and shows
 * what is stored already; when news of them comes, ShowList runs again. It copies the people into
 * players, from which DrawPlayer fills the rows. The invitations are kept apart in asked, by guid,
 * so they outlast a refresh or a change of page until SetData clears them.
 */
#include "rooms/pre_room_invitation_window.h"

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/room/room_requests.h"
#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/social_requests.h"
#include "platform/clock.h"
#include "protocol/social.pb.h"
#include "toolkit/list.h"
#include "widgets/player_head.h"

namespace Orvane {

void PreRoomInvitationWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/PreRoom", "PreRoomInvitationWindow");
    auto list = Get<List>("playerList");
    // A virtual list has rows only for what is in view and uses them again for other players, so
    // DrawPlayer must set all that can differ between two of them.
    list->SetVirtual();
    list->OnDraw(Named(&PreRoomInvitationWindow::DrawPlayer, "DrawPlayer"));
    Pages("type")->OnChanged(Named(&PreRoomInvitationWindow::RefreshCur, "RefreshCur"));
    OnTap("refreshButton", &PreRoomInvitationWindow::RefreshCur, "OnRefresh");
    OnTap("closeButton", &PreRoomInvitationWindow::OnClose, "OnClose");
}

void PreRoomInvitationWindow::OnShown() {
    // These can change one or another of the lists behind the pages, so the page in view is simply
    // built again, whichever it is.
    for (auto event : {MessageDefine::OnAskFriendInfoRet, MessageDefine::OnPreRoomRefreshRecentList, MessageDefine::OnAskGuildMemberListRET,
                       MessageDefine::OnAskLeaveGuildRET})
        events.On(event, this, &PreRoomInvitationWindow::ShowList, "PreRoomInvitationWindow.OnAskFriendInfoRet");
    events.On(MessageDefine::OnPreRoomReplyInviteRET, this, &PreRoomInvitationWindow::OnClose,
              "PreRoomInvitationWindow.OnPreRoomReplyInviteRET");
    events.On(MessageDefine::OnPreRoomRejectRefreshRET, this, &PreRoomInvitationWindow::OnInvitation,
              "PreRoomInvitationWindow.OnPreRoomRejectRefreshRET");
    OpenAnim();
}

void PreRoomInvitationWindow::SetData(EventArgs*) {
    asked.clear();
    // Silently, or the change of page would run RefreshCur a second time. The call below is needed
    // anyway, as the page may already be 0.
    Pages("type")->SetIndexSilently(0);
    RefreshCur();
}

/// What is known is shown at once, and renewed with the answer.
void PreRoomInvitationWindow::RefreshCur() {
    if (Pages("type")->Page() == "friends") SendMsgAskFriendInfo();
    if (Pages("type")->Page() == "guild" && ServerChatData::IsInGuild()) SendMsgAskGuildMemberList();
    if (Pages("type")->Page() == "recent") SendMsgAskRecentFriendInfo();
    ShowList();
    // Only a new look at a page jumps to the top. ShowList also runs when answers come in, and so
    // doesn't scroll by itself.
    if (!players.empty()) Get<List>("playerList")->ScrollToView(0);
}

void PreRoomInvitationWindow::ShowList() {
    const auto& friends = ServerData<ServerFriendList>();
    players.clear();
    if (Pages("type")->Page() == "guild") {
        for (const GuildMemberPtr& member : ServerData<ServerGuildData>().mMemberlist)
            if (member->guid() != OwnGuid()) players.push_back(BriefOf(*member));
    } else {
        // Any page other than the guild's and the friends' shows the recent players.
        for (const FriendPtr& one : Pages("type")->Page() == "friends" ? friends.friendList : friends.recentList)
            players.push_back(one->Brief());
    }
    auto list = Get<List>("playerList");
    list->SetItemCount(static_cast<int>(players.size()));
    list->RefreshList();
    Get("noPlayer")->SetVisible(players.empty());
}

void PreRoomInvitationWindow::DrawPlayer(int index, Component& row) {
    // Guards against a row that players, perhaps grown shorter since, doesn't have.
    if (index >= static_cast<int>(players.size())) return;
    const PlayerBrief& player = players[static_cast<size_t>(index)];
    auto invitation = asked.find(player.guid);
    InvitaState state = invitation == asked.end() ? InvitaState::Normal : invitation->second.state;
    // What the player is doing goes before his answer: one who refused and is now fighting reads
    // as fighting. The refusal is told only while he is neither offline, fighting nor in a room.
    const char* words = player.status == GameMessage::PLAYER_OFFLINE    ? "PLAYER STATUS_OFFLINE"
                        : player.status == GameMessage::PLAYER_FIGHTING ? "PLAYER STATUS_INPLAY"
                        : player.status == GameMessage::PLAYER_IN_ROOM  ? "PLAYER STATUS_INROOM"
                        : state == InvitaState::Rejected                ? "PLAYER STATUS_REFUSE"
                                                                        : "PLAYER STATUS_ONLINE";
    bool online = player.status == GameMessage::PLAYER_ONLINE;
    // A status that is neither online nor offline makes the row busy. One who refused but is
    // online gets the same page as one who was not asked; only the text tells them apart.
    row.GetController("state")->SetPage(player.status == GameMessage::PLAYER_OFFLINE ? "offline"
                                        : !online                                    ? "busy"
                                        : state == InvitaState::Invited              ? "invited"
                                                                                     : "online");
    row.Get("playerName")->SetText(player.name);
    row.Get("state")->SetText(LocalizedDataTool::GetString(words));
    row.Get<IconPlayerHead>("playerInfo")->Init(player);
    // The guid is held by value, because players is rebuilt while the row lives on. It is noted in
    // lastAsked before the message goes out, so that OnInvitation can tell whom a confirmation
    // without a guid means.
    row.Get("inviteButton")->SetClick([this, guid = player.guid](EventContext&) {
        lastAsked = guid;
        SendMsgPreRoomInvitePlayer(guid);
    });
}

/// The confirmation names nobody: it is for the one asked last.
void PreRoomInvitationWindow::OnInvitation(EventArgs* args) {
    auto* news = As<PreRoomRejectRefreshArgs>(args);
    if (!news) return;
    // Replaces whatever was noted for this player. With a waiting time of 30 and the clock at 100
    // the end is 130, and Update drops a waiting invitation once the clock is past that.
    asked[news->guid ? news->guid : lastAsked] = {news->type, Clock::Now() + ConstantDataTool::GetFloatVal("team_invite_wait_time")};
    Get<List>("playerList")->RefreshList();
}

/// Who has let the time run out can be asked again.
void PreRoomInvitationWindow::Update() {
    // Only invitations still waiting lapse; a refusal stays until newer word on the player
    // replaces it or SetData clears them all.
    auto lapsed = [](const auto& one) { return one.second.state == InvitaState::Invited && one.second.end < Clock::Now(); };
    // The rows are drawn again only if something was really removed, not in each frame.
    if (std::erase_if(asked, lapsed)) Get<List>("playerList")->RefreshList();
}

}  // namespace Orvane

/*
 * Turns calls from the rest of the game into protobuf requests to the server. Most functions fill
 * one message and pass it to GameEngine::Send through the local templates, with a Reply value that
 * says how much the answer matters; those that mustn't be repeated by a second tap go through
 * AskOnce instead. Nothing is returned to the caller: answers arrive later at handlers such as
 * those in ServerMailList::Register. Local data is consulted only in AskForNews and in the check
 * for room before a friend is added.
 */
#include "data/social/social_requests.h"

#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "engine/script/class.h"
#include "protocol/account.pb.h"
#include "protocol/pvp.pb.h"
#include "protocol/social.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

/// A request of one or two fields: Send<GameMessage_CGDelMail>([&](auto& request) { request.set_mailguid(guid); })
template <class Request, class Fill>
void Send(Fill fill, Reply reply = Reply::Expected) {
    // The fill function runs before this returns, so callers may capture their arguments by
    // reference.
    Request request;
    fill(request);
    GameEngine::Send(request, reply);
}
// For messages that are sent without setting a field.
template <class Request>
void Send(Reply reply = Reply::Expected) {
    GameEngine::Send(Request(), reply);
}
/// The same, where a second tap before the answer mustn't do it again.
template <class Request, class Fill>
void SendOnce(Fill fill) {
    Request request;
    fill(request);
    AskOnce(request);
}

/// Tells the player, if he has no room for another friend.
bool TooManyFriends(const char* key) {
    // A true result means that the caller must not send. That holds even where showText isn't set
    // and the player reads nothing. The key lets each caller give its own explanation.
    bool full = ServerData<ServerFriendList>().CheckFriendListFull();
    if (full && ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString(key));
    return full;
}

// For operations that concern no single player: playerguid stays unset. Unlike OperateFriend this
// doesn't go through AskOnce.
void OperateAll(int operation) {
    Send<GameMessage_CGOperateFriend>([=](auto& request) { request.set_operation(operation); });
}

}  // namespace

// Each part is asked for separately. If only the mailbox is known and again is false, the other
// three requests go out. The guild has no flag of its own, so for a player without one it is asked
// for at every call.
void AskForNews(bool again) {
    if (again || !ServerData<ServerMailList>().known) SendMsgRequireMailBox();
    if (again || !ServerData<ServerFriendList>().known) SendMsgAskFriendInfo();
    if (again || !ServerData<ServerGuildData>().myGuildInfo) SendMsgAskGuildInfo();
    // After the friends: strangers may be unwelcome.
    if (again || !ServerData<ServerChatData>().known) SendGetPrivateChatRecord();
}

// Zero, the default of both ids, leaves its field unset, so the server can tell a missing room or
// addressee from a given one.
void SendChatMsg(int chatType, const std::string& content, int64_t roomId, int64_t targetGuid) {
    Send<GameMessage_CGChat>([&](auto& request) {
        request.set_chattype(chatType);
        request.set_content(content);
        if (roomId) request.set_preroomid(roomId);
        if (targetGuid) request.set_privateguid(targetGuid);
    });
}
void SendDeleteRecentRecord(int64_t guid) {
    Send<GameMessage_CGDeletePrivateRecord>([=](auto& request) { request.set_privateguid(guid); });
}
void SendTeamInvitation() {
    Send<GameMessage_CGSendCreateTeamSystemChat>([](auto& request) { request.set_dummy(2); });
}
// AskForNews doesn't use this request but SendGetPrivateChatRecord, which is a different message.
void SendGetPrivateData() {
    Send<GameMessage_CGGetPrivateRecord>([](auto& request) { request.set_dummy(4); }, Reply::Needed);
}
void SendGetPrivateChatRecord() {
    Send<GameMessage_CGGetPrivateChatRecord>([](auto& request) { request.set_dummy(4); }, Reply::Needed);
}

void SendMsgAskFriendInfo() {
    Send<GameMessage_CGAskFriendInfo>([](auto& request) { request.set_type(0); }, Reply::Needed);
}
void SendMsgAskRecentFriendInfo() {
    Send<GameMessage_CGAskRecentFriendInfo>(Reply::Needed);
}
// Doesn't look at the friend limit; SendMsgApplyFriend and SendMsgAgreeApplyFriend do that before
// they come here. Code that calls this directly with one of their operations goes past that check.
void OperateFriend(int opera, int64_t guid) {
    SendOnce<GameMessage_CGOperateFriend>([=](auto& request) {
        request.set_operation(opera);
        request.set_playerguid(guid);
    });
}
// The limit is judged by the friend list as the client knows it at this moment.
void SendMsgApplyFriend(int64_t guid) {
    if (!TooManyFriends("FRIEND_MAX")) OperateFriend(FRO_APPLY, guid);
}
void SendMsgAgreeApplyFriend(int64_t guid) {
    if (!TooManyFriends("FRIEND_MAX_APPLY")) OperateFriend(FRO_AGREE_APPLY, guid);
}
// Deleting and refusing take up no room, so neither checks the limit.
void SendMsgDelFriend(int64_t guid) {
    OperateFriend(FRO_DEL, guid);
}
void SendMsgRefuseApplyFriend(int64_t guid) {
    OperateFriend(FRO_REFUSE_APPLY, guid);
}
void SendMsgRefuseAllApplyFriend() {
    OperateAll(FRO_REFUSE_ALL);
}
void SendMsgForbidApplyFriend() {
    OperateAll(FRO_FORBID_APPLY);
}
void SendMsgAllowApplyFriend() {
    OperateAll(FRO_ALLOW_APPLY);
}
// The type of the argument chooses the field: the number 12345 is searched as a guid, the text
// "12345" as a name. The other field stays unset.
void SendMsgSearchFriend(int64_t guid) {
    Send<GameMessage_CGSearchFriend>([=](auto& request) { request.set_guid(guid); }, Reply::Needed);
}
void SendMsgSearchFriend(const std::string& name) {
    Send<GameMessage_CGSearchFriend>([&](auto& request) { request.set_playername(name); }, Reply::Needed);
}
void SendMsgRequireRandomPlayer() {
    Send<GameMessage_CGRequireRandomPlayer>([](auto& request) { request.set_rantype(RandomPlayerList_RecommendFriend); }, Reply::Needed);
}
void SendMsgRequireFriendPoint(int64_t guid) {
    SendOnce<GameMessage_CGRequireFriendPoint>([=](auto& request) { request.set_friendguid(guid); });
}
void SendMsgSendFriendPoint(int64_t guid) {
    SendOnce<GameMessage_CGSendFriendPoint>([=](auto& request) { request.set_friendguid(guid); });
}
void SendMsgInvitePVP(int64_t targetguid) {
    Send<GameMessage_CGInvitePVP>([=](auto& request) { request.set_targetguid(targetguid); });
}
void SendMsgReplyInvitePVP(int64_t sourceguid, int reply) {
    Send<GameMessage_CGReplyInvitePVP>([=](auto& request) {
        request.set_sourceguid(sourceguid);
        request.set_reply(reply);
    });
}

void SendMsgAskGuildInfo() {
    Send<GameMessage_CGGuildInfo>(Reply::Needed);
}
void SendMsgAskGuildListInfo(int page) {
    Send<GameMessage_CGGuildList>([=](auto& request) { request.set_page(page); }, Reply::Needed);
}
/// Only who has joined at once is told which guild it was.
void SendMsgAskApplyGuild(int64_t guildguid, int64_t playerguid, bool iscancel) {
    // Filled by hand instead of through SendOnce, because AskOnce also takes the guild's guid
    // here, to be kept beside the request. Whoever reads it back must expect an int64_t. Applying
    // and withdrawing are the same message and differ only in cancel.
    GameMessage_CGApplyGuild request;
    request.set_playerguid(playerguid);
    request.set_guid(guildguid);
    request.set_cancel(iscancel);
    AskOnce(request, std::make_shared<int64_t>(guildguid));
}
void SendMsgAskCreateGuild(const std::string& name, const std::string& declaration, int icon) {
    SendOnce<GameMessage_CGCreateGuild>([&](auto& request) {
        request.set_icon(icon);
        request.set_name(name);
        request.set_declaration(declaration);
    });
}
// Unlike in SendMsgSearchFriend, both fields are set each time, whatever their values.
void SendMsgAskSearchGuild(int64_t guild, const std::string& name) {
    Send<GameMessage_CGSearchGuild>(
        [&](auto& request) {
            request.set_guid(guild);
            request.set_name(name);
        },
        Reply::Needed);
}
void SendMsgAskLeaveGuild() {
    Send<GameMessage_CGLeaveGuild>();
}
void SendMsgAskGuildMemberList() {
    Send<GameMessage_CGGuildMemberList>(Reply::Needed);
}
// The message asks for the opposite of the parameter: iscancel false sends ban true and silences
// the member, iscancel true sends ban false and lets him speak again.
void SendMsgAskGuildBanSpeak(int64_t guid, bool iscancel) {
    Send<GameMessage_CGSetGuildMemberBanSpeak>([=](auto& request) {
        request.set_playerguid(guid);
        request.set_ban(!iscancel);
    });
}
// The whole guildInfo is copied into the request, so each field the caller has set travels with
// it. Set only what is meant to change.
void SendMsgAskSetGuild(const guildInfo& info) {
    Send<GameMessage_CGSetGuildInfo>([&](auto& request) { *request.mutable_guildinfo() = info; });
}
// Despite its spelling, playerguild holds the guid of a player, here and in
// SendMsgAskApproveApplyGuild.
void SendMsgAskSetGuildRole(int64_t playerguild, int role) {
    Send<GameMessage_CGSetGuildRole>([=](auto& request) {
        request.set_playerguid(playerguild);
        request.set_role(role);
    });
}
// There is no field to fill, so AskOnce is called directly.
void SendMsgAskGuildCheckIn() {
    AskOnce(GameMessage_CGGuildCheckIn());
}
void SendMsgAskGuildHistroy() {
    Send<GameMessage_CGGetGuildHistory>(Reply::Needed);
}
/// The answer doesn't repeat what was decided.
void SendMsgAskApproveApplyGuild(int64_t playerguild, int agree) {
    // The number must be one of GuildDecision, as it is cast without a check: 1 goes to the server
    // as agree 1 and is kept beside the request as GuildDecision::Agree, 2 as RefuseAll.
    GameMessage_CGGuildApproveApply request;
    request.set_playerguid(playerguild);
    request.set_agree(agree);
    AskOnce(request, std::make_shared<GuildDecision>(static_cast<GuildDecision>(agree)));
}

// The answer replaces the whole list and sets known, after which AskForNews without again no
// longer asks for it.
void SendMsgRequireMailBox() {
    Send<GameMessage_CGRequireMailBox>([](auto& request) { request.set_playerguid(OwnGuid()); }, Reply::Needed);
}
// ServerMailData::Read has marked the letter before this goes out, so nothing on the client
// depends on an answer.
void SendMsgReadMail(int64_t guid) {
    Send<GameMessage_CGReadMail>([=](auto& request) { request.set_mailguid(guid); }, Reply::None);
}
// The letter stays in the list until the server's answer removes it.
void SendMsgDelMail(int64_t guid) {
    Send<GameMessage_CGDelMail>([=](auto& request) { request.set_mailguid(guid); });
}
// The answer names no letters, so its handler fetches the whole mailbox again.
void SendDelAllReadMail() {
    Send<GameMessage_CGDelAllReadMail>();
}

void SendAddHeroComment(int heroID, const std::string& contents) {
    Send<GameMessage_CGAddHeroComment>([&](auto& request) {
        request.set_heroid(heroID);
        request.set_content(contents);
    });
}
void SendLikeHeroComment(int heroID, int contentsid) {
    Send<GameMessage_CGLikeHeroComment>([=](auto& request) {
        request.set_heroid(heroID);
        request.set_commentid(contentsid);
    });
}
// The bounds pass through as they are, neither ordered nor clamped, so the caller has to give a
// sensible range.
void SendMsgAskRankList(int64_t guid, int startindex, int endindex, bool needself, int ranktype) {
    Send<GameMessage_CGRequireRank>(
        [=](auto& request) {
            request.set_playerguid(guid);
            request.set_start(startindex);
            request.set_end(endindex);
            request.set_ranktype(ranktype);
            request.set_needselfrank(needself);
        },
        Reply::Needed);
}

// Portrait and frame are separate messages, so changing one never sends a value for the other.
void SendAlterSummoner(int headId) {
    Send<GameMessage_CGAlterSummoner>([=](auto& request) { request.set_portrait(headId); });
}
void SendAlterSummonerFrame(int frameId) {
    Send<GameMessage_CGAlterSummonerFrame>([=](auto& request) { request.set_portraitframe(frameId); });
}

// Nobody reads this variable; building it at program start is what registers the functions.
// Scripts find them by the quoted names, so these must stay when a C++ function is renamed, and a
// changed parameter list also changes what scripts have to pass.
[[maybe_unused]] static const auto duelBinding = ScriptModule("ServerDataManager")
                                                     .Function("SendMsgInvitePVP", SendMsgInvitePVP)
                                                     .Function("SendMsgReplyInvitePVP", SendMsgReplyInvitePVP);

}  // namespace Orvane

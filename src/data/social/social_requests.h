#pragma once

#include <cstdint>
#include <string>

namespace Orvane {

namespace GameMessage {
class guildInfo;
}

// What people ask the server about each other. A number of a player is his guid.

/// Letters, friends, the guild, private lines: what others have sent, or a new day has brought, comes only to whoever asks. With `again`
/// also where the client knows an older answer.
void AskForNews(bool again);

/// The room only in its own chat, the addressee only in private.
void SendChatMsg(int chatType, const std::string& content, int64_t roomId = 0, int64_t targetGuid = 0);
void SendDeleteRecentRecord(int64_t guid);
void SendTeamInvitation();
void SendGetPrivateData();
void SendGetPrivateChatRecord();

void SendMsgAskFriendInfo();
void SendMsgAskRecentFriendInfo();
void OperateFriend(int opera, int64_t guid);
/// Nothing is asked when the player has as many friends as he may; he reads why.
void SendMsgApplyFriend(int64_t guid);
void SendMsgAgreeApplyFriend(int64_t guid);
void SendMsgDelFriend(int64_t guid);
void SendMsgRefuseApplyFriend(int64_t guid);
void SendMsgRefuseAllApplyFriend();
void SendMsgForbidApplyFriend();
void SendMsgAllowApplyFriend();
void SendMsgSearchFriend(int64_t guid);
void SendMsgSearchFriend(const std::string& name);
void SendMsgRequireRandomPlayer();
void SendMsgRequireFriendPoint(int64_t guid);
void SendMsgSendFriendPoint(int64_t guid);
void SendMsgInvitePVP(int64_t targetguid);
void SendMsgReplyInvitePVP(int64_t sourceguid, int reply);

void SendMsgAskGuildInfo();
void SendMsgAskGuildListInfo(int page);
void SendMsgAskApplyGuild(int64_t guildguid, int64_t playerguid, bool iscancel);
void SendMsgAskCreateGuild(const std::string& name, const std::string& declaration, int icon);
void SendMsgAskSearchGuild(int64_t guild, const std::string& name);
void SendMsgAskLeaveGuild();
void SendMsgAskGuildMemberList();
void SendMsgAskGuildBanSpeak(int64_t guid, bool iscancel);
void SendMsgAskSetGuild(const GameMessage::guildInfo& info);
void SendMsgAskSetGuildRole(int64_t playerguild, int role);
void SendMsgAskGuildCheckIn();
void SendMsgAskGuildHistroy();
void SendMsgAskApproveApplyGuild(int64_t playerguild, int agree);

void SendMsgRequireMailBox();
void SendMsgReadMail(int64_t guid);  ///< nobody waits for an answer
void SendMsgDelMail(int64_t guid);
void SendDelAllReadMail();

void SendAddHeroComment(int heroID, const std::string& contents);
void SendLikeHeroComment(int heroID, int contentsid);
void SendMsgAskRankList(int64_t guid, int startindex, int endindex, bool needself, int ranktype);

void SendAlterSummoner(int headId);
void SendAlterSummonerFrame(int frameId);

}  // namespace Orvane

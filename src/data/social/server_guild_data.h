#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/event_system.h"

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class guildHistory;
class guildInfo;
class guildmemberInfo;
class rewardsInfo;
}  // namespace GameMessage

using GuildPtr = std::shared_ptr<GameMessage::guildInfo>;
using GuildMemberPtr = std::shared_ptr<GameMessage::guildmemberInfo>;

/// Which words of the guild a request changes, so that the answer can name them.
enum class ESetGuildInfoType { None = 0, Annocement = 1, Declaration = 2, GuildName = 3 };

/// What may be decided about applications.
enum class GuildDecision { Refuse = 0, Agree = 1, RefuseAll = 2 };

/// OnAskJoinGuildRet: 1 the player belongs to the guild, 0 he has asked, -1 he doesn't want to any more.
struct ApplyInfoArgs final : EventArgs {
    int applyState;
    GuildPtr guildinfo;
    ApplyInfoArgs(int applyState = 0, GuildPtr guildinfo = nullptr) : applyState(applyState), guildinfo(std::move(guildinfo)) {}
};

/// OnAskGuildListRet: a page of all guilds; OnAskSearchGuildRET: those that were found.
struct GuildListArgs final : EventArgs {
    int page = 0;
    std::vector<GuildPtr> guildinfos;
};

/// OnDealApproveApply: what the player decides about an applicant. OnAskGuildApproveApplyRET: how that ended; with a `result` he is
/// gone for another reason.
struct GuildUseArgs final : EventArgs {
    int result = 0;
    int64_t playerguid = 0;
    GuildDecision decision = GuildDecision::Refuse;
};

/// The player's guild: what it is called, who belongs to it, who wants to.
class ServerGuildData {
public:
    static void Register(MessageDispatcher& dispatcher);

    GuildPtr myGuildInfo;                                 ///< none without a guild, or before the server has told
    std::vector<GuildMemberPtr> mMemberlist, mApplylist;  ///< members in the order of `SortMemberList`
    std::vector<std::shared_ptr<GameMessage::guildHistory>> myGuildHistory;

    bool isMeLeader() const;
    /// The president has stayed away for so long that the player may follow him.
    bool CheckBeLeader() const;
    bool CanCheckIn() const;
    bool HaveApplys() const;
    int CountOnlineMember() const;
    std::map<int, int> GetMemeberCensus() const;  ///< how many have each role

    /// New words; what else changes goes by `SendMsgAskSetGuild`.
    static void SendWords(const GameMessage::guildInfo& change, ESetGuildInfoType type);

    static inline std::function<void(const GameMessage::rewardsInfo&)> showRewards;

    /// False when all is well; else the player has been told.
    static bool Refused(int result);

private:
    void SetMembers(std::vector<GuildMemberPtr> all);
    void Merge(const GameMessage::guildmemberInfo& changed);
    void UpdateApprove(const GuildUseArgs& done);
    void SetMemberRole(int role, int64_t playerguid);
    void OnPush(int type, int role, const GuildPtr& guild);
    void Leave();
    void SortMemberList();
    void UpdateSummary();
    const GameMessage::guildmemberInfo* President() const;
};

}  // namespace Orvane

#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/item/reward_item.h"
#include "engine/event_system.h"

namespace Orvane {

class MessageDispatcher;
struct MailTableData;

namespace GameMessage {
class MailInfo;
class rewardsInfo;
}  // namespace GameMessage

/// One letter: the game's own, from a table, or somebody's.
class ServerMailData {
public:
    explicit ServerMailData(const GameMessage::MailInfo& info);
    ~ServerMailData();

    const GameMessage::MailInfo& Info() const { return *info; }
    const MailTableData* Row() const { return row; }
    int64_t Guid() const;
    bool IsRead() const;
    /// Tells the server, once.
    void Read();
    /// What it brings has been taken.
    bool IsTaken() const;
    void Take();
    bool HasRewards() const;
    std::vector<RewardItem> Rewards() const;
    int64_t ValidUntil() const;  ///< seconds
    bool IsExpired() const;

    std::string Title() const;
    /// With its parameters. The game's own letters may have colours and links; what others write shows as it stands.
    std::string Text() const;

    /// Unread ones first, then the newest.
    static bool Before(const ServerMailData& a, const ServerMailData& b);

private:
    std::unique_ptr<GameMessage::MailInfo> info;
    const MailTableData* row;
};
using MailPtr = std::shared_ptr<ServerMailData>;

/// The player's mailbox.
class ServerMailList {
public:
    static void Register(MessageDispatcher& dispatcher);

    std::vector<MailPtr> mailList;
    bool known = false;  ///< the server has told what is in it

    MailPtr GetMail(int64_t guid) const;
    bool HasUnreadMail() const;
    int MailLimit() const;

    /// Shows the player what he has taken out of a letter.
    static inline std::function<void(const GameMessage::rewardsInfo&)> showRewards;
};

/// What a letter brought has been taken.
struct RequireRewardRetArgs final : EventArgs {
    int64_t mailguid = 0;
    explicit RequireRewardRetArgs(int64_t mailguid = 0) : mailguid(mailguid) {}
};

}  // namespace Orvane

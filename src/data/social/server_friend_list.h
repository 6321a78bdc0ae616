#pragma once

#include <functional>
#include <memory>
#include <set>
#include <span>
#include <vector>

#include "data/player_brief.h"
#include "engine/event_system.h"
#include "platform/ref.h"

namespace Orvane {

class MessageDispatcher;
class NormalHero;

/// A friend, an applicant, or somebody who might become one.
class ServerFriendData {
public:
    explicit ServerFriendData(const GameMessage::FriendInfo& info);
    ~ServerFriendData();

    const GameMessage::FriendInfo& Info() const { return *info; }
    GameMessage::FriendInfo& Edit() { return *info; }
    int64_t Guid() const;
    PlayerBrief Brief() const { return BriefOf(*info); }
    /// The hero whom he lends, made when somebody first looks at it; none when he lends nobody.
    Ref<NormalHero> AssistHero() const;
    /// The player has borrowed that hero today, by the game's clock.
    bool UsedToday() const;

    /// Points to take, points to give, or neither.
    enum class Points { ToGive, ToTake, Done };
    Points PointState() const;

    /// For sorting: who is free comes first, who has been away longest last; among equals those with points to take.
    static bool Before(const ServerFriendData& a, const ServerFriendData& b);
    /// The best hero to borrow first; those who have helped today last.
    static bool LendsBetter(const ServerFriendData& a, const ServerFriendData& b);

private:
    std::unique_ptr<GameMessage::FriendInfo> info;
    mutable Ref<NormalHero> hero;
};
using FriendPtr = std::shared_ptr<ServerFriendData>;

/// The player's friends, and all that leads to more of them.
class ServerFriendList {
public:
    static void Register(MessageDispatcher& dispatcher);

    std::vector<FriendPtr> friendList, applyList;
    std::vector<FriendPtr> searchList;  ///< whom the last search has found, or the server recommends
    std::vector<FriendPtr> recentList;  ///< with whom the player was in a room lately
    std::set<int64_t> addList;          ///< who has not answered the player yet
    bool known = false;                 ///< the server has told who they are

    FriendPtr GetFriend(int64_t guid) const;
    bool IsFriend(int64_t guid) const { return GetFriend(guid) != nullptr; }
    bool IsHaveFriendApply() const { return !applyList.empty(); }
    int FriendLimit() const;
    bool CheckFriendListFull() const { return static_cast<int>(friendList.size()) >= FriendLimit(); }
    std::vector<FriendPtr> GetFriendAssistList() const;
    /// His hero goes into battle at that time. None when he is no friend.
    const GameMessage::FriendInfo* Assisted(int64_t guid, int64_t time);

    void AddFriend(FriendPtr added);
    void DelFriend(int64_t guid) { Remove(friendList, guid); }
    void UpdateList(std::span<const GameMessage::FriendInfo* const> all);
    /// What the player has done, once the server agrees.
    void OperateFriend(int operation, int64_t guid);
    /// What somebody else has done.
    void NotifyFriend(int operation, const GameMessage::FriendInfo& other);

private:
    static void Remove(std::vector<FriendPtr>& list, int64_t guid);
};

/// Something about a friend has changed. The operation is a GameMessage::FriendOperateType; -1 when it was his doing.
struct OperateFriendRetArgs final : EventArgs {
    int64_t guid = 0;
    int operation = -1;
};
struct FriendPointChangeArgs final : EventArgs {
    int64_t guid = 0;
    explicit FriendPointChangeArgs(int64_t guid = 0) : guid(guid) {}
};

}  // namespace Orvane

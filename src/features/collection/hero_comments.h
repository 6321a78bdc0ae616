#pragma once

#include <map>
#include <optional>

#include "data/user_client_data.h"
#include "widgets/comment_feed.h"

namespace Orvane {

class MessageDispatcher;

/// What players say about heroes. All forms of a hero share their comments: they belong to the group, his number without the last
/// digit.
class HeroComments {
public:
    enum class Order { Hot, New };

    static void Register(MessageDispatcher& dispatcher);
    static int GroupOf(int heroId) { return heroId / 10; }
    /// So many at the head of each list are popular.
    static int HotCount();

    /// Posts CommentLoadFish when they are there, at once while they are fresh.
    void Fetch(int heroId);
    bool IsLoading(int heroId) const;
    /// Popular ones first; then the rest, with `realmFirst` those of the player's realm before others.
    CommentFeed::Lines Shown(int heroId, Order order, bool realmFirst) const;

    /// Asks the server to take it in. False after telling the player why not.
    bool Send(int heroId, const std::string& text);
    static bool Likes(const CommentLine& line);
    void Like(int heroId, const CommentLine& line);

private:
    struct Group {
        std::optional<CommentFeed::Lines> hot, latest;
        CommentFeed::Lines own;  ///< written since then
        int awaited = 0;
        double fetchedAt = -1e9;
    };
    void OnFetched(int heroId, bool popular, std::optional<CommentFeed::Lines> lines);
    /// What the player liked before the service knew it.
    void CatchUp(int heroId, Group& group);
    void OnLiked(const CommentLine& line);
    static std::vector<ThumbUp>* LikedList();

    std::map<int, Group> groups;
    double lastSendTime = -1e9;
};

}  // namespace Orvane

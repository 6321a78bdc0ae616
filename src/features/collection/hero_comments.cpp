/*
 * Keeps the comments on heroes by group and merges three sources: a popular list, a latest list,
 * and what the player has sent since. Fetch starts both downloads, OnFetched waits for the pair
 * and lets CatchUp reconcile local records, and Shown assembles a fresh list on each call. Send
 * and Like go to the game server with an Asked attached; the handlers set up by Register get it
 * back and only then change the lists. Likes themselves live in the user client data, so each
 * change there is followed by a save.
 */
#include "collection/hero_comments.h"

#include <algorithm>
#include <cstdlib>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/mask_words.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "platform/clock.h"
#include "protocol/social.pb.h"
#include "publisher/sdk_util.h"
#include "ui/ui_manager.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// The bound itself is excluded: 4999 apart is the same moment, 5000 is not.
constexpr int64_t sameMoment = 5000;  // milliseconds between two clocks

/// What a request was about, for its answer.
struct Asked {
    int heroId;
    CommentLine line;
};

// A refused request first shows its error and still reaches `work`, with false. The attachment is
// cast unchecked, so requests answered through here must carry an Asked or nothing; `work` has to
// cope with null.
template <class Reply, class Work>
void WithQuestion(MessageDispatcher& dispatcher, std::string_view name, Work work) {
    dispatcher.Register(
        MessageIdOf(*Reply::descriptor()),
        [work](const ReceivedMessage& received, const Attachment& attached) {
            auto* reply = dynamic_cast<const Reply*>(received.message.get());
            if (!reply) return;
            if (reply->result() != 0) ServerDataManager::ShowError(reply->result());
            work(reply->result() == 0, std::static_pointer_cast<Asked>(attached));
        },
        name);
}

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

}  // namespace

int HeroComments::HotCount() {
    return ConstantDataTool::GetIntVal("comment_hot_num");
}

void HeroComments::Register(MessageDispatcher& dispatcher) {
    // The comment joins `own` only once the server has accepted it, so a refused one never shows
    // up in the list.
    WithQuestion<GameMessage_GCAddHeroCommentRET>(dispatcher, "GameMessageDispatcher.OnGCAddHeroCommentRET",
                                                  [](bool fine, const auto& asked) {
                                                      if (!fine || !asked) return;
                                                      ServerData<HeroComments>().groups[GroupOf(asked->heroId)].own.push_back(asked->line);
                                                      UIManager::Instance()->ShowPopWarningByIndex("COMMENT_SEND_SUCCESS");
                                                      Post(MessageDefine::SendSucceed);
                                                  });
    WithQuestion<GameMessage_GCLikeHeroCommentRET>(dispatcher, "GameMessageDispatcher.OnGCHeroCommentRET",
                                                   [](bool fine, const auto& asked) {
                                                       if (fine && asked) ServerData<HeroComments>().OnLiked(asked->line);
                                                       // Posted for failures too, with false, so that a
                                                       // listener waiting for the outcome hears of either.
                                                       Post(MessageDefine::TumpResult, std::make_shared<BoolArg>(fine));
                                                   });
}

void HeroComments::Fetch(int heroId) {
    Group& group = groups[GroupOf(heroId)];
    // No event is posted here: the fetch under way will post it when its second answer arrives.
    if (group.awaited > 0) return;
    // The constant is multiplied by 60 before it is compared with the clock's difference, so 5
    // keeps the lists for 300. `fetchedAt` starts far in the past, which lets the first fetch
    // through.
    if (Clock::RealTime() - group.fetchedAt < ConstantDataTool::GetIntVal("comment_pull_cd") * 60)
        return Post(MessageDefine::CommentLoadFish);
    // Set before either download starts, so an answer that came at once would still count down
    // from 2.
    group.awaited = 2;
    for (bool popular : {true, false}) {
        CommentFeed::Fetch(popular ? "like_url" : "comment_url", GroupOf(heroId), [=](std::optional<CommentFeed::Lines> lines) {
            // The callback looks the comments up again instead of holding on to this object, and
            // does nothing once the engine is gone.
            if (GameEngine::Instance()) ServerData<HeroComments>().OnFetched(heroId, popular, std::move(lines));
        });
    }
}

// Runs once for each of the two downloads, in whichever order they end. An absent popular list
// replaces the old one, unlike the latest.
void HeroComments::OnFetched(int heroId, bool popular, std::optional<CommentFeed::Lines> lines) {
    Group& group = groups[GroupOf(heroId)];
    // Without the latest ones the player keeps those that he had.
    if (popular || lines) (popular ? group.hot : group.latest) = std::move(lines);
    // The first answer takes the count from 2 to 1 and stops here; the second reaches 0 and
    // finishes for both.
    if (--group.awaited > 0) return;
    // With neither list at hand the time stays as it was, so the next Fetch may try again without
    // waiting.
    if (group.hot || group.latest) group.fetchedAt = Clock::RealTime();
    CatchUp(heroId, group);
    Post(MessageDefine::CommentLoadFish);
}

// A like given to a comment that had no number yet is stored with ID 0. Once the downloaded list
// brings that comment, it is recognised by hero, author and time: liked at 100000 and listed at
// 103000, the two differ by 3000 and match. The record is then dropped and the like asked for
// again with the real number.
void HeroComments::CatchUp(int heroId, Group& group) {
    std::vector<ThumbUp>* liked = LikedList();
    if (!liked || !group.latest) return;
    bool changed = false;
    for (const CommentLine& line : *group.latest) {
        // The downloaded comment replaces the local copy, which would otherwise appear twice.
        std::erase_if(group.own, [&](const CommentLine& own) { return own.text == line.text && own.author == line.author; });
        auto early = std::ranges::find_if(*liked, [&](const ThumbUp& one) {
            return one.ID == 0 && one.HeroID == line.about && one.PlayerGuid == line.author &&
                   std::llabs(one.Time - line.time) < sameMoment;
        });
        if (early == liked->end()) continue;
        liked->erase(early);
        changed = true;
        Like(heroId, line);
        break;  // one request of a kind at a time; the rest comes with the next fetch
    }
    if (changed) ServerDataManager::Instance()->userClientData.UpdateCommentTump();
}

// Searches with find, so that merely asking doesn't create a group.
bool HeroComments::IsLoading(int heroId) const {
    auto group = groups.find(GroupOf(heroId));
    return group != groups.end() && group->second.awaited > 0;
}

// With a hot count of 3, five popular comments under Order::New are cut to three, and own comments
// A, then B, give p1 p2 p3 B A and the rest. Each own one goes in at the same place, so the last
// written leads; while the list is shorter than 3, they are appended instead.
CommentFeed::Lines HeroComments::Shown(int heroId, Order order, bool realmFirst) const {
    auto found = groups.find(GroupOf(heroId));
    if (found == groups.end()) return {};
    const Group& group = found->second;
    // A negative constant would turn into a huge size without the lower bound.
    const auto hotCount = static_cast<size_t>(std::max(HotCount(), 0));
    CommentFeed::Lines shown = group.hot.value_or(CommentFeed::Lines());
    CommentFeed::Lines rest = group.latest.value_or(CommentFeed::Lines());
    if (order == Order::New && group.latest && shown.size() + rest.size() >= hotCount) {
        if (shown.size() > hotCount) shown.resize(hotCount);
        std::ranges::stable_sort(rest, std::ranges::greater(), &CommentLine::time);
    }
    // Comes after the cut, so a popular comment that was cut off can still appear among the rest.
    std::erase_if(rest, [&](const CommentLine& line) { return std::ranges::find(shown, line.id, &CommentLine::id) != shown.end(); });
    shown.insert(shown.end(), rest.begin(), rest.end());
    for (const CommentLine& own : group.own)
        shown.insert(shown.begin() + static_cast<std::ptrdiff_t>(std::min(hotCount, shown.size())), own);
    // The popular head keeps its order. Own comments were given the player's realm in Send, so
    // they stay in front here.
    if (realmFirst && shown.size() > hotCount) {
        const int realm = SDKUtil::Instance()->loginInfo.serverID;
        std::stable_partition(shown.begin() + static_cast<std::ptrdiff_t>(hotCount), shown.end(),
                              [realm](const CommentLine& line) { return line.server == realm; });
    }
    return shown;
}

// Only the first problem is told, in the order waiting time, blank text, masked words. The waiting
// time runs from the sending, whatever the server answers.
bool HeroComments::Send(int heroId, const std::string& text) {
    const char* problem = Clock::RealTime() - lastSendTime < ConstantDataTool::GetIntVal("comment_cd") ? "FUNCTION_SENDOUT_CD"
                          : text.find_first_not_of(" \t\r\n") == std::string::npos                     ? "COMMENT_INPUT_EMPERTY"
                          : IsMaskWord(text)                                                           ? "COMMENT_SENSITIVE_CONTENT"
                                                                                                       : nullptr;
    if (problem) {
        UIManager::Instance()->ShowPopWarningByIndex(problem);
        return false;
    }
    lastSendTime = Clock::RealTime();
    auto asked = std::make_shared<Asked>(heroId, CommentFeed::Own(GroupOf(heroId), text));
    asked->line.server = SDKUtil::Instance()->loginInfo.serverID;
    GameMessage_CGAddHeroComment request;
    request.set_heroid(heroId);
    request.set_content(text);
    GameEngine::Send(request, Reply::Expected, asked);
    return true;
}

// Points straight into the user client data, so changes through it are changes to the stored list;
// null while there is no data manager.
std::vector<ThumbUp>* HeroComments::LikedList() {
    auto* hub = ServerDataManager::Instance();
    return hub ? &hub->userClientData.tunmUpList : nullptr;
}

bool HeroComments::Likes(const CommentLine& line) {
    const std::vector<ThumbUp>* liked = LikedList();
    return liked && std::ranges::any_of(*liked, [&](const ThumbUp& one) {
               return one.ID == line.id && one.HeroID == line.about && one.PlayerGuid == line.author &&
                      std::llabs(one.Time - line.time) < sameMoment;
           });
}

// A like can't be taken back: a second one returns without a request or an event.
void HeroComments::Like(int heroId, const CommentLine& line) {
    if (Likes(line)) return;
    // The service doesn't know it yet; it will be told.
    if (line.id == 0) {
        OnLiked(line);
        return Post(MessageDefine::TumpResult, std::make_shared<BoolArg>(true));
    }
    GameMessage_CGLikeHeroComment request;
    request.set_heroid(heroId);
    request.set_commentid(line.id);
    AskOnce(request, std::make_shared<Asked>(heroId, line));
}

// Reached from the server's answer, or directly for a comment without a number. The same comment
// may be in both the popular and the latest list, so each copy is counted up.
void HeroComments::OnLiked(const CommentLine& line) {
    std::vector<ThumbUp>* liked = LikedList();
    if (!liked) return;
    liked->push_back({.ID = line.id, .HeroID = line.about, .PlayerGuid = line.author, .Time = line.time, .serverId = line.server});
    ServerDataManager::Instance()->userClientData.UpdateCommentTump();
    Group& group = groups[line.about];
    auto count = [&](CommentFeed::Lines& lines) {
        // The comparison adds 1 or 0. Times must be equal here, without the tolerance that Likes
        // allows.
        for (CommentLine& one : lines) one.likes += one.id == line.id && one.author == line.author && one.time == line.time;
    };
    if (group.hot) count(*group.hot);
    if (group.latest) count(*group.latest);
    count(group.own);
}

}  // namespace Orvane

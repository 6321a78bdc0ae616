/*
 * Keeps the player's friends, applicants, search results and recent companions in step with the
 * server. Register binds the handlers; they change the one shared ServerFriendList that Friends()
 * returns, and most then post an event so that listeners can read the new state. An entry is a
 * shared pointer owning a copy of the protocol record, so it outlives the message it came from.
 * Refused replies end in OnReply and leave the lists untouched. Order within a list comes from the
 * rank tuples in Before and LendsBetter, applied when a list is built or a friend added.
 */
#include "data/social/server_friend_list.h"

#include <algorithm>
#include <tuple>

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/hero/units.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/social.pb.h"

namespace Orvane {

using namespace GameMessage;

ServerFriendData::ServerFriendData(const FriendInfo& record) : info(std::make_unique<FriendInfo>(record)) {}
ServerFriendData::~ServerFriendData() = default;

int64_t ServerFriendData::Guid() const {
    return info->guid();
}

Ref<NormalHero> ServerFriendData::AssistHero() const {
    // The hero is built once and kept for the life of this entry. UpdateList makes new entries, so
    // a fresh full list also brings fresh heroes.
    if (!hero && info->has_assisthero()) hero = MakeRef<NormalHero>(info->assisthero(), NormalHero::Whose::Other);
    return hero;
}

bool ServerFriendData::UsedToday() const {
    return TimeDataTool::IsTodayTimeBySpan(info->lastassist());
}

ServerFriendData::Points ServerFriendData::PointState() const {
    // Taking wins over giving. When a friend's points wait and the player has sent none himself,
    // this says ToTake; once the receive state has moved on, the same friend becomes ToGive, and
    // Done after the player has sent.
    if (info->receivepointstat() == SendFriend_Send) return Points::ToTake;
    return info->sendpointstat() != SendFriend_NoSend ? Points::Done : Points::ToGive;
}

bool ServerFriendData::Before(const ServerFriendData& a, const ServerFriendData& b) {
    // Tuples compare from left to right and the smaller one comes first, so false sorts before
    // true and a negated number puts the larger value in front. With equal status and points,
    // online friends of level 50 and 30 become -50 and -30, and level 50 leads. Offline ones
    // compare by last login instead, the most recent first. The guid settles what is still equal,
    // which keeps the order the same from one sort to the next.
    auto rank = [](const ServerFriendData& one) {
        const FriendInfo& its = *one.info;
        bool online = its.status() != PLAYER_OFFLINE;
        int points = one.PointState() == Points::ToTake ? 0 : one.PointState() == Points::ToGive ? 1 : 2;
        return std::tuple(!online, its.status(), points, online ? -int64_t(its.level()) : -its.lastlogin(), -its.guid());
    };
    return rank(a) < rank(b);
}

bool ServerFriendData::LendsBetter(const ServerFriendData& a, const ServerFriendData& b) {
    auto rank = [](const ServerFriendData& one) {
        const HeroInfo& its = one.info->assisthero();
        // The hero may have no row in the table; his quality then counts as 0, behind heroes with
        // a positive one. Stars weigh more than level: 5 stars at level 10 gives (-5, -10), which
        // comes before (-4, -80).
        const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(its.config_id());
        return std::tuple(!one.info->has_assisthero(), one.UsedToday(), -its.star_level(), -its.level(), row ? -row->colorQuality : 0,
                          -one.Guid());
    };
    return rank(a) < rank(b);
}

namespace {

void Sort(std::vector<FriendPtr>& list) {
    std::ranges::sort(list, [](const FriendPtr& a, const FriendPtr& b) { return ServerFriendData::Before(*a, *b); });
}

template <class Infos>
std::vector<FriendPtr> ListOf(const Infos& infos) {
    std::vector<FriendPtr> list;
    // The records belong to the reply, so they are copied here; the entries can be kept after the
    // message is gone.
    for (const FriendInfo& info : infos) list.push_back(std::make_shared<ServerFriendData>(info));
    return list;
}

FriendPtr Find(const std::vector<FriendPtr>& list, int64_t guid) {
    auto found = std::ranges::find(list, guid, [](const FriendPtr& one) { return one->Guid(); });
    return found == list.end() ? nullptr : *found;
}

void Post(MessageDefine event, std::shared_ptr<EventArgs> args = nullptr) {
    // Callers change the lists before they come here, so a listener that reads them at once finds
    // the new state.
    NoticeCenter::Instance().SetUpdate();
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

void Tip(const char* key) {
    // The hook may be unset, and then the text is simply dropped.
    if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString(key));
}

/// What the player reads when the server has agreed, by FriendOperateType.
constexpr const char* done[] = {"SEND_FRIEND_APPLY",      "DELETE_FRIEND_SUCCESS",    "ADD_FRIEND_SUCCESS",       "REFUSE_FRIEND_APPLY",
                                "CLEAN_ALL_FRIEND_APPLY", "OPEN_REFUSE_FRIEND_APPLY", "CLOSE_REFUSE_FRIEND_APPLY"};

ServerFriendList& Friends() {
    return ServerData<ServerFriendList>();
}

}  // namespace

void ServerFriendList::Remove(std::vector<FriendPtr>& list, int64_t guid) {
    // A guid that is not in the list changes nothing, so callers need not look first.
    std::erase_if(list, [guid](const FriendPtr& one) { return one->Guid() == guid; });
}

FriendPtr ServerFriendList::GetFriend(int64_t guid) const {
    return Find(friendList, guid);
}

int ServerFriendList::FriendLimit() const {
    return ConstantDataTool::GetIntVal("friend_limit");
}

std::vector<FriendPtr> ServerFriendList::GetFriendAssistList() const {
    std::vector<FriendPtr> lenders;
    // Only the pointers are copied. Sorting the lenders leaves friendList in its own order, while
    // both lists share the same entries.
    std::ranges::copy_if(friendList, std::back_inserter(lenders), [](const FriendPtr& one) { return one->Info().has_assisthero(); });
    std::ranges::sort(lenders, [](const FriendPtr& a, const FriendPtr& b) { return ServerFriendData::LendsBetter(*a, *b); });
    return lenders;
}

const FriendInfo* ServerFriendList::Assisted(int64_t guid, int64_t time) {
    FriendPtr lender = GetFriend(guid);
    if (!lender) return nullptr;
    // A time of 0 only looks the record up. Any other time is written to the shared entry, so
    // UsedToday and the next sorting of lenders take it into account.
    if (time) lender->Edit().set_lastassist(time);
    return &lender->Info();
}

void ServerFriendList::AddFriend(FriendPtr added) {
    Remove(applyList, added->Guid());  // both may have asked
    Remove(searchList, added->Guid());
    // The two lists above are cleared of him even when he is a friend already; this check then
    // keeps a second entry with the same guid out of friendList.
    if (IsFriend(added->Guid())) return;
    friendList.push_back(std::move(added));
    Sort(friendList);
}

// Replaces everything the server reports here rather than merging, so whoever is missing from the
// message is gone afterwards. Search results and recent companions are not touched.
void ServerFriendList::UpdateList(std::span<const FriendInfo* const> all) {
    friendList.clear();
    applyList.clear();
    addList.clear();
    for (const FriendInfo* info : all) {
        // Of a request the player has sent, only the guid is kept, because addList merely answers
        // whether one is pending. Records of an unlisted type are skipped.
        if (info->friendtype() == FRIENDSTATUS_ADD) addList.insert(info->guid());
        else if (info->friendtype() == FRIENDSTATUS_APPLY) applyList.push_back(std::make_shared<ServerFriendData>(*info));
        else if (info->friendtype() == FRIENDSTATUS_FRIEND) friendList.push_back(std::make_shared<ServerFriendData>(*info));
    }
    Sort(friendList);
    // Set even when the message was empty, which tells a player without friends from a list that
    // has not arrived.
    known = true;
}

void ServerFriendList::OperateFriend(int operation, int64_t guid) {
    auto* hub = ServerDataManager::Instance();
    switch (operation) {
        case FRO_APPLY: addList.insert(guid); break;
        case FRO_DEL: DelFriend(guid); break;
        case FRO_AGREE_APPLY:
            // The local pointer holds its own share, so the applicant survives his removal from
            // applyList and the same entry moves on to friendList. If he is not among the
            // applicants, nothing happens.
            if (FriendPtr applicant = Find(applyList, guid)) {
                Remove(applyList, guid);
                AddFriend(applicant);
            }
            break;
        case FRO_REFUSE_APPLY: Remove(applyList, guid); break;
        case FRO_REFUSE_ALL: applyList.clear(); break;
        case FRO_FORBID_APPLY:
        case FRO_ALLOW_APPLY:
            // One flag serves both operations: true for forbidding, false for allowing. It is
            // written only if the manager and the player's record exist.
            if (hub && hub->playerData.Edit()) hub->playerData.Edit()->set_forbid_apply(operation == FRO_FORBID_APPLY);
            break;
        default: break;
    }
}

void ServerFriendList::NotifyFriend(int operation, const FriendInfo& other) {
    switch (operation) {
        case FRO_APPLY:
            // The newer word counts, and he stands there once.
            Remove(applyList, other.guid());
            applyList.push_back(std::make_shared<ServerFriendData>(other));
            break;
        case FRO_DEL: DelFriend(other.guid()); break;
        // Agreeing falls through on purpose: whether he accepts or refuses, he has answered, and
        // his guid must leave addList.
        case FRO_AGREE_APPLY: AddFriend(std::make_shared<ServerFriendData>(other)); [[fallthrough]];
        case FRO_REFUSE_APPLY: addList.erase(other.guid()); break;
        default: break;
    }
}

/// Refusals are told by all of them.
template <class Reply>
static void OnReply(MessageDispatcher& dispatcher, const char* name, void (*take)(const Reply&)) {
    // The handler is a plain function pointer, so the lambdas given to OnReply cannot capture
    // anything and reach the list through Friends(). A result other than 0 shows the error and
    // skips the handler, with its event.
    dispatcher.On(std::function<void(const Reply&)>([take](const Reply& reply) {
                      if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
                      take(reply);
                  }),
                  name);
}

void ServerFriendList::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCNotifyFriendRET>();
    dispatcher.ComeUnasked<GameMessage_GCAskFriendInfoRET>([](const auto& reply) { return reply.type() >= 1; });  // who is there
    OnReply<GameMessage_GCAskFriendInfoRET>(dispatcher, "GameMessageDispatcher.OnAskFriendInfoRet", [](const auto& reply) {
        // One message serves two ends. Below type 1 it carries the full list; from 1 upwards only
        // the status is taken from it, and people who are not friends are passed over.
        if (reply.type() < 1) {
            const auto& all = reply.friendinfo();
            Friends().UpdateList({all.data(), static_cast<size_t>(all.size())});
            return Post(MessageDefine::OnAskFriendInfoRet);
        }
        for (const FriendInfo& info : reply.friendinfo())
            if (FriendPtr known = Friends().GetFriend(info.guid())) known->Edit().set_status(info.status());
    });
    OnReply<GameMessage_GCOperateFriendRET>(dispatcher, "GameMessageDispatcher.OnOperateFriendRet", [](const auto& reply) {
        Friends().OperateFriend(reply.operation(), reply.playerguid());
        auto args = std::make_shared<OperateFriendRetArgs>();
        args->guid = reply.playerguid();
        args->operation = reply.operation();
        Post(MessageDefine::OnOperateFriendRet, args);
        // The operation comes from the server and serves as an index, so it is checked first. The
        // table holds seven keys: 0 to 6 show a text, 7 or -1 shows none.
        if (reply.operation() >= 0 && reply.operation() < static_cast<int>(std::size(done))) Tip(done[reply.operation()]);
    });
    dispatcher.On(
        [](const GameMessage_GCNotifyFriendRET& push) {
            Friends().NotifyFriend(push.operation(), push.applyerinfo());
            auto args = std::make_shared<OperateFriendRetArgs>();
            // The operation is left at its default of -1. The same event also reports the player's
            // own actions, and this is how listeners tell the two apart.
            args->guid = push.applyerinfo().guid();
            Post(MessageDefine::OnOperateFriendRet, args);
        },
        "GameMessageDispatcher.OnNotifyFriendRet");
    OnReply<GameMessage_GCSearchFriendRET>(dispatcher, "GameMessageDispatcher.OnSearchFriendRet", [](const auto& reply) {
        Friends().searchList = ListOf(reply.playerinfo());
        Post(MessageDefine::OnSearchFriendRet);
    });
    OnReply<GameMessage_GCRequireRandomPlayerRET>(dispatcher, "GameMessageDispatcher.OnRequireRandomPlayerRet", [](const auto& reply) {
        if (reply.rantype() != RandomPlayerList_RecommendFriend) return;
        ServerFriendList& friends = Friends();
        friends.searchList = ListOf(reply.friendinfo());
        // Recommendations leave out friends and people already asked. A plain search, by contrast,
        // is shown just as the server sent it.
        std::erase_if(friends.searchList,
                      [&](const FriendPtr& one) { return friends.IsFriend(one->Guid()) || friends.addList.contains(one->Guid()); });
        Sort(friends.searchList);
        Post(MessageDefine::OnRandomPlayerRet);
    });
    OnReply<GameMessage_GCAskRecentFriendInfoRET>(dispatcher, "GameMessageDispatcher.OnAskRecentFriendInfoRet", [](const auto& reply) {
        Friends().recentList = ListOf(reply.friendinfo());
        Sort(Friends().recentList);
        Post(MessageDefine::OnPreRoomRefreshRecentList);
    });
    OnReply<GameMessage_GCRequireFriendPointRET>(dispatcher, "GameMessageDispatcher.OnRequireFriendPointRet", [](const auto& reply) {
        // This takes the friend out of ToTake, so PointState goes on to ToGive or Done. The event
        // is posted even if the guid is not among the friends.
        if (FriendPtr giver = Friends().GetFriend(reply.friendguid())) giver->Edit().set_receivepointstat(SendFriend_Receive);
        Post(MessageDefine::OnFriendPointRecv, std::make_shared<FriendPointChangeArgs>(reply.friendguid()));
    });
    OnReply<GameMessage_GCSendFriendPointRET>(dispatcher, "GameMessageDispatcher.OnSendFriendPointRet", [](const auto& reply) {
        // The friend now counts as Done, unless he has points waiting for the player, which
        // PointState reports first.
        if (FriendPtr taker = Friends().GetFriend(reply.friendguid())) taker->Edit().set_sendpointstat(SendFriend_Send);
        Post(MessageDefine::OnFriendPointSend, std::make_shared<FriendPointChangeArgs>(reply.friendguid()));
    });
}

SCRIPT_ARGS(OperateFriendRetArgs, guid, operation)
SCRIPT_ARGS(FriendPointChangeArgs, guid)

}  // namespace Orvane

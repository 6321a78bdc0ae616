/*
 * Keeps the player's guild, its members, its applicants and its history in step with the server.
 * Register binds the handlers, which change the shared ServerGuildData that Guild() returns and
 * mostly post an event afterwards. Changes to the lists end in UpdateSummary, which sorts the
 * members and copies counts and leader details into the guild's record. A null myGuildInfo means
 * that the player has no guild, and Leave is the one way back to that state with the lists emptied
 * too. The questions near the end read this state without changing it, apart from the sorting.
 */
#include "data/social/server_guild_data.h"

#include <algorithm>
#include <tuple>

#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/own_guid.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/guild_tables.h"
#include "data/social/server_chat_data.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "engine/script/class.h"
#include "engine/script/message_record.h"
#include "protocol/social.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Result codes that get special treatment. The first clears the local guild; the other two are
// ordinary outcomes of an application and are told as such instead of as errors.
constexpr int noGuild = 2114, applied = 2103, withdrawn = 2121;

ServerGuildData& Guild() {
    return ServerData<ServerGuildData>();
}

const GuildDataSet& Table() {
    return Tables::Get<GuildDataSet>();
}

/// Marks may have changed with whatever has happened.
void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    NoticeCenter::Instance().SetUpdate();
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

void Tell(const char* key, const std::vector<std::string>& values = {}) {
    // Values fill the gaps in the localized text. Without a hook nothing is shown.
    if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::Fill(LocalizedDataTool::GetString(key), values));
}

template <class Record>
std::vector<std::shared_ptr<Record>> Copies(const google::protobuf::RepeatedPtrField<Record>& records) {
    std::vector<std::shared_ptr<Record>> copies;
    // Copies let the lists and the event arguments live on after the reply they came from.
    for (const Record& record : records) copies.push_back(std::make_shared<Record>(record));
    return copies;
}

template <class Reply>
GuildPtr GuildOf(const Reply& reply) {
    // Null when the reply carries no guild, so callers can tell that from an empty record.
    return reply.has_guildinfo() ? std::make_shared<guildInfo>(reply.guildinfo()) : nullptr;
}

// Gives an iterator, since callers may want to erase at that place. It is the end of the list when
// nobody matches, and no longer valid after the list has changed.
auto Find(std::vector<GuildMemberPtr>& list, int64_t guid) {
    return std::ranges::find(list, guid, [](const GuildMemberPtr& member) { return member->guid(); });
}

void Remove(std::vector<GuildMemberPtr>& list, int64_t guid) {
    std::erase_if(list, [guid](const GuildMemberPtr& member) { return member->guid() == guid; });
}

/// Binds an answer that says nothing but "no" when it brings a code.
template <class Reply, class Work>
void OnSuccess(MessageDispatcher& dispatcher, std::string_view name, Work work) {
    dispatcher.On(
        [work](const Reply& reply) {
            if (!ServerGuildData::Refused(reply.result())) work(reply);
        },
        name);
}

/// With what was asked.
template <class Reply, class Asked, class Work>
void WithQuestion(MessageDispatcher& dispatcher, std::string_view name, Work work) {
    // Uses Register rather than On because the handler needs the attachment that went out with the
    // request. The result is not checked here; the work must do that itself.
    dispatcher.Register(
        MessageIdOf(*Reply::descriptor()),
        [work](const ReceivedMessage& received, const Attachment& asked) {
            // The cast from the attachment is unchecked, so Asked must be exactly the type the
            // sender attached. With no attachment the work gets a default value: 0 for a guid, the
            // zero value for an enum.
            if (auto* reply = dynamic_cast<const Reply*>(received.message.get()))
                work(*reply, asked ? *std::static_pointer_cast<Asked>(asked) : Asked());
        },
        name);
}

}  // namespace

/// Whoever was put out while he had no connection learns it from his next question.
bool ServerGuildData::Refused(int result) {
    if (result == 0) return false;
    ServerDataManager::ShowError(result);
    // The test for myGuildInfo keeps Leave and its event from running again with each further
    // refusal once the guild is cleared.
    if (result == noGuild && Guild().myGuildInfo) Guild().Leave();
    return true;
}

void ServerGuildData::SendWords(const guildInfo& info, ESetGuildInfoType type) {
    GameMessage_CGSetGuildInfo request;
    *request.mutable_guildinfo() = info;
    // The reply does not say which words were changed, as far as its handler reads it. The type
    // travels with the question, and the GCSetGuildInfoRET handler picks its text by it.
    AskOnce(request, std::make_shared<ESetGuildInfoType>(type));
}

void ServerGuildData::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCGuildInfoPushRET, GameMessage_GCGuildHistoryNotifyRET, GameMessage_CGGuildMemberInfoPushRET>();
    dispatcher.On(
        [](const GameMessage_GCGuildInfoRET& reply) {
            // Having no guild is a normal answer to this question, so it clears the state without
            // an error text. OnSuccess would have shown one.
            if (reply.result() == noGuild) return Guild().Leave();
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Guild().myGuildInfo = GuildOf(reply);
            Post(MessageDefine::OnAskGuildInfoRet);
        },
        "GameMessageDispatcher.GetGuildInfoRET");
    OnSuccess<GameMessage_GCGuildListRET>(dispatcher, "GameMessageDispatcher.GetGuildListRET", [](const auto& reply) {
        auto args = std::make_shared<GuildListArgs>();
        args->page = reply.page();
        args->guildinfos = Copies(reply.guildinfo());
        Post(MessageDefine::OnAskGuildListRet, args);
    });
    OnSuccess<GameMessage_GCSearchGuildRET>(dispatcher, "GameMessageDispatcher.GetSearchGuildRET", [](const auto& reply) {
        auto args = std::make_shared<GuildListArgs>();
        args->guildinfos = Copies(reply.guildinfo());
        Post(MessageDefine::OnAskSearchGuildRET, args);
    });
    OnSuccess<GameMessage_GCCreateGuildRET>(dispatcher, "GameMessageDispatcher.GetCreateGuildRET", [](const auto& reply) {
        Tell("GUILD_CREATE_SUCCESS");
        Guild().myGuildInfo = GuildOf(reply);
        // The 1 means joined, the same state that the application handler below reports.
        Post(MessageDefine::OnAskCreateGuildRet, std::make_shared<ApplyInfoArgs>(1, Guild().myGuildInfo));
    });
    WithQuestion<GameMessage_GCApplyGuildRET, int64_t>(
        dispatcher, "GameMessageDispatcher.GetApplyGuildRET", [](const auto& reply, int64_t asked) {
            // State 1 is admitted at once, 0 is waiting for approval, -1 is everything else. Code
            // 2121 also gives -1 but passes the next line as a withdrawal; another code, say 2114,
            // ends there with its error.
            int state = reply.result() == 0 ? 1 : reply.result() == applied ? 0 : -1;
            if (state < 0 && reply.result() != withdrawn) return ServerDataManager::ShowError(reply.result());
            Tell(state > 0 ? "GUILD_JOIN_SUCCESS" : state == 0 ? "GUILD_APPLICATION_SEND" : "GUILD_APPLICATION_CANCEL");
            GuildPtr guild = GuildOf(reply);
            // Only admission makes this the player's own guild. After a mere application the
            // record just goes along with the event.
            if (state > 0) Guild().myGuildInfo = guild;
            // Listeners need to know which guild was meant. When the reply has no record, an
            // otherwise empty one is made with the guid from the question.
            if (!guild) {
                guild = std::make_shared<guildInfo>();
                guild->set_guid(asked);
            }
            Post(MessageDefine::OnAskJoinGuildRet, std::make_shared<ApplyInfoArgs>(state, guild));
        });
    OnSuccess<GameMessage_GCLeaveGuildRET>(dispatcher, "GameMessageDispatcher.GetLeaveGuildRET", [](const auto&) { Guild().Leave(); });
    OnSuccess<GameMessage_GCGuildMemberListRET>(dispatcher, "GameMessageDispatcher.GetGuildMemberListRET", [](const auto& reply) {
        Guild().SetMembers(Copies(reply.memberinfo()));
        Post(MessageDefine::OnAskGuildMemberListRET);
    });
    WithQuestion<GameMessage_GCSetGuildInfoRET, ESetGuildInfoType>(
        dispatcher, "GameMessageDispatcher.GetSetGuildInfoRET", [](const auto& reply, ESetGuildInfoType type) {
            if (Refused(reply.result())) return;
            Guild().myGuildInfo = GuildOf(reply);
            // Indexed by ESetGuildInfoType, so the order must follow that enum. Value 0, which
            // also results when nothing was attached, updates the guild without a text.
            constexpr const char* words[] = {nullptr, "GUILD_CHANGE_NOTICE", "GUILD_CHANGE_DECLARATION", "GUILD_CHANGE_NAME"};
            if (const char* key = words[static_cast<int>(type)]) Tell(key);
            Post(MessageDefine::OnAskSetGuildInfoRet);
        });
    auto decided = [](const GameMessage_GCGuildApproveApplyRET& reply, GuildDecision decision) {
        // The return value is ignored on purpose, since UpdateApprove must run after a refusal
        // too. If the code was noGuild and Refused has called Leave, the lists are empty by then
        // and UpdateApprove finds nobody to change.
        Refused(reply.result());  // then he waits no longer, either
        auto args = std::make_shared<GuildUseArgs>();
        args->result = reply.result();
        args->playerguid = reply.playerguid();
        args->decision = decision;
        Guild().UpdateApprove(*args);
        Post(MessageDefine::OnAskGuildApproveApplyRET, args);
    };
    WithQuestion<GameMessage_GCGuildApproveApplyRET, GuildDecision>(dispatcher, "GameMessageDispatcher.GetGuildApproveApplyRET", decided);
    OnSuccess<GameMessage_GCSetGuildRoleRET>(dispatcher, "GameMessageDispatcher.GetSetGuildRoleRET", [](const auto& reply) {
        Guild().SetMemberRole(reply.role(), reply.playerguid());
        Post(MessageDefine::OnAskSetGuildRole);
    });
    OnSuccess<GameMessage_GCGuildInfoPushRET>(dispatcher, "GameMessageDispatcher.GetGuildInfoPushRET",
                                              [](const auto& push) { Guild().OnPush(push.type(), push.role(), GuildOf(push)); });
    OnSuccess<GameMessage_GCGuildCheckInRET>(dispatcher, "GameMessageDispatcher.GetGuildCheckInRET", [](const auto& reply) {
        // Not every check-in brings a reward. If there is one, it is added before the hook shows
        // it.
        if (reply.rewards().has_normal()) {
            AddReward(reply.rewards().normal());
            if (showRewards) showRewards(reply.rewards().normal());
        }
        // Marks today's check-in locally, so CanCheckIn turns false without asking for the guild
        // again.
        if (Guild().myGuildInfo) Guild().myGuildInfo->set_checkin(1);
        Post(MessageDefine::OnAskGuildCheckIn);
    });
    OnSuccess<GameMessage_GCSetGuildMemberBanSpeakRET>(
        dispatcher, "GameMessageDispatcher.GetSetGuildMemberBanSpeakRET", [](const auto& reply) {
            auto& members = Guild().mMemberlist;
            auto member = Find(members, reply.playerguid());
            // The member may be missing from the local list. The text is still told then, with an
            // empty name; a time of 0 means that the ban was lifted.
            if (member != members.end()) (*member)->set_unbanspeaktime(reply.unbanspeaktime());
            Tell(reply.unbanspeaktime() != 0 ? "GUILD_FORBIDDEN_SUCCESS" : "GUILD_REMOVE_FORBIDDEN",
                 {member == members.end() ? "" : ShownName((*member)->name())});
        });
    OnSuccess<GameMessage_GCGetGuildHistoryRET>(dispatcher, "GameMessageDispatcher.GetGuildHistoryRET",
                                                [](const auto& reply) { Guild().myGuildHistory = Copies(reply.history()); });
    OnSuccess<GameMessage_GCGuildHistoryNotifyRET>(dispatcher, "GameMessageDispatcher.GetGuildHistoryNotifyRET", [](const auto& push) {
        // Entries of type 0 do not reach the chat.
        if (push.history().type() != 0) ServerData<ServerChatData>().AddChatMsg(push.history());
    });
    dispatcher.On(
        [](const GameMessage_CGGuildMemberInfoPushRET& push) {
            // Before the whole list is known, one member says nothing about how many there are.
            if (push.memberinfo().empty() || Guild().mMemberlist.empty()) return;
            // The members are merged one by one, but sorting and counting are done once after the
            // last of them. The event then carries the whole push, from which scripts read the
            // members.
            for (const guildmemberInfo& member : push.memberinfo()) Guild().Merge(member);
            Guild().UpdateSummary();
            PostReply(MessageDefine::OnGetGuidMemberInfoRet, push);
        },
        "GameMessageDispatcher.GetGuildMemberInfoPushRET");
}

/// What is still on its way to a former member changes nothing any more.
void ServerGuildData::Leave() {
    // Everything is cleared before the event goes out, so no listener finds members or applicants
    // of a guild that the player has left.
    myGuildInfo = nullptr;
    mMemberlist.clear();
    mApplylist.clear();
    myGuildHistory.clear();
    Post(MessageDefine::OnAskLeaveGuildRET);
}

void ServerGuildData::SetMembers(std::vector<GuildMemberPtr> all) {
    mMemberlist.clear();
    mApplylist.clear();
    // The server sends both kinds in one list, and role 0 marks an applicant. Roles 0, 3 and 1
    // give one applicant and two members.
    for (GuildMemberPtr& one : all) (one->role() == 0 ? mApplylist : mMemberlist).push_back(std::move(one));
    UpdateSummary();
}

// Leaves order and counts as they are; the caller has to run UpdateSummary when it has merged
// everything.
void ServerGuildData::Merge(const guildmemberInfo& changed) {
    // Taken out first whatever the new role is, so that nobody is in both lists or twice among the
    // applicants.
    Remove(mApplylist, changed.guid());
    auto known = Find(mMemberlist, changed.guid());
    // Role 0 makes him an applicant, a negative role drops him from both lists, and a positive one
    // makes him a member. A member already known is overwritten in place, so whoever holds the
    // same pointer sees the new values.
    if (changed.role() <= 0) {
        if (known != mMemberlist.end()) mMemberlist.erase(known);
        if (changed.role() == 0) mApplylist.push_back(std::make_shared<guildmemberInfo>(changed));
    } else if (known != mMemberlist.end()) {
        **known = changed;
    } else {
        mMemberlist.push_back(std::make_shared<guildmemberInfo>(changed));
    }
}

void ServerGuildData::UpdateApprove(const GuildUseArgs& done) {
    auto applicant = Find(mApplylist, done.playerguid);
    // Only an agreed RefuseAll empties the list. In the other cases just the applicant named by
    // the guid is removed, whether the server agreed or not.
    if (done.result == 0 && done.decision == GuildDecision::RefuseAll) {
        mApplylist.clear();
    } else if (applicant != mApplylist.end()) {
        // Holds a share of its own, because the erase below makes the iterator invalid and drops
        // the list's share.
        GuildMemberPtr member = *applicant;
        mApplylist.erase(applicant);
        if (done.result == 0 && done.decision == GuildDecision::Agree) {
            // A member push may have arrived before this answer and listed him already; removing
            // that entry first avoids a duplicate.
            Remove(mMemberlist, member->guid());
            // His record still has role 0, which means applicant everywhere else, so it needs the
            // ordinary member's role before it joins the list.
            member->set_role(Table().GetGuildConstInt("MemberID"));
            mMemberlist.push_back(member);
        }
    }
    UpdateSummary();
}

/// The guild's record repeats what its lists say.
void ServerGuildData::UpdateSummary() {
    SortMemberList();
    if (!myGuildInfo) return;
    myGuildInfo->set_applicants(static_cast<int>(mApplylist.size()));
    // An empty list means that the members have not been loaded. The number the server gave in the
    // guild's record is then kept instead of being overwritten with 0.
    if (!mMemberlist.empty()) myGuildInfo->set_member(static_cast<int>(mMemberlist.size()));
    const guildmemberInfo* president = President();
    // Without a president in the list the leader details from the server remain as they were.
    if (!president) return;
    myGuildInfo->set_leader(president->name());
    myGuildInfo->set_leader_guid(president->guid());
    myGuildInfo->set_leader_portrait(president->portrait());
    myGuildInfo->set_leader_portraitframe(president->portraitframe());
    myGuildInfo->set_leader_level(president->level());
}

// Null while the members are not loaded or when nobody has that role. The record belongs to the
// list, so the pointer is for immediate use and not for keeping.
const guildmemberInfo* ServerGuildData::President() const {
    auto found = std::ranges::find(mMemberlist, Table().GetGuildConstInt("PresidentID"), [](const auto& one) { return one->role(); });
    return found == mMemberlist.end() ? nullptr : found->get();
}

void ServerGuildData::SetMemberRole(int role, int64_t playerguid) {
    auto found = Find(mMemberlist, playerguid);
    if (found == mMemberlist.end()) return;
    // This share keeps the record alive past the erase in the branch for -1.
    GuildMemberPtr member = *found;
    member->set_role(role);
    const GuildPowerConfigDataTable* row = Table().GetGuildPowerConfigDataTable(role);
    std::string title = row ? row->title : "", name = ShownName(member->name());
    // Role -1 means expelled. The name was fetched beforehand for the text, and the early return
    // skips the words about appointments but still brings the summary up to date.
    if (role == -1) {
        mMemberlist.erase(found);
        Tell("GUILD_KICK_SUCCESS", {name});
        return UpdateSummary();
    }
    // The order of the tests matters: the president's role has its own text, whoever receives it,
    // and only then is the player's own appointment told apart from somebody else's.
    if (role == Table().GetGuildConstInt("PresidentID")) Tell("GUILD_BECOME_PRESIDENT_SUCCESS");
    else if (playerguid == OwnGuid()) Tell("GUILD_BEING_APPOINT", {title});
    else Tell("GUILD_APPOINT_SUCCESS", {name, title});
    UpdateSummary();
}

/// The server speaks of the player's own place.
void ServerGuildData::OnPush(int type, int role, const GuildPtr& guild) {
    enum { Dissolved = 1, NewRole = 2, Admitted = 3, Expelled = 4 };
    if (type == Dissolved || type == Expelled) return Leave();
    if (type == NewRole) {
        // As president the player gets the record and the member list anew. The role is also set
        // locally below, so it holds until those answers arrive.
        if (role == Table().GetGuildConstInt("PresidentID")) {
            SendMsgAskGuildInfo();
            SendMsgAskGuildMemberList();
        }
        if (myGuildInfo) myGuildInfo->set_role(role);
        // Changes the player's entry in the member list and tells him about it. If the list is not
        // loaded this does nothing, and only the guild's record has the new role.
        SetMemberRole(role, OwnGuid());
    }
    // Comes after the role was set, so a record sent along with the push has the last word.
    if (guild) myGuildInfo = guild;
    if (type == Admitted) {
        Tell("GUILD_JOIN_SUCCESS");
        Post(MessageDefine::OnAskJoinGuildRet, std::make_shared<ApplyInfoArgs>(1, guild));
    }
    // An admission that brings a record posts both events: joining above, and the changed guild
    // here.
    if (guild || type == NewRole) Post(MessageDefine::OnAskGuildInfoRet);
    if (type == NewRole) Post(MessageDefine::OnAskSetGuildRole);
}

bool ServerGuildData::isMeLeader() const {
    // Reads the role from the guild's record, not from the member list, so it works before the
    // members are loaded.
    return myGuildInfo && myGuildInfo->role() == Table().GetGuildConstInt("PresidentID");
}

// True when the president has been away longer than the player's own rank requires, as given by
// autoHours in its row. It needs the member list, because without it no president is found.
bool ServerGuildData::CheckBeLeader() const {
    if (!myGuildInfo || isMeLeader()) return false;
    const guildmemberInfo* president = President();
    const GuildPowerConfigDataTable* mine = Table().GetGuildPowerConfigDataTable(myGuildInfo->role());
    if (!president || !mine) return false;
    int64_t away = president->last_logout_time();
    // A logout time of 0 means he is online, which rules a takeover out. With autoHours 48 and
    // 3600 seconds an hour the limit is 172800 seconds: exactly that long is not enough, one
    // second more is. The product is widened to 64 bits before multiplying.
    return away != 0 && TimeDataTool::GetCurrentTimeAsLong() - away > int64_t{mine->autoHours} * TimeDataTool::OneHourSeconds;
}

bool ServerGuildData::CanCheckIn() const {
    return myGuildInfo && myGuildInfo->checkin() == 0;
}

bool ServerGuildData::HaveApplys() const {
    const auto* mine = myGuildInfo ? Table().GetGuildPowerConfigDataTable(myGuildInfo->role()) : nullptr;
    // A row found in mine implies that myGuildInfo exists, so it can be read without another test.
    // The count is the one UpdateSummary keeps, or the server's own until then.
    return mine && mine->allowin == 1 && myGuildInfo->applicants() != 0;
}

int ServerGuildData::CountOnlineMember() const {
    // Counts those whose logout time is 0, the mark of being online.
    return static_cast<int>(std::ranges::count(mMemberlist, 0, [](const auto& member) { return member->last_logout_time(); }));
}

std::map<int, int> ServerGuildData::GetMemeberCensus() const {
    std::map<int, int> census;
    // Roles 1, 3 and 3 give {1: 1, 3: 2}. A role that nobody holds has no entry, so callers must
    // not expect one for it.
    for (const GuildMemberPtr& member : mMemberlist) ++census[member->role()];
    return census;
}

/// The player himself, then who is here by rank, then who left last.
void ServerGuildData::SortMemberList() {
    // The smaller tuple comes first. The player's own entry begins with false and leads; the
    // online ones follow with the lowest role number in front. Among those who left, times 100 and
    // 200 become -200 and -100, so the later departure is listed first. The sort is stable, so
    // online members of equal role keep their places.
    auto key = [me = OwnGuid()](const GuildMemberPtr& member) {
        int64_t left = member->last_logout_time();
        return std::tuple(member->guid() != me, left != 0, left != 0 ? -left : member->role());
    };
    std::ranges::stable_sort(mMemberlist, {}, key);
}

SCRIPT_ARGS(ApplyInfoArgs, applyState, guildinfo)
using MemberPush = ReplyArgs<GameMessage_CGGuildMemberInfoPushRET>;
// Initialised at program start, which makes the type known to scripts before a push can arrive.
// The property hands out the members as a new vector, so a script that alters the vector leaves
// the message as it was.
static const auto memberArgs =
    ScriptClass<MemberPush>("GuildMemberInfoArgs")
        .Base<AnyReplyArgs>()
        .Property(
            "members", +[](MemberPush& args) { return std::vector(args.msg.memberinfo().begin(), args.msg.memberinfo().end()); });
SCRIPT_ARGS(GuildListArgs, page, guildinfos)
SCRIPT_ARGS(GuildUseArgs, result, playerguid, decision)

}  // namespace Orvane

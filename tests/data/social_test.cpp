/*
 * Plays the server's side for friends, chat, mail and the guild, and checks the lists the client
 * builds from it. The fixture sets up a player with guid 7 and registers the handlers; messages
 * built by small helpers then go through Hear, and the tests read the stored lists. Much of the
 * checking concerns order and repetition, as the same person, letter or line may be told more than
 * once and must still stand in its list one time. The chat test also covers stored conversations
 * and a restart, and the guild tests extend the fixture with a filled guild.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "protocol/social.pb.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using testing::ElementsAre;

struct SocialTest : testing::Test {
    static constexpr int64_t own = 7;
    LogCapture log;
    TemporaryFolder folder;
    GameEventSystem events;
    DataManager data;
    ServerDataManager hub;
    MessageDispatcher dispatcher;

    SocialTest() {
        events.Init();
        data.Init();
        data.LoadAsset();
        summonerInfo record;
        record.set_guid(own);
        record.set_charname("Mira");
        hub.playerData.InitDataFromServer(record);
        ServerFriendList::Register(dispatcher);
        ServerMailList::Register(dispatcher);
        ServerChatData::Register(dispatcher);
        ServerGuildData::Register(dispatcher);
    }
    // The second argument stands for what a request attached to itself and what its handler gets
    // back with the answer. It stays null for messages that belong to no request.
    template <class Message>
    void Hear(const Message& message, const Attachment& asked = nullptr) {
        dispatcher.Dispatch({.id = MessageIdOf(*Message::descriptor()), .message = std::make_shared<Message>(message)}, asked);
    }
    static FriendInfo Friend(int64_t guid, int status = 1, int level = 1) {
        FriendInfo info;
        info.set_guid(guid);
        info.set_friendtype(FRIENDSTATUS_FRIEND);
        info.set_friendname("Friend " + std::to_string(guid));
        info.set_status(status);
        info.set_level(level);
        return info;
    }
    static GameMessage_GCChatRET Line(int channel, int64_t from, const std::string& words, int64_t to = 0) {
        GameMessage_GCChatRET line;
        line.set_chattype(channel);
        line.set_content(words);
        line.set_privateguid(to);
        line.mutable_playerinfo()->set_guid(from);
        line.mutable_playerinfo()->set_name("Writer");
        return line;
    }
    static std::vector<std::string> Words(const ServerChatData::Lines& lines) {
        std::vector<std::string> words;
        for (const ChatLine& line : lines) words.push_back(line->content);
        return words;
    }
};

TEST_F(SocialTest, FriendsStandInOrder) {
    GameMessage_GCAskFriendInfoRET reply;
    auto add = [&](FriendInfo info) {
        // The comma expression copies the friend into the reply and then returns a pointer to that
        // entry, so a caller can set further fields on it.
        return reply.add_friendinfo()->CopyFrom(info), reply.mutable_friendinfo(reply.friendinfo_size() - 1);
    };
    add(Friend(1, 0))->set_lastlogin(100);
    add(Friend(2, 0))->set_lastlogin(200);
    add(Friend(3, 2, 90));
    add(Friend(4, 1, 5));
    add(Friend(5, 1, 5));
    add(Friend(6, 1, 50))->set_sendpointstat(1);
    add(Friend(8, 1, 1))->set_receivepointstat(1);
    Hear(reply);
    std::vector<int64_t> order;
    for (const FriendPtr& one : ServerData<ServerFriendList>().friendList) order.push_back(one->Guid());
    // Friend 8 leads because of the point waiting to be received. 5 and 4 are equal but for their
    // guid, and the higher goes first; 6 has already sent a point and follows them despite level
    // 50. Then comes status 2 with friend 3, and last status 0, where the later login of 2
    // precedes that of 1.
    EXPECT_THAT(order, ElementsAre(8, 5, 4, 6, 3, 2, 1));
}

TEST_F(SocialTest, OneRequestForEachPlayer) {
    GameMessage_GCNotifyFriendRET push;
    *push.mutable_applyerinfo() = Friend(20);
    push.set_operation(FRO_APPLY);
    Hear(push);
    Hear(push);
    EXPECT_EQ(ServerData<ServerFriendList>().applyList.size(), 1u);
    GameMessage_GCOperateFriendRET agreed;
    agreed.set_operation(FRO_AGREE_APPLY);
    agreed.set_playerguid(20);
    Hear(agreed);
    // A repeated agreement finds no request any more and must not add the friend a second time.
    Hear(agreed);
    EXPECT_TRUE(ServerData<ServerFriendList>().applyList.empty());
    EXPECT_EQ(ServerData<ServerFriendList>().friendList.size(), 1u);
    // Two have asked each other: whoever agrees first answers both.
    *push.mutable_applyerinfo() = Friend(21);
    Hear(push);
    // Here the other side's agreement arrives as a push while the request from 21 is still open.
    // It has to both close the request and add the friend.
    push.set_operation(FRO_AGREE_APPLY);
    Hear(push);
    EXPECT_TRUE(ServerData<ServerFriendList>().applyList.empty());
    EXPECT_EQ(ServerData<ServerFriendList>().friendList.size(), 2u);
}

TEST_F(SocialTest, ChannelsKeepTheLatestLines) {
    for (int i = 0; i < 1000; ++i) Hear(Line(ChatType_world, 20, std::to_string(i)));
    const auto& lines = ServerData<ServerChatData>().Channel(ChatChannel::World);
    // The channel drops old lines from the front, so the newest of the thousand is still there at
    // the end.
    EXPECT_LT(lines.size(), 500u);
    EXPECT_EQ(lines.back()->content, "999");
    // A channel number the client doesn't know must be passed over without harm.
    Hear(Line(77, 20, "nowhere"));
}

/// What was said before the last start stands before what has come since, each line once.
TEST_F(SocialTest, ConversationsSurviveARestart) {
    // The data is looked up anew on each use, because clearing the pool below ends the object that
    // a kept reference would point to.
    auto begin = [&] { return &ServerData<ServerChatData>(); };
    begin()->Restore(own);
    Hear(Line(ChatType_private, 20, "first", own));
    // Update runs before the pool is cleared, since a new start finds only what has been stored by
    // then.
    begin()->Update();
    Hear(Line(ChatType_private, own, "answer", 20));
    begin()->Update();
    ServerDataPool::Clear();
    // This line arrives before the stored ones are read, so restoring has to put the older lines
    // in front of it. Restoring a second time must not double them.
    Hear(Line(ChatType_private, 20, "while it started", own));
    begin()->Restore(own);
    begin()->Restore(own);
    EXPECT_THAT(Words(begin()->Conversation(20)), ElementsAre("first", "answer", "while it started"));
    // Both directions share the conversation under the other player's guid. Whether a line is
    // one's own follows from its writer being 7.
    EXPECT_TRUE(begin()->Conversation(20)[1]->fromMe);
    EXPECT_EQ(begin()->LastUnread(), 20);

    GameMessage_GCGetPrivateRecordRET recent;
    recent.add_recently(20);
    recent.add_recently(99);
    // Two players are listed but just one status is given. 99 has neither a status nor a
    // conversation here and gets no entry.
    recent.add_rstatus(1);
    Hear(recent);
    ASSERT_EQ(begin()->RecentlyList().size(), 1u);
    EXPECT_TRUE(begin()->RecentlyList()[0]->redPoint) << "the server's list knows no unread marks";
    Hear(GameMessage_GCGetPrivateRecordRET());
    EXPECT_TRUE(begin()->RecentlyList().empty());

    begin()->Restore(8);
    EXPECT_TRUE(begin()->Conversation(20).empty()) << "another player's";
    // The file name begins with the player's guid, so restoring 9 reads this cut-off text. It
    // can't be parsed and has to be removed.
    WriteFile(DeviceFolders::Current().persistent / "9UserChat.data", "{\"PlayerDatas\": 3");
    begin()->Restore(9);
    EXPECT_FALSE(std::filesystem::exists(DeviceFolders::Current().persistent / "9UserChat.data"));
    log.lines.clear();
}

TEST_F(SocialTest, HornsTakeTurns) {
    auto& chat = ServerData<ServerChatData>();
    EXPECT_EQ(chat.GetHornData(), nullptr);
    Hear(Line(ChatType_item, 20, "one"));
    Hear(Line(ChatType_item, 21, "two"));
    EXPECT_EQ(chat.GetHornData()->content, "one");
    auto pass = [&](float seconds) {
        Clock::Advance(seconds);
        chat.Update();
    };
    // A line gives way after the shortest time if another waits, so "two" follows "one" here. With
    // nobody waiting it stays beyond that, until the longest time has passed too. The added 0.1
    // seconds put the clock clearly past the limit.
    pass(ConstantDataTool::GetFloatVal("horn_time_shortest") + 0.1f);
    EXPECT_EQ(chat.GetHornData()->content, "two");
    pass(ConstantDataTool::GetFloatVal("horn_time_shortest") + 0.1f);
    EXPECT_EQ(chat.GetHornData()->content, "two") << "nobody waits";
    pass(ConstantDataTool::GetFloatVal("horn_time_longest"));
    EXPECT_EQ(chat.GetHornData(), nullptr);
}

TEST_F(SocialTest, LettersStandInOrder) {
    GameMessage_GCRequireMailBoxRET box;
    for (auto [guid, read, created] : {std::array{1, 1, 300}, {2, 0, 100}, {3, 0, 200}, {4, 2, 400}, {5, 0, 200}}) {
        MailInfo& mail = *box.add_maillist();
        mail.set_guid(guid);
        mail.set_readed(read);
        mail.set_createtime(created);
        // Taken as days, 40000 make 3,456,000,000 seconds, beyond the 2,147,483,647 of a signed
        // 32-bit number. An overflow would make the letter look expired.
        mail.set_exvalidtime(40000);
        // The text asks for two values and gets one, so filling it in must cope with a missing
        // argument.
        mail.set_context("{0} {1}");
        mail.add_context_extra("[b]");
    }
    Hear(box);
    std::vector<int64_t> order;
    for (const MailPtr& mail : ServerData<ServerMailList>().mailList) order.push_back(mail->Guid());
    // Unread letters come first, then the newer before the older. 5 and 3 were created at the same
    // moment, so the higher guid decides; of the read ones, 4 from 400 precedes 1 from 300.
    EXPECT_THAT(order, ElementsAre(5, 3, 2, 4, 1));
    EXPECT_FALSE(ServerData<ServerMailList>().mailList[0]->IsExpired()) << "more seconds than fit into 32 bits";
    GameMessage_GCRecvMail push;
    *push.mutable_mailinfo() = box.maillist(0);
    // Letter 1 is already in the box, so the push replaces it and the number stays five.
    Hear(push);
    EXPECT_EQ(ServerData<ServerMailList>().mailList.size(), 5u);
}

/// A guild with this player as its president, members 20 and 21, and applicants 30 to 32.
struct GuildTest : SocialTest {
    ServerGuildData& guild = ServerData<ServerGuildData>();

    GuildTest() {
        GameMessage_GCGuildInfoRET info;
        info.mutable_guildinfo()->set_guid(1);
        info.mutable_guildinfo()->set_role(1);
        Hear(info);
        GameMessage_GCGuildMemberListRET list;
        // One list brings members and applicants together, and role 0 tells the applicants apart.
        // Members are sorted by role, which puts this player with 1 before 21 with 2 and 20 with
        // 4.
        for (auto [guid, role] : std::initializer_list<std::pair<int, int>>{{20, 4}, {own, 1}, {21, 2}, {30, 0}, {31, 0}, {32, 0}})
            *list.add_memberinfo() = Member(guid, role);
        Hear(list);
    }
    static guildmemberInfo Member(int64_t guid, int role) {
        guildmemberInfo member;
        member.set_guid(guid);
        member.set_role(role);
        return member;
    }
    static std::vector<int64_t> Guids(const std::vector<GuildMemberPtr>& members) {
        std::vector<int64_t> guids;
        for (const GuildMemberPtr& member : members) guids.push_back(member->guid());
        return guids;
    }
    // The reply holds just a guid and a result; what was decided comes back through the
    // attachment.
    void Decided(int64_t guid, GuildDecision decision, int result = 0) {
        GameMessage_GCGuildApproveApplyRET reply;
        reply.set_playerguid(guid);
        reply.set_result(result);
        Hear(reply, std::make_shared<GuildDecision>(decision));
    }
};

TEST_F(GuildTest, NobodyIsInItTwice) {
    EXPECT_THAT(Guids(guild.mMemberlist), ElementsAre(own, 21, 20));
    GameMessage_CGGuildMemberInfoPushRET push;
    // The entries apply in turn: 30 moves from applicant to member, 20 rises to role 2, 21 leaves
    // with -1, and 30 is changed to role 3 without a second entry. The later agreement about 30
    // must not add him either.
    for (auto [guid, role] : std::initializer_list<std::pair<int, int>>{{30, 4}, {20, 2}, {21, -1}, {30, 3}})
        *push.add_memberinfo() = Member(guid, role);
    Hear(push);
    Decided(30, GuildDecision::Agree);
    EXPECT_THAT(Guids(guild.mMemberlist), ElementsAre(own, 20, 30));
    EXPECT_THAT(Guids(guild.mApplylist), ElementsAre(31, 32));
}

TEST_F(GuildTest, EachAnswerBelongsToItsDecision) {
    Decided(30, GuildDecision::Agree);
    // A failed agreement doesn't make 31 a member, but his application is still taken off the
    // list.
    Decided(31, GuildDecision::Agree, 1007);
    EXPECT_THAT(Guids(guild.mMemberlist), ElementsAre(own, 21, 20, 30));
    EXPECT_THAT(Guids(guild.mApplylist), ElementsAre(32));
    EXPECT_TRUE(guild.HaveApplys());
    Decided(0, GuildDecision::RefuseAll);
    EXPECT_FALSE(guild.HaveApplys());
    // This player, 21, 20 and the newly admitted 30 make four.
    EXPECT_EQ(guild.myGuildInfo->member(), 4);
}

/// In the city only the guild itself is known.
TEST_F(GuildTest, OneMemberSaysNothingAboutTheirNumber) {
    guild.mMemberlist.clear();
    // The list is empty while the guild says 17. Counting the list after the push would turn that
    // number into 1.
    guild.myGuildInfo->set_member(17);
    GameMessage_CGGuildMemberInfoPushRET push;
    *push.add_memberinfo() = Member(20, 4);
    Hear(push);
    EXPECT_EQ(guild.myGuildInfo->member(), 17);
}

TEST_F(GuildTest, WhoIsOutHasNoGuild) {
    GameMessage_GCGuildInfoPushRET push;
    // Type 4 takes the player out of the guild, which clears the members too. A member push
    // arriving afterwards must not start the list again.
    push.set_type(4);
    push.mutable_guildinfo()->set_guid(1);
    Hear(push);
    EXPECT_FALSE(guild.myGuildInfo);
    EXPECT_TRUE(guild.mMemberlist.empty());
    GameMessage_CGGuildMemberInfoPushRET late;
    *late.add_memberinfo() = Member(20, 4);
    Hear(late);
    EXPECT_TRUE(guild.mMemberlist.empty());
}

}  // namespace
}  // namespace Orvane

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <set>
#include <sstream>

#include "engine/question.h"
#include "protocol/pve.pb.h"
#include "shop/server_pay_data.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "support/belongings.h"
#include "support/city_visitor.h"
#include "support/till.h"

namespace Orvane {
namespace {

// Servers say these by themselves, whenever there is a reason, and so twice too.

/// How something stands: the last word counts, even where the test repeats an old one. After a new line, the entry is such a word too.
const std::set<std::string> totals{"GCAttrRefresh", "GCBuyStaminaRET", "GCLoginRET", "GCPlayerInfoRET", "GCUnlockLeaderRET"};
/// News, invitations, and what was paid for: the player is to see them.
const std::set<std::string> news{"GCBeInvitePVPRET",   "GCFriendPVPAgreeRET", "GCFriendPVPCancelRET",  "GCFriendPVPInviteRET",
                                 "GCNotificationRET",  "GCPayGetRet",         "GCPreRoomBeInvitedRET", "GCPreRoomBeKickPlayerRET",
                                 "GCPreRoomRejectRET", "GCPreRoomTimeOutRET", "GCNotifyFriendRET"};
/// They call into a room, and in the city nobody knows that its fight is over. Whoever fights stays where he is.
const std::set<std::string> calls{"GCEnterMultiInstanceRET", "GCEnterMultiSecretAreaRET", "GCFriendPVPRoomRET", "GCInvitePVPStartFightRET",
                                  "GCMatchingRET",           "GCReEnterSelectHeroRET"};

/// Somebody to whom a server says again whatever it has said on the evening before.
struct Listener : CityVisitor {
    explicit Listener(Till*& till) : CityVisitor("veteran('mira')"), till(till) {
        BareClient mira(server, "mira"), nils(server, "nils");
        server.Run("require 'evening'");
        mira.Send("GameMessage_CGLagTest", "");
        for (MessagePtr said = mira.Receive(); said && MessageId(*said) != 1048; said = mira.Receive())
            rooms.insert(LeftRooms::RoomOf(*said));
    }

    std::vector<std::string> Types() {
        std::istringstream names(
            server.Run("local names = {} for name in pairs(evening) do names[#names + 1] = name end table.sort(names) return "
                       "table.concat(names, ' ')"));
        return {std::istream_iterator<std::string>(names), {}};
    }
    /// An answer comes after all that was said before the question.
    bool Hear() {
        return Until(MessageDefine::OnUpdateBuffUp, [] { GameEngine::Send(GameMessage::GameMessage_CGGetBuffList(), Reply::None); });
    }
    bool Refresh() {
        server.Run("resend('mira')");
        return Hear();
    }
    /// The windows on the screen, but for the comments that fly over a fight.
    static std::set<std::string> Windows() {
        std::set<std::string> names;
        for (const auto& window : Stage::Root()->Children())
            if (window->Shown() && !window->name.empty() && window->name != "TurningWaitWindow" && window->name != "DanmuWindow")
                names.insert(window->name);
        return names;
    }
    static std::string OpenedSince(const std::set<std::string>& before) {
        std::string opened;
        for (const std::string& name : Windows())
            if (!before.contains(name)) opened += " " + name;
        return opened;
    }

    void SayAgain(const std::string& type) {
        server.Run("saidTo('mira')." + type + " = evening." + type + " sayAgain('mira', '" + type + "')");
    }
    /// What is wrong after `say` has brought a message of this type; empty if nothing is. `intact` tells whether the next one can follow.
    std::string Fault(const std::string& type, const std::function<void()>& say, bool& intact) {
        const std::string owned = Owned();
        const std::set<std::string> windows = Windows();
        const ModBattle* battle = ModBattle::Current();
        const int number = battle ? battle->number : 0;
        const size_t complaints = log.lines.size(), orders = till->orders.size();
        say();
        Hear();
        // A fight that believes to be over takes its time.
        player.Wait(type.find("Result") != type.npos || type.find("LeaveScene") != type.npos ? 1.5f : 0.2f);

        std::string faults;
        auto fault = [&](const std::string& what) { faults += (faults.empty() ? "" : "; ") + what; };
        const std::string name = type.substr(type.find('_') + 1);
        battle = ModBattle::Current();
        if ((battle ? battle->number : 0) != number)
            fault(!number ? "a fight begins" : battle ? "another fight begins" : "the fight is gone");
        else if (battle && (battle->IsRoomEnd() || battle->HasQuit() || battle->resultCame)) fault("the fight ends");
        intact = faults.empty();
        if (std::string opened = OpenedSince(windows); !opened.empty()) {
            if (!news.contains(name)) fault("opens" + opened);
            UIManager::Instance()->CloseAllEnforceWindow();
            intact = intact && WaitFor([&] { return OpenedSince(windows).empty(); }, 1);
        }
        if (till->orders.size() != orders) fault("the publisher asks for money again");
        if (!WaitFor([&] { return Owned() == owned; }, 0.3)) {
            // Results also say how the units stand. What they give is another thing.
            const auto counted = name.ends_with("FightResultRET") ? Belongings : Owned;
            const std::string had = counted();
            intact = intact && Refresh();
            const std::string difference = Difference(had, counted());
            if (!totals.contains(name) && !difference.empty()) fault("the client has " + difference);
        }
        for (size_t i = complaints; i < log.lines.size(); ++i) fault(log.lines[i]);
        std::ranges::replace(faults, '\n', ' ');
        return faults;
    }

    /// Each type once more. `begin` leads to where the player then is, also again after something went wrong there.
    void HearAll(const std::string& moment, const std::function<bool()>& begin) {
        bool there = false;
        for (const std::string& type : Types()) {
            if (moment.find("fight") == moment.npos && calls.contains(type.substr(type.find('_') + 1))) continue;
            if (!there) {
                ASSERT_TRUE(begin() && Refresh()) << "before " << type;
                player.Wait(0.2f);
            }
            std::string fault = Fault(
                type, [&] { SayAgain(type); }, there);
            if (!fault.empty()) ADD_FAILURE() << type << ": " << moment << ": " << fault;
        }
    }

    /// In the city as after a new start, with a payment under way.
    bool Home() {
        client.Stop();
        server.Run("local me = roleOf('mira') if me.room then leaveRoom(me, { roomguid = 0, isActiveQuit = true }) end me.battle = nil");
        client.Start();
        if (!EnterCity(*this)) return false;
        for (int64_t room : rooms) GameEngine::LeaveRoom(room);
        const size_t before = till->orders.size();
        ServerData<ServerPayData>().SendPayOrder(1);
        return WaitFor([&] { return till->orders.size() > before; });
    }

    static void Ask(const std::string& question, const std::string& fields) {
        MessagePtr message = NewMessage(*MessageType("GameMessage_" + question));
        google::protobuf::TextFormat::Parser parser;
        parser.AllowPartialMessage(true);
        ASSERT_TRUE(parser.ParseFromString(fields, message.get())) << question;
        GameEngine::Send(*message);
    }
    bool FightStory() {
        EnterLevel(101);
        return WaitFor(Chooses, 30);
    }
    /// The room's time stands whenever the player is asked for a skill.
    bool FightInRoom(const std::string& question, const std::string& fields) {
        Ask(question, fields);
        return WaitFor([&] { return Chooses() || (server.Run("advanceRooms(0.03)"), false); }, 60);
    }

    Till*& till;
    std::set<int64_t> rooms;  ///< that were entered on that evening, and left
};

/// Servers say things twice, or late, and lines come back: nothing opens, no fight ends, and the player owns what he owned.
struct SaidAgain : testing::Test {
    std::unique_ptr<Till> keeper;  ///< outlives the world
    Till* till = nullptr;
    Listener world{till};
    SaidAgain() {
        keeper = std::make_unique<Till>(SDKUtil::Instance()->loginInfo);
        till = keeper.get();
    }
};

TEST_F(SaidAgain, InTheCity) {
    world.HearAll("in the city", [&] { return world.Home(); });
}

TEST_F(SaidAgain, OverANewLine) {
    world.HearAll("over a new line", [&] {
        if (!world.Home()) return false;
        world.server.DropAll();
        return world.Reconnect();
    });
}

TEST_F(SaidAgain, InAStorysFight) {
    world.HearAll("in a story's fight", [&] { return world.Home() && world.FightStory(); });
}

TEST_F(SaidAgain, InARoomsFight) {
    world.HearAll("in a room's fight", [&] { return world.Home() && world.FightInRoom("CGFightInfiniteTower", "difficulty: 1"); });
}

/// The player has asked, and gone on to a fight, when the answers come.
TEST_F(SaidAgain, AnswersComeDuringTheNextFight) {
    const double usual = std::exchange(Question::longestWait, 1000);
    // Only one of them costs something, or the bag would tell of the others before their answers.
    const std::pair<const char*, const char*> questions[]{
        {"CGGetSearchGodsInfo", ""},
        {"CGSearchGodsCtrl", "cmd: 1"},
        {"CGGetInfiniteTowerInfo", ""},
        {"CGGetAnabasisInstanceInfo", ""},
        {"CGAwakeInstanceInfo", ""},
        {"CGGetActivityInstanceExpInfo", ""},
        {"CGPVCGetBaseInfo", ""},
        {"CGPVCGetTrainInfo", ""},
        {"CGPVCGetRecord", ""},
        {"CGRequestMatchingInfo", ""},
        {"CGFightMatching", ""},
        {"CGPreRoomInfo", ""},
        {"CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 1"},
        {"CGReqRoomInfo", ""},
        {"CGRequestGachaRecord", ""},
        {"CGShopInfo", "id: 101"},
        {"CGGiftShopInfo", ""},
        {"CGRequireMailBox", ""},
        {"CGRequireRank", "start: 1 end: 10 ranktype: 1"},
        {"CGGuildList", "page: 1"},
        {"CGAskFriendInfo", ""},
        {"CGGetMonopolyData", ""},
        {"CGReqAnnouncement", ""},
    };
    auto answer = [](const std::string& question) { return MessageName(MessageIdOf(*MessageType("GameMessage_" + question)) + 1); };
    for (size_t next = 0; next < std::size(questions);) {
        world.server.DropAll();  // what was kept back of the last time is lost with the line
        for (const auto& [question, fields] : questions) world.server.Run("letGo('" + answer(question) + "')");
        world.server.Run("local me = roleOf('mira') me.search = nil if me.preRoom then on.GameMessage_CGPreRoomLeave(me.player) end");
        ASSERT_TRUE(world.Home());
        for (size_t i = next; i < std::size(questions); ++i) {
            world.server.Run("holdBack('" + answer(questions[i].first) + "')");
            Listener::Ask(questions[i].first, questions[i].second);
        }
        ASSERT_TRUE(world.FightStory());
        for (bool there = true; there && next < std::size(questions); ++next) {
            const std::string type = answer(questions[next].first);
            std::string fault = world.Fault(
                type, [&] { world.server.Run("letGo('" + type + "')"); }, there);
            if (!fault.empty()) ADD_FAILURE() << type << ": late, in a story's fight: " << fault;
        }
    }
    Question::longestWait = usual;
}

/// The tower's battle begins so late that the player has declined it by then, and fights elsewhere.
TEST_F(SaidAgain, ABattleBeginsDuringTheNextFight) {
    ASSERT_TRUE(world.Home());
    world.server.Run("holdBack('GameBattle_Init')");
    Listener::Ask("CGFightInfiniteTower", "difficulty: 1");
    ASSERT_TRUE(world.WaitForObject("WarningWindow/CancelButton", 40));
    world.player.Wait(0.4f);
    ASSERT_TRUE(world.Tap("WarningWindow/CancelButton") && world.FightStory());
    bool there = false;
    EXPECT_EQ(world.Fault(
                  "GameBattle_Init", [&] { world.server.Run("letGo('GameBattle_Init')"); }, there),
              "");
}

/// The whole turn is said again while its blow falls.
TEST_F(SaidAgain, ATurnIsSaidAgain) {
    ASSERT_TRUE(world.Home() && world.FightInRoom("CGFightInfiniteTower", "difficulty: 1"));
    const TimeByFrames time(world.server);
    ModBattle::Current()->turn->SelectTarget(Marked()->pos);
    ASSERT_TRUE(world.WaitFor(InTurn));
    for (const char* type : {"GameBattle_BattleStart", "GameBattle_RoundStart", "GameBattle_RoundLogic"})
        world.server.Run(std::string("sayAgain('mira', '") + type + "')");
    ASSERT_TRUE(world.Hear());
    EXPECT_TRUE(world.WaitFor(Chooses, 30)) << "and the fight goes on";
}

/// A fight is given up, and the next one has begun when the server tells what the first has brought.
TEST_F(SaidAgain, AResultComesDuringTheNextFight) {
    const std::tuple<const char*, const char*, const char*> fights[]{
        {"CGFightInfiniteTower", "difficulty: 1", "GCInfiniteTowerFightResultRET"},
        {"CGEnterChallengeInstance", "instanceId: 31 levelInfoId: 33101", "GCInstanceFightResultRET"},
        {"CGPVCTrainFight", "trainid: 2", "GCPVCTrainFightResultRET"},
    };
    for (const auto& [question, fields, result] : fights) {
        const std::string type = std::string("GameMessage_") + result;
        ASSERT_TRUE(world.Home());
        ASSERT_TRUE(world.FightInRoom(question, fields)) << question;
        world.server.Run("holdBack('" + type + "')");
        ModBattle::Current()->Quit();
        ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 20) && world.InCity());
        ASSERT_TRUE(world.FightStory());
        bool there = false;
        std::string fault = world.Fault(
            type, [&] { world.server.Run("letGo('" + type + "')"); }, there);
        if (!fault.empty()) ADD_FAILURE() << type << ": late, in a story's fight: " << fault;
    }
}

/// The same with two fights of a kind. Then the second one's room is slow: what is known belongs to the first all the same.
TEST_F(SaidAgain, AResultComesDuringTheNextFightOfItsKind) {
    const std::string type = "GameMessage_GCInfiniteTowerFightResultRET";
    ASSERT_TRUE(world.Home() && world.FightInRoom("CGFightInfiniteTower", "difficulty: 1"));
    world.server.Run("holdBack('" + type + "')");
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 20) && world.InCity());
    ASSERT_TRUE(world.FightInRoom("CGFightInfiniteTower", "difficulty: 1"));
    bool there = false;
    EXPECT_EQ(world.Fault(
                  type, [&] { world.server.Run("letGo('" + type + "')"); }, there),
              "");
    ModBattle::Current()->turn->SelectTarget(Marked()->pos);
    EXPECT_FALSE(world.WaitFor([] { return Player::Find("BattleEndNewWindow"); }, 15));
    EXPECT_TRUE(ModBattle::Current());
}

}  // namespace
}  // namespace Orvane

/*
 * Runs a player's own data through what a session brings: refreshes before and after the record,
 * stamina growing back, preferences stored in a file, the game's clock with its texts, and lessons
 * reported while answers are still under way. The fixture loads the tables for each test, which
 * then builds the objects it needs. The server clock is shared by the whole process, so tests that
 * depend on the hour set it first and the fixture's destructor puts it back. Many of the time
 * texts are checked through the script engine, which tests the bindings along with the C++ code.
 */
#include <gtest/gtest.h>

#include "data/data_manager.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_reports.h"
#include "data/time_data_tool.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/script_host.h"
#include "protocol/account.pb.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

using namespace std::chrono_literals;

struct PlayerTest : testing::Test {
    TemporaryFolder folder;
    GameEventSystem events;
    DataManager data;
    PlayerTest() {
        events.Init();
        data.Init();
        data.LoadAsset();
    }
    // The server clock is static and outlives the fixture. SetClock leaves it in December 2026, so
    // it returns to the current UTC time for the tests that follow.
    ~PlayerTest() override { EventSystem::SetServerTime(static_cast<int64_t>(EventSystem::GetUTCNow())); }
};

TEST_F(PlayerTest, RefreshesReplaceWhatTheyBring) {
    ServerPlayerData player;
    // Without a record the buy times read -1 rather than 0, and a refresh of single attributes
    // must not bring a player into being.
    EXPECT_EQ(player.GetCurrenyBuyTimes(1), -1);
    GameMessage::GameMessage_GCAttrRefresh refresh;
    refresh.mutable_attr()->set_gold(5);
    player.OnDataRefresh(refresh);
    EXPECT_FALSE(player.Exists());

    GameMessage::summonerInfo record;
    record.set_guid(7);
    record.set_level(9);
    record.set_gold(100);
    record.set_exp(3);
    player.InitDataFromServer(record);
    std::vector<std::pair<int, int>> levels;
    // The same refresh is applied twice below. The second one finds level 11 already in place, so
    // the pair 9 and 11 may be collected just once.
    player.levelUp = [&](int from, int to) { levels.emplace_back(from, to); };
    auto& attr = *refresh.mutable_attr();
    attr.set_level(11);
    attr.set_guildunlock(9);
    attr.set_token_10(4);
    attr.mutable_buytimeslist()->add_list()->set_id(12);
    attr.mutable_buytimeslist()->mutable_list(0)->set_times(2);
    player.OnDataRefresh(refresh);
    player.OnDataRefresh(refresh);
    EXPECT_EQ(levels, (std::vector<std::pair<int, int>>{{9, 11}}));
    // Gold goes from 100 to 5, as a refresh carries the new amount and not a difference.
    // Experience keeps its 3, since this refresh doesn't mention it.
    EXPECT_EQ(player.GetCurrenyCount(CurrencyId::Gold), 5);
    EXPECT_EQ(player.GetCurrenyCount(CurrencyId::Exp), 3);
    EXPECT_EQ(player.GetCurrenyCount(26000000), 4);
    EXPECT_EQ(player.GetCurrenyCount(20000000), 0);
    EXPECT_EQ(player.GetCurrenyBuyTimes(12), 2);
    // The refresh did carry a 9 for this field, but the record keeps its own value.
    EXPECT_EQ(player.Record()->guildunlock(), 0);
}

TEST_F(PlayerTest, StaminaComesBackStepByStep) {
    ServerPlayerData player;
    GameMessage::summonerInfo record;
    int64_t now = TimeDataTool::GetCurrentTimeAsLong();
    record.set_level(1);
    record.set_stamina(50);
    // At 300 seconds a point, 1000 seconds hold three whole steps: stamina becomes 50 + 3 = 53 and
    // the mark moves on by 900 to now - 100. The unfinished 100 seconds thus still count toward
    // the next point, and ten frames give no more than the elapsed time allows.
    record.set_laststaminarecover(now - 1000);
    player.InitDataFromServer(record);
    for (int frame = 0; frame < 10; ++frame) player.Update();
    EXPECT_EQ(player.GetCurrenyCount(CurrencyId::Stamina), 53);
    EXPECT_EQ(player.Record()->laststaminarecover(), now - 100);
}

TEST_F(PlayerTest, PreferencesSurviveTheirFile) {
    UserClientData mine;
    mine.UpdateChapterDifficulty(2, 3);  // not yet known who plays: nothing is written
    EXPECT_TRUE(std::filesystem::is_empty(DeviceFolders::Current().persistent));
    // Loading finds no file for this player and must keep the difficulty set before, which the
    // next update then writes along with its own.
    mine.Load(10001);
    mine.UpdateChapterDifficulty(5, 2);
    EXPECT_TRUE(mine.UpdateAnnocementRead(4));
    EXPECT_FALSE(mine.UpdateAnnocementRead(4));
    EXPECT_TRUE(mine.UpdateExchangeRedDic({{7, 1}}));
    EXPECT_FALSE(mine.UpdateExchangeRedDic({{7, 1}}));
    // The arguments are team, slot and hero. Slot 1 gets just a 0 and is stored as emptySlot,
    // while the 0 sent to slot 0 after 55 doesn't displace the hero.
    mine.UpdateLocalTeamByPos(3, 1, 0);
    mine.UpdateLocalTeamByPos(3, 0, 55);
    mine.UpdateLocalTeamByPos(3, 0, 0);
    mine.UpdateLocalTeam(3);

    // A second object has nothing but the file to go by, so what it knows was really written.
    UserClientData again;
    again.Load(10001);
    // Indices 2 and 5 were set to 3 and 2; the gaps before them are filled with 1, the same value
    // an index beyond the end gives.
    EXPECT_EQ(again.chapterDifficulty, (std::vector<int>{1, 1, 3, 1, 1, 2}));
    EXPECT_EQ(again.GetChapterDifficulty(99), 1);
    EXPECT_TRUE(again.HaveExchangeRed(7));
    EXPECT_EQ(again.localTeam["3"], (std::vector<int64_t>{55, UserClientData::emptySlot}));

    auto file = DeviceFolders::Current().persistent / "10001UserClient.data";
    // Whatever the damage, loading has to end alike: default values, the file removed and the
    // failure logged. The next update must then be able to write a new file.
    for (const char* damage : {"not base64!", "", "AAAA"}) {
        WriteFile(file, damage);
        LogCapture log;
        UserClientData fresh;
        fresh.Load(10001);
        EXPECT_TRUE(fresh.chapterDifficulty.empty());
        EXPECT_FALSE(std::filesystem::exists(file));
        EXPECT_TRUE(log.Has("用户本地存储数据解析失败"));
        fresh.UpdateSecretAreaLevel(2);
        EXPECT_TRUE(std::filesystem::exists(file));
    }
}

/// 2026-12-24 (a Thursday) at this time on the game's clock.
void SetClock(int hour, int minute, int second = 0) {
    // The game's clock runs eight hours ahead of UTC, hence hour - 8. For 00:10 that gives -8
    // hours and 10 minutes, which is 16:10 UTC on the 23rd; signed durations carry the step into
    // the day before.
    auto day = std::chrono::sys_days(std::chrono::year(2026) / 12 / 24).time_since_epoch();
    auto seconds = std::chrono::duration_cast<std::chrono::seconds>(day) + std::chrono::hours(hour - 8) + std::chrono::minutes(minute);
    TimeDataTool::SetServerTime(seconds.count() + second);
}

TEST_F(PlayerTest, TheGamesDayBeginsAtFive) {
    struct Case {
        int hour, minute;
        const char* end;
    };
    // The day turns at 05:00 and not at midnight: 04:59 still belongs to the day ending that
    // morning, while 05:00 already counts toward the next.
    for (const Case& c : {Case{0, 10, "2026-12-24 05:00"}, Case{4, 59, "2026-12-24 05:00"}, Case{5, 0, "2026-12-25 05:00"},
                          Case{23, 59, "2026-12-25 05:00"}}) {
        SetClock(c.hour, c.minute);
        // The two checks together allow the end to lie less than one second after the full minute,
        // but not before it.
        EXPECT_LT(TimeDataTool::GetThisDayEndTime() - TimeDataTool::TransfromStr(c.end), 1s) << c.hour;
        EXPECT_GE(TimeDataTool::GetThisDayEndTime(), TimeDataTool::TransfromStr(c.end)) << c.hour;
        EXPECT_EQ(TimeDataTool::GetHourTime(), c.hour);
    }
    EXPECT_EQ(TimeDataTool::GetDayOfWeek(TimeDataTool::GetCurrentTime()), 4);
    EXPECT_EQ(TimeDataTool::GetLongTime(TimeDataTool::GetDateTime(1234567)), 1234567);
    EXPECT_THROW(TimeDataTool::TransfromStr("soon"), std::invalid_argument);
}

TEST_F(PlayerTest, TimesReadWell) {
    SetClock(12, 0);
    int64_t now = TimeDataTool::GetCurrentTimeAsLong();
    EXPECT_EQ(TimeDataTool::GetRemainTimeShow(now + 2 * 86400 + 50), "2 days");
    EXPECT_EQ(TimeDataTool::GetRemainTimeShow(now + 59), "less than a minute");
    EXPECT_EQ(TimeDataTool::GetOfflineDesc(now - 7300), "2 hours ago");
    EXPECT_EQ(TimeDataTool::GetOfflineDesc(now - 30 * 86400), "more than a week ago");
    // Minutes aren't folded into hours: 3725 seconds are 62 minutes and 5 seconds.
    EXPECT_EQ(TimeDataTool::GetTimeMS(3725), "62:05");
    EXPECT_EQ(TimeDataTool::GetTimeSpanShow(25h + 61s), "1.01:01:01");
    EXPECT_EQ(TimeDataTool::GetRestTimeShow(), "8 days");

    ScriptHost host;
    // The rows mix whole seconds with date values. A date 93785 seconds ahead is 1 day, 2 hours, 3
    // minutes and 5 seconds; with half a second gone, the last part reads 4. A bare time that has
    // passed, like 11:00 at noon, means tomorrow's, which leaves 22:59:59.
    for (const auto& [expression, expected] : std::vector<std::pair<std::string, std::string>>{
             {"GetTimeStr(60)", "just now"},
             {"GetTimeStr(3600)", "60 minutes ago"},
             {"GetTimeStr(86401)", "1 day ago"},
             {"GetRemainTimeShow('12:00:31')", "00:00:30"},
             {"GetRemainTimeShow('11:00')", "22:59:59"},
             {"GetRemainTimeShow(now + 3630)", "1 hour"},
             {"GetRemainTimeShow(TimeDataTool.GetDateTime(now + 90030))", "1 hour left"},
             {"RemainTime(TimeDataTool.GetDateTime(now + 7291), false)", "2 hours 1 minute"},
             {"RemainTimeSpine(TimeDataTool.GetDateTime(now + 93785))", "1|2|3|4"},
             {"GetRemainTimeHMS(now + 90061)", "25:01:01"},
             {"GetRemainTimeHMS(now - 61)", "00:-01:-01"},
             {"GetRemainTimeDay(now - 86400 * 3)", "-1"},
             {"GetRemainTimeDay(TimeDataTool.GetDateTime(now + 86400 * 3 + 7200))", "3"},
             {"GetCurrentTime().hour", "12"},
             {"GetBeijingCurrrentTime().hour", "12"},
             {"GetServerDataTimeAsDatetime().hour", "4"},
             {"GetServerDateTime(0).hour", "0"},
             {"GetZeroTime().hour", "8"},
             {"GetOrignialCurrentTime().year", "2026"},
             {"TransfromStrShort('13:00').hour", "13"},
             {"DiffSpan(TimeDataTool.GetCurrentTime(), TimeDataTool.TransfromStr('13:00')) // 60", "60.0"},
             {"GetRestBackTimeShow(1) // 60", "719.0"},
             {"GetRestBackTimeShow(now + 100) // 1", "99.0"},
             {"CanOpenTarget({weekopen = {4}, starttime = '10:00', endtime = '13:30'})", "true"},
             {"DiffSeconds(TimeDataTool.GetCurrentTime(), TimeDataTool.TransfromStr('13:00'))", "3600"}}) {
        SetClock(12, 0);
        // This setter takes milliseconds, unlike the one in SetClock, which takes seconds.
        EventSystem::SetServerTime(TimeDataTool::GetCurrentTimeAsLong() * 1000 + 500);  // far from the next second
        // The chunk stores the current second in a global that the expressions can use, and
        // tostring keeps number types visible: a floating result of 60 arrives as 60.0.
        host.Run("now = TimeDataTool.GetCurrentTimeAsLong() function answer() return tostring(TimeDataTool." + expression + ") end",
                 "test");
        EXPECT_EQ(host.Function("answer").Call<std::string>(), expected) << expression;
    }

    TimeDataTool::Span left;
    EXPECT_TRUE(TimeDataTool::CanOpenTarget({}, left));
    EXPECT_EQ(left, 0s);
    // From Thursday noon to the end of Friday are 12 + 24 = 36 hours, so this span runs to
    // midnight and not to 05:00. Two seconds of tolerance cover the running clock.
    EXPECT_TRUE(TimeDataTool::CanOpenTarget({{3, 4, 5}, "", "", 3}, left));  // the second of three days
    EXPECT_NEAR(static_cast<double>(left / 1s), 36 * 3600, 2);
    EXPECT_FALSE(TimeDataTool::CanOpenTarget({{1, 2}, "", "", 2}, left));
    EXPECT_TRUE(TimeDataTool::CanOpenTarget({{4}, "10:00", "13:30", 1}, left));
    EXPECT_NEAR(static_cast<double>(left / 1s), 5400, 2);
    EXPECT_FALSE(TimeDataTool::CanOpenTarget({{4}, "13:00", "13:30", 1}, left));
}

/// An answer speaks of the time when it was written: what has been told since isn't in it yet.
TEST_F(PlayerTest, LessonsStayOverUntilTheirOwnAnswer) {
    ServerDataManager hub;
    MessageDispatcher dispatcher;
    GuideReports::Register(dispatcher);
    GameMessage::summonerInfo record;
    // Lesson 5 is done according to the server; 1 and 2 are told by the client below and stay in
    // the list until their answers come.
    record.add_newbiecomplete(5);
    ServerPlayerData& player = hub.playerData;
    player.InitDataFromServer(record);
    player.SetNewBie(1);
    player.SetNewBie(2);
    auto answer = [&](std::initializer_list<int> complete) {
        auto reply = std::make_shared<GameMessage::GameMessage_GCNewbieRET>();
        for (int id : complete) reply->add_newbiecomplete(id);
        dispatcher.Dispatch({MessageIdOf(*GameMessage::GameMessage_GCNewbieRET::descriptor()), reply}, nullptr);
    };
    auto known = [&] { return std::vector<int>(player.Record()->newbiecomplete().begin(), player.Record()->newbiecomplete().end()); };
    // This answers the report of 1, so 2 is still open and is added to what the server lists.
    answer({5, 1});
    EXPECT_EQ(known(), (std::vector<int>{5, 1, 2}));
    player.InitDataFromServer(record);  // after a lost connection, before which the second one didn't arrive
    EXPECT_EQ(known(), (std::vector<int>{5, 2}));
    // The second answer settles the report of 2. It doesn't list 2, so nothing is left to keep
    // that lesson in the list.
    answer({5, 1});
    EXPECT_EQ(known(), (std::vector<int>{5, 1})) << "the server has the last word";
}

}  // namespace
}  // namespace Orvane

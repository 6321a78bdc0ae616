/*
 * Checks what is open to a player: levels, windows, schedules, draws and the dots that point to
 * news. The answers come from two sides, the rules in the tables and the records the server sends.
 * Progress sets up both; its tests then feed records through Level and Answer and ask again. Where
 * a test needs rules of its own, a MemoryContent replaces the table before it is first asked for.
 */
#include <gtest/gtest.h>

#include "data/data_manager.h"
#include "data/level/server_scene_data.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/gacha_tables.h"
#include "data/unlock/entrance_tables.h"
#include "data/unlock/unlock_rules.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"
#include "protocol/develop.pb.h"
#include "protocol/pve.pb.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// The members are built in the order of their declaration, so events, tables and hub exist before
// the scenes reference is bound.
struct Progress : testing::Test {
    GameEventSystem events;
    DataManager tables;
    std::unique_ptr<ServerDataManager> hub = std::make_unique<ServerDataManager>();
    MessageDispatcher dispatcher;
    ServerSceneData& scenes = ServerData<ServerSceneData>();

    Progress() {
        events.Init();
        tables.Init();
        tables.LoadAsset();
        // Has to come before the first Answer, which reaches the server data through the handlers
        // registered here.
        ServerDataManager::Register(dispatcher);
    }
    ~Progress() override {
        // Ends the hub while the event system is still running; left to the member destructors, it
        // would go only after events.Release().
        hub = nullptr;
        events.Release();
    }
    // Hands the record straight to the player data, past the dispatcher.
    void Level(int level) {
        summonerInfo record;
        record.set_guid(1);
        record.set_level(level);
        hub->playerData.InitDataFromServer(record);
    }
    template <class Message>
    void Answer(const Message& message) {
        // The id is worked out from the message's descriptor, so a test names nothing but the
        // message. It then takes the way of a received one.
        dispatcher.Dispatch({MessageIdOf(*Message::descriptor()), std::make_shared<Message>(message)}, nullptr);
    }
};

TEST_F(Progress, ALevelOpensAfterTheOneBefore) {
    const auto& levels = Tables::Get<LevelDataSet>();
    const LevelInfoData* level = nullptr;
    // Picks the first level that names another one in Unlock, the level that has to be won before
    // it.
    for (const LevelInfoData& row : levels.levelInfoList)
        if (!level && row.Unlock) level = &row;
    ASSERT_TRUE(level);
    // High enough that the player's own level is not what keeps the level locked.
    Level(99);
    EXPECT_EQ(scenes.LevelIsLock(level->id), ServerSceneLockErr::ERROR) << "nothing is known yet";
    // Even an empty answer counts as knowledge: the result changes from ERROR to PreLimit.
    Answer(GameMessage_GCFetchSceneRET());
    EXPECT_EQ(scenes.LevelIsLock(level->id), ServerSceneLockErr::PreLimit);
    SceneInfo won;
    won.set_config_id(level->Unlock);
    won.set_scene_state(2);
    won.set_finish_mod(3);
    scenes.UpdateScene(won);
    EXPECT_EQ(scenes.LevelIsLock(level->id), ServerSceneLockErr::Unlock);
    // Whoever plays it once more and loses has still won it.
    SceneInfo lost;
    lost.set_config_id(level->Unlock);
    lost.set_scene_state(3);
    scenes.UpdateScene(lost);
    EXPECT_EQ(scenes.LevelIsLock(level->id), ServerSceneLockErr::Unlock);
}

// Entrances 1 and 2 wait for each other; the check has to come to an end and leave them locked.
// Entrance 3 opens at level 5 because 4 is open, although 1 is not, and at level 4 it stays locked
// in spite of that. A window without a row counts as locked.
TEST_F(Progress, EntrancesThatUnlockEachOtherEnd) {
    MemoryContent content(MemoryContent::Files{{"GameData/Subdir_CN/EntranceUnlockData.json", R"({"EntranceUnlockList": [
        {"id": 1, "window": "ShopWindow", "unlockfunction": [2]}, {"id": 2, "window": "GuildWindow", "unlockfunction": [1]},
        {"id": 3, "window": "MissionWindow", "unlocklv": 5, "unlockfunction": [1, 4]}, {"id": 4, "window": "MailWindow"}]})"}},
                          true);
    Level(5);
    EXPECT_TRUE(UnlockRules::WindowIsLock("ShopWindow"));
    EXPECT_FALSE(UnlockRules::WindowIsLock("MissionWindow"));
    EXPECT_TRUE(UnlockRules::WindowIsLock("NoSuchWindow"));
    Level(4);
    EXPECT_TRUE(UnlockRules::WindowIsLock("MissionWindow"));
}

TEST_F(Progress, SchedulesReadEverySpelling) {
    MemoryContent content(MemoryContent::Files{{"GameData/Subdir_CN/EntranceUnlockData.json", R"({"DailySystemControlList": [
        {"id": 1, "opentype": 2, "openparam": [0]}, {"id": 2, "opentype": 2, "openparam": [6, 7]}, {"id": 3, "opentype": 2, "openparam": [1]},
        {"id": 4, "opentype": 1, "openstarttime1": "20:00:00", "openendtime1": "24:00:00"}]})"}},
                          true);
    const auto& entrances = Tables::Get<EntranceUnlockDataSet>();
    // 1 March 2026 is a Sunday, and the moment is 22:00. Both 0 and 7 stand for Sunday, so ids 1
    // and 2 are open, while id 3, with 1 for Monday, is closed. Id 4 runs from 20:00 to 24:00,
    // which must be understood as the end of the day; three hours later it is 01:00 and closed.
    const TimeDataTool::Moment sunday = std::chrono::local_days(std::chrono::year(2026) / 3 / 1) + std::chrono::hours(22);
    for (auto [id, open] : {std::pair(1, true), {2, true}, {3, false}, {4, true}})
        EXPECT_EQ(entrances.IsInOpenTime(id, sunday), open) << id;
    EXPECT_FALSE(entrances.IsInOpenTime(4, sunday + std::chrono::hours(3)));
}

/// Nobody draws several at once for nothing.
TEST_F(Progress, APoolForSingleDrawsAsksOnlyForTheirPrice) {
    // The row gives a price for one draw and none for several. The missing price must not count as
    // one the player can pay, and with no bag received the 5 pieces for a single draw are not
    // there.
    MemoryContent content(
        MemoryContent::Files{{"GameData/Subdir_CN/GachaData.json",
                              R"({"GachaPoolManagerList": [{"id": 1, "gachatype": 1, "oncecostid": 15000000, "oncecostnum": 5}]})"}},
        true);
    Level(10);
    EXPECT_FALSE(UnlockRules::GachaIsEnough(1));
}

TEST_F(Progress, DotsFollowWhatTheyMark) {
    Level(10);
    NoticeCenter& center = NoticeCenter::Instance();
    // The center is a single instance shared by the whole process, so what earlier tests left in
    // it has to go before the notices are built.
    center.Clear();
    BuildNotices(center);
    std::vector<bool> seen;
    auto node = center.RegisterReceiver(NoticeNode::Receiver([&](bool lit, NoticeNode&) { seen.push_back(lit); }), TBDotAllCharacter, {});
    ASSERT_TRUE(node);
    center.SetUpdate();
    center.Update();
    GameMessage_GCFetchBagRET bag;
    auto* pieces = bag.add_itemlist();
    pieces->set_id(41003010);
    pieces->set_nums(500);
    Answer(bag);
    center.Update();
    center.Update();
    // Three updates leave two entries: the receiver hears of a change, not of each update. The 500
    // pieces in the bag turn the dot on.
    EXPECT_EQ(seen, (std::vector{false, true}));
}

}  // namespace
}  // namespace Orvane

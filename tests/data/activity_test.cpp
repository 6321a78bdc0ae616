/*
 * Feeds server messages through a real dispatcher into the activity and mission holders and checks
 * what their queries then answer. The fixture loads the tables and registers the handlers; after
 * that a test changes the activity, announcement and mission lists by sending messages through
 * Hear, which also runs one round of events. Notice dots need a further Update of the notice
 * centre, whose single instance outlives each test. Lua scripts look at the same activities, so
 * one test also fixes what a script may hold on to while the data changes.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/activity/server_activity_data.h"
#include "data/data_manager.h"
#include "data/notice/notice_center.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/script_host.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/mission.pb.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using testing::ElementsAre;

/// Kind 2 is the carnival; an activity waits for the player while its progress names a reward.
struct WhatHappens : testing::Test {
    MemoryContent content{MemoryContent::Files{{"Scripts/UI/ActivityLua.lua", R"(return {
        GetCarnivalType = function() return 2 end,
        IsActivityOnIndexHaveRed = function(_, list, i) return #list[i].activityMainData.parameters > 0 end })"}},
                          true};
    LogCapture log;
    GameEventSystem events;
    ScriptHost scripts;
    DataManager tables;
    ServerDataManager hub;
    MessageDispatcher dispatcher;
    // Bound after hub because members are built in the order they are declared; the references
    // then stay valid for the whole test.
    ServerActivityData& held = ServerData<ServerActivityData>();
    ServerMissionDataList& missions = ServerData<ServerMissionDataList>();

    // Handlers are registered last, so no message reaches the held data before the events and
    // tables are ready.
    WhatHappens() {
        events.Init();
        tables.Init();
        tables.LoadAsset();
        ServerDataManager::Register(dispatcher);
    }
    // The notice centre is shared by the whole process, and a test may leave a receiver in it that
    // captures a local vector by reference. Without this call a later Update could run that
    // receiver after the vector is gone.
    ~WhatHappens() override { NoticeCenter::Instance().Clear(); }
    // The dispatcher finds the handler by the id of the message's descriptor. The events are
    // updated before returning, so expectations see the state after one round of event handling.
    template <class Message>
    void Hear(const Message& message) {
        dispatcher.Dispatch({MessageIdOf(*Message::descriptor()), std::make_shared<Message>(message)}, nullptr);
        events.Update();
    }
    // The id goes into both the info and its progress, while priority and type live in the
    // settings, so clearing the settings removes those two alone. With rewards = 2 the parameters
    // are {1, 2}, and the script above counts more than zero and lights the dot.
    static activityInfo Activity(int id, int priority, int type = 1, int rewards = 0) {
        activityInfo info;
        info.set_id(id);
        info.mutable_activitydata()->set_id(id);
        for (int i = 0; i < rewards; ++i) info.mutable_activitydata()->add_parameters(i + 1);
        info.mutable_activitysets()->set_priority(priority);
        info.mutable_activitysets()->set_type(type);
        return info;
    }
    // All infos travel in one message, so the list is changed once for the whole group.
    void Push(std::initializer_list<activityInfo> infos) {
        GameMessage_GCPushActivityDataRET push;
        for (const activityInfo& info : infos) *push.add_activityinfo() = info;
        Hear(push);
    }
    std::vector<int> Shown() const {
        std::vector<int> ids;
        for (const auto& activity : held.CommonActivitys()) ids.push_back(activity->GetId());
        return ids;
    }
};

TEST_F(WhatHappens, ActivitiesComeAndGoWithTheirDots) {
    BuildNotices(NoticeCenter::Instance());
    GameMessage_GCActivityInfoRET all;
    *all.add_activityinfo() = Activity(1, 5);
    *all.add_activityinfo() = Activity(2, 1, 2);
    *all.add_activityinfo() = Activity(3, 3, 1, 1);
    Hear(all);
    // Lower priority comes first: 3 has priority 3 and 1 has 5. Activity 2 is of type 2 and is
    // held as the carnival instead of standing in the common list.
    EXPECT_THAT(Shown(), ElementsAre(3, 1));
    ASSERT_TRUE(held.GetCarnivalData());

    // The dot of the first place is the same one whoever stands there.
    std::vector<bool> lit;
    // The receiver hangs on index 0, not on an activity. It hears true for 3 with its reward,
    // false once 1 moves up without any, and true again when 4 arrives with two.
    ASSERT_TRUE(NoticeCenter::Instance().RegisterReceiver(NoticeNode::Receiver([&](bool on, NoticeNode&) { lit.push_back(on); }),
                                                          LDotActivityIndex, {0}));
    NoticeCenter::Instance().Update();
    activityInfo ended = Activity(3, 3);
    // Status 3 without settings takes activity 3 off the list. Activity 9 was not listed before
    // and brings no settings, so it is not added either.
    ended.mutable_activitydata()->set_status(3);
    ended.clear_activitysets();
    activityInfo unknown = Activity(9, 0);
    unknown.clear_activitysets();
    Push({ended, unknown});
    NoticeCenter::Instance().Update();
    EXPECT_THAT(Shown(), ElementsAre(1));
    Push({Activity(4, 0, 1, 2)});
    NoticeCenter::Instance().Update();
    EXPECT_THAT(Shown(), ElementsAre(4, 1));
    EXPECT_THAT(lit, ElementsAre(true, false, true));

    // One that ended may begin anew in the same breath.
    activityInfo again = Activity(4, 7);
    // The status is the same as above, but here settings come along, so 4 stays and moves behind 1
    // with its new priority of 7.
    again.mutable_activitydata()->set_status(3);
    Push({again});
    EXPECT_THAT(Shown(), ElementsAre(1, 4));

    // What is done and hides itself then goes with the next change of the list.
    activityInfo done = Activity(1, 5);
    done.mutable_activitydata()->set_complete(1);
    done.mutable_activitysets()->set_hide(1);
    Push({done});
    EXPECT_THAT(Shown(), ElementsAre(1, 4));
    Push({Activity(5, 9)});
    EXPECT_THAT(Shown(), ElementsAre(4, 5));
}

TEST_F(WhatHappens, OthersAreToldOfBeforeTheyAreRead) {
    GameMessage_GCReqAnnouncementRET first;
    first.set_version(1);
    // Neither a result nor an error is set, so this message replaces the list. Of the two entries
    // of type 3 the first opens in 2999 and is held back from the face announcements; the one of
    // type 1 is the common one.
    first.add_datas()->set_type(3);
    first.mutable_datas(0)->set_opentime("2999-01-01 00:00:00");
    first.add_datas()->set_type(3);
    first.add_datas()->set_type(1);
    Hear(first);
    EXPECT_EQ(held.GetFaceAnnocements().size(), 1u) << "one has its time still to come";
    EXPECT_EQ(held.CommonAnnouncements().size(), 1u);

    GameMessage_GCReqAnnouncementRET told;
    // Result 1 brings a version but no entries. Version 1 equals the one held and raises no dot,
    // version 2 raises it, and in both cases the old entries stay. Result 0 then replaces them
    // with its empty list and puts the dot out.
    told.set_result(1);
    told.set_version(1);
    Hear(told);
    EXPECT_FALSE(held.IsHaveUnknowAnnocementRed());
    EXPECT_EQ(held.CommonAnnouncements().size(), 1u) << "they are known already, and stay";
    told.set_version(2);
    Hear(told);
    EXPECT_TRUE(held.IsHaveUnknowAnnocementRed());
    EXPECT_EQ(held.CommonAnnouncements().size(), 1u);
    told.set_result(0);
    Hear(told);
    EXPECT_FALSE(held.IsHaveUnknowAnnocementRed());
    EXPECT_TRUE(held.CommonAnnouncements().empty());
}

/// A script keeps an activity's settings as they were when it took them.
TEST_F(WhatHappens, ScriptsKeepSettings) {
    GameMessage_GCActivityInfoRET all;
    *all.add_activityinfo() = Activity(1, 5);
    all.mutable_activityinfo(0)->mutable_activitysets()->set_name("Lanterns");
    all.mutable_activityinfo(0)->mutable_activitysets()->add_limitparam(8);
    Hear(all);
    // Lists reach Lua counted from 0, unlike Lua's own tables.
    EXPECT_TRUE(scripts.Run(R"(
        local all = ServerActivityData.activityDatas()
        assert(all[0]:GetId() == 1 and ServerActivityData.Order(all[0], all[0]) == 1 and ServerActivityData.announcementDatas())
    )",
                            "lists"));
    // kept is a Lua global, so it lives on between the separate runs and can be compared after the
    // next push.
    EXPECT_TRUE(scripts.Run("kept = ActivitySetData(ServerActivityData.GetActivityData(1).activitySetData)", "keep"));
    Push({Activity(1, 6)});
    EXPECT_TRUE(scripts.Run(R"(assert(kept.name == 'Lanterns' and kept.priority == 5 and kept.limitparam[0] == 8 and kept.dataset.type == 1)
        assert(ServerActivityData.GetActivityData(1).activitySetData.priority == 6))",
                            "compare"))
        << testing::PrintToString(log.lines);
}

TEST_F(WhatHappens, OneStrangeMissionCostsOnlyItself) {
    GameMessage_GCMissionDataRET all;
    auto add = [](auto& message, int id, int status) {
        auto& info = *message.add_missioninfo();
        info.set_id(id);
        info.set_status(status);
    };
    // Only the first element names std::pair; the braced ones take their type from it. The odd id
    // stands before 3101, so reading has to go on past it.
    for (auto [id, status] : {std::pair(1001, 2), {5001, 3}, {987654, 3}, {3101, 3}}) add(all, id, status);
    Hear(all);
    EXPECT_EQ(missions.Shown(Orvane::MissionTypes::Daily).size(), 2u) << "weekly ones stand among them";
    // 5001 was sent after 1001 but leads the list: its status 3 counts as complete, while the 2 of
    // 1001 reads back as Doing.
    EXPECT_EQ(missions.Shown(Orvane::MissionTypes::Daily).front()->id, 5001);
    EXPECT_TRUE(missions.HasOneComplete(Orvane::MissionTypes::Daily));

    all.set_result(5);
    all.clear_missioninfo();
    // With result 5 the status 1 sent here must not replace the one held.
    add(all, 1001, 1);
    Hear(all);
    EXPECT_EQ(missions.GetMissionState(1001), ServerMissionDataList::Doing) << "a refusal changes nothing";
    // Claiming the weekly mission reports a daily change, since both share one list; 1001 is still
    // in progress, so nothing complete is left.
    EXPECT_TRUE(missions.SetClaimed(5001)->dailyChanged);
    EXPECT_FALSE(missions.HasOneComplete(Orvane::MissionTypes::Daily));
}

}  // namespace
}  // namespace Orvane

/*
 * Runs the secret area's room pages against a small table held in memory and checks what their
 * lists offer. Each room test fills the start message of a shared room record, opens a page with
 * that record and reads or taps the list inside. The fixture owns the scene, the interface and the
 * server data for one test and takes them down in a fixed order, so nothing reaches the next test.
 * The last test needs no window: it steps the wheel's turn by hand at several frame lengths.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "assets/resource_loader.h"
#include "data/hero/server_hero_data.h"
#include "data/secret_area/secret_area_args.h"
#include "platform/scene.h"
#include "secret_area/lucky_store_window.h"
#include "secret_area/windows.h"
#include "support/ui_world.h"
#include "toolkit/list.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

using namespace GameMessage;

/// A fire without its first answer, a question with prices, and a favour.
constexpr const char* rows = R"({
    "SecretareaEventList": [
        {"id": 1, "eventtext": 11, "option_2_text": 12, "option_3_text": 13},
        {"id": 2, "eventtext": 11, "option_1_text": 12, "price_1": -50, "option_2_text": 13, "price_2": 90, "option_3_text": 14, "price_3": -90}],
    "SecretareaExpeditionList": [{"id": 1, "option_1_text": 12}]
})";

// A base of its own, because bases are built in the order they are listed: the scene exists before
// UIWorld is built and outlives it.
struct WithScene {
    Scene scene;
};

// The world of one test. The pages get the same room record that the test keeps changing, so the
// event or the selection has to be set before Open.
struct Rooms : WithScene, UIWorld {
    std::shared_ptr<SecretAreaRoomData> room = std::make_shared<SecretAreaRoomData>();

    // The table must be there before a page asks for its rows, so it goes in with the base.
    // Expedition 1 is the sole expedition row in it.
    Rooms() : UIWorld(MemoryContent::Files{{"GameData/Subdir_CN/SecretareaData.json", rows}}) {
        RegisterWidgets(*ui);
        RegisterChamberWindows(*ui);
        room->msgStartRoom = std::make_shared<GameMessage_RCStartSecretAreaRoomRET>();
        room->msgStartRoom->set_expeditionid(1);
    }
    // The order matters: windows are cleared first, some frames run while the interface still
    // exists, and data and resources go last, when no window can ask for them any more.
    ~Rooms() {
        ui->ClearAllUI();
        player.Wait(0.1f);
        ui = nullptr;
        ServerDataPool::Clear();
        ResourceLoader::ClearAll();
    }
    // Goes the way of a server record, with token_5 as the amount that the priced answers are
    // measured against.
    void SetShells(int number) {
        summonerInfo record;
        record.set_token_5(number);
        hub.playerData.InitDataFromServer(record);
    }
    // Closes whatever is open first, so that the page is built anew from the room as it stands
    // now. The wait lets it finish opening before its list is read.
    Ref<List> Open(EnforceWindowPage page, const char* list) {
        ui->CloseAllEnforceWindow();
        EnforceWindow* window = ui->OpenEnforceWindow(page, room);
        player.Wait(0.4f);
        return window->ContentPane()->Get<List>(list);
    }
};

/// Answers without words aren't offered, and the others still do what they say.
TEST(SecretRooms, AnswersKeepTheirMeaning) {
    Rooms world;
    // An empty window is enough here: the test asks whether the answer opens this page, not what
    // the page shows.
    world.ui->RegisterEnforceWindow(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow, [] {
        struct Team final : EnforceWindow {
            EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow; }
        };
        return Ref<EnforceWindow>(new Team());
    });
    world.room->msgStartRoom->set_eventid(1);
    auto answers = world.Open(EnforceWindowPage::RestRoomWindow, "selectList");
    // Row 1 has no option_1_text, so its three options give two entries. Entry 0 is option 2 and
    // entry 1 is option 3; acting by the entry's index instead would run the wrong option.
    ASSERT_EQ(answers->ChildCount(), 2);
    world.player.Tap(answers->GetChildAt(0));
    EXPECT_TRUE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow))
        << "the second one changes the team";

    answers = world.Open(EnforceWindowPage::RestRoomWindow, "selectList");
    world.player.Tap(answers->GetChildAt(1));
    EXPECT_FALSE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::RestRoomWindow)) << "the third one leaves";
}

TEST(SecretRooms, WhoCantPayReadsWhy) {
    Rooms world;
    world.room->msgStartRoom->set_eventid(2);
    // Option 1 costs 50, written as -50: with 50 shells it can be chosen, with 49 it is gray.
    for (int shells : {50, 49}) {
        world.SetShells(shells);
        auto answers = world.Open(EnforceWindowPage::DialogRoomWindow, "selectList");
        ASSERT_EQ(answers->ChildCount(), 3);
        EXPECT_EQ(answers->GetChildAt(0)->Grayed(), shells < 50) << shells;
        EXPECT_FALSE(answers->GetChildAt(1)->Grayed()) << "it is found, not paid";
        EXPECT_FALSE(answers->GetChildAt(2)->Grayed()) << "the last one is always free";
        world.SetShells(50);
        // The page stays open while the shells change, so the gray has to go by this event alone.
        EventSystem::Instance()->InvokeEvent(MessageDefine::OnAttrRefresh);
        EXPECT_FALSE(answers->GetChildAt(0)->Grayed()) << "what was earned before may come late";
    }
}

/// Who goes: none of the team, nobody who is out already, and only heroes as they are wanted.
TEST(SecretRooms, OnlyTheRightHeroesGo) {
    Rooms world;
    constexpr int sylva = 5010, brom = 3010;
    struct Hero {
        int id, star, level;
        bool explores = false;
    };
    int64_t guid = 100;
    // The guids run from 101 to 105, in the order of this list. The fourth hero is out exploring,
    // and guid keeps 105 after the loop, which puts the fifth one into the team.
    for (const Hero& one : {Hero{sylva, 4, 30}, {sylva, 4, 10}, {brom, 2, 30}, {brom, 4, 30, true}, {brom, 4, 30}}) {
        HeroInfo info;
        info.set_guid(++guid);
        info.set_config_id(one.id);
        info.set_star_level(one.star);
        info.set_level(one.level);
        info.set_secretareaexpedition(one.explores);
        ServerData<ServerHeroData>().Update(info);
    }
    auto& fights = *world.room->msgStartRoom->mutable_battleinit()->add_heros();  // the last one
    fights.set_pos(3);
    fights.set_ownerheroguid(guid);
    struct Case {
        const char* what;
        int type, first, second, number;
    };
    // Heroes 101 to 103 are free to go. Four stars leave 101 and 102, level 30 leaves 101 and 103,
    // both together leave 101. Hero 501 matches config 5010, so the last digit doesn't count.
    // Level 7 finds nobody although all are above it, so the level isn't a minimum.
    for (const Case& one : {Case{"by stars", SAST_STAR, 4, 0, 2},
                            {"by level", SAST_LEVEL, 30, 0, 2},
                            {"by hero", SAST_GROUP, 501, 0, 2},
                            {"stars and level", SAST_STAR_LEVEL, 4, 30, 1},
                            {"nobody", SAST_LEVEL, 7, 0, 0},
                            {"anybody", 0, 0, 0, 3}}) {
        world.room->selecetParams = {.selectIndex = 1, .type = one.type, .params_1 = one.first, .params_2 = one.second};
        EXPECT_EQ(world.Open(EnforceWindowPage::ExploreRoomWindow, "heroList")->ItemCount(), one.number) << one.what;
        EXPECT_TRUE(Player::Find("corfirmButton")->Grayed()) << "nobody is chosen yet";
    }
}

/// However long frames take, the wheel only turns forward, some rounds, and stands still at its place.
TEST(SecretRooms, TheWheelStopsWhereItShall) {
    DataManager data;
    data.Init();
    for (float frame : {1 / 60.f, 1 / 30.f, 1 / 8.f})
        for (float stop : {0.f, 95.f, 355.f}) {
            WheelTurn turn(123, stop);
            float at = 123, seconds = 0;
            // The limit of 60 seconds ends the loop even if the turn never does; the check on the
            // seconds then fails instead of the test hanging.
            for (; !turn.Ended() && seconds < 60; seconds += frame) {
                float next = turn.Advance(frame);
                EXPECT_GE(next, at - 0.1f);
                at = next;
            }
            EXPECT_LT(seconds, 12) << frame;
            EXPECT_GT(at, 123 + 720) << frame;
            // The place is reached when angle and stop add up to whole rounds: for stop 95 the
            // wheel rests at 265 plus full turns.
            EXPECT_NEAR(std::fmod(at + stop, 360), 0, 0.01) << frame << " " << stop;
        }
}

}  // namespace
}  // namespace Orvane

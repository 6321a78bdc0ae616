/*
 * Measures three things on a very large account: look-ups by id, taking in one server answer, and
 * working out all notice marks. Account fills the tables and then sends the bag and the heroes
 * through the dispatcher, as messages from a server would come. Each benchmark builds its own
 * Account before the timed loop, so loading is not in the numbers.
 */
#include <benchmark/benchmark.h>

#include "data/data_manager.h"
#include "data/equip/equip_tables.h"
#include "data/hero/archive_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/gacha_tables.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"
#include "protocol/develop.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr int heroCount = 500, itemCount = 3000, pieceCount = 1000, wornBy = 6;

/// Somebody who has played for years: 500 heroes, 3000 kinds of items, 1000 pieces of equipment.
struct Account {
    GameEventSystem events;
    DataManager tables;
    ServerDataManager hub;
    MessageDispatcher dispatcher;

    // The order counts: events and tables are ready first because the rest uses them, and the bag
    // comes before the heroes, who name its pieces by guid.
    Account() {
        events.Init();
        tables.Init();
        tables.LoadAsset();
        ServerDataManager::Register(dispatcher);
        summonerInfo record;
        record.set_guid(1);
        record.set_level(60);
        hub.playerData.InitDataFromServer(record);
        const auto& cards = Tables::Get<EquipDataSet>().equipCardList;
        GameMessage_GCFetchBagRET bag;
        for (int i = 0; i < pieceCount; ++i) {
            auto* piece = bag.add_itemlist();
            piece->set_type(50);
            piece->mutable_equip()->set_guid(10000 + i);
            // Goes round the cards when there are fewer than 1000; the table must not be empty, or
            // the remainder would divide by zero.
            piece->mutable_equip()->set_id(cards[static_cast<size_t>(i) % cards.size()].id);
        }
        for (int i = 0; i < itemCount; ++i) {
            auto* item = bag.add_itemlist();
            item->set_id(42500000 + i);
            // The count equals the index, so the first item is there with a count of 0.
            item->set_nums(i);
        }
        Answer(bag);
        GameMessage_GCFetchHeroInventoryRet inventory;
        for (int i = 0; i < heroCount; ++i) *inventory.add_heroes() = Hero(i + 1);
        Answer(inventory);
    }
    ~Account() { events.Release(); }

    static HeroInfo Hero(int guid) {
        HeroInfo hero;
        hero.set_guid(guid);
        hero.set_config_id(5010);
        hero.set_star_level(3);
        hero.set_level(10);
        hero.mutable_attr()->mutable_maxhp()->set_baseval(1000);
        // Six pieces in a row: hero 1 names 10006 to 10011, hero 500 starts at 10000 again. 500
        // heroes name 3000 pieces of only 1000, so each piece is named by three heroes.
        for (int i = 0; i < wornBy; ++i) hero.add_equip_armor(10000 + (guid * wornBy + i) % pieceCount);
        return hero;
    }
    template <class Message>
    void Answer(const Message& message) {
        // Dispatches a copy, so the caller can send the same message again. The events.Update()
        // after it is part of the time measured in ApplyAnAnswer.
        dispatcher.Dispatch({MessageIdOf(*Message::descriptor()), std::make_shared<Message>(message)}, nullptr);
        events.Update();
    }
};

/// By guid or by id, whoever asks, however much there is.
void LookUp(benchmark::State& state) {
    Account account;
    int64_t i = 0;
    for (auto _ : state) {
        ++i;
        // Guids run from 1 to 500, hence the + 1 after the remainder. DoNotOptimize keeps the
        // unused results from being dropped, and one pass is three look-ups, so the time shown is
        // for all three.
        benchmark::DoNotOptimize(ServerData<ServerHeroData>().GetNormalHero(i % heroCount + 1));
        benchmark::DoNotOptimize(ServerData<ServerBagData>().GetEquip(10000 + i % pieceCount));
        benchmark::DoNotOptimize(ServerData<ServerBagData>().GetItemCount(static_cast<int>(42500000 + i % itemCount)));
    }
}
BENCHMARK(LookUp)->Unit(benchmark::kNanosecond);

/// A hero was fed with another, who leaves one piece; it should take less than 0.1 ms.
void ApplyAnAnswer(benchmark::State& state) {
    Account account;
    GameMessage_GCHeroLevelUpRet fed;
    *fed.mutable_opthero() = Account::Hero(7);
    *fed.add_feedheroes() = Account::Hero(499);
    fed.set_optequiptype(2);
    // 10003 is among the pieces the bag already holds.
    fed.add_impactequip()->set_guid(10003);
    fed.mutable_impactequip(0)->set_id(Tables::Get<EquipDataSet>().equipCardList.front().id);
    for (auto _ : state) {
        account.Answer(fed);
        // The answer uses up hero 499. It is put back off the clock, or only the first pass would
        // have a hero to remove.
        state.PauseTiming();
        ServerData<ServerHeroData>().Update(Account::Hero(499));
        state.ResumeTiming();
    }
}
BENCHMARK(ApplyAnAnswer)->Unit(benchmark::kMicrosecond);

/// Every mark of the account is asked for by somebody; it should take less than 1 ms.
void AllRedDots(benchmark::State& state) {
    Account account;
    NoticeCenter& center = NoticeCenter::Instance();
    // The center is shared by the whole program, so marks from elsewhere are cleared before and
    // this account's marks after.
    center.Clear();
    BuildNotices(center);
    int asked = 0;
    auto watch = [&](int kind, const std::vector<int>& params) {
        // Counts only marks that exist: a null result for a kind or its parameters is not added.
        // "marks" in the output is therefore the number really watched.
        asked += center.RegisterReceiver(NoticeNode::Receiver([](bool, NoticeNode&) {}), kind, params) != nullptr;
    };
    // Walks the kinds by number, so a new kind placed between these two is watched too.
    for (int kind = LNewAllHero; kind <= TBNewAllGachaPool; ++kind) watch(kind, {});
    for (const auto& chapter : Tables::Get<LevelDataSet>().chapterList) watch(LDotChapterBox, {chapter.id});
    for (const auto& pool : Tables::Get<GachaDataSet>().GachaPoolManagerList)
        for (int kind : {LDotGacha, LNewGachaPool}) watch(kind, {pool.id});
    for (const auto& row : Tables::Get<HeroAchivesDataSet>().HeroAchivesList) watch(LDotHeroAchives, {row.id});
    for (int quality = 3; quality <= 7; ++quality) watch(LDotHeroAchivesClass, {quality});
    state.counters["marks"] = asked;
    for (auto _ : state) {
        // Marks everything as out of date; otherwise passes after the first might find nothing to
        // work out.
        center.SetUpdate();
        center.Update();
    }
    // Runs while the account still exists, so no mark is left that reads from it.
    center.Clear();
}
BENCHMARK(AllRedDots)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Orvane

/*
 * Measures how long tables take to load and how long a chat line takes to check. Files() makes up
 * JSON text that LoadTables reads into MaterialDataSet and ParseAlone merely parses, so their two
 * times can be set against each other. LoadTheGame goes through Tables::Get instead and needs the
 * real tables, and ChatLine checks one sentence against word lists of two sizes.
 */
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>
#include <random>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/equip/equip_tables.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/archive_tables.h"
#include "data/hero/awake_tables.h"
#include "data/hero/combine_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/drop_tables.h"
#include "data/item/material_table.h"
#include "data/item/player_head_table.h"
#include "data/leader/leader_tables.h"
#include "data/level/actor_position_table.h"
#include "data/level/background_table.h"
#include "data/level/level_table.h"
#include "data/mask_words.h"
#include "data/mission/mission_table.h"
#include "data/shop/bag_extend_table.h"
#include "data/shop/gacha_tables.h"
#include "data/shop/shop_tables.h"
#include "data/skill/buff_table.h"
#include "data/skill/effect_table.h"
#include "data/skill/skill_table.h"
#include "data/skill/talent_table.h"
#include "data/skill/weather_table.h"
#include "data/small_tables.h"
#include "data/story/battle_dialog_table.h"
#include "data/story/story_table.h"
#include "data/table_binding.h"
#include "data/text_table.h"
#include "data/unlock/entrance_tables.h"

namespace Orvane {
namespace {

/// 60 tables with 200,000 rows in all.
const std::vector<std::string>& Files() {
    // The lambda runs on the first call and its result is kept, so later calls return the same
    // texts without building them again.
    static const std::vector<std::string> files = [] {
        std::vector<std::string> all;
        for (int table = 0; table < 60; ++table) {
            // ordered_json writes keys in the order they were added, so "id" comes first in each
            // row's text; plain nlohmann::json would sort the keys by name.
            nlohmann::ordered_json rows = nlohmann::ordered_json::array();
            // Integer division gives 3333 rows a table, 199,980 over the 60 tables. The ids run
            // from 0 to 3332, so Find(7) has a row to find in each one.
            for (int i = 0; i < 200000 / 60; ++i)
                rows.push_back({{"id", i},
                                {"materialName", i * 3},
                                {"materialDes", i * 5},
                                {"maxvalue", 99},
                                {"access", {1, 2, 3}},
                                {"icon", "potion"},
                                {"picture", "potion_large"}});
            all.push_back(nlohmann::ordered_json{{"materiallist", rows}}.dump());
        }
        return all;
    }();
    return files;
}

void LoadTables(benchmark::State& state) {
    for (auto _ : state) {
        for (const std::string& text : Files()) {
            MaterialDataSet table;
            if (!table.Read(text, "bench")) state.SkipWithError("broken");
            table.Finish();
            // Nothing else uses the result, so without DoNotOptimize the compiler could drop the
            // lookup.
            benchmark::DoNotOptimize(table.materiallist.Find(7));
        }
    }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

// The fold over the comma operator calls Tables::Get once for each type, from left to right.
template <class... Sets>
void ReadAll() {
    (Tables::Get<Sets>(), ...);
}

/// All tables of the game, as they come after the update.
void LoadTheGame(benchmark::State& state) {
    for (auto _ : state) {
        // Made and destroyed in each iteration, so both count in the measured time.
        Tables tables;
        ReadAll<ActorPositionDataSet, BagExtendDataSet, BattleDialogDataSet, BuffDataSet, BuffFusionDataSet, BulletDataSet, ConstDataSet,
                ConstantDataSet, DescriptionDataSet, DropBuffDataSet, DropDataSet, EffectDataSet, EntranceUnlockDataSet, EquipDataSet,
                GachaDataSet, GameBackGroundData, GodbeastCoreDataSet, GodbeastDataSet, HeroAchivesDataSet, HeroAwakeDataSet,
                HeroCombineDataSet, HeroDataSet, HeroFashionDataSet, LeaderMainDataSet, LevelDataSet, MaterialDataSet, MissionDataSet,
                PassiveSkillDataSet, PlayerHeadDataSet, SceneSkillDataSet, ServerErrorDataSet, ShopDataSet, SkillDataSet, StaminaDataSet,
                StoryDataSet, StrategyDataSet, TalentDataSet, TextureAtlasData, WeatherDataSet, WindowPageDataSet>();
        // With fewer than 1000 hero rows the real tables are missing; without this check the
        // benchmark would report a fine time for loading next to nothing.
        if (Tables::Get<HeroDataSet>().heroPropertylist.size() < 1000) state.SkipWithError("the tables are not there");
    }
}
BENCHMARK(LoadTheGame)->Unit(benchmark::kMillisecond);

// Builds the JSON tree without filling any rows, as a yardstick for LoadTables.
void ParseAlone(benchmark::State& state) {
    for (auto _ : state)
        for (const std::string& text : Files()) benchmark::DoNotOptimize(nlohmann::json::parse(text));
}
BENCHMARK(ParseAlone)->Unit(benchmark::kMillisecond);

void ChatLine(benchmark::State& state) {
    // The fixed seed makes the same words in every run, so results stay comparable.
    std::mt19937 random(1);
    std::string words;
    for (int i = 0; i < state.range(0); ++i) {
        // Eight letters and a comma make 9 bytes a word: 900 bytes for the smaller list, 90,000
        // for the larger.
        for (int letter = 0; letter < 8; ++letter) words += static_cast<char>('a' + random() % 26);
        words += ',';
    }
    MaskWordDataSet filter;
    filter.AddWords(words);
    const std::string line = "Who comes along to the silver forest tonight? We still need a healer and somebody with a lantern.";
    // The list is filled before this loop, so its cost stays out of the measured time.
    for (auto _ : state) benchmark::DoNotOptimize(filter.IsMaskWord(line));
}
BENCHMARK(ChatLine)->Arg(100)->Arg(10000);

}  // namespace
}  // namespace Orvane

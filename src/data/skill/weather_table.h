/*
 * Holds the rows of two tables, the kinds of weather and the skills that a scene uses. Each table
 * has its own set, which names its data file and keeps the rows in one list keyed by id.
 */
#pragma once

#include "data/table.h"

namespace Orvane {

struct WeatherTableData {
    int id = 0;
    int weatherName = 0;  ///< text id
    std::string weatherIcon_1;
    int weatherdes = 0;                ///< text id
    std::string weatherDescription_1;  ///< text key, prompted when the weather sets in
    int weathertype = 0;
    int initialforecastdown = 0, initialforecastup = 0, weatherforecastup = 0, weatherforecastdown = 0;
    std::string weatherEffect_1;
    int weatherSkillId_1 = 0;
    std::string bgm_1, weatherIcon_2;
    int weatherDescription_2 = 0;
    int skillforecastup = 0, skillforecastdown = 0, weatherSkillId_2 = 0, weatherBulletId = 0;
};

class WeatherDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "WeatherData";

    // The member pointer makes `id` the key, so rows are looked up by id and their order in the
    // file doesn't matter for that.
    Rows<WeatherTableData> WeatherList{this, "WeatherList", &WeatherTableData::id};
};

/// A skill that the place itself uses.
struct SceneSkillTableData {
    int id = 0;
    std::string sceneEffect;
    int lastRound = 0, roundSkill = 0;
};

class SceneSkillDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "SceneSkillData";

    Rows<SceneSkillTableData> sceneSkillList{this, "sceneSkillList", &SceneSkillTableData::id};
};

}  // namespace Orvane

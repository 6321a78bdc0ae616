/*
 * Collects the distinct figures of the hero table and logs each that has a skeleton under
 * BattleUISpine but none under BattleUISpine0.
 */
#include "devtools/spine_check.h"

#include <set>

#include "data/hero/hero_tables.h"
#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {

void MergeSpineResFunc() {
    std::set<std::string> figures;
    for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist) figures.insert(hero.animID);
    figures.erase("");
    for (const std::string& name : figures) {
        auto has = [&](const char* folder) {
            return ContentSource::Current().Has("Spine/" + name + "/" + folder + "/skeleton_SkeletonData.json");
        };
        // Figures with _awake_01 in their name are left out; testing the name first spares them
        // the content lookups.
        if (name.find("_awake_01") == std::string::npos && has("BattleUISpine") && !has("BattleUISpine0"))
            LogSystem::Debug("{0}: BattleUISpine name Change to BattleUISpine0", name);
    }
}

}  // namespace Orvane

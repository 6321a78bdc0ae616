#pragma once

#include "data/table.h"

namespace Orvane {

/// How one hero is made of up to four others.
struct HeroCombineTableData {
    int id = 0;
    int istopcombine = 0;  ///< 1: shown on the first page
    int combinegroup = 0;
    int targethero_id = 0, targethero_star = 0, targethero_level = 0;
    int targethero_skill_1 = 0, targethero_skill_2 = 0, targethero_skill_3 = 0, targethero_skill_4 = 0;
    int currencyid = 0, currencynum = 0, requirednum = 0;
    int materialhero1_id = 0, materialhero2_id = 0, materialhero3_id = 0, materialhero4_id = 0;
    /// The heroes by whom the recipe for the material itself is found.
    int materialhero1_ua_id = 0, materialhero2_ua_id = 0, materialhero3_ua_id = 0, materialhero4_ua_id = 0;
    int materialhero1_star = 0, materialhero2_star = 0, materialhero3_star = 0, materialhero4_star = 0;
    int materialhero1_level = 0, materialhero2_level = 0, materialhero3_level = 0, materialhero4_level = 0;

    struct Material {
        int hero, recipeHero, star, level;
    };
    /// The materials that there are, in order.
    std::vector<Material> Materials() const {
        std::vector<Material> all;
        for (const Material& material : {Material{materialhero1_id, materialhero1_ua_id, materialhero1_star, materialhero1_level},
                                         Material{materialhero2_id, materialhero2_ua_id, materialhero2_star, materialhero2_level},
                                         Material{materialhero3_id, materialhero3_ua_id, materialhero3_star, materialhero3_level},
                                         Material{materialhero4_id, materialhero4_ua_id, materialhero4_star, materialhero4_level}})
            if (material.hero) all.push_back(material);
        return all;
    }
};

class HeroCombineDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroCombineData";

    Rows<HeroCombineTableData> HeroCombineList{this, "HeroCombineList", &HeroCombineTableData::id};
};

}  // namespace Orvane

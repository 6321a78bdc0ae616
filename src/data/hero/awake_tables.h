#pragma once

#include <array>

#include "data/table.h"

namespace Orvane {

/// What awakening changes about a hero, step by step.
struct HeroAwakeDataTable {
    int id = 0;  ///< the awakened form
    int addskin = 0;
    int newskill = 0;                                         ///< a skill that it adds
    int isskillup = 0, beforeawakeskill = 0, awakeskill = 0;  ///< a skill that it makes better
    int part1 = 0, part2 = 0, part3 = 0, part4 = 0, part5 = 0, part6 = 0;
    int awakematerial_1 = 0, awakematerial_2 = 0, awakematerial_3 = 0, awakematerial_4 = 0;
    int awakematerialnum_1 = 0, awakematerialnum_2 = 0, awakematerialnum_3 = 0, awakematerialnum_4 = 0;
    int awakeproperty = 0;      ///< text id
    std::vector<int> partList;  ///< its steps, in order
};

/// One step on the way to the awakened form.
struct HeroAwakeContentDataTable {
    int id = 0, heroid = 0, part = 0, type = 0;
    int propertytype = 0, addtype = 0, value = 0;  ///< AttributesTypeEnum, AttributesAddType
    int gold = 0;
    int awakematerial_1 = 0, awakematerial_2 = 0, awakematerial_3 = 0, awakematerial_4 = 0;
    int awakematerialnum_1 = 0, awakematerialnum_2 = 0, awakematerialnum_3 = 0, awakematerialnum_4 = 0;
};

/// How an awakening material is made of others.
struct HeroAwakeMaterialDataTable {
    int id = 0, type = 0, materialname = 0;
    int compmaterial = 0, compmaterialNum = 0;  ///< what goes in
    int targetmaterial = 0, targetmaterialnum = 0;
    int paynum = 0, groupid = 0;
    int itemid = 0;  ///< the material that this row is about
};

class HeroAwakeDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroAwakeDatas";

    Rows<HeroAwakeDataTable> heroAwakeList{this, "heroAwakeList", &HeroAwakeDataTable::id};
    Rows<HeroAwakeMaterialDataTable> heroAwakeMaterialList{this, "heroAwakeMaterialList", &HeroAwakeMaterialDataTable::id};
    Rows<HeroAwakeContentDataTable> heroAwakeContentList{this, "heroAwakeContentList", &HeroAwakeContentDataTable::id};

    /// The first recipe about a material.
    const HeroAwakeMaterialDataTable* GetHeroAwakeMaterialSynthesisData(int item) const {
        for (const HeroAwakeMaterialDataTable& row : heroAwakeMaterialList)
            if (row.itemid == item) return &row;
        return nullptr;
    }
};

}  // namespace Orvane

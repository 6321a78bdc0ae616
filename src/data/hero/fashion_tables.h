#pragma once

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

/// How a fashion comes to its owner.
enum class HeroFashionGetWayEnum { Normal = 0, ShopBuy = 1, Awake = 2, Other = 3, Activity = 4, Mission = 5 };

/// What a hero can wear. The id is an item's, too.
struct HeroFashionMainTableData final : IItem {
    int id = 0;
    int heroType = 0, herogroupid = 0;
    int fashionSort = 0, spineSort = 0;  ///< the number of the figure's skin in battle, and in windows
    int propertytype_1 = 0, addtype_1 = 0, value_1 = 0, propertytype_2 = 0, addtype_2 = 0;
    int fashionname = 0, des = 0;  ///< text ids
    std::string tag;
    int colorQuality = 0, tagQuality = 0;
    int isAwake = 0;  ///< 1: only the awakened hero can show it
    int timelineChange = 0, heroname = 0;
    std::string icon;
    int prefabname = 0;  ///< the number of the hero's unit in battle
    std::string extraVoice, replaceVoice, replaceSkillIcon, picname;
    int obtin = 0;          ///< a HeroFashionGetWayEnum
    std::string parameter;  ///< what explains that way
    int display = 0;        ///< 1: only its owners see it

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return icon; }
    int GetName() const override { return fashionname; }
    int GetDes() const override { return des; }
    int GetQuality() const override { return colorQuality; }
    int GetMaxValue() const override { return -1; }
};

/// The same fashion as a card, which may come twice.
struct HeroFashionCardTableData {
    int id = 0, heroType = 0, fashiontype = 0, fashiontime = 0, fashionid = 0;
    int icon = 0;                     ///< the number of its picture
    int pagetype = 0;                 ///< text id
    int returnid = 0, returnnum = 0;  ///< what its owner gets for another one
};

class HeroFashionDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroFashionData";

    Rows<HeroFashionMainTableData> HeroFashionMainList{this, "HeroFashionMainList", &HeroFashionMainTableData::id};
    Rows<HeroFashionCardTableData> HeroFashionCardList{this, "HeroFashionCardList", &HeroFashionCardTableData::id};
};

}  // namespace Orvane

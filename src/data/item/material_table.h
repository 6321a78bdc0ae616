#pragma once

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

struct MaterialTableData final : IItem {
    int id = 0;
    int materialName = 0, materialDes = 0;  ///< text ids
    int showname = 0, maxvalue = 0, colorQuality = 0;
    std::vector<int> access;
    int max = 0;
    std::string icon, picture;
    int heroid = 0, equiprandom = 0;

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return icon; }
    int GetName() const override { return materialName; }
    int GetDes() const override { return materialDes; }
    int GetQuality() const override { return colorQuality; }
    int GetStackNum() const override { return colorQuality; }
    std::string GetPieceIcon() const override { return picture; }
    int GetMaxValue() const override { return maxvalue; }
    int HeroId() const override { return heroid; }
};

struct CurrencyTableData final : IItem {
    int id = 0;
    int currencyName = 0, currencyDes = 0;  ///< text ids
    std::string icon;
    int colorQuality = 0;
    std::vector<int> access;
    int max = 0;

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return icon; }
    int GetName() const override { return currencyName; }
    int GetDes() const override { return currencyDes; }
    bool IsCurrent() const override { return true; }
};

/// How a missing material is bought. The id is an item, or an item type for all items of that type.
struct MaterialBuyData {
    int id = 0;
    int buyEntrance = 0;  ///< 2 opens the shop page of shop `param`, others the quick purchase
    int param = 0;
    int entranceConfirm = 0;  ///< not 0: the player confirms first
    int isgoods = 0;          ///< 1: the shop opens on the wanted good
};

class MaterialDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MaterialData";

    Rows<MaterialTableData> materiallist{this, "materiallist", &MaterialTableData::id};
    Rows<CurrencyTableData> currencylist{this, "currencylist", &CurrencyTableData::id};
    Rows<MaterialBuyData> materialBuyList{this, "materialBuyList", &MaterialBuyData::id};
};

}  // namespace Orvane

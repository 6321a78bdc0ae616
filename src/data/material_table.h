/*
 * Holds the rows of materials, of currencies and of the ways to buy a missing material. Materials
 * and currencies answer through one interface, so code that shows an item need not know which
 * table it came from. The data set names its lists for loading, and once they are filled it builds
 * an index by id for each; the getters search these indexes and therefore work only after that
 * step.
 */
#pragma once

#include "data/table.h"

namespace Orvane {

/// What every table row that an item id resolves to can tell.
class IItem {
public:
    virtual int GetItemId() const = 0;
    virtual std::string GetIcon() const = 0;
    virtual int GetName() const = 0;  ///< text id
    virtual int GetDes() const = 0;   ///< text id
    virtual int GetQuality() const = 0;
    virtual int GetStackNum() const = 0;
    virtual std::string GetPieceIcon() const = 0;
    virtual bool IsEquip() const = 0;
    virtual int GetMaxValue() const = 0;
    virtual int HeroId() const = 0;
    virtual bool IsCurrent() const = 0;  ///< a currency

protected:
    // Protected and not virtual: a row cannot be deleted through an IItem pointer. Rows belong to
    // the lists of their data set, and the interface only looks at them.
    ~IItem() = default;
};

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
    // The piece icon comes from the picture column, not from icon.
    std::string GetPieceIcon() const override { return picture; }
    bool IsEquip() const override { return false; }
    // Reads maxvalue; the similar column max is a separate value that the interface does not pass
    // on.
    int GetMaxValue() const override { return maxvalue; }
    int HeroId() const override { return heroid; }
    bool IsCurrent() const override { return false; }
};
// Names every field of the row, so a new column goes both into the struct and in here.
TABLE_FIELDS(MaterialTableData, id, materialName, materialDes, showname, maxvalue, colorQuality, access, max, icon,
             picture, heroid, equiprandom)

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
    int GetQuality() const override { return 0; }
    int GetStackNum() const override { return 0; }
    // Currencies have no picture column, so there is no piece icon to name.
    std::string GetPieceIcon() const override { return {}; }
    bool IsEquip() const override { return false; }
    int GetMaxValue() const override { return 0; }
    // There is no hero column here either; the answer is the same 0 that a material has when its
    // heroid is not set.
    int HeroId() const override { return 0; }
    // Tells currencies from materials without a cast, for code that holds only an IItem.
    bool IsCurrent() const override { return true; }
};
TABLE_FIELDS(CurrencyTableData, id, currencyName, currencyDes, icon, colorQuality, access, max)

/// How a missing material is bought. The id is an item, or an item type for all items of that type.
struct MaterialBuyData {
    int id = 0;
    int buyEntrance = 0;  ///< 2 opens the shop page of shop `param`, others the quick purchase
    int param = 0;
    int entranceConfirm = 0;  ///< not 0: the player confirms first
    int isgoods = 0;          ///< 1: the shop opens on the wanted good
};
TABLE_FIELDS(MaterialBuyData, id, buyEntrance, param, entranceConfirm, isgoods)

class MaterialDataSet final : public CallbackScriptableObject {
public:
    // Ties each vector to the name of its list. A further table needs an entry here, and an index
    // below if it is to be found by id.
    std::vector<TableList> Lists() override {
        return {ListOf("materiallist", materiallist), ListOf("currencylist", currencylist),
                ListOf("materialBuyList", materialBuyList)};
    }
    // Has to run after the lists are filled, since the indexes are built from the rows present at
    // that moment.
    void OnLoadFinished() override {
        materialDict.Build(materiallist, &MaterialTableData::id);
        currencyDict.Build(currencylist, &CurrencyTableData::id);
        materialBuyDict.Build(materialBuyList, &MaterialBuyData::id);
    }

    const MaterialTableData* GetMaterialTableData(int id) const { return materialDict.Find(id); }
    const CurrencyTableData* GetCurrencyTableData(int id) const { return currencyDict.Find(id); }
    // Makes a single lookup with the id it is given. As a row may stand for one item or for a
    // whole item type, a caller that wants both has to ask twice, once with each id.
    const MaterialBuyData* GetMaterialBuyData(int id) const { return materialBuyDict.Find(id); }

    // Open to readers that go through all rows. Rows added after OnLoadFinished would not be found
    // by the getters until the indexes are built again.
    std::vector<MaterialTableData> materiallist;
    std::vector<CurrencyTableData> currencylist;
    std::vector<MaterialBuyData> materialBuyList;

private:
    TableIndex<MaterialTableData> materialDict;
    TableIndex<CurrencyTableData> currencyDict;
    TableIndex<MaterialBuyData> materialBuyDict;
};

}  // namespace Orvane

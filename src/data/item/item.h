#pragma once

#include <string>

namespace Orvane {

/// What every table row that an item id resolves to can tell. A kind of item overrides what it knows.
class IItem {
public:
    virtual int GetItemId() const = 0;
    virtual std::string GetIcon() const { return {}; }
    virtual int GetName() const { return 0; }  ///< text id
    virtual int GetDes() const { return 0; }   ///< text id
    virtual int GetQuality() const { return 0; }
    virtual int GetStackNum() const { return 0; }
    virtual std::string GetPieceIcon() const { return {}; }
    virtual bool IsEquip() const { return false; }
    virtual int GetMaxValue() const { return 0; }
    virtual int HeroId() const { return 0; }
    virtual bool IsCurrent() const { return false; }  ///< a currency

protected:
    ~IItem() = default;
};

}  // namespace Orvane

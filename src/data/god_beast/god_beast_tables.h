#pragma once

#include <array>

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

namespace GameBattleMsg {
class BattleGodBeastInfo;
class GameBattle_InitSkill;
}  // namespace GameBattleMsg

struct GodbeastTableData {
    int id = 0;  ///< its row among the heroes, too
    int energytext = 0;
    std::vector<int> godbeastCore;   ///< its cores, in the order of their places
    std::vector<int> godbeastEquip;  ///< its body, then its three parts
    float zoom = 1;
    std::vector<int> drawingOffset;
    int overturn = 0, levelMax = 0;
    int whetherOpen = 0;       ///< 1: everybody sees it, 0: not even when choosing a team
    std::string unlockprompt;  ///< text key
    int spmax = 0, spinitial = 0, sptext = 0;
    std::vector<int> showSkillID, sprecover;
};

struct GodbeastEquipmentData {
    int id = 0, godbeastEquipName = 0, godbeastEquipDes = 0;
    std::string icon;
    int LocationX = 0, LocationY = 0;
    std::vector<int> Property;  ///< the properties that it raises, the main one first
};

/// What a part costs to reach a level, and what it gives there.
struct GodbeastExpData {
    int id = 0, equipID = 0, Level = 0, goldNum = 0;
    int upMaterial_1 = 0, upMaterialNum_1 = 0, upMaterial_2 = 0, upMaterialNum_2 = 0;
    int upMaterial_3 = 0, upMaterialNum_3 = 0, upMaterial_4 = 0, upMaterialNum_4 = 0;
    int addCoreLv = 0;
    int HP = 0, ATK = 0, SPEED = 0, DEF = 0, CRIRATE = 0, criDamage = 0, exceptionRate = 0, exceptionResist = 0;

    /// By AttributesTypeEnum; the first is nothing.
    std::array<int, 9> AttrList() const { return {0, HP, ATK, SPEED, DEF, CRIRATE, criDamage, exceptionRate, exceptionResist}; }
};

/// How god beasts' materials are made of others.
struct GodbeastMaterialData {
    int id = 0, type = 0, title = 0;
    int materialName = 0, materialDes = 0;  ///< text ids
    std::string icon;
    int compMaterial = 0, compMaterialNum = 0, targetMaterial = 0, targetMaterialNum = 0, payNum = 0;
    int des = 0;  ///< text id of the rule
};

/// The experience that a god beast needs to pass a level.
struct GodbeastExpConfigData {
    int id = 0, expNum = 0;
};

/// The item that stands for a god beast.
struct GodbeastCardData final : IItem {
    int id = 0, godbeastID = 0;
    int des = 0;  ///< text id
    int colorQuality = 0;
    std::vector<int> access;
    int bornLv = 0, bornLvCore_1 = 0, bornLvCore_2 = 0, bornLvCore_3 = 0;
    int bornLvEquip_1 = 0, bornLvEquip_2 = 0, bornLvEquip_3 = 0;

    int GetItemId() const override { return id; }
    std::string GetIcon() const override;
    int GetName() const override { return -1; }
    int GetDes() const override { return des; }
    int GetQuality() const override { return colorQuality; }
    int GetStackNum() const override { return -1; }
    int GetMaxValue() const override { return -1; }
    int HeroId() const override { return -1; }
};

class GodbeastDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GodbeastData";

    Rows<GodbeastTableData> godbeastList{this, "godbeastList", &GodbeastTableData::id};
    Rows<GodbeastEquipmentData> GodbeastEquipmentList{this, "GodbeastEquipmentList", &GodbeastEquipmentData::id};
    Rows<GodbeastMaterialData> GodbeastMaterialList{this, "GodbeastMaterialList", &GodbeastMaterialData::id};
    Rows<GodbeastExpData> GodbeastExpList{this, "GodbeastExpList", &GodbeastExpData::id};
    Rows<GodbeastCardData> GodbeastCardList{this, "GodbeastCardList", &GodbeastCardData::id};
    Rows<GodbeastExpConfigData> GodbeastExpConfigList{this, "GodbeastExpConfigList", &GodbeastExpConfigData::id};

    const GodbeastExpData* GetGodbeastExpData(int part, int level) const { return GodbeastExpList.Find(part * 1000 + level); }
    /// Tells the battle what a god beast brings, with the chosen core, or the first when there is no such core.
    void GetBattleGodbeastData(int id, GameBattleMsg::BattleGodBeastInfo& info, int selectCore) const;
};

struct GodbeastCoreTableData {
    int id = 0, godbeastCoreName = 0, godbeastCoreDes = 0;
    std::string icon;
    int unLockLv = 0, maxLv = 0, coreSkillID = 0;
};

class GodbeastCoreDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GodbeastCoreData";

    Rows<GodbeastCoreTableData> GodbeastCoreList{this, "GodbeastCoreList", &GodbeastCoreTableData::id};

    /// Tells the battle which skill each core gives.
    void GetInitSkillMsg(GameBattleMsg::GameBattle_InitSkill& message) const;
};

}  // namespace Orvane

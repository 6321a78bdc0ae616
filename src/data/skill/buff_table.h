#pragma once

#include "data/table.h"

namespace Orvane {

/// Something that lasts on a unit. Its operations are texts that the battle's rules understand.
struct BuffTableData {
    int id = 0;
    int buffName = 0, buffDes = 0;  ///< text ids
    int effectId = 0;               ///< what is shown on the unit, 0 for nothing
    int fixToward = 0;              ///< that effect doesn't turn with the unit
    int fusionEffect = 0, effectbylayer = 0;
    std::string buffIcon;
    int buffType = 0, elementType = 0, buffLevel = 0;
    int lifeTime = 0;  ///< rounds; 0 without end
    int curRoundDecLife = 0, endless = 0, addOnDead = 0, canDispel = 0, removeDead = 0, removePveBattle = 0;
    int layerMax = 0, maxEvolution = 0;
    int addtype = 0;   ///< layers are shown unless it is 0 or 2
    int buffMark = 0;  ///< good above 0, bad below
    std::string tags, addOps;
    int addPop = 0;  ///< text id, shown over the unit when the buff comes or grows
    std::string removeOps;
    int dispelnotops = 0;
    std::string tickOps_Start, tickOps_End, levelUpOps, levelDownOps, fuseOps;
    int display = 0;  ///< above 0 in the unit's bar, 1 also in the list of its buffs
    std::string Fusion;
    std::string timelinetostand;  ///< the pose in which the unit stands meanwhile
    int musthit = 0;
    int specialposition = 0;  ///< of its effect: 0 on the unit, 1 behind its whole side, 2 in front of it
};

struct BuffTagTableData {
    int id = 0;
    std::string tag;
};

class BuffDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "BuffData";

    Rows<BuffTableData> buffList{this, "buffList", &BuffTableData::id};
    Rows<BuffTagTableData> BuffTagList{this, "BuffTagList"};
};

/// Two buffs that become a third when they meet on a unit.
struct BuffFusionTableData {
    int id = 0;
    int basebuffid = 0, addbuffid = 0, outputbuffid = 0;
    std::string fusioneffect;
};

class BuffFusionDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "BuffFusionData";

    Rows<BuffFusionTableData> BuffFusionList{this, "BuffFusionList", &BuffFusionTableData::id};
};

}  // namespace Orvane

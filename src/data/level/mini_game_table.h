#pragma once

#include "data/constant_table.h"

namespace Orvane {

/// Who may come along a lane.
struct MiniGameEnemyData {
    int id = 0;
    std::string avatarname;  ///< the unit's template
    int avatartype = 0;      ///< a MiniAvatar::Type
    int hp = 0, speed = 0;   ///< units in a second
    int randomrate = 0;      ///< how often, against the others
    int score = 0;           ///< what its end brings
    int costhp = 0;          ///< what the player loses when it gets through
};

/// The numbers of the mini game, and its enemies.
class MiniGameDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MiniGameData";

    void OnLoadFinished() override;
    /// None after a log line that names the constant.
    const ConstantData* GetConstantDataByName(const std::string& name) const;
    int GetIntVal(const std::string& name) const;
    float GetFloatVal(const std::string& name) const;
    std::string GetStrVal(const std::string& name) const;
    /// By chance, each as often as its row says. Once in a while nobody.
    const MiniGameEnemyData* RandomEnemyData() const;

    Rows<ConstantData, std::string> constantDatas{this, "constantDatas", &ConstantData::name};
    Rows<MiniGameEnemyData> enemyDatas{this, "enemyDatas", &MiniGameEnemyData::id};

private:
    int maxRandom = 0;
};

}  // namespace Orvane

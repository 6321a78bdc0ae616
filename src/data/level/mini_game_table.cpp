/*
 * Reads the mini game's named constants as numbers or text and draws enemies by weight.
 * OnLoadFinished has to run before RandomEnemyData, because it sums the weights.
 */
#include "data/level/mini_game_table.h"

#include <unordered_set>

#include "data/table_binding.h"
#include "engine/convert_tool.h"
#include "platform/log.h"
#include "platform/random.h"

namespace Orvane {

TABLE_FIELDS(MiniGameEnemyData, id, avatarname, avatartype, hp, speed, randomrate, score, costhp)
TABLE_SET(MiniGameDataSet)

void MiniGameDataSet::OnLoadFinished() {
    std::unordered_set<std::string_view> seen;
    // A repeated name is only logged; loading goes on.
    for (const ConstantData& row : constantDatas)
        if (!seen.insert(row.name).second) LogSystem::Error("错误：重复的常量值{0}，请检查Excel配置表", row.name);
    // Starts from zero so that loading again doesn't add to the old sum.
    maxRandom = 0;
    for (const MiniGameEnemyData& row : enemyDatas) maxRandom += row.randomrate;
}

const ConstantData* MiniGameDataSet::GetConstantDataByName(const std::string& name) const {
    const ConstantData* row = constantDatas.Find(name);
    if (!row) LogSystem::Error("错误：未知的常量值{0}", name);
    return row;
}

int MiniGameDataSet::GetIntVal(const std::string& name) const {
    const ConstantData* row = GetConstantDataByName(name);
    // An unknown constant counts as 0, after the log line.
    return row ? ConvertTool::ToInt(std::string_view(row->value)) : 0;
}
float MiniGameDataSet::GetFloatVal(const std::string& name) const {
    const ConstantData* row = GetConstantDataByName(name);
    return row ? ConvertTool::ToFloat(row->value) : 0;
}
std::string MiniGameDataSet::GetStrVal(const std::string& name) const {
    const ConstantData* row = GetConstantDataByName(name);
    return row ? row->value : "";
}

const MiniGameEnemyData* MiniGameDataSet::RandomEnemyData() const {
    int point = Random::Int(0, maxRandom + 1);
    for (const MiniGameEnemyData& row : enemyDatas) {
        // With rates 30 and 20, a point of 35 passes the first row, becomes 5 and picks the
        // second; a point of 50 passes both and gives null.
        if (point < row.randomrate) return &row;
        point -= row.randomrate;
    }
    return nullptr;
}

}  // namespace Orvane

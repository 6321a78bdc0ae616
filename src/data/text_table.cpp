#include "data/text_table.h"

#include "engine/game_engine.h"

namespace Orvane {

void DescriptionDataSet::OnLoadFinished() {
    DescriptionDict.Build(DescriptionList, &DescriptionTableData::id);
    clientDescriptDict.Build(clientDescriptionList, &ClientDescriptionData::id);
}

std::string DescriptionDataSet::GetDescription(int id) const {
    const DescriptionTableData* row = GetDescriptionData(id);
    return row ? row->DescriptionText : std::string();
}

std::string DescriptionDataSet::GetClientDescription(const std::string& key) const {
    const ClientDescriptionData* row = clientDescriptDict.Find(key);
    return row ? row->DescriptionText : key;
}

std::string ServerErrorDataSet::GetServerErrorMsg(int code) const {
    const ServerErrorTableData* row = GetServerErrorData(code);
    if (!row) return std::to_string(code);
    // What follows the first underscore is for developers.
    return GameEngine::DebugMode() ? row->ChineseSimplified
                                   : row->ChineseSimplified.substr(0, row->ChineseSimplified.find('_'));
}

}  // namespace Orvane

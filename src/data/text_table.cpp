/*
 * Binds the columns of the text tables to their row types and looks texts up by number or key. The
 * lookups differ in what they give for a missing row: an empty text, the key, the code as digits,
 * or null after a log line.
 */
#include "data/text_table.h"

#include "data/table_binding.h"
#include "engine/game_engine.h"
#include "platform/log.h"

namespace Orvane {

TABLE_FIELDS(DescriptionTableData, id, DescriptionText)
TABLE_FIELDS(ClientDescriptionData, id, DescriptionText)
TABLE_FIELDS(ServerErrorTableData, id, key, ChineseSimplified)
TABLE_FIELDS(MultiLanguageData, multiLanguageID, content)
TABLE_FIELDS(LocalizationData, cn, en, dataid, uiname)
TABLE_SET(DescriptionDataSet)
TABLE_SET(ServerErrorDataSet)

std::string DescriptionDataSet::GetDescription(int id) const {
    const DescriptionTableData* row = GetDescriptionData(id);
    return row ? row->DescriptionText : std::string();
}

std::string DescriptionDataSet::GetClientDescription(const std::string& key) const {
    const ClientDescriptionData* row = clientDescriptionList.Find(key);
    // A missing text shows its key on the screen.
    return row ? row->DescriptionText : key;
}

// A text without an underscore is shown whole, since substr takes npos as up to the end.
std::string ServerErrorDataSet::GetServerErrorMsg(int code) const {
    const ServerErrorTableData* row = GetServerErrorData(code);
    if (!row) return std::to_string(code);
    // What follows the first underscore is for developers.
    return GameEngine::DebugMode() ? row->ChineseSimplified : row->ChineseSimplified.substr(0, row->ChineseSimplified.find('_'));
}

const MultiLanguageData* MultiLanguageDataSet::GetMultiLanguageData(const std::string& id) const {
    const MultiLanguageData* row = languageList.Find(id);
    if (!row) LogSystem::Error("错误：未知的多语言ID（{0}），请查看配置表MultiLanguage.xlsx中是否有相应项", id);
    // Null for an unknown id, so callers have to check.
    return row;
}

}  // namespace Orvane

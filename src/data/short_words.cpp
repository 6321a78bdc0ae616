/*
 * Turns a key into its text for the `showText` hook; without one, nothing happens.
 */
#include "data/short_words.h"

#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"

namespace Orvane {

void ShowWords(const std::string& key) {
    if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString(key));
}

}  // namespace Orvane

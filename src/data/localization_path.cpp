/*
 * Turns the language number from the engine's configuration into a folder name and builds resource
 * paths from it. Lookups go through one small table, where an unlisted language becomes the
 * default one, so callers need no check of their own. The current language is read from the
 * configuration whenever it is needed and is not kept here.
 */
#include "data/localization_path.h"

#include <algorithm>
#include <array>

#include "engine/game_engine.h"
#include "platform/content.h"

namespace Orvane {
namespace {

struct Location {
    LocationType type;
    const char *name, *folder;
};
// The first entry is what Of() falls back to, so China_CN has to stay in front.
constexpr std::array<Location, 3> locations = {{{LocationType::China_CN, "China_CN", "Subdir_CN"},
                                                {LocationType::China_TW, "China_TW", "Subdir_TW"},
                                                {LocationType::Korea, "Korea", "Subdir_KR"}}};

/// A type outside the list counts as the default one.
const Location& Of(LocationType type) {
    auto found = std::ranges::find(locations, type, &Location::type);
    return found == locations.end() ? locations[0] : *found;
}

}  // namespace

// A configured number outside the list, such as 7, comes back as China_CN.
LocationType LocalizationPath::GetLocationType() {
    return Of(static_cast<LocationType>(GameEngine::Config().languageType)).type;
}

std::string LocalizationPath::GetLocalizationSubPath() {
    return GetLocalizationSubPathByType(GetLocationType());
}

std::string LocalizationPath::GetLocalizationSubPathByType(LocationType type) {
    return std::string(Of(type).folder) + "/";
}

std::string LocalizationPath::GetUIResPath(std::string_view packageType, std::string_view packageName) {
    return std::string(packageType) + "/" + GetLocalizationSubPath(packageName);
}

std::string LocalizationPath::GetLocalizationType() {
    return Of(GetLocationType()).name;
}

std::vector<std::string> LocalizationPath::GetAllLocalizationDir() {
    std::vector<std::string> folders;
    for (const Location& location : locations) folders.emplace_back(location.folder);
    return folders;
}

// With China_TW set this leaves Subdir_CN and Subdir_KR.
std::vector<std::string> LocalizationPath::GetOtherLocalizationDir() {
    std::vector<std::string> folders = GetAllLocalizationDir();
    std::erase(folders, Of(GetLocationType()).folder);
    return folders;
}

// For China_TW and "LevelData" it tries GameData/Subdir_TW/LevelData, then
// GameData/Subdir_CN/LevelData; nullopt means that neither could be read.
std::optional<std::string> LocalizationPath::ReadGameData(std::string_view file) {
    ContentSource& content = ContentSource::Current();
    for (LocationType type : {GetLocationType(), LocationType::China_CN})
        if (auto text = content.Read("GameData/" + GetLocalizationSubPathByType(type) + std::string(file))) return text;
    return std::nullopt;
}

}  // namespace Orvane

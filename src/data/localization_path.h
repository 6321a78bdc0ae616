#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Orvane {

enum class LocationType { China_CN = 0, China_TW = 1, Korea = 2 };

/// Where the files of the player's language stand: "GameData/Subdir_TW/LevelData". What a language lacks comes from the
/// default one.
class LocalizationPath {
public:
    static LocationType GetLocationType();
    /// "Subdir_CN/", "Subdir_TW/" or "Subdir_KR/".
    static std::string GetLocalizationSubPath();
    static std::string GetLocalizationSubPath(std::string_view fileName) { return GetLocalizationSubPath() + std::string(fileName); }
    static std::string GetLocalizationSubPathByType(LocationType type);
    static std::string GetUIResPath(std::string_view packageType, std::string_view packageName);
    /// "China_CN", "China_TW" or "Korea".
    static std::string GetLocalizationType();
    static std::vector<std::string> GetAllLocalizationDir();
    static std::vector<std::string> GetOtherLocalizationDir();

    /// A file below "GameData/" in the player's language, or in the default one.
    static std::optional<std::string> ReadGameData(std::string_view file);
};

}  // namespace Orvane

#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Orvane {

std::optional<std::string> ReadFile(const std::filesystem::path& path);

/// Writes whole or not at all: a crash or a full disk leaves the old file as it was.
bool WriteFile(const std::filesystem::path& path, std::string_view bytes);

/// True for a relative path that stays inside its folder ("a/b.txt"); false for "", "/a", "../a", "a/../../b", "a\\b".
bool IsInnerPath(std::string_view path);

/// Where this build stands.
std::filesystem::path BuildFolder();

/// The device's folders. They start in the user's data and cache folders; tests and the practice run set their own.
struct DeviceFolders {
    std::filesystem::path persistent;  ///< saves and downloads
    std::filesystem::path shipped;     ///< came with the installed client, read-only
    std::filesystem::path cache;       ///< may be emptied at any time

    static DeviceFolders& Current();
};

}  // namespace Orvane

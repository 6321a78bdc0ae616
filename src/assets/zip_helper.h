#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Orvane {

/// Packs files and folders into zip archives and unpacks them. Each answers whether it went well.
class ZipHelper {
public:
    /// A folder goes in with its own name on top.
    static bool Zip(const std::filesystem::path& path, const std::filesystem::path& archive, const std::string& password = "");
    static bool ZipFiles(const std::vector<std::filesystem::path>& files, const std::filesystem::path& archive,
                         const std::string& password = "");
    /// Nothing leaves the folder: an archive that wants to is refused.
    static bool UnZip(const std::filesystem::path& archive, const std::filesystem::path& folder, const std::string& password = "");
};

}  // namespace Orvane

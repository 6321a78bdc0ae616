#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Orvane {

struct BundleInfo {
    std::string hash;  ///< of whatever form; files are the same when these are
    uint64_t size = 0;
};

/// Describes one complete set of bundles: a number, then "key|hash|size" a line.
class VersionFile {
public:
    int version = 0;

    struct Entry {
        std::string key;
        BundleInfo info;
    };
    /// In the order in which their keys first came.
    const std::vector<Entry>& Bundles() const { return bundles; }
    const BundleInfo* Find(std::string_view key) const;
    /// A known key keeps its place.
    void AddBundleVerison(const std::string& key, BundleInfo info);
    void Remove(std::string_view key);

    /// False with a text that says why. What stood before the broken line has been read.
    bool Load(std::string_view text, std::string& error);
    std::string Save() const;
    bool ReadFrom(const std::filesystem::path& file, std::string& error);
    bool WriteTo(const std::filesystem::path& file) const;

private:
    std::vector<Entry> bundles;
    std::unordered_map<std::string, size_t> places;
};

}  // namespace Orvane

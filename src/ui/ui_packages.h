#pragma once

#include <string>

namespace Orvane {

/// UI packages by how many need them: the first loads a package, the last lets it go. Paths are a folder and a name,
/// "UIRes/PublicUI"; the player's language may have a variant of its own.
class UIPackages {
public:
    static void Add(const std::string& path);
    static void Remove(const std::string& path);
    static int Count(const std::string& path);
    static void Clear();
    /// One log line a package; those that several windows hold stand out as errors.
    static void DebugPackageCount();
};

}  // namespace Orvane

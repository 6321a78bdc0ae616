#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/content.h"

namespace Orvane {

/// The files that come with the program itself, which it reads before it has any bundle.
class BuiltInContent final : public ContentSource {
public:
    explicit BuiltInContent(ContentSource& all) : all(all) {}
    std::optional<std::string> Read(std::string_view path) override { return Holds(path) ? all.Read(path) : std::nullopt; }
    bool Has(std::string_view path) override { return Holds(path) && all.Has(path); }

private:
    static bool Holds(std::string_view path) {
        return path.starts_with("Data/") || path.starts_with("NoUpdate/") || path.starts_with("Splash/") || path.starts_with("Fonts/");
    }
    ContentSource& all;
};

/// The game's files as players get them: each folder of the content is one bundle ("UIRes/Common" is "uires/common.ab"),
/// downloaded or shipped. What the bundles lack comes from `builtIn`.
class BundleContent final : public ContentSource {
public:
    explicit BundleContent(ContentSource& builtIn);
    ~BundleContent() override;

    /// Reads the list of all bundles. False when there is none or it is broken; then only the built-in files exist.
    bool InitManifest();
    bool Ready() const { return !bundles.empty(); }

    std::optional<std::string> Read(std::string_view path) override;
    bool Has(std::string_view path) override;

    /// Closes the bundle of a folder, unless others need it too.
    void Release(std::string_view folder) override;
    void ReleaseAll() override;
    size_t OpenCount() const { return open.size(); }

private:
    struct Archive;
    struct Known {
        std::vector<std::string> dependencies;
    };
    /// After all that it needs; none when it can't be opened.
    Archive* Open(const std::string& name);
    Archive* For(std::string_view path);

    ContentSource& builtIn;
    std::unordered_map<std::string, Known> bundles;
    std::set<std::string> neededByOthers;
    std::unordered_map<std::string, std::unique_ptr<Archive>> open;
};

}  // namespace Orvane

#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Orvane {

/// Where the game's files come from: plain folders while people work on the content, bundles as players get them.
/// Paths are relative, with "/", and end in the file's own ending ("Res/Common/panel.png").
class ContentSource {
public:
    virtual ~ContentSource() = default;
    virtual std::optional<std::string> Read(std::string_view path) = 0;
    virtual bool Has(std::string_view path) = 0;
    /// Closes what it holds open for a folder's files, or for all. They can be read again.
    virtual void Release(std::string_view folder) { (void)folder; }
    virtual void ReleaseAll() {}

    /// The source in use. Starts as the project's own content folder and what the build made from it.
    static ContentSource& Current();
    static void SetCurrent(ContentSource* source);
};

/// Plain folders, the first that has a file wins.
class FolderContent final : public ContentSource {
public:
    explicit FolderContent(std::vector<std::filesystem::path> roots) : roots(std::move(roots)) {}
    std::optional<std::string> Read(std::string_view path) override;
    bool Has(std::string_view path) override;

private:
    std::filesystem::path Find(std::string_view path) const;
    std::vector<std::filesystem::path> roots;
};

}  // namespace Orvane

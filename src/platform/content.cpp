/*
 * Serves content from plain folders until another source is set. Read and Has both ask Find, so
 * they agree on which folder's file counts.
 */
#include "platform/content.h"

#include "platform/files.h"

namespace Orvane {
namespace {

// Not owned: it must outlive its use here. Null brings back the folders.
ContentSource* current = nullptr;

}  // namespace

ContentSource& ContentSource::Current() {
    static FolderContent folders(
        {std::filesystem::path(ORVANE_SOURCE_DIR) / "content", std::filesystem::path(ORVANE_BUILD_DIR) / "content"});
    return current ? *current : folders;
}

void ContentSource::SetCurrent(ContentSource* source) {
    current = source;
}

std::filesystem::path FolderContent::Find(std::string_view path) const {
    if (!IsInnerPath(path)) return {};
    for (const auto& root : roots) {
        // With an error code the check doesn't throw; a root that fails it is passed over for the
        // next.
        std::error_code ignored;
        auto file = root / path;
        if (std::filesystem::is_regular_file(file, ignored)) return file;
    }
    return {};
}

std::optional<std::string> FolderContent::Read(std::string_view path) {
    auto file = Find(path);
    if (file.empty()) return std::nullopt;
    return ReadFile(file);
}

bool FolderContent::Has(std::string_view path) {
    return !Find(path).empty();
}

}  // namespace Orvane

/*
 * Serves files from a map in memory and makes itself the current content source while it lives, if
 * wished with the former source behind it for paths the map lacks.
 */
#pragma once

#include <map>
#include <string>

#include "platform/content.h"

namespace Orvane {

/// Content that a test makes up.
struct MemoryContent final : ContentSource {
    using Files = std::map<std::string, std::string, std::less<>>;
    Files files;
    ContentSource* behind = nullptr;

    MemoryContent(const MemoryContent&) = delete;
    // The former source is fetched before SetCurrent puts this one in its place; afterwards,
    // `behind` would be this object and Read would call itself.
    explicit MemoryContent(Files files, bool overReal = false)
        : files(std::move(files)), behind(overReal ? &ContentSource::Current() : nullptr) {
        SetCurrent(this);
    }
    ~MemoryContent() override { SetCurrent(behind); }
    std::optional<std::string> Read(std::string_view path) override {
        auto found = files.find(path);
        if (found != files.end()) return found->second;
        return behind ? behind->Read(path) : std::nullopt;
    }
    bool Has(std::string_view path) override { return files.contains(path) || (behind && behind->Has(path)); }
};

}  // namespace Orvane

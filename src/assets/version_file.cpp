/*
 * Keeps a numbered list of bundles and turns it into text and back. Entries stand in a vector that
 * holds their order, and a map leads from each key to its index there, so a change to one must be
 * matched in the other. Load adds its lines through the same method as other callers, so a key
 * that comes twice ends as one entry with the later values.
 */
#include "assets/version_file.h"

#include <fmt/format.h>

#include <charconv>
#include <utility>

#include "platform/files.h"

namespace Orvane {
namespace {

// Surrounding blanks and one leading plus are dropped because from_chars takes neither; what is
// left must be a number to its last character. " +12\r" gives 12. "12x" fails although 12 has been
// written to number by then, which is why Load sets the version back to 0.
template <class Number>
bool Parse(std::string_view text, Number& number) {
    constexpr std::string_view blanks = " \t\r\v\f";
    size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return false;
    text = text.substr(first, text.find_last_not_of(blanks) - first + 1);
    if (text[0] == '+') text.remove_prefix(1);
    auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), number);
    return failed == std::errc() && end == text.data() + text.size();
}

}  // namespace

const BundleInfo* VersionFile::Find(std::string_view key) const {
    auto place = places.find(std::string(key));
    return place == places.end() ? nullptr : &bundles[place->second].info;
}

void VersionFile::AddBundleVerison(const std::string& key, BundleInfo info) {
    auto [place, fresh] = places.emplace(key, bundles.size());
    if (fresh) {
        bundles.push_back({key, std::move(info)});
    } else {
        bundles[place->second].info = std::move(info);
    }
}

void VersionFile::Remove(std::string_view key) {
    std::erase_if(bundles, [&](const Entry& entry) { return entry.key == key; });
    // Entries behind the removed one have moved forward, so all indices are made anew.
    places.clear();
    for (size_t i = 0; i < bundles.size(); ++i) places[bundles[i].key] = i;
}

bool VersionFile::Load(std::string_view text, std::string& error) {
    error.clear();
    bool first = true;
    // With <= an empty text still yields one empty line, which is refused as a number. The empty
    // piece after a final line break is skipped further down.
    for (size_t begin = 0; begin <= text.size();) {
        size_t end = std::min(text.find('\n', begin), text.size());
        std::string_view line = text.substr(begin, end - begin);
        begin = end + 1;
        if (std::exchange(first, false)) {
            if (Parse(line, version)) continue;
            version = 0;
            error = "无效的version号";
            return false;
        }
        if (line.empty()) continue;
        // Without a first bar the search starts at npos and finds nothing; npos + 1 would wrap to
        // 0.
        size_t bar = line.find('|'), second = line.find('|', bar == line.npos ? bar : bar + 1);
        BundleInfo info;
        bool valid = second != line.npos && line.find('|', second + 1) == line.npos && IsInnerPath(line.substr(0, bar)) &&
                     Parse(line.substr(second + 1), info.size);
        if (!valid) {
            error = fmt::format("无效的BundleInfo[{}]", line);
            return false;
        }
        info.hash = line.substr(bar + 1, second - bar - 1);
        AddBundleVerison(std::string(line.substr(0, bar)), std::move(info));
    }
    return true;
}

std::string VersionFile::Save() const {
    std::string text = fmt::format("{}\n", version);
    for (const Entry& entry : bundles) text += fmt::format("{}|{}|{}\n", entry.key, entry.info.hash, entry.info.size);
    return text;
}

bool VersionFile::ReadFrom(const std::filesystem::path& file, std::string& error) {
    auto text = ReadFile(file);
    if (text) return Load(*text, error);
    error = "读取异常" + file.string();
    return false;
}

bool VersionFile::WriteTo(const std::filesystem::path& file) const {
    return WriteFile(file, Save());
}

}  // namespace Orvane

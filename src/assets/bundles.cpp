/*
 * Serves content paths from zip archives, one for each folder, and asks a second source for what
 * they lack. InitManifest has to run first: it fills the table of known bundles, and Open refuses
 * a name that isn't in it. A path goes through For, which turns its folder into a bundle name, to
 * Open, which keeps the archive in `open` until it is released or the list is read anew.
 */
#include "assets/bundles.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "assets/bundle_folders.h"
#include "assets/zip_entry.h"
#include "platform/log.h"

namespace Orvane {

struct BundleContent::Archive {
    zip_t* zip;

    explicit Archive(zip_t* zip) : zip(zip) {}
    Archive(const Archive&) = delete;
    Archive& operator=(const Archive&) = delete;
    // Closes the archive without writing anything, which is enough for one that was opened
    // read-only.
    ~Archive() { zip_discard(zip); }

    std::optional<std::string> Read(const char* name) const {
        // The name is compared byte by byte, with no conversion of its encoding.
        zip_int64_t place = zip_name_locate(zip, name, ZIP_FL_ENC_RAW);
        if (place < 0) return std::nullopt;
        auto bytes = ReadEntry(zip, static_cast<zip_uint64_t>(place));
        if (!bytes) LogSystem::Error("{0} is damaged in its bundle", name);
        return bytes;
    }
};

namespace {

std::string NameOfFolder(std::string_view folder) {
    std::string name(folder);
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    return name + ".ab";
}

zip_t* OpenZip(const std::filesystem::path& file) {
    int failed = 0;
    return zip_open(file.c_str(), ZIP_RDONLY, &failed);
}

}  // namespace

BundleContent::BundleContent(ContentSource& builtIn) : builtIn(builtIn) {}
BundleContent::~BundleContent() = default;

void BundleContent::ReleaseAll() {
    open.clear();
}

bool BundleContent::InitManifest() {
    bundles.clear();
    neededByOthers.clear();
    open.clear();
    // The two lists aren't merged: the first folder that has one decides, downloaded before
    // shipped.
    for (const auto& folder : {BundleFolders::Downloaded(), BundleFolders::Shipped()}) {
        auto text = ReadFile(folder / BundleFolders::manifestName);
        if (!text) continue;
        auto manifest = nlohmann::json::parse(*text, nullptr, false);
        if (!manifest.is_object()) {
            LogSystem::Error("{0} is damaged", (folder / BundleFolders::manifestName).string());
            return false;
        }
        for (auto& [name, needs] : manifest.items()) {
            if (!needs.is_array()) continue;
            for (const auto& need : needs) {
                if (!need.is_string()) continue;
                bundles[name].dependencies.push_back(need);
                neededByOthers.insert(need);
            }
            // Makes an entry for a bundle that needs nothing, too; without it Open wouldn't know
            // the name.
            bundles[name];
        }
        return Ready();
    }
    return false;
}

BundleContent::Archive* BundleContent::Open(const std::string& name) {
    if (auto known = open.find(name); known != open.end()) return known->second.get();
    auto listed = bundles.find(name);
    if (listed == bundles.end() || !IsInnerPath(name)) return nullptr;
    // If a needs b and b needs a, the inner Open("a.ab") finds this empty entry and returns,
    // instead of going round for ever.
    open[name] = nullptr;  // bundles may need each other
    for (const auto& need : listed->second.dependencies) Open(need);
    zip_t* zip = nullptr;
    for (const auto& folder : {BundleFolders::Downloaded(), BundleFolders::Shipped()}) {
        std::error_code ignored;
        // The shipped archive is tried only when the downloaded one is absent or didn't open.
        if (zip || !std::filesystem::exists(folder / name, ignored)) continue;
        zip = OpenZip(folder / name);
        if (!zip) LogSystem::Error("Bundle load error! filename :{0}", (folder / name).string());
    }
    if (zip) return (open[name] = std::make_unique<Archive>(zip)).get();
    LogSystem::Error("Bundle load error! filename :{0} ", name);
    open.erase(name);  // the next load tries again
    return nullptr;
}

// "UIRes/Common/a.png" opens "uires/common.ab"; a path without a folder has no bundle. The pointer
// is good only until that bundle is closed.
BundleContent::Archive* BundleContent::For(std::string_view path) {
    size_t slash = path.rfind('/');
    return slash == path.npos ? nullptr : Open(NameOfFolder(path.substr(0, slash)));
}

std::optional<std::string> BundleContent::Read(std::string_view path) {
    Archive* archive = For(path);
    if (archive)
        if (auto bytes = archive->Read(std::string(path.substr(path.rfind('/') + 1)).c_str())) return bytes;
    return builtIn.Read(path);
}

// Looks only into the archive's directory, so an entry that Read finds damaged still counts as
// there.
bool BundleContent::Has(std::string_view path) {
    Archive* archive = For(path);
    return (archive && zip_name_locate(archive->zip, std::string(path.substr(path.rfind('/') + 1)).c_str(), ZIP_FL_ENC_RAW) >= 0) ||
           builtIn.Has(path);
}

void BundleContent::Release(std::string_view folder) {
    std::string name = NameOfFolder(folder);
    // A bundle that another one lists as its need stays open until ReleaseAll or InitManifest.
    if (!neededByOthers.contains(name)) open.erase(name);
}

}  // namespace Orvane

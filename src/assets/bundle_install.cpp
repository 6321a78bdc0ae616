#include "assets/bundle_install.h"

#include <fcntl.h>
#include <unistd.h>

#include "assets/bundle_folders.h"
#include "assets/checksum.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

/// The version file of the set that is being installed. As long as it exists, that set is what the device has.
fs::path Marker() {
    return BundleFolders::Staging().string() + ".install";
}

fs::path StagingNotes() {
    return BundleFolders::Staging() / BundleFolders::versionFileName;
}

/// Waits until the file would outlive a device that loses its power.
bool IsOnDisk(const fs::path& path) {
    int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    bool written = ::fdatasync(file) == 0;
    ::close(file);
    return written;
}

}  // namespace

std::vector<std::string> MissingBundles(const VersionFile& here, const VersionFile& wanted) {
    std::vector<std::string> missing;
    VersionFile noted;
    std::string error;
    noted.ReadFrom(StagingNotes(), error);
    for (const auto& [key, info] : wanted.Bundles()) {
        const fs::path staged = BundleFolders::Staging() / key;
        std::error_code failed;
        const BundleInfo* own = here.Find(key);
        bool has = own && own->hash == info.hash;
        // A hash that nobody can compute was written down when the file came.
        auto isStaged = [&] {
            if (Checksum::KindOf(info.hash) != Checksum::Unknown) return Checksum::FileMatches(staged, info.hash);
            const BundleInfo* came = noted.Find(key);
            return came && came->hash == info.hash;
        };
        if (!has && fs::file_size(staged, failed) == info.size && isStaged()) continue;
        fs::remove(staged, failed);
        if (!has) missing.push_back(key);
    }
    return missing;
}

void NoteStagedBundles(const VersionFile& wanted, const std::vector<std::string>& keys) {
    VersionFile noted;
    std::string error;
    noted.ReadFrom(StagingNotes(), error);
    bool changed = false;
    for (const std::string& key : keys) {
        const BundleInfo* info = wanted.Find(key);
        if (!info || Checksum::KindOf(info->hash) != Checksum::Unknown) continue;
        noted.AddBundleVerison(key, *info);
        changed = true;
    }
    if (changed) noted.WriteTo(StagingNotes());
}

bool InstallBundles(const VersionFile& version) {
    std::error_code failed;
    for (const auto& [key, info] : version.Bundles()) {
        const fs::path staged = BundleFolders::Staging() / key;
        if (fs::exists(staged, failed) && !IsOnDisk(staged)) return false;
    }
    return version.WriteTo(Marker()) && FinishInstall();
}

bool FinishInstall() {
    const fs::path staging = BundleFolders::Staging(), downloaded = BundleFolders::Downloaded();
    std::error_code failed;
    if (!fs::exists(Marker(), failed)) return !failed;
    VersionFile version;
    std::string error;
    if (!version.ReadFrom(Marker(), error)) {
        DiscardDownloadedBundles();  // nobody knows what has moved, and every start would end here
        return true;
    }
    for (const auto& [key, info] : version.Bundles()) {
        if (!fs::exists(staging / key, failed)) continue;
        fs::create_directories((downloaded / key).parent_path(), failed);
        fs::rename(staging / key, downloaded / key, failed);
        if (failed) return false;
    }
    if (!version.WriteTo(downloaded / BundleFolders::versionFileName)) return false;
    fs::remove(Marker(), failed);
    fs::remove_all(staging, failed);
    return true;
}

void DiscardDownloadedBundles() {
    std::error_code failed;
    fs::remove(Marker(), failed);
    fs::remove_all(BundleFolders::Staging(), failed);
    // As long as the version stands there, the next start goes on with this; left-over bundles would hide the shipped ones.
    const fs::path downloaded = BundleFolders::Downloaded(), version = downloaded / BundleFolders::versionFileName;
    std::vector<fs::path> bundles;
    for (const auto& entry : fs::directory_iterator(downloaded, failed))
        if (entry.path() != version) bundles.push_back(entry.path());
    for (const fs::path& bundle : bundles) {
        fs::remove_all(bundle, failed);
        if (failed) return;
    }
    fs::remove_all(downloaded, failed);
}

}  // namespace Orvane

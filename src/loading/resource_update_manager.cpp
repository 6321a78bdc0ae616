#include "loading/resource_update_manager.h"

#include <fmt/format.h>

#include "assets/bundle_folders.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

/// Stands in the staging folder once all files of an update are there: from then on it is being installed.
constexpr const char* completeName = "complete.txt";

fs::path VersionIn(const fs::path& folder) {
    return folder / BundleFolders::versionFileName;
}

void RemoveFolder(const fs::path& folder) {
    std::error_code ignored;
    fs::remove_all(folder, ignored);
}

/// Throws away what an earlier update has staged and this one doesn't want: it would end up among the new files.
void KeepOnlyWanted(const fs::path& staging, const VersionFile& staged, const VersionFile& wanted) {
    std::error_code ignored;
    std::vector<fs::path> rest;
    for (const auto& entry : fs::recursive_directory_iterator(staging, ignored)) {
        if (!entry.is_regular_file()) continue;
        std::string key = fs::relative(entry.path(), staging).generic_string();
        const BundleInfo *have = staged.Find(key), *want = wanted.Find(key);
        if (key != BundleFolders::versionFileName && !(have && want && have->hash == want->hash)) rest.push_back(entry.path());
    }
    for (const auto& file : rest) fs::remove(file, ignored);
}

/// Moves all files over those of another folder. False when one can't move.
bool MoveOver(const fs::path& from, const fs::path& to) {
    std::error_code failed;
    for (const auto& entry : fs::recursive_directory_iterator(from, failed)) {
        if (!entry.is_regular_file()) continue;
        auto name = fs::relative(entry.path(), from);
        if (name == completeName || name == BundleFolders::versionFileName) continue;
        fs::create_directories((to / name).parent_path(), failed);
        fs::rename(entry.path(), to / name, failed);
        if (failed) return false;
    }
    return !failed;
}

}  // namespace

Routine ResourceUpdateManager::ReaderVeision() {
    Report(Process::ReadVerison);
    if (!FinishInstall()) {
        Report(Process::ReadVerison, "LACK_OF_SPACE", true);
        co_return;
    }
    const fs::path downloaded = BundleFolders::Downloaded(), shippedFolder = BundleFolders::Shipped();
    std::string error;
    std::error_code ignored;
    VersionFile own, shipped;
    if (fs::exists(VersionIn(downloaded), ignored) && !own.ReadFrom(VersionIn(downloaded), error))
        LogSystem::Error("读取{0}失败：{1}", VersionIn(downloaded).string(), error);
    if (auto text = ReadFile(VersionIn(shippedFolder)); text && !shipped.Load(*text, error)) {
        Report(Process::ReadVerison, fmt::format("{}解析失败：{}", VersionIn(shippedFolder).string(), error), true);
        co_return;
    }
    if (shipped.version != 0 && shipped.version >= own.version) {
        if (own.version != 0) {
            RemoveFolder(downloaded);
            RemoveFolder(BundleFolders::Staging());
        }
        localVersion = shipped;
    } else {
        localVersion = own;
        // Files that the set shares with the installed client may have gone with an older one.
        for (const auto& [key, info] : own.Bundles()) {
            const BundleInfo* same = shipped.Find(key);
            if (fs::exists(downloaded / key, ignored) || (same && same->hash == info.hash)) continue;
            localVersion.Remove(key);
            localVersion.version = 0;
        }
    }
    GameEngine& engine = *GameEngine::Instance();
    if (GameEngine::Config().obb && (!fs::exists(downloaded / BundleFolders::videoPath, ignored) || engine.clientData.installObb)) {
        engine.clientData.EnableInstallObb(true);
        co_await CopyVideo(shipped);
        if (engine.clientData.installObb) co_return;
    }
    engine.bundleVersion = localVersion.version;
    Report(Process::CheckNewVersion);
}

Routine ResourceUpdateManager::CopyVideo(VersionFile shipped) {
    std::vector<std::string> movies;
    for (const auto& entry : shipped.Bundles())
        if (entry.key.starts_with(BundleFolders::videoPath)) movies.push_back(entry.key);
    compressedFileCount = static_cast<int>(movies.size());
    uncompressedFileNum = 0;
    Report(Process::UncompressObb);
    for (const std::string& key : movies) {
        auto bytes = ReadFile(BundleFolders::Shipped() / key);
        if (!bytes || !WriteFile(BundleFolders::Downloaded() / key, *bytes)) {
            Report(Process::UncompressObb, bytes ? "LACK_OF_SPACE" : "UNCOMPRESS_FAILED", true);
            co_return;
        }
        ++uncompressedFileNum;
        Report(Process::UncompressObb);
        co_await NextFrame();
    }
    GameEngine::Instance()->clientData.EnableInstallObb(false);
}

void ResourceUpdateManager::SetUrl(std::vector<std::string> servers, int bundleVersion) {
    cdnUrl = std::move(servers);
    serverBundleVersion = bundleVersion;
}

std::vector<std::string> ResourceUpdateManager::Addresses(const std::string& key) const {
    std::vector<std::string> addresses;
    for (const std::string& server : cdnUrl) {
        addresses.push_back(key.starts_with(BundleFolders::videoPath)
                                ? fmt::format("{}/{}", server, key)
                                : fmt::format("{}/{}{}/{}/{}", server, BundleFolders::platformName, serverBundleVersion,
                                              BundleFolders::manifestName, key));
    }
    return addresses;
}

Routine ResourceUpdateManager::CheckVersion() {
    if (localVersion.version >= serverBundleVersion) {
        Report(Process::Finish);
        co_return;
    }
    Report(Process::DownloadNewVersion);
    const fs::path staging = BundleFolders::Staging(), fresh = staging.string() + ".version";
    Downloads download({{Addresses(BundleFolders::versionFileName), fresh, "", 0}});
    Downloads::Progress progress;
    while (!(progress = download.Ask()).ended) co_await NextFrame();
    if (!progress.error.empty()) {
        Report(Process::DownloadNewVersion, fmt::format("{}加载失败", progress.error), true);
        co_return;
    }
    std::string error;
    newVersion = {};
    bool readable = newVersion.ReadFrom(fresh, error);
    std::error_code ignored;
    fs::remove(fresh, ignored);
    if (!readable) {
        Report(Process::DownloadNewVersion, fmt::format("{}解析失败: {}", fresh.string(), error), true);
        co_return;
    }
    Report(Process::CheckNewFile);

    // What an earlier, unfinished update has brought counts, as far as it is still wanted.
    VersionFile staged;
    if (!staged.ReadFrom(VersionIn(staging), error)) staged = {};
    KeepOnlyWanted(staging, staged, newVersion);
    downloadList.clear();
    allSize = downloadSize = downloadSpeed = 0;
    for (const auto& [key, info] : newVersion.Bundles()) {
        auto has = [&](const VersionFile& version) {
            const BundleInfo* known = version.Find(key);
            return known && known->hash == info.hash;
        };
        if (has(localVersion)) continue;
        if (has(staged) && fs::exists(staging / key, ignored)) continue;
        downloadList.push_back(key);
        allSize += info.size;
    }
    if (downloadList.empty()) {
        co_await Install();
    } else {
        Report(Process::ReadyDownload);
    }
}

Routine ResourceUpdateManager::DownloadFile() {
    Report(Process::DownloadNewFile);
    const fs::path staging = BundleFolders::Staging();
    std::vector<Downloads::File> files;
    for (const std::string& key : downloadList) {
        const BundleInfo* info = newVersion.Find(key);
        files.push_back({Addresses(key), staging / key, info->hash, info->size});
    }
    VersionFile staged;
    std::string error;
    if (!staged.ReadFrom(VersionIn(staging), error)) staged = {};
    staged.version = localVersion.version;

    uint64_t before = downloadSize, counted = 0;
    double since = Clock::RealTime();
    std::vector<std::string> left = downloadList;
    Downloads downloads(std::move(files));
    for (;;) {
        Downloads::Progress progress = downloads.Ask();
        for (const std::string& address : progress.retries) LogSystem::Warn("无法连接:{0}", address);
        for (size_t place : progress.finished) {
            staged.AddBundleVerison(downloadList[place], *newVersion.Find(downloadList[place]));
            std::erase(left, downloadList[place]);
        }
        bool full = !progress.finished.empty() && !staged.WriteTo(VersionIn(staging));
        downloadSize = before + progress.received;
        if (double passed = Clock::RealTime() - since; passed > 1 || progress.ended) {
            downloadSpeed = static_cast<uint64_t>(static_cast<double>(progress.received - std::min(counted, progress.received)) / std::max(passed, 0.001));
            counted = progress.received;
            since = Clock::RealTime();
            Report(Process::DownloadNewFile);
        }
        if (full || !progress.error.empty()) {
            downloadList = std::move(left);
            Report(Process::DownloadNewFile, full || progress.noSpace ? "LACK_OF_SPACE" : "文件下载失败" + progress.error, true);
            co_return;
        }
        if (progress.ended) break;
        co_await NextFrame();
    }
    downloadList.clear();
    co_await Install();
}

Routine ResourceUpdateManager::Install() {
    Report(Process::Install);
    co_await NextFrame();
    // From this file on, the new set is what the device has; moving the files can be done again after a crash.
    if (!newVersion.WriteTo(BundleFolders::Staging() / completeName) || !FinishInstall()) {
        Report(Process::Install, "LACK_OF_SPACE", true);
        co_return;
    }
    localVersion = newVersion;
    GameEngine::Instance()->bundleVersion = newVersion.version;
    Report(Process::Finish);
}

bool ResourceUpdateManager::FinishInstall() {
    const fs::path staging = BundleFolders::Staging(), downloaded = BundleFolders::Downloaded();
    std::error_code ignored;
    if (!fs::exists(staging / completeName, ignored)) return true;
    VersionFile version;
    std::string error;
    if (!version.ReadFrom(staging / completeName, error)) {
        RemoveFolder(staging);
        return true;
    }
    if (!MoveOver(staging, downloaded) || !version.WriteTo(VersionIn(downloaded))) return false;
    RemoveFolder(staging);
    return true;
}

}  // namespace Orvane

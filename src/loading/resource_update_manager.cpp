/*
 * Brings the bundles on the device up to the server's version. ReaderVeision settles what is there
 * already, CheckVersion fetches the server's version file and lists what is missing, DownloadFile
 * loads that into the staging folder, and Install puts it in place. SetUrl has to come before
 * CheckVersion, which needs the servers and the version wanted. The steps share localVersion,
 * newVersion and downloadList, and each tells its state through Report; after a failure it reports
 * and returns.
 */
#include "loading/resource_update_manager.h"

#include <fmt/format.h>

#include <future>

#include "assets/bundle_folders.h"
#include "assets/bundle_install.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

fs::path VersionIn(const fs::path& folder) {
    return folder / BundleFolders::versionFileName;
}

void LogRetries(const Downloads::Progress& progress) {
    for (const std::string& address : progress.retries) LogSystem::Warn("无法连接:{0}", address);
}

/// Runs beside the frames, so that the screen doesn't stand still.
template <class F>
auto Beside(F work) {
    // The work runs on another thread, so callers capture copies of the versions and not the
    // members. The future's destructor waits for the work to end.
    return std::async(std::launch::async, std::move(work));
}
template <class T>
auto Done(const std::future<T>& result) {
    // Only a reference is kept, so the future must outlive the wait; the callers hold it as a
    // local of their routine.
    return Until([&result] { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
}

}  // namespace

Routine ResourceUpdateManager::ReaderVeision() {
    Report(Process::ReadVerison);
    // Comes before the version files are read, so that the comparison below sees the folders as
    // FinishInstall leaves them.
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
    // A shipped file that can't be parsed ends the routine, while one that can't be read is passed
    // over and leaves shipped as it began.
    if (auto text = ReadFile(VersionIn(shippedFolder)); text && !shipped.Load(*text, error)) {
        Report(Process::ReadVerison, fmt::format("{}解析失败：{}", VersionIn(shippedFolder).string(), error), true);
        co_return;
    }
    // Equal versions go to the shipped set as well: with 12 shipped and 12 or 10 downloaded, the
    // downloaded bundles are discarded; with 13 downloaded they are used.
    if (shipped.version != 0 && shipped.version >= own.version) {
        if (fs::exists(VersionIn(downloaded), ignored)) DiscardDownloadedBundles();
        localVersion = shipped;
    } else {
        localVersion = own;
        // A file may be damaged, or one that the set shared with the installed client may have gone with an older client.
        for (const auto& [key, info] : own.Bundles()) {
            // For a missing file file_size gives the largest value instead of throwing, so it
            // counts as a wrong size too. Contents aren't compared here. The loop walks own
            // because Remove changes localVersion.
            if (fs::file_size(downloaded / key, ignored) == info.size) continue;
            fs::remove(downloaded / key, ignored);
            const BundleInfo* same = shipped.Find(key);
            if (same && same->hash == info.hash) continue;
            localVersion.Remove(key);
            // With version 0, CheckVersion can't take the set for current against a server version
            // above 0, even if the number was the same before, and the removed bundle is looked
            // for again.
            localVersion.version = 0;
        }
    }
    GameEngine& engine = *GameEngine::Instance();
    if (GameEngine::Config().obb && (!fs::exists(downloaded / BundleFolders::videoPath, ignored) || engine.clientData.installObb)) {
        // Raised before the first copy and lowered by CopyVideo after the last. If it is still up
        // afterwards, the copying failed and has been reported, so the routine ends.
        engine.clientData.EnableInstallObb(true);
        co_await CopyVideo(shipped);
        if (engine.clientData.installObb) co_return;
    }
    engine.bundleVersion = localVersion.version;
    Report(Process::CheckNewVersion);
}

// Takes the version by value because the routine goes on over many frames. One movie is copied in
// each, so the count on the screen can move; a failure leaves the flag raised, and the next run
// copies them all again.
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
    curUrlIndex = 0;
}

// Gives one address for each server in the order of cdnUrl, so curUrlIndex fits both lists. Movies
// lie directly under the server; other files are under a folder that joins platform and version,
// so version 7 ends that folder's name in 7.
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
    const fs::path fresh = VersionIn(DeviceFolders::Current().cache);
    Downloads download({{Addresses(BundleFolders::versionFileName), fresh, "", 0}}, curUrlIndex);
    Downloads::Progress progress;
    while (!(progress = download.Ask()).ended) co_await NextFrame();
    LogRetries(progress);
    // The next download begins with the server that this one ended on.
    curUrlIndex = progress.server;
    if (!progress.error.empty()) {
        Report(Process::DownloadNewVersion, progress.noSpace ? "LACK_OF_SPACE" : fmt::format("{}加载失败", progress.error), true);
        co_return;
    }
    std::string error;
    newVersion = {};
    bool readable = newVersion.ReadFrom(fresh, error);
    std::error_code ignored;
    // Removed whether it could be read or not, so no old version file stays in the cache.
    fs::remove(fresh, ignored);
    if (!readable) {
        Report(Process::DownloadNewVersion, fmt::format("{}解析失败: {}", Addresses(BundleFolders::versionFileName)[curUrlIndex], error), true);
        co_return;
    }
    Report(Process::CheckNewFile);

    auto missing = Beside([here = localVersion, wanted = newVersion] { return MissingBundles(here, wanted); });
    co_await Done(missing);
    downloadList = missing.get();
    allSize = downloadSize = downloadSpeed = 0;
    // Find isn't tested for null: the keys in downloadList must come from newVersion.
    for (const std::string& key : downloadList) allSize += newVersion.Find(key)->size;
    // Even with nothing to load, the new version still has to be installed.
    if (downloadList.empty()) {
        co_await Install();
    } else {
        Report(Process::ReadyDownload);
    }
}

// Loads what downloadList names, so CheckVersion must have filled it. After a failure the list
// holds only the unfinished files, and another call goes on with those.
Routine ResourceUpdateManager::DownloadFile() {
    Report(Process::DownloadNewFile);
    std::vector<Downloads::File> files;
    for (const std::string& key : downloadList) {
        const BundleInfo* info = newVersion.Find(key);
        files.push_back({Addresses(key), BundleFolders::Staging() / key, info->hash, info->size});
    }

    // Bytes from an earlier attempt stay in the total, since Downloads counts from its own start.
    uint64_t before = downloadSize, counted = 0;
    double since = Clock::RealTime();
    std::vector<std::string> left = downloadList;
    Downloads downloads(std::move(files), curUrlIndex);
    for (;;) {
        Downloads::Progress progress = downloads.Ask();
        LogRetries(progress);
        curUrlIndex = progress.server;
        // The places refer to the order in which the files were handed over, which is that of
        // downloadList. That list therefore stays unchanged during the loop, and left is shortened
        // instead.
        for (size_t place : progress.finished) std::erase(left, downloadList[place]);
        downloadSize = before + progress.received;
        if (double passed = Clock::RealTime() - since; passed > 1 || progress.ended) {
            // Bytes since the last measurement by the seconds passed: 3000000 in 1.5 seconds gives
            // 2000000. The min keeps the unsigned difference from wrapping if received falls, and
            // the max avoids dividing by zero when all ends at once.
            downloadSpeed = static_cast<uint64_t>(static_cast<double>(progress.received - std::min(counted, progress.received)) / std::max(passed, 0.001));
            counted = progress.received;
            since = Clock::RealTime();
            Report(Process::DownloadNewFile);
        }
        if (!progress.error.empty()) {
            downloadList = std::move(left);
            Report(Process::DownloadNewFile, progress.noSpace ? "LACK_OF_SPACE" : "文件下载失败" + progress.error, true);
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
    // Gives the screen a frame to show the new state before the work begins.
    co_await NextFrame();
    auto installed = Beside([version = newVersion] { return InstallBundles(version); });
    co_await Done(installed);
    if (!installed.get()) {
        Report(Process::Install, "LACK_OF_SPACE", true);
        co_return;
    }
    // Moved up only after success, so after a failed install CheckVersion still compares with the
    // old version.
    localVersion = newVersion;
    GameEngine::Instance()->bundleVersion = newVersion.version;
    Report(Process::Finish);
}

}  // namespace Orvane

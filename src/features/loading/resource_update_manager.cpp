/*
 * Finds out which set of bundles the device has, compares it with the server's and brings in the
 * difference. ReaderVeision settles localVersion, SetUrl must then name the servers and the wanted
 * number, and CheckVersion fetches the new version file and fills downloadList. If that list is
 * empty it installs directly; otherwise it stops at ReadyDownload until DownloadFile is started,
 * which ends in Install. The routines run on the frames and hand longer file work to Beside.
 * Progress and failures leave through Report, and a routine that reports a failure ends there.
 */
#include "loading/resource_update_manager.h"

#include <fmt/format.h>

#include <future>

#include "assets/bundle_folders.h"
#include "assets/bundle_install.h"
#include "assets/checksum.h"
#include "assets/signature.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

fs::path VersionIn(const fs::path& folder) {
    return folder / BundleFolders::versionFileName;
}

/// `attempt` counts over all files, from 0.
void LogRetries(const Downloads::Progress& progress, int& attempt) {
    for (const std::string& address : progress.retries) {
        LogSystem::Warn("重试次数:{0}", attempt++);
        LogSystem::Warn("无法连接:{0}", address);
    }
}

/// Works on the files beside the frames, one thing after the other: also when the client has started anew meanwhile. Nobody
/// has to wait for the end, but the end of the program. What comes back tells whether it is there.
std::function<bool()> Beside(std::function<void()> work) {
    // Shared by all managers, so a job of a new one waits for what an earlier one left running.
    // Nothing locks it: Beside has to be called from one thread.
    static std::shared_future<void> last;
    last = std::async(std::launch::async, [before = last, work = std::move(work)]() mutable {
               if (before.valid()) before.wait();
               // Lets go of the job before, or each finished job would keep its predecessor, and
               // so the whole chain, in memory.
               before = {};
               work();
           }).share();
    // Waits for no time at all and so only asks, which lets a routine call it each frame.
    return [begun = last] { return begun.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
}

}  // namespace

Routine ResourceUpdateManager::ReaderVeision() {
    Report(Process::ReadVerison);
    // Shared with the job, which may still write its result after the routine has been stopped and
    // its own variables are gone.
    auto finished = std::make_shared<bool>();
    auto ended = Beside([finished] { *finished = FinishInstall(); });
    co_await Until(ended);
    if (!*finished) {
        Report(Process::ReadVerison, "LACK_OF_SPACE", true);
        co_return;
    }
    const fs::path downloaded = BundleFolders::Downloaded(), shippedFolder = BundleFolders::Shipped();
    std::string error;
    std::error_code ignored;
    VersionFile own, shipped;
    // A downloaded version file that can't be read is only logged, as the shipped set can still
    // serve; a broken shipped one ends the routine.
    if (fs::exists(VersionIn(downloaded), ignored) && !own.ReadFrom(VersionIn(downloaded), error))
        LogSystem::Error("读取{0}失败：{1}", VersionIn(downloaded).string(), error);
    if (auto text = ReadFile(VersionIn(shippedFolder)); text && !shipped.Load(*text, error)) {
        Report(Process::ReadVerison, fmt::format("{}解析失败：{}", VersionIn(shippedFolder).string(), error), true);
        co_return;
    }
    // The shipped set wins a tie: with 12 shipped, a downloaded 11 or 12 is discarded and 13 is
    // kept. A shipped version of 0 counts as none.
    if (shipped.version != 0 && shipped.version >= own.version) {
        if (fs::exists(VersionIn(downloaded), ignored)) DiscardDownloadedBundles();
        localVersion = shipped;
        isShipped = true;
    } else {
        localVersion = own;
        // A file may be damaged, or one that the set shared with the installed client may have gone with an older client.
        for (const auto& [key, info] : own.Bundles()) {
            // For a file that isn't there file_size gives the largest possible number, so missing
            // and cut-off files both fail this comparison.
            if (fs::file_size(downloaded / key, ignored) == info.size) continue;
            fs::remove(downloaded / key, ignored);
            const BundleInfo* same = shipped.Find(key);
            // The shipped copy has the same content and can stand in for the lost one.
            if (same && same->hash == info.hash) continue;
            localVersion.Remove(key);
            // 0 never equals a valid server number, so CheckVersion can't finish early and the
            // removed bundle is found missing and fetched again. The loop runs over `own`, so
            // removing from the copy doesn't disturb it.
            localVersion.version = 0;
        }
    }
    GameEngine& engine = *GameEngine::Instance();
    if (GameEngine::Config().obb && (!fs::exists(downloaded / BundleFolders::videoPath, ignored) || engine.clientData.installObb)) {
        // Set before the copying and cleared only after the last file, so a copy that was broken
        // off is repeated at the next start.
        engine.clientData.EnableInstallObb(true);
        co_await CopyVideo(shipped);
        // Still set means that CopyVideo failed and has reported it; going on would open the
        // connection behind the warning.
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
        // One file a frame, so that the count can be seen to move.
        co_await NextFrame();
    }
    GameEngine::Instance()->clientData.EnableInstallObb(false);
}

void ResourceUpdateManager::SetUrl(std::vector<std::string> servers, int bundleVersion) {
    cdnUrl = std::move(servers);
    serverBundleVersion = bundleVersion;
    // Starts with the first server again, as an index into the old list means nothing in the new
    // one.
    curUrlIndex = 0;
}

std::vector<std::string> ResourceUpdateManager::Addresses(const std::string& key) const {
    std::vector<std::string> addresses;
    for (const std::string& server : cdnUrl) {
        // One address for each server, in the order of cdnUrl, so curUrlIndex fits both lists.
        // Videos lie directly under the server; other files lie in a folder named by platform and
        // set number, so a new number changes their addresses.
        addresses.push_back(key.starts_with(BundleFolders::videoPath) ? fmt::format("{}/{}", server, key)
                                                                      : fmt::format("{}/{}{}/{}/{}", server, BundleFolders::PlatformName(),
                                                                                    serverBundleVersion, BundleFolders::manifestName, key));
    }
    return addresses;
}

Routine ResourceUpdateManager::FetchVersion(std::shared_ptr<std::string> failure) {
    const std::string key = GameEngine::Config().updateKey;
    const fs::path fresh = VersionIn(DeviceFolders::Current().cache), signature = fresh.string() + ".sig";
    int attempt = 0;
    // A server whose set nobody has signed is left for the next one, like one that doesn't answer.
    for (size_t server = 0; server < std::max<size_t>(cdnUrl.size(), 1); ++server) {
        std::vector<Downloads::File> files{{Addresses(BundleFolders::versionFileName), fresh, ""}};
        if (!key.empty()) files.push_back({Addresses(BundleFolders::signatureFileName), signature, ""});
        Downloads download(std::move(files), curUrlIndex);
        Downloads::Progress progress;
        while (progress = download.Ask(), LogRetries(progress, attempt), !progress.ended) co_await NextFrame();
        curUrlIndex = progress.server;
        if (!progress.error.empty()) {
            *failure = progress.noSpace ? "LACK_OF_SPACE" : fmt::format("{}加载失败", progress.error);
            co_return;
        }
        // Both files are read into memory before they are removed, and the text whose signature is
        // checked is the same that is loaded below.
        const std::string text = ReadFile(fresh).value_or(""), signedBy = ReadFile(signature).value_or("");
        std::error_code ignored;
        for (const fs::path& file : {fresh, signature}) fs::remove(file, ignored);
        const std::string address = Addresses(BundleFolders::versionFileName)[curUrlIndex];
        if (!key.empty() && !IsSignedBy(key, text, signedBy)) {
            *failure = fmt::format("{}签名无效", address);
            LogSystem::Warn("{0}", *failure);
            // Goes round: with three servers, 2 is followed by 0. If no server passes, the last
            // failure text is what the caller gets.
            curUrlIndex = (curUrlIndex + 1) % cdnUrl.size();
            continue;
        }
        newVersion = {};
        std::string error;
        bool readable = newVersion.Load(text, error);
        // What can't be checked could be anything.
        for (const auto& [bundle, info] : newVersion.Bundles())
            if (!key.empty() && Checksum::KindOf(info.hash) != Checksum::Sha256) readable = false, error = bundle;
        *failure = readable ? "" : fmt::format("{}解析失败: {}", address, error);
        co_return;
    }
}

// For a server number of 18, a shipped 20 stays and the check finishes, while a downloaded 20 is
// replaced by 18.
Routine ResourceUpdateManager::CheckVersion() {
    // A downloaded set with a higher number is no newer one: somebody has lied about it, or the servers have gone back.
    if (serverBundleVersion <= 0 || localVersion.version == serverBundleVersion ||
        (isShipped && localVersion.version > serverBundleVersion)) {
        Report(Process::Finish);
        co_return;
    }
    Report(Process::DownloadNewVersion);
    auto failure = std::make_shared<std::string>();
    co_await FetchVersion(failure);
    if (!failure->empty()) {
        Report(Process::DownloadNewVersion, *failure, true);
        co_return;
    }
    // If the file says 21 and the reply 20, the set is kept as 20. With 21 on the device, the next
    // start would find it unequal to the reply and fetch the version file again.
    newVersion.version = std::min(newVersion.version, serverBundleVersion);
    Report(Process::CheckNewFile);

    auto missing = std::make_shared<std::vector<std::string>>();
    // The job gets copies of both sets, so it needs nothing from this manager while it runs.
    auto compared = Beside([missing, here = localVersion, wanted = newVersion] { *missing = MissingBundles(here, wanted); });
    co_await Until(compared);
    downloadList = std::move(*missing);
    allSize = downloadSize = downloadSpeed = 0;
    for (const std::string& key : downloadList) allSize += newVersion.Find(key)->size;
    // Even with no file to fetch the new set has to be installed, or the device would keep the old
    // version number.
    if (downloadList.empty()) {
        co_await Install();
    } else {
        Report(Process::ReadyDownload);
    }
}

Routine ResourceUpdateManager::DownloadFile() {
    Report(Process::DownloadNewFile);
    std::vector<Downloads::File> files;
    // Keeps the order of downloadList, because the finished places below are looked up in it; the
    // list must not change until the download has ended.
    for (const std::string& key : downloadList) {
        const BundleInfo* info = newVersion.Find(key);
        files.push_back({Addresses(key), BundleFolders::Staging() / key, info->hash, info->size});
    }

    uint64_t left = 0, counted = 0;
    for (const auto& file : files) left += *file.size;
    // What earlier tries have already brought: of 100 bytes with 40 left, this one starts at 60,
    // so the bar doesn't fall back.
    const uint64_t before = allSize - left;
    double since = Clock::RealTime();
    std::vector<std::string> missing = downloadList;
    int attempt = 0;
    Downloads downloads(std::move(files), curUrlIndex);
    for (;;) {
        Downloads::Progress progress = downloads.Ask();
        LogRetries(progress, attempt);
        curUrlIndex = progress.server;
        std::vector<std::string> come;
        for (size_t place : progress.finished) come.push_back(downloadList[place]);
        for (const std::string& key : come) std::erase(missing, key);
        // Done before the error is looked at, so files that finish in the same round as a failure
        // are noted too and not asked for again.
        NoteStagedBundles(newVersion, come);
        downloadSize = before + progress.received;
        if (double passed = Clock::RealTime() - since; passed > 1 || progress.ended) {
            // Bytes since the last measurement over the seconds since then: 3,000,000 in 1.5
            // seconds give 2,000,000. Should the received count fall, the smaller value keeps the
            // unsigned difference at 0; the lower limit on time avoids a division by zero at the
            // end.
            downloadSpeed = static_cast<uint64_t>(static_cast<double>(progress.received - std::min(counted, progress.received)) /
                                                  std::max(passed, 0.001));
            counted = progress.received;
            since = Clock::RealTime();
            Report(Process::DownloadNewFile);
        }
        // After a failure, what is on its way still arrives.
        if (progress.ended && !progress.error.empty()) {
            // Leaves only what is still missing, so starting DownloadFile again carries on from
            // here.
            downloadList = std::move(missing);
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
    co_await NextFrame();
    auto installed = std::make_shared<bool>();
    auto ended = Beside([installed, version = newVersion] { *installed = InstallBundles(version); });
    co_await Until(ended);
    if (!*installed) {
        Report(Process::Install, "LACK_OF_SPACE", true);
        co_return;
    }
    // Changed only after the installation has succeeded; after a failure the manager still
    // describes the old set. Finish comes last, so whoever hears it finds the new number.
    localVersion = newVersion;
    GameEngine::Instance()->bundleVersion = newVersion.version;
    Report(Process::Finish);
}

}  // namespace Orvane

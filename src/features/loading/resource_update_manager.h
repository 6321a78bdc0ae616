#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "assets/downloads.h"
#include "assets/version_file.h"
#include "platform/routine.h"

namespace Orvane {

/// Brings the downloaded bundles up to the version that the login server names. What it downloads waits in a folder of its
/// own until everything is there and checked; then it moves into place. A crash at any point leaves the old set or, after
/// the next start, the new one.
class ResourceUpdateManager {
public:
    enum class Process {
        ReadVerison = 0,
        UncompressObb = 1,
        CheckNewVersion = 2,
        DownloadNewVersion = 3,
        CheckNewFile = 4,
        ReadyDownload = 5,
        DownloadNewFile = 6,
        Install = 7,
        Finish = 8,
    };
    /// The step, a text, and whether the step has failed with that text.
    using ProcessInfo = std::function<void(Process, const std::string& info, bool error)>;

    explicit ResourceUpdateManager(ProcessInfo report) : report(std::move(report)) {}

    /// Which version is here.
    Routine ReaderVeision();
    void SetUrl(std::vector<std::string> servers, int bundleVersion);
    /// What is missing. Ends with ReadyDownload, or with Finish when nothing is.
    Routine CheckVersion();
    /// Once more after a failure: it goes on where it stopped.
    Routine DownloadFile();

    int DataVersion() const { return localVersion.version; }
    uint64_t AllSize() const { return allSize; }
    uint64_t DownloadSize() const { return downloadSize; }
    uint64_t DownloadSpeed() const { return downloadSpeed; }
    int compressedFileCount = 0, uncompressedFileNum = 0;  ///< movies to unpack, and those that are

private:
    /// Fetches the new set's description, and sees to it that nobody else has made it.
    Routine FetchVersion(std::shared_ptr<std::string> failure);
    void Report(Process step, const std::string& info = "", bool error = false) { report(step, info, error); }
    std::vector<std::string> Addresses(const std::string& key) const;
    Routine CopyVideo(VersionFile shipped);
    Routine Install();

    ProcessInfo report;
    std::vector<std::string> cdnUrl;
    int serverBundleVersion = 0;
    bool isShipped = false;  ///< what is here came with the installed client
    size_t curUrlIndex = 0;  ///< the server in use, until it fails
    VersionFile localVersion, newVersion;
    std::vector<std::string> downloadList;
    uint64_t allSize = 0, downloadSize = 0, downloadSpeed = 0;
};

}  // namespace Orvane

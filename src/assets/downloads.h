#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace Orvane {

/// Files that come over HTTP, several at a time, straight to disk, on a thread of their own. Each address of a file is tried
/// in turn; a file that isn't what was promised counts as a failure of that address.
class Downloads {
public:
    struct File {
        std::vector<std::string> urls;
        std::filesystem::path target;
        std::string sha256;  ///< checked unless empty
        uint64_t size = 0;   ///< checked together with the hash
    };
    struct Progress {
        uint64_t received = 0;         ///< bytes of all files, without those that were thrown away
        std::vector<size_t> finished;  ///< since the last question, as places in the list
        std::vector<std::string> retries;  ///< addresses that failed, since the last question
        bool ended = false;
        std::string error;             ///< why it ended before all were there
        bool noSpace = false;          ///< because the disk is full
    };

    explicit Downloads(std::vector<File> files);
    /// Stops what still runs. Finished files stay.
    ~Downloads();

    Progress Ask();

private:
    struct Work;
    std::unique_ptr<Work> work;
};

}  // namespace Orvane

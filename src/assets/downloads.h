#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Orvane {

/// Files that come over HTTP, several at a time, straight to disk, on threads of their own. A server that fails, or sends
/// something else than was promised, is left for the next one; each is asked once for a file.
class Downloads {
public:
    static constexpr uint64_t mostBytes = 32 << 20;

    struct File {
        std::vector<std::string> urls;  ///< on each server, always in the same order
        std::filesystem::path target;
        std::string hash;                             ///< checked if its form is known
        std::optional<uint64_t> size = std::nullopt;  ///< checked; without one it may have `mostBytes`
    };
    struct Progress {
        uint64_t received = 0;             ///< bytes of all files, without those that were thrown away
        std::vector<size_t> finished;      ///< since the last question, as places in the list
        std::vector<std::string> retries;  ///< addresses that failed, since the last question
        size_t server = 0;                 ///< the one in use, as a place among the addresses
        bool ended = false;
        std::string error;     ///< why it ended before all were there
        bool noSpace = false;  ///< because the disk is full
    };

    /// Begins with this server.
    explicit Downloads(std::vector<File> files, size_t server = 0);
    /// Stops what still runs, without waiting for the net. Finished files stay.
    ~Downloads();

    Progress Ask();

private:
    struct Work;
    std::unique_ptr<Work> work;
};

}  // namespace Orvane

/*
 * Reads and replaces whole files, checks relative paths and works out the device's folders.
 * WriteFile fills a new file beside the goal, flushes it to the disk and only then renames it over
 * the goal. Failures come back as nullopt or false, without a log line.
 */
#include "platform/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace Orvane {
namespace {

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        // May take fewer bytes than it was given: if 4 of 10 are written, the next round offers
        // the other 6.
        ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0) return false;
        bytes.remove_prefix(static_cast<size_t>(written));
    }
    return ::fsync(file) == 0;
}

// An empty variable counts as unset. With HOME at /home/me and a fallback of .cache this gives
// /home/me/.cache/orvane.
std::filesystem::path UserFolder(const char* variable, const char* fallback) {
    if (const char* set = std::getenv(variable); set && *set) return std::filesystem::path(set) / "orvane";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / fallback / "orvane";
}

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary | std::ios::ate);
    if (!in) return std::nullopt;
    std::string bytes(static_cast<size_t>(std::max<std::streamoff>(in.tellg(), 0)), '\0');
    in.seekg(0);
    in.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!in) return std::nullopt;
    return bytes;
}

bool WriteFile(const std::filesystem::path& path, std::string_view bytes) {
    std::error_code failed;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), failed);
    auto fresh = path;
    fresh += "." + std::to_string(::getpid()) + ".new";  // another game may write the same file
    int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    bool whole = WriteAll(file, bytes);
    // Closes in either case, as it stands before the &&; a failed close also counts as a failed
    // write.
    whole = ::close(file) == 0 && whole;
    if (whole) std::filesystem::rename(fresh, path, failed);
    if (whole && !failed) return true;
    std::filesystem::remove(fresh, failed);
    return false;
}

bool IsInnerPath(std::string_view path) {
    if (path.empty() || path.front() == '/' || path.find('\\') != path.npos || path.find('\0') != path.npos) return false;
    // Compares whole components, so "a..b" passes, while "a/.." is refused although it leads
    // nowhere outside.
    for (const auto& part : std::filesystem::path(path))
        if (part == "..") return false;
    return true;
}

std::filesystem::path BuildFolder() {
    return ORVANE_BUILD_DIR;
}

DeviceFolders& DeviceFolders::Current() {
    static DeviceFolders folders{UserFolder("XDG_DATA_HOME", ".local/share"), std::filesystem::path(ORVANE_BUILD_DIR) / "shipped",
                                 UserFolder("XDG_CACHE_HOME", ".cache")};
    return folders;
}

}  // namespace Orvane

/*
 * Builds and unpacks archives with libzip. The packing methods hand a filling function to Write,
 * which opens the archive, lets it be filled and closes it. libzip reads the added files only on
 * closing, so they must stay in place until then, and the result of closing counts as much as that
 * of adding. UnZip takes entry by entry and stops at the first that fails; files written before
 * that stay.
 */
#include "assets/zip_helper.h"

#include <algorithm>
#include <ctime>

#include "assets/zip_entry.h"
#include "platform/files.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

/// Every entry carries the same date, so that the same files give the same archive.
time_t EntryTime() {
    tm date{};
    // Years count from 1900 and months from 0, so 116, 0 and 1 make 1 January 2016, at midnight
    // local time.
    date.tm_year = 116;
    date.tm_mday = 1;
    return mktime(&date);
}

bool Add(zip_t* zip, const fs::path& file, const std::string& name, const std::string& password) {
    zip_source_t* source = zip_source_file(zip, file.c_str(), 0, -1);
    if (!source) return false;
    // A name that is already in the archive is replaced: of a/x and b/x given to ZipFiles, which
    // uses bare file names, only the later stays.
    zip_int64_t added = zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE);
    if (added < 0) {
        // The archive owns the source once it has been added; only after a failure must it be
        // freed here.
        zip_source_free(source);
        return false;
    }
    auto place = static_cast<zip_uint64_t>(added);
    zip_file_set_mtime(zip, place, EntryTime(), 0);
    zip_set_file_compression(zip, place, ZIP_CM_STORE, 0);
    return password.empty() || zip_file_set_encryption(zip, place, ZIP_EM_AES_256, password.c_str()) == 0;
}

bool AddFolder(zip_t* zip, const fs::path& folder, const std::string& name, const std::string& password) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && !entry.path().native().ends_with(".manifest")) files.push_back(entry.path());
    // The order in which a directory is walked is unspecified. Sorting keeps the order of the
    // entries the same each time.
    std::ranges::sort(files);
    bool whole = true;
    // Add stands before the && so that the other files still go in after one has failed.
    for (const auto& file : files) whole = Add(zip, file, name + "/" + fs::relative(file, folder).generic_string(), password) && whole;
    return whole;
}

template <class Fill>
bool Write(const fs::path& archive, Fill fill) {
    int failed = 0;
    zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &failed);
    if (!zip) return false;
    bool whole = fill(zip);
    if (zip_close(zip) == 0) return whole;
    // A failed zip_close leaves the archive open, and this frees it.
    zip_discard(zip);
    return false;
}

}  // namespace

bool ZipHelper::Zip(const fs::path& path, const fs::path& archive, const std::string& password) {
    std::error_code ignored;
    if (fs::is_regular_file(path, ignored)) return ZipFiles({path}, archive, password);
    if (!fs::is_directory(path, ignored)) return false;
    // The added empty part makes the path end in a separator, so parent_path is the folder itself:
    // "data/x" and "data/x/" both give "x".
    return Write(archive, [&](zip_t* zip) { return AddFolder(zip, path, fs::absolute(path / "").parent_path().filename(), password); });
}

bool ZipHelper::ZipFiles(const std::vector<fs::path>& files, const fs::path& archive, const std::string& password) {
    return Write(archive, [&](zip_t* zip) {
        return std::ranges::all_of(files, [&](const auto& file) {
            std::error_code ignored;
            return fs::is_regular_file(file, ignored) && Add(zip, file, file.filename(), password);
        });
    });
}

bool ZipHelper::UnZip(const fs::path& archive, const fs::path& folder, const std::string& password) {
    int failed = 0;
    zip_t* zip = zip_open(archive.c_str(), ZIP_RDONLY, &failed);
    if (!zip) return false;
    if (!password.empty()) zip_set_default_password(zip, password.c_str());
    bool whole = true;
    for (zip_int64_t i = 0; whole && i < zip_get_num_entries(zip, 0); ++i) {
        auto place = static_cast<zip_uint64_t>(i);
        const char* known = zip_get_name(zip, place, 0);
        std::string name = known ? known : "";
        // Done before the checks, so that a folder entry ending in a backslash is skipped too and
        // IsInnerPath judges the very name that is written.
        std::ranges::replace(name, '\\', '/');
        if (name.empty() || name.ends_with('/')) continue;
        auto bytes = IsInnerPath(name) ? ReadEntry(zip, place) : std::nullopt;
        whole = bytes && WriteFile(folder / name, *bytes);
    }
    zip_discard(zip);
    return whole;
}

}  // namespace Orvane

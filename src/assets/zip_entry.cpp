#include "assets/zip_entry.h"

#include <algorithm>

namespace Orvane {

std::optional<std::string> ReadEntry(zip_t* zip, zip_uint64_t place) {
    // A damaged archive may promise any size; memory beyond this follows what really comes.
    constexpr zip_uint64_t firstPiece = 32 << 20;
    zip_stat_t about;
    if (zip_stat_index(zip, place, 0, &about) != 0) return std::nullopt;
    zip_file_t* file = zip_fopen_index(zip, place, 0);
    if (!file) return std::nullopt;
    std::string bytes;
    bool whole = true;
    while (whole && bytes.size() < about.size) {
        size_t done = bytes.size(), piece = std::min(about.size - done, std::max<zip_uint64_t>(done, firstPiece));
        bytes.resize(done + piece);
        whole = zip_fread(file, bytes.data() + done, piece) == static_cast<zip_int64_t>(piece);
    }
    // The checksum is compared at the end of the file, which only a further read meets.
    char beyond = 0;
    whole = whole && zip_fread(file, &beyond, 1) == 0;
    whole = zip_fclose(file) == 0 && whole;
    if (!whole) return std::nullopt;
    return bytes;
}

}  // namespace Orvane

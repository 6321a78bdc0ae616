#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace Orvane {

/// A second of red, then a second of blue, with a tone.
inline bool MakeMovie(const std::filesystem::path& file) {
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    std::string command =
        "ffmpeg -loglevel error -y -f lavfi -i color=red:size=64x36:rate=10:duration=1 -f lavfi -i "
        "color=blue:size=64x36:rate=10:duration=1 -f lavfi -i sine=440:duration=2 -filter_complex "
        "'[0][1]concat=n=2[v]' -map '[v]' -map 2 -c:v mpeg4 -c:a libvorbis -f matroska " +
        file.string();
    return std::system(command.c_str()) == 0;
}

}  // namespace Orvane

#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/clip.h"
#include "platform/ref.h"

namespace Orvane {

/// What a director plays: tracks of clips. All of it may be read and changed without playing; a running play keeps what
/// it began with.
class Sequence final : public RefCounted {
public:
    struct Track {
        std::string name;
        std::vector<std::unique_ptr<Clip>> clips;
    };

    /// None, with a log line, when the text is damaged. Clips of unknown kinds are left out.
    static Ref<Sequence> FromText(std::string name, std::string_view text);
    /// The content file "<path>.json", read at every call; none when there is none.
    static Ref<Sequence> Load(const std::string& path);

    std::string name;
    double length = 0;  ///< seconds; 0 is the end of the last clip
    std::vector<Track> tracks;

    double Length() const;
    Track* Find(std::string_view track);
};

}  // namespace Orvane

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/sound.h"
#include "platform/texture.h"

namespace Orvane {

/// Loads the game's assets by what they are and how they are called. A missing one is none.
class ResourceLoader {
public:
    /// Kept until released.
    static Ref<AudioClip> GetAudio(const std::string& name) { return Sound("Audio/" + name); }
    static Ref<AudioClip> GetBGM(const std::string& name) { return Sound("BGM/" + name); }
    /// Read anew each time: whoever shows it keeps it.
    static Ref<Texture> GetLargeImage(const std::string& name);
    static std::optional<std::string> GetScript(const std::string& module);

    /// Lets go of the sounds that nobody holds any more, but for music. True when there were some.
    static bool ReleaseAudio(const std::vector<Ref<AudioClip>>& inUse);
    static void ClearAll();

private:
    static Ref<AudioClip> Sound(const std::string& path);
};

}  // namespace Orvane

#pragma once

#include <map>
#include <string>

#include "platform/texture.h"

namespace Orvane {

/// Keeps the large pictures that screens show (backgrounds, portraits, maps) until a screen lets its group go and nobody shows
/// them any more: a page that comes back finds its own.
class UITextureManager {
public:
    static constexpr const char *HeroPath = "Hero/", *SecretAreaPath = "SecretArea/", *SecretAreaRoadPath = "SecretAreaRoad/",
                                *StoryPath = "Story/", *StoryCover = "StoryCover/", *Loading = "Loading/",
                                *ChallengePath = "ChallengeBoss/", *Guide = "Guide/", *SearchGods = "SearchGods/",
                                *HeroPhotoBackground = "HeroPhotoBackground/", *InfiniteTower = "InfiniteTower/", *PVP = "PVP/";

    static UITextureManager& Instance();

    /// None when there is no such picture.
    Ref<Texture> GetTexture(const std::string& path);
    Ref<Texture> GetTexture(const std::string& prefix, const std::string& name) { return GetTexture(prefix + name); }
    /// The one of the player's language, or the common one.
    Ref<Texture> GetLocalizationTexture(const std::string& prefix, const std::string& name);

    /// Lets go of all whose path begins like this.
    void UnloadPath(const std::string& prefix);
    void UnloadAll() { UnloadPath(""); }
    /// All but the one that was asked for last. True when there were some.
    bool FreeMemory();

private:
    bool Release(const std::string& prefix);

    std::map<std::string, Ref<Texture>> dictTexture;
    std::map<std::string, WeakRef<Texture>> released;  ///< not kept here any more
    std::string lastTex;
};

}  // namespace Orvane

#pragma once

#include <map>
#include <string>

#include "platform/texture.h"

namespace Orvane {

/// Keeps the large pictures that screens show (backgrounds, portraits, maps) until a screen lets its group go.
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

    /// Lets go of all whose path begins like this. What still shows them draws nothing.
    void UnloadPath(const std::string& prefix);
    void UnloadAll() { UnloadPath(""); }
    /// All but the one that was asked for last. True when there were some.
    bool FreeMemory();

private:
    std::map<std::string, Ref<Texture>> dictTexture;
    std::string lastTex;
};

}  // namespace Orvane

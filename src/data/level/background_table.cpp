#include "data/level/background_table.h"

#include <algorithm>

namespace Orvane {

const SpriteData* GameAtlasData::GetSprite(std::string_view name) const {
    auto found = std::ranges::find(spriteData, name, &SpriteData::spriteName);
    return found == spriteData.end() ? nullptr : &*found;
}

const SpriteData* TextureAtlasData::GetSprite(const std::string& atlasName, const std::string& spriteName) const {
    for (const char* variant : {"_x", ""})
        if (const GameAtlasData* atlas = atlasData.Find(atlasName + variant))
            if (const SpriteData* sprite = atlas->GetSprite(spriteName + variant)) return sprite;
    return nullptr;
}

}  // namespace Orvane

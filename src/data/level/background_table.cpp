/*
 * Binds the tables of scene backgrounds and texture atlases, and finds a sprite by the names of
 * its atlas and itself.
 */
#include "data/level/background_table.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(SceneSprite, position, rotation, scale, loop, startLoopX, endLoopX, loopSpacing, atlasName, spriteName, orderInLayer)
TABLE_FIELDS(ScenePrefab, position, rotation, scale, loop, startLoopX, endLoopX, loopSpacing, prefabName, objectWidth, isProEffect,
             ObjLayer)
TABLE_FIELDS(SceneLayer, sceneSprite, scenePrefab)
TABLE_FIELDS(BackGroundData, backGroundID, layer, backGoroundMoveSpeed, sceneSize, orthographicSize, backgroundColor, leftCenter,
             rightCenter, midCenter)
TABLE_FIELDS(SpriteData, spriteName, rect, pivot, pixelsPerUnit, shearX, shearY)
TABLE_FIELDS(GameAtlasData, atlasName, spriteData)
TABLE_SET(GameBackGroundData)
TABLE_SET(TextureAtlasData)

const SpriteData* GameAtlasData::GetSprite(std::string_view name) const {
    // Takes the first sprite of that name; the pointer is into spriteData and lasts only while
    // that vector is unchanged.
    auto found = std::ranges::find(spriteData, name, &SpriteData::spriteName);
    return found == spriteData.end() ? nullptr : &*found;
}

const SpriteData* TextureAtlasData::GetSprite(const std::string& atlasName, const std::string& spriteName) const {
    // The suffix goes on both names: "a" and "b" are tried as "a_x" with "b_x", then plain. An
    // "_x" atlas that lacks the sprite also falls through to the plain pair.
    for (const char* variant : {"_x", ""})
        if (const GameAtlasData* atlas = atlasData.Find(atlasName + variant))
            if (const SpriteData* sprite = atlas->GetSprite(spriteName + variant)) return sprite;
    return nullptr;
}

}  // namespace Orvane

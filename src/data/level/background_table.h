#pragma once

#include "data/table.h"

namespace Orvane {

/// Something placed in a layer of a scene. Places and scales have three numbers, turns are in degrees.
struct SceneItem {
    std::vector<float> position, rotation, scale;
    bool loop = false;   ///< repeats along x to fill the view
    int startLoopX = 0;  ///< above 0: nothing to the left of it
    int endLoopX = 0;    ///< above 0: nothing to the right of it
    int loopSpacing = 0;
};

/// A piece of a background picture.
struct SceneSprite : SceneItem {
    std::string atlasName, spriteName;
    int orderInLayer = 0;
};

/// A scene effect: lights, birds, falling leaves.
struct ScenePrefab : SceneItem {
    std::string prefabName;
    int objectWidth = 0;       ///< of one repetition
    bool isProEffect = false;  ///< only on devices that can afford it
    int ObjLayer = 0;          ///< its draw order; 0 leaves the template's
};

struct SceneLayer {
    std::vector<SceneSprite> sceneSprite;
    std::vector<ScenePrefab> scenePrefab;
};

/// The scene behind a battle: up to nine layers from far to near, each with its own share of the camera's movement.
struct BackGroundData {
    int backGroundID = 0;  ///< above 900000 for players against players
    std::vector<SceneLayer> layer;
    std::vector<float> backGoroundMoveSpeed;
    std::vector<float> sceneSize = {1024, 578};
    int orthographicSize = 288;  ///< half of the view's height
    std::string backgroundColor;
    std::vector<float> leftCenter, rightCenter, midCenter;  ///< of the two sides and of the field
};

class GameBackGroundData final : public TableSet {
public:
    static constexpr std::string_view file = "BackGroundData";

    Rows<BackGroundData> backGroundData{this, "backGroundData", &BackGroundData::backGroundID};
};

/// A piece cut out of a background picture, in pixels from its upper left corner.
struct SpriteData {
    std::string spriteName;
    std::vector<float> rect;   ///< x, y, width, height
    std::vector<float> pivot;  ///< as shares of width and height, from the lower left corner
    int pixelsPerUnit = 1;
    float shearX = 0, shearY = 0;
};

struct GameAtlasData {
    std::string atlasName;
    std::vector<SpriteData> spriteData;

    const SpriteData* GetSprite(std::string_view name) const;
};

class TextureAtlasData final : public TableSet {
public:
    static constexpr std::string_view file = "AtlasData";

    /// A variant "NAME_x" of both picture and piece takes precedence.
    const SpriteData* GetSprite(const std::string& atlasName, const std::string& spriteName) const;

    Rows<GameAtlasData, std::string> atlasData{this, "atlasData", &GameAtlasData::atlasName};
};

}  // namespace Orvane

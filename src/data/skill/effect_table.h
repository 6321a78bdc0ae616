#pragma once

#include "data/table.h"

namespace Orvane {

/// A projectile, or a blast that a skill puts on a place.
struct BulletTableData {
    int id = 0;
    std::string prefabType;  ///< "bomb", "midbomb", "fixedpoint", "OnlyRotate"; anything else flies to its target
    std::string prefabName;
    bool NeedTarget = false;
    bool CreateOnTarget = false;
    int speed = 0;  ///< units a second
    float shakeX = 0, shakeY = 0, shakeTime = 0, timeScaleVal = 0, timeScaleTime = 0;
    bool needHitPause = false;
    float hitPauseTime = 0;
    int hitTimes = 0;  ///< how many of the skill's blows one bullet serves
};

class BulletDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "BulletData";

    Rows<BulletTableData> bulletList{this, "bulletList", &BulletTableData::id};
};

/// Camera, flash and time effects by number, for content that names them so.
struct EffectData {
    int effectID = 0;
    int fileType = 0;  ///< 1 template, 2 animation, 3 script
    std::string path, scriptName;
    float lifeTime = 0;
    int posEnum = 0;  ///< 1 head, 2 body, 3 foot
    bool isFollowAvatar = false, isFlipWithAvatar = false;
    std::vector<float> shakePos;
    float timeScaleVal = 0;
    std::string flashEndColor;
    int flashCount = 0;
    int blurPos = 0;  ///< 0 the acting unit, 1 the middle of the screen
    float blurValue = 0, changeBlurTime = 0, blurLastTime = 0;
    float cameraSize = 0, changeSizeTime = 0, changeSizeLastTime = 0;
    float blackValue = 0, blackTime = 0, blackLastTime = 0;
};

class EffectDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "EffectData";

    Rows<EffectData> effectList{this, "effectList", &EffectData::effectID};
};

}  // namespace Orvane

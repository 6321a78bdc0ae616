/*
 * Ties the rows of bullets and of numbered screen effects to their columns.
 */
#include "data/skill/effect_table.h"

#include "data/table_binding.h"

namespace Orvane {

// The lists follow their structs member by member; a renamed member must change in both.
// `EffectData` has `effectID` as its key instead of `id`.
TABLE_FIELDS(BulletTableData, id, prefabType, prefabName, NeedTarget, CreateOnTarget, speed, shakeX, shakeY, shakeTime, timeScaleVal,
             timeScaleTime, needHitPause, hitPauseTime, hitTimes)
TABLE_FIELDS(EffectData, effectID, fileType, path, scriptName, lifeTime, posEnum, isFollowAvatar, isFlipWithAvatar, shakePos, timeScaleVal,
             flashEndColor, flashCount, blurPos, blurValue, changeBlurTime, blurLastTime, cameraSize, changeSizeTime, changeSizeLastTime,
             blackValue, blackTime, blackLastTime)
TABLE_SET(BulletDataSet)
TABLE_SET(EffectDataSet)

}  // namespace Orvane

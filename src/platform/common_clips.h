#pragma once

#include <string>

#include "platform/clip.h"
#include "platform/figure.h"
#include "platform/ref.h"
#include "platform/scene_object.h"

namespace Orvane {

/// Moves a figure through one of its animations, once over the clip's length.
class PlaySpineAnim final : public ClipKind<PlaySpineAnim> {
public:
    std::string animName;
    bool isAvatar = true;           ///< the figure of the unit that plays the sequence
    std::string skeletonAnimation;  ///< else the one behind this key of the director
    int mixPose = 1, mixDirecton = 1;
    FIELDS(animName, isAvatar, skeletonAnimation, mixPose, mixDirecton)

    void OnBuild(SceneObject& owner) override;
    void OnSequenceStart() override;
    void OnStart() override { OnFrame(); }
    void OnFrame() override;

private:
    Ref<Figure> figure;
    float length = 0;
};

/// An object that is there as long as the clip plays.
class CreateObjPlayable final : public ClipKind<CreateObjPlayable> {
public:
    std::string objPrefeb;  ///< the director's key of the template, or its path in the content
    FIELDS(objPrefeb)

    void OnStart() override;
    void OnStop() override;

private:
    Ref<SceneObject> made;
};

/// Switches on an object below the one that plays the sequence, for the clip's length.
class ActivateChild final : public ClipKind<ActivateChild> {
public:
    std::string child;
    FIELDS(child)

    void OnStart() override { Switch(true); }
    void OnStop() override { Switch(false); }

private:
    void Switch(bool on);
};

/// Shows the unit's figure mirrored while it plays.
class FlipSkeleton final : public ClipKind<FlipSkeleton> {
public:
    bool flipX = false, flipY = false;
    FIELDS(flipX, flipY)

    void OnBuild(SceneObject& owner) override;
    void OnStart() override;
    void OnStop() override;

private:
    Ref<Figure> figure;
};

/// Makes the kinds of the platform known to templates and sequences.
void RegisterSceneKinds();

}  // namespace Orvane

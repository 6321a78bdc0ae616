#pragma once

#include <vector>

#include "platform/behaviour.h"
#include "platform/camera.h"
#include "platform/scene_object.h"
#include "platform/tween.h"

namespace Orvane {

/// Leads the main camera through a battle: it looks at a target, which stands at home, in a place, or goes with a unit.
class CameraZ final : public Behaviour {
public:
    static constexpr int lateOrder = 15;  ///< once units stand where they will be drawn
    static constexpr Vec3 defaultPos{Camera::designSize.x / 2, Camera::designSize.y / 2, 0};

    /// On the main camera; none without one.
    static CameraZ* Main();
    /// Degrees from top to bottom that show the whole field: more where the screen is narrow.
    static float FixFieldOfView();

    void OnCreated() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

    /// At this place from now on, or at the same distance from an object wherever that goes.
    void Focus(Vec3 place, SceneObject* followObj = nullptr);
    /// Back home.
    void Reset();
    /// As at a round's start: home, nothing on its way, no blur, no shake.
    void ResetView();

    Camera& View() const { return *Owner().Get<Camera>(); }
    void AddCameraTween(const Ref<Tween>& tween);
    void CleanCameraTween();

private:
    Ref<SceneObject> targetObj;
    WeakRef<SceneObject> followObj;
    Vec3 beside;  ///< of the target, from what it follows
    std::vector<Ref<Tween>> cameraTween;
    float usualField = Camera::standardField;  ///< for the screen as it is
};

/// Stays where the main camera is: far mountains, rain.
class FollowCamera final : public Behaviour {
public:
    static constexpr int lateOrder = 30;
    void OnLateUpdate() override;
};

}  // namespace Orvane

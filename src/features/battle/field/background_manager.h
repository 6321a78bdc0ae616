#pragma once

#include <array>
#include <vector>

#include "platform/behaviour.h"
#include "platform/drawable.h"
#include "platform/scene_object.h"
#include "platform/tween.h"

namespace Orvane {

struct BackGroundData;

/// The scene behind a battle: layers of pictures from far to near, which move against the camera, and the places of the two
/// sides. It stays for the whole run; a battle fills it and leaves it empty.
class BackGroundManager final : public Behaviour {
public:
    static constexpr int lateOrder = 25;  ///< once the camera stands
    static constexpr size_t layerCount = 9;

    /// Made when it is first asked for.
    static BackGroundManager* Instance();

    void OnCreated() override;
    void OnLateUpdate() override;

    /// In place of what was there.
    void Init(const BackGroundData& data);
    void CleanBackGround();

    Vec3 LeftCenter() const { return leftCenter; }
    Vec3 RightCenter() const { return rightCenter; }
    Vec3 GetCenterPos() const { return (leftCenter + rightCenter) * 0.5f; }
    Vec3 GetMidCenterPos() const { return midCenter; }

    /// All pictures of the scene take this colour, and then their usual one again.
    void Tint(Color color, float seconds);
    void Untint(float seconds) { Tint(usualTint, seconds); }
    /// What they go back to from now on: a weather may darken the scene for as long as it lasts.
    void SetUsualTint(Color color) { usualTint = color; }
    void ShowOrHideBackGround(bool isShow);

    bool showProEffect = true;  ///< with the effects that only strong devices can afford
    FIELDS(showProEffect)

private:
    struct Part {
        WeakRef<Drawable> drawable;
        Color own;
    };
    void ApplyTint(Color color);

    std::array<Ref<SceneObject>, layerCount> BackGroundLayer;
    std::vector<float> moveSpeed;
    std::vector<Part> parts;
    Vec3 leftCenter, rightCenter, midCenter;
    Color tint, usualTint;
    Ref<Tween> tinting;
    Ref<SceneObject> masks;  ///< which skills lay over the scene
    int backGroundID = 0;
};

}  // namespace Orvane

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/behaviour.h"
#include "platform/canvas.h"
#include "platform/scene_object.h"

namespace Orvane {

/// Looks at the scene. The main one is the first that is switched on; without any the scene isn't drawn. With its
/// standard field of view and distance it shows exactly the design size at depth 0.
class Camera final : public Behaviour {
public:
    static constexpr Vec2 designSize{1280, 720};
    static constexpr float standardField = 26, standardDistance = 1559;

    static Camera* Main();
    /// A new object with a camera, at home: the middle of the design size.
    static Ref<SceneObject> Create(std::string name = "Main Camera");

    void OnEnabled() override;
    void OnDisabled() override;

    bool orthographic = false;
    float orthographicSize = 360;       ///< half of the height that a flat camera sees
    float fieldOfView = standardField;  ///< degrees from top to bottom
    Color background{0, 0, 0, 255};

    /// It goes along with this object, in x and y.
    WeakRef<SceneObject> followed;
    Vec2 smoothness{0.1f, 0.1f};  ///< about the seconds it stays behind; 0 follows at once
    Vec2 offset;
    std::optional<Rect> bounds;  ///< of the world, y upward: it sees nothing beyond, at depth 0

    /// Trembles as the preset of this name says, until it is over.
    void Shake(const std::string& preset);
    void StopShake();

    /// Blurs all but a place; the centre is a point of the screen, in parts of its size.
    struct FocusBlur {
        bool on = false;
        Vec2 center{0.5f, 0.5f};
        float size = 0, strength = 0;
        bool operator==(const FocusBlur&) const = default;
    } focusBlur;
    bool movieBlur = false;

    /// From the world, at a depth, to a screen of this size. All 0 for what lies behind the camera.
    Affine ToScreen(float depth, Vec2 view) const;
    Vec2 ToScreen(Vec3 point, Vec2 view) const;
    /// The point of the world, at a depth, that a point of the screen shows.
    Vec3 ToWorld(Vec2 point, float depth, Vec2 view) const;

    FIELDS(orthographic, orthographicSize, fieldOfView, background, smoothness, offset, movieBlur)

private:
    friend class Scene;
    void FollowTarget();
    void DrawBlur(Canvas& canvas, Vec2 view) const;
    float PixelsPerUnit(float depth, float viewHeight) const;

    struct Tremor {
        Vec2 strength;
        float seconds = 0, perSecond = 0, passed = 0;
    };
    /// All that changes the picture, as it was in the last frame.
    struct Seen {
        Affine place;
        Color background;
        FocusBlur focusBlur;
        bool movieBlur = false;
        bool operator==(const Seen&) const = default;
    };
    Tremor tremor;
    Seen seen;
    Vec2 trembling;
    static inline std::vector<Camera*> running;
    static inline Vec2 lastView = designSize;
};

}  // namespace Orvane

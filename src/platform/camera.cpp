/*
 * Maps places of the world to pixels of the screen and back, and moves the camera after a followed
 * object. Both directions go through PixelsPerUnit and the matrix of ToScreen. FollowTarget moves
 * the owner, advances a shake and asks for a new picture when the view or a blur has changed. It
 * takes the view's size from DrawBlur, which notes it in a field shared by the cameras.
 */
#include "platform/camera.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "platform/content.h"
#include "platform/log.h"
#include "platform/scene.h"

namespace Orvane {

Camera* Camera::Main() {
    return running.empty() ? nullptr : running.front();
}

Ref<SceneObject> Camera::Create(std::string name) {
    Ref<SceneObject> object = SceneObject::Create(std::move(name));
    object->SetPosition({designSize.x / 2, designSize.y / 2, -standardDistance});
    object->Add<Camera>();
    return object;
}

void Camera::OnEnabled() {
    running.push_back(this);
}

void Camera::OnDisabled() {
    // Erasing keeps the order, so when the main camera goes, the next one in the list becomes the
    // main one.
    std::erase(running, this);
}

// At the standard field and distance, 720 lines give 360 / tan(13°) / 1559, about 1.0002, which
// the last line makes exactly 1.
float Camera::PixelsPerUnit(float depth, float viewHeight) const {
    float scale;
    if (orthographic) {
        scale = viewHeight / 2 / orthographicSize;
    } else {
        float away = depth - Owner().Position().z;
        if (away < 1) return 0;
        scale = viewHeight / 2 / std::tan(fieldOfView / 2 * 3.14159265358979f / 180) / away;
    }
    // Pictures at their own size are drawn sharp, and much faster.
    return std::abs(scale - 1) < 0.001f ? 1 : scale;
}

Affine Camera::ToScreen(float depth, Vec2 view) const {
    float scale = PixelsPerUnit(depth, view.y);
    if (scale <= 0) return {0, 0, 0, 0, 0, 0};
    Vec3 eye = Owner().WorldPosition();
    // The world's y goes up and the screen's down, hence the minus. With the eye at (640, 360),
    // scale 1 and a view of 1280 by 720, the world's (0, 0) lands on (0, 720).
    Affine moved = Affine{scale, 0, 0, -scale, view.x / 2 - (eye.x + trembling.x) * scale, view.y / 2 + (eye.y + trembling.y) * scale};
    float turn = Owner().Rotation().z;
    if (turn == 0) return moved;
    return Affine::Move(view.x / 2, view.y / 2) * Affine::Rotate(turn) * Affine::Move(-view.x / 2, -view.y / 2) * moved;
}

Vec2 Camera::ToScreen(Vec3 point, Vec2 view) const {
    return ToScreen(point.z, view) * Vec2{point.x, point.y};
}

Vec3 Camera::ToWorld(Vec2 point, float depth, Vec2 view) const {
    Vec2 flat = ToScreen(depth, view).Inverse() * point;
    return {flat.x, flat.y, depth};
}

void Camera::FollowTarget() {
    float passed = Clock::Delta();
    if (SceneObject* target = followed.Get()) {
        Vec3 wanted = target->WorldPosition(), here = Owner().WorldPosition();
        Vec2 to{wanted.x + offset.x, wanted.y + offset.y};
        if (bounds) {
            float scale = std::max(PixelsPerUnit(0, lastView.y), 1e-3f);
            auto limit = [](float at, float low, float high, float half, float home) {
                // Bounds no larger than the view leave no room to move, so home is taken; that
                // also keeps clamp's limits in order. From 0 to 2000 with a half of 640, the
                // camera stays between 640 and 1360.
                return high - low <= half * 2 + 0.5f ? home : std::clamp(at, low + half, high - half);
            };
            to.x = limit(to.x, bounds->x, bounds->Right(), lastView.x / 2 / scale, designSize.x / 2);
            to.y = limit(to.y, bounds->y, bounds->Bottom(), lastView.y / 2 / scale, designSize.y / 2);
        }
        auto approach = [passed](float from, float to, float smooth) {
            if (smooth <= 0 || std::abs(to - from) < 0.05f) return to;
            // The share follows the time passed, so the pace doesn't hang on the frame rate: with
            // 0.1 and 1/60 of a second it is about 15% of the way.
            return from + (to - from) * (1 - std::exp(-passed / smooth));
        };
        Owner().SetWorldPosition({approach(here.x, to.x, smoothness.x), approach(here.y, to.y, smoothness.y), here.z});
    }
    if (tremor.seconds > 0) {
        tremor.passed += passed;
        float left = 1 - tremor.passed / tremor.seconds, phase = tremor.passed * tremor.perSecond * 6.2831853f;
        trembling = {std::sin(phase) * tremor.strength.x * left, std::cos(phase * 0.83f) * tremor.strength.y * left};
        if (left <= 0) StopShake();
    }
    Seen now{ToScreen(0, lastView), background, focusBlur, movieBlur};
    if (now == seen) return;
    seen = now;
    Scene::Redraw();
}

void Camera::Shake(const std::string& preset) {
    auto text = ContentSource::Current().Read("Scene/shakes.json");
    auto presets = nlohmann::json::parse(text.value_or(""), nullptr, false);
    auto found = presets.is_object() ? presets.find(preset) : presets.end();
    if (!presets.is_object() || found == presets.end()) {
        LogSystem::Warn("there is no camera shake {0}", preset);
        return;
    }
    try {
        // All values are converted before the assignment, so a damaged preset leaves a running
        // tremor as it was.
        tremor = {{found->at("strength").at(0), found->at("strength").at(1)}, found->at("seconds"), found->at("perSecond"), 0};
    } catch (const nlohmann::json::exception& failure) {
        LogSystem::Error("the camera shake {0} is damaged: {1}", preset, failure.what());
    }
}

void Camera::StopShake() {
    tremor = {};
    trembling = {};
}

void Camera::DrawBlur(Canvas& canvas, Vec2 view) const {
    lastView = view;
    if (movieBlur) canvas.Blur(view.y / 60);
    // The focus centre counts y upward, the canvas downward.
    if (focusBlur.on && focusBlur.size > 0.01f)
        canvas.Blur(view.y / 45 * focusBlur.size,
                    {{focusBlur.center.x * view.x, (1 - focusBlur.center.y) * view.y}, view.y * 0.3f / (1 + focusBlur.strength)});
}

}  // namespace Orvane

#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "platform/frame_loop.h"
#include "platform/scene_object.h"

namespace Orvane {

class Canvas;

/// All scene objects of the run, their part in the frames, and their picture.
class Scene {
public:
    /// Takes part in the frames as long as this lives; its end destroys all objects.
    Scene();
    ~Scene();
    Scene(const Scene&) = delete;
    Scene& operator=(const Scene&) = delete;

    static const std::vector<Ref<SceneObject>>& Roots() { return roots; }
    /// The next scene comes: destroys all roots but those that survive it.
    static void Clear();

    /// The steps of a frame, for whoever runs them without a frame loop.
    static void Update();
    static void LateUpdate();
    static void Cleanup();

    /// What the main camera sees, in a view of this size.
    static void Draw(Canvas& canvas, Vec2 view);
    /// One object with all below it, outside the scene. `place` leads from its own space (y up) to the screen.
    static void DrawObject(const SceneObject& object, Canvas& canvas, const Affine& place, float alpha = 1, bool gray = false);

    /// Grows with all that changes the picture.
    static uint64_t Changes() { return changes; }
    static void Redraw() { ++changes; }

private:
    friend class SceneObject;
    friend class Behaviour;
    friend class ObjectTemplate;

    static inline std::vector<Ref<SceneObject>> roots, ending;
    static inline std::multimap<double, WeakRef<SceneObject>> endingLater;  ///< by the time of their end
    static inline std::vector<Ref<Behaviour>> updating;
    static inline uint64_t changes = 0;
    std::vector<FrameLoop::Seat> seats;
};

}  // namespace Orvane

#pragma once

#include "platform/scene_object.h"
#include "toolkit/graph.h"

namespace Orvane {

/// Shows a scene object, such as a figure or an effect, in a graph: at the graph's place, in its order, behind its
/// masks. The object moves on as it did in the scene, and ends with the wrapper. While its graph can't be seen it is
/// inactive: effects begin anew when it shows again. Its own colours are its own already, so it can be tinted without
/// touching others like it.
class MaterialGoWrapper final : public NativeObject {
public:
    MaterialGoWrapper() = default;
    explicit MaterialGoWrapper(Ref<SceneObject> object) { SetTarget(std::move(object)); }
    ~MaterialGoWrapper() override;
    MaterialGoWrapper(const MaterialGoWrapper&) = delete;
    MaterialGoWrapper& operator=(const MaterialGoWrapper&) = delete;

    /// None once the object has been destroyed.
    SceneObject* Target() const { return target && target->IsAlive() ? target.Get() : nullptr; }
    /// Ends the one before.
    void SetTarget(Ref<SceneObject> object);

    void Draw(Canvas& canvas, const DrawState& state) override;
    /// The scene tells when something in it has changed.
    bool Moves() const override { return false; }
    void SetSeen(bool seen) override;

private:
    Ref<SceneObject> place;  ///< above the target, whose own switch belongs to others
    Ref<SceneObject> target;
};

}  // namespace Orvane

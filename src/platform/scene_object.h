#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/behaviour.h"
#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane {

/// One thing in the scene: a place in the tree, a position, and what it does. The scene keeps it until it is destroyed;
/// a destroyed object stays valid memory that ignores calls. Y grows upward, z away from the viewer.
class SceneObject final : public RefCounted {
public:
    static Ref<SceneObject> Create(std::string name = {}, SceneObject* parent = nullptr);
    /// By name, among active objects only.
    static SceneObject* FindActive(std::string_view name);

    std::string name;

    SceneObject* Parent() const { return parent; }
    /// None makes it a root. It keeps its local position, or its place in the world if asked to.
    void SetParent(SceneObject* newParent, bool keepPlace = false);
    const std::vector<Ref<SceneObject>>& Children() const { return children; }
    /// A child by name, or a deeper one by path ("body/hand"); inactive ones too.
    SceneObject* Find(std::string_view path) const;
    void SetSiblingIndex(int index);

    /// Its own switch, and whether all above it are on, too.
    bool ActiveSelf() const { return activeSelf; }
    bool Active() const { return active; }
    void SetActive(bool value);

    Vec3 Position() const { return position; }
    void SetPosition(Vec3 value);
    Vec3 Scale() const { return scale; }
    void SetScale(Vec3 value);
    /// Degrees around the three axes; half a turn around y mirrors.
    Vec3 Rotation() const { return rotation; }
    void SetRotation(Vec3 value);

    Vec3 WorldPosition() const;
    void SetWorldPosition(Vec3 value);
    /// Flat, from its own space to the world's.
    Affine ToWorld() const;
    Affine LocalTransform() const;

    template <class T>
    T* Add() {
        Ref<T> made = Behaviour::Make<T>();
        Attach(made);
        return made.Get();
    }
    template <class T>
    T* Get() const {
        for (const auto& behaviour : behaviours)
            if (auto* found = dynamic_cast<T*>(behaviour.Get())) return found;
        return nullptr;
    }
    /// Its own, or the nearest ancestor's.
    template <class T>
    T* GetUpward() const {
        for (const SceneObject* object = this; object; object = object->parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    /// Its own and those of all objects below it, in the order of the tree.
    template <class T>
    std::vector<T*> GetAll(bool withInactive = true) const {
        std::vector<T*> found;
        Collect(found, withInactive);
        return found;
    }
    const std::vector<Ref<Behaviour>>& Behaviours() const { return behaviours; }
    /// Calls an operation of its behaviours by name. False when none has it.
    bool Call(std::string_view operation, const std::string& text = {});

    /// At the end of this frame, or after so many scaled seconds.
    void Destroy(float afterSeconds = 0);
    void DestroyNow();
    bool IsAlive() const override { return !destroyed; }

    /// Stays when the scene is cleared.
    bool survivesSceneChange = false;
    /// The scene leaves its picture to somebody else, such as a window that holds it.
    bool drawnElsewhere = false;

private:
    friend class Behaviour;
    friend class ObjectTemplate;
    friend class Scene;

    SceneObject() = default;
    ~SceneObject() override = default;
    void Attach(const Ref<Behaviour>& behaviour);
    void Follow(bool parentActive);
    void Leave();
    template <class T>
    void Collect(std::vector<T*>& found, bool withInactive) const {
        if (!withInactive && !active) return;
        for (const auto& behaviour : behaviours)
            if (auto* one = dynamic_cast<T*>(behaviour.Get())) found.push_back(one);
        for (const auto& child : children) child->Collect(found, withInactive);
    }

    SceneObject* parent = nullptr;
    std::vector<Ref<SceneObject>> children;
    std::vector<Ref<Behaviour>> behaviours;
    Vec3 position, scale{1, 1, 1}, rotation;
    bool activeSelf = true, active = false, destroyed = false;
};

}  // namespace Orvane

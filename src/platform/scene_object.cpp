/*
 * Keeps the tree of scene objects: who is below whom, who is active, where each lies, and how each
 * ends. A parent's list, or the scene's list of roots, holds the references to its objects, while
 * the way up is a plain pointer. Active states are stored and passed down by Follow whenever a
 * switch or a parent changes; world places are worked out anew from the ancestors on each request.
 * Changes to the picture are reported through Scene::Redraw.
 */
#include "platform/scene_object.h"

#include <algorithm>
#include <cmath>

#include "platform/clock.h"
#include "platform/scene.h"

namespace Orvane {
namespace {

// Goes depth first, an object before those below it. An inactive object hides its whole branch
// from the search.
SceneObject* FindActiveBelow(const std::vector<Ref<SceneObject>>& objects, std::string_view name) {
    for (const auto& object : objects) {
        if (!object->Active()) continue;
        if (object->name == name) return object.Get();
        if (SceneObject* found = FindActiveBelow(object->Children(), name)) return found;
    }
    return nullptr;
}

}  // namespace

Ref<SceneObject> SceneObject::Create(std::string name, SceneObject* parent) {
    Ref<SceneObject> object = new SceneObject();
    object->name = std::move(name);
    // A destroyed parent counts as none, so the object becomes a root.
    object->parent = parent && parent->IsAlive() ? parent : nullptr;
    (object->parent ? parent->children : Scene::roots).push_back(object);
    // Set without Follow, as there are no behaviours or children to tell yet.
    object->active = !object->parent || parent->active;
    return object;
}

SceneObject* SceneObject::FindActive(std::string_view name) {
    return FindActiveBelow(Scene::roots, name);
}

// The list may hold the last reference, so callers keep one of their own across this call.
void SceneObject::Leave() {
    auto& siblings = parent ? parent->children : Scene::roots;
    std::erase(siblings, this);
    parent = nullptr;
}

void SceneObject::SetParent(SceneObject* newParent, bool keepPlace) {
    if (destroyed || newParent == parent || (newParent && !newParent->IsAlive())) return;
    // Moving below itself or one of its own descendants would close a ring, so that is ignored.
    for (SceneObject* above = newParent; above; above = above->parent)
        if (above == this) return;
    Ref<SceneObject> keep = this;
    // Must be read before leaving, while the old ancestors still count.
    Vec3 place = WorldPosition();
    Leave();
    parent = newParent;
    (parent ? parent->children : Scene::roots).emplace_back(this);
    if (keepPlace) SetWorldPosition(place);
    Scene::Redraw();
    // Comes last, because behaviours that react should find the tree already in order.
    Follow(!parent || parent->active);
}

// The whole path is tried as a name first, then split at its first slash: "body/hand" asks each
// child named "body" for "hand", until one has it.
SceneObject* SceneObject::Find(std::string_view path) const {
    size_t slash = path.find('/');
    for (const auto& child : children) {
        if (child->name == path) return child.Get();
        if (slash != std::string_view::npos && child->name == path.substr(0, slash))
            if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// The index counts without the object itself: in A, B, C, moving A to 1 gives B, A, C. Values out
// of range go to the nearest end.
void SceneObject::SetSiblingIndex(int index) {
    if (destroyed) return;
    auto& siblings = parent ? parent->children : Scene::roots;
    Ref<SceneObject> keep = this;
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), keep);
    Scene::Redraw();
}

void SceneObject::SetActive(bool value) {
    if (destroyed || activeSelf == value) return;
    activeSelf = value;
    Scene::Redraw();
    Follow(!parent || parent->active);
}

// Ends early where the state stays the same, since all below already agrees with it. A child that
// is switched off itself thus keeps its branch off when the parent goes on.
void SceneObject::Follow(bool parentActive) {
    bool now = activeSelf && parentActive && !destroyed;
    if (now == active) return;
    active = now;
    // What they do may change both lists, or this object's state once more.
    for (const auto& behaviour : std::vector(behaviours))
        if (active == now) behaviour->Follow(now);
    for (const auto& child : std::vector(children))
        if (active == now && child->parent == this) child->Follow(now);
}

void SceneObject::SetPosition(Vec3 value) {
    if (position == value) return;
    position = value;
    Scene::Redraw();
}

void SceneObject::SetScale(Vec3 value) {
    if (scale == value) return;
    scale = value;
    Scene::Redraw();
}

void SceneObject::SetRotation(Vec3 value) {
    if (rotation == value) return;
    rotation = value;
    Scene::Redraw();
}

// Scales first, then spins around z, then narrows by the cosines, then moves. A turn of 60 degrees
// around y halves the width; 180 gives -1, a mirror image.
Affine SceneObject::LocalTransform() const {
    Affine turned{scale.x, 0, 0, scale.y, position.x, position.y};
    if (rotation == Vec3{}) return turned;
    // The picture stays flat: a turn around x or y only makes it narrower, or shows its back.
    constexpr float degree = 3.14159265358979f / 180;
    float sideways = std::cos(rotation.y * degree), upward = std::cos(rotation.x * degree);
    Affine spin = Affine::Rotate(rotation.z);
    return Affine{sideways, 0, 0, upward, position.x, position.y} * spin * Affine::Scale(scale.x, scale.y);
}

Affine SceneObject::ToWorld() const {
    Affine whole = LocalTransform();
    for (const SceneObject* above = parent; above; above = above->parent) whole = above->LocalTransform() * whole;
    return whole;
}

Vec3 SceneObject::WorldPosition() const {
    if (!parent) return position;
    Vec2 flat = parent->ToWorld() * Vec2{position.x, position.y};
    float depth = position.z;
    for (const SceneObject* above = parent; above; above = above->parent) depth = above->position.z + depth * above->scale.z;
    return {flat.x, flat.y, depth};
}

// Undoes WorldPosition, so depth is taken apart from the root down. With a root at z 10 and scale
// 2, and a parent at z 1 and scale 4, a depth of 52 becomes 21, then 5. A z scale of 0 can't be
// undone and counts as 1.
void SceneObject::SetWorldPosition(Vec3 value) {
    if (!parent) return SetPosition(value);
    Vec2 flat = parent->ToWorld().Inverse() * Vec2{value.x, value.y};
    std::vector<const SceneObject*> above;
    for (const SceneObject* one = parent; one; one = one->parent) above.push_back(one);
    float depth = value.z;
    for (auto one = above.rbegin(); one != above.rend(); ++one)
        depth = (depth - (*one)->position.z) / ((*one)->scale.z != 0 ? (*one)->scale.z : 1);
    SetPosition({flat.x, flat.y, depth});
}

void SceneObject::Attach(const Ref<Behaviour>& behaviour) {
    behaviour->owner = this;
    if (destroyed) {
        behaviour->destroyed = true;
        return;
    }
    // Listed before Create, so that it can already be found through its owner there; the active
    // state follows after that.
    behaviours.push_back(behaviour);
    behaviour->Create();
    behaviour->Follow(active);
}

bool SceneObject::Call(std::string_view operation, const std::string& text) {
    bool known = false;
    // Each behaviour is asked, even after one has known the operation.
    for (const auto& behaviour : std::vector(behaviours)) known |= behaviour->OnCall(operation, text);
    return known;
}

void SceneObject::Destroy(float afterSeconds) {
    if (destroyed) return;
    if (afterSeconds > 0) {
        // Held weakly, so a pending end doesn't keep the object in memory. Of several requests the
        // earliest takes effect.
        Scene::endingLater.emplace(Clock::Now() + afterSeconds, this);
    } else if (std::find(Scene::ending.begin(), Scene::ending.end(), this) == Scene::ending.end()) {
        Scene::ending.emplace_back(this);
    }
}

// Behaviours are switched off and ended while the object is still in its tree, then the children,
// then the object itself. The reference kept here holds it in memory once the list lets go.
void SceneObject::DestroyNow() {
    if (destroyed) return;
    Ref<SceneObject> keep = this;
    activeSelf = false;
    Follow(false);
    for (const auto& behaviour : std::vector(behaviours)) behaviour->Destroy();
    for (const auto& child : std::vector(children)) child->DestroyNow();
    // What ran above may have called this again and finished the work.
    if (destroyed) return;
    Leave();
    destroyed = true;
    behaviours.clear();
    Scene::Redraw();
}

}  // namespace Orvane

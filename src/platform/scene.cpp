/*
 * Steps the behaviours through each frame, ends objects that are due, and paints the tree. The
 * lists it works on are static and shared with the objects; an instance holds the seats in the
 * frame loop and empties the lists at its end. To paint, the tree is flattened into a list with
 * world places, sorted, and drawn through the main camera or, for a single object, through a given
 * place.
 */
#include "platform/scene.h"

#include <algorithm>

#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "platform/drawable.h"

namespace Orvane {
namespace {

struct Shown {
    Drawable* drawable;
    DrawPlace place;
    int order;
    float depth;
};

/// All drawables of a tree that show, with their place in the world.
void Gather(const SceneObject& object, const Affine& above, float depth, float depthScale, std::vector<Shown>& shown) {
    if (!object.Active()) return;
    Affine here = above * object.LocalTransform();
    // Depth adds up along the tree, scaled by the ancestors: under a root at z 10 with z scale 2,
    // a child at z 3 lies at 10 + 3 * 2 = 16.
    float z = depth + object.Position().z * depthScale;
    for (const auto& behaviour : object.Behaviours())
        if (behaviour->Running())
            if (auto* drawable = dynamic_cast<Drawable*>(behaviour.Get()))
                shown.push_back({drawable, {here, 1, false}, drawable->SortingOrder(), z});
    for (const auto& child : object.Children())
        if (!child->drawnElsewhere) Gather(*child, here, z, depthScale * object.Scale().z, shown);
}

// Lower orders come first, and within one order the farther ones, so nearer ones paint over them.
// Equals keep the order of the tree, a parent below its children.
void Sort(std::vector<Shown>& shown) {
    std::ranges::stable_sort(shown,
                             [](const Shown& a, const Shown& b) { return a.order != b.order ? a.order < b.order : a.depth > b.depth; });
}

}  // namespace

Scene::Scene()
    : seats{FrameLoop::Join(FramePhase::Regular, 0, &Scene::Update), FrameLoop::Join(FramePhase::Late, 0, &Scene::LateUpdate),
            FrameLoop::Join(FramePhase::Directors, 0, &Director::StepAll), FrameLoop::Join(FramePhase::Cleanup, 0, &Scene::Cleanup)} {}

Scene::~Scene() {
    while (!roots.empty()) Ref<SceneObject>(roots.back())->DestroyNow();
    updating.clear();
    ending.clear();
    endingLater.clear();
}

void Scene::Clear() {
    // The copy is needed because DestroyNow takes each root out of the list.
    for (const auto& root : std::vector(roots))
        if (!root->survivesSceneChange) root->DestroyNow();
}

void Scene::Update() {
    // What joins during this step begins with the next frame.
    for (size_t i = 0, count = updating.size(); i < count && i < updating.size(); ++i) updating[i]->Step(false);
    // One that hasn't begun stays listed, even without calls for update or late.
    std::erase_if(updating, [](const auto& behaviour) {
        bool over = !behaviour->running || (behaviour->begun && !behaviour->calls.update && !behaviour->calls.late);
        if (over) behaviour->listed = false;
        return over;
    });
}

void Scene::LateUpdate() {
    if (Camera* camera = Camera::Main()) camera->FollowTarget();
    // Steps may change the list, so they run from a copy that also keeps each behaviour alive.
    std::vector<Ref<Behaviour>> due;
    for (const auto& behaviour : updating)
        if (behaviour->calls.late) due.push_back(behaviour);
    std::ranges::stable_sort(due, {}, [](const auto& behaviour) { return behaviour->calls.lateOrder; });
    for (const auto& behaviour : due) behaviour->Step(true);
}

void Scene::Cleanup() {
    // The earliest time comes first, so the loop ends at the first that isn't due. Destroy moves
    // the object to the list below, which ends it in this same pass.
    for (; !endingLater.empty() && endingLater.begin()->first <= Clock::Now(); endingLater.erase(endingLater.begin()))
        if (SceneObject* object = endingLater.begin()->second.Get()) object->Destroy();
    // The list is emptied first; what is added meanwhile waits for the next cleanup.
    for (const auto& object : std::exchange(ending, {})) object->DestroyNow();
}

void Scene::Draw(Canvas& canvas, Vec2 view) {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    std::vector<Shown> shown;
    for (const auto& root : roots)
        if (!root->drawnElsewhere) Gather(*root, {}, 0, 1, shown);
    Sort(shown);
    canvas.Fill({0, 0, view.x, view.y}, {}, camera->background);
    for (Shown& one : shown) {
        Affine seen = camera->ToScreen(one.depth, view);
        if (seen.a == 0) continue;
        one.place.transform = seen * one.place.transform;
        one.drawable->Draw(canvas, one.place);
    }
    camera->DrawBlur(canvas, view);
}

// The object's own transform counts, its ancestors' don't. An inactive object draws nothing.
void Scene::DrawObject(const SceneObject& object, Canvas& canvas, const Affine& place, float alpha, bool gray) {
    std::vector<Shown> shown;
    Gather(object, {}, 0, 1, shown);
    Sort(shown);
    for (Shown& one : shown) {
        one.place = {place * one.place.transform, alpha, gray};
        one.drawable->Draw(canvas, one.place);
    }
}

}  // namespace Orvane

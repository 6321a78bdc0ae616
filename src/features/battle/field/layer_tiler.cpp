/*
 * Covers the camera's view with copies of one object. Load drops the old copies, makes the first
 * and, for a looping row, lays the row out at once; OnLateUpdate then works out which copy numbers
 * are in view, makes those that are missing and places them.
 */
#include "battle/field/layer_tiler.h"

#include <algorithm>
#include <cmath>

#include "platform/camera.h"
#include "platform/log.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

constexpr size_t mostCopies = 200;

}  // namespace

void LayerTiler::Load(Row newRow) {
    row = std::move(newRow);
    for (const auto& copy : std::exchange(copies, {})) copy->DestroyNow();
    // OnLateUpdate divides by this sum. A refused row has no copies, which makes OnLateUpdate
    // return early.
    if (row.loop && row.width + row.spacing < 1) {
        LogSystem::Error("scenePrefab: {0}    PrefabWidth is zero!!!!", Owner().name);
        return;
    }
    if (Ref<SceneObject> first = row.make(Owner())) copies.push_back(first);
    if (row.loop) OnLateUpdate();
}

void LayerTiler::OnLateUpdate() {
    const Camera* camera = Camera::Main();
    if (!row.loop || copies.empty() || !camera) return;
    Vec2 view = Camera::designSize;
    if (Stage* stage = Stage::Instance())
        view = {static_cast<float>(stage->GetScreen().Width()), static_cast<float>(stage->GetScreen().Height())};
    float depth = Owner().WorldPosition().z;
    float left = camera->ToWorld({0, 0}, depth, view).x, right = camera->ToWorld(view, depth, view).x;
    if (row.startLoopX > 0) left = std::max(left, static_cast<float>(row.startLoopX));
    if (row.endLoopX > 0) right = std::min(right, static_cast<float>(row.endLoopX));

    // In the row's own space, where copy number n begins at row.left + n * step.
    Affine inside = Owner().ToWorld().Inverse();
    float from = (inside * Vec2{left, 0}).x, to = (inside * Vec2{right, 0}).x, step = row.width + row.spacing;
    // A mirrored layer swaps the edges of the view.
    if (from > to) std::swap(from, to);
    // With left 0 and step 100, a view from -250 to 320 needs numbers -3 to 3, so 7 copies.
    auto first = static_cast<int>(std::floor((from - row.left) / step)), last = static_cast<int>(std::floor((to - row.left) / step));
    auto needed = static_cast<size_t>(std::max(last - first + 1, 1));
    while (copies.size() < std::min(needed, mostCopies)) {
        Ref<SceneObject> more = row.make(Owner());
        if (!more) return;
        copies.push_back(more);
    }
    // Each copy keeps its place as long as it is in view, so that moving ones don't jump.
    auto count = static_cast<int>(copies.size());
    for (int n = first; n < first + count; ++n) {
        // The second modulo is for negative numbers: of 7 copies, number -3 takes index 4. When
        // the view moves on to -2 to 4, only that copy moves, from -300 to 400.
        SceneObject& copy = *copies[static_cast<size_t>(((n % count) + count) % count)];
        copy.SetPosition({static_cast<float>(n) * step, 0, copy.Position().z});
    }
}

}  // namespace Orvane

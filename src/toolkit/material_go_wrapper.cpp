#include "toolkit/material_go_wrapper.h"

#include "platform/scene.h"

namespace Orvane {

void MaterialGoWrapper::SetTarget(Ref<SceneObject> object) {
    if (target == object) return;
    if (target) {
        target->SetActive(false);  // nobody shows it any more, though it ends with the frame
        target->Destroy();
    }
    target = std::move(object);
    if (!target) return;
    if (!place) {
        place = SceneObject::Create("in a window");
        place->drawnElsewhere = place->survivesSceneChange = true;
    }
    target->SetParent(place.Get());
    Scene::Redraw();
}

MaterialGoWrapper::~MaterialGoWrapper() {
    SetTarget(nullptr);
    if (place) place->Destroy();
}

void MaterialGoWrapper::SetSeen(bool seen) {
    if (place) place->SetActive(seen);
}

void MaterialGoWrapper::Draw(Canvas& canvas, const DrawState& state) {
    // The scene counts upward, windows count downward.
    if (Target()) Scene::DrawObject(*target, canvas, state.transform * Affine::Scale(1, -1), state.alpha, state.gray);
}

}  // namespace Orvane

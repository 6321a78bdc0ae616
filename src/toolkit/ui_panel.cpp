/*
 * Draws a component among the scene's drawables and finds taps for it in the root's coordinates. A
 * Ground component is the parent of what is shown and works out where the panel stands on the
 * screen. Panels enter a shared list when enabled and leave it when disabled; HitTest goes through
 * a sorted copy of it. Drawing uses the transform that Draw is given, while hit testing goes
 * through the inverse of OwnPlace.
 */
#include "toolkit/ui_panel.h"

#include <algorithm>

#include "platform/camera.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

std::vector<UIPanel*> shownPanels;

/// The scene's y leads upward, a component's downward.
constexpr Affine upsideDown{1, 0, 0, -1, 0, 0};

}  // namespace

/// What the component stands on, in the root's place.
class UIPanel::Ground final : public Component {
public:
    explicit Ground(UIPanel& panel) : panel(&panel) {}
    const Affine* OwnPlace() const override {
        UIPanel* owner = panel.Get();
        Stage* stage = Stage::Instance();
        if (!owner || !owner->Running() || !stage) return nullptr;
        Vec2 view{static_cast<float>(stage->GetScreen().Width()), static_cast<float>(stage->GetScreen().Height())};
        const Camera* camera = Camera::Main();
        Affine seen = camera ? camera->ToScreen(owner->Owner().WorldPosition().z, view) : Affine::Scale(0, 0);
        // Read from right to left: flip y, object to scene, scene to screen, then pixels to the
        // root's units, so that at zoom 2 pixel 300 becomes 150.
        place = Affine::Scale(1 / stage->Zoom(), 1 / stage->Zoom()) * seen * owner->Owner().ToWorld() * upsideDown;
        return &place;
    }

private:
    WeakRef<UIPanel> panel;
    mutable Affine place;
};

UIPanel::UIPanel() : ground(new Ground(*this)) {}

void UIPanel::Show(const std::string& package, const std::string& component) {
    if (ui) ui->Dispose();
    ui = dynamic_cast<Component*>(Package::CreateObject(package, component).Get());
    if (ui) ground->AddChild(ui);
}

void UIPanel::OnEnabled() {
    shownPanels.push_back(this);
    Object::Redraw();
}

void UIPanel::OnDisabled() {
    std::erase(shownPanels, this);
    Object::Redraw();
}

void UIPanel::OnDestroyed() {
    ground->Dispose();
    ui = nullptr;
}

void UIPanel::Draw(Canvas& canvas, const DrawPlace& place) {
    ground->Draw(canvas, {place.transform * upsideDown, place.alpha, place.gray});
}

Object* UIPanel::HitTest(Vec2 point) {
    std::vector<UIPanel*> panels = shownPanels;
    std::ranges::stable_sort(panels, [](const UIPanel* a, const UIPanel* b) {
        if (a->SortingOrder() != b->SortingOrder()) return a->SortingOrder() > b->SortingOrder();
        return a->Owner().WorldPosition().z < b->Owner().WorldPosition().z;
    });
    for (UIPanel* panel : panels) {
        const Affine* place = panel->ground->OwnPlace();
        // A transform with determinant 0 has no inverse. Without a main camera the scale is 0, so
        // the panel is passed over here.
        if (!place || place->a * place->d - place->b * place->c == 0) continue;
        if (Object* hit = panel->ground->HitTest(place->Inverse() * point)) return hit;
    }
    return nullptr;
}

}  // namespace Orvane

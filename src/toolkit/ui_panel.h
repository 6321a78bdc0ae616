#pragma once

#include <string>

#include "platform/drawable.h"
#include "toolkit/component.h"

namespace Orvane {

/// Shows a component in the scene instead of on the root: at its object's place, in the order of the other drawables. It
/// takes the taps that nothing on the root takes, and its points convert to the root's like those of any component.
class UIPanel final : public Drawable {
public:
    UIPanel();

    /// What it shows; none when the package lacks it.
    Component* UI() const { return ui.Get(); }
    void Show(const std::string& package, const std::string& component);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void Draw(Canvas& canvas, const DrawPlace& place) override;

    /// What takes a tap at this point of the root, in the topmost panel there.
    static Object* HitTest(Vec2 point);

private:
    class Ground;
    Ref<Ground> ground;
    Ref<Component> ui;
};

}  // namespace Orvane

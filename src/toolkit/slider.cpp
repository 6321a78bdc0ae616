/*
 * Turns the finger's place into a value from 0 to 1 and lays out "bar" and "grip" to match.
 * Touches go through Follow, which emits Changed only when the value differs; SetValue called from
 * code emits nothing.
 */
#include "toolkit/slider.h"

#include <nlohmann/json.hpp>

namespace Orvane {

void Slider::OnConstruct() {
    SetOpaque(true);
    On(UIEvent::TouchBegin).Add({this, &Slider::Follow});
    On(UIEvent::TouchMove).Add({this, &Slider::Follow});
    Show();
}

void Slider::SetValue(double newValue) {
    value = std::clamp(newValue, 0.0, 1.0);
    Show();
}

void Slider::SetProperty(std::string_view key, const nlohmann::json& given) {
    if (key == "value") {
        SetValue(given.get<double>());
    } else {
        Component::SetProperty(key, given);
    }
}

void Slider::Follow(EventContext& context) {
    double before = value;
    // The grip's middle travels between the edges: with a width of 220 and a grip of 20, x 60
    // gives 50 / 200 = 0.25. At least 1 avoids dividing by zero.
    SetValue((RootToLocal(context.position).x - Edge()) / std::max(Width() - 2 * Edge(), 1.f));
    if (value != before) Emit(UIEvent::Changed);
}

float Slider::Edge() const {
    Object* grip = GetChild("grip");
    return grip ? grip->Width() / 2 : 0;
}

void Slider::OnSizeChanged() {
    Component::OnSizeChanged();
    Show();
}

void Slider::Show() {
    float at = Edge() + static_cast<float>(value) * (Width() - 2 * Edge());
    // The bar ends under the grip's middle, wherever it begins.
    if (Object* bar = GetChild("bar")) bar->SetWidth(at - bar->X());
    if (Object* grip = GetChild("grip")) grip->SetTopLeft(at - grip->Width() / 2, grip->TopLeft().y);
}

}  // namespace Orvane

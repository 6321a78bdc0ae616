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
    SetValue(RootToLocal(context.position).x / std::max(Width(), 1.f));
    if (value != before) Emit(UIEvent::Changed);
}

void Slider::Show() {
    auto at = static_cast<float>(value) * Width();
    if (Object* bar = GetChild("bar")) bar->SetWidth(at);
    if (Object* grip = GetChild("grip")) grip->SetTopLeft(at - grip->Width() / 2, grip->TopLeft().y);
}

}  // namespace Orvane

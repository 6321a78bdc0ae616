#include "toolkit/gear.h"

#include <algorithm>

#include "toolkit/controller.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

nlohmann::json Standard(const Object& object, const std::string& property, const nlohmann::json& node) {
    if (property == "at") return {object.X(), object.Y()};
    if (property == "size") return {object.Width(), object.Height()};
    if (property == "scale") return {1, 1};
    if (property == "alpha" || property == "fill") return 1;
    if (property == "rotation") return 0;
    if (property == "gray") return false;
    if (property == "touchable") return true;
    if (property == "color") return node.value("graph", "#ffffff");
    return "";
}

}  // namespace

Object::Gear::Gear(const Object& object, std::string controller, std::string property, const nlohmann::json& pages,
                   const nlohmann::json& node)
    : controller(std::move(controller)), property(std::move(property)), pages(pages) {
    otherwise = node.contains(this->property) ? node[this->property] : Standard(object, this->property, node);
    if (pages.is_object()) seconds = pages.value("seconds", 0.f);
}

void Object::Gear::Apply(Object& object, const Controller& page) {
    std::string name = page.Page(), number = std::to_string(page.Index());
    if (property == "visible") {
        shown = std::ranges::any_of(pages, [&](const nlohmann::json& wanted) {
            return wanted == name || wanted == number || wanted == page.Index();
        });
        return;
    }
    auto value = pages.find(name);
    if (value == pages.end() || name.empty()) value = pages.find(number);
    const nlohmann::json& now = value == pages.end() ? otherwise : *value;
    if (tween) tween->Kill();
    if (seconds <= 0 || !std::exchange(applied, true)) return object.SetProperty(property, now);
    if (property == "at") {
        tween = object.TweenMove(layout::ReadVec2(now), seconds);
    } else if (property == "scale") {
        tween = object.TweenScale(layout::ReadVec2(now, {1, 1}), seconds);
    } else if (property == "alpha") {
        tween = object.TweenFade(now.get<float>(), seconds);
    } else if (property == "rotation") {
        tween = object.TweenRotate(now.get<float>(), seconds);
    } else {
        object.SetProperty(property, now);
    }
}

}  // namespace Orvane

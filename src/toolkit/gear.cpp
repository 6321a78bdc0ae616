/*
 * Gives one property of an object the value that belongs to the current page of a controller. The
 * constructor settles the fallback for pages that have no entry and resolves icon references
 * through the package, so that `Apply` only has to look up and set. `Apply` finds the entry by the
 * page's name or index, then sets the value at once or starts a tween; for "visible" it only
 * records the answer in `shown`.
 */
#include "toolkit/gear.h"

#include <algorithm>

#include "toolkit/controller.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

/// What a property has where the layout's line doesn't say it.
nlohmann::json Standard(const Object& object, const std::string& property, const nlohmann::json& node) {
    if (property == "at") return {object.X(), object.Y()};
    if (property == "size") return {object.Width(), object.Height()};
    if (property == "scale") return {1, 1};
    if (property == "alpha" || property == "fill") return 1;
    if (property == "rotation") return 0;
    if (property == "gray") return false;
    if (property == "touchable") return true;
    if (property == "font") return 20;
    if (property == "color") return node.value("graph", "#ffffff");
    bool picture = property == "icon";
    // The first key present wins: "loader", "image", "icon" for an icon, and "title", "text",
    // "rich" for whatever else gets here.
    for (const char* kind : {picture ? "loader" : "title", picture ? "image" : "text", picture ? "icon" : "rich"})
        if (auto given = node.find(kind); given != node.end()) return *given;
    return "";
}

}  // namespace

Object::Gear::Gear(const Object& object, std::string controller, std::string property, const nlohmann::json& pages,
                   const nlohmann::json& node, const Package& package)
    : controller(std::move(controller)), property(std::move(property)), pages(pages) {
    // `this->` matters: the parameter of the same name has been moved from.
    otherwise = node.contains(this->property) ? node[this->property] : Standard(object, this->property, node);
    // `value` throws on anything but an object, and "visible" can come with a plain array of
    // pages.
    if (pages.is_object()) seconds = pages.value("seconds", 0.f);
    if (this->property != "icon") return;
    otherwise = package.Resolve(otherwise.get<std::string>());
    // "seconds" stands among the pages as a number, so the test for strings passes over it.
    for (auto& page : this->pages)
        if (page.is_string()) page = package.Resolve(page.get<std::string>());
}

void Object::Gear::Apply(Object& object, const Controller& page) {
    std::string name = page.Page(), number = std::to_string(page.Index());
    reached = true;
    if (property == "visible") {
        // Page 2 named "open" is matched by "open", "2" or 2.
        shown = std::ranges::any_of(
            pages, [&](const nlohmann::json& wanted) { return wanted == name || wanted == number || wanted == page.Index(); });
        return;
    }
    auto value = pages.find(name);
    if (value == pages.end() || name.empty()) value = pages.find(number);
    const nlohmann::json& now = value == pages.end() ? otherwise : *value;
    // An earlier glide must end first, or it would go on writing over the new value.
    if (tween) tween->Kill();
    // `applied` is set even without a duration. The first value is set at once; only later ones
    // glide.
    bool glides = std::exchange(applied, true) && seconds > 0;
    if (property == "at" || property == "size") {
        Vec2 wanted = layout::ReadVec2(now) + shift;
        if (property == "size") {
            if (!glides) return object.SetSize(wanted.x, wanted.y);
            tween = Tweens::To<Vec2>([&object] { return object.Size(); }, [&object](Vec2 size) { object.SetSize(size.x, size.y); }, wanted,
                                     seconds);
            tween->For(&object);
        } else {
            if (!glides) return object.SetPosition(wanted);
            tween = object.TweenMove(wanted, seconds);
        }
    } else if (glides && property == "scale") {
        tween = object.TweenScale(layout::ReadVec2(now, {1, 1}), seconds);
    } else if (glides && property == "alpha") {
        tween = object.TweenFade(now.get<float>(), seconds);
    } else if (glides && property == "rotation") {
        tween = object.TweenRotate(now.get<float>(), seconds);
    } else {
        // Cleared first, so that the flag tells about this call alone.
        unknownProperty = false;
        object.SetProperty(property, now);
        unknown = unknownProperty;
    }
}

}  // namespace Orvane

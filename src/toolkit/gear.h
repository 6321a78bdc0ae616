#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "toolkit/object.h"

namespace Orvane {

/// Values of one property by the page of a controller. Pages that aren't named have the value of the layout's own line.
struct Object::Gear {
    Gear(const Object& object, std::string controller, std::string property, const nlohmann::json& pages, const nlohmann::json& node,
         const Package& package);

    void Apply(Object& object, const Controller& page);

    std::string controller, property;
    nlohmann::json pages, otherwise;
    Vec2 shift;         ///< how far positions or sizes have moved away from the layout's, with the parent or a group
    float seconds = 0;  ///< positions, sizes, scales, rotation and alpha may glide
    bool shown = true;  ///< for "visible"
    bool applied = false;
    bool reached = false, unknown = false;  ///< its controller is there; the object has no such property
    Ref<Tween> tween;
};

}  // namespace Orvane

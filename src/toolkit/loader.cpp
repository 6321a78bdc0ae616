#include "toolkit/loader.h"

#include <nlohmann/json.hpp>

namespace Orvane {

void Loader::SetFit(Fit newFit) {
    fit = newFit;
    Redraw();
}

void Loader::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "fit") {
        SetFit(value == "inside" ? Fit::Inside : value == "cover" ? Fit::Cover : value == "none" ? Fit::None : Fit::Fill);
    } else {
        Image::SetProperty(key, value);
    }
}

Rect Loader::Place(float width, float height) const {
    if (fit == Fit::Fill || width <= 0 || height <= 0) return Area();
    float across = Width() / width, along = Height() / height;
    float by = fit == Fit::None ? 1 : fit == Fit::Inside ? std::min(across, along) : std::max(across, along);
    return {(Width() - width * by) / 2, (Height() - height * by) / 2, width * by, height * by};
}

}  // namespace Orvane

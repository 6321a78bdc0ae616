/*
 * Fits a picture into the loader's area: Place narrows source to the part to be shown and returns
 * where that part goes, by the fit that SetFit or a layout property has chosen.
 */
#include "toolkit/loader.h"

#include <nlohmann/json.hpp>

namespace Orvane {

void Loader::SetFit(Fit newFit) {
    fit = newFit;
    Redraw();
}

void Loader::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "fit") {
        SetFit(value == "inside"      ? Fit::Inside
               : value == "cover"     ? Fit::Cover
               : value == "cover top" ? Fit::CoverTop
               : value == "none"      ? Fit::None
                                      : Fit::Fill);
    } else {
        Image::SetProperty(key, value);
    }
}

Rect Loader::Place(Rect& source) const {
    if (fit == Fit::Fill || source.Empty()) return Area();
    float across = Width() / source.width, along = Height() / source.height;
    if (fit == Fit::Cover || fit == Fit::CoverTop) {
        // What would stand over the edges is cut from the picture.
        float by = std::max(across, along);
        // The part of the picture that fills the area at this scale. A 200 by 100 picture in a 100
        // by 100 area has by = 1, so 100 by 100 of it is seen, from x = 50.
        Vec2 seen{Width() / std::max(by, 0.001f), Height() / std::max(by, 0.001f)};
        source = {source.x + (source.width - seen.x) / 2, source.y + (fit == Fit::Cover ? (source.height - seen.y) / 2 : 0), seen.x,
                  seen.y};
        return Area();
    }
    float by = fit == Fit::None ? 1 : std::min(across, along);
    return {(Width() - source.width * by) / 2, (Height() - source.height * by) / 2, source.width * by, source.height * by};
}

}  // namespace Orvane

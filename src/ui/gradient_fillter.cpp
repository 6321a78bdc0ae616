/*
 * Fades a painted object towards its edges by scaling the pixels near them. SetTarget installs a
 * paint filter that shares its border widths with this object, so Update can change them and ask
 * for a redraw without a new filter; Dispose takes the filter off again.
 */
#include "ui/gradient_fillter.h"

#include <algorithm>

namespace Orvane {
namespace {

void Fade(Texture& picture, float borderX, float borderY) {
    auto share = [](int at, int size, float border) {
        // Measured from the pixel's centre to the nearer edge. With a border of 4 the shares are
        // 0.125, 0.375, 0.625 and 0.875, then 1.
        float edge = static_cast<float>(std::min(at, size - 1 - at)) + 0.5f;
        return border > 0 ? std::min(edge / border, 1.f) : 1.f;
    };
    for (int y = 0; y < picture.Height(); ++y) {
        float row = share(y, picture.Height(), borderY);
        for (int x = 0; x < picture.Width(); ++x) {
            float left = row * share(x, picture.Width(), borderX);
            if (left >= 1) continue;
            uint32_t& pixel = picture.Pixels()[y * picture.Width() + x];
            auto by = static_cast<uint32_t>(left * 256);
            // Scales two channels at a time, alpha included. As left is below 1, by is at most 255
            // and no channel runs into its neighbour; at 128 a channel of 200 becomes 100.
            pixel = ((pixel & 0xff00ff) * by >> 8 & 0xff00ff) | ((pixel >> 8 & 0xff00ff) * by & 0xff00ff00);
        }
    }
}

}  // namespace

void GradientFillter::SetTarget(Object* object) {
    Dispose();
    if (!object) return;
    target = object;
    drawn = std::make_shared<Borders>(Borders{softBorderX, softBorderY});
    object->SetPaintFilter([borders = drawn](Texture& picture) { Fade(picture, borders->x, borders->y); });
}

void GradientFillter::Update() {
    if (!drawn || !target) return;
    // A border that was 0 at SetTarget stays off, and one set back to 0 later keeps its last
    // width.
    if (softBorderX > 0 && drawn->x > 0) drawn->x = softBorderX;
    if (softBorderY > 0 && drawn->y > 0) drawn->y = softBorderY;
    target.Get()->Redraw();
}

void GradientFillter::Dispose() {
    if (Object* object = target.Get()) object->SetPaintFilter(nullptr);
    target = {};
    drawn = nullptr;
}

}  // namespace Orvane

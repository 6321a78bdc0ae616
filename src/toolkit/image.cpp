/*
 * Shows a texture whole, sliced, tiled or partly filled. `SetIcon` takes the texture with its
 * slice and tile settings from a package item, while `SetTexture` drops those settings. `DrawSelf`
 * then chooses one way of drawing: radial fills go to `DrawRadial`, sliced pictures to
 * `DrawNinePart`, and the rest are tiled or cut straight.
 */
#include "toolkit/image.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "toolkit/nine_part.h"
#include "toolkit/package.h"

namespace Orvane {

void Image::SetIcon(const std::string& newUrl) {
    // The same address is looked up again if its texture is missing or no longer alive.
    if (url == newUrl && texture && texture->IsAlive()) return;
    url = newUrl;
    PackageItem* known = Package::FindItem(url);
    texture = known ? known->Picture() : nullptr;
    slice = known ? known->slice : Rect();
    tile = known && known->tile;
    // Only an image without any size takes that of its picture; a size set before stays.
    if (texture && Width() == 0 && Height() == 0) SetSize(static_cast<float>(texture->Width()), static_cast<float>(texture->Height()));
    Redraw();
}

void Image::SetTexture(Ref<Texture> newTexture) {
    url.clear();
    slice = {};
    tile = false;
    texture = std::move(newTexture);
    Redraw();
}

void Image::SetColor(Color newColor) {
    if (color == newColor) return;
    color = newColor;
    Redraw();
}

void Image::SetFillAmount(float amount) {
    if (fill == amount) return;
    fill = amount;
    Redraw();
}

void Image::SetFillMethod(FillMethod newMethod, bool fromEnd) {
    method = newMethod;
    backwards = fromEnd;
    Redraw();
}

void Image::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "fill") {
        SetFillAmount(value.get<float>());
    } else if (key == "fillBy") {
        const std::string& way = value.get_ref<const std::string&>();
        // "left" and "up" fill from the far end. Any word not named here fills horizontally from
        // the left.
        SetFillMethod(way == "radial"                ? FillMethod::Radial
                      : way == "up" || way == "down" ? FillMethod::Vertical
                                                     : FillMethod::Horizontal,
                      way == "left" || way == "up");
    } else {
        Object::SetProperty(key, value);
    }
}

void Image::Setup(const nlohmann::json& node, Package& package) {
    for (const char* kind : {"image", "loader"}) {
        auto picture = node.find(kind);
        if (picture == node.end() || !picture->is_string() || picture->get_ref<const std::string&>().empty()) continue;
        std::string reference = picture->get<std::string>();
        // Without a size in the layout, zero lets `SetIcon` take over the picture's own size.
        if (!node.contains("size")) SetSize(0, 0);
        SetIcon(package.Resolve(reference));
        if (!texture) package.Complain("there is no picture " + reference, reference);
    }
    Object::Setup(node, package);
}

void Image::DrawSelf(Canvas& canvas, const DrawState& state) {
    if (!texture || !texture->IsAlive()) return;
    auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    Rect source{0, 0, width, height}, target = Place(source);
    Color tint = color.WithAlpha(state.alpha);
    float part = std::clamp(fill, 0.f, 1.f);
    // The amount counts only with a fill method. A full radial one goes on below and is drawn like
    // a whole picture.
    if (method != FillMethod::None && part <= 0) return;
    if (method == FillMethod::Radial && part < 1) return DrawRadial(canvas, state, target);
    if (slice != Rect()) {
        // A sliced bar gets shorter as a whole, so that its end keeps its shape.
        if (method == FillMethod::Horizontal) {
            // A bar 200 wide, filled to 0.25 from the far end, starts 150 further right and is 50
            // wide.
            if (backwards) target.x += target.width * (1 - part);
            target.width *= part;
        } else if (method == FillMethod::Vertical) {
            if (backwards) target.y += target.height * (1 - part);
            target.height *= part;
        }
        return DrawNinePart(canvas, texture, source, slice, target, state.transform, tint, state.gray);
    }
    if (tile) {
        for (float y = 0; y < target.height; y += height)
            for (float x = 0; x < target.width; x += width) {
                // The last column and row are cut, not squeezed: a picture 100 wide in an area of
                // 250 gives pieces of 100, 100 and 50.
                float w = std::min(width, target.width - x), h = std::min(height, target.height - y);
                canvas.Image(texture, {0, 0, w, h}, {target.x + x, target.y + y, w, h}, state.transform, tint, state.gray);
            }
        return;
    }
    // Cuts source and target by the same share, so that the picture isn't stretched. Backwards at
    // 0.25, a source of 80 keeps 60 to 80, and a target of 160 keeps 120 to 160.
    auto cut = [&](float Rect::*start, float Rect::*length) {
        for (Rect* r : {&source, &target}) {
            if (backwards) r->*start += r->*length * (1 - part);
            r->*length *= part;
        }
    };
    if (method == FillMethod::Horizontal) cut(&Rect::x, &Rect::width);
    if (method == FillMethod::Vertical) cut(&Rect::y, &Rect::height);
    canvas.Image(texture, source, target, state.transform, tint, state.gray);
}

void Image::DrawRadial(Canvas& canvas, const DrawState& state, const Rect& target) const {
    // A fan around the middle, from the top clockwise, cut at the picture's edges.
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    // Takes a point in units of the picture, 0 to 1 each way, and derives both the place and the
    // texture coordinate from it.
    auto add = [&](Vec2 unit) {
        vertices.push_back({{target.x + unit.x * target.width, target.y + unit.y * target.height},
                            {unit.x * static_cast<float>(texture->Width()), unit.y * static_cast<float>(texture->Height())},
                            {}});
    };
    auto edge = [](float turn) {
        float angle = turn * 2 * 3.14159265f, x = std::sin(angle), y = -std::cos(angle);
        // Stretches the direction until it meets the unit square. An eighth of a turn gives x =
        // 0.707 and y = -0.707, so the point is (1, 0), the top right corner.
        float reach = 0.5f / std::max(std::abs(x), std::abs(y));
        return Vec2{0.5f + x * reach, 0.5f + y * reach};
    };
    add({0.5f, 0.5f});
    // `fill` needs no clamp here, as `DrawSelf` only comes here with a share between 0 and 1.
    float from = backwards ? 1 - fill : 0, to = backwards ? 1 : fill;
    add(edge(from));
    // Without the corners passed on the way, the fan would cut straight across them. Backwards at
    // 0.25 it runs from 0.75 to 1 and takes in 0.875, which makes two triangles.
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner > from && corner < to) add(edge(corner));
    add(edge(to));
    for (uint16_t i = 1; size_t(i) + 1 < vertices.size(); ++i) indices.insert(indices.end(), {0, i, static_cast<uint16_t>(i + 1)});
    canvas.Mesh(texture, vertices, indices, state.transform, color.WithAlpha(state.alpha), state.gray);
}

}  // namespace Orvane

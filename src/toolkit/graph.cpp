#include "toolkit/graph.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "toolkit/nine_part.h"

namespace Orvane {
namespace {

/// The disc's picture, and the disc within it: a free pixel all around keeps the ends of flat ellipses round.
constexpr int discSize = 64;
constexpr Rect round{1, 1, discSize - 2, discSize - 2};

/// A white disc with a soft edge, from which round corners and ellipses are cut.
const Ref<Texture>& Disc() {
    static const Ref<Texture> disc = [] {
        Ref<Texture> texture = Texture::Blank(discSize, discSize);
        for (int y = 0; y < discSize; ++y)
            for (int x = 0; x < discSize; ++x) {
                float away = std::hypot(static_cast<float>(x) + 0.5f - discSize / 2.f, static_cast<float>(y) + 0.5f - discSize / 2.f);
                auto alpha = static_cast<uint32_t>(std::clamp(round.width / 2 - away + 0.5f, 0.f, 1.f) * 255);
                texture->Pixels()[y * discSize + x] = alpha * 0x01010101u;
            }
        texture->Changed();
        return texture;
    }();
    return disc;
}

std::vector<Graph*> holders;  ///< those with a native object

}  // namespace

void Graph::UpdateSeen() {
    for (size_t i = 0; i < holders.size(); ++i)
        if (auto held = holders[i]->native) held->SetSeen(holders[i]->Seen());
}

void Graph::SetShape(Shape newShape, Color newColor) {
    shape = newShape;
    color = newColor;
    Redraw();
}

void Graph::SetColor(Color newColor) {
    if (color == newColor) return;
    color = newColor;
    Redraw();
}

void Graph::SetNativeObject(std::shared_ptr<NativeObject> object) {
    if (!native && object) holders.push_back(this);
    if (native && !object) std::erase(holders, this);
    native = std::move(object);
    WantUpdate(native && native->Moves());
    Redraw();
}

void Graph::OnUpdate() {
    Redraw();
}

void Graph::Dispose() {
    SetNativeObject(nullptr);
    Object::Dispose();
}

void Graph::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "graph") {
        // "touch" is a clear area for taps, "place" marks a spot, anything else is a colour.
        if (value.is_string() && value.get_ref<const std::string&>().starts_with('#')) {
            if (shape == Shape::None) shape = Shape::Rectangle;
            Object::SetProperty("color", value);
        }
        if (value == "place") SetTouchable(false);
    } else if (key == "shape") {
        shape = value == "ellipse" ? Shape::Ellipse : Shape::Rectangle;
    } else if (key == "corner") {
        corner = value.get<float>();
    } else {
        Object::SetProperty(key, value);
    }
}

void Graph::DrawSelf(Canvas& canvas, const DrawState& state) {
    Color tint = color.WithAlpha(state.alpha);
    if (shape == Shape::Ellipse) {
        Vec2 rim{Width() / round.width, Height() / round.height};
        canvas.Image(Disc(), {0, 0, discSize, discSize}, {-rim.x, -rim.y, Width() + 2 * rim.x, Height() + 2 * rim.y}, state.transform, tint,
                     state.gray);
    } else if (shape == Shape::Rectangle && corner > 0) {
        DrawNinePart(canvas, Disc(), round, {30, 30, 30, 30}, Area(), state.transform, tint, state.gray, corner / 30);
    } else if (shape == Shape::Rectangle) {
        canvas.Fill(Area(), state.transform, tint);
    }
    if (native) native->Draw(canvas, state);
}

}  // namespace Orvane

/*
 * Shows a texture, or a part of it, in the scene. OnCreated loads the named picture, the setters
 * ask for a new frame, and Draw places the picture by the same Size that callers see.
 */
#include "platform/sprite.h"

#include "platform/content_texture.h"
#include "platform/scene.h"

namespace Orvane {

void Sprite::OnCreated() {
    if (!picture.empty()) SetTexture(ContentTexture(picture));
}

void Sprite::SetTexture(Ref<Texture> newTexture) {
    texture = std::move(newTexture);
    Scene::Redraw();
}

void Sprite::SetSource(const Rect& part) {
    source = part;
    Scene::Redraw();
}

void Sprite::SetPivot(Vec2 point) {
    pivot = point;
    Scene::Redraw();
}

// 200 x 100 pixels at 100 per unit are 2 x 1; without a texture it is zero.
Vec2 Sprite::Size() const {
    if (!texture) return {};
    Vec2 pixels = source.Empty() ? Vec2{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())}
                                 : Vec2{source.width, source.height};
    return pixels * (1 / pixelsPerUnit);
}

void Sprite::Draw(Canvas& canvas, const DrawPlace& place) {
    if (!texture) return;
    Vec2 size = Size();
    Rect part = source.Empty() ? Rect{0, 0, size.x * pixelsPerUnit, size.y * pixelsPerUnit} : source;
    // Pictures have their top above, the scene counts upward.
    Affine upright = place.transform * Affine{1, shear.y, shear.x, 1, 0, 0} * Affine::Scale(1, -1);
    // Y is flipped here: pivot (0.5, 0) and size 2 x 1 give y from -1 to 0, the lower edge at the
    // object's position.
    Rect target{-pivot.x * size.x, -(1 - pivot.y) * size.y, size.x, size.y};
    canvas.Image(texture, part, target, upright, tint.WithAlpha(place.alpha), place.gray, additive ? Blend::Add : Blend::Normal);
}

}  // namespace Orvane

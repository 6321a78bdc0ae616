#pragma once

#include <string>

#include "platform/drawable.h"
#include "platform/texture.h"

namespace Orvane {

/// A picture in the scene.
class Sprite final : public Drawable {
public:
    void OnCreated() override;
    void Draw(Canvas& canvas, const DrawPlace& place) override;

    void SetTexture(Ref<Texture> newTexture);
    const Ref<Texture>& GetTexture() const { return texture; }
    /// The part of the texture that shows; an empty one is the whole.
    void SetSource(const Rect& part);
    /// The point of the picture that stands at the object's position, from its lower left corner, as part of its size.
    void SetPivot(Vec2 point);
    /// In the object's units.
    Vec2 Size() const;

    std::string picture;  ///< the content file, without its ending
    float pixelsPerUnit = 1;
    bool additive = false;  ///< brightens what lies below
    Vec2 shear;             ///< how far its upper edge leans to the right, and its right edge upward, as parts of its size

    FIELDS_AFTER(Drawable, picture, source, pivot, pixelsPerUnit, additive, shear)

private:
    Ref<Texture> texture;
    Rect source;
    Vec2 pivot{0.5f, 0.5f};
};

}  // namespace Orvane

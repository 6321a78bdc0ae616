#pragma once

#include <string>
#include <vector>

#include "platform/drawable.h"

namespace Orvane {

/// Many small pictures that fly and fade: sparks, dust, leaves. It begins anew whenever its object comes back.
class Particles final : public Drawable {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void Draw(Canvas& canvas, const DrawPlace& place) override;

    std::string picture;
    float perSecond = 20;
    int burst = 0;       ///< at once, at the beginning
    float emitting = 0;  ///< seconds; 0 never ends
    Vec2 life{0.5f, 1};  ///< seconds, least and most; so are the others
    Vec2 speed{40, 80};
    Vec2 direction{0, 360};  ///< degrees, 0 is to the right, 90 up
    Vec2 size{0.5f, 1};      ///< times the picture's own
    Vec2 area;               ///< where they begin, around the object
    Vec2 gravity;
    float spin = 0;  ///< degrees a second
    Color from, to{255, 255, 255, 0};
    bool additive = true;

    FIELDS_AFTER(Drawable, picture, perSecond, burst, emitting, life, speed, direction, size, area, gravity, spin, from, to, additive)

private:
    struct Particle {
        Vec2 position, velocity;
        float size, life, age, turn;
    };
    void Emit(float age);
    float Between(Vec2 range);

    std::vector<Particle> particles;
    Ref<Texture> texture;
    float time = 0, owed = 0;
    uint32_t random = 1;
};

}  // namespace Orvane

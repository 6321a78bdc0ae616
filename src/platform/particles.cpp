/*
 * Simulates and draws small pictures that fly, age and vanish. Enabling starts afresh with a
 * burst; each update moves the particles, removes the old ones and emits new ones, and drawing
 * only reads the result.
 */
#include "platform/particles.h"

#include <algorithm>
#include <cmath>

#include "platform/clock.h"
#include "platform/content_texture.h"
#include "platform/scene.h"

namespace Orvane {

void Particles::OnCreated() {
    texture = ContentTexture(picture);
}

void Particles::OnEnabled() {
    particles.clear();
    time = owed = 0;
    for (int i = 0; i < burst; ++i) Emit(0);
}

/// Its own numbers: an effect doesn't disturb the game's.
float Particles::Between(Vec2 range) {
    random = random * 1664525 + 1013904223;
    return Lerp(range.x, range.y, static_cast<float>(random >> 8) / 16777216);
}

void Particles::Emit(float age) {
    float angle = Between(direction) * 3.14159265f / 180, pace = Between(speed);
    Vec2 velocity{std::cos(angle) * pace, std::sin(angle) * pace};
    Vec2 at{Between({-area.x / 2, area.x / 2}), Between({-area.y / 2, area.y / 2})};
    // The least life keeps the division by it in Draw valid.
    particles.push_back({at, velocity, Between(size), std::max(Between(life), 0.01f), age, Between({0, 360})});
}

void Particles::OnUpdate() {
    float seconds = Clock::Delta();
    time += seconds;
    for (Particle& one : particles) {
        one.age += seconds;
        // Speed changes before position, so gravity already counts in the same step.
        one.velocity = one.velocity + gravity * seconds;
        one.position = one.position + one.velocity * seconds;
        one.turn += spin * seconds;
    }
    // Whatever is left has an age below its life, so the colour blend stays below 1.
    std::erase_if(particles, [](const Particle& one) { return one.age >= one.life; });
    // Fractions carry over: 30 per second over 0.05 seconds owe 1.5, so one is emitted and 0.5
    // stays. The limit bounds the number after a long frame.
    if (emitting <= 0 || time < emitting) owed = std::min(owed + perSecond * seconds, 200.f);
    for (; owed >= 1; --owed) Emit(0);
    Scene::Redraw();
}

void Particles::Draw(Canvas& canvas, const DrawPlace& place) {
    if (!texture) return;
    Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    for (const Particle& one : particles) {
        // Read from the right: the centred picture is turned, scaled and mirrored top to bottom,
        // then moved.
        Affine at = place.transform * Affine::Move(one.position.x, one.position.y) * Affine::Scale(one.size, -one.size);
        if (spin != 0) at = at * Affine::Rotate(one.turn);
        Color color = Lerp(from, to, one.age / one.life) * tint;
        canvas.Image(texture, whole, {-whole.width / 2, -whole.height / 2, whole.width, whole.height}, at, color.WithAlpha(place.alpha),
                     place.gray, additive ? Blend::Add : Blend::Normal);
    }
}

}  // namespace Orvane

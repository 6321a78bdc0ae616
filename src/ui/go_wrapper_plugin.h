#pragma once

#include "platform/particles.h"
#include "toolkit/material_go_wrapper.h"

namespace Orvane {

class GoWrapperPlugin {
public:
    /// Makes an effect's particles smaller where the screen is narrower than its design. Each call multiplies again.
    static void SetParticleScale(const MaterialGoWrapper& wrapper, float scale) {
        if (!wrapper.Target()) return;
        for (Particles* particles : wrapper.Target()->GetAll<Particles>(false))
            particles->Owner().SetScale(particles->Owner().Scale() * scale);
    }
};

}  // namespace Orvane

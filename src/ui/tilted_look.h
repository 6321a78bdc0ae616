#pragma once

#include "toolkit/stage.h"

namespace Orvane {

/// Before its gate the city is seen from below and from further away. The loading screen hands that look on to the city's
/// opening; with the last who holds it, the flat one comes back.
class TiltedLook {
public:
    static constexpr float from = -20.6f, to = -18.6f, tilt = 3;

    TiltedLook() {
        if (holders++ == 0) Turn(0);
    }
    ~TiltedLook() {
        if (--holders == 0 && Stage::Instance()) Stage::Instance()->camera = {};
    }
    TiltedLook(const TiltedLook&) = delete;
    TiltedLook& operator=(const TiltedLook&) = delete;

    /// On the way from tilted, 0, to straight, 1.
    static void Turn(float part) {
        if (!Stage::Instance()) return;
        Stage::Instance()->camera = {.position = {0, -5, from + (to - from) * part},
                                     .rotation = {tilt * (1 - part), 0, 0},
                                     .orthographic = false,
                                     .fieldOfView = 30};
    }

private:
    static inline int holders = 0;
};

}  // namespace Orvane

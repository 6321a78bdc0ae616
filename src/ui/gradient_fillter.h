#pragma once

#include "toolkit/object.h"

namespace Orvane {

/// Lets an object fade out towards its edges, over so many pixels. A border counts if it was set before the target.
class GradientFillter {
public:
    GradientFillter() = default;
    ~GradientFillter() { Dispose(); }
    GradientFillter(const GradientFillter&) = delete;
    GradientFillter& operator=(const GradientFillter&) = delete;

    Object* Target() const { return target.Get(); }
    void SetTarget(Object* object);
    void SetBorderX(float x) { softBorderX = x; }
    void SetBorderY(float y) { softBorderY = y; }
    /// Takes over borders that have changed.
    void Update();
    void Dispose();

private:
    struct Borders {
        float x = 0, y = 0;
    };
    WeakRef<Object> target;
    float softBorderX = 0, softBorderY = 0;
    std::shared_ptr<Borders> drawn;
};

}  // namespace Orvane

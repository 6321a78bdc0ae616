#pragma once

#include <cmath>

#include "toolkit/component.h"

namespace Orvane {

/// The turning mark of the cover that says "please wait".
class GlobalWaiting final : public Component {
public:
    void OnConstruct() override {
        turning = Get<Object>("n1");
        WantUpdate();
    }
    void OnUpdate() override {
        float angle = turning->Rotation() + 5;
        turning->SetRotation(angle > 360 ? std::fmod(angle, 360.f) : angle);
    }

private:
    Ref<Object> turning;
};

}  // namespace Orvane

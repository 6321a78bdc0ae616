#pragma once

#include <cmath>

#include "toolkit/component.h"

namespace Orvane {

/// A value from 0 to 1 that the player sets with the child "grip"; "bar" grows up to it.
class Slider : public Component {
public:
    double Value() const { return value; }
    /// By code it changes silently.
    void SetValue(double newValue);
    template <class... Handler>
    void OnChanged(Handler... handler) {
        On(UIEvent::Changed).Add(EventCallback(handler...));
    }

    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void OnConstruct() override;
    bool FollowsFinger(Vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }

protected:
    void OnSizeChanged() override;

private:
    void Follow(EventContext& context);
    void Show();
    /// Half of what is grasped: so much at both ends it doesn't move on.
    float Edge() const;

    double value = 0;
};

}  // namespace Orvane

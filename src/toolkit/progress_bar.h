#pragma once

#include "toolkit/component.h"

namespace Orvane {

/// A bar that shows a value between 0 and a maximum. Its children: "bar" grows across, "bar_v" upward, "title" tells it.
class ProgressBar : public Component {
public:
    /// What was set, also when it lies above the maximum or came before it; only the drawing is limited.
    double Value() const { return value; }
    void SetValue(double newValue);
    double Max() const { return max; }
    void SetMax(double newMax);
    /// From where it is; an earlier one ends there.
    Ref<Tween> TweenValue(double to, float seconds);

    void SetProperty(std::string_view key, const nlohmann::json& value) override;

protected:
    void Build(const nlohmann::json& description, Package& package) override;
    void OnSizeChanged() override;

private:
    void Show();

    enum class Title { Percent, ValueAndMax, Value, Max, None } title = Title::Percent;
    double value = 50, max = 100;
    Vec2 whole;  ///< the bar's full size
    Vec2 builtFor;
    Ref<Tween> moving;
};

}  // namespace Orvane

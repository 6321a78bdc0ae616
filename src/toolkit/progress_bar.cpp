/*
 * Draws a value as a share of its maximum by stretching or filling the children "bar" and "bar_v",
 * and writes it into "title". Changes from code, layout and tween end in Show, which works the
 * share out afresh from value, max and whole. Build has to measure whole while the bars still have
 * their full size, since Show then shortens them.
 */
#include "toolkit/progress_bar.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "toolkit/image.h"

namespace Orvane {

void ProgressBar::SetValue(double newValue) {
    if (moving) moving->Kill();
    if (std::exchange(value, newValue) != newValue) Show();
}

void ProgressBar::SetMax(double newMax) {
    if (max == newMax) return;
    max = newMax;
    Show();
}

Ref<Tween> ProgressBar::TweenValue(double to, float seconds) {
    if (moving) moving->Kill();
    // The tween runs from 0 to 1 and the value is worked out in double, so large values lose no
    // digits to float; at 1 it is exactly the target.
    moving = Tweens::FromTo<float>(0, 1, seconds, [this, from = value, to](float t) {
        value = t == 1 ? to : from + (to - from) * t;
        Show();
    });
    moving->For(this).SetEase(Ease::Linear);
    return moving;
}

void ProgressBar::Build(const nlohmann::json& description, Package& package) {
    Component::Build(description, package);
    if (Object* bar = GetChild("bar")) whole.x = bar->Width();
    if (Object* bar = GetChild("bar_v")) whole.y = bar->Height();
    builtFor = Size();
    Show();
}

void ProgressBar::OnSizeChanged() {
    Component::OnSizeChanged();
    if (builtFor == Vec2()) return;
    // The bars keep their margin in pixels: 180 in a width of 200 becomes 240 when the width grows
    // to 260.
    whole = whole + (Size() - builtFor);
    builtFor = Size();
    Show();
}

void ProgressBar::SetProperty(std::string_view key, const nlohmann::json& given) {
    if (key == "value") {
        SetValue(given.get<double>());
    } else if (key == "max") {
        SetMax(given.get<double>());
    } else if (key == "titleType") {
        title = given == "value/max" ? Title::ValueAndMax
                : given == "value"   ? Title::Value
                : given == "max"     ? Title::Max
                : given == "none"    ? Title::None
                                     : Title::Percent;
        Show();
    } else {
        Component::SetProperty(key, given);
    }
}

void ProgressBar::Show() {
    // A maximum of 0 or less counts as empty. 150 of 100 fills the bar and reads 100%, while
    // "value/max" still reads 150/100.
    auto part = static_cast<float>(max > 0 ? std::clamp(value / max, 0.0, 1.0) : 0);
    auto grow = [&](const char* name, bool across) {
        Object* bar = GetChild(name);
        if (!bar) return;
        auto* image = dynamic_cast<Image*>(bar);
        if (image && image->FillsByAmount()) return image->SetFillAmount(part);
        across ? bar->SetWidth(whole.x * part) : bar->SetHeight(whole.y * part);
    };
    grow("bar", true);
    grow("bar_v", false);
    Object* text = GetChild("title");
    if (!text) return;
    switch (title) {
        case Title::Percent: text->SetText(fmt::format("{}%", static_cast<int>(part * 100))); break;
        case Title::ValueAndMax: text->SetText(fmt::format("{}/{}", static_cast<int64_t>(value), static_cast<int64_t>(max))); break;
        case Title::Value: text->SetText(fmt::format("{}", static_cast<int64_t>(value))); break;
        case Title::Max: text->SetText(fmt::format("{}", static_cast<int64_t>(max))); break;
        case Title::None: text->SetText(""); break;
    }
}

}  // namespace Orvane

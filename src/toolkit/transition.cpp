#include "toolkit/transition.h"

#include <map>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "toolkit/component.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

Vec3 ReadValue(const nlohmann::json& value) {
    if (value.is_boolean()) return {value.get<bool>() ? 1.f : 0.f, 0, 0};
    Vec2 pair = layout::ReadVec2(value);
    return {pair.x, pair.y, 0};
}

Vec3 Current(const Object& target, const std::string& property) {
    if (property == "at") return {target.X(), target.Y(), 0};
    if (property == "size") return {target.Width(), target.Height(), 0};
    if (property == "scale") return {target.Scale().x, target.Scale().y, 0};
    if (property == "rotation") return {target.Rotation(), 0, 0};
    if (property == "alpha") return {target.Alpha(), 0, 0};
    return {target.Visible() ? 1.f : 0.f, 0, 0};
}

Ease EaseNamed(const std::string& name) {
    static const std::map<std::string, Ease> names = {
        {"linear", Ease::Linear},    {"in", Ease::InQuad},         {"out", Ease::OutQuad},       {"in-out", Ease::InOutQuad},
        {"in-cubic", Ease::InCubic}, {"out-cubic", Ease::OutCubic}, {"in-back", Ease::InBack},    {"out-back", Ease::OutBack},
        {"in-expo", Ease::InExpo},   {"out-expo", Ease::OutExpo},   {"bounce", Ease::OutBounce},  {"elastic", Ease::OutElastic},
        {"in-out-sine", Ease::InOutSine}};
    auto known = names.find(name);
    return known == names.end() ? Ease::OutQuad : known->second;
}

}  // namespace

// A step: {"of": "title", "alpha": [0, 1], "at": 0.2, "for": 0.3, "ease": "out-back"}; positions are "move".
Transition::Transition(Component& owner, std::string newName, const nlohmann::json& description, Package& package)
    : name(std::move(newName)), owner(&owner) {
    const nlohmann::json& list = description.is_object() ? description["steps"] : description;
    if (description.is_object()) repeat = description.value("repeat", 1);
    for (const auto& node : list) {
        Step step;
        std::string target = node.value("of", "");
        Object* object = target.empty() ? &owner : owner.GetChild(target);
        if (!object) {
            package.Complain("the transition " + name + " has no child " + target, target);
            continue;
        }
        step.target = object;
        step.at = node.value("at", 0.f);
        step.seconds = node.value("for", 0.f);
        step.ease = EaseNamed(node.value("ease", ""));
        for (const char* property : {"move", "size", "scale", "rotation", "alpha", "visible", "color", "sound", "transition", "page"}) {
            auto value = node.find(property);
            if (value == node.end()) continue;
            step.property = std::string_view(property) == "move" ? "at" : property;
            if (value->is_string() && step.property != "color") {
                step.text = value->get<std::string>();
            } else if (step.property == "color") {
                step.hasFrom = value->is_array();
                step.fromColor = layout::ReadColor(value->is_array() ? (*value)[0] : *value);
                step.toColor = layout::ReadColor(value->is_array() ? (*value)[1] : *value);
            } else {
                // Two pairs, or two numbers for what is one number, are "from, to"; otherwise it starts where it is.
                bool pairs = step.property == "at" || step.property == "size" || step.property == "scale";
                step.hasFrom = value->is_array() && value->size() == 2 && (!pairs || (*value)[0].is_array());
                step.from = ReadValue(step.hasFrom ? (*value)[0] : *value);
                step.to = ReadValue(step.hasFrom ? (*value)[1] : *value);
            }
        }
        duration = std::max(duration, step.at + step.seconds);
        steps.push_back(std::move(step));
    }
    if (description.is_object() && description.value("auto", false)) SetAutoPlay(true);
}

void Transition::SetAutoPlay(bool value) {
    if (value && !playing) Play(repeat, 0, nullptr);
    if (!value) Stop(false);
}

void Transition::Play(std::function<void()> ended) {
    Play(repeat, 0, std::move(ended));
}

void Transition::Play(int times, float delay, std::function<void()> ended) {
    running.Stop();
    completed = std::move(ended);
    if (!owner) {
        // A layout that lacks it has nothing to wait for.
        if (auto call = std::exchange(completed, nullptr)) call();
        return;
    }
    playing = true;
    running = routines.Start(Run(times, delay));
}

Routine Transition::Run(int times, float delay) {
    Ref<Transition> keep = this;
    if (delay > 0) co_await Seconds(delay);
    for (int round = 0; times < 0 || round < times; ++round) {
        // Steps without a beginning start from what they find.
        for (Step& step : steps)
            if (Object* target = step.target.Get(); target && !step.hasFrom) {
                step.from = Current(*target, step.property);
                step.fromColor = target->GetColor();
            }
        float before = -1, now = 0;
        ApplyAt(before, now);
        while (now < duration) {
            co_await NextFrame();
            before = now;
            now = std::min(duration, now + Clock::Delta() * timeScale);
            ApplyAt(before, now);
        }
        if (duration <= 0) co_await NextFrame();
    }
    playing = false;
    if (auto call = std::exchange(completed, nullptr)) call();
}

void Transition::ApplyAt(float before, float now) {
    for (const Step& step : steps) {
        if (now < step.at || before > step.at + step.seconds) continue;
        bool begins = before < step.at;
        if (!step.text.empty() && !begins) continue;
        Apply(step, step.seconds > 0 ? EaseAt(step.ease, (now - step.at) / step.seconds) : 1);
    }
}

void Transition::Apply(const Step& step, float part) const {
    Object* target = step.target.Get();
    if (!target) return;
    Vec3 value = part >= 1 ? step.to : Lerp(step.from, step.to, part);
    if (step.property == "at") {
        target->SetPosition(value.x, value.y);
    } else if (step.property == "size") {
        target->SetSize(value.x, value.y);
    } else if (step.property == "scale") {
        target->SetScale(value.x, value.y);
    } else if (step.property == "rotation") {
        target->SetRotation(value.x);
    } else if (step.property == "alpha") {
        target->SetAlpha(value.x);
    } else if (step.property == "visible") {
        target->SetVisible(step.to.x != 0);
    } else if (step.property == "color") {
        target->SetColor(part >= 1 ? step.toColor : Lerp(step.fromColor, step.toColor, part));
    } else if (step.property == "sound") {
        Stage::PlaySound(step.text);
    } else if (auto* component = dynamic_cast<Component*>(target)) {
        if (step.property == "transition") {
            component->GetTransition(step.text)->Play();
        } else if (size_t equals = step.text.find('='); equals != std::string::npos) {
            component->GetController(step.text.substr(0, equals))->SetPage(step.text.substr(equals + 1));
        }
    }
}

void Transition::Stop(bool toEnd, bool callBack) {
    if (!playing) return;
    playing = false;
    running.Stop();
    if (toEnd)
        for (const Step& step : steps)
            if (step.text.empty()) Apply(step, 1);
    auto call = std::exchange(completed, nullptr);
    if (callBack && call) call();
}

void Transition::Reset() {
    Stop(false);
    for (auto step = steps.rbegin(); step != steps.rend(); ++step)
        if (step->text.empty() && step->property != "visible") Apply(*step, 0);
}

void Transition::ShiftKeyFrames(const Object* target, Vec2 by) {
    for (Step& step : steps)
        if (step.property == "at" && step.target.Get() == target) {
            step.from = step.from + Vec3{by.x, by.y, 0};
            step.to = step.to + Vec3{by.x, by.y, 0};
        }
}

}  // namespace Orvane

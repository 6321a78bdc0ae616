/*
 * Puts a countdown label on a parent and runs it through the engine's shared countDowns. It is
 * hidden at first; once RegisterEvent has been called, events can start, show or hide it. Showing
 * and counting are separate, so an event that shows the label doesn't start a count.
 */
#include "widgets/count_down_component.h"

#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "toolkit/package.h"

namespace Orvane {

Ref<CountDownComponent> CountDownComponent::Create(Component& parent, Vec2 position) {
    // The cast gives null if the object is lacking or of another class, and then nothing is added
    // to the parent.
    Ref<CountDownComponent> made = dynamic_cast<CountDownComponent*>(Package::CreateObject("CommonTools", "CountDownComponent").Get());
    if (!made) return nullptr;
    parent.AddChild(made);
    made->SetPosition(position);
    return made;
}

void CountDownComponent::OnConstruct() {
    SetCountDownActice(false);
}

void CountDownComponent::RegisterEvent() {
    events.On(MessageDefine::UpdateCountDown, this, &CountDownComponent::UpdateCountDown, "CountDownComponent.UpdateCountDown");
    events.On(MessageDefine::ShowCountDown, this, &CountDownComponent::ShowCountDown, "CountDownComponent.ShowCountDown");
    events.On(MessageDefine::HideCountDown, this, &CountDownComponent::HideCountDown, "CountDownComponent.HideCountDown");
}

void CountDownComponent::UpdateCountDown(EventArgs* args) {
    auto* given = As<CountDownArgs>(args);
    // Arguments of another type change nothing, not even whether the label shows.
    if (!given) return;
    SetCountDownActice(true);
    Init(given->countDownTime, given->handler);
}

void CountDownComponent::Init(int countDown, std::function<void(int64_t left)> handler) {
    GameEngine::Instance()->countDowns.Add(*Get("countDownLabel"), countDown, true, nullptr, std::move(handler));
}

SCRIPT_ARGS(CountDownArgs, countDownTime, handler)

}  // namespace Orvane

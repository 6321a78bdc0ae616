#pragma once

#include <functional>

#include "engine/event_system.h"
#include "toolkit/component.h"

namespace Orvane {

struct CountDownArgs final : EventArgs {
    int countDownTime = 0;                      ///< seconds
    std::function<void(int64_t left)> handler;  ///< each second
    explicit CountDownArgs(int seconds = 0, std::function<void(int64_t)> handler = nullptr)
        : countDownTime(seconds), handler(std::move(handler)) {}
};

/// Seconds that run down on the screen. Events start it (UpdateCountDown with a CountDownArgs), show it and hide it.
class CountDownComponent final : public Component {
public:
    /// None when the package lacks it.
    static Ref<CountDownComponent> Create(Component& parent, Vec2 position);
    void OnConstruct() override;

    void RegisterEvent();
    void UnRegisterEvent() { events.Clear(); }
    void Init(int countDown, std::function<void(int64_t left)> handler = nullptr);
    /// Hidden it counts on.
    void SetCountDownActice(bool active) { Get("countDownLabel")->SetVisible(active); }

private:
    void UpdateCountDown(EventArgs* args);
    void ShowCountDown() { SetCountDownActice(true); }
    void HideCountDown() { SetCountDownActice(false); }
    EventScope events;
};

}  // namespace Orvane

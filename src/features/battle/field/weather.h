#pragma once

#include "platform/scene_object.h"

namespace Orvane::GameBattleMsg {
class WeatherInfo;
}

namespace Orvane {

/// The weather over a battle: what is seen and heard of it.
class Weather {
public:
    Weather() = default;
    ~Weather() { Stop(); }
    Weather(const Weather&) = delete;
    Weather& operator=(const Weather&) = delete;

    /// As each round tells it: it sets in, changes, or is over.
    void UpdateWeather(const GameBattleMsg::WeatherInfo& info);
    void SetWeatherVisable(bool isShow);
    bool IsShown() const { return weatherId != 0; }

private:
    void Stop();

    Ref<SceneObject> weatherObj;
    int weatherId = 0;
};

}  // namespace Orvane

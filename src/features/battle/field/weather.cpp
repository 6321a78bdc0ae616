/*
 * Shows and plays the weather that the battle's messages report. UpdateWeather ends it, keeps it
 * or replaces it, and both ending and replacing go through Stop; `weatherId` is 0 while there is
 * none, and IsShown reads just that.
 */
#include "battle/field/weather.h"

#include "battle/field/avatar_effects.h"
#include "battle/field/background_manager.h"
#include "battle/field/prefab_effect.h"
#include "data/skill/weather_table.h"
#include "media/audio_manager.h"
#include "platform/log.h"
#include "platform/tween.h"
#include "protocol/battle_unit.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr int over = 1, present = 2;  ///< levels of a weather
constexpr float secondsToCome = 0.5f;

}  // namespace

void Weather::UpdateWeather(const GameBattleMsg::WeatherInfo& info) {
    if (info.weatherlevel() == over) {
        // The tint has to be reset before Stop, which clears the id that IsShown reads.
        if (BackGroundManager* scene = IsShown() ? BackGroundManager::Instance() : nullptr) {
            scene->SetUsualTint({});
            scene->Untint(secondsToCome);
        }
        return Stop();
    }
    // The same weather told again goes on undisturbed, and levels other than these two change
    // nothing.
    if (info.weatherlevel() != present || info.weatherid() == weatherId) return;
    // The old weather goes before the new one is looked up, so an unknown id leaves none at all.
    Stop();
    const WeatherTableData* row = Tables::Get<WeatherDataSet>().WeatherList.Find(info.weatherid());
    if (!row) return LogSystem::Error("there is no weather {0}", info.weatherid());
    // Set before the effect is made: without an object the weather still counts as shown, and Stop
    // still ends its sound.
    weatherId = info.weatherid();
    weatherObj = AvatarEffectCtrl::EffectInit(AvatarEffectCtrl::Find(row->weatherEffect_1));
    if (weatherObj) {
        // It comes down, or rises.
        bool falls = row->weatherEffect_1 == "Weather_rain";
        // Rain starts 60 above its place and other effects 100 below; both reach zero in half a
        // second.
        weatherObj->SetPosition({0, falls ? 60.f : -100.f, 0});
        Tweens::To<Vec3>([object = weatherObj] { return object->Position(); },
                         [object = weatherObj](Vec3 place) { object->SetPosition(place); }, Vec3{}, secondsToCome)
            ->For(weatherObj.Get());
        if (auto* prefab = weatherObj->Get<PrefabEffect>()) {
            prefab->InitEffect(1);
        } else {
            LogSystem::Error("This item need PrefabEffect component!      {0}", row->weatherEffect_1);
        }
    }
    if (UIManager* ui = UIManager::Instance()) ui->ShowPromptByDesId(row->weatherDescription_1);
    if (AudioManager* audio = AudioManager::Instance(); audio && !row->bgm_1.empty()) audio->PlayWeather(row->bgm_1);
}

void Weather::SetWeatherVisable(bool isShow) {
    if (weatherObj) weatherObj->SetActive(isShow);
}

void Weather::Stop() {
    // Makes repeated calls harmless, such as the destructor's after the weather has already ended.
    if (!weatherId) return;
    weatherId = 0;
    if (auto gone = std::exchange(weatherObj, nullptr)) gone->Destroy();
    if (AudioManager* audio = AudioManager::Instance()) audio->StopWeather();
}

}  // namespace Orvane

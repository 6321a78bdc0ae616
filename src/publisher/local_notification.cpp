/*
 * Works out when each reminder is due and hands it to the current SDKUtil as a list of texts.
 * PushAll reads the server's time once, derives all the due times from it with the player's
 * stamina and the constant table, and passes them to Push for wording and formatting. Nothing is
 * stored here; ClearAll asks the SDK to drop what was set.
 */
#include "publisher/local_notification.h"

#include <fmt/format.h>

#include <cstdio>
#include <ctime>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "platform/log.h"
#include "publisher/sdk_util.h"

namespace Orvane {

using namespace std::chrono;
using LocalTime = LocalNotificationManager::LocalTime;

LocalTime LocalNotificationManager::Now() {
    time_t now = static_cast<time_t>(TimeDataTool::GetCurrentTimeAsLong());
    tm here{};
    localtime_r(&now, &here);
    // tm counts years from 1900 and months from 0, hence the two additions: 124 and 2 stand for
    // March 2024.
    return local_days(year(here.tm_year + 1900) / (here.tm_mon + 1) / here.tm_mday) + hours(here.tm_hour) + minutes(here.tm_min) +
           seconds(here.tm_sec);
}

LocalTime LocalNotificationManager::NextDaily(LocalTime now, const std::string& timeOfDay) {
    int hour = 0, minute = 0;
    if (std::sscanf(timeOfDay.c_str(), "%d:%d", &hour, &minute) != 2 || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        LogSystem::Error("{0} is no time of day for a reminder", timeOfDay);
    LocalTime today = floor<days>(now) + hours(hour) + minutes(minute);
    // With "12:30", a call at 12:30:00 gives today and one at 12:30:01 gives tomorrow.
    return now > today ? today + days(1) : today;
}

void LocalNotificationManager::ClearAll() {
    if (auto* sdk = SDKUtil::Instance()) sdk->ClearLocalMessage();
}

void LocalNotificationManager::PushAll() {
    auto* hub = ServerDataManager::Instance();
    // Push uses SDKUtil::Instance() without a check of its own, so this test has to stay ahead of
    // it.
    if (!SDKUtil::Instance() || !hub) return;
    LocalTime now = Now();
    const ServerPlayerData& player = hub->playerData;
    // The constant serves as seconds per missing point. With 100 at most, 40 in hand and a
    // constant of 300, the reminder comes after 60 * 300 = 18000 seconds, or five hours. Full or
    // overfull stamina sets none.
    if (int64_t missing = player.MaxStamina() - player.GetCurrenyCount(CurrencyId::Stamina); missing > 0)
        Push(NotificationType::EnergeFull, "EnergeFullTitle", "EnergeFullContent",
             now + seconds(ConstantDataTool::GetIntVal("manual_overtime") * missing));
    Push(NotificationType::Noon, "PUSH_NOON_TITLE", "PUSH_NOON_CONTENT", NextDaily(now, ConstantDataTool::GetStrVal("push_noon")));
    Push(NotificationType::Night, "PUSH_NIGHT_TITLE", "PUSH_NIGHT_CONTENT", NextDaily(now, ConstantDataTool::GetStrVal("push_night")));
    // Counted from this call, so the hour is that of the call; the number of days comes from the
    // table, not from the name.
    Push(NotificationType::ThreeDay, "PUSH_3DAY_TITLE", "PUSH_3DAY_CONTENT", now + days(ConstantDataTool::GetIntVal("push_3day")));
    Push(NotificationType::ServenDay, "PUSH_7DAY_TITLE", "PUSH_7DAY_CONTENT", now + days(ConstantDataTool::GetIntVal("push_7day")));
}

void LocalNotificationManager::Push(NotificationType type, const std::string& titleKey, const std::string& contentKey, LocalTime when) {
    // Splits the moment into its date and the time since midnight. 7 March 2024, 09:05:40 is sent
    // as "20240307", "09" and "05"; the seconds are dropped.
    auto day = floor<days>(when);
    year_month_day date(day);
    hh_mm_ss time(when - day);
    SDKUtil::Instance()->PushLocal(
        {"0", std::to_string(static_cast<int>(type)), LocalizedDataTool::GetString(titleKey), LocalizedDataTool::GetString(contentKey),
         fmt::format("{}{:02}{:02}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day())),
         fmt::format("{:02}", time.hours().count()), fmt::format("{:02}", time.minutes().count())});
}

}  // namespace Orvane

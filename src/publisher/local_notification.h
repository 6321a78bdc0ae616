#pragma once

#include <chrono>
#include <string>

namespace Orvane {

enum class NotificationType { EnergeFull = 0, Noon = 1, Night = 2, ThreeDay = 3, ServenDay = 7 };

/// Reminders that the device shows while the game is away: full stamina, noon, night, and three and seven days of absence.
class LocalNotificationManager {
public:
    /// A reminder's date and time of day, as the device's clock will show them.
    using LocalTime = std::chrono::local_seconds;

    /// Takes back all that have been set.
    static void ClearAll();
    /// Sets all that make sense now.
    static void PushAll();

    /// When a daily reminder comes next; `timeOfDay` is "12:30". Midnight (the time itself counts as today) for a broken text.
    static LocalTime NextDaily(LocalTime now, const std::string& timeOfDay);
    /// The server's time on this device's clock.
    static LocalTime Now();

private:
    static void Push(NotificationType type, const std::string& titleKey, const std::string& contentKey, LocalTime when);
};

}  // namespace Orvane

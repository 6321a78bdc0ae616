#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <vector>

namespace Orvane {

/// The one source of "now" and of every text that tells a time. The game's clock shows the server's instant at UTC+8, in
/// whatever time zone the device is. The game's day begins at 05:00 on it.
class TimeDataTool {
public:
    using Moment = std::chrono::local_time<std::chrono::milliseconds>;  ///< on the game's clock
    using Span = std::chrono::milliseconds;

    static constexpr int64_t OneDaySeconds = 86400, OneHourSeconds = 3600, SeverDaySeconds = 604800;

    /// Seconds since 1970, UTC, as the server sends them.
    static void SetServerTime(int64_t seconds);
    static int64_t GetCurrentTimeAsLong() { return GetCurrentTimeAsLongInt64() / 1000; }
    static int64_t GetCurrentTimeAsLongInt64();  ///< milliseconds
    static Moment GetCurrentTime();
    static int GetHourTime();
    static Moment GetDateTime(int64_t seconds);
    static int64_t GetLongTime(Moment moment);
    /// Seconds since 1970 as a date and time in UTC.
    static Moment GetServerDateTime(int64_t seconds);
    /// The server's instant in the device's own time zone.
    static Moment GetDeviceTime();

    /// "2026-12-24 18:00", or a time of day for today. Throws std::invalid_argument for anything else.
    static Moment TransfromStr(const std::string& text);
    /// Monday is 1, Sunday 7.
    static int GetDayOfWeek(Moment moment);
    /// On the same date of the game's clock; 0 is no time.
    static bool IsTodayTimeBySpan(int64_t seconds);

    static Moment GetThisDayEndTime();
    static Moment GetRefreshTime() { return GetThisDayEndTime() - std::chrono::seconds(1); }
    /// Until the midnight that begins the date so many days ahead.
    static Span GetRestBackTimeShow(int days);
    /// The time until the month's refresh.
    static std::string GetRestTimeShow();

    struct OpenWindow {
        std::vector<int> weekopen;       ///< weekdays; none for every day
        std::string starttime, endtime;  ///< empty without
        int showduration = 0;            ///< days
    };
    /// Whether it is open now, and for how long still; 0 for always.
    static bool CanOpenTarget(const OpenWindow& window, Span& left);

    // How long ago.
    static std::string GetOfflineDesc(int64_t logouttime);
    static std::string GetOfflineTimeShow(int64_t time);
    static std::string GetTimeStr(int64_t seconds);
    // How long still.
    static std::string RemainTimeShow(Moment end);
    static std::string GetRemainTimeShow(int64_t time) { return RemainTimeShow(GetDateTime(time)); }
    static std::string RemainTime(Moment end, bool isSecond);
    static std::string GetMissionTimeShow(Moment end);
    /// Until this time of day comes next, "07:05:09".
    static std::string GetRemainTimeShow(const std::string& timeOfDay);
    /// "1|2|3|4" for days, hours, minutes and seconds.
    static std::string RemainTimeSpine(Moment end);
    static std::string GetRemainTimeDay(int64_t time);
    static std::string GetRemainTimeDay(Moment end);
    static std::string GetRemainTimeHMS(int64_t targetTime);
    static std::string GetTimeMS(int64_t totalSeconds);
    static std::string GetTimeSpanShow(Span span);
};

}  // namespace Orvane

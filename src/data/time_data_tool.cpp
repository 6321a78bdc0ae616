/*
 * Turns the server's clock into dates, countdowns and opening hours, and offers them to scripts.
 * The clock counts milliseconds since 1970 in UTC; GetCurrentTime and GetDateTime add eight hours,
 * so that days and hours read from a Moment are those of UTC+8. Differences are only right between
 * moments shifted in the same way. Countdown texts split a Span into Parts and pick a localized
 * text or a digit format. The script module at the end binds these functions, with small adapters
 * where one script name takes several types.
 */
#include "data/time_data_tool.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <stdexcept>
#include <variant>

#include "data/localized_data_tool.h"
#include "engine/event_system.h"
#include "engine/script/class.h"
#include "engine/script/date_time.h"

namespace Orvane {

/// For scripts, a span is a number of seconds.
template <>
struct ScriptType<TimeDataTool::Span> {
    static void Push(lua_State* state, TimeDataTool::Span span) { lua_pushnumber(state, std::chrono::duration<double>(span).count()); }
    static TimeDataTool::Span Read(lua_State* state, int index) {
        // A double can lie just below the fraction it stands for. Rounding finds the nearest tick
        // where a cast would lose one.
        return std::chrono::round<TimeDataTool::Span>(std::chrono::duration<double>(ReadValue<double>(state, index)));
    }
};
// A row that says when something is open, or a table like one.
SCRIPT_VALUE(TimeDataTool::OpenWindow, weekopen, starttime, endtime, showduration)

namespace {

using namespace std::chrono;
using Moment = TimeDataTool::Moment;
using Span = TimeDataTool::Span;

/// Whole parts of a span, each with its sign.
struct Parts {
    int64_t days, hours, minutes, seconds;

    explicit Parts(Span span) {
        // Fractions of a second are cut off towards zero, and so are the divisions below. 93784
        // seconds give 1 day, 2 hours, 3 minutes and 4 seconds; -90 seconds give -1 minute and -30
        // seconds.
        int64_t all = duration_cast<std::chrono::seconds>(span).count();
        days = all / 86400;
        hours = all % 86400 / 3600;
        minutes = all % 3600 / 60;
        seconds = all % 60;
    }
};

std::string Text(const char* key, int64_t value) {
    return LocalizedDataTool::GetStringWithFormat(key, value);
}

local_days DateOf(Moment moment) {
    // floor goes down to midnight for moments before 1970 too, where a cast would go up.
    return floor<days>(moment);
}

// Reads "year-month-day hour:minute[:second]", or a time of day alone, which then belongs to
// `today`. Throws std::invalid_argument when the text doesn't fit.
Moment Parse(const char* text, local_days today) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, end = 0;
    // %n stores how many characters were read and isn't counted in the result, so a full date
    // gives 3. "10:30" stops at the colon with 1, and the text is then read from its start as a
    // time.
    if (std::sscanf(text, "%d-%d-%d %n", &year, &month, &day, &end) == 3) {
        year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                            std::chrono::day(static_cast<unsigned>(day))};
        // Refuses days that the calendar doesn't have, such as February 30.
        if (!date.ok()) throw std::invalid_argument(text);
        today = local_days(date);
        text += end;
    }
    int read = std::sscanf(text, "%d:%d:%d", &hour, &minute, &second);
    // Seconds may be missing, so two numbers are enough. Hour 24 is let through: "24:00" is the
    // midnight that ends the day.
    if (read < 2 || hour < 0 || hour > 24 || minute < 0 || minute > 59 || second < 0 || second > 59) throw std::invalid_argument(text);
    return today + hours(hour) + minutes(minute) + seconds(second);
}

/// "07", "125", "-01"
std::string TwoDigits(int64_t value) {
    // The sign is written apart because a width of 2 would count it, and -1 would come out as "-1"
    // instead of "-01".
    return fmt::format("{}{:02}", value < 0 ? "-" : "", std::abs(value));
}

}  // namespace

void TimeDataTool::SetServerTime(int64_t seconds) {
    // The event system's clock runs in milliseconds.
    EventSystem::SetServerTime(seconds * 1000);
}

int64_t TimeDataTool::GetCurrentTimeAsLongInt64() {
    return static_cast<int64_t>(EventSystem::GetServerTime());
}

Moment TimeDataTool::GetCurrentTime() {
    // The eight hours make midnight and the hour those of UTC+8, whatever zone the device is in.
    return Moment(milliseconds(GetCurrentTimeAsLongInt64()) + hours(8));
}

int TimeDataTool::GetHourTime() {
    Moment now = GetCurrentTime();
    return static_cast<int>(duration_cast<hours>(now - DateOf(now)).count());
}

Moment TimeDataTool::GetDateTime(int64_t seconds) {
    return Moment(std::chrono::seconds(seconds) + hours(8));
}

int64_t TimeDataTool::GetLongTime(Moment moment) {
    // Undoes the shift of GetDateTime, and drops the milliseconds.
    return duration_cast<seconds>(moment.time_since_epoch() - hours(8)).count();
}

Moment TimeDataTool::TransfromStr(const std::string& text) {
    return Parse(text.c_str(), DateOf(GetCurrentTime()));
}

int TimeDataTool::GetDayOfWeek(Moment moment) {
    // Monday is 1 and Sunday is 7; CanOpenTarget looks for this number in weekopen.
    return static_cast<int>(weekday(DateOf(moment)).iso_encoding());
}

bool TimeDataTool::IsTodayTimeBySpan(int64_t seconds) {
    // 0 stands for no time at all and is not today.
    return seconds != 0 && DateOf(GetDateTime(seconds)) == DateOf(GetCurrentTime());
}

Moment TimeDataTool::GetThisDayEndTime() {
    Moment now = GetCurrentTime();
    // The day ends at five in the morning. The current milliseconds are added so that the
    // difference from now is in whole seconds: at 03:00:00.250 the end is 05:00:00.250, two hours
    // away.
    Moment end = DateOf(now) + hours(5) + duration_cast<milliseconds>(now.time_since_epoch()) % 1000;
    // From five o'clock on, the end is tomorrow's: at 06:00 it is 23 hours away.
    return GetHourTime() <= 4 ? end : end + days(1);
}

Moment TimeDataTool::GetServerDateTime(int64_t seconds) {
    // Without the eight hours this is UTC, so it mustn't be subtracted from GetCurrentTime.
    return Moment(std::chrono::seconds(seconds));
}

Moment TimeDataTool::GetDeviceTime() {
    int64_t now = GetCurrentTimeAsLongInt64();
    auto seconds = static_cast<std::time_t>(now / 1000);
    std::tm local{};
    localtime_r(&seconds, &local);
    // The time is still the server's; the device gives only its zone's offset, taken for this very
    // second so that summer time is right.
    return Moment(milliseconds(now) + std::chrono::seconds(local.tm_gmtoff));
}

Span TimeDataTool::GetRestBackTimeShow(int ahead) {
    Moment now = GetCurrentTime();
    // Counts to a midnight: at 22:30, 1 gives an hour and a half, and 0 gives the negative time
    // since today began.
    return DateOf(now) + days(ahead) - now;
}

std::string TimeDataTool::GetRestTimeShow() {
    Moment now = GetCurrentTime();
    year_month_day date(DateOf(now));
    auto last = year_month_day_last(date.year(), month_day_last(date.month())).day();
    // Today counts as a day left. On April 29 that is 30 - 29 + 1 = 2; on April 30 it is 1, and
    // the hours and minutes until midnight are shown instead.
    int64_t left = static_cast<unsigned>(last) - static_cast<unsigned>(date.day()) + 1;
    if (left >= 2) return Text("REFRESH_TIME_DAY", left);
    Parts rest(GetRestBackTimeShow(1));
    return fmt::format("{:02}:{:02}", rest.hours, rest.minutes);
}

bool TimeDataTool::CanOpenTarget(const OpenWindow& window, Span& left) {
    // Stays 0 when the target is closed, and also when it is open without limit.
    left = Span(0);
    if (window.weekopen.empty() && window.starttime.empty() && window.endtime.empty()) return true;
    auto today = std::ranges::find(window.weekopen, GetDayOfWeek(GetCurrentTime()));
    // Times count only on the days listed, so a row with times but no days stays closed.
    if (today == window.weekopen.end()) return false;
    if (window.starttime.empty() || window.endtime.empty()) {
        // Today's index in the list tells how many open days have passed. With days 5, 6, 7 and a
        // duration of 3, Saturday has index 1, which leaves 2 days: until the midnight after
        // Sunday. The last day never falls below 1.
        int passed = static_cast<int>(today - window.weekopen.begin());
        left = GetRestBackTimeShow(std::max(window.showduration - passed, 1));
        return true;
    }
    // A time without a date means today's, so such a window can't run past midnight. Both ends
    // belong to it, and a malformed text throws.
    Moment now = GetCurrentTime(), end = TransfromStr(window.endtime);
    if (now < TransfromStr(window.starttime) || now > end) return false;
    left = end - now;
    return true;
}

std::string TimeDataTool::GetOfflineDesc(int64_t logouttime) {
    int64_t passed = GetCurrentTimeAsLong() - logouttime;
    // A logout time ahead of the clock gives a negative number and lands here too. Further down,
    // the division rounds down: 119 seconds are 1 minute.
    if (passed < 60) return LocalizedDataTool::GetString("PVC_JUST");
    if (passed < OneHourSeconds) return Text("PVC_N_MINUTE", passed / 60);
    if (passed < OneDaySeconds) return Text("PVC_N_HOUR", passed / OneHourSeconds);
    if (passed < SeverDaySeconds) return Text("FRIEND_OFFLINE_DAY", passed / OneDaySeconds);
    return LocalizedDataTool::GetString("FRIEND_OFFLINE_LIMIT");
}

std::string TimeDataTool::GetOfflineTimeShow(int64_t time) {
    Parts passed(GetCurrentTime() - GetDateTime(time));
    if (passed.days >= 7) return LocalizedDataTool::GetString("FRIEND_OFFLINE_LIMIT");
    if (passed.days >= 1) return Text("FRIEND_OFFLINE_DAY", passed.days);
    if (passed.hours >= 1) return Text("FRIEND_OFFLINE_HOUR", passed.hours);
    // Anything under an hour reads the same, unlike in GetOfflineDesc, which tells minutes.
    return LocalizedDataTool::GetString("FRIEND_OFFLINE_JUST");
}

// Takes a duration, not a moment. The limits are exclusive, so exactly OneHourSeconds is still
// told in minutes, and 60 seconds still get the last text while 61 are 1 minute.
std::string TimeDataTool::GetTimeStr(int64_t seconds) {
    if (seconds < 1) return {};
    if (seconds > SeverDaySeconds) return LocalizedDataTool::GetString("PVC_SEVEN_DAY");
    if (seconds > OneDaySeconds) return Text("PVC_N_DAY", seconds / OneDaySeconds);
    if (seconds > OneHourSeconds) return Text("PVC_N_HOUR", seconds / OneHourSeconds);
    if (seconds >= 61) return Text("PVC_N_MINUTE", seconds / 60);
    return LocalizedDataTool::GetString("PVC_JUST");
}

std::string TimeDataTool::RemainTimeShow(Moment end) {
    Parts left(end - GetCurrentTime());
    // Names the largest unit alone: 1 day and 23 hours read as 1 day. An end that has passed has
    // no part of 1 or more and gets the last text.
    if (left.days >= 1) return Text("MAIL_REMAIN_DAY", left.days);
    if (left.hours >= 1) return Text("MAIL_REMAIN_HOUR", left.hours);
    if (left.minutes >= 1) return Text("MAIL_REMAIN_MIN", left.minutes);
    return LocalizedDataTool::GetString("MAIL_REMAIN_LESSMIN");
}

std::string TimeDataTool::RemainTime(Moment end, bool isSecond) {
    Parts left(end - GetCurrentTime());
    std::string text;
    auto add = [&text](const char* key, int64_t value) {
        // Chinese parts follow each other directly, Latin words don't.
        if (!text.empty() && std::isalnum(static_cast<unsigned char>(text.back()))) text += ' ';
        text += Text(key, value);
    };
    if (left.days >= 1) add("MAIL_REMAIN_DAY", left.days);
    if (left.hours >= 1) add("MAIL_REMAIN_HOUR", left.hours);
    if (left.minutes >= 1) add("MAIL_REMAIN_MIN", left.minutes);
    // Seconds are left out once whole days remain. Parts of 0 are skipped, so 1 day, 5 minutes and
    // 9 seconds read as a day and 5 minutes, and an end that has passed gives an empty text.
    if (isSecond && left.seconds >= 1 && left.days == 0) add("GIFTPACK_SECOND", left.seconds);
    return text;
}

std::string TimeDataTool::GetMissionTimeShow(Moment end) {
    Parts left(end - GetCurrentTime());
    if (left.hours >= 1) return Text("MISSION_COUNTDOWN_HOUR", left.hours);
    if (left.minutes < 0 || left.seconds < 0) return {};
    // Both parts go into one text: 125 seconds give 2 and 5.
    return LocalizedDataTool::GetStringWithFormat("MISSION_COUNTDOWN_MINUTE", left.minutes, left.seconds);
}

std::string TimeDataTool::GetRemainTimeShow(const std::string& timeOfDay) {
    Span left = TransfromStr(timeOfDay) - GetCurrentTime();
    // A time of day that is already over means tomorrow's: at 23:00, "05:00" is -18 hours away,
    // and a day more makes it "06:00:00".
    if (left <= Span(0)) left += days(1);
    Parts parts(left);
    return fmt::format("{:02}:{:02}:{:02}", parts.hours, parts.minutes, parts.seconds);
}

std::string TimeDataTool::RemainTimeSpine(Moment end) {
    Parts left(end - GetCurrentTime());
    std::string text;
    if (left.days >= 0) text += std::to_string(left.days);
    // Parts of 0 are kept, so an end that lies ahead always gives four fields: 93784 seconds
    // become "1|2|3|4".
    for (int64_t part : {left.hours, left.minutes, left.seconds})
        if (part >= 0) text += "|" + std::to_string(part);
    return text;
}

std::string TimeDataTool::GetRemainTimeDay(int64_t time) {
    int64_t left = Parts(GetDateTime(time) - GetRefreshTime()).days;
    // Parts cut towards zero, so an end less than a whole day past still reads "0". From one day
    // past on it is "-1", however long ago.
    return left < 0 ? "-1" : std::to_string(left);
}

std::string TimeDataTool::GetRemainTimeDay(Moment end) {
    int64_t left = Parts(end - GetCurrentTime()).days;
    // A day or more gives the bare number; less gives the localized text with 0.
    return left >= 1 ? std::to_string(left) : Text("MAIL_REMAIN_DAY", 0);
}

std::string TimeDataTool::GetRemainTimeHMS(int64_t targetTime) {
    auto left = static_cast<int>(targetTime - GetCurrentTimeAsLong());
    // Hours aren't folded into days, so 90000 seconds read "25:00:00". Past times carry the sign
    // in each part that isn't 0: -3725 seconds read "-01:-02:-05".
    return TwoDigits(left / 3600) + ":" + TwoDigits(left % 3600 / 60) + ":" + TwoDigits(left % 60);
}

std::string TimeDataTool::GetTimeMS(int64_t totalSeconds) {
    // Minutes run on past 59: 7500 seconds read "125:00".
    return TwoDigits(totalSeconds / 60) + ":" + TwoDigits(totalSeconds % 60);
}

std::string TimeDataTool::GetTimeSpanShow(Span span) {
    // The sign is taken off first and written once in front, so -93784 seconds read "-1.02:03:04".
    // Days appear only when there are some.
    Parts parts(span < Span(0) ? -span : span);
    std::string text = span < Span(0) ? "-" : "";
    if (parts.days) text += std::to_string(parts.days) + ".";
    return text + fmt::format("{:02}:{:02}:{:02}", parts.hours, parts.minutes, parts.seconds);
}

namespace {

using Tool = TimeDataTool;

/// One name for a moment, for seconds since 1970 and for a time of day.
std::string RemainTimeOf(const std::variant<Moment, int64_t, std::string>& time) {
    if (auto* moment = std::get_if<Moment>(&time)) return Tool::GetMissionTimeShow(*moment);
    if (auto* seconds = std::get_if<int64_t>(&time)) return Tool::GetRemainTimeShow(*seconds);
    return Tool::GetRemainTimeShow(std::get<std::string>(time));
}

// Built when the program's static objects are, which is what registers the module. Several names
// may lead to one function, as GetCurrentTime and GetBeijingCurrrentTime do, so a change there
// reaches both.
const auto binding = ScriptModule("TimeDataTool")
                         .Function("SetServerTime", Tool::SetServerTime)
                         .Function("GetCurrentTimeAsLongInt64", Tool::GetCurrentTimeAsLongInt64)
                         .Function("GetCurrentTimeAsLong", Tool::GetCurrentTimeAsLong)
                         .Function("GetCurrentTime", Tool::GetCurrentTime)
                         .Function("GetBeijingCurrrentTime", Tool::GetCurrentTime)
                         .Function("GetOrignialCurrentTime", Tool::GetDeviceTime)
                         .Function(
                             "GetServerDataTimeAsDatetime", +[] { return Tool::GetServerDateTime(Tool::GetCurrentTimeAsLong()); })
                         .Function("GetHourTime", Tool::GetHourTime)
                         .Function(
                             "GetZeroTime", +[] { return Tool::GetDateTime(0); })
                         .Function("GetServerDateTime", Tool::GetServerDateTime)
                         .Function("GetDateTime", Tool::GetDateTime)
                         .Function("GetLongTime", Tool::GetLongTime)
                         .Function("TransfromStr", Tool::TransfromStr)
                         .Function("TransfromStrShort", Tool::TransfromStr)
                         .Function("GetDayOfWeek", Tool::GetDayOfWeek)
                         .Function("IsTodayTimeBySpan", Tool::IsTodayTimeBySpan)
                         .Function(
                             "DiffSeconds", +[](Moment start, Moment end) { return duration_cast<seconds>(end - start).count(); })
                         .Function(
                             "DiffSecondsFloat", +[](Moment start, Moment end) { return Span(end - start); })
                         .Function(
                             "DiffSpan", +[](Moment start, Moment end) { return Span(end - start); })
                         .Function(
                             "CanOpenTarget",
                             +[](const Tool::OpenWindow& window) {
                                 Span left{};
                                 bool open = Tool::CanOpenTarget(window, left);
                                 // Scripts can't pass a variable to be filled, so the time left is
                                 // returned beside the answer.
                                 return std::pair(open, left);
                             })
                         .Function("GetThisDayEndTime", Tool::GetThisDayEndTime)
                         .Function("GetRefreshTime", Tool::GetRefreshTime)
                         // Days ahead, or a moment in seconds since 1970, which are always many more.
                         .Function(
                             "GetRestBackTimeShow",
                             +[](int64_t time) {
                                 // A million seconds are less than 12 days, so a smaller number is
                                 // read as days. 3 means the midnight three days ahead; 1700000000
                                 // is a moment, and the result is negative once it has passed.
                                 constexpr int64_t mostDays = 1000000;
                                 return std::abs(time) < mostDays ? Tool::GetRestBackTimeShow(static_cast<int>(time))
                                                                  : Tool::GetDateTime(time) - Tool::GetCurrentTime();
                             })
                         .Function("GetRestTimeShow", Tool::GetRestTimeShow)
                         .Function("GetOfflineDesc", Tool::GetOfflineDesc)
                         .Function("GetOfflineTimeShow", Tool::GetOfflineTimeShow)
                         .Function("GetTimeStr", Tool::GetTimeStr)
                         .Function("RemainTimeShow", Tool::RemainTimeShow)
                         .Function("RemainTime", Tool::RemainTime)
                         .Function("RemainTimeSpine", Tool::RemainTimeSpine)
                         .Function("GetRemainTimeShow", RemainTimeOf)
                         .Function(
                             "GetRemainTimeDay",
                             +[](const std::variant<Moment, int64_t>& time) {
                                 return std::visit([](auto value) { return Tool::GetRemainTimeDay(value); }, time);
                             })
                         .Function("GetRemainTimeHMS", Tool::GetRemainTimeHMS)
                         .Function("GetTimeMS", Tool::GetTimeMS)
                         .Function("GetTimeSpanShow", Tool::GetTimeSpanShow);

}  // namespace
}  // namespace Orvane

/*
 * Converts between a moment without a zone and the Lua table of its calendar parts. Push fills
 * seven fields and drops the milliseconds; Read ignores wday and puts 1 January 1970, midnight, in
 * place of missing parts.
 */
#include "engine/script/date_time.h"

namespace Orvane {

using namespace std::chrono;

void ScriptType<DateTime>::Push(lua_State* state, DateTime moment) {
    // Rounds down, not towards zero, so that one second before 1970 becomes 31 December 1969,
    // 23:59:59.
    auto day = floor<days>(moment);
    year_month_day date(day);
    hh_mm_ss time(floor<seconds>(moment - day));
    lua_createtable(state, 0, 7);
    // For wday, c_encoding counts Sunday as 0 and Lua counts it as 1.
    for (auto [name, value] : std::initializer_list<std::pair<const char*, int64_t>>{{"year", int(date.year())},
                                                                                     {"month", unsigned(date.month())},
                                                                                     {"day", unsigned(date.day())},
                                                                                     {"hour", time.hours().count()},
                                                                                     {"min", time.minutes().count()},
                                                                                     {"sec", time.seconds().count()},
                                                                                     {"wday", weekday(day).c_encoding() + 1}}) {
        lua_pushinteger(state, value);
        lua_setfield(state, -2, name);
    }
}

DateTime ScriptType<DateTime>::Read(lua_State* state, int index) {
    luaL_checktype(state, index, LUA_TTABLE);
    auto part = [&](const char* name, int missing) {
        int value = lua_getfield(state, index, name) == LUA_TNIL ? missing : ReadValue<int>(state, -1);
        lua_pop(state, 1);
        return value;
    };
    // Parts beyond their range carry over, as os.time takes them.
    int month = part("month", 1) - 1, years = month >= 0 ? month / 12 : -((11 - month) / 12);
    // Month 14 has years = 1 and gives February of the next year; month 0 has years = -1 and gives
    // December of the year before.
    year_month_day date{year(part("year", 1970) + years), std::chrono::month(static_cast<unsigned>(month - years * 12) + 1), day(1)};
    // Added as durations, so day 0 is the last day of the month before and hour 25 runs into the
    // next day.
    return local_days(date) + days(part("day", 1) - 1) + hours(part("hour", 0)) + minutes(part("min", 0)) + seconds(part("sec", 0));
}

}  // namespace Orvane

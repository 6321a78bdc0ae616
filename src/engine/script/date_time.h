#pragma once

#include <chrono>

#include "engine/script/value.h"

namespace Orvane {

/// A date with its time of day, without a time zone. For scripts it is a table as os.date makes it.
using DateTime = std::chrono::local_time<std::chrono::milliseconds>;

template <>
struct ScriptType<DateTime> {
    static void Push(lua_State* state, DateTime moment);
    static DateTime Read(lua_State* state, int index);
};

}  // namespace Orvane

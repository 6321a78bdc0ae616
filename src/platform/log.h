#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

namespace Orvane {

enum class LogType { Debug = 0, Info = 1, Warn = 2, Error = 3, Assert = 4 };

/// The log facade: puts a level prefix in front of a line and hands it to the one sink. Safe from any thread.
/// Text of arbitrary content goes in as an argument ("{0}"), never as the format.
class LogSystem {
public:
    using Sink = std::function<void(LogType, const std::string&)>;

    /// Lines are dropped while there is no sink. Set it before other threads log.
    static void SetOutput(Sink sink);

    template <class... Args>
    static void Debug(fmt::format_string<Args...> format, Args&&... args) {
        Output(LogType::Debug, "[Debug]:", fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Warn(fmt::format_string<Args...> format, Args&&... args) {
        Output(LogType::Warn, "[Warn]:", fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Error(fmt::format_string<Args...> format, Args&&... args) {
        Output(LogType::Error, "[Error]:", fmt::format(format, std::forward<Args>(args)...));
    }

private:
    static void Output(LogType type, std::string_view prefix, const std::string& text);
};

}  // namespace Orvane

#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "platform/log.h"

namespace Orvane {

/// Collects the log lines while it lives.
struct LogCapture {
    std::vector<std::string> lines;

    LogCapture() {
        LogSystem::SetOutput([this](LogType type, const std::string& line) {
            if (type != LogType::Debug) lines.push_back(line);
        });
    }
    ~LogCapture() { LogSystem::SetOutput(nullptr); }
    bool Has(const std::string& part) const {
        return std::ranges::any_of(lines, [&](const std::string& line) { return line.find(part) != line.npos; });
    }
};

}  // namespace Orvane

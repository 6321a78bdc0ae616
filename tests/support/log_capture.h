#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "platform/log.h"

namespace Orvane {

/// Collects the log lines while it lives. A test that has failed shows them.
struct LogCapture {
    std::vector<std::string> lines;

    LogCapture() {
        LogSystem::SetOutput([this](LogType type, const std::string& line) {
            if (type != LogType::Debug) lines.push_back(line);
        });
    }
    ~LogCapture() {
        LogSystem::SetOutput(nullptr);
        if (!testing::Test::HasFailure()) return;
        for (const std::string& line : lines) fmt::print(stderr, "{}\n", line);
    }
    bool Has(const std::string& part) const {
        return std::ranges::any_of(lines, [&](const std::string& line) { return line.find(part) != line.npos; });
    }
};

}  // namespace Orvane

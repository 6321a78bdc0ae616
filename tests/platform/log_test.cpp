/*
 * Sends formatted lines through the log and checks what reaches the sink: the level, the prefix,
 * and inserted text that is not formatted a second time.
 */
#include "platform/log.h"

#include <gtest/gtest.h>

namespace Orvane {
namespace {

TEST(LogSystem, HandsLevelAndPrefixedTextToTheSink) {
    std::vector<std::pair<LogType, std::string>> lines;
    LogSystem::SetOutput([&](LogType type, const std::string& text) { lines.emplace_back(type, text); });
    LogSystem::Error("can not find class [{0}] in UI.dll.", "Foo");
    LogSystem::Warn("{0}", "{1} is no format here");
    LogSystem::SetOutput(nullptr);
    // The lambda is gone by now, so this call must add no third line.
    LogSystem::Debug("dropped");

    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0], std::pair(LogType::Error, std::string("[Error]:can not find class [Foo] in UI.dll.")));
    EXPECT_EQ(lines[1], std::pair(LogType::Warn, std::string("[Warn]:{1} is no format here")));
}

}  // namespace
}  // namespace Orvane

#include <gtest/gtest.h>

#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

/// What tests have said again was said: the evening's questions are granted.
TEST(PracticeGame, AnEveningHearsNearlyAll) {
    LogCapture log;
    PracticeServer server;
    server.Run("veteran('mira')");
    BareClient mira(server, "mira"), nils(server, "nils");
    server.Run("require 'evening'");
    EXPECT_EQ(server.Run("return table.concat(shortcomings, '\\n')"), "");
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane

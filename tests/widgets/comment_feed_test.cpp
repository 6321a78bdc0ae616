/*
 * Checks that a feed of JSON lines is read whole or not at all: blank lines and a null text pass,
 * line breaks inside a text become spaces, and long texts are cut.
 */
#include "widgets/comment_feed.h"

#include <gtest/gtest.h>

namespace Orvane {
namespace {

/// Others write these, by way of a service that nobody here looks after.
TEST(CommentFeed, ReadsWhatOthersHaveWritten) {
    auto lines = CommentFeed::Read("{\"G\":\"7\",\"N\":\"Brom\",\"C\":\"Two\\nlines\",\"L\":3,\"T\":12}\n\n{\"C\":null}\r\n");
    ASSERT_TRUE(lines);
    ASSERT_EQ(lines->size(), 2u);
    EXPECT_EQ(lines->front().text, "Two lines");
    EXPECT_EQ(lines->front().likes, 3);
    EXPECT_EQ(lines->front().at, 12);
    EXPECT_EQ(lines->back().text, "");

    auto novel = CommentFeed::Read("{\"C\":\"" + std::string(100000, 'W') + "\"}");
    ASSERT_TRUE(novel);
    EXPECT_LT(novel->front().text.size(), 300u);

    // The third sample starts with a good line, which doesn't save it: one damaged line refuses
    // the whole feed.
    for (const char* damaged : {"<html>", "7", "{\"C\":\"whole\"}\n{\"C\":\"cut", "{\"L\":\"many\"}"})
        EXPECT_FALSE(CommentFeed::Read(damaged)) << damaged;
}

}  // namespace
}  // namespace Orvane

/*
 * Converts text between UTF-8, UTF-16 and UTF-32 and expects U+FFFD for each byte that cannot be
 * decoded.
 */
#include "platform/text.h"

#include <gtest/gtest.h>

namespace Orvane {
namespace {

TEST(Text, RoundTripsAndMarksBrokenBytes) {
    for (std::string text : {"", "hero", "英雄 é", "영웅", "\xf0\x9f\x90\x89!"}) EXPECT_EQ(ToUtf8(ToUtf32(text)), text);
    EXPECT_EQ(ToUtf16("\xf0\x9f\x90\x89"), u"\xd83d\xdc09");
    // Split in two, as \xffb would be read as a single escape.
    EXPECT_EQ(ToUtf32("a\xff"
                      "b"),
              (std::u32string{'a', 0xfffd, 'b'}));
    EXPECT_EQ(ToUtf32("\xe8\x8b"), (std::u32string{0xfffd, 0xfffd})) << "cut off";
    EXPECT_EQ(ToUtf32("\xc0\x80"), (std::u32string{0xfffd, 0xfffd})) << "overlong";
}

}  // namespace
}  // namespace Orvane

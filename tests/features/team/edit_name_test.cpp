/*
 * Names may have up to six characters, not bytes, or none; digits may follow Chinese letters but
 * not lead them.
 */
#include <gtest/gtest.h>

#include "team/edit_name_window.h"

namespace Orvane {
namespace {

TEST(EditName, LettersThatANameMayHave) {
    for (const char* name : {"", "Dawn", "1_ab", "第一队", "队1", "一二三四五六"}) EXPECT_TRUE(EditNameWindow::IsMatch(name)) << name;
    for (const char* name : {"seven77", "a b", "no!", "1队", "队_", "一二三四五六七", "é"})
        EXPECT_FALSE(EditNameWindow::IsMatch(name)) << name;
}

}  // namespace
}  // namespace Orvane

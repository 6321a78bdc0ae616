/*
 * Checks that the console runs a command only if its name is known and its numbers fit in count
 * and size, and otherwise answers with the usage or says that there is no such command.
 */
#include "devtools/console.h"

#include <gtest/gtest.h>

namespace Orvane {
namespace {

TEST(Console, RunsWhatItCanReadAndSaysWhatItCant) {
    std::string ran;
    Console console;
    auto record = [&ran](Console::Numbers numbers) {
        // The word stands for the call itself: a command without numbers leaves "ran", while an
        // empty text means that nothing was called.
        ran = "ran";
        for (int64_t number : numbers) ran += " " + std::to_string(number);
    };
    console.Add({"AddItem", {{"ItemID"}, {"number"}}, "", record});
    // The flag admits numbers beyond 32 bits: 8589934593 is 2^33 + 1, fine as equipguid but
    // refused as ItemID.
    console.Add({"OptEquip", {{"opt"}, {"equipguid", true}}, "", record});
    console.Add({"End", {}, "", record});
    const struct {
        const char *line, *ran, *answer;
    } cases[] = {
        {"AddItem 1001 5", "ran 1001 5", ""},
        {"  additem   1001 -5 ", "ran 1001 -5", ""},
        {"OptEquip 1 8589934593", "ran 1 8589934593", ""},
        {"end", "ran", ""},
        {"AddItem 8589934593 1", "", "AddItem ItemID number"},
        {"AddItem 1001", "", "AddItem ItemID number"},
        {"AddItem 1001 5 6", "", "AddItem ItemID number"},
        {"AddItem 1001 5x", "", "AddItem ItemID number"},
        {"End 1", "", "End"},
        {"Fly", "", "there is no command Fly"},
    };
    for (const auto& c : cases) {
        ran.clear();
        EXPECT_EQ(console.Run(c.line), c.answer) << c.line;
        EXPECT_EQ(ran, c.ran) << c.line;
    }
    // Upper and lower case don't matter, so "o" finds OptEquip.
    EXPECT_EQ(console.Matching("o").size(), 1U);
    EXPECT_EQ(console.Matching("").size(), 3U);
}

}  // namespace
}  // namespace Orvane

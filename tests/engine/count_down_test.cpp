/*
 * Checks count-downs that belong to a text field or to a number: what they show, when their
 * handlers run, and how they end by running out, replacement, removal or disposal.
 */
#include "engine/count_down.h"

#include <gtest/gtest.h>

#include "toolkit/text_field.h"

namespace Orvane {
namespace {

TEST(CountDowns, CountInTheirTexts) {
    CountDowns all;
    Ref<TextField> text = new TextField(), other = new TextField();
    std::vector<std::string> seen;
    all.Add(
        *text, 2, true, [&] { seen.push_back("end"); }, [&](int64_t) { seen.push_back(text->Text()); });
    EXPECT_EQ(text->Text(), "2");
    // Ten half seconds are five seconds for a count-down of two; after "0" and "end" the remaining
    // ticks must add nothing.
    for (int i = 0; i < 10; ++i) all.Tick(0.5f);
    EXPECT_EQ(seen, (std::vector<std::string>{"1", "0", "end"}));

    seen.clear();
    all.Add(*text, 5, true, [&] { seen.push_back("replaced"); });
    // A text holds one count-down, so the second Add ends the first and runs its end handler.
    all.Add(*text, 9);
    EXPECT_EQ(seen, (std::vector<std::string>{"replaced"}));
    all.Remove(other.Get());
    all.Add(
        7, 5, true, [&] { seen.push_back("removed"); },
        [&](int64_t left) {
            seen.push_back(std::to_string(left));
            // Removes the count-down from inside its own handler; its end handler still runs, and
            // the next tick finds nothing.
            all.Remove(7);
        });
    text->Dispose();
    all.Tick(1);
    all.Tick(1);
    EXPECT_EQ(seen, (std::vector<std::string>{"replaced", "4", "removed"})) << "a text takes its count-down along";
}

}  // namespace
}  // namespace Orvane

/*
 * Checks that clocks can be cleared, outlive the text field they wrote to and be used again with a
 * new one, and that a time already reached tells its end exactly once.
 */
#include "widgets/opening_clocks.h"

#include <gtest/gtest.h>

#include "support/ui_world.h"
#include "toolkit/text_field.h"

namespace Orvane {

/// A new day may leave nothing to count down to.
TEST(OpeningClocks, MayHaveNothingLeftToCount) {
    UIWorld world;
    Ref<TextField> text = new TextField;
    Stage::Root()->AddChild(text);
    int ended = 0;
    OpeningClocks clocks([&] { ++ended; });
    auto in = [](int seconds) { return TimeDataTool::GetCurrentTime() + std::chrono::seconds(seconds); };
    clocks.Show(text, in(100));
    world.player.Wait(0.5f);
    clocks.Clear();
    text->Dispose();
    text = nullptr;
    // Long enough for a clock that was not cleared to tick and reach the disposed field.
    world.player.Wait(2);
    text = new TextField;
    Stage::Root()->AddChild(text);
    clocks.Show(text, in(0));
    world.player.Wait(1.5f);
    EXPECT_EQ(ended, 1);
}

}  // namespace Orvane

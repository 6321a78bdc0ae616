/*
 * Draws the same recorded canvas with the graphics card and with the processor and compares the
 * two. The first test does so for the pages that open from the city. The second takes the GL
 * context away in the middle of a battle and limits the card's memory, first to what is in use and
 * then to nothing, and the battle must still be played to its end.
 */
#include <SDL.h>

#include <limits>

#include "battle/field/battle_field.h"
#include "support/battle_steps.h"
#include "support/same_picture.h"
#include "support/small_card.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// The graphics card's screen, and the same drawn by the processor.
testing::AssertionResult LooksRight(World& world, const std::string& name) {
    Canvas canvas;
    Stage::Instance()->Record(canvas, std::numeric_limits<int>::max());
    world.screen.Show(canvas);  // the last frame may hold what has ended with it
    Screen processor({.hidden = true, .drawnBy = DrawnBy::Processor});
    return ShowTheSame(*world.screen.Capture(), *processor.Picture(canvas), "card-" + name);
}

TEST(Journey, TheCardShowsTheSameScreens) {
    World world("veteran('mira')", nullptr, DrawnBy::Card);
    world.screen.DrawOnlyAsked(true);
    ASSERT_TRUE(EnterCity(world));
    EXPECT_TRUE(LooksRight(world, "city"));
    UIManager& ui = *UIManager::Instance();
    for (WindowPage page : ui.RegisteredPages()) {
        std::string name = NameOf(page);
        // The city has been compared above, and the login page would lead out of it. Pages with
        // "PV" in their names are left out as well.
        if (page == WindowPage::LoginWindow || page == WindowPage::MainCityWindow || name.find("PV") != name.npos) continue;
        if (!ui.GoToPage(page)) continue;
        // The waits add up: one look 0.2 after opening, the other at 1.2.
        for (float after : {0.2f, 1.f}) {
            world.player.Wait(after);
            EXPECT_TRUE(LooksRight(world, name));
        }
        ui.OpenBackWindowPage();
    }
}

/// Telephones take from a game what its card held, or there is no room for all that it shows: the player notices nothing.
TEST(Journey, ABattleOutlivesItsCard) {
    World world("veteran('mira')", nullptr, DrawnBy::Card);
    world.screen.DrawOnlyAsked(true);
    ASSERT_TRUE(EnterCity(world));
    world.screen.Capture();
    SmallCard card;
    EnterLevel(102);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    world.screen.DrawOnlyAsked(false);
    EXPECT_TRUE(LooksRight(world, "battle"));
    auto fight = [&](const std::string& name) {
        for (int moment = 1; moment < 4; ++moment) {
            LetThemFight();
            world.player.Wait(0.7f);
            EXPECT_TRUE(LooksRight(world, name + std::to_string(moment)));
        }
    };
    auto loseContext = [] { SDL_GL_DeleteContext(SDL_GL_GetCurrentContext()); };
    loseContext();
    fight("battle-after-a-loss");
    // The limit equals what is in use, so nothing further fits.
    card.memory = card.Used();
    fight("battle-on-a-full-card");
    // The order matters: with no memory allowed, nothing that the lost context held can be brought
    // back.
    card.memory = 0;
    loseContext();
    fight("battle-without-a-card");
    // A failure is expected in the log here, so this test can't treat log lines as failures.
    EXPECT_TRUE(world.log.Has("the graphics card fails"));
    world.screen.DrawOnlyAsked(true);
    // The comma lets the fight go on at each poll and then answers with Over alone.
    EXPECT_TRUE(world.WaitFor([] { return LetThemFight(), Over(); }, 120));
    EXPECT_TRUE(LeaveResult(world) && world.InCity());
}

}  // namespace
}  // namespace Orvane

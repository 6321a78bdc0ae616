/*
 * Sends a player with random fingers through the game while the line drops, falls silent or
 * damages what it carries, then ends the trouble and demands that he finds back to the city. A
 * round is up to 40 acts with rests between them, followed by GetsHome; three rounds share one
 * player. His name is the seed of his draws. The Lua in `mischief` has to be installed before he
 * acts, because Say merely sets a variable that the wrapped handlers read. When he doesn't get
 * home, the story that Tell wrote is the failure's message.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "data/localized_data_tool.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;

/// Somebody who does whatever comes to his fingers, on a line that can't be trusted.
class ChancePlayer {
public:
    // The letters of the name make the seed, so a name always gives the same series of numbers.
    // What he meets can still differ, as the server answers in real time.
    ChancePlayer(World& world, const std::string& name) : world(world) {
        std::seed_seq seed(name.begin(), name.end());
        random.seed(seed);
    }

    void Act() {
        // An open question about the connection comes first, and answering it is the whole act.
        if (WantsToStay()) return;
        // Ten of the 24 numbers are handled here; 10 to 23 match no case and go on to the tap
        // below.
        switch (Below(24)) {
            case 0: return Tell("DROP"), world.server.DropAll();
            case 1: return Tell("SILENCE"), world.server.SetTrouble("", Trouble::Silence);
            case 2: return Tell("DAMAGED"), world.server.SetTrouble("", Trouble::Damaged);
            case 3: return Tell("CUT"), world.server.SetTrouble("", Trouble::DropInFrame);
            case 4: return Say("late");
            case 5: return Say("refused");
            case 6:
            case 7: return Escape();
            case 8: return Tell("drag"), world.player.Drag(Anywhere(), Anywhere(), 0.2f);
            case 9: return Tell("anywhere"), world.player.TapAt(Anywhere());
        }
        // What goes wrong goes wrong around fights: he looks for them.
        auto fights = Named({"fight", "begin", "start", "challenge", "battle", "gameplay", "story", "tower", "trial", "arena", "enter",
                             "go", "chapter", "level", "stage"});
        // In one half of the cases he takes a button that promises a fight, if there is one;
        // otherwise any button.
        TapSomething(Below(2) && !fights.empty() ? fights : All());
    }
    // From 0 to 29 / 20 = 1.45 seconds.
    void Rest() { world.player.Wait(static_cast<float>(Below(30)) / 20); }

    /// From now on everything works, and he looks for the way out as people do.
    bool GetsHome(float seconds) {
        Tell("| ");
        // A mischief that no request has used up yet would otherwise strike on his way home.
        world.server.Run("mischief = nil");
        world.server.SetTrouble("", Trouble::Silence, 0);
        int calm = 0;
        // The server's answers take real time.
        double end = Clock::RealTime() + seconds;
        // Goes on until both clocks have run out. With 60 seconds the 120 steps may take little
        // real time, and stopping there would give the server no chance to answer.
        for (float passed = 0; passed < seconds || Clock::RealTime() < end; passed += 0.5f) {
            world.player.Wait(0.5f);
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            if (Player::Find("LoginWindow")) return false;
            // Home has to hold for four looks in a row, as a window may still open over the city.
            // One look elsewhere starts the count again.
            calm = IsHome() ? calm + 1 : 0;
            if (calm > 3) return true;
            // He touches nothing once he seems to be home, nor while the game waits or loads,
            // since a tap could lead him away again.
            if (calm == 0 && !Player::Find("TurningWaitWindow") && !Player::Find("LoadingWindow")) GoOn();
        }
        return false;
    }
    std::string story;  ///< what he has done, and where

private:
    // From 0 to count - 1. `count` must not be 0; callers with a list check first that it isn't
    // empty.
    unsigned Below(unsigned count) { return random() % count; }
    /// But for the gate, which leads out of the game.
    Vec2 Anywhere() {
        Vec2 size = Stage::Root()->Size();
        Vec2 at{static_cast<float>(Below(static_cast<unsigned>(size.x))), static_cast<float>(Below(static_cast<unsigned>(size.y)))};
        Object* gate = Player::Find("MainCityWindow/TalkButton");
        // A point that would hit the gate is replaced by the middle of the screen.
        return gate && Reaches(at, *gate) ? size * 0.5f : at;
    }
    // Stays set until the next request that a wrapped handler gets, which clears it: one call
    // spoils one request.
    void Say(const char* what) {
        Tell(what);
        world.server.Run("mischief = '" + std::string(what) + "'");
    }
    void Tell(const std::string& what) {
        const auto& windows = Stage::Root()->Children();
        std::string where;
        // Later children lie on top, so the last shown one with a name is where he is. A line
        // begins when that changes: two acts in one place read "MainCityWindow: drag back ".
        for (const auto& window : windows)
            if (window->Shown() && !window->name.empty()) where = window->name;
        if (where != lastPlace) story += "\n" + where + ": ";
        lastPlace = where;
        if (Object* words = Player::Find("WarningWindow/Des")) story += "[" + words->Text() + "] ";
        story += what + " ";
    }

    // The city's page alone isn't enough: no loading or waiting window may be there, no window may
    // lie over the page, and the stage must take touches.
    static bool IsHome() {
        UIManager& ui = *UIManager::Instance();
        return Player::Find("MainCityWindow/PlayerInformation") && !Player::Find("LoadingWindow") && !Player::Find("TurningWaitWindow") &&
               ui.GetCurTopWindow() == ui.GetCurPageWindow() && Stage::Root()->Touchable();
    }

    /// Buttons that a finger would reach, without the gate.
    static std::vector<Ref<Button>> All() {
        std::vector<Ref<Button>> found;
        // The lambda gets itself as a parameter, because it can't name itself in its own body. A
        // hidden or untouchable component ends the search there, with all that it holds.
        auto look = [&](auto& self, const Component& in) -> void {
            for (const auto& child : in.Children()) {
                auto* component = dynamic_cast<Component*>(child.Get());
                if (!component || !child->Shown() || !child->Touchable()) continue;
                // A button counts only if its middle can be hit, which leaves out those under
                // another window. Its children are searched all the same.
                if (auto* button = dynamic_cast<Button*>(component);
                    button && button->name != "TalkButton" && Reaches(MiddleOf(*button), *button))
                    found.emplace_back(button);
                self(self, *component);
            }
        };
        look(look, *Stage::Root());
        return found;
    }
    /// Those whose names hold one of the words.
    static std::vector<Ref<Button>> Named(std::initializer_list<const char*> words) {
        auto found = All();
        std::erase_if(found, [&](const Ref<Button>& button) {
            // Names are made lower case first, so the words have to be lower case too:
            // "quitbutton" finds "QuitButton". Parts of a name are enough, so "go" would also find
            // a "GoldButton".
            std::string name = button->name;
            std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
            return std::ranges::none_of(words, [&](const char* word) { return name.find(word) != name.npos; });
        });
        return found;
    }
    static Vec2 MiddleOf(const Object& object) { return object.LocalToRoot(Vec2{object.Width() / 2, object.Height() / 2}); }
    // The hit test gives the innermost object, such as the text on a button, so its parents are
    // followed until `wanted` turns up. False when nothing is hit or something else lies on top.
    static bool Reaches(Vec2 at, const Object& wanted) {
        Object* hit = Stage::Root()->HitTest(at);
        while (hit && hit != &wanted) hit = hit->Parent();
        return hit != nullptr;
    }

    void TapSomething(const std::vector<Ref<Button>>& buttons) {
        if (buttons.empty()) return world.player.TapAt(Anywhere());
        // He is curious: of two, he takes what he knows less.
        Ref<Button> button = buttons[Below(static_cast<unsigned>(buttons.size()))];
        const Ref<Button>& other = buttons[Below(static_cast<unsigned>(buttons.size()))];
        // With 3 taps against 1 the second is taken; with equal numbers the first stays. A name
        // not met before counts as 0, and both draws may give the same button.
        if (taps[other->name] < taps[button->name]) button = other;
        ++taps[button->name];
        Tell(button->name);
        world.player.TapAt(MiddleOf(*button));
    }
    void Tap(const char* name) {
        Tell(name);
        // If there is no such button nothing is tapped, but the story still has its name.
        if (Ref<Object> button = Player::Find(name)) world.player.TapAt(MiddleOf(*button));
    }
    /// To begin anew is a way home that he doesn't take.
    bool WantsToStay() {
        // Knows a question by its localized text. True means that it was one of these and has been
        // dealt with, so the callers do nothing more in that step.
        Object* words = Player::Find("WarningWindow/Des");
        auto asks = [&](const char* question) { return words && words->Text() == LocalizedDataTool::GetString(question); };
        if (asks("SEND_OVERTIME") || asks("ENQUIRE_RECONNECT")) Tap("OKButton2");
        else if (asks("LOGIN_SIGN_OUT")) Tap("CancelButton");
        else return false;
        return true;
    }
    void Escape() {
        Tell("back");
        InputEvent event;
        event.key = Key::Escape;
        // A frame passes after each half, so the game sees the key go down and come up in
        // different frames.
        for (InputKind kind : {InputKind::KeyDown, InputKind::KeyUp}) {
            event.kind = kind;
            world.screen.Feed(event);
            world.player.Wait(Player::frame);
        }
    }

    /// A button that says so, else the back key, else anything.
    void GoOn() {
        if (WantsToStay()) return;
        // Of 8 numbers, 0 taps anything, 1 and 2 go back, and 3 to 7 look for a way out by name.
        // The chance part matters: it frees him where the named buttons only lead in a circle.
        if (unsigned choice = Below(8); choice == 0) TapSomething(All());
        else if (choice < 3) Escape();
        else
            TapSomething(
                Named({"close", "back", "return", "quitbutton", "leave", "continue", "okbutton", "confirm", "battleend", "trigger"}));
    }

    World& world;
    std::mt19937 random;
    std::string lastPlace;
    // Counted by name and never reset, so his curiosity carries over from round to round.
    std::map<std::string, int> taps;
};

/// Questions that a new login needs are left alone: who can't log in sees that, and begins anew.
constexpr char mischief[] = R"(
    for name, usual in pairs(on) do
        if name:find('_CG') and not name:find('Login') and not name:find('ReConnect') then
            on[name] = function(player, request)
                local kind = mischief
                mischief = nil
                if kind == 'late' then return after(4, function() if player.open then usual(player, request) end end) end
                settings.failing = kind == 'refused' and 'all' or nil
                usual(player, request)
                settings.failing = nil
            end
        end
    end)";

// The parameter is the player's name: the seed of his draws, and part of the test's and the
// picture's name.
class ChanceFindsHome : public testing::TestWithParam<const char*> {};

TEST_P(ChanceFindsHome, Journey) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Wraps the handlers once for all rounds. "late" answers after a delay, and only if the line
    // is still open then; "refused" makes that one request fail and lifts the setting right after
    // it.
    world.server.Run(mischief);
    ChancePlayer chance(world, GetParam());
    for (int round = 0; round < 3; ++round) {
        // Reaching the login screen ends the acts early, and GetsHome then reports it as a
        // failure.
        for (int act = 0; act < 40 && !Player::Find("LoginWindow"); ++act) {
            chance.Act();
            chance.Rest();
        }
        if (chance.GetsHome(60)) continue;
        world.player.Picture(std::string("chance-") + GetParam());
        FAIL() << chance.story;
    }
}

constexpr auto nameOf = [](const auto& info) { return std::string(info.param); };
INSTANTIATE_TEST_SUITE_P(Journey, ChanceFindsHome, testing::Values("Aldis", "Edda", "Kaya"), nameOf);
// The prefix makes the test library skip these unless disabled tests are asked for.
INSTANTIATE_TEST_SUITE_P(DISABLED_ByHand, ChanceFindsHome,
                         testing::Values("Berit", "Corvin", "Dunja", "Falk", "Greta", "Hale", "Ida", "Joris", "Levin"), nameOf);

}  // namespace
}  // namespace Orvane

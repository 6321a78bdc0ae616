#pragma once

#include <functional>
#include <string>
#include <thread>

#include "client/client.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "practice/practice_server.h"
#include "support/log_capture.h"
#include "support/player.h"
#include "support/temporary_folder.h"

namespace Orvane {

/// The whole game with its server, played by a test. The device's folders are new.
struct World {
    TemporaryFolder folder;
    LogCapture log;
    PracticeServer server;
    Screen screen;
    std::function<void(SystemConfig&)> configure;  ///< more settings, for the next start
    Client client;
    Player player{screen};

    explicit World(const std::string& settings = "", std::function<void(SystemConfig&)> more = nullptr)
        : screen({.hidden = true}), configure(std::move(more)), client(screen, [this](SystemConfig& config) {
              config.LoginIP = "127.0.0.1";
              config.LoginPort = server.LoginPort();
              if (configure) configure(config);
          }) {
        Device::ClearQuit();
        // Announcements and presents of the day would stand in the way of most stories.
        server.Run("settings.news = false " + settings);
        client.Start();
    }

    /// Goes on until something is there to tap. Answers come over a real connection, so this takes real time too;
    /// on a busy machine, where frames are slow, it is the game's time that counts.
    template <class Condition>
    bool WaitFor(Condition condition, double seconds = 10) {
        double end = Clock::RealTime() + seconds;
        for (double played = 0; played < seconds || Clock::RealTime() < end; played += Player::frame) {
            if (condition()) return true;
            FrameLoop::Run(Player::frame);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return condition();
    }
    bool WaitForObject(const std::string& path, double seconds = 10) {
        return WaitFor([&] { return Player::Find(path) != nullptr; }, seconds);
    }
    /// While the game waits for an answer, whose time nobody knows, taps go into the void; players see that and wait too.
    bool Tap(const std::string& path) {
        WaitUntilFree(path);
        return player.Tap(path);
    }
    bool Type(const std::string& path, const std::string& text) {
        WaitUntilFree(path);
        return player.Type(path, text);
    }
    void WaitUntilFree(const std::string& path) {
        WaitFor([&] {
            Object* wanted = Player::Find(path);
            Object* hit = wanted ? Stage::Root()->HitTest(wanted->LocalToRoot(Vec2{wanted->Width() / 2, wanted->Height() / 2})) : nullptr;
            while (hit && hit->name != "TurningWaitWindow") hit = hit->Parent();
            return wanted && !hit;
        });
    }
    std::string TextOf(const std::string& path) {
        Object* object = Player::Find(path);
        return object ? object->Text() : "";
    }

    /// Past the notice, to the list of servers.
    bool LogIn(const std::string& name = "mira", const std::string& password = "lantern") {
        return SendLogin(name, password) && WaitForObject("beginButton");
    }
    bool SendLogin(const std::string& name, const std::string& password) {
        if (!WaitForObject("AnnouncementWindow") && !WaitForObject("LoginWindow")) return false;
        if (Player::Find("AnnouncementWindow")) Tap("AnnouncementWindow/btnClose");
        player.Wait(0.3f);
        player.TapAt({640, 580});
        if (!WaitForObject("neginButton")) return false;
        Player::Find("NameInput")->SetText("");
        player.Type("NameInput", name);
        player.Type("PassWordInput", password);
        return player.Tap("neginButton");
    }
    /// And everything can be tapped: the city has opened and has its answers, and what it tells each day is closed.
    bool InCity() {
        int calm = 0;
        return WaitFor(
            [&] {
                bool there = Player::Find("MainCityWindow/PlayerInformation") && !Player::Find("LoadingWindow") &&
                             !Player::Find("TurningWaitWindow") && Stage::Root()->Touchable();
                calm = there && !player.Tap("closeNews") ? calm + 1 : 0;
                return calm > 4;
            },
            30);
    }
};

/// From the login screen into the city, as somebody who has played before, and for whom the gate doesn't open anew.
inline bool EnterCity(World& world, const std::string& name = "mira") {
    if (!world.LogIn(name)) return false;
    GameEngine::Instance()->firstEnterMainCity = false;
    return world.Tap("beginButton") && world.InCity();
}

}  // namespace Orvane

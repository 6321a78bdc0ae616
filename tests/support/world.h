#pragma once

#include <functional>
#include <optional>
#include <string>
#include <thread>

#include "client/client.h"
#include "engine/game_engine.h"
#include "engine/script/script_host.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/frame_loop.h"
#include "practice/practice_server.h"
#include "support/log_capture.h"
#include "support/player.h"
#include "support/temporary_folder.h"

namespace Orvane {

/// A server's ways and fights go on with the frames, so that a fast machine needn't wait for them, and a slow one isn't late.
class TimeByFrames {
public:
    explicit TimeByFrames(PracticeServer& server) {
        server.Run("settings.roomsWait = true");
        seat = FrameLoop::Join(FramePhase::Input, 0, [&server, frames = 0]() mutable {
            constexpr int step = 15;  // asking costs more than a frame
            if (++frames % step == 0) server.Run("advanceRooms(0.5)");
        });
    }

private:
    FrameLoop::Seat seat;
};

/// The whole game with its server, played by a test. The device's folders are new.
struct World {
    TemporaryFolder folder;
    LogCapture log;
    PracticeServer server;
    Screen screen;
    std::function<void(SystemConfig&)> configure;  ///< more settings, for the next start
    Client client;
    Player player{screen};
    FrameLoop::Seat serverGoesOn;  ///< frames are over at once: on a full machine, it wouldn't get a word in

    /// Whoever is named to draw draws each frame. Else only those are drawn that somebody wants to see.
    explicit World(const std::string& settings = "", std::function<void(SystemConfig&)> more = nullptr,
                   std::optional<DrawnBy> drawnBy = std::nullopt)
        : screen({.hidden = true, .drawnBy = drawnBy.value_or(DrawnBy::Processor)}), configure(std::move(more)),
          client(screen, [this](SystemConfig& config) {
              config.LoginIP = "127.0.0.1";
              config.LoginPort = server.LoginPort();
              if (configure) configure(config);
          }) {
        Device::ClearQuit();
        screen.DrawOnlyAsked(!drawnBy);
        // Announcements and presents of the day would stand in the way of most stories, and so would a rival who comes by himself.
        server.Run("settings.news, settings.matching = false, 900 " + settings);
        serverGoesOn = FrameLoop::Join(FramePhase::Input, 0, [this, frames = 0]() mutable {
            constexpr int step = 5;
            if (++frames % step == 0) server.Run("");
        });
        client.Start();
    }

    /// A line for the client's scripts; `server.Run` has one for the server's.
    bool Run(const std::string& script) { return ScriptHost::Instance()->Run(script, "test"); }

    template <class Condition>
    bool WaitFor(Condition condition, double seconds = 10) {
        return player.WaitFor(condition, seconds);
    }
    /// Does it, and goes on once the client has taken what that brings.
    bool Until(MessageDefine told, const std::function<void()>& act) {
        EventScope events;
        bool heard = false;
        events.On(told, [&](EventArgs*) { heard = true; });
        act();
        return WaitFor([&] { return heard; });
    }
    bool WaitForObject(const std::string& path, double seconds = 10) {
        return WaitFor([&] { return Player::Find(path) != nullptr; }, seconds);
    }
    bool Tap(const std::string& path) { return WaitForObject(path) && player.Tap(path); }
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

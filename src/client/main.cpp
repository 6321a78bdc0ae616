/*
 * Runs the client on a desktop: it reads the switches, changes the settings by them, and drives
 * the frames until the window closes, the device quits or the time is up. The settings are changed
 * in a callback given to the client; there a practice server is started if no login server is set.
 * A picture, if wanted, is taken after the last frame and before the client stops.
 */
#include <fmt/format.h>

#include <cstring>
#include <string>
#include <thread>

#include "client/client.h"
#include "client/logo_scene.h"
#include "engine/game_engine.h"
#include "engine/system_config.h"
#include "loading/resource_update_manager.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/log.h"
#include "practice/bundle_server.h"
#include "practice/practice_server.h"

namespace {

using namespace Orvane;

struct Switches {
    std::string server;  ///< "address:port" of a login server; none for the configuration's
    std::string picture;
    double seconds = 0;
    DrawnBy drawnBy = DrawnBy::Best;
    bool bundles = false, verbose = false, help = false;
};

constexpr const char* help = R"(Plays the sample game: on the login server of its configuration, or, as that names none, on a
practice server that starts with it.

  --server ADDRESS:PORT  log in there instead, whatever the configuration says
  --picture FILE         save what the screen shows as PNG, and end (after the seconds of --for, or 6)
  --for SECONDS          end after so long
  --bundles              read the game from bundles, and bring them up to date, as on a player's phone
  --painter card|processor  who draws; else the graphics card, where there is a real one
  --verbose              show the whole log
  --help                 this text
)";

bool Read(int count, char** words, Switches& switches) {
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        // Steps over the word it takes, so the loop doesn't read it as a switch. At the end of the
        // line it gives an empty text, which --for turns into 0 and --painter refuses.
        auto value = [&] { return i + 1 < count ? std::string(words[++i]) : std::string(); };
        if (word == "--server") switches.server = value();
        else if (word == "--picture") switches.picture = value();
        else if (word == "--for") switches.seconds = std::atof(value().c_str());
        else if (word == "--painter") {
            std::string name = value();
            if (name != "card" && name != "processor") return false;
            switches.drawnBy = name == "card" ? DrawnBy::Card : DrawnBy::Processor;
        } else if (word == "--bundles") switches.bundles = true;
        else if (word == "--verbose") switches.verbose = true;
        else if (word == "--help") switches.help = true;
        else return false;
    }
    return true;
}

/// The servers that start with the game where none is set up.
struct Practice {
    std::unique_ptr<PracticeServer> server;
    std::unique_ptr<BundleServer> files;

    // Can be called for each start of the engine: servers made earlier are kept and used again,
    // while config is filled anew.
    void Join(SystemConfig& config) {
        if (!server) {
            server = std::make_unique<PracticeServer>();
            fmt::print("Practice server on port {}. Tap, then log in with any name and password: new ones make an account.\n",
                       server->LoginPort());
        }
        if (config.debugConsole) server->Run("settings.level = 1");
        if (config.fromBundle && !files) {
            files = std::make_unique<BundleServer>(BuildFolder() / "served");
            // The practice server must know where the bundles are, so the file server is made
            // first and its address passed on.
            server->Run("settings.bundleversion = 101; settings.resurl = {'" + files->Address() + "'}");
            config.updateKey = ReadFile(BuildFolder() / "content/update.pub").value_or("");
        }
        config.LoginIP = "127.0.0.1";
        config.LoginPort = server->LoginPort();
    }
};

void Play(Client& client, Screen& screen, double seconds) {
    double begin = Clock::RealTime(), last = begin;
    // Seconds of 0 or less set no limit.
    while (!Device::Quitting() && !screen.CloseWanted() && (seconds <= 0 || last - begin < seconds)) {
        // The rate is asked for anew, as screens differ. At 30 a second a frame is due 0.033
        // seconds after the last; if 0.020 are spent, it sleeps 0.013.
        double next = last + 1.0 / client.FrameRate();
        if (double wait = next - Clock::RealTime(); wait > 0) std::this_thread::sleep_for(std::chrono::duration<double>(wait));
        double now = Clock::RealTime();
        // After a halt of 2 seconds the game moves on by 0.25 only; last still takes the real
        // time, so the rest isn't made up.
        client.Frame(static_cast<float>(std::min(now - last, 0.25)));
        last = now;
    }
}

}  // namespace

int main(int count, char** words) {
    Switches switches;
    if (!Read(count, words, switches) || switches.help) {
        fmt::print("{}", help);
        return switches.help ? 0 : 2;
    }
    LogSystem::SetOutput([&](LogType type, const std::string& line) {
        if (switches.verbose || GameEngine::Logs(type)) fmt::print(stderr, "{}\n", line);
    });
    DeviceFolders::Current().persistent = BuildFolder() / "play";

    Screen screen({.drawnBy = switches.drawnBy});
    // With no window there is nothing to look at, so a picture is saved even if none was asked
    // for.
    if (!screen.HasWindow() && switches.picture.empty()) switches.picture = (BuildFolder().parent_path() / "screens" / "run.png").string();
    // Made before the client and so destroyed after it: the client's callback refers to it.
    Practice practice;
    Client client(screen, [&](SystemConfig& config) {
        config.fromBundle = config.fromBundle || switches.bundles;
        if (!switches.server.empty()) {
            // Split at the last colon: "host:9000" gives host and 9000. Without one the whole text
            // is the host, and the configuration's port stays.
            size_t colon = switches.server.rfind(':');
            config.LoginUrl.clear();
            config.LoginIP = switches.server.substr(0, colon);
            if (colon != std::string::npos) config.LoginPort = std::atoi(switches.server.c_str() + colon + 1);
        } else if (config.LoginUrl.empty() && config.LoginIP.empty()) {
            practice.Join(config);
        }
    });
    LogoScene logo(client);
    logo.Play();
    Play(client, screen, switches.picture.empty() ? switches.seconds : switches.seconds > 0 ? switches.seconds : 6);
    if (!switches.picture.empty()) {
        bool saved = screen.SavePicture(switches.picture);
        fmt::print("{}{}\n", screen.HasWindow() ? "" : "There is no display here. ",
                   saved ? "The screen: " + switches.picture : "No picture could be saved.");
    }
    client.Stop();
}

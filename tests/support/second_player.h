#pragma once

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <optional>
#include <string>

namespace Orvane {

/// Another player on the same server. There is one game in a process, so this is the same test again, which asks `Here` what it is
/// to do there.
class SecondPlayer {
public:
    struct Task {
        int loginPort = 0;
        std::string words;
    };
    /// None in the test itself.
    static std::optional<Task> Here() {
        const char *port = std::getenv(portName), *words = std::getenv(wordsName);
        if (!port || !words) return std::nullopt;
        return Task{std::atoi(port), words};
    }

    SecondPlayer(const std::string& test, int loginPort, const std::string& words) {
        setenv(portName, std::to_string(loginPort).c_str(), 1);
        setenv(wordsName, words.c_str(), 1);
        std::string program = "/proc/self/exe", which = "--gtest_filter=" + test;
        char* arguments[] = {program.data(), which.data(), nullptr};
        if (posix_spawn(&id, program.c_str(), nullptr, nullptr, arguments, environ) != 0) id = 0;
        unsetenv(portName);
        unsetenv(wordsName);
    }
    ~SecondPlayer() { Kill(); }
    SecondPlayer(const SecondPlayer&) = delete;
    SecondPlayer& operator=(const SecondPlayer&) = delete;

    /// As if his device had lost its power.
    void Kill() {
        if (id <= 0) return;
        kill(id, SIGKILL);
        waitpid(id, nullptr, 0);
        id = 0;
    }
    /// He has left, and nothing was wrong.
    bool IsGlad() {
        int how = -1;
        if (id <= 0 || waitpid(id, &how, 0) != id) return false;
        id = 0;
        return WIFEXITED(how) && WEXITSTATUS(how) == 0;
    }

private:
    static constexpr const char *portName = "ORVANE_SECOND_PORT", *wordsName = "ORVANE_SECOND_TASK";
    pid_t id = 0;
};

}  // namespace Orvane

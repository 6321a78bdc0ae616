#pragma once

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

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
        int voice = -1;
        /// That he has come so far. The test waits for it.
        void Tell() const { EXPECT_EQ(write(voice, "!", 1), 1); }
    };
    /// None in the test itself.
    static std::optional<Task> Here() {
        const char *port = std::getenv(portName), *words = std::getenv(wordsName), *voice = std::getenv(voiceName);
        if (!port || !words || !voice) return std::nullopt;
        return Task{std::atoi(port), words, std::atoi(voice)};
    }

    SecondPlayer(const std::string& test, int loginPort, const std::string& words) {
        int ends[2] = {-1, -1};
        EXPECT_EQ(pipe(ends), 0);
        ear = ends[0];
        fcntl(ear, F_SETFD, FD_CLOEXEC);
        fcntl(ear, F_SETFL, O_NONBLOCK);
        setenv(voiceName, std::to_string(ends[1]).c_str(), 1);
        setenv(portName, std::to_string(loginPort).c_str(), 1);
        setenv(wordsName, words.c_str(), 1);
        std::string program = "/proc/self/exe", which = "--gtest_filter=" + test;
        char* arguments[] = {program.data(), which.data(), nullptr};
        if (posix_spawn(&id, program.c_str(), nullptr, nullptr, arguments, environ) != 0) id = 0;
        unsetenv(portName);
        unsetenv(wordsName);
        unsetenv(voiceName);
        close(ends[1]);
    }
    ~SecondPlayer() {
        Kill();
        close(ear);
    }
    SecondPlayer(const SecondPlayer&) = delete;
    SecondPlayer& operator=(const SecondPlayer&) = delete;

    /// Since the last time.
    bool HasTold() const {
        char word = 0;
        return read(ear, &word, 1) == 1;
    }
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
    static constexpr const char *portName = "ORVANE_SECOND_PORT", *wordsName = "ORVANE_SECOND_TASK", *voiceName = "ORVANE_SECOND_VOICE";
    pid_t id = 0;
    int ear = -1;
};

}  // namespace Orvane

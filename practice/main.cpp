#include <fmt/format.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <system_error>

#include "platform/log.h"
#include "practice/practice_server.h"

/// The practice server by itself, so that several clients may meet in one world.
int main(int count, char** words) {
    int port = count > 1 ? std::atoi(words[1]) : 7300;
    Orvane::LogSystem::SetOutput([](Orvane::LogType, const std::string& line) { fmt::print(stderr, "{}\n", line); });
    try {
        Orvane::PracticeServer server(port);
        fmt::print("Practice server on port {}. Join with ./run --server 127.0.0.1:{}\n", server.LoginPort(), server.LoginPort());
        std::fflush(stdout);
        while (true) pause();
    } catch (const std::system_error& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}

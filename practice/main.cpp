/*
 * Starts a practice server on the given port, or on 7300, prints how to join it, and sleeps until
 * a signal ends the process.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <charconv>
#include <cstdio>
#include <string_view>
#include <system_error>

#include "platform/log.h"
#include "practice/practice_server.h"

constexpr const char* help = R"(The practice server by itself, so that several clients may meet in one world. All that happens there is
forgotten when it stops.

  practice_server [PORT]  waits for logins there (7300)
  practice_server --help  this text
)";

int main(int count, char** words) {
    int port = 7300;
    std::string_view word = count > 1 ? words[1] : "";
    // An empty word fails to parse and leaves 7300 in place. With "80x" the parse stops before the
    // x, so `end` is not the word's end and the help is shown.
    auto [end, wrong] = std::from_chars(word.data(), word.data() + word.size(), port);
    bool isPort = wrong == std::errc() && end == word.data() + word.size() && port >= 0 && port <= 65535;
    if (count > 2 || (!word.empty() && !isPort)) {
        fmt::print("{}", help);
        return word == "--help" ? 0 : 2;
    }
    Orvane::LogSystem::SetOutput([](Orvane::LogType, const std::string& line) { fmt::print(stderr, "{}\n", line); });
    try {
        Orvane::PracticeServer server(port);
        fmt::print("Practice server on port {}. Join with ./run --server 127.0.0.1:{}\n", server.LoginPort(), server.LoginPort());
        // Output to a pipe is buffered, and the line would stay there while the process pauses.
        std::fflush(stdout);
        while (true) pause();
    } catch (const std::system_error& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}

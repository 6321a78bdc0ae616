#pragma once

#include <functional>
#include <string>

namespace Orvane {

class Console;

/// The orders of game masters. Most are one line of text to the game server, which obeys accounts that may do so.
class GMCommands {
public:
    explicit GMCommands(Console& console);

    /// "additem:1001:5" to the server.
    static void PostGMEvent(const std::string& command);

    // The running battle's; nothing outside battles.
    static inline std::function<void()> endBattle;  ///< as won
    static inline std::function<void(const std::string& command, int number)> orderBattle;

private:
    void AddMacros();

    Console& console;
};

}  // namespace Orvane

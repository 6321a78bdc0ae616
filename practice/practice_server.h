#pragma once

#include <memory>
#include <string>

namespace Orvane {

/// Plays the game's servers on this machine: speaks the frame, and answers by short Lua functions, one a message type
/// (practice/scripts). It keeps its players in memory and listens on loopback only.
class PracticeServer {
public:
    /// What may go wrong with the next answers to a message.
    enum class Trouble {
        Silence,      ///< no answer
        Drop,         ///< the connection ends instead
        DropInFrame,  ///< it ends in the middle of the answer
        Noise,        ///< bytes that are no frame, then the answer
        Damaged,      ///< an answer whose body can't be read
        Refused,      ///< one that only says no
        Twice,        ///< the answer comes twice
        Bytewise,     ///< it comes one byte at a time
    };

    /// On a free port, unless the login server has to have this one.
    explicit PracticeServer(int loginPort = 0);
    ~PracticeServer();

    int LoginPort() const;
    int GatePort() const;

    /// For the answers to the next `times` messages of this type ("GameMessage_CGLogin"), or for what the server itself sends of it.
    /// Without a name it is the next message of any type but a heartbeat.
    void SetTrouble(const std::string& message, Trouble trouble, int times = 1);
    /// Ends all connections; new ones are welcome.
    void DropAll();
    /// Runs a line of Lua in the server's world, and waits for it: settings, pushes, questions. Gives its result as text.
    std::string Run(const std::string& code);
    int ConnectionCount() const;

    struct Impl;

private:
    std::unique_ptr<Impl> impl;
};

}  // namespace Orvane

#pragma once

#include <memory>
#include <utility>

#include "engine/awaited.h"
#include "engine/network/message_dispatcher.h"

namespace google::protobuf {
class Message;
}

namespace Orvane {

/// What a button asks of the server. Any message frees the screen, so a second tap may come before the answer: until the question's own
/// answer is there, whatever it says, or the connection has ended, it isn't asked again. If no answer comes, the player is asked whether to
/// take up the connection anew, as after any other silence.
class Question {
public:
    bool IsOpen() const { return !waiting.expired(); }
    /// False while it is open: nothing goes out, and the waiting indicator tells why.
    bool Ask(const google::protobuf::Message& request, Attachment attached = nullptr);

    static inline double longestWait = 15;  ///< seconds

private:
    std::weak_ptr<void> waiting;  ///< the network keeps it for the answer's handler
    Awaited answer;
};

/// One question for all requests of a kind: while one waits for its answer, no other goes out.
template <class Request>
bool AskOnce(const Request& request, Attachment attached = nullptr) {
    static Question question;
    return question.Ask(request, std::move(attached));
}

}  // namespace Orvane

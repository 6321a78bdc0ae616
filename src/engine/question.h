#pragma once

#include <memory>
#include <utility>

#include "engine/network/message_dispatcher.h"

namespace google::protobuf {
class Message;
}

namespace Orvane {

/// What a button asks of the server. Any message frees the screen, so a second tap may come before the answer: until the question's own
/// answer is there, whatever it says, or the connection has ended, it isn't asked again.
class Question {
public:
    bool IsOpen() const { return !waiting.expired(); }
    /// False, and nothing goes out, while it is open.
    bool Ask(const google::protobuf::Message& request, Attachment attached = nullptr);

private:
    std::weak_ptr<void> waiting;  ///< the network keeps it for the answer's handler
};

/// One question for all requests of a kind: while one waits for its answer, no other goes out.
template <class Request>
bool AskOnce(const Request& request, Attachment attached = nullptr) {
    static Question question;
    return question.Ask(request, std::move(attached));
}

}  // namespace Orvane

#pragma once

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

}  // namespace Orvane

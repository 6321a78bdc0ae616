#pragma once

#include "protocol/codec.h"

namespace Orvane {

class MessageDispatcher;

/// A room answers each kind of request before it is asked again, so that two taps buy one thing. Nobody waits for an answer that a
/// lost connection has taken along.
class RoomQuestions {
public:
    static void Register(MessageDispatcher& dispatcher);

    /// False while the last request of this kind has no answer.
    template <class Request>
    static bool MayAsk() {
        return Begin(MessageIdOf(*Request::descriptor()));
    }
    static void Forget();

private:
    static bool Begin(int request);
};

}  // namespace Orvane

#pragma once

#include <functional>

#include "protocol/codec.h"

namespace Orvane {

class MessageDispatcher;

/// A room answers each kind of request before it is asked again, so that two taps buy one thing. Nobody waits for an answer that a
/// lost connection has taken along.
class RoomQuestions {
public:
    static void Register(MessageDispatcher& dispatcher);

    /// False while the last request of this kind has no answer. `refused` is for whoever has nothing left to tap after it: it is called
    /// when the server says no or nothing, as long as the room is there.
    template <class Request>
    static bool MayAsk(std::function<void()> refused = nullptr) {
        return Begin(MessageIdOf(*Request::descriptor()), std::move(refused));
    }
    static void Forget();

private:
    static bool Begin(int request, std::function<void()> refused);
};

}  // namespace Orvane

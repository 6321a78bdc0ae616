#pragma once

namespace Orvane {

class MessageDispatcher;

/// What the city asks for only once, since its buildings show it: how the guild is.
struct CityNews {
    bool guild = false;

    static void Register(MessageDispatcher& dispatcher);
};

}  // namespace Orvane

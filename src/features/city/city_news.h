#pragma once

namespace Orvane {

class MessageDispatcher;

/// What the city asks for only once, since its buildings show it: whether letters wait, and how the guild is.
struct CityNews {
    bool mail = false, guild = false;

    static void Register(MessageDispatcher& dispatcher);
};

}  // namespace Orvane

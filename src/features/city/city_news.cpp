/*
 * Remembers in the shared CityNews data that guild info has come; a reply of another type, or one
 * without guild info in it, leaves the flag as it was.
 */
#include "city/city_news.h"

#include "data/server_data.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/social.pb.h"

namespace Orvane {

void CityNews::Register(MessageDispatcher& dispatcher) {
    dispatcher.After(MessageIdOf(*GameMessage::GameMessage_GCGuildInfoRET::descriptor()), [](const ReceivedMessage& received) {
        auto* reply = dynamic_cast<const GameMessage::GameMessage_GCGuildInfoRET*>(received.message.get());
        if (reply && reply->has_guildinfo()) ServerData<CityNews>().guild = true;
    });
}

}  // namespace Orvane

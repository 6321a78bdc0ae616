#pragma once

#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"

namespace Orvane {

/// Hears an answer that the server may refuse: a refusal is told, and changes nothing.
template <class Reply>
void OnGranted(MessageDispatcher& dispatcher, const char* name, void (*handle)(const Reply&)) {
    dispatcher.On(
        [handle](const Reply& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            handle(reply);
        },
        name);
}

}  // namespace Orvane

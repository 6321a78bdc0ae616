#include "engine/network/message_dispatcher.h"

#include "engine/hooks.h"
#include "engine/script/message_record.h"

namespace Orvane {

void MessageDispatcher::Register(int id, Handler handler, std::string_view name) {
    handlers[id] = {std::move(handler), name};
}

bool MessageDispatcher::Dispatch(const ReceivedMessage& received, const Attachment& attached) const {
    auto found = handlers.find(received.id);
    if (found == handlers.end()) return false;
    const Entry& entry = found->second;
    if (!entry.name.empty() && Hooks::Active()) {
        auto original = [&](const MessagePtr& message) { entry.call({received.id, message, received.local}, attached); };
        Hooks::Run(entry.name, original, received.message);
    } else {
        entry.call(received, attached);
    }
    return true;
}

}  // namespace Orvane

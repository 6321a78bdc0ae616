#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "protocol/codec.h"

namespace Orvane {

/// What a request leaves for the handler of its reply.
using Attachment = std::shared_ptr<void>;

/// A message on its way to its handler.
struct ReceivedMessage {
    int id = 0;
    MessagePtr message;  ///< none when its bytes could not be read
    bool local = false;  ///< made by this client, not by a server
};

/// Knows who handles which message.
class MessageDispatcher {
public:
    using Handler = std::function<void(const ReceivedMessage&, const Attachment&)>;

    virtual ~MessageDispatcher() = default;
    /// Binds the handlers; called once, before any connection is opened.
    virtual void Init() {}

    /// A later handler of the same message takes the place of the earlier. `name` lets a script replace it.
    void Register(int id, Handler handler, std::string_view name = {});
    /// Binds a method that takes the message as its own type: On<GameMessage_GCHeroLevelUpRet>(this,
    /// &X::OnHeroLevelUp). It isn't called for a message that could not be read.
    template <class Message, class T, class Method>
    void On(T* target, Method method, std::string_view name = {}) {
        Register(
            MessageIdOf(*Message::descriptor()),
            [target, method](const ReceivedMessage& received, const Attachment& attached) {
                auto* message = dynamic_cast<const Message*>(received.message.get());
                if (!message) return;
                if constexpr (std::is_invocable_v<Method, T*, const Message&, const Attachment&>) {
                    (target->*method)(*message, attached);
                } else {
                    (target->*method)(*message);
                }
            },
            name);
    }

    /// False when nobody handles it.
    bool Dispatch(const ReceivedMessage& received, const Attachment& attached) const;
    size_t HandlerCount() const { return handlers.size(); }

private:
    struct Entry {
        Handler call;
        std::string_view name;
    };
    std::unordered_map<int, Entry> handlers;
};

}  // namespace Orvane

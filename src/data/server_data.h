#pragma once

#include <functional>
#include <memory>

#include "engine/event_system.h"

namespace google::protobuf {
class Message;
}

namespace Orvane {

/// All of the client's copies of what the server holds: one object a kind, made when it is first asked for, and gone with the
/// engine's stop. `ServerData<ServerBagData>()` is the bag.
class ServerDataPool {
public:
    static void Clear();

private:
    template <class Holder>
    friend Holder& ServerData();
    static void Keep(std::shared_ptr<void> holder);
    static inline int generation = 0;
};

template <class Holder>
Holder& ServerData() {
    static Holder* holder = nullptr;
    static int from = -1;
    if (from != ServerDataPool::generation) {
        auto made = std::make_shared<Holder>();
        holder = made.get();
        from = ServerDataPool::generation;
        ServerDataPool::Keep(std::move(made));
    }
    return *holder;
}

/// What all answers look like to scripts: `args.msg`.
struct AnyReplyArgs : EventArgs {
    virtual const google::protobuf::Message& Record() const = 0;
};

/// An event that brings the server's answer: `As<ReplyArgs<GameMessage::GameMessage_GCHeroLevelUpRet>>(args)->msg`.
template <class Message>
struct ReplyArgs final : AnyReplyArgs {
    explicit ReplyArgs(const Message& msg) : msg(msg) {}
    const google::protobuf::Message& Record() const override { return msg; }
    const Message msg;
};

/// Posts an event with the answer, for whoever shows it. What it changed has been stored before.
template <class Message>
void PostReply(MessageDefine event, const Message& reply) {
    EventSystem::Instance()->PostEvent(event, std::make_shared<ReplyArgs<Message>>(reply));
}

}  // namespace Orvane

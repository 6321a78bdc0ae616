#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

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

    /// A later handler of the same message takes the place of the earlier, with a log line. `name` lets a script replace it.
    void Register(int id, Handler handler, std::string_view name = {});
    /// Binds a function to the message that it takes: On(OnHeroLevelUp, "GameMessageDispatcher.OnHeroLvUpRET"). It isn't called for
    /// a message that could not be read.
    template <class Function>
    void On(Function handler, std::string_view name = {}) {
        Bind(std::function(std::move(handler)), name);
    }

    /// Is told of these messages too, after their handler; also of those that have none, or that could not be read. Several
    /// may listen; they hear it in their order.
    void After(int id, std::function<void(const ReceivedMessage&)> listener) { listeners[id].push_back(std::move(listener)); }

    /// Servers also say these by themselves. Any other message counts only for whoever has asked for it: said again, or after the line has
    /// come back, it would give, take or open something a second time, and reaches no handler.
    template <class... Messages>
    void ComeUnasked() {
        (unasked.insert({MessageIdOf(*Messages::descriptor()), nullptr}), ...);
    }
    /// The same for messages that are an answer at one time and news at another.
    template <class Message>
    void ComeUnasked(bool (*isNews)(const Message&)) {
        news.insert(MessageIdOf(*Message::descriptor()));
        ComeUnaskedWhile(isNews);
    }
    /// They take the player elsewhere, which nobody does out of a battle: there one of them is said again.
    template <class... Messages>
    void LeadIntoRooms() {
        (ComeUnaskedWhile<Messages>([](const Messages&) { return !IsPlayerInBattle(); }), ...);
    }
    /// Results come unasked too, and the room that they name may have closed by then.
    template <class... Messages>
    void OutliveRooms() {
        ComeUnasked<Messages...>();
        (outlive.insert(MessageIdOf(*Messages::descriptor())), ...);
    }
    /// An answer that reached no handler says something else than the last that did: whoever counts what answers bring should ask anew.
    std::function<void()> missed;
    bool MayComeUnasked(const ReceivedMessage& received) const;
    /// It answers nobody, though somebody may wait for one of its kind.
    bool IsNews(const ReceivedMessage& received) const { return news.contains(received.id) && MayComeUnasked(received); }
    bool MayOutliveRooms(int id) const { return outlive.contains(id); }

    /// False when nobody handles it.
    bool Dispatch(const ReceivedMessage& received, const Attachment& attached) const;
    size_t HandlerCount() const { return handlers.size(); }
    /// False for a name that is written like the handlers' ones, but that none of them has.
    bool MayExist(std::string_view name) const;

private:
    template <class Message>
    void Bind(std::function<void(const Message&)> handler, std::string_view name) {
        Register(
            MessageIdOf(*Message::descriptor()),
            [handler = std::move(handler)](const ReceivedMessage& received, const Attachment&) {
                if (auto* message = dynamic_cast<const Message*>(received.message.get())) handler(*message);
            },
            name);
    }

    template <class Message>
    void ComeUnaskedWhile(bool (*may)(const Message&)) {
        unasked[MessageIdOf(*Message::descriptor())] = [may](const google::protobuf::Message& message) {
            auto* known = dynamic_cast<const Message*>(&message);
            return known && may(*known);
        };
    }

    static bool IsPlayerInBattle();

    struct Entry {
        Handler call;
        std::string_view name;
    };
    bool Handle(const ReceivedMessage& received, const Attachment& attached) const;

    std::unordered_map<int, Entry> handlers;
    std::unordered_map<int, std::function<bool(const google::protobuf::Message&)>> unasked;
    std::unordered_set<int> outlive, news;
    std::unordered_map<int, std::vector<std::function<void(const ReceivedMessage&)>>> listeners;
};

}  // namespace Orvane

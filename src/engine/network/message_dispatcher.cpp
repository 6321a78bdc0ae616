/*
 * Brings each received message to its handler and then to its listeners, all found by message id.
 * Register fills the table of handlers; Dispatch calls Handle and afterwards the listeners in the
 * order they were added. A handler with a name runs through Hooks while hooks are active, so that
 * a script can step in. The two queries, MayExist and MayComeUnasked, only read the tables and
 * call no handler.
 */
#include "engine/network/message_dispatcher.h"

#include <algorithm>
#include <ranges>

#include "engine/game_engine.h"
#include "engine/hooks.h"
#include "engine/script/message_record.h"
#include "platform/log.h"

namespace Orvane {

// The name is kept as a view, so its text must live as long as the dispatcher, as a string literal
// does.
void MessageDispatcher::Register(int id, Handler handler, std::string_view name) {
    // try_emplace leaves an existing entry as it is, so the warning can still show the old name
    // before it is overwritten.
    auto [entry, fresh] = handlers.try_emplace(id);
    if (!fresh) LogSystem::Warn("the message {0} has a new handler, {1}, in place of {2}", id, name, entry->second.name);
    entry->second = {std::move(handler), name};
}

// Tells a misspelt handler name from one that belongs to something else: it is true if a handler
// has the name, or if no handler's name begins with the same owner.
bool MessageDispatcher::MayExist(std::string_view name) const {
    // The dot is included, so "GameMessageDispatcher.OnHeroLvUpRET" gives "GameMessageDispatcher."
    // and an owner with a longer name doesn't match. Without a dot, npos + 1 wraps to 0 and the
    // owner is empty, which every known name starts with; such a name may exist only if it is
    // registered or there are no handlers.
    std::string_view owner = name.substr(0, name.find('.') + 1);
    auto names = std::views::transform(handlers, [](const auto& handler) { return handler.second.name; });
    return std::ranges::find(names, name) != names.end() ||
           std::ranges::none_of(names, [&](std::string_view known) { return known.starts_with(owner); });
}

bool MessageDispatcher::MayComeUnasked(const ReceivedMessage& received) const {
    auto found = unasked.find(received.id);
    // An empty function means at any time. Otherwise the condition has to see the message, so one
    // that couldn't be read doesn't count.
    return found != unasked.end() && (!found->second || (received.message && found->second(*received.message)));
}

bool MessageDispatcher::IsPlayerInBattle() {
    return GameEngine::IsInBattle();
}

// Handler first, then listeners, so a listener sees what the handler has already changed. A
// message with a listener counts as handled even without a handler.
bool MessageDispatcher::Dispatch(const ReceivedMessage& received, const Attachment& attached) const {
    bool handled = Handle(received, attached);
    auto listener = listeners.find(received.id);
    if (listener == listeners.end()) return handled;
    for (const auto& tell : listener->second) tell(received);
    return true;
}

// True means that a handler is registered, not that it did anything: those bound with On skip a
// message that couldn't be read.
bool MessageDispatcher::Handle(const ReceivedMessage& received, const Attachment& attached) const {
    auto found = handlers.find(received.id);
    if (found == handlers.end()) return false;
    const Entry& entry = found->second;
    // Handlers without a name can't be addressed by a hook and are called directly.
    if (!entry.name.empty() && Hooks::Active()) {
        // Lets a hook call the real handler, with another message if it likes; id, the local flag
        // and the attachment stay those of the received one. It captures by reference, so it must
        // not be kept after this call returns.
        auto original = [&](const MessagePtr& message) {
            ReceivedMessage changed = received;
            changed.message = message;
            entry.call(changed, attached);
        };
        Hooks::Run(entry.name, original, received.message);
    } else {
        entry.call(received, attached);
    }
    return true;
}

}  // namespace Orvane

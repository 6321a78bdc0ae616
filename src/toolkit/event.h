#pragma once

#include <algorithm>
#include <vector>

#include "platform/delegate.h"
#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane {

class Object;

enum class UIEvent : uint8_t {
    Click,
    RightClick,
    TouchBegin,
    TouchMove,
    TouchEnd,
    Changed,
    FocusIn,
    FocusOut,
    Scroll,
    ScrollEnd,
    ClickItem,
    Submit,
    Count
};

/// What a handler learns of an event.
struct EventContext {
    UIEvent type;
    Ref<Object> sender;     ///< whose listener this is
    Ref<Object> initiator;  ///< what the player touched
    Ref<Object> item;       ///< the list item, for ClickItem
    Vec2 position;          ///< on the root
};

using EventCallback = Delegate<EventContext&>;

/// The handlers of one event. One that is added twice is kept once.
class Listeners {
public:
    void Add(EventCallback handler) {
        if (std::ranges::find(handlers, handler) == handlers.end()) handlers.push_back(std::move(handler));
    }
    void Remove(const EventCallback& handler) { std::erase(handlers, handler); }
    void Clear() { handlers.clear(); }
    /// In place of all others.
    void Set(EventCallback handler) {
        Clear();
        if (handler) Add(std::move(handler));
    }
    bool Empty() const { return handlers.empty(); }

    /// Handlers may change this list, dispose the sender or close its window; removed ones don't run any more.
    void Call(EventContext& context) const;

private:
    std::vector<EventCallback> handlers;
};

}  // namespace Orvane

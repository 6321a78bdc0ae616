/*
 * Tells a long press from a tap: Watch hangs a State on the item, the press notes there whether it
 * told something, and Ended reads and clears that note for the click.
 */
#include "widgets/holding.h"

#include "toolkit/long_press.h"

namespace Orvane {
namespace {

struct State {
    std::unique_ptr<LongPress> press;
    bool told = false;
};

std::shared_ptr<State> StateOf(const Object& item) {
    auto* state = std::any_cast<std::shared_ptr<State>>(&item.data);
    return state ? *state : nullptr;
}

}  // namespace

void Holding::Watch(Object& item, float seconds, std::function<bool()> tell) {
    if (StateOf(item)) return;
    auto state = std::make_shared<State>();
    item.data = state;
    // Each new touch starts afresh, so a hold that no click followed cannot swallow a later tap.
    item.OnTouchBegin([state = state.get()](EventContext&) { state->told = false; });
    // Raw pointers suffice, since the item owns the state; a shared one in here would make the
    // state own itself.
    state->press = std::make_unique<LongPress>(item, seconds, 0, [state = state.get(), tell = std::move(tell)] { state->told = tell(); });
}

bool Holding::Ended(const Object& item) {
    auto state = StateOf(item);
    return state && std::exchange(state->told, false);
}

}  // namespace Orvane

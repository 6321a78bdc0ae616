/*
 * A tap passes the bag check and then the start callback; true locks the button until BattleDoor
 * stops opening or Wake ends the wait.
 */
#include "team/start_button.h"

#include "data/room/battle_door.h"
#include "widgets/bag_check.h"

namespace Orvane {

StartButton::StartButton(Window& window, Ref<Object> button, std::function<bool()> start)
    : window(window), button(std::move(button)), start(std::move(start)) {}

void StartButton::Tap() {
    // The answer may come after the window has gone, so the callback looks again before it starts.
    CheckBagList(CheckHeroBagAndEquipBag(), [this, keep = Ref<Window>(&window)] {
        if (keep->IsAlive() && keep->IsShowing()) TapAtOnce();
    });
}

void StartButton::TapAtOnce() {
    if (BattleDoor::IsOpening() || !start()) return;
    button->SetTouchable(false);
    routines.Start(Rest());
}

void StartButton::Wake() {
    routines.StopAll();
    button->SetTouchable(true);
}

Routine StartButton::Rest() {
    co_await Until([] { return !BattleDoor::IsOpening(); });
    button->SetTouchable(true);
}

}  // namespace Orvane

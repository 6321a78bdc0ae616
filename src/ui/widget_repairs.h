#pragma once

namespace Orvane {

/// Lets scripts take the place of all that widgets call: "MailWindow/letters/btnTake.Click" is the tap on a button that the
/// window's code finds as "letters/btnTake", and `HeroHead.OnConstruct` the making of a component.
void LetScriptsRepairWidgets();

}  // namespace Orvane

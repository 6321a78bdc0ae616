/*
 * Declares the one call that registers the god beast windows.
 */
#pragma once

namespace Orvane {

class UIManager;

void RegisterGodBeastWindows(UIManager& ui);

}  // namespace Orvane
